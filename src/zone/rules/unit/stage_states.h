#pragma once

#include "zone/rules/unit/movers.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/ai/move_ai.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state.h"

namespace tarvex::battle {

/// What a unit does in one stage of a battle. It gives way to anything but idling.
class UnitStageState : public zone::State {
public:
    bool onBlock(zone::State& newState) override;

protected:
    explicit UnitStageState(TarvexUnit& unit) : State(unit), xunit(unit) {}

    void Walk(float direction, float speedOffset);
    void WalkForward(float speedOffset = 0) { Walk(xunit.GetForceDirection(), speedOffset); }

    TarvexUnit& xunit;
};

/// The fight: waits for the launch interval, takes the next skill, walks into the target's lane and then into range,
/// and launches. The skill's state replaces it, and a new one follows that.
class TarvexUnit::StateGuard : public UnitStageState {
public:
    explicit StateGuard(TarvexUnit& unit) : UnitStageState(unit), mover_(unit) {}

    /// The launch interval is over.
    bool IsCanDoAction() const { return isCanDoAction_; }
    /// Launches the current skill at the target or, if that is out of reach, takes a step towards it.
    void UnitLaunchSkill(zone::InstanceUnit* target);

private:
    void onUpdate() override;
    void onStop() override { xunit.Facable = true; }  // It may have been changing lane, which it does sideways.
    void ChooseSkill();
    void DoAttackProcess();
    void UnitMove(zone::InstanceUnit* target);
    /// Takes one step, unless the target is in reach already, and tells which.
    bool Approach(zone::InstanceUnit& target, bool keepsLane);
    bool checkDistanceFor2DTarget(const zone::InstanceUnit& target);
    void doMove(float x, float y);
    void doAttack(zone::InstanceUnit& target);
    void StandStill();

    TVXMoveAI mover_;
    bool isMoving_ = false;
    bool isCanDoAction_ = false;
};

/// A charge that a script has ordered. Only the fight takes over from it, or death: a stun waits for its end.
class TarvexUnit::StateAttackTarget : public UnitStageState {
public:
    StateAttackTarget(TarvexUnit& unit, TarvexUnit* target, float speed)
        // A script that looks for the weakest ally may find the unit itself, which would run before itself for ever.
        : UnitStageState(unit), target_(target == &unit ? nullptr : target), mover_(unit, target, speed) {}
    bool onBlock(zone::State& newState) override { return isOver_ || newState.Is<StateGuard, zone::StateDead>(); }

private:
    void onUpdate() override;
    void onStop() override { xunit.AttackXDiff = 0; }
    /// `AttackXDiff` short of the target.
    zone::Vector2 Goal() const;

    bool isOver_ = false;
    TarvexUnit* target_;
    TVXMoveDirectTargetAI mover_;
};

class TarvexUnit::StateFormate : public UnitStageState {
public:
    explicit StateFormate(TarvexUnit& unit) : UnitStageState(unit) {}

private:
    void onUpdate() override { WalkForward(xunit.speedFormateOffset); }
};

/// The march to the next stage, which summons do not join.
class TarvexUnit::StateGotoNext : public UnitStageState {
public:
    explicit StateGotoNext(TarvexUnit& unit) : UnitStageState(unit) {}

private:
    void onInit() override;
    void onUpdate() override { WalkForward(xunit.speedGotoNextOffset); }
};

class TarvexUnit::StateGameOver : public UnitStageState {
public:
    explicit StateGameOver(TarvexUnit& unit) : UnitStageState(unit) {}

private:
    void onUpdate() override {}
};

class TarvexUnit::StateWait : public UnitStageState {
public:
    explicit StateWait(TarvexUnit& unit) : UnitStageState(unit) {}

private:
    void onUpdate() override { xunit.SendIdle(); }
};

/// Flight. Off the field the unit dies, for good.
class TarvexUnit::StateBackEscape : public UnitStageState {
public:
    explicit StateBackEscape(TarvexUnit& unit) : UnitStageState(unit) {}

private:
    void onInit() override;
    void onUpdate() override;
    void onStop() override { xunit.SendIdle(); }
};

/// A story's execution: walks up to the target and kills it with one normal attack.
class TarvexUnit::StateSecKill : public UnitStageState {
public:
    StateSecKill(TarvexUnit& unit, TarvexUnit* target, int delayKillMSTime)
        : UnitStageState(unit),
          target_(target),
          delayKillMS_(delayKillMSTime),
          mover_(unit),
          normalSkill_(unit.getNormalSkill()) {}

private:
    void onUpdate() override;
    void moveToTarUnit();
    void Execute();

    TarvexUnit* target_;
    int delayKillMS_;
    zone::MoveAI mover_;
    SkillRef normalSkill_;
};

/// A reinforcement that walks to its place before the fight.
class TarvexUnit::StateStoryRescueEnter : public UnitStageState {
public:
    StateStoryRescueEnter(TarvexUnit& unit, zone::Vector2 targetPos) : UnitStageState(unit), mover_(unit) {
        mover_.SetTarget(targetPos);
    }

private:
    void onUpdate() override;

    zone::MoveAI mover_;
};

}  // namespace tarvex::battle
