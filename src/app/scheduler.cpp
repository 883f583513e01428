/*
 * Keeps a list of timed callbacks and, once a frame, fires those that are due. Both schedule
 * overloads and scheduleLua end in AddTask, which appends a task; OnUpdate walks the list, and
 * Visit compares the interval number from TicksOf with the one stored in the task. Cancelling only
 * empties a task's handler, and the entry goes at the end of OnUpdate, so handlers may schedule
 * and cancel during the walk. The pause subscribers are separate, under their own mutex.
 */
#include "app/scheduler.h"

#include <limits>

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_values.h"

namespace tarvex::app {
namespace {

using Task = Scheduler::ScheduleTask;

/// The number of the interval that the task is in now.
uint32_t TicksOf(const Task& task) {
    // Subtracted in double and only then narrowed, so a long running time does not cost the short
    // difference its precision.
    const auto elapsed = static_cast<float>(engine::Time::Now() - task.startTime);
    // Without a positive interval the number rises by one at each visit, so the task is due every
    // frame. While count and elapsed are both 0, as in the frame that scheduled it, the number
    // stays and nothing fires.
    if (!(task.interval > 0)) return task.count != 0 || elapsed > 0 ? task.count + 1 : task.count;
    constexpr double kMostTicks = std::numeric_limits<uint32_t>::max();
    // 1.7 s at an interval of 0.5 s gives 3. The clamp comes before the cast, since converting a
    // value outside the range of uint32_t is undefined.
    return static_cast<uint32_t>(std::clamp<double>(elapsed / task.interval, 0, kMostTicks));
}

// Null means go on. The throw for other types is caught in Visit, which leaves the flag false, so
// the task stays.
bool AsksToStop(const Value& result) {
    if (result.IsNull()) return false;
    if (result.GetType().Kind() == TypeKind::Text) return Parse<bool>(result.Text());
    if (!result.GetType().IsPrimitive()) throw InvalidCastException("A scheduled function must return a flag");
    return result.Real() != 0;
}

/// Fires the task if it is due. True when it has ended.
bool Visit(Task& task) {
    // An own reference, because the callback may cancel its own task, which empties task.handler
    // while Invoke is still running.
    const Scheduler::SchedulerEvent handler = task.handler;
    if (!handler || handler->IsGone()) return true;

    const uint32_t ticks = TicksOf(task);
    const bool limited = task.repeat != 0;
    // setInterval can lower the number. With count 10 at 1 s, a change to 5 s gives 2: an
    // unlimited task fires at once and goes on from 2, while a limited one waits until the number
    // passes 10, at 55 s.
    if (limited ? ticks <= task.count : ticks == task.count) return false;
    task.count = ticks;
    bool asksToStop = false;
    CatchAndLog("A scheduled task", [&] { asksToStop = AsksToStop(handler->Invoke({})); });
    // With repeat 3, a slow frame that jumps from interval 1 to 3 makes one call and ends the
    // task.
    return asksToStop || (limited && ticks >= task.repeat);
}

}  // namespace

void Scheduler::Describe() {
    using T = Scheduler;
    Class<Task>("Scheduler+ScheduleTask")
        .Field("handler", &Task::handler)
        .Field("interval", &Task::interval)
        .Field("isLua", &Task::isLua)
        .Field("repeat", &Task::repeat)
        .Field("startTime", &Task::startTime)
        .Field("count", &Task::count);
    Class<T, Component>("Scheduler")
        .StaticProperty("Instance", &T::Instance)
        .StaticMethod("CreateInstance", &T::CreateInstance)
        .Field("eventUpdate", &T::eventUpdate)
        .Property("schedulerTasks", [](T& self) { return &self.tasks_; })
        .Method("schedule", Overload<const SchedulerEvent&, float, uint32_t>(&T::schedule))
        .Method("scheduleLua", &T::scheduleLua)
        .Method("setInterval", &T::setInterval)
        .Method("unschedule", &T::unschedule)
        .Method("unscheduleAllLua", &T::unscheduleAllLua);
}

Scheduler& Scheduler::Instance() {
    return KilnSingleton::addSingleton<Scheduler>();
}

Scheduler::SchedulerEvent Scheduler::schedule(std::function<bool()> handler, float interval, uint32_t repeat) {
    const auto call = [handler = std::move(handler)](Arguments) { return Value(handler()); };
    return AddTask(MakeCallback(call), interval, repeat, false);
}

Scheduler::SchedulerEvent Scheduler::schedule(const SchedulerEvent& handler, float interval, uint32_t repeat) {
    return AddTask(handler, interval, repeat, false);
}

Scheduler::SchedulerEvent Scheduler::scheduleLua(const Ref<Callable>& luaHandler, float interval, uint32_t repeat) {
    // A key that `schedule` has returned is used as it is. A plain function gets a new key at each call.
    const bool isKey = luaHandler && !As<lua::LuaFunction>(luaHandler);
    return AddTask(isKey ? luaHandler : WrapCallback(luaHandler), interval, repeat, true);
}

void Scheduler::unschedule(const SchedulerEvent& handler) {
    for (const Ref<Task>& task : tasks_) {
        // Erasing the entry here would shift the indices that OnUpdate may be walking.
        if (IsCallbackOf(task->handler, handler)) task->handler = nullptr;
    }
}

void Scheduler::unscheduleAllLua() {
    for (const Ref<Task>& task : tasks_) {
        if (task->isLua) task->handler = nullptr;
    }
}

void Scheduler::setInterval(const SchedulerEvent& handler, float interval) {
    for (const Ref<Task>& task : tasks_) {
        if (IsCallbackOf(task->handler, handler)) task->interval = interval;
    }
}

Subscription Scheduler::AddOnAppPause(DelegateAppPause handler) {
    const std::lock_guard lock(pauseMutex_);
    return onAppPause_.Add(std::move(handler));
}

void Scheduler::RemoveOnAppPause(Subscription subscription) {
    const std::lock_guard lock(pauseMutex_);
    onAppPause_.Remove(subscription);
}

void Scheduler::OnUpdate() {
    if (const Ref<LuaEvent> event = eventUpdate) event->Raise();
    std::erase(tasks_, nullptr);  // Scripts can change the list.
    // By index, since handlers add tasks.
    for (size_t i = 0; i < tasks_.size(); ++i) {
        // A copy of the reference, because a handler that schedules can make the vector
        // reallocate.
        const Ref<Task> task = tasks_[i];
        if (Visit(*task)) task->handler = nullptr;
    }
    std::erase_if(tasks_, [](const Ref<Task>& task) { return !task->handler; });
}

void Scheduler::OnPause(bool paused) {
    // Held while the handlers run. The mutex is recursive, so a handler can call AddOnAppPause or
    // RemoveOnAppPause without a deadlock.
    const std::lock_guard lock(pauseMutex_);
    onAppPause_(paused);
}

void Scheduler::OnDestroy() {
    // What a handler holds may cancel other tasks as it dies, so the list is empty before any of them goes.
    const std::vector<Ref<Task>> dropped = std::exchange(tasks_, {});
}

Scheduler::SchedulerEvent Scheduler::AddTask(const SchedulerEvent& handler, float interval, uint32_t repeat,
                                             bool isLua) {
    const Ref<Task> task = MakeRef<Task>();
    task->handler = handler;
    task->interval = interval;
    task->isLua = isLua;
    task->repeat = repeat;
    task->startTime = engine::Time::Now();
    tasks_.push_back(task);
    return handler;
}

}  // namespace tarvex::app
