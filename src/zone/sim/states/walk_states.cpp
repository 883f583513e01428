/*
 * Walks units to points with a MoveAI, either along a series or to a guard's post. Each start
 * builds a new mover, while the destination and the progress stay in the state, so an interrupted
 * walk can resume.
 */
#include "zone/sim/states/walk_states.h"

#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/zone_way_point.h"
#include "zone/sim/space/collider.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {

namespace {

bool IsWithin(const InstanceUnit& unit, float distance, Vector2 point) {
    return Collider::ObjectPosIncludeInRound(unit, point.x, point.y, distance);
}

}  // namespace

bool StateAttackTo::isDone() const {
    // The first test also guards the last, which dereferences the target.
    return !target_ || (!hasNextPos() && testPopNext());
}

bool StateAttackTo::testPopNext() const {
    return IsWithin(unit(), unit().Info()->GuardRange, *target_);
}

void StateAttackTo::onInit() {
    // Taken here and not in onStart, so a restart does not skip a point.
    target_ = popNextPos();
}

void StateAttackTo::onStart() {
    mover_.emplace(unit());
    if (!target_) return;
    mover_->SetOffFor(*target_);
    unit().SendMove();
}

void StateAttackTo::onUpdate() {
    if (!target_) return unit().idle();
    mover_->SetTarget(*target_);
    LastMovingResult = mover_->Update();
    // After the last point this leaves no target, and the next update goes idle.
    if (testPopNext()) target_ = popNextPos();
}

std::optional<Vector2> StateAttackToZoneWayPoint::popNextPos() {
    if (!next_) return std::nullopt;
    // Hands out the current point and steps on: at A with B following, it returns A's position and
    // keeps B.
    return std::exchange(next_, next_->GetRandomNext(unit().RandomN()))->Pos();
}

bool StateAttackToZoneWayPoint::testPopNext() const {
    // A crowd cannot all stand on one point, so for a blocked unit near is enough.
    return LastMovingResult.obj ? StateAttackTo::testPopNext() : IsWithin(unit(), unit().BodyBlockSize(), *Target());
}

bool StateWalkToPost::IsNearPost() const {
    return IsWithin(unit(), unit().Info()->GuardRange, post_);
}

void StateWalkToPost::onStart() {
    mover_.emplace(unit());
    if (IsNearPost()) {
        // In the post's own cell this finds no way, so a guard at home stands still instead of showing a walk.
        mover_->SetTarget(post_);
        mover_->FindPath();
    } else {
        mover_->SetOffFor(post_);
    }
    unit().SetActionStatus(mover_->IsNoWay ? UnitActionStatus::Idle : UnitActionStatus::Move);
}

void StateWalkToPost::onUpdate() {
    LastMovingResult = mover_->Update();
    // A walk that stops short of the guard range does not count as done.
    if (LastMovingResult.HasAny(MoveBlockResult::MOVE_RESULT_MOVE_END) && IsNearPost()) {
        // Set before idle(), which BackToPosition would otherwise refuse.
        isDone_ = true;
        unit().idle();
    }
}

bool BackToPosition::onBlock(State& newState) {
    return isDone() || newState.Is<StateDamage, StateDead>();
}

}  // namespace tarvex::zone
