/*
 * Keeps a trail of show and dispose callbacks and steps back along it, with one trail for each
 * type, created on first use.
 */
#include "game/toolkit/forms/nav_operation.h"

#include <map>

#include "core/util/singleton.h"

namespace tarvex::ui {

void NavOperationManager::LogNav(Handler onShowUI, Handler onDisposeUI) {
    navOptions_.push_back({std::move(onShowUI), std::move(onDisposeUI)});
}

void NavOperationManager::LogNavWithClear(Handler onShowUI) {
    Clear();
    LogNav(std::move(onShowUI));
}

void NavOperationManager::NavBack(const Handler& OnNavBackToFirst) {
    if (navOptions_.size() < 2) {
        if (OnNavBackToFirst) OnNavBackToFirst();
        return Clear();
    }
    // Taken out and popped before it runs, since the callback may itself change the trail. The
    // view to show is then read from what remains.
    const Handler dispose = std::move(navOptions_.back().OnDisposeUI);
    navOptions_.pop_back();
    if (dispose) dispose();
    if (navOptions_.empty()) return;
    if (const Handler show = navOptions_.back().OnNavUI) show();
}

NavOperationManager& NavOperationFactory::Manager(NavOperationType mgrType) {
    return Singleton<std::map<NavOperationType, NavOperationManager>>::Get()[mgrType];
}

}  // namespace tarvex::ui
