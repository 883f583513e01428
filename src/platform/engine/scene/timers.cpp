/*
 * Sorts delayed calls by the scaled time at which they fall due, so a run takes them from the
 * front until one is not due.
 */
#include "platform/engine/scene/timers.h"

#include <algorithm>

#include "platform/engine/scene/guarded.h"
#include "platform/engine/time.h"

namespace tarvex::engine {

void Timers::Add(SceneObject& host, float seconds, std::optional<std::string> name, std::function<void()> action) {
    byDueTime_.emplace(Time::Now() + std::max(0.0f, seconds),
                       Timer{nextSerial_++, host, std::move(name), std::move(action)});
}

void Timers::Cancel(const SceneObject& host, const std::optional<std::string>& name) {
    std::erase_if(byDueTime_, [&](const auto& entry) {
        const Timer& timer = entry.second;
        return timer.host.Get() == &host && timer.name && (!name || timer.name == name);
    });
}

void Timers::RunDue() {
    // The clock stands still during a run, so a call that keeps adding itself without delay would
    // otherwise loop forever.
    const uint64_t firstNew = nextSerial_;
    while (!byDueTime_.empty()) {
        const auto first = byDueTime_.begin();
        if (!Time::HasReached(first->first) || first->second.serial >= firstNew) return;
        // Taken out before it runs, because the action may itself add or cancel timers.
        const Timer timer = std::move(byDueTime_.extract(first).mapped());
        if (const SceneObject* host = timer.host.Get()) Guarded(*host, timer.action);
    }
}

}  // namespace tarvex::engine
