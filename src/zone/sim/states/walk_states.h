#pragma once

#include <optional>

#include "zone/sim/ai/move_ai.h"
#include "zone/sim/states/state.h"

namespace tarvex::zone {

class ZoneWayPoint;

/// Walks a series of points. Started again after an interruption, it carries on where it was.
class StateAttackTo : public State {
public:
    /// The point being walked to; none after the last.
    const std::optional<Vector2>& Target() const { return target_; }
    bool isDone() const;

    bool onBlock(State&) override { return true; }

    MoveBlockResult LastMovingResult;

protected:
    using State::State;

    void onInit() override;
    void onStart() override;
    void onUpdate() override;

    virtual bool hasNextPos() const = 0;
    virtual std::optional<Vector2> popNextPos() = 0;
    /// Whether the target, which must exist, counts as reached.
    virtual bool testPopNext() const;

private:
    std::optional<Vector2> target_;
    std::optional<MoveAI> mover_;
};

/// Walks along way points, and chooses by chance where they branch.
class StateAttackToZoneWayPoint : public StateAttackTo {
public:
    StateAttackToZoneWayPoint(InstanceUnit& unit, ZoneWayPoint* wps) : StateAttackTo(unit), next_(wps) {}

protected:
    bool hasNextPos() const override { return next_ != nullptr; }
    std::optional<Vector2> popNextPos() override;
    bool testPopNext() const override;

private:
    ZoneWayPoint* next_;
};

/// Walks to a post, and is done when the walk comes to a stop within the unit's guard range of it.
class StateWalkToPost : public State {
public:
    MoveBlockResult LastMovingResult;

protected:
    StateWalkToPost(InstanceUnit& unit, Vector2 target) : State(unit), post_(target) {}

    bool isDone() const { return isDone_; }
    void onStart() override;
    void onUpdate() override;

private:
    bool IsNearPost() const;

    Vector2 post_;
    std::optional<MoveAI> mover_;
    bool isDone_ = false;
};

/// The walk of a guard with nothing better to do: anything interrupts it.
class GuardInPosition : public StateWalkToPost {
public:
    GuardInPosition(InstanceUnit& unit, Vector2 target) : StateWalkToPost(unit, target) {}

    bool onBlock(State&) override { return true; }
};

/// The walk of a guard that has strayed too far: only damage and death interrupt it.
class BackToPosition : public StateWalkToPost {
public:
    BackToPosition(InstanceUnit& unit, Vector2 target) : StateWalkToPost(unit, target) {}

    bool onBlock(State& newState) override;
};

}  // namespace tarvex::zone
