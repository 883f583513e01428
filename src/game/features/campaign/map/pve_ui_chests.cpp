/*
 * Shows the chests of the chapter on the page and claims those that are due, one at a time from
 * the highest. ReqRewardInfo draws what is already known and asks the server, whose answer goes to
 * UpdateClearState to be stored, drawn and claimed from. When the scripts report a grant,
 * OnAwardSuc marks the chest and calls UpdateClearState again, which moves on to the next lower
 * chest. The challenge counts of the whole chapter are handled here as well.
 */
#include "game/data/login_scope.h"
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

struct ChestViews {
    HashMap<int, Ref<ChapterRewardView>> byChapter;
};

/// What was last known of a chapter's chests. Empty until the server has told.
Ref<ChapterRewardView>& KnownChests(const Chapter& chapter) {
    // It returns a reference so that UpdateClearState can replace the stored view in place.
    return data::PerLogin<ChestViews>().byChapter[chapter->SceneID];
}

}  // namespace

void PvEUI::ReqRewardInfo() {
    const Chapter chapter = ShownChapter();
    // Drawing the known state first replaces the chests of the page before. If nothing is known
    // yet they are hidden until the answer comes.
    ShowChests(KnownChests(chapter));
    PvESession::GetCompleteAwardInfo(chapter->SceneID, WhileOpen([this, chapter](const Ref<ChapterRewardView>& view) {
                                         // The player may have turned the page meanwhile.
                                         // UpdateClearState files the view under the chapter
                                         // shown, so a late answer would land on the wrong one.
                                         if (chapter == ShownChapter()) UpdateClearState(view);
                                     }));
}

bool PvEUI::ShowChests(const Ref<ChapterRewardView>& view) {
    const Chapter chapter = ShownChapter();
    const int stars = StarsIn(chapter);
    SetText("lbl_xingshujindu", FormatText("{0}/{1}", stars, chapter->AwardStar1));
    SetGauge("gag_star", stars, chapter->AwardStar1);

    const auto chest = [&](int level) { return Chest(chapter, view, level); };
    for (int level = 1; level <= kChests; ++level) {
        SetShown(ChestPicture(level), view != nullptr);
        SetPicture(ChestPicture(level), kPictures,
                   chest(level).IsClaimed() ? "ui_guanka_tongguanjiangli003" : "ui_guanka_tongguanjiangli001");
    }
    // With chests 1 and 2 ready the reminder shows; once chest 3 is ready too it does not.
    const bool reminds = (chest(1).IsReady() || chest(2).IsReady()) && !chest(3).IsReady();
    SetShown("img_baoxiangtixing", reminds);
    return reminds;
}

void PvEUI::UpdateClearState(const Ref<ChapterRewardView>& data) {
    const Chapter chapter = ShownChapter();
    if (!data || !chapter) return;
    KnownChests(chapter) = data;
    const bool reminds = ShowChests(data);
    // A window over the map, or the ring on a stage, holds back the tutorial's step, and the
    // announcement is tried instead.
    const bool isCovered = awardsForm_ || ui::KeyWindows::Newest<ui::ComfirmPop>();
    if (reminds && !isCovered && !isNowGuild_) {
        // The step is completed only if it was really shown, so otherwise it stays due.
        if (ShowStepIfDue(kChestStep, "pve_chapter_award_open_tip", root)) CompleteStepIfDue(kChestStep);
    } else {
        Run(AnnounceOccupationAfterStory());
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
        // OnAwardSuc receives no arguments, so the claim under way is noted here for it.
        claimChapter_ = chapter;
        claimLevel_ = level;
        return chest.Claim(*this);
    }
}

void PvEUI::OnAwardSuc() {
    // Setting the level to 0 makes a second call do nothing. It has to happen before
    // UpdateClearState below, which may start the next claim and set the level again.
    const int level = std::exchange(claimLevel_, 0);
    if (level == 0) return;
    const Ref<ChapterRewardView> view = KnownChests(claimChapter_);
    const Chest chest(claimChapter_, view, level);
    // This writes into the stored view itself, so the chest stays claimed when the player comes
    // back to the chapter.
    chest.MarkClaimed();
    // If the map has closed or turned to another chapter, the chest is still marked and announced,
    // but nothing is redrawn.
    if (IsOpen() && claimChapter_ == ShownChapter()) {
        const auto awards = awardsForm_.As<VxUIPvEChapterCompleteAwards>();
        if (awards) awards->ShowClaimed(claimChapter_->SceneID, level);
        UpdateClearState(view);
    }
    chest.Announce();
}

Ref<VxUIPvEChapterCompleteAwards> PvEUI::OpenAwards(const Chapter& chapter) {
    awardsForm_.Close();
    const auto form = OpenChild<VxUIPvEChapterCompleteAwards>(RefTo(this), chapter);
    awardsForm_ = form;
    return form;
}

// ---- The challenges of the whole chapter ----

void PvEUI::OnSweepSuccess() {
    data::CurrentCampaign().ClearChpaterChallengeTimes(ShownChapter());
}

void PvEUI::ReqBuyChapterChallengeTimes(int type) {
    // The difficulty is captured as it was when asked, and the answer does not touch the form. It
    // is therefore recorded even if the map has moved on or closed.
    PvESession::BuyChapterChallengeTimes(ShownChapter()->SceneID, type, [difficulty = difficulty_](const auto& resets) {
        data::CurrentCampaign().UpdateChapterResetTimes(difficulty,
                                                        protocol::IceConvertHelper::ConvertIntIntPairs(resets));
        ui::Toast(PVE, "pve_tip_29");
    });
}

void PvEUI::GetTotalValidClearTimes(std::function<void(int)> callback) {
    std::string stageIDs;
    for (const Stage& stage : ShownChapter()->Stages) {
        // Each id is followed by a comma, the last one too: stages 101 and 102 give "101,102,".
        if (stage->IsBigStage()) stageIDs += ToText(stage->ID) + ",";
    }
    PvESession::GetCopyChallengeInfo(stageIDs, [callback = std::move(callback)](const std::string& reply) {
        int total = 0;
        for (const auto& [key, entry] : data::TableLiteral::Parse(reply)->Entries()) {
            // Entries of 2 and 3 remaining challenges add up to 5.
            total += data::TableLiteral::From(entry)->GetInt("remainCount");
        }
        if (callback) callback(total);
    });
}

}  // namespace tarvex::game
