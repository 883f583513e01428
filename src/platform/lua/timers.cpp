/*
 * Keeps a clock that Update advances, and calls the handlers whose time has come.
 */
#include "platform/lua/timers.h"

#include "core/log/engine_log.h"

namespace tarvex::lua {

int Timers::Add(double seconds, std::function<Value(int)> handler, bool repeats) {
    if (!handler) throw ArgumentException("A timer needs a function");
    timers_[++lastId_] = {now_ + seconds, seconds, repeats, std::move(handler)};
    return lastId_;
}

void Timers::Update(double seconds) {
    now_ += seconds;
    // The ids are gathered first, because a handler may add or cancel timers, which would disturb
    // the loop over the map.
    std::vector<int> due;
    for (const auto& [id, timer] : timers_) {
        if (timer.due <= now_) due.push_back(id);
    }
    for (const int id : due) {
        const auto found = timers_.find(id);
        if (found == timers_.end()) continue;
        // A copy, since a handler that cancels its own timer would otherwise destroy the function
        // while it runs.
        const Timer timer = found->second;
        // Periods that a long step skipped are dropped, not made up for.
        found->second.due = timer.due + timer.period > now_ ? timer.due + timer.period : now_ + timer.period;
        Value result;
        CatchAndLog("A script's handler", [&] { result = timer.handler(id); });
        if (!timer.repeats || result == Value(false)) Cancel(id);
    }
}

}  // namespace tarvex::lua
