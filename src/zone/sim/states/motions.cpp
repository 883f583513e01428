/*
 * Advances two motions by one tick per call, each returning true once it has ended. One carries a
 * unit's height under gravity until it reaches the ground. The other pushes a unit along a
 * direction, optionally turning it and starting a flight; it only asks whether that flight has
 * ended and does not advance it.
 */
#include "zone/sim/states/motions.h"

#include "zone/model/geometry/move_helper.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

using MoveHelper::GetDistance;

namespace {

// The total time is predicted in steps of this size, so it can differ from the real landing, which
// Update decides by height.
constexpr int kPredictionStepMS = 10;

}  // namespace

FallingDown::FallingDown(InstanceUnit& unit, float zspeed, float zlimit, float gravity)
    : unit_(unit),
      zSpeed_(zspeed),
      zLimit_(zlimit),
      gravity_(gravity),
      totalTimeMS_(MoveHelper::CalculateFlyTimeMS(unit.Z(), zspeed, zlimit, gravity, kPredictionStepMS)) {}

bool FallingDown::Update(int intervalMS) {
    unit_.SetZ(unit_.Z() + GetDistance(intervalMS, zSpeed_));
    // A limit of 0 means no ceiling. Passing the limit stops the climb but does not pull the unit
    // back down to it; gravity does that from here on.
    if (zLimit_ != 0 && zSpeed_ > 0 && unit_.Z() > zLimit_) zSpeed_ = 0;
    if (unit_.Z() <= 0) {
        unit_.SetZ(0);
        isEnd_ = true;
        return true;
    }
    zSpeed_ -= GetDistance(intervalMS, gravity_);
    return false;
}

HitMoveSpeed::HitMoveSpeed(InstanceUnit& owner, float direction, float rotateSpeedSEC, int expectlTimeMS,
                           float moveSpeedSEC, float moveSpeedAdd, float moveSpeedAccPct, float moveZSpeed,
                           float zlimit)
    : owner_(owner),
      direction_(direction),
      rotateSpeedSEC_(rotateSpeedSEC),
      speedSEC_(moveSpeedSEC),
      speedAdd_(moveSpeedAdd),
      speedAcc_(moveSpeedAccPct / 100.0f),
      timer_(expectlTimeMS),
      flight_(moveZSpeed > 0 ? owner.StartFly(moveZSpeed, zlimit) : nullptr) {}

bool HitMoveSpeed::Update(int intervalMS) {
    if (rotateSpeedSEC_ != 0) owner_.SetDirection(owner_.Direction() + GetDistance(intervalMS, rotateSpeedSEC_));
    // With a flight, its end alone decides and the timer stands still. The unit is still moved in
    // the final tick.
    if (flight_ ? flight_->IsEnd() : timer_.Update(intervalMS)) isEnd_ = true;

    if (flight_ || IsNoneTouch) {
        owner_.jumpTo(direction_, speedSEC_, intervalMS, /*ignore_z=*/IsNoneTouch);
    } else {
        owner_.moveImpact(direction_, speedSEC_, intervalMS);
    }
    // Both gains use the speed this tick moved with: from 10, with an add of 2 and 50 percent, 100
    // ms gives 10 + 0.2 + 0.5 = 10.7.
    speedSEC_ += GetDistance(intervalMS, speedAdd_) + GetDistance(intervalMS, speedSEC_ * speedAcc_);
    return isEnd_;
}

}  // namespace tarvex::zone
