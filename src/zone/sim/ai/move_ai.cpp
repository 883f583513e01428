/*
 * Moves a unit towards a target one tick at a time, choosing between a straight step, a step along
 * a planned path and a side-step round a body. Update is the way in: it returns early after a
 * failed search or during a hold, then serves a running side-step, and only then the path or the
 * straight line. The result of each step picks the mode of the next tick: on the straight line,
 * terrain leads to a search and a body to a side-step.
 */
#include "zone/sim/ai/move_ai.h"

#include <algorithm>

#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/templates/config.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

namespace {

using Result = MoveBlockResult;

constexpr float kQuarterTurn = CMath::PI_DIV_2;

}  // namespace

MoveTurnPos::MoveTurnPos(InstanceUnit& owner, bool bypass)
    : owner_(owner),
      bypass_(bypass),
      preferredTurn_(owner.RandomN().Next(0, 10) % 2 == 0 ? kQuarterTurn : -kQuarterTurn) {}

// Until a bypass is picked, the point is the target itself, and without bypass it stays so. The
// body that started the side-step is not counted in bodiesMet_.
void MoveTurnPos::Start(float targetX, float targetY, InstanceZoneObject& touched) {
    isEnd_ = false;
    point_ = target_ = {targetX, targetY};
    bodiesMet_ = 0;
    if (bypass_) TurnRandomBypass(touched);
}

bool MoveTurnPos::move(float speedSEC, int intervalMS, MoveBlockResult& result) {
    if (!bypass_) {
        // With an empty result, StepAside never starts a hold in this mode.
        result = {};
        return owner_.moveImpactTo(point_.x, point_.y, speedSEC, intervalMS);
    }
    owner_.faceTo(point_.x, point_.y);
    result = owner_.moveBlockTo(point_.x, point_.y, speedSEC, intervalMS);
    if (result.obj) ++bodiesMet_;
    if (result.HasAny(Result::MOVE_RESULT_TOUCH_MAP_ALL)) return true;
    // ARRIVED alone does not end the side-step; the unit must stand exactly on the point.
    if (result.HasAny(Result::MOVE_RESULT_ARRIVED)) return owner_.Pos() == point_;
    if (result.obj) {
        // The first body met on the way is passed on the side nearer to the target, each later one
        // on the preferred side.
        if (bodiesMet_ == 1) {
            TurnNearBypass(*result.obj);
        } else {
            TurnRandomBypass(*result.obj);
        }
    }
    return false;
}

Vector2 MoveTurnPos::GetNearTurnPos(const InstanceZoneObject& obj) const {
    return NearerPointBeside(obj, Clearance(obj));
}

void MoveTurnPos::TurnRandomBypass(const InstanceZoneObject& touched) {
    point_ = PointBeside(touched, preferredTurn_, DrawStepLength(touched));
}

void MoveTurnPos::TurnNearBypass(const InstanceZoneObject& touched) {
    point_ = NearerPointBeside(touched, DrawStepLength(touched));
}

float MoveTurnPos::Clearance(const InstanceZoneObject& obj) const {
    return std::max(obj.BodyBlockSize(), owner_.BodyBlockSize());
}

float MoveTurnPos::DrawStepLength(const InstanceZoneObject& obj) {
    // With body sizes 1 and 2 the clearance is 2, and a draw of 0.5 makes the step 3 long.
    return static_cast<float>(Clearance(obj) * (1 + owner_.RandomN().NextDouble()));
}

Vector2 MoveTurnPos::PointBeside(const InstanceZoneObject& obj, float turn, float distance) const {
    // The distance counts from the unit, not from the body: at (0, 0), with a body at (5, 0) and a
    // distance of 2, the points are (0, 2) and (0, -2).
    Vector2 point = owner_.Pos();
    MathVector::movePolar(point, MathVector::getDegree(obj.Pos() - point) + turn, distance);
    return point;
}

