/*
 * Plays the actor's own moves and skills on the client. Walking, jumping and dashes all come down
 * to `PreMoveToInner`, the one place here that writes the actor's position. A predicted skill
 * works through a queue of actions: each update advances its clock, plays the key frames that are
 * due, walks towards the point last steered to, and ends the action when its time is up. A key
 * frame may start a dash, which then has an `Update` of its own.
 */
#include "zone/client/mirror/skill_prediction.h"

#include "core/util/cmath.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

// The actor's own steps

void ZoneActor::PreFaceTo(float x, float y) {
    // At the actor's own position there is no direction to take, so it keeps the one it has.
    if (Vector2(x, y) != localPos_) SetDirection(CMath::Atan2(y - Y(), x - X()), /*smooth=*/false);
}

// Gives true when the actor could not move, because it was too slow or blocked.
bool ZoneActor::PreMoveTo(float x, float y, float speedSEC, int intervalMS) {
    if (IsTooSlow(speedSEC, intervalMS)) return true;
    const float step = MoveHelper::GetDistance(intervalMS, speedSEC);
    // Near enough counts as reached, and not as blocked: with a step of 0.5, a point 0.3 off in x
    // and 0.4 in y is left alone, as a full step would go past it.
    if (std::abs(x - X()) < step && std::abs(y - Y()) < step) return false;
    return PreMoveToInner(CMath::Atan2(y - Y(), x - X()), step, TouchObj());
}

bool ZoneActor::PreMoveTo(float angle, float speedSEC, int intervalMS) {
    return IsTooSlow(speedSEC, intervalMS) ||
           PreMoveToInner(angle, MoveHelper::GetDistance(intervalMS, speedSEC), TouchObj());
}

void ZoneActor::PreJumpTo(float direction, float speedSEC, int intervalMS) {
    PreMoveToInner(direction, MoveHelper::GetDistance(intervalMS, speedSEC), /*blockedByUnits=*/false);
}

bool ZoneActor::IsTooSlow(float speedSEC, int intervalMS) const {
    const float minStep = MoveHelper::GetDistance(intervalMS, Templates().CFG()->OBJECT_MOVE_TO_MIN_STEP_SEC);
    return std::abs(MoveHelper::GetDistance(intervalMS, speedSEC)) < minStep;
}

// Tries x and y one after the other, so that the actor slides along a wall. For a distance of 1 at
// 45 degrees it tries x + 0.71, and then y + 0.71 from the x it reached; if x is blocked, only y
// changes. Units or buildings are tested at the end point, and a hit there drops the whole step.
bool ZoneActor::PreMoveToInner(float angle, float distance, bool blockedByUnits) {
    const ZoneLayer& layer = Parent();
    Vector2 to = localPos_;
    const auto slideTo = [&](Vector2 point) {
        const bool isFree = !layer.TouchMap(point.x, point.y);
        if (isFree) to = point;
        return isFree;
    };
    const bool movedX = slideTo({to.x + distance * CMath::Cos(angle), to.y});
    const bool movedY = slideTo({to.x, to.y + distance * CMath::Sin(angle)});
    if (!movedX && !movedY) return true;

    const float r = Info->BodySize;
    if (blockedByUnits ? layer.TouchUnit(*this, to.x, to.y, r) : layer.TouchBuilding(*this, to.x, to.y, r)) return true;
    localPos_ = to;
    return false;
}

// Looks straight ahead first, then further to both sides, and at last takes the nearest unit. An
// `AttackAngle` of 90 degrees means 45 to either side, and the second try 90 to either side.
// Within a fan the order of `units` decides, not the distance.
Ref<ZoneUnit> ZoneActor::PreGetSkillAttackableFirstTarget(const SkillTemplate& skill, bool& needsTurn) const {
    const std::vector<Ref<ZoneUnit>> units = Parent().GetSkillAttackableUnits(*this, skill);
    const auto firstWithin = [&](float halfAngle) {
        const auto found = std::ranges::find_if(units, [&](const Ref<ZoneUnit>& unit) {
            return CMath::intersectFanRound(X(), Y(), skill.AttackRange, unit->X(), unit->Y(), unit->Info->BodyHitSize,
                                            direction_ - halfAngle, direction_ + halfAngle);
        });
        return found == units.end() ? nullptr : *found;
    };

    Ref<ZoneUnit> target = firstWithin(skill.AttackAngle / 2);
    needsTurn = !target;
    if (!target) target = firstWithin(CMath::PI_DIV_2);
    return target ? target : ZoneLayer::Nearest(units, localPos_);
}

