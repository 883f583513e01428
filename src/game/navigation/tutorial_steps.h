#pragma once

#include "game/navigation/guide_util.h"
#include "game/toolkit/helpers/scripts.h"
#include "ui/core/components/ui_compment.h"

// What forms ask of the tutorial. A step goes by its name in the scripts' `GuideConstants`: "GUIDE_INDEX_ITEM_USE".
namespace tarvex::game {

inline bool IsStepDue(const std::string& step) {
    return GuideUtil::need_guide(step);
}

/// If the step is due, calls `GuideUtil.function(root, root, more...)` of the scripts. Says whether it was.
template <class... More>
bool ShowStepIfDue(const std::string& step, const std::string& function, const Ref<ui::UICompment>& root,
                   const More&... more) {
    if (!IsStepDue(step)) return false;
    ui::Script::Global("GuideUtil").Call(function, root, root, more...);
    return true;
}

/// Says whether it was due.
inline bool CompleteStepIfDue(const std::string& step) {
    if (!IsStepDue(step)) return false;
    ui::Script::Global("GuideUtil").Call("completeGuide", GuideUtil::GetGuideConstantsInt(step));
    return true;
}

}  // namespace tarvex::game
