/*
 * Plays one launch of a skill against a clock scaled by the action speed. The start launches the
 * skill, lines up its actions and takes up the first; each tick then carries out the key frames
 * that are due, moves the caster, tests for body contact and drops a finished action. Aiming,
 * walking and dashing happen here only for casters whose skills the server controls, while
 * attacks, spells and buffs run for the others too. The flags that decide about interruption are
 * replaced by each action and by key frames with a status change.
 */
#include "zone/sim/states/state_skill.h"

#include <algorithm>

#include "core/util/numbers.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/motions.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {

namespace {

/// What one launch plays, last first.
std::vector<Ref<UnitActionData>> ActionsToPlay(const SkillTemplate& skill, std::size_t comboIndex) {
    // Reversed so that nextAction can take from the back: A, B, C is returned as C, B, A. A
    // single-action skill with index 1 gets only B, and an index past the end gives an empty list,
    // which ends the skill at its first update.
    const auto& all = skill.ActionQueue;
    if (!skill.IsSingleAction) return {all.rbegin(), all.rend()};
    if (comboIndex < all.size()) return {all[comboIndex]};
    return {};
}

}  // namespace

// TotalTimeMS reads the skill parameter before skill_ moves from it. That order comes from the
// declarations in the class, so TotalTimeMS must stay declared ahead of skill_.
StateSkill::StateSkill(InstanceUnit& unit, Ref<SkillState> skill, const LaunchSkillParam& param, float actionSpeed)
    : State(unit),
      ActionSpeed(actionSpeed),
      TotalTimeMS(skill->Data->ActionQueueTimeMS()),
      skill_(std::move(skill)),
      param_(param) {}

int StateSkill::CurrentActionIndex() const {
    const auto& actions = SkillData()->ActionQueue;
    const auto found = std::ranges::find(actions, action_);
    // The first action also gives 0, so the result alone does not tell whether an action is
    // running.
    return found == actions.end() ? 0 : static_cast<int>(found - actions.begin());
}

bool StateSkill::CanBlockByNewSkill(const SkillTemplate& sk) const {
    // Priority must be strictly higher: a running 2 yields to 3 but not to another 2, unless the
    // new skill is a counter or the flag is set.
    return sk.IsCounter || SkillData()->ActionPriority < sk.ActionPriority || IsCancelableBySkill;
}

bool StateSkill::onBlock(State& newState) {
    if (isDone_) return true;
    // Comes before the next test so that only damage is refused; death and stun still get through.
    if (IsNoneBlock && newState.Is<StateDamage>()) return false;
    if (newState.Is<StateDead, StateStun, StateDamage>()) {
        // Asking has a side effect here: being admitted also clears the index that chooses a
        // single-action skill's action. Giving way to another skill or to a cancel leaves it
        // alone.
        skill_->ClearActionIndex();
        return true;
    }
    if (const auto* next = dynamic_cast<const StateSkill*>(&newState)) return CanBlockByNewSkill(*next->SkillData());
    return IsCancelable;
}

void StateSkill::setMoveTo(std::optional<Vector2> pos) {
    if (!unit().IsSkillControllableByServer()) return;
    if (!pos) {
        moveTo_.reset();
        return;
    }
    if (IsMoveable()) moveTo_ = pos;
    if (IsFaceable()) unit().faceTo(pos->x, pos->y);
    // Recorded even if the skill allows neither walking nor turning, so the caster still turns
    // when it ends. A unit at (2, 3) steered to (5, 3) stores (3, 0).
    StopFaceTo = *pos - unit().Pos();
}

void StateSkill::block(Ref<State> newState) {
    // Set first, so that onBlock admits whatever state follows.
    isDone_ = true;
    if (newState) {
        unit().changeState(std::move(newState));
    } else {
        unit().idle();
    }
}

