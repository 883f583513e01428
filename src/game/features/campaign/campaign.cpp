/*
 * Creates the campaign's forms for callers that know only the base class, and describes its types
 * to the reflection. Only the guild form is shown at once; the other two are returned to the
 * caller.
 */
#include "game/features/campaign/campaign.h"

#include "game/features/campaign/guild/guild_copy_info.h"
#include "game/features/campaign/map/chapter_awards.h"
#include "game/features/campaign/map/pve_ui.h"
#include "game/features/campaign/stage/small_forms.h"
#include "game/features/campaign/stage/stage_detail.h"

namespace tarvex::game {

void RegisterCampaign() {
    PvEUI::Describe();
    PvESweepUI::Describe();
    VxUIPvEChapterCompleteAwards::Describe();
    VxUIPvEStageDetail::Describe();
}

void ShowGuildCopyInfo(const std::vector<std::string>& texts) {
    MakeRef<VxUIGuildCopyInfo>(texts)->Show();
}

Ref<ui::VxUIFormBase> MakeChapterMap(bool isFirstOccupy, int difficulty) {
    return MakeRef<PvEUI>(isFirstOccupy, difficulty);
}

// Same order as the parameters of `MakeChapterMap`: first the flag, then the difficulty.
std::vector<Value> ChapterMapArgs(bool isFirstOccupy, int difficulty) {
    return {isFirstOccupy, difficulty};
}

Ref<ui::VxUIFormBase> MakeStageDetail(bool isFirstOccupy) {
    return MakeRef<VxUIPvEStageDetail>(isFirstOccupy);
}

}  // namespace tarvex::game
