#pragma once

#include "core/reflection/object.h"
#include "zone/sim/support/timers.h"

namespace tarvex::zone {

class InstanceUnit;

/// A unit's rise and fall under gravity. Made by `InstanceUnit::StartFly`; runs beside whatever state the unit is in.
class FallingDown : public Object {
public:
    /// The rise stops above `zlimit`, unless that is 0.
    FallingDown(InstanceUnit& unit, float zspeed, float zlimit, float gravity);

    /// Upwards, as it is now.
    float ZSpeedSEC() const { return zSpeed_; }
    float ZLimit() const { return zLimit_; }
    /// The flight time, as predicted at the start.
    int TotalTimeMS() const { return totalTimeMS_; }
    bool IsEnd() const { return isEnd_; }
    void Stop() { isEnd_ = true; }

    /// True on landing.
    bool Update(int intervalMS);

private:
    InstanceUnit& unit_;
    float zSpeed_;
    float zLimit_;
    float gravity_;
    int totalTimeMS_;
    bool isEnd_ = false;
};

/// A knock-back or a dash. It lasts for a given time or, with an upward speed, until the unit lands. Made by
/// `InstanceUnit::StartHitMove`; runs beside whatever state the unit is in.
class HitMoveSpeed : public Object {
public:
    /// Each second the speed grows by `moveSpeedAdd`, and by `moveSpeedAccPct` percent of itself.
    HitMoveSpeed(InstanceUnit& owner, float direction, float rotateSpeedSEC, int expectlTimeMS, float moveSpeedSEC,
                 float moveSpeedAdd, float moveSpeedAccPct, float moveZSpeed, float zlimit);

    bool IsFly() const { return flight_ != nullptr; }
    float ZSpeedSEC() const { return flight_ ? flight_->ZSpeedSEC() : 0; }
    float ZLimit() const { return flight_ ? flight_->ZLimit() : 0; }
    int TotalTimeMS() const { return flight_ ? flight_->TotalTimeMS() : timer_.TotalTimeMS; }
    bool IsEnd() const { return isEnd_; }
    void Stop() { isEnd_ = true; }

    /// True once it has ended. The update that sees the end still moves.
    bool Update(int intervalMS);

    /// Passes through other units instead of pushing them.
    bool IsNoneTouch = false;

private:
    InstanceUnit& owner_;
    float direction_;
    float rotateSpeedSEC_;
    float speedSEC_;
    float speedAdd_;
    float speedAcc_;
    TimeExpire<> timer_;
    Ref<FallingDown> flight_;
    bool isEnd_ = false;
};

}  // namespace tarvex::zone