void StateSkill::onStart() {
    unit().SendSkill();
    skill_->Launch(*this);
    target_ = zone().getUnit(param_.TargetUnitID);
    actionsToCome_ = ActionsToPlay(*SkillData(), skill_->ActionIndex());

    const auto launch = MakeRef<UnitLaunchSkillEvent>(unit().ID(), ActionSpeed, skill_->ActionIndex(), *SkillData());
    launch->SetMessageID(param_.LaunchSkillMessageID);
    unit().queueEvent(launch);
    // The result can be ignored: with nothing to play, the first update ends the skill.
    nextAction();
}

void StateSkill::onUpdate() {
    if (isDone_) return;
    // A 50 ms tick at speed 1.5 adds 75. Time added while no action runs is dropped, because
    // nextAction sets the clock back to 0.
    actionTimeMS_ += ToInt(static_cast<float>(IntervalMS()) * ActionSpeed);
    if (!action_ && !nextAction()) return block();

    for (const Ref<KeyFrame>& frame : frames_.PopKeyFrames(actionTimeMS_)) doKeyFrame(*frame);
    if (unit().IsSkillControllableByServer()) {
        if (dash_) doActionMove();
        if (moveTo_) unit().moveImpactTo(moveTo_->x, moveTo_->y, unit().MoveSpeedSEC(), IntervalMS());
    }
    if (action_->BodyHit && action_->BodyHitSize > 0) doBodyHit();

    // The next action is taken up only in the next tick, at its time 0.
    if (action_ && actionTimeMS_ >= action_->TotalTimeMS) action_ = nullptr;
    // Ends in the same tick as the last action, without waiting for another.
    if (!action_ && actionsToCome_.empty()) block();
}

void StateSkill::onStop() {
    // Needed for a skill that was interrupted, which has not passed through block().
    isDone_ = true;
    skill_->Stop();
    // A leap still comes down where it would have.
    if (dash_ && unit().IsDead() && !dash_->IsFly()) dash_->Stop();
    if (StopFaceTo && unit().IsSkillControllableByServer()) unit().SetDirection(MathVector::getDegree(*StopFaceTo));

    const auto stop = MakeRef<PlayerSkillStopEvent>(unit().ID(), skill_->ID());
    stop->SetMessageID(param_.LaunchSkillMessageID);
    unit().queueEvent(stop);
}

template <class Flags>
void StateSkill::TakeFlags(const Flags& flags) {
    // All five are overwritten, not merged, so a status change must carry every flag that should
    // stay on.
    IsCancelableBySkill = flags.IsCancelableBySkill;
    IsCancelable = flags.IsCancelable;
    IsNoneBlock = flags.IsNoneBlock;
    IsNoneTouch = flags.IsNoneTouch;
    IsFaceToTarget = flags.IsFaceToTarget;
}

bool StateSkill::nextAction() {
    if (actionsToCome_.empty()) {
        action_ = nullptr;
        return false;
    }
    action_ = std::move(actionsToCome_.back());
    actionsToCome_.pop_back();
    frames_ = PopupKeyFrames<KeyFrame>(action_->KeyFrames);
    actionTimeMS_ = 0;
    // Must come before the lines below: the none-block time and Aim both depend on the new flags.
    TakeFlags(*action_);
    if (IsNoneBlock) unit().SetNoneBlockTimeMS(action_->TotalTimeMS);
    if (unit().IsSkillControllableByServer()) Aim();
    return true;
}

void StateSkill::Aim() {
    // A target that is present and active is kept; otherwise the search replaces it, possibly with
    // none.
    if (param_.AutoFocusNearTarget && !(target_ && target_->IsActive())) {
        bool mustTurn = false;
        target_ = unit().getSkillAttackableFirstTarget(*SkillData(), mustTurn);
        if (target_ && mustTurn) unit().SetDirection(MathVector::getDegree(target_->Pos() - unit().Pos()));
    }
    if (!IsFaceToTarget) return;
    // Without a target the caster faces the spell's position, and without that it does not turn.
    if (const auto point = target_ ? target_->Pos() : param_.SpellTargetPos) unit().faceTo(point->x, point->y);
}