Vector2 MoveTurnPos::NearerPointBeside(const InstanceZoneObject& obj, float distance) const {
    const Vector2 left = PointBeside(obj, kQuarterTurn, distance);
    const Vector2 right = PointBeside(obj, -kQuarterTurn, distance);
    return MathVector::getDistance(left, target_) < MathVector::getDistance(right, target_) ? left : right;
}

MoveAI::MoveAI(InstanceUnit& owner)
    : unit_(owner),
      sideStep_(owner, owner.Parent().CFG().AI_MOVE_ON_BLOCK_BYPASS),
      hold_(owner.Parent().CFG().AI_MOVE_AI_HOLD_TIME_MS) {
    // Runs the hold out in advance, so that the first Update moves instead of waiting.
    EndHold();
}

void MoveAI::FindPath() {
    path_ = unit_.Parent().findPath(unit_.X(), unit_.Y(), TargetX, TargetY);
    // Nothing in this class clears the flag again, neither Pause nor a new target.
    if (!path_) IsNoWay = true;
}

void MoveAI::SetOffFor(Vector2 target) {
    const InstanceZone& zone = unit_.Parent();
    const auto cellOf = [&](Vector2 point) {
        return std::pair(FloorToInt(point.x / zone.GridCellW()), FloorToInt(point.y / zone.GridCellH()));
    };
    SetTarget(target);
    // A search within one cell would find no path and set IsNoWay. With cells 2 wide, x = 3.9 lies
    // in cell 1 and x = 4 in cell 2.
    if (cellOf(target) != cellOf(unit_.Pos())) FindPath();
}

void MoveAI::Pause() {
    path_ = nullptr;
    sideStep_.Stop();
    EndHold();
}

MoveBlockResult MoveAI::Update() {
    if (IsNoWay) return {Result::MOVE_RESULT_NO_WAY};
    if (!hold_.Update(unit_.Parent().UpdateIntervalMS())) return {Result::MOVE_RESULT_HOLD};
    if (!sideStep_.IsEnd()) return StepAside();
    return path_ ? StepAlongPath() : StepStraight();
}

MoveBlockResult MoveAI::StepTowards(float x, float y) {
    unit_.faceTo(x, y);
    return unit_.moveBlockTo(x, y, unit_.MoveSpeedSEC(), unit_.Parent().UpdateIntervalMS());
}

MoveBlockResult MoveAI::StepAlongPath() {
    const Result step = StepTowards(path_->X, path_->Y);
    if (step.HasAny(Result::MOVE_RESULT_MOVE_END | Result::MOVE_RESULT_MIN_STEP)) {
        // Once Next() yields null, Update falls back to StepStraight.
        path_ = path_->Next();
    } else if (!unit_.Parent().intersectLineMap(TargetX, TargetY, unit_.X(), unit_.Y())) {
        // No terrain lies between unit and target any more, so the rest of the path is not needed.
        path_ = nullptr;
    }
    return step;
}

MoveBlockResult MoveAI::StepStraight() {
    const Result step = StepTowards(TargetX, TargetY);
    // Terrain is tested first: a step that meets both a wall and a body plans a path.
    if (step.HasAny(Result::MOVE_RESULT_TOUCH_MAP_ALL)) {
        FindPath();
    } else if (step.HasAny(Result::MOVE_RESULT_BLOCK_OBJ)) {
        sideStep_.Start(TargetX, TargetY, *step.obj);
    }
    return step;
}

MoveBlockResult MoveAI::StepAside() {
    Result step;
    if (sideStep_.move(unit_.MoveSpeedSEC(), unit_.Parent().UpdateIntervalMS(), step)) {
        sideStep_.Stop();
        // Update then answers HOLD until the time has run out.
        if (step.HasAny(Result::MOVE_RESULT_TOUCH_MAP_ALL)) hold_.Reset();
    }
    return step;
}

}  // namespace tarvex::zone
