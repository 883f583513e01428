#pragma once

#include <functional>
#include <vector>

namespace tarvex::ui {

enum class NavOperationType { Zhenfa, PvE, PvP, HeroInfo };

/// The trail of views inside one form, which its back button retraces. Any callback may be empty, and may change the
/// trail. Frame thread only.
class NavOperationManager {
public:
    using Handler = std::function<void()>;

    /// Notes a switch to a view: how to show it again, and how to dispose it when it is left.
    void LogNav(Handler onShowUI, Handler onDisposeUI = {});
    /// Starts the trail afresh.
    void LogNavWithClear(Handler onShowUI);
    /// Disposes the last view and shows the one before. When there is none before, it only calls `OnNavBackToFirst`
    /// and empties the trail.
    void NavBack(const Handler& OnNavBackToFirst = {});
    /// Runs no callbacks.
    void Clear() { navOptions_.clear(); }

private:
    struct NavOperation {
        Handler OnNavUI;
        Handler OnDisposeUI;
    };

    std::vector<NavOperation> navOptions_;
};

struct NavOperationFactory {
    /// The process's one trail of that type.
    static NavOperationManager& Manager(NavOperationType mgrType);
};

}  // namespace tarvex::ui