Ref<ZoneActor::PreSkillStartMove> ZoneActor::PreSkillMove(float direction, float rotateSpeedSEC, int expectTimeMS,
                                                          float moveSpeedSEC, float moveSpeedAdd, float moveSpeedAcc,
                                                          float moveZSpeed, float zLimit) {
    return skillMove_ = MakeRef<PreSkillStartMove>(*this, direction, rotateSpeedSEC, expectTimeMS, moveSpeedSEC,
                                                   moveSpeedAdd, moveSpeedAcc, moveZSpeed, zLimit);
}

// A start move

ZoneActor::PreSkillStartMove::PreSkillStartMove(ZoneActor& owner, float direction, float rotateSpeedSEC,
                                                int expectTimeMS, float moveSpeedSEC, float moveSpeedAdd,
                                                float moveSpeedAcc, float moveZSpeed, float zLimit)
    : startDirection_(direction),
      rotateSpeedSEC_(rotateSpeedSEC),
      moveSpeedSEC_(moveSpeedSEC),
      moveSpeedAdd_(moveSpeedAdd),
      moveSpeedAcc_(moveSpeedAcc / 100),
      fall_(owner.StartFly(moveZSpeed, zLimit)),
      moveTime_(expectTimeMS) {}

bool ZoneActor::PreSkillStartMove::Update(ZoneActor& owner, int intervalMS) {
    if (rotateSpeedSEC_ != 0) owner.PreTurnTo(MoveHelper::GetDistance(intervalMS, rotateSpeedSEC_));
    // With a fall, the move lasts until the fall ends, and `expectTimeMS` plays no part. The step
    // below is still made in the update that ends the move.
    if (fall_ ? fall_->IsEnd() : moveTime_.Update(intervalMS)) isEnd_ = true;
    if (fall_ || IsNoneTouch)
        owner.PreJumpTo(startDirection_, moveSpeedSEC_, intervalMS);
    else
        owner.PreMoveTo(startDirection_, moveSpeedSEC_, intervalMS);
    // The new speed counts from the next update. Over 1000 ms, a speed of 10 with an add of 2 and
    // an acceleration given as 50, kept as 0.5, grows by 2 and by 5 to 17.
    moveSpeedSEC_ += MoveHelper::GetDistance(intervalMS, moveSpeedAdd_) +
                     MoveHelper::GetDistance(intervalMS, moveSpeedSEC_ * moveSpeedAcc_);
    return isEnd_;
}

// A predicted skill

ZoneActor::PreSkillByClient::PreSkillByClient(ZoneActor& owner, Ref<SkillTemplate> skill,
                                              Ref<UnitLaunchSkillAction> request, Ref<UnitLaunchSkillResponse> response)
    : owner_(owner),
      skill_(std::move(skill)),
      request_(std::move(request)),
      response_(std::move(response)),
      target_(owner.Parent().GetUnit(request_->TargetObjID)),
      actionQueue_(skill_->ActionQueue.begin(), skill_->ActionQueue.end()) {
    if (skill_->IsSingleAction && !actionQueue_.empty()) actionQueue_ = {At(skill_->ActionQueue, ActionStepIndex())};
    nextAction();
}

int ZoneActor::PreSkillByClient::TotalTimeMS() const {
    return skill_->ActionQueueTimeMS();
}

int ZoneActor::PreSkillByClient::MessageID() const {
    return response_->MessageID();
}

float ZoneActor::PreSkillByClient::ActionSpeed() const {
    return response_->action_speed;
}

int ZoneActor::PreSkillByClient::ActionStepIndex() const {
    return response_->action_index;
}

template <class Flags>
void ZoneActor::PreSkillByClient::TakeFlags(const Flags& flags) {
    IsCancelable = flags.IsCancelable;
    IsCancelableBySkill = flags.IsCancelableBySkill;
    IsNoneBlock = flags.IsNoneBlock;
    IsNoneTouch = flags.IsNoneTouch;
    IsFaceToTarget = flags.IsFaceToTarget;
}

