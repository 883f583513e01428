#pragma once

#include <cstdint>
#include <utility>

#include "core/util/cutils.h"

namespace tarvex::zone {

/// A repeating timer that its owner advances with the elapsed time. `Tag` is free for the owner.
///
/// It fires on its very first update, and after that one update *after* each period has filled. Periods that pile up
/// in one long update are worked off one per update. A period below 1 never fires.
template <class T = int>
class TimeInterval {
public:
    explicit TimeInterval(int intervalMS) : intervalTimeMS_(intervalMS) {}

    int IntervalTimeMS() const { return intervalTimeMS_; }
    int TotalPassTimeMS() const { return passTimeMS_; }
    int TotalTickCount() const { return tickCount_; }

    /// Returns whether the timer fires.
    bool Update(int intervalMS) {
        if (intervalTimeMS_ < 1) return false;
        const int passedBefore = passTimeMS_;
        passTimeMS_ += intervalMS;
        if (passedBefore < intervalTimeMS_) return passedBefore == 0;
        passTimeMS_ -= intervalTimeMS_;
        ++tickCount_;
        return true;
    }

    void Reset() {
        passTimeMS_ = 0;
        tickCount_ = 0;
    }

    /// A timer with another period that carries on from where this one is.
    [[nodiscard]] TimeInterval ChangeTiming(int intervalMs) const {
        TimeInterval changed = *this;
        changed.intervalTimeMS_ = intervalMs;
        return changed;
    }

    T Tag{};

private:
    int intervalTimeMS_;
    int passTimeMS_ = 0;
    int tickCount_ = 0;
};

/// A TimeInterval that reads the elapsed time from the process clock.
template <class T = int>
class SystemTimeInterval : public TimeInterval<T> {
public:
    explicit SystemTimeInterval(int intervalMS) : TimeInterval<T>(intervalMS) {}

    bool Update() {
        const int64_t now = CUtils::CurrentTimeMS();
        return TimeInterval<T>::Update(static_cast<int>(now - std::exchange(lastUpdateTime, now)));
    }

private:
    int64_t lastUpdateTime = CUtils::CurrentTimeMS();
};

/// A countdown that its owner advances with the elapsed time. `Tag` is free for the owner.
template <class T = int>
class TimeExpire {
public:
    explicit TimeExpire(int totalMS) : TotalTimeMS(totalMS) {}
    TimeExpire(T tag, int totalMS) : Tag(std::move(tag)), TotalTimeMS(totalMS) {}

    bool IsEnd() const { return PassTimeMS >= TotalTimeMS; }

    /// Progress from 0 to 1.
    float Percent() const { return IsEnd() ? 1.0f : static_cast<float>(PassTimeMS) / static_cast<float>(TotalTimeMS); }

    /// Returns whether the countdown had ended *before* this update, so the end is reported one update after IsEnd
    /// turns true, and from then on until Reset.
    bool Update(int intervalMS) {
        if (IsEnd()) return true;
        PassTimeMS += intervalMS;
        return false;
    }

    void Reset() { PassTimeMS = 0; }

    T Tag{};
    int TotalTimeMS;
    int PassTimeMS = 0;
};

}  // namespace tarvex::zone
