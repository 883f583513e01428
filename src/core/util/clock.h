#pragma once

#include <atomic>
#include <cstdint>

#include "core/util/date_time.h"

namespace tarvex {

/// The one source of time: the system's, unless a `ManualClock` is alive. Any thread may read it.
class Clock {
public:
    static DateTime UtcNow();
    /// The local date and time.
    static DateTime Now() { return ToLocal(UtcNow()); }
    static DateTime ToLocal(DateTime utc);
    static DateTime ToUtc(DateTime local);

    /// Time since some fixed moment. It never jumps, so use it for durations.
    static Ticks Monotonic();
    static std::int64_t MonotonicMS();
};

/// Takes the place of the system's clock for as long as it lives, and moves only when told: for tests and repeatable
/// runs. The newest one counts. Make and destroy it while no other thread reads the clock.
class ManualClock {
public:
    explicit ManualClock(DateTime utc = DateTime(2020, 1, 1), Ticks utcOffset = {});
    ~ManualClock();
    ManualClock(const ManualClock&) = delete;
    ManualClock& operator=(const ManualClock&) = delete;

    void Advance(Ticks span) { elapsed_ += span.count(); }

private:
    friend class Clock;

    const DateTime start_;
    const Ticks utcOffset_;
    std::atomic<Ticks::rep> elapsed_ = 0;
    ManualClock* const previous_;
};

}  // namespace tarvex
