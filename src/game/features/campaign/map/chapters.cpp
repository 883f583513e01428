/*
 * Decides whether a chapter is open and carries the state of its chests. Opening takes two tests
 * in turn, the player's level and then the chapters to be cleared first, and the test that fails
 * picks the toast. A chest holds a shared entry of the server's view, so marking it claimed also
 * changes what the other holders of that view see.
 */
#include "game/features/campaign/map/chapters.h"

#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/tables/props_tables.h"

namespace tarvex::game::campaign {
namespace {

std::string DifficultyName(int difficulty) {
    // The bounds matter to CheckFirstChapter, which passes one less than the chapter's difficulty:
    // 0 becomes -1 and gives an empty name.
    const bool exists = difficulty >= 0 && difficulty <= static_cast<int>(Difficulty::DIFFICULT);
    return exists ? Msg(PVE, "pve_diff_" + ToText(difficulty)) : "";
}

void ToastChaptersToClear(const data::PvEChapterConfig& chapter) {
    if (!chapter.ThroughParsed) return;
    std::vector<std::string> names;
    for (const int id : *chapter.ThroughParsed) {
        if (const Chapter earlier = Tables().GetPvEChapter(id)) {
            names.push_back(Msg(PVE, "pve_tip_4", DifficultyName(earlier->Diff), earlier->SceneName));
        }
    }
    if (!names.empty()) ui::Toast(PVE, "pve_tip_3", Join(names, ","));
}

}  // namespace

bool CheckChapterOpenState(const Chapter& chapter, ClosedTip tip) {
    // The level comes first, so a player who fails both tests is told about the level and not
    // about the chapters.
    if (!data::CurrentCampaign().IsChapterLevelMatch(chapter)) {
        if (tip == ClosedTip::Chapter) ui::Toast(PVE, "pve_tip_0", chapter->KingLV);
        if (tip == ClosedTip::Difficulty) ui::Toast(PVE, "pve_tip_5", DifficultyName(chapter->Diff), chapter->KingLV);
        return false;
    }
    if (data::CurrentCampaign().IsChapterThroughMatch(chapter)) return true;
    if (tip != ClosedTip::None) ToastChaptersToClear(*chapter);
    return false;
}

bool IsDifficultyOpen(Difficulty difficulty, ClosedTip tip) {
    const Chapter first = Tables().GetFirstChapter(difficulty);
    return first && CheckChapterOpenState(first, tip);
}

bool CheckFirstChapter(const Chapter& chapter) {
    if (data::CurrentCampaign().IsChapterThroughMatch(chapter)) return true;
    ui::Toast(PVE, "pve_tip_6", DifficultyName(chapter->Diff - 1));
    return false;
}

int StarsIn(const Chapter& chapter) {
    return data::CurrentCampaign().GetTotalStar(static_cast<Difficulty>(chapter->Diff), chapter->SceneID);
}

// ---- Chest ----

Chest::Chest(Chapter chapter, const Ref<protocol::ChapterRewardView>& view, int level)
    : chapter_(std::move(chapter)), level_(level) {
    // Level 3 reads entry 2, so a list of two entries leaves the third chest without a state.
    if (view && level <= Count(view->rewardList)) state_ = At(view->rewardList, level - 1);
}

int Chest::StarsNeeded() const {
    // Any level other than 1 or 2 falls through to AwardStar1, which ShowChests also uses as the
    // full length of the star gauge.
    return level_ == 1 ? chapter_->AwardStarLV1 : level_ == 2 ? chapter_->AwardStarLV2 : chapter_->AwardStar1;
}

data::Rows<data::DropItemInfo> Chest::Contents() const {
    const auto& items = level_ == 1   ? chapter_->AwardItems1
                        : level_ == 2 ? chapter_->AwardItems2
                                      : chapter_->AwardItems3;
    return items.value_or(data::Rows<data::DropItemInfo>());
}

bool Chest::IsReady() const {
    return IsClaimable() && StarsIn(chapter_) >= StarsNeeded();
}

void Chest::Claim(ui::Form& form) const {
    ui::Script::Global("PvESession").Call("ReceiveChapterReward", chapter_->SceneID, level_, RefTo(&form));
}

void Chest::MarkClaimed() const {
    // The method can be const because it writes through the shared reference and not to the chest
    // itself.
    if (!state_) return;
    state_->canReceive = false;
    state_->hasReceived = true;
}

void Chest::Announce() const {
    for (const auto& item : Contents()) ui::Script::Global("BubbleItemTips").Call("Show", item->ID, item->num);
}

}  // namespace tarvex::game::campaign
