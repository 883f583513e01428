/*
 * Advances timers in two phases. Under the lock, the queue adds the elapsed time to each timer,
 * collects those that fired and drops those that ended. It then calls the handlers with the lock
 * released, so a handler can add timers or clear the queue without a deadlock.
 */
#include "zone/sim/support/time_task.h"

#include <utility>

namespace tarvex::zone {

TimeTaskMS::TimeTaskMS(int intervalMS, int delayMS, int repeat, TickHandler handler)
    : Handler(std::move(handler)),
      IntervalTimeMS(intervalMS),
      DelayTimeMS(delayMS),
      RepeatCount(repeat),
      DelayTimer(delayMS) {}

void TimeTaskMS::Start() {
    PassTimeMS = 0;
    running_ = true;
}

void TimeTaskMS::Reset() {
    Start();
    exit_ = false;
    DelayTimer = DelayTimeMS;
    RepeatTick = 0;
}

// With delay 50, interval 100 and updates of 60, the first update uses up the delay and keeps 10,
// the second reaches 70, and the third reaches 130, fires and keeps 30.
void TimeTaskMS::Update(int intervalMS) {
    if (exit_ || !running_) return;
    PassTimeMS += intervalMS;
    if (DelayTimer > 0) {
        if (PassTimeMS < DelayTimer) return;
        PassTimeMS -= std::exchange(DelayTimer, 0);
    }
    if (PassTimeMS < IntervalTimeMS) return;
    PassTimeMS -= IntervalTimeMS;
    invoking_ = true;
    // The last firing sets both flags, so the handler still runs after the queue has dropped the
    // timer.
    if (RepeatCount > 0 && ++RepeatTick >= RepeatCount) exit_ = true;
}

void TimeTaskMS::TryInvoke() {
    // The flag is cleared before the call, so one firing cannot run the handler twice, even if it
    // throws.
    if (std::exchange(invoking_, false) && Handler) Handler(*this);
}

Ref<TimeTaskMS> TimeTaskQueue::AddTimeTask(int intervalMS, int delayMS, int repeat, TickHandler handler) {
    auto task = MakeRef<TimeTaskMS>(intervalMS, delayMS, repeat, std::move(handler));
    const std::lock_guard lock(mutex_);
    timeTasks_.push_back(task);
    return task;
}

Ref<TimeTaskMS> TimeTaskQueue::AddTimeDelayMS(int delayMS, TickHandler handler) {
    return AddTimeTask(0, delayMS, 1, std::move(handler));
}

Ref<TimeTaskMS> TimeTaskQueue::AddTimePeriodicMS(int intervalMS, TickHandler handler) {
    return AddTimeTask(intervalMS, 0, 0, std::move(handler));
}

// Timers already collected by a running Update still get their call.
void TimeTaskQueue::Clear() {
    const std::lock_guard lock(mutex_);
    timeTasks_.clear();
}

void TimeTaskQueue::Update(int intervalMS) {
    // The work list is borrowed, so a handler that throws leaves nothing stale in it.
    auto due = std::exchange(invoking, {});
    CollectDue(intervalMS, due);
    for (const auto& task : due) task->TryInvoke();
    due.clear();
    invoking = std::move(due);
}

void TimeTaskQueue::CollectDue(int intervalMS, std::vector<Ref<TimeTaskMS>>& due) {
    const std::lock_guard lock(mutex_);
    for (auto task = timeTasks_.rbegin(); task != timeTasks_.rend(); ++task) {
        (*task)->Update(intervalMS);
        if ((*task)->IsInvoking()) due.push_back(*task);
    }
    // Erasing waits until the walk is over, as it would invalidate the iterators; the collected
    // references keep fired timers alive.
    std::erase_if(timeTasks_, [](const Ref<TimeTaskMS>& task) { return task->IsExit(); });
}

}  // namespace tarvex::zone
