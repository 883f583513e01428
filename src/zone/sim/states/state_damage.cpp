/*
 * Plays out the reaction to a hit: an optional throw, then a reaction timer that counts only once
 * the throw is over. Direction and spin are fixed on construction, the start sets off the motion
 * and announces the summed time, and the updates watch first the motion and then the timer. A dead
 * unit passes on to the dead state, and one that is not stunned goes idle.
 */
#include "zone/sim/states/state_damage.h"

#include "core/util/cmath.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/templates/config.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/motions.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {

// AwayFromHitter reads source_ and attacker_, so both must stay declared before startDirection_.
StateDamage::StateDamage(InstanceUnit& unit, const AttackSource& source, InstanceUnit& attacker)
    : State(unit), source_(source), attacker_(attacker), startDirection_(AwayFromHitter()) {
    if (const Ref<StartMove>& move = source_.OutHitMove) {
        startDirection_ += move->Direction;
        // Chance picks the side of the spin: a speed of 3 becomes 3 or -3.
        rotateSpeedSEC_ = unit.RandomN().Next() % 2 == 1 ? move->RotateSpeedSEC : -move->RotateSpeedSEC;
    }
}

float StateDamage::AwayFromHitter() const {
    // A spell that still exists comes first, since it may have struck from elsewhere than the
    // attacker's place. Failing that, a skill pushes away from the attacker, and any other hit
    // pushes the unit backwards, half a turn from its facing.
    if (const auto spell = source_.FromSpellUnit.Lock()) return MathVector::getDegree(unit().Pos() - spell->Pos());
    if (source_.FromSkill) return MathVector::getDegree(unit().Pos() - attacker_.Pos());
    return unit().Direction() + CMath::PI_F;
}

bool StateDamage::onBlock(State& newState) {
    if (isEnd_ || newState.Is<StateDamage, StateDead>()) return true;
    const auto* skill = dynamic_cast<const StateSkill*>(&newState);
    return skill && skill->SkillData()->IsCounter && !unit().IsDead();
}

void StateDamage::onStart() {
    // Must precede StartThrow, which uses this time as the length of the default throw.
    reaction_ = TimeExpire<>(ReactionTimeMS());
    hitMove_ = StartThrow(reaction_.TotalTimeMS);

    // A reaction of 500 ms after a throw of 300 ms is announced as 800.
    const int timeMS = reaction_.TotalTimeMS + (hitMove_ ? hitMove_->TotalTimeMS() : 0);
    const float zSpeed = hitMove_ ? hitMove_->ZSpeedSEC() : 0;
    const float zLimit = hitMove_ ? hitMove_->ZLimit() : 0;
    unit().queueEvent(MakeRef<UnitDamageEvent>(unit().ID(), timeMS, zSpeed, zLimit, source_.OutDamageActionName));
    unit().SendDamage();
}

// The hit's own time wins, then the unit's, then the zone's default; zero or less counts as not
// set.
int StateDamage::ReactionTimeMS() const {
    if (source_.OutKnockDownTimeMS > 0) return source_.OutKnockDownTimeMS;
    if (unit().Info()->DamageTimeMS > 0) return unit().Info()->DamageTimeMS;
    return zone().CFG().OBJECT_DAMAGE_TIME_MS;
}

Ref<HitMoveSpeed> StateDamage::StartThrow(int reactionTimeMS) {
    // A negative weight rules out even a move that the hit brings along; 0 does not.
    if (source_.OutWeight < 0) return nullptr;
    if (const Ref<StartMove>& move = source_.OutHitMove) {
        return unit().StartHitMove(move->ArgsFactor, startDirection_, rotateSpeedSEC_, move->KeepTimeMS, move->SpeedSEC,
                                   move->SpeedAdd, move->SpeedAcc, source_.OutHasFly ? move->ZSpeedSEC : 0,
                                   move->ZLimit);
    }
    if (!source_.OutHasFly) return nullptr;
    const Config& config = zone().CFG();
    return unit().StartHitMove(config.OBJECT_DAMAGE_FLY_ARGS_FACTOR_PCT, startDirection_, /*rotateSpeedSEC=*/0,
                               reactionTimeMS, config.OBJECT_DAMAGE_FLY_SPEED_SEC, config.OBJECT_DAMAGE_FLY_SPEED_ADD,
                               config.OBJECT_DAMAGE_FLY_SPEED_ACC, config.OBJECT_DAMAGE_FLY_ZSPEED_SEC, /*zlimit=*/0);
}

void StateDamage::onUpdate() {
    // The reaction time runs only after the throw: clients are told the sum of the two.
    if (hitMove_) {
        // The tick that lands leaves the timer alone, so it starts counting in the next one.
        if (hitMove_->IsEnd()) Land();
    } else if (reaction_.Update(IntervalMS())) {
        end();
    }
}

void StateDamage::Land() {
    // Cleared first, so IsInMoveSpeed is already false while the landing attack runs.
    hitMove_ = nullptr;
    const Ref<AttackProp>& blow = source_.Attack->FlyFallenDownAttack;
    if (!blow) return;
    if (const Ref<AttackSource> landing = source_.GenAttackSource(blow)) unit().doHitAttack(attacker_, *landing);
}

void StateDamage::end() {
    if (unit().IsDead()) {
        unit().changeState(MakeRef<StateDead>(unit(), &attacker_, /*crush=*/false));
    } else if (!unit().IsStun()) {
        // Must be set before idle(), because onBlock would otherwise refuse the idle state.
        isEnd_ = true;
        unit().idle();
    }
}

void StateDamage::onStop() {
    if (unit().IsStun()) unit().changeState(MakeRef<StateStun>(unit()));
}

}  // namespace tarvex::zone
