// The stage states but the fight, and how a unit passes from one to another.

#include "zone/rules/unit/stage_states.h"

#include "core/util/cmath.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_damage.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// How far short of its target a charge ends.
constexpr float kChargeGap = 1.5f;

// Other flags of the result go unseen here: a step held up by anything but a body still counts as
// a step, and the callers go on to send a move.
bool IsBlockedByBody(const MoveBlockResult& step) {
    return step.HasAny(MoveBlockResult::MOVE_RESULT_BLOCK_OBJ);
}

}  // namespace

// True lets the new state take over. StateAttackTarget answers more strictly.
bool UnitStageState::onBlock(State& newState) {
    return !newState.Is<StateIdle>();
}

// The offset is added to the unit's own speed per second, so at a speed of 3 an offset of 2 walks
// at 5, and a negative one slows the unit down.
void UnitStageState::Walk(float direction, float speedOffset) {
    xunit.SetDirection(direction);
    xunit.moveBypass(direction, xunit.MoveSpeedSEC() + speedOffset, IntervalMS());
    xunit.SendMove();
}

// One step per tick towards a goal worked out anew, so the charge follows a target that moves. It
// ends on arrival, or when the target is missing or dead.
void TarvexUnit::StateAttackTarget::onUpdate() {
    if (!xunit.isInside() || xunit.IsDead()) return;
    if (target_ && !target_->IsDead()) {
        const Vector2 goal = Goal();
        if (!CMath::includeRoundPoint(xunit.X(), xunit.Y(), xunit.BodyBlockSize(), goal.x, goal.y)) {
            mover_.Update(goal);
            return xunit.SendMove();
        }
    }
    // Set before guard(), which brings a StateStun if the unit is stunned: onBlock() refuses that
    // state until the charge is over.
    isOver_ = true;
    xunit.guard();
    xunit.SendIdle();
}

// For a target at x = 10, our unit has an AttackXDiff of 1.5 and heads for 8.5, while one of the
// other side has -1.5 and heads for 11.5. The scene may shift that point. Needs a target, which
// onUpdate() checks first.
Vector2 TarvexUnit::StateAttackTarget::Goal() const {
    return xunit.TVXScene()->NearestPlace(xunit, {target_->X() - xunit.AttackXDiff, target_->Y()});
}

void TarvexUnit::StateGotoNext::onInit() {
    if (xunit.isSummon) xunit.Kill(false);
}

void TarvexUnit::StateBackEscape::onInit() {
    // Done at the start of the flight, so that no rebirth is left when onUpdate() kills the unit
    // at the edge.
    xunit.Virtual().SetRebirthTimes(0, 0);
}

void TarvexUnit::StateBackEscape::onUpdate() {
    Walk(xunit.GetForceBackDirection(), xunit.speedBackEscapeOffset);
    if (xunit.isOutside()) xunit.Kill(false);
}

void TarvexUnit::StateSecKill::onUpdate() {
    // The approach starts only on the field; until then the unit walks straight ahead, whatever
    // the target's position.
    if (xunit.isInside()) {
        moveToTarUnit();
    } else {
        WalkForward();
    }
}

void TarvexUnit::StateSecKill::moveToTarUnit() {
    // There is no target once Execute() has run, or if the order came without one. The unit then
    // returns to what the scene's stage asks for.
    if (!target_) {
        const StageState stage = xunit.TVXScene()->state;
        if (stage == StageState::FORMATE || stage == StageState::WAIT) return xunit.ChangeToWaitState();
        return xunit.guard();
    }
    // Without a normal skill there is no range to reach, so the kill follows from any distance.
    if (!normalSkill_ || xunit.IsInReach(*normalSkill_, *target_)) return Execute();

    mover_.SetTarget(target_->Pos());
    if (IsBlockedByBody(mover_.Update())) {
        xunit.SendIdle();
    } else {
        xunit.SendMove();
    }
}

void TarvexUnit::StateSecKill::Execute() {
    // Forgotten, so that it dies only once where no skill takes over from this state.
    TarvexUnit* victim = std::exchange(target_, nullptr);
    if (normalSkill_) xunit.LaunchSkill(normalSkill_->ID, victim->ID(), victim->X(), victim->Y());
    // A delay of 0 or less kills at once; 500 kills half a second after the launch.
    if (delayKillMS_ < 1) {
        victim->Kill(true);
    } else {
        xunit.AddTimeDelayMS(delayKillMS_, [victim](TimeTaskMS&) { victim->Kill(true); });
    }
}

// Outside the field the unit walks straight ahead; inside, the mover takes over. The step is made
// within the condition, so x is compared after it. Only x counts: the walk also ends if y still
// differs, or if a body is in the way.
void TarvexUnit::StateStoryRescueEnter::onUpdate() {
    if (!xunit.isInside()) {
        WalkForward(xunit.speedFormateOffset);
    } else if (IsBlockedByBody(mover_.Update()) || xunit.X() == mover_.TargetX) {
        xunit.ChangeToWaitState();
    } else {
        xunit.SendMove();
    }
}

// From one state to the next

void TarvexUnit::onUnitActivated() {
    // In the default stage a unit waits. Later it joins the fight at once only if IsAutoGuard()
    // allows it, and otherwise keeps its state.
    if (TVXScene()->state == StageState::DEFAULT) {
        ChangeToWaitState();
    } else if (IsAutoGuard()) {
        guard();
    }
}

