/*
 * Moves one body through the zone, one step per call. Blocked moves stop at what they touch,
 * impact moves push neighbours aside, jumps heed only objects that cannot move, and flights test
 * nothing. Apart from flights and setPos, a step first goes through SlideAlongMap, which settles
 * the terrain, and then looks for bodies in the way. pos_ is changed in place, so a move that
 * finds itself stopped by a body puts back the position it saved. moveBlock turns to
 * moveImpactInner when bodies already overlap, and pushes recurse through PushNeighbours under a
 * budget kept in the zone.
 */
#include <cmath>

#include "core/util/cmath.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/templates/config.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/instance_zone_object.h"

namespace tarvex::zone {

namespace {

using Result = MoveBlockResult;

/// The body this far down a chain of pushes moves but pushes no other.
constexpr int kMaxPushDepth = 10;
/// In a jam every body pushes all its neighbours back and forth, and the chains of one move multiply into billions.
constexpr int kMaxPushesOfOneMove = 2000;

Vector2 StepOf(float angle, float distance) {
    return {distance * CMath::Cos(angle), distance * CMath::Sin(angle)};
}

}  // namespace

float InstanceZoneObject::AngleTo(float x, float y) const {
    return CMath::Atan2(y - pos_.y, x - pos_.x);
}

// Tests a square, not a circle, and excludes its edge. With step 1 an offset of (0.9, 0.9) passes
// although it is about 1.27 away; with step 0 nothing passes.
bool InstanceZoneObject::IsWithinStep(float x, float y, float step) const {
    return std::abs(x - pos_.x) < step && std::abs(y - pos_.y) < step;
}

// Positive while the two bodies overlap, negative while they are apart. Block sizes 1 and 1 with
// centres 1.5 apart give 0.5, the distance one must move directly away to just touch.
float InstanceZoneObject::OverlapWith(const InstanceZoneObject& other) const {
    return BodyBlockSize() + other.BodyBlockSize() - CMath::getDistance(X(), Y(), other.X(), other.Y());
}

// Tries the axes one after the other and undoes only the one that runs into the map, so a body
// moving diagonally against a wall slides along it. The y test already uses the new x.
std::uint8_t InstanceZoneObject::SlideAlongMap(float dx, float dy) {
    const bool solid = IntersectMap();
    const auto isBlocked = [&](float& coordinate, float delta) {
        const float before = coordinate;
        coordinate += delta;
        // A body that ignores the map keeps both deltas and reports no touch.
        if (!solid || !zone_.intersectMap(*this)) return false;
        coordinate = before;
        return true;
    };
    std::uint8_t touched = 0;
    if (isBlocked(pos_.x, dx)) touched |= Result::MOVE_RESULT_TOUCH_MAP_X;
    if (isBlocked(pos_.y, dy)) touched |= Result::MOVE_RESULT_TOUCH_MAP_Y;
    return touched;
}

void InstanceZoneObject::faceTo(float x, float y) {
    // A point at the body's own position gives no direction, so the old one stays.
    if (Facable && pos_ != Vector2(x, y)) SetDirection(AngleTo(x, y));
}

void InstanceZoneObject::setPos(float x, float y, bool touchMap) {
    if (!touchMap || !zone_.intersectMap(x, y)) pos_ = {x, y};
}

void InstanceZoneObject::flyTo(float direction, float speedSEC, int intervalMS) {
    MathVector::movePolar(pos_, direction, MoveHelper::GetDistance(intervalMS, speedSEC));
}

bool InstanceZoneObject::flyToTarget(float x, float y, float speedSEC, int intervalMS) {
    return MathVector::moveTo(pos_, x, y, MoveHelper::GetDistance(intervalMS, speedSEC));
}

void InstanceZoneObject::flyToTargetTunning(float x, float y, float speedSEC, float tunningSpeedSEC, int intervalMS) {
    // The turn is worked out on a copy, so a body that is not Facable keeps its direction_.
    float direction = direction_;
    MoveHelper::MoveToTargetTunning(pos_.x, pos_.y, direction, x, y, speedSEC, tunningSpeedSEC, intervalMS);
    if (Facable) direction_ = direction;
}

MoveBlockResult InstanceZoneObject::moveBlock(float dx, float dy) {
    const Vector2 from = pos_;
    Result moved{SlideAlongMap(dx, dy)};
    const bool bodiesTouch = !zone_.CFG().OBJECT_NONE_TOUCH;
    // Both axes were undone, so the body has not moved and no obstacle needs to be looked for.
    if (bodiesTouch && moved.result == Result::MOVE_RESULT_TOUCH_MAP_ALL) {
        moved.result |= Result::MOVE_RESULT_BLOCK_MAP;
        return moved;
    }

    const bool collides = bodiesTouch && IntersectObj();
    if (collides) {
        // Here a movable object blocks as well. A body that heeds only the map is stopped just by
        // objects that cannot move.
        moved.obj = zone_.intersectNearUnit(*this);
    } else if (IntersectMap()) {
        moved.obj = zone_.intersectNearBuilding(*this);
    }
    if (!moved.obj) return moved;

    InstanceZoneObject& obstacle = *moved.obj;
    // Goes back before the overlap test below, which must judge the position from before the step.
    pos_ = from;
    moved.result |= Result::MOVE_RESULT_BLOCK_OBJ;
    if (InstanceZone::intersectObject2(*this, obstacle)) {
        // They overlapped before the step, so no blocked move could ever part them.
        moveImpactInner(Direction(), collides && !obstacle.Moveable() ? OverlapWith(obstacle) : minStep_, 0);
    }
    onMoveBlockWithObject(obstacle);
    return moved;
}

MoveBlockResult InstanceZoneObject::moveBlockTo(float x, float y, float speedSEC, int intervalMS) {
    const Vector2 from = pos_;
    if (from == Vector2(x, y)) return {Result::MOVE_RESULT_ARRIVED};
    if (IsWithinStep(x, y, MoveHelper::GetDistance(intervalMS, speedSEC))) {
        Result moved = moveBlock(x - from.x, y - from.y);
        // Set even if moveBlock was stopped, because it means the goal lay within one step.
        // Callers that need the exact spot must read the block flags too.
        moved.result |= Result::MOVE_RESULT_ARRIVED;
        return moved;
    }
    Result moved = moveBlockTo(AngleTo(x, y), speedSEC, intervalMS);
    // Tells the caller that the step gained less than minStep_ on both axes, as when the body is
    // stuck.
    if (IsWithinStep(from.x, from.y, minStep_)) moved.result |= Result::MOVE_RESULT_MIN_STEP;
    return moved;
}

MoveBlockResult InstanceZoneObject::moveBlockTo(float angle, float speedSEC, int intervalMS) {
    const Vector2 step = StepOf(angle, MoveHelper::GetDistance(intervalMS, speedSEC));
    return moveBlock(step.x, step.y);
}

bool InstanceZoneObject::moveImpactTo(float x, float y, float speedSEC, int intervalMS) {
    const float step = MoveHelper::GetDistance(intervalMS, speedSEC);
    if (std::abs(step) < minStep_) return true;
    // With the goal less than one step away on both axes this returns false and leaves the body
    // where it is.
    return !IsWithinStep(x, y, step) && moveImpactInner(AngleTo(x, y), step, 0);
}

bool InstanceZoneObject::moveImpact(float angle, float speedSEC, int intervalMS) {
    return moveImpactDistance(angle, MoveHelper::GetDistance(intervalMS, speedSEC));
}

bool InstanceZoneObject::moveImpactDistance(float angle, float distance) {
    return std::abs(distance) < minStep_ || moveImpactInner(angle, distance, 0);
}

// Returns true when the map stops both axes or an object that cannot move sends the body back. If
// neighbours have to be pushed, the result is that of the walk over them.
bool InstanceZoneObject::moveImpactInner(float angle, float distance, int depth) {
    const Vector2 from = pos_;
    const Vector2 step = StepOf(angle, distance);
    if (SlideAlongMap(step.x, step.y) == Result::MOVE_RESULT_TOUCH_MAP_ALL) return true;
    if (IntersectObj() && !zone_.CFG().OBJECT_NONE_TOUCH) return PushNeighbours(from, depth);
    if (!IntersectMap() || !zone_.intersectNearBuilding(*this)) return false;
    pos_ = from;
    return true;
}

bool InstanceZoneObject::PushNeighbours(Vector2 from, int depth) {
    // Only the outermost call resets the count, so the whole tree of pushes shares one budget.
    if (depth == 0) zone_.pushesOfThisMove_ = 0;
    return zone_.ForEachNearObjects(X(), Y(), [&](InstanceZoneObject& other, bool& stop) {
        if (!InstanceZone::intersectObject2(*this, other) || !other.IntersectObj()) return;
        if (!other.Moveable()) {
            // Only this body goes back. Neighbours pushed earlier in the walk stay where they
            // went.
            pos_ = from;
            stop = true;
        } else if (depth < kMaxPushDepth && ++zone_.pushesOfThisMove_ <= kMaxPushesOfOneMove) {
            // Pushes the neighbour straight away from this body by exactly the overlap. It may be
            // stopped itself, and then the two still overlap.
            other.moveImpactInner(AngleTo(other.X(), other.Y()), OverlapWith(other), depth + 1);
        } else {
            stop = true;
        }
    });
}

MoveBlockResult InstanceZoneObject::moveBypassTo(float x, float y, float speedSEC, int intervalMS) {
    return moveBypass(AngleTo(x, y), speedSEC, intervalMS);
}

MoveBlockResult InstanceZoneObject::moveBypass(float angle, float speedSEC, int intervalMS) {
    const Result straight = moveBlockTo(angle, speedSEC, intervalMS);
    // Without an obstacle the straight step stands, even if the map cut it short.
    if (!straight.obj) return straight;

    const float toObstacle = AngleTo(straight.obj->X(), straight.obj->Y());
    const float left = toObstacle + CMath::PI_DIV_2;
    const float right = toObstacle - CMath::PI_DIV_2;
    // Picks the side that turns less from the wanted course. With the obstacle at 0 and the course
    // at 0.3, left (1.57) is 1.27 away and right (-1.57) is 1.87, so it goes left. Dead ahead both
    // are equal, and chance decides.
    const bool goLeft = angle == toObstacle ? RandomN().Next(2) == 0
                                            : CMath::GetMinRadians(left, angle) < CMath::GetMinRadians(right, angle);
    return moveBlockTo(goLeft ? left : right, speedSEC, intervalMS);
}

void InstanceZoneObject::jumpTo(float direction, float speedSEC, int intervalMS, bool ignore_z) {
    const Vector2 from = pos_;
    const Vector2 step = StepOf(direction, MoveHelper::GetDistance(intervalMS, speedSEC));
    if (SlideAlongMap(step.x, step.y) == Result::MOVE_RESULT_TOUCH_MAP_ALL || !IntersectMap()) return;
    // With ignore_z the flat outlines alone decide. Otherwise the heights must cross as well, so a
    // body high enough clears the object.
    if (ignore_z ? zone_.intersectNearBuilding(*this) : zone_.intersectNearBuildingZ(*this)) pos_ = from;
}

}  // namespace tarvex::zone
