#include "game/data/table_literal.h"
#include "game/features/campaign/map/chapter_awards.h"
#include "game/features/campaign/map/pve_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/protocol/ice_convert_helper.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::game {
namespace {

using namespace campaign;
using protocol::ChapterRewardView;
using rpc::PvESession;

constexpr const char* kChestStep = "GUIDE_INDEX_PVE_CHAPTER_AWARD_10";

std::string ChestPicture(int level) {
    return "img_baoxiang00" + ToText(level);
}

}  // namespace

void PvEUI::ReqRewardInfo() {
    rewardData_ = {};
    const Chapter chapter = ShownChapter();
    ShowStars(chapter);
    // Only the answer tells which chests are open.
    for (int level = 1; level <= kChests; ++level) SetShown(ChestPicture(level), false);
    PvESession::GetCompleteAwardInfo(chapter->SceneID, WhileOpen([this, chapter](const Ref<ChapterRewardView>& view) {
                                         if (chapter == ShownChapter()) UpdateClearState(rewardData_ = view);
                                     }));
}

void PvEUI::ShowStars(const Chapter& chapter) {
    const int stars = StarsIn(chapter);
    SetText("lbl_xingshujindu", FormatText("{0}/{1}", stars, chapter->AwardStar1));
    SetGauge("gag_star", stars, chapter->AwardStar1);
}

void PvEUI::UpdateClearState(const Ref<ChapterRewardView>& data) {
    const Chapter chapter = ShownChapter();
    if (!data || !chapter) return;
    const auto chest = [&](int level) { return Chest(chapter, data, level); };
    for (int level = 1; level <= kChests; ++level) {
        SetShown(ChestPicture(level), true);
        SetPicture(ChestPicture(level), kPictures,
                   chest(level).IsClaimed() ? "ui_guanka_tongguanjiangli003" : "ui_guanka_tongguanjiangli001");
    }
    ShowStars(chapter);

    const bool reminds = (chest(1).IsReady() || chest(2).IsReady()) && !chest(3).IsReady();
    SetShown("img_baoxiangtixing", reminds);
    const bool isCovered = awardsForm_ || ui::KeyWindows::Newest<ui::ComfirmPop>();
    if (reminds && !isCovered && !isNowGuild_) {
        if (ShowStepIfDue(kChestStep, "pve_chapter_award_open_tip", root)) CompleteStepIfDue(kChestStep);
    } else {
        AnnounceOccupationAfterStory();
    }
    ClaimHighestChest(data);
}

void PvEUI::ClaimHighestChest(const Ref<ChapterRewardView>& view) {
    const Chapter chapter = ShownChapter();
    for (int level = kChests; level >= 1; --level) {
        const Chest chest(chapter, view, level);
        if (!chest.IsClaimable()) continue;
        // A view that was asked for before the claim still calls the chest claimable.
        if (!askedChests_.emplace(chapter->SceneID, level).second) return;
        claimChapter_ = chapter;
        claimLevel_ = level;
        return chest.Claim(*this);
    }
}

void PvEUI::OnAwardSuc() {
    const int level = std::exchange(claimLevel_, 0);
    if (level == 0) return;
    const Chest chest(claimChapter_, rewardData_, level);
    if (IsOpen() && claimChapter_ == ShownChapter()) {
        chest.MarkClaimed();
        if (const auto awards = awardsForm_.As<VxUIPvEChapterCompleteAwards>()) awards->ShowClaimed(level);
        UpdateClearState(rewardData_);
    }
    chest.Announce();
}

Ref<VxUIPvEChapterCompleteAwards> PvEUI::OpenAwards() {
    awardsForm_.Close();
    const auto form = OpenChild<VxUIPvEChapterCompleteAwards>(RefTo(this), ShownChapter());
    awardsForm_ = form;
    return form;
}

// ---- The challenges of the whole chapter ----

void PvEUI::OnSweepSuccess() {
    data::CurrentCampaign().ClearChpaterChallengeTimes(ShownChapter());
}

void PvEUI::ReqBuyChapterChallengeTimes(int type) {
    PvESession::BuyChapterChallengeTimes(ShownChapter()->SceneID, type, [difficulty = difficulty_](const auto& resets) {
        data::CurrentCampaign().UpdateChapterResetTimes(difficulty,
                                                        protocol::IceConvertHelper::ConvertIntIntPairs(resets));
        ui::Toast(PVE, "pve_tip_29");
    });
}

void PvEUI::GetTotalValidClearTimes(std::function<void(int)> callback) {
    std::string stageIDs;
    for (const Stage& stage : ShownChapter()->Stages) {
        if (stage->IsBigStage()) stageIDs += ToText(stage->ID) + ",";
    }
    PvESession::GetCopyChallengeInfo(stageIDs, [callback = std::move(callback)](const std::string& reply) {
        int total = 0;
        for (const auto& [key, entry] : data::TableLiteral::Parse(reply)->Entries()) {
            total += data::TableLiteral::From(entry)->GetInt("remainCount");
        }
        if (callback) callback(total);
    });
}

}  // namespace tarvex::game
