#pragma once

#include <utility>

#include "core/log/engine_log.h"
#include "game/navigation/guide_util.h"
#include "game/toolkit/helpers/scripts.h"
#include "ui/core/components/ui_compment.h"

// What forms ask of the tutorial. A step goes by its name in the scripts' `GuideConstants`: "GUIDE_INDEX_ITEM_USE".
namespace tarvex::game {

inline bool IsStepDue(const std::string& step) {
    return GuideUtil::need_guide(step);
}

/// Calls `GuideUtil.function(args...)` of the scripts, which shows a hint. One that fails is logged, and false is then
/// the answer: the page must work without it.
template <class... Args>
bool ShowHint(const std::string& function, const Args&... args) {
    return CatchAndLog("GuideUtil." + function, [&] { ui::Script::Global("GuideUtil").Call(function, args...); });
}

/// If the step is due, `ShowHint(function, root, root, more...)`. Says whether it shows.
template <class... More>
bool ShowStepIfDue(const std::string& step, const std::string& function, const Ref<ui::UICompment>& root,
                   const More&... more) {
    return IsStepDue(step) && ShowHint(function, root, root, more...);
}

/// By the step's number in the scripts.
inline void CompleteStep(int step) {
    ui::Script::Global("GuideUtil").Call("completeGuide", step);
}
inline void CompleteStep(const std::string& step) {
    CompleteStep(GuideUtil::GetGuideConstantsInt(step));
}
/// Says whether it was due.
inline bool CompleteStepIfDue(const std::string& step) {
    if (!IsStepDue(step)) return false;
    CompleteStep(step);
    return true;
}
/// The same for a step with notes: the `GuidingIndex` and `tempData` of `UETutoialSystem`. The scripts still see them
/// as they complete the step. Then they are reset, unless the scripts have left others there for their next step.
void CompleteNotedStepIfDue(const std::string& step);

/// The steps that end with a won fight, and the names of their stages in `GuideConstants`.
inline constexpr std::pair<const char*, const char*> kFightSteps[] = {{"GUIDE_INDEX_PVE_1", "stage_1"},
                                                                      {"GUIDE_INDEX_PVE_2", "stage_2"},
                                                                      {"GUIDE_INDEX_PVE_3", "stage_3"},
                                                                      {"GUIDE_INDEX_PVE_4", "stage_4"},
                                                                      {"GUIDE_INDEX_PVE_5", "stage_10"}};

inline bool IsTutorialStage(int stageID, const std::string& name) {
    return stageID == GuideUtil::GetGuideConstantsInt(name);
}

}  // namespace tarvex::game