void StateSkill::doKeyFrame(const KeyFrame& frame) {
    // Done first, so that whatever the rest of the frame sets off meets the new flags.
    if (frame.ChangeStatus) TakeFlags(*frame.ChangeStatus);
    unit().PlayEffect(frame.Effect);
    if (frame.Attack) Attack(frame.Attack);
    if (frame.Spell) CastSpell(frame.Spell);
    if (frame.SelfBuff) unit().addBuff(*frame.SelfBuff, &unit());
    if (frame.Move) Dash(*frame.Move);
}

void StateSkill::Attack(const Ref<AttackProp>& attack) {
    const SkillTemplate& skill = *SkillData();
    const auto source = MakeRef<AttackSource>(*skill_, attack);
    // With an angle the attack sweeps a fan along the caster's facing and needs no target. Without
    // one it strikes only the current target, and does nothing if that is missing or out of range
    // at this moment.
    if (skill.AttackAngle != 0) {
        zone().unitAttackFan(unit(), source, unit().Direction(), skill.AttackRange, skill.AttackAngle,
                             skill.ExpectTarget);
    } else if (target_ && Collider::ObjectHitBodyTouchRound(*target_, unit().X(), unit().Y(), skill.AttackRange)) {
        zone().unitAttackSingle(unit(), source, *target_, skill.ExpectTarget);
    }
}

void StateSkill::CastSpell(const Ref<LaunchSpell>& spell) {
    // A spell not launched from the body starts at the target position, or at the caster if none
    // was given.
    const Vector2 start = SkillData()->IsLaunchBody ? unit().Pos() : param_.SpellTargetPos.value_or(unit().Pos());
    zone().unitLaunchSpell(unit(), spell, start.x, start.y, param_.TargetUnitID, param_.SpellTargetPos);
}

void StateSkill::Dash(const StartMove& move) {
    if (unit().IsSkillControllableByServer()) {
        dash_ = unit().StartHitMove(/*factorPCT=*/0, unit().Direction() + move.Direction, move.RotateSpeedSEC,
                                    move.KeepTimeMS, move.SpeedSEC, move.SpeedAdd, move.SpeedAcc, move.ZSpeedSEC,
                                    move.ZLimit);
    }
    // Clients that are sent no heights play the jump themselves.
    if (move.ZSpeedSEC > 0 && !zone().IsSyncZ()) {
        unit().queueEvent(MakeRef<UnitJumpEvent>(unit().ID(), move.ZSpeedSEC, move.ZLimit));
    }
}

void StateSkill::doActionMove() {
    // Passed on each tick, because a key frame or a new action may change the flag in mid-dash.
    dash_->IsNoneTouch = IsNoneTouch;
    if (dash_->IsEnd()) dash_ = nullptr;
}

void StateSkill::doBodyHit() {
    auto touched = zone().getObjectsRoundRange<InstanceUnit>(Collider::ObjectHitBodyTouchRound, unit().X(), unit().Y(),
                                                             action_->BodyHitSize);
    // Nothing empties this list between actions, so a unit struck by one action's body hit is left
    // out of the later ones.
    std::erase_if(touched, [&](InstanceUnit* other) { return std::ranges::count(struckByBody_, other) > 0; });
    if (touched.empty()) return;

    const auto source = MakeRef<AttackSource>(*skill_, action_->BodyHit);
    // On 0 nobody is recorded, so the same units are tried again next tick. Otherwise all that
    // were touched are recorded, even if only one of three was hit.
    if (zone().unitAttack(unit(), source, touched, SkillData()->ExpectTarget) == 0) return;
    struckByBody_.insert(struckByBody_.end(), touched.begin(), touched.end());
    // Cuts the action short. If none is left, nextAction clears action_, which is why onUpdate
    // checks it again afterwards and then ends the skill.
    if (action_->BodyHitNextAction && nextAction()) {
        const auto index = static_cast<std::uint8_t>(CurrentActionIndex());
        unit().queueEvent(MakeRef<UnitSkillActionChangeEvent>(unit().ID(), index));
    }
}

}  // namespace tarvex::zone
