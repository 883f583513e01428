/*
 * Moves a unit towards a goal by one step a tick. `TVXMoveAI::Update` first finishes a push past a
 * body, then follows a path, and otherwise walks straight; what the straight step runs into
 * chooses the mode of the next tick. The caller sets the target and must clear `IsNoWay` before
 * the unit walks again. The charge follows no path: it searches for one only to learn whether it
 * is stuck.
 */
#include "zone/rules/unit/movers.h"

#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::battle {

using Result = zone::MoveBlockResult;

TVXMoveTurnPos::TVXMoveTurnPos(zone::InstanceUnit& owner) : owner_(owner) {
    // Nothing reads the result, but every later draw of the zone depends on this one being made.
    constexpr int kChoices = 10;
    owner.RandomN().Next(kChoices);
}

void TVXMoveTurnPos::Start(float targetX, float targetY) {
    goal_ = {targetX, targetY};
    isEnd_ = false;
}

bool TVXMoveTurnPos::move(float speedSEC, int intervalMS) {
    return owner_.moveImpactTo(goal_.x, goal_.y, speedSEC, intervalMS);
}

Result TVXMoveAI::Update() {
    if (IsNoWay) return {Result::MOVE_RESULT_NO_WAY};
    if (!turnLR_.IsEnd()) {
        // The push keeps the goal it was started with, even if the target has moved since. Its
        // ticks return an empty result, so the caller sees neither arrival nor a block in them.
        if (turnLR_.move(unit_.MoveSpeedSEC(), unit_.Parent().UpdateIntervalMS())) turnLR_.Stop();
        return {};
    }
    return path_ ? StepAlongPath() : StepStraight();
}

void TVXMoveAI::FindPath() {
    path_ = unit_.Parent().findPath(unit_.X(), unit_.Y(), TargetX, TargetY);
    if (!path_) IsNoWay = true;
}

void TVXMoveAI::Pause() {
    path_ = nullptr;
    turnLR_.Stop();
}

Result TVXMoveAI::StepTowards(float x, float y) {
    unit_.faceTo(x, y);
    return unit_.moveBlockTo(x, y, unit_.MoveSpeedSEC(), unit_.Parent().UpdateIntervalMS());
}

Result TVXMoveAI::StepAlongPath() {
    const Result result = StepTowards(path_->X, path_->Y);
    // Either flag counts as having reached the waypoint. When `Next` gives null, the following
    // tick walks straight.
    if (result.HasAny(Result::MOVE_RESULT_MOVE_END | Result::MOVE_RESULT_MIN_STEP)) {
        path_ = path_->Next();
    } else if (!unit_.Parent().intersectLineMap(TargetX, TargetY, unit_.X(), unit_.Y())) {
        // No terrain lies between the unit and its target any more, so the rest of the path would
        // be a detour.
        path_ = nullptr;
    }
    return result;
}

Result TVXMoveAI::StepStraight() {
    const Result result = StepTowards(TargetX, TargetY);
    // Terrain is tested first: a step that touches both terrain and a body starts a search and no
    // push.
    if (result.HasAny(Result::MOVE_RESULT_TOUCH_MAP_ALL)) {
        FindPath();
    } else if (result.HasAny(Result::MOVE_RESULT_BLOCK_OBJ)) {
        turnLR_.Start(TargetX, TargetY);
    }
    return result;
}

void TVXMoveDirectTargetAI::Update(zone::Vector2 goal) {
    const zone::Vector2 at = Require(target_).Pos();
    zone::InstanceZone& zone = unit_.Parent();
    // It faces the other unit while moving to `goal`, so the two directions may differ.
    unit_.faceTo(at.x, at.y);
    const Result result = unit_.moveBlockTo(goal.x, goal.y, speed_, zone.UpdateIntervalMS());
    // The search goes to the other unit's position, not to `goal`, and runs only in a tick that
    // touched terrain.
    if (result.HasAny(Result::MOVE_RESULT_TOUCH_MAP_ALL) && !zone.findPath(unit_.X(), unit_.Y(), at.x, at.y))
        IsNoWay = true;
}

}  // namespace tarvex::battle
