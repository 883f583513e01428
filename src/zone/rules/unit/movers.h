#pragma once

#include "zone/model/paths/astar_manhattan.h"
#include "zone/sim/support/move_block_result.h"

namespace tarvex::zone {
class InstanceUnit;
}

namespace tarvex::battle {

/// Pushes a unit on towards its goal after a body has blocked it.
class TVXMoveTurnPos {
public:
    /// Costs one draw from the zone.
    explicit TVXMoveTurnPos(zone::InstanceUnit& owner);

    bool IsEnd() const { return isEnd_; }
    void Start(float targetX, float targetY);
    /// One step. True when it is over.
    bool move(float speedSEC, int intervalMS);
    void Stop() { isEnd_ = true; }

private:
    zone::InstanceUnit& owner_;
    zone::Vector2 goal_;
    bool isEnd_ = true;
};

/// Walks a unit to a point that may change every tick: straight where it can, along a grid path once it has touched
/// terrain, and pushing on when a body is in the way.
class TVXMoveAI {
public:
    explicit TVXMoveAI(zone::InstanceUnit& owner) : unit_(owner), turnLR_(owner) {}

    /// The step of one tick.
    zone::MoveBlockResult Update();
    void FindPath();
    /// Forgets the path and the push.
    void Pause();

    float TargetX = 0;
    float TargetY = 0;
    /// A search found no path. The mover stands still until this is cleared.
    bool IsNoWay = false;

private:
    zone::MoveBlockResult StepTowards(float x, float y);
    zone::MoveBlockResult StepAlongPath();
    zone::MoveBlockResult StepStraight();

    zone::InstanceUnit& unit_;
    TVXMoveTurnPos turnLR_;
    Ref<zone::AstarManhattan::MWayPoint> path_;
};

/// A charge: takes a unit straight to a spot near another, which it faces, at a speed of its own.
class TVXMoveDirectTargetAI {
public:
    TVXMoveDirectTargetAI(zone::InstanceUnit& owner, zone::InstanceUnit* target, float speed)
        : unit_(owner), target_(target), speed_(speed) {}

    /// Throws without a target.
    void Update(zone::Vector2 goal);

    /// It has touched terrain, and no path leads round.
    bool IsNoWay = false;

private:
    zone::InstanceUnit& unit_;
    zone::InstanceUnit* target_;
    float speed_;
};

}  // namespace tarvex::battle
