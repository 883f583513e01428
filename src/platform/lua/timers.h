#pragma once

#include <map>

#include "core/reflection/value.h"

namespace tarvex::lua {

/// The timers of one state's scripts. Those that are due in the same step fire in the order they were added; one added
/// by a handler waits for the next step.
class Timers {
public:
    /// A repeating timer runs until it is cancelled or its handler returns false.
    int Add(double seconds, std::function<Value(int)> handler, bool repeats);
    void Cancel(int id) { timers_.erase(id); }
    void Update(double seconds);

private:
    struct Timer {
        double due;
        double period;
        bool repeats;
        std::function<Value(int)> handler;
    };

    std::map<int, Timer> timers_;
    double now_ = 0;
    int lastId_ = 0;
};

}  // namespace tarvex::lua
