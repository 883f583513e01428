/*
 * Moves a unit towards a target until it is in range, then holds there and faces it. Each update
 * acts on the range result of the previous one and measures again at the end. Subclasses define
 * the range and hook into holding; since the base onStart already measures it, they must prepare
 * whatever their check reads before calling that.
 */
#include "zone/sim/states/follow_states.h"

#include <algorithm>

#include "zone/model/templates/config.h"
#include "zone/sim/ai/targeting.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

bool StateFollow::IsActive() const {
    return target_.Enable();
}

bool StateFollow::IsTargetWithin(float distance) const {
    return Collider::ObjectPosIncludeInRound(target_, unit().X(), unit().Y(), distance);
}

float StateFollow::TouchDistance() const {
    return target_.BodyBlockSize() + unit().BodyBlockSize();
}

void StateFollow::onStart() {
    isInRange_ = CheckTargetInRange();
    mover_.emplace(unit());
    if (!isInRange_) {
        mover_->SetOffFor(target_.Pos());
        unit().SendMove();
    }
}

void StateFollow::onUpdate() {
    if (!IsActive() || IsNoWay()) return unit().idle();
    if (isInRange_) {
        Hold();
    } else {
        Approach();
    }
    isInRange_ = CheckTargetInRange();
}

void StateFollow::Hold() {
    // moveState_ begins as Move, so a unit that starts in range still counts as arriving on its
    // first update, while one that starts out of range is not announced as moving twice.
    const bool hasArrived = std::exchange(moveState_, MoveState::Hold) != MoveState::Hold;
    if (hasArrived) {
        unit().SendIdle();
        mover_->Pause();
    }
    unit().faceTo(target_.X(), target_.Y());
    onFollowed(target_);
    if (hasArrived) onStartFollow(target_);
}

void StateFollow::Approach() {
    mover_->SetTarget(target_.Pos());
    mover_->Update();
    if (std::exchange(moveState_, MoveState::Move) != MoveState::Move) {
        unit().SendMove();
        onStartMove(target_);
    }
}

void StateFollowObject::onStart() {
    // Set before the base start, whose first range check would otherwise compare against 0.
    distance_ = TouchDistance();
    StateFollow::onStart();
}

StateFollowAndAttack::StateFollowAndAttack(InstanceUnit& unit, InstanceUnit& target, CastTarget expectTarget,
                                           bool autoFocusNearTarget)
    : StateFollow(unit, target),
      targetUnit_(target),
      expectTarget_(expectTarget),
      autoFocusNearTarget_(autoFocusNearTarget) {}

float StateFollowAndAttack::TargetDistance() const {
    const Ref<SkillTemplate> skill = chosenSkill_ ? chosenSkill_->Data : unit().DefaultSkill();
    // Touching bodies are always near enough. With a touch distance of 2 and a target hit size of
    // 1, an attack range of 3 gives 4, but a range of 0.5 gives 2 rather than 1.5.
    return skill ? std::max(TouchDistance(), targetUnit_.BodyHitSize() + skill->AttackRange) : TouchDistance();
}

bool StateFollowAndAttack::IsActive() const {
    return targetUnit_.IsActive();
}

void StateFollowAndAttack::onStart() {
    recheck_ = TimeInterval<>(zone().CFG().AI_FOLLOW_AND_ATTACK_HOLD_TIME_MS);
    // The choice sets the range, so it comes before the base start measures it. It may be null,
    // and then the default skill's range is used.
    chosenSkill_ = unit().getRandomLaunchableExpectSkill(expectTarget_);
    StateFollow::onStart();
}

bool StateFollowAndAttack::CheckTargetInRange() {
    const float distance = TargetDistance();
    if (!LastInRange()) return IsTargetWithin(distance);

    // Once in range, the target has a body's size of slack between checks, so that the unit does not jitter.
    if (!IsTargetWithin(distance + unit().BodyBlockSize())) return false;
    // With a distance of 4 and a body of 1, a target at 4.5 counts as in range until recheck_
    // fires, while one at 5.5 is lost at once.
    return !recheck_.Update(IntervalMS()) || IsTargetWithin(distance);
}

void StateFollowAndAttack::onFollowed(InstanceZoneObject&) {
    isFollowed_ = true;
    LaunchSkillParam param = AimedAt(targetUnit_);
    param.AutoFocusNearTarget = autoFocusNearTarget_;
    // If the chosen skill cannot be launched, another for the same kind of target is tried. If
    // that fails too, the next tick in range tries again.
    if (!unit().launchSkill(chosenSkill_, param)) unit().launchRandomSkill(expectTarget_, param);
}

}  // namespace tarvex::zone