// The clock starts at 0 again, so time past the last action's end is not carried over: an action
// of 500 ms that ends at 520 drops 20.
void ZoneActor::PreSkillByClient::nextAction() {
    if (actionQueue_.empty()) return;
    currentAction_ = std::move(actionQueue_.front());
    actionQueue_.pop_front();
    if (!currentAction_) return;
    currentFrames_ = PopupKeyFrames<UnitActionData::KeyFrame>(currentAction_->KeyFrames);
    passTimeMS_ = 0;
    TakeFlags(*currentAction_);
    Aim();
}

// A new target is sought only for auto focus without an active target. If the one found lies
// outside the skill's fan, the actor turns to it even without `IsFaceToTarget`.
void ZoneActor::PreSkillByClient::Aim() {
    Ref<ZoneUnit> target = target_.Lock();
    bool needsTurn = false;
    if (request_->IsAutoFocusNearTarget() && !(target && target->IsActive())) {
        target_ = target = owner_.PreGetSkillAttackableFirstTarget(*skill_, needsTurn);
    }
    if (target && (needsTurn || IsFaceToTarget))
        owner_.PreFaceTo(target->X(), target->Y());
    else if (IsFaceToTarget && request_->SpellTargetPos)
        owner_.PreFaceTo(request_->SpellTargetPos->x, request_->SpellTargetPos->y);
}

void ZoneActor::PreSkillByClient::onUpdate(int intervalMS) {
    passTimeMS_ += ToInt(static_cast<float>(intervalMS) * ActionSpeed());
    if (!currentAction_) nextAction();
    if (!currentAction_) {
        isDone_ = true;
        return;
    }

    for (const auto& frame : currentFrames_.PopKeyFrames(passTimeMS_)) doKeyFrame(*frame);
    // Walking uses the plain interval: at an `ActionSpeed` of 1.5, 40 ms advance the clock by 60
    // but walk for 40.
    if (moveTo_) owner_.PreMoveTo(moveTo_->x, moveTo_->y, owner_.MoveSpeedSEC(), intervalMS);
    if (passTimeMS_ < currentAction_->TotalTimeMS) return;
    currentAction_ = nullptr;
    if (actionQueue_.empty()) isDone_ = true;
}

void ZoneActor::PreSkillByClient::doKeyFrame(const UnitActionData::KeyFrame& frame) {
    // The flags come first, because a dash from the same frame takes over `IsNoneTouch` from them.
    if (frame.ChangeStatus) TakeFlags(*frame.ChangeStatus);
    if (const StartMove* move = frame.Move.get()) {
        // The zone follows this client's positions, so a dash that is not played here would not happen at all.
        const auto dash =
            owner_.PreSkillMove(owner_.Direction() + move->Direction, move->RotateSpeedSEC, move->KeepTimeMS,
                                move->SpeedSEC, move->SpeedAdd, move->SpeedAcc, move->ZSpeedSEC, move->ZLimit);
        dash->IsNoneTouch = IsNoneTouch;
    }
}

void ZoneActor::PreSkillByClient::setMoveTo(std::optional<float> angle) {
    if (!angle) return moveTo_.reset();
    if (IsCancelable) isDone_ = true;

    Vector2 point = owner_.Position();
    // The point lies as far off as the actor would walk in the time of the whole queue: 10 for a
    // speed of 5 and 2000 ms.
    MathVector::movePolar(point, *angle, MoveHelper::GetDistance(TotalTimeMS(), owner_.MoveSpeedSEC()));
    if (skill_->IsMoveable) moveTo_ = point;
    if (skill_->IsFaceable) owner_.PreFaceTo(point.x, point.y);
    stopFaceTo_ = point;
}

void ZoneActor::PreSkillByClient::onStop() {
    isDone_ = true;
    // Turns the actor to where it was last steered, which `setMoveTo` notes even for a skill that
    // is not faceable.
    if (stopFaceTo_) owner_.PreFaceTo(stopFaceTo_->x, stopFaceTo_->y);
}

}  // namespace tarvex::zone
