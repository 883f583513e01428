#pragma once

#include "zone/model/paths/astar_manhattan.h"
#include "zone/sim/support/move_block_result.h"
#include "zone/sim/support/timers.h"

namespace tarvex::zone {

class InstanceUnit;

/// Takes a unit round a body that blocks its way.
class MoveTurnPos {
public:
    /// Draws the side that this unit prefers. Without `bypass` it pushes on through instead of stepping aside.
    MoveTurnPos(InstanceUnit& owner, bool bypass);

    /// No side-step is running.
    bool IsEnd() const { return isEnd_; }
    /// The point being stepped to.
    Vector2 Point() const { return point_; }

    void Start(float targetX, float targetY, InstanceZoneObject& touched);
    /// One step. True when the side-step is over.
    bool move(float speedSEC, int intervalMS, MoveBlockResult& result);
    void Stop() { isEnd_ = true; }

    /// Of the two points a body's size to the left and right as the unit faces `obj`, the one nearer to the target.
    Vector2 GetNearTurnPos(const InstanceZoneObject& obj) const;

private:
    void TurnRandomBypass(const InstanceZoneObject& touched);
    void TurnNearBypass(const InstanceZoneObject& touched);
    float Clearance(const InstanceZoneObject& obj) const;
    float DrawStepLength(const InstanceZoneObject& obj);
    Vector2 PointBeside(const InstanceZoneObject& obj, float turn, float distance) const;
    Vector2 NearerPointBeside(const InstanceZoneObject& obj, float distance) const;

    InstanceUnit& owner_;
    bool bypass_;
    float preferredTurn_;
    bool isEnd_ = true;
    Vector2 point_;
    Vector2 target_;
    int bodiesMet_ = 0;
};

/// Walks a unit to a target, which may change from step to step. It goes straight where it can, follows a grid path
/// once it has run into terrain, and steps round other bodies. Making one costs a draw.
class MoveAI {
public:
    explicit MoveAI(InstanceUnit& owner);

    void SetTarget(Vector2 target) { TargetX = target.x, TargetY = target.y; }
    /// Plans a path now, rather than at the first wall. The grid has none to the unit's own cell.
    void FindPath();
    /// Takes a target and plans the path to it, unless it lies in the unit's own cell and needs none.
    void SetOffFor(Vector2 target);
    /// Forgets path, side-step and hold.
    void Pause();
    /// The step of one tick.
    MoveBlockResult Update();

    float TargetX = 0;
    float TargetY = 0;
    /// A search found no path. The mover then stands still for good.
    bool IsNoWay = false;

private:
    MoveBlockResult StepTowards(float x, float y);
    MoveBlockResult StepAlongPath();
    MoveBlockResult StepStraight();
    MoveBlockResult StepAside();
    void EndHold() { hold_.Update(hold_.TotalTimeMS); }

    InstanceUnit& unit_;
    MoveTurnPos sideStep_;
    Ref<AstarManhattan::MWayPoint> path_;
    TimeExpire<> hold_;  // runs after a side-step has ended in a wall
};

}  // namespace tarvex::zone
