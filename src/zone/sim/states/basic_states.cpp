/*
 * Runs a unit's simple activities tick by tick: idling, walking, stun, entrance, death, rebirth
 * and picking up. Starting a state usually announces it, updates advance its timer or movement,
 * and most finish by sending the unit to idle. While a state runs, its onBlock decides whether a
 * new one may take over, so the flags and timers it reads must be up to date before a change is
 * requested.
 */
#include "zone/sim/states/basic_states.h"

#include "zone/model/messages/unit_events.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {

namespace {

/// A walk that gets nowhere for this many ticks is given up.
constexpr int kMaxMinStepsInARow = 11;

}  // namespace

void StateIdle::onStart() {
    unit().SendIdle();
}

void StateIdle::onUpdate() {
    unit().SendIdle();
}

void StateMove::onStart() {
    unit().SendMove();
}

void StateMove::onUpdate() {
    unit().SendMove();
    unit().faceTo(target_.x, target_.y);
    const MoveBlockResult step = unit().moveBlockTo(target_.x, target_.y, unit().MoveSpeedSEC(), IntervalMS());
    if (step.HasAny(MoveBlockResult::MOVE_RESULT_MOVE_END)) {
        isMoveEnd_ = true;
        unit().idle();
    } else if (step.HasAny(MoveBlockResult::MOVE_RESULT_MIN_STEP)) {
        isMoveEnd_ = true;
        // Ten tiny steps followed by a normal one start the count again; only an unbroken run of
        // 11 ends the walk.
        if (++minStepsInARow_ >= kMaxMinStepsInARow) unit().idle();
    } else {
        minStepsInARow_ = 0;
    }
}

bool StateStun::onBlock(State& newState) {
    return !unit().IsStun() || newState.Is<StateDamage>() || (unit().IsDead() && newState.Is<StateDead>());
}

void StateStun::onStart() {
    unit().SendStun();
}

void StateStun::onUpdate() {
    if (!unit().IsStun()) unit().idle();
}

void StateSpawn::onUpdate() {
    if (timer_.Update(IntervalMS())) unit().idle();
}

void StateSpawn::onStop() {
    unit().doActivated();
}

void StateRebirth::onUpdate() {
    // The flag is set before idle() is requested, because onBlock refuses every new state until
    // then.
    if (std::exchange(isDone_, true)) return;
    unit().doRebirth();
    unit().idle();
}

bool StateDead::onBlock(State& newState) {
    return !unit().IsDead() || newState.Is<StateRebirth>();
}

void StateDead::onStart() {
    const UnitInfo& info = *unit().Info();
    unit().SendDead();
    deadTime_ = TimeExpire<>(info.DeadTimeMS);
    rebirthTime_ = TimeExpire<>(info.RebirthTimeMS);
    // The flag is kept on the unit, not in this state, so a later death does not launch the spell
    // again while it is set. It stays untouched when the template has no such spell.
    if (info.DeadLaunchSpell && !std::exchange(unit().isLaunchedDeadSpell, true)) {
        zone().unitLaunchSpell(unit(), info.DeadLaunchSpell, unit().X(), unit().Y());
    }
}

void StateDead::onUpdate() {
    const bool comesBack = unit().Info()->RebirthTimeMS > 0;
    // Both timers advance whichever way the body goes. With a dead time of 2000 and a rebirth time
    // of 5000, the body stays past 2000 and rises at 5000; with a rebirth time of 0 it is removed
    // at 2000.
    if (deadTime_.Update(IntervalMS()) && !comesBack) unit().removeFromParent();
    if (rebirthTime_.Update(IntervalMS()) && comesBack) unit().rebirth();
}

void StatePickObject::onStart() {
    unit().SendPick();
    unit().queueEvent(MakeRef<UnitStartPickObjectEvent>(unit().ID(), timer_.TotalTimeMS, pickable_.ID()));
}

void StatePickObject::onUpdate() {
    // Checked before the timer, so an object disabled by the tick in which the time runs out is
    // not picked.
    if (!pickable_.Enable()) {
        unit().idle();
    } else if (timer_.Update(IntervalMS())) {
        unit().idle();
        if (const OnPickDone done = std::exchange(onDone_, nullptr)) done(unit(), pickable_);
    }
}

void StatePickObject::onStop() {
    unit().queueEvent(MakeRef<UnitStopPickObjectEvent>(unit().ID()));
    onDone_ = nullptr;
}

}  // namespace tarvex::zone
