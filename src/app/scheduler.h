#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

#include "app/lua/lua_event.h"
#include "platform/engine/scene/component.h"

namespace tarvex::app {

/// Runs timed callbacks, native or of scripts, by scaled time. A task fires at most once a frame and never in the frame
/// that scheduled it. A handler that fails is logged, and called again when it is next due. Frame thread only, but for
/// `OnAppPause`.
class Scheduler final : public engine::Component {
public:
    /// A task's handler, which is also its key. It ends the task by returning true.
    using SchedulerEvent = Ref<Callable>;
    using DelegateAppPause = std::function<void(bool paused)>;

    struct ScheduleTask final : Object {
        /// Empty once the task has ended or been cancelled.
        SchedulerEvent handler;
        float interval = 0;
        bool isLua = false;
        /// It ends after so many intervals, even if slow frames have skipped some of their calls; 0 for no limit.
        uint32_t repeat = 0;
        double startTime = 0;
        /// The number of the interval in which it last fired.
        uint32_t count = 0;
    };

    static void Describe();
    static Scheduler& Instance();
    static void CreateInstance() { Instance(); }

    // Each returns the key for the calls below. An interval of 0 fires in every frame.
    SchedulerEvent schedule(std::function<bool()> handler, float interval, uint32_t repeat);
    SchedulerEvent schedule(const SchedulerEvent& handler, float interval, uint32_t repeat);
    SchedulerEvent scheduleLua(const Ref<Callable>& luaHandler, float interval, uint32_t repeat);

    // These also take a function that was scheduled, for all of its tasks.
    void unschedule(const SchedulerEvent& handler);
    void unscheduleAllLua();
    /// Intervals are still counted from when the task was scheduled.
    void setInterval(const SchedulerEvent& handler, float interval);
    const std::vector<Ref<ScheduleTask>>& Tasks() const { return tasks_; }

    // Any thread may subscribe; handlers run on the frame thread.
    Subscription AddOnAppPause(DelegateAppPause handler);
    void RemoveOnAppPause(Subscription subscription);

    /// Fires in every frame, before the tasks.
    Ref<LuaEvent> eventUpdate = MakeRef<LuaEvent>();

private:
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

    SchedulerEvent AddTask(const SchedulerEvent& handler, float interval, uint32_t repeat, bool isLua);

    std::vector<Ref<ScheduleTask>> tasks_;
    std::recursive_mutex pauseMutex_;
    Multicast<bool> onAppPause_;
};

}  // namespace tarvex::app
