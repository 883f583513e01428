#pragma once

#include <any>
#include <functional>
#include <mutex>
#include <vector>

#include "core/util/ref.h"

namespace tarvex::zone {

class TimeTaskMS;
using TickHandler = std::function<void(TimeTaskMS& task)>;

/// A timer on simulated time. It first fires after delay + interval, then after every interval, but at most once per
/// update: the excess of a long update is caught up in the following ones. Zone thread only.
class TimeTaskMS {
public:
    TimeTaskMS(int intervalMS, int delayMS, int repeat, TickHandler handler);

    bool IsRunning() const { return running_; }
    bool IsExit() const { return exit_; }
    /// The timer fired in its last update and its handler has not been called yet.
    bool IsInvoking() const { return invoking_; }

    /// Runs on, dropping the time collected toward the next firing.
    void Start();
    /// Starts over with the whole delay and all repeats. Does not bring the timer back into a queue it has left.
    void Reset();
    /// Ends the timer; its queue drops it in the next update.
    void Stop() { exit_ = true; }
    void Pause() { running_ = false; }
    void Resume() { running_ = true; }

    void Update(int intervalMS);
    void TryInvoke();

    const TickHandler Handler;
    const int IntervalTimeMS;
    const int DelayTimeMS;
    const int RepeatCount;  ///< Firings until the timer ends; 0 or less is endless.
    std::any UserData;      ///< Free for the timer's owner.

private:
    bool running_ = true;
    bool exit_ = false;
    bool invoking_ = false;
    int PassTimeMS = 0;
    int DelayTimer;  // what is left of the delay
    int RepeatTick = 0;
};

/// The timers of a zone. Any thread may add timers; Update, and so every handler, runs on the zone's thread.
class TimeTaskQueue {
public:
    Ref<TimeTaskMS> AddTimeTask(int intervalMS, int delayMS, int repeat, TickHandler handler);
    /// Fires once.
    Ref<TimeTaskMS> AddTimeDelayMS(int delayMS, TickHandler handler);
    /// Fires until it is stopped.
    Ref<TimeTaskMS> AddTimePeriodicMS(int intervalMS, TickHandler handler);

    /// Advances every timer, then calls the handlers of those that fired, newest timer first. A timer that a handler
    /// adds waits for the next update; one that a handler stops is still called if it has already fired.
    void Update(int intervalMS);
    /// Drops every timer, and with it what its handler holds.
    void Clear();

private:
    void CollectDue(int intervalMS, std::vector<Ref<TimeTaskMS>>& due);

    std::mutex mutex_;
    std::vector<Ref<TimeTaskMS>> timeTasks_;  // oldest first
    std::vector<Ref<TimeTaskMS>> invoking;    // only keeps its capacity between updates
};

}  // namespace tarvex::zone
