#pragma once

#include <cstdint>

#include "core/util/cutils.h"

namespace tarvex::battle {

/// Keeps a unit from being staggered over and over: once started, plain hits play no reaction for three seconds. It
/// counts the clock's time, not the zone's, so a battle played faster is guarded for more ticks.
class DamageEffectTimeCount {
public:
    static constexpr int PROTECTED_TIME = 3000;

    /// Whether hit reactions may play.
    bool GetStatus() const { return doDamage_; }

    void StartCount() {
        doDamage_ = false;
        startTime_ = CUtils::CurrentTimeMS();
        timeLeft_ = PROTECTED_TIME;
    }

    /// Starts the guard, unless it is running and the change is not forced.
    bool ChangeStatus(bool isForceChange) {
        if (!isForceChange && !doDamage_) return false;
        StartCount();
        return true;
    }

    /// Reactions come back one update after the time has run out.
    void Update() {
        if (timeLeft_ < 1) {
            doDamage_ = true;
            return;
        }
        const std::int64_t now = CUtils::CurrentTimeMS();
        timeLeft_ -= static_cast<int>(now - startTime_);
        startTime_ = now;
    }

private:
    bool doDamage_ = true;
    std::int64_t startTime_ = 0;
    int timeLeft_ = 0;
};

}  // namespace tarvex::battle
