#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "platform/engine/scene/scene_object.h"

namespace tarvex::engine {

/// The scene's delayed calls. Each runs once, in the order in which they fall due, unless its host is gone by then.
class Timers {
public:
    void Add(SceneObject& host, float seconds, std::optional<std::string> name, std::function<void()> action);
    /// Cancels the host's calls of that name, or else all that have a name. Calls without one cannot be cancelled.
    void Cancel(const SceneObject& host, const std::optional<std::string>& name);
    /// Calls that are added meanwhile wait for the next run.
    void RunDue();

private:
    struct Timer {
        uint64_t serial;
        Handle<SceneObject> host;
        std::optional<std::string> name;
        std::function<void()> action;
    };

    std::multimap<double, Timer> byDueTime_;
    uint64_t nextSerial_ = 0;
};

}  // namespace tarvex::engine
