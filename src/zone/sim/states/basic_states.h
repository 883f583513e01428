#pragma once

#include <functional>

#include "zone/model/geometry/vector2.h"
#include "zone/sim/states/state.h"
#include "zone/sim/support/timers.h"

namespace tarvex::zone {

class InstanceZoneObject;

/// Does nothing. Every activity ends here, which is the cue for a unit's AI to choose the next.
class StateIdle : public State {
public:
    explicit StateIdle(InstanceUnit& unit) : State(unit) {}

    bool onBlock(State& newState) override { return !newState.Is<StateIdle>(); }

protected:
    void onStart() override;
    void onUpdate() override;
};

/// Walks straight at a point, and gives up at the first thing in the way.
class StateMove : public State {
public:
    StateMove(InstanceUnit& unit, float x, float y) : State(unit), target_(x, y) {}

    Vector2 Target() const { return target_; }
    /// It has arrived, been blocked, or been slowed to a crawl.
    bool IsMoveEnd() const { return isMoveEnd_; }

    bool onBlock(State&) override { return true; }

protected:
    void onStart() override;
    void onUpdate() override;

private:
    Vector2 target_;
    int minStepsInARow_ = 0;
    bool isMoveEnd_ = false;
};

/// Lasts while the unit's stun time runs. Only damage and death break in.
class StateStun : public State {
public:
    explicit StateStun(InstanceUnit& unit) : State(unit) {}

    bool onBlock(State& newState) override;

protected:
    void onStart() override;
    void onUpdate() override;
};

/// A unit's entrance, which nothing interrupts. Its end activates the unit.
class StateSpawn : public State {
public:
    StateSpawn(InstanceUnit& unit, int timeMS) : State(unit), timer_(timeMS) {}

    bool onBlock(State&) override { return timer_.IsEnd(); }

protected:
    void onUpdate() override;
    void onStop() override;

private:
    TimeExpire<> timer_;
};

/// Brings a dead unit back, in its one update.
class StateRebirth : public State {
public:
    explicit StateRebirth(InstanceUnit& unit) : State(unit) {}

    bool onBlock(State&) override { return isDone_; }

protected:
    void onUpdate() override;

private:
    bool isDone_ = false;
};

/// A body, waiting for its rebirth or, where the template has none, for its removal.
class StateDead : public State {
public:
    StateDead(InstanceUnit& unit, InstanceZoneObject* attacker, bool crush)
        : State(unit), attacker_(attacker), isCrushed_(crush) {}

    InstanceZoneObject* Attacker() const { return attacker_; }
    bool IsCrushed() const { return isCrushed_; }

    bool onBlock(State& newState) override;

protected:
    void onStart() override;
    void onUpdate() override;

private:
    InstanceZoneObject* attacker_;
    bool isCrushed_;
    TimeExpire<> deadTime_{0};
    TimeExpire<> rebirthTime_{0};
};

/// Picks an object up. Only a pick that runs its whole time calls back.
class StatePickObject : public State {
public:
    using OnPickDone = std::function<void(InstanceUnit&, InstanceZoneObject& pickable)>;

    StatePickObject(InstanceUnit& unit, InstanceZoneObject& pickable, int timeMS, OnPickDone done)
        : State(unit), pickable_(pickable), timer_(timeMS), onDone_(std::move(done)) {}

    bool onBlock(State&) override { return true; }

protected:
    void onStart() override;
    void onUpdate() override;
    void onStop() override;

private:
    InstanceZoneObject& pickable_;
    TimeExpire<> timer_;
    OnPickDone onDone_;
};

}  // namespace tarvex::zone