// Runs after a change, and the first branch that fits is the only one taken. A unit does not stay
// in StateIdle: LeaveIdleness() picks what follows.
void TarvexUnit::onStateChanged(State* oldState, State& state) {
    if (state.Is<StateDead, StateGameOver, StateGotoNext>()) {
        StopFear();
    } else if (state.Is<StateIdle>()) {
        LeaveIdleness();
    } else if (state.Is<StateSkill>()) {
        isLaunchingSkill_ = true;
        state.OnStop.Add(this, [this](InstanceUnit&, State& stopped) { SkillStateStopHandler(stopped); });
    } else if (state.Is<StateDamage>()) {
        // Only a hit taken in the fight writes the flag. A second hit during the first finds no
        // StateGuard before it and leaves the flag as it was, so the return to the fight still
        // sees it, once.
        if (const auto* fight = dynamic_cast<StateGuard*>(oldState)) wasReadyWhenStaggered_ = fight->IsCanDoAction();
    } else if (state.Is<StateGuard>() && std::exchange(wasReadyWhenStaggered_, false)) {
        attackInterval_.Reset();
    }
}

// Flight comes before the stage, so a fleeing unit that was interrupted flees on, even while the
// others wait.
void TarvexUnit::LeaveIdleness() {
    if (isFleeing_) {
        ChangeToBackEscapeState();
    } else if (TVXScene()->state == StageState::WAIT) {
        ChangeToWaitState();
    } else {
        guard();
    }
}

// Callers ask for the fight but may get the stun, so StateGuard need not be the current state
// afterwards. A new StateGuard starts unready, but the interval is kept in the unit and outlives
// the change.
void TarvexUnit::guard() {
    if (IsStun()) {
        // The stun began in a state that does not give way to it, such as a charge.
        changeState(MakeRef<StateStun>(*this));
    } else {
        changeState(MakeRef<StateGuard>(*this));
    }
}

// A running skill is handed the new state instead of being replaced here, and a stun is ended
// first. Callers should not count on the unit being in the new state on return.
void TarvexUnit::BlockSkillState(Ref<State> newState) {
    if (const auto skill = As<StateSkill>(CurrentState())) return skill->block(std::move(newState));
    if (IsInState<StateStun>()) ClearStun();
    changeState(std::move(newState));
}

// Starts a fight, where guard() merely resumes one: the interval is reset and the passive skills
// are triggered before the state changes. A fleeing unit ignores the order.
void TarvexUnit::ChangeToGuardState() {
    if (isFleeing_) return;
    attackInterval_.Reset();
    PassiveSkillTrigger();
    guard();
}

void TarvexUnit::ChangeToWaitState() {
    BlockSkillState(MakeRef<StateWait>(*this));
}

void TarvexUnit::ChangeToFormate() {
    if (!IsInStateFormate()) BlockSkillState(MakeRef<StateFormate>(*this));
}

void TarvexUnit::ChangeToGotoNext() {
    // Repeated with each call, even when the march is under way; only the state is not started
    // twice.
    clearBuffs();
    if (!IsInStateGotoNext()) BlockSkillState(MakeRef<StateGotoNext>(*this));
}

void TarvexUnit::ChangeToGameOver() {
    clearBuffs();
    if (!IsInStateGameOver()) BlockSkillState(MakeRef<StateGameOver>(*this));
}

void TarvexUnit::ChangeToBackEscapeState() {
    if (IsInStateBackEscape()) return;
    // Set before the change, so that if a skill holds the change up, LeaveIdleness() still sends
    // the unit into flight.
    isFleeing_ = true;
    BlockSkillState(MakeRef<StateBackEscape>(*this));
}

void TarvexUnit::ChangeToAttackTarget(TarvexUnit* targetUnit, float speed) {
    AttackXDiff = IsOurs() ? kChargeGap : -kChargeGap;
    BlockSkillState(MakeRef<StateAttackTarget>(*this, targetUnit, speed));
}

void TarvexUnit::ChangeToSecKill(TarvexUnit* targetUnit, int delayKillMSTime) {
    BlockSkillState(MakeRef<StateSecKill>(*this, targetUnit, delayKillMSTime));
}

void TarvexUnit::ChangeToStoryRescueEnter(Vector2 targetPos) {
    BlockSkillState(MakeRef<StateStoryRescueEnter>(*this, targetPos));
}

// Meant to be asked repeatedly: the first call starts the march, and later ones test whether the
// unit has left. The result is kept once true, so the event is sent a single time.
bool TarvexUnit::DetectIntoNext() {
    if (isIntoNext_) return true;
    ChangeToGotoNext();
    isIntoNext_ = CheckOutsdieWindow();
    if (isIntoNext_) SendIntoNextEvent();
    return isIntoNext_;
}

// Both sides count, and so do the edges themselves: with a right edge of 20, a unit at x = 20 is
// out.
bool TarvexUnit::CheckOutsdieWindow() const {
    return X() >= TVXScene()->OutsideRightX() || X() <= TVXScene()->OutsideLeftX();
}

bool TarvexUnit::IsInStateAttackTarget() const {
    return IsInState<StateAttackTarget>();
}

bool TarvexUnit::IsInStateFormate() const {
    return IsInState<StateFormate>();
}

bool TarvexUnit::IsInStateGotoNext() const {
    return IsInState<StateGotoNext>();
}

bool TarvexUnit::IsInStateGameOver() const {
    return IsInState<StateGameOver>();
}

bool TarvexUnit::IsInStateBackEscape() const {
    return IsInState<StateBackEscape>();
}

}  // namespace tarvex::battle
