/*
 * Turns the player's input into actions and decides, update by update, how far the player's unit
 * runs ahead of the zone. Joystick input is only stored in `axis_`; `UpdateAI` later sends it,
 * walks with it or steers the running skill with it, depending on the announced sync mode.
 * `SyncPos` brings in the zone's view as `pos_` and `remoteStatus_`, and the shown `localPos_` is
 * reconciled with it there and in `UpdatePreMove`. Skill launches go out as requests, and an
 * accepted response starts the predicted skill. Guard mode takes its own path through both updates
 * and syncs.
 */
#include "zone/client/mirror/zone_actor.h"

#include "core/util/cmath.h"
#include "zone/client/mirror/dispatch.h"
#include "zone/client/mirror/skill_prediction.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/client/mirror/zone_unit_tables.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

// The axis components are `int8`, so a full deflection of 100 stays within -128 to 127. An angle
// of 0 gives (100, 0).
constexpr float kFullAxis = 100;
constexpr int kLaunchTimeOutMS = 15000;

// Idle counts as walking: in either state the joystick may move the unit at once.
bool IsWalkingState(UnitActionStatus state) {
    return state == UnitActionStatus::Idle || state == UnitActionStatus::Move;
}

}  // namespace

// The base reads `login->UnitData` before `LoginData` moves `login` away, so the body has to go
// through `LoginData`.
ZoneActor::ZoneActor(const UnitInfo& info, Ref<LockActorEvent> login, ZoneLayer& parent, float x, float y)
    : ZoneUnit(info, login->UnitData, parent, x, y), LoginData(std::move(login)) {
    for (const auto& var : LoginData->CurrentPlayerVars) environmentVars_.Put(var.Key.value_or(""), var.Value);
}

void ZoneActor::OnInit() {
    if (LoginData->Skills) DoEvent(*LoginData->Skills);
    SyncBuffStatus(SyncInfo->CurrentBuffStatus);
    SyncSkillStatus(LoginData->CurrentSkillStatus);
    SyncItems(LoginData->CurrentItemStatus);
    // This also sets `announcedMode_`, so the first update announces again only if the layer's
    // mode has changed since.
    AnnounceSyncMode();
}

bool ZoneActor::TouchObj() const {
    return !Templates().CFG()->PLAYER_NONE_TOUCH && ZoneUnit::TouchObj();
}

// Reads the layer's mode, not `announcedMode_`, so a switch counts here even before the next
// update announces it.
bool ZoneActor::IsMovedByClient() const {
    return Parent().ActorSyncMode == SyncMode::MoveByClient_PreSkillByClient;
}

// Input

template <class T, class... Args>
void ZoneActor::Send(Args... args) {
    Parent().SendAction(MakeRef<T>(ObjectID(), args...));
}

void ZoneActor::SendUnitAxis(float angle) {
    if (isGuard_) return;
    axis_ = MakeRef<UnitAxisAction>(ObjectID());
    axis_->dx8 = ToInt<std::int8_t>(CMath::Cos(angle) * kFullAxis);
    axis_->dy8 = ToInt<std::int8_t>(CMath::Sin(angle) * kFullAxis);
}

void ZoneActor::SendUnitAxis(float dx, float dy) {
    if (dx != 0 || dy != 0)
        SendUnitAxis(CMath::Atan2(dy, dx));
    else if (!isGuard_)
        axis_ = MakeRef<UnitAxisAction>(ObjectID());
}

void ZoneActor::SendUnitStopMove() {
    // Not the same as a zero axis: without an axis `SendAxis` sends nothing, while a zero axis
    // still goes out on each call.
    axis_ = nullptr;
    Send<UnitStopMoveAction>();
}

void ZoneActor::SendUnitMove(float x, float y) {
    if (!isGuard_ || IsMovedByClient()) return;
    targetUnitID_ = 0;
    Send<UnitMoveAction>(x, y);
}

void ZoneActor::SendUnitFaceTo(float direction) {
    if (IsMovedByClient())
        SetDirection(direction, /*smooth=*/false);
    else
        Send<UnitFaceToAction>(direction);
}

void ZoneActor::SendUnitFaceTo(float wx, float wy) {
    SendUnitFaceTo(CMath::Atan2(wy - Y(), wx - X()));
}

void ZoneActor::SendUnitSlip(float x, float y) {
    if (!IsMovedByClient()) Send<UnitSlipAction>(x, y);
}

void ZoneActor::SendUnitLaunchSkill(int skillID, float x, float y) {
    std::optional<Vector2> aim;
    // A point equal to the unit's own position means that no aim was given, and the request then
    // carries none.
    if (Vector2(x, y) != localPos_) aim.emplace(x, y);
    SendUnitLaunchSkill(MakeRef<UnitLaunchSkillAction>(ObjectID(), skillID, IsSkillAutoFocusTarget, 0, aim));
}

void ZoneActor::SendUnitLaunchSkill(const Ref<UnitLaunchSkillAction>& action) {
    if (isGuard_ || !Templates().getSkill(Require(action.get()).SkillID)) return;
    // The layer may hold this handler until the timeout, so it keeps only a weak reference and
    // does nothing once the actor is gone.
    const auto onResponse = [weak = WeakTo(this), action](ZoneLayer::Request& request) {
        const auto self = weak.Lock();
        const auto response = As<UnitLaunchSkillResponse>(request.ResponseMessage);
        if (self && response) self->doUnitLaunchSkillEvent(action, response);
    };
    Parent().SendRequest(action, onResponse, nullptr, kLaunchTimeOutMS);
}

void ZoneActor::doUnitLaunchSkillEvent(const Ref<UnitLaunchSkillAction>& request,
                                       const Ref<UnitLaunchSkillResponse>& response) {
    // Guard mode or the sync mode may have changed while the request was under way, so both are
    // checked again before anything is predicted.
    if (isGuard_ || announcedMode_ != SyncMode::MoveByClient_PreSkillByClient || response->IsLaunchFailed()) return;
    const Ref<SkillState> skill = GetSkillState(response->skill_id);
    if (!skill || !CheckActionIndex(*skill->Data, response->action_index)) return;
    // The running skill has to be stopped before its replacement is built, because the constructor
    // already starts the first action on this unit.
    if (currentSkill_) currentSkill_->onStop();
    currentSkill_ = MakeRef<PreSkillByClient>(*this, skill->Data, request, response);
}

void ZoneActor::SendUnitGuard(bool on) {
    isGuard_ = on;
    if (!on) targetUnitID_ = 0;
    Send<UnitGuardAction>(on);
}

void ZoneActor::SendUnitFocuseTarget(int targetID) {
    if (!isGuard_) return;
    // The target is remembered even if the layer doesn't know the unit, but only a known unit is
    // reported to the zone.
    targetUnitID_ = targetID;
    if (Parent().GetUnit(targetID)) Send<UnitFocuseTargetAction>(targetID);
}

void ZoneActor::SendUnitUseItem(int index, int count) {
    Send<UnitUseItemAction>(index, count);
}

void ZoneActor::SendUnitPickObject(int pickableID) {
    Send<UnitPickObjectAction>(pickableID);
}

std::optional<float> ZoneActor::AxisAngle() const {
    if (!axis_ || axis_->IsZero()) return std::nullopt;
    return CMath::Atan2(axis_->dy8, axis_->dx8);
}

void ZoneActor::SendAxis() {
    if (axis_) Parent().SendAction(axis_);
}

void ZoneActor::AnnounceSyncMode() {
    announcedMode_ = Parent().ActorSyncMode;
    Send<UnitSetSyncModeAction>(announcedMode_);
}

// Each frame

void ZoneActor::UpdateAI(int intervalMS) {
    if (isGuard_) return UpdateGuard(intervalMS);
    // The zone hears of a new mode before any action that follows from it. While guarding this
    // line isn't reached, so a change made then is announced once guard mode ends.
    if (announcedMode_ != Parent().ActorSyncMode) AnnounceSyncMode();
    switch (announcedMode_) {
        case SyncMode::ForceByServer: return SendAxis();
        case SyncMode::PreMoveByClient_SkillByServer: return UpdatePreMove(intervalMS);
        case SyncMode::MoveByClient_PreSkillByClient: return UpdateMoveByClient(intervalMS);
    }
}

void ZoneActor::UpdateGuard(int intervalMS) {
    ZoneUnit::UpdateAI(intervalMS);
    // The target is chosen anew once per `kGuardPeriodMS`, not on each update.
    if (!checkGuard_.Update(intervalMS)) return;
    if (const auto target = Parent().GetNearTarget(*this)) SendUnitFocuseTarget(target->ObjectID());
}

void ZoneActor::UpdatePreMove(int intervalMS) {
    SendAxis();
    const float step = MoveHelper::GetDistance(intervalMS, MoveSpeedSEC());
    const float gap = MathVector::getDistance(localPos_, pos_);
    const float maxGap = Parent().AsyncUnitPosModifyMaxRange;
    if (CurrentState() == UnitActionStatus::Move) {
        // Snaps one step early, so that walking on can't carry the unit past the limit. With a
        // limit of 3 and a step of 0.5, a gap of 2.5 already snaps.
        if (gap >= maxGap - step)
            localPos_ = pos_;
        else if (const auto angle = AxisAngle())
            Walk(*angle, intervalMS);
    } else if (gap > maxGap) {
        localPos_ = pos_;
    } else if (gap > step) {
        MathVector::moveTo(localPos_, pos_.x, pos_.y, step);
    }
}

void ZoneActor::UpdateMoveByClient(int intervalMS) {
    // Steering comes first because it may cancel the skill, and the report comes last so that it
    // holds the position and state after all of this update's movement.
    Steer(intervalMS);
    UpdateSkillMove(intervalMS);
    if (currentSkill_) currentSkill_->onUpdate(intervalMS);
    StopSkillIfDone();
    SendUpdatePos();
}

void ZoneActor::Steer(int intervalMS) {
    const std::optional<float> angle = AxisAngle();
    // Passed on even when empty, so that the skill learns that the joystick was let go. A
    // direction may cancel the skill, which `IsDone` shows just below.
    if (currentSkill_) currentSkill_->setMoveTo(angle);

    if (!angle) {
        if (CurrentState() == UnitActionStatus::Move) SetCurrentState(UnitActionStatus::Idle);
    } else if (currentSkill_) {
        if (!currentSkill_->IsDone()) return;
        StopSkillIfDone();
        SendAxis();  // Tells the zone that the skill is cancelled.
        SetCurrentState(UnitActionStatus::Move);
    } else if (IsWalkingState(CurrentState())) {
        Walk(*angle, intervalMS);
        SetCurrentState(UnitActionStatus::Move);
    }
}

void ZoneActor::Walk(float angle, int intervalMS) {
    // The unit turns even if the step is blocked; only the position stays as it was.
    SetDirection(angle, /*smooth=*/false);
    const float step = MoveHelper::GetDistance(intervalMS, MoveSpeedSEC());
    float dx = step * CMath::Cos(angle);
    float dy = step * CMath::Sin(angle);
    if (!Parent().TouchAny(*this, dx, dy)) MathVector::move(localPos_, dx, dy);
}

void ZoneActor::UpdateSkillMove(int intervalMS) {
    if (!skillMove_) return;
    if (IsWalkingState(CurrentState()) || currentSkill_)
        skillMove_->Update(*this, intervalMS);
    else
        skillMove_->Stop();
    // Covers both a move that ran out and one stopped just above because the unit was neither
    // walking nor playing a skill.
    if (skillMove_->IsEnd()) skillMove_ = nullptr;
}

void ZoneActor::StopSkillIfDone() {
    // The member is cleared before `onStop` runs, so code called from there finds no current
    // skill; the returned reference keeps the object alive until the call is over.
    if (currentSkill_ && currentSkill_->IsDone()) std::exchange(currentSkill_, nullptr)->onStop();
}

void ZoneActor::SendUpdatePos() {
    auto report = MakeRef<UnitUpdatePosAction>(ObjectID(), Parent().IsHalfSync(), X(), Y(), direction_, CurrentState());
    // A unit at rest sends nothing: a report goes out only if its data differs from that of the
    // previous update.
    if (!report->DataEquals(lastSendPos_.get())) Parent().SendAction(report);
    lastSendPos_ = std::move(report);
}

// From the zone

void ZoneActor::DoEvent(const ObjectEvent& e) {
    if (MessageAs<UnitJumpEvent>(e) && IsMovedByClient()) return;  // It has played the jump itself.
    ZoneUnit::DoEvent(e);
}

void ZoneActor::SyncPos(std::uint8_t state, float x, float y, float z, float direction) {
    // A state byte that maps to no known status leaves the last one in place.
    remoteStatus_ = ToActionStatus(state).value_or(remoteStatus_);
    if (isGuard_) {
        SetDirection(direction, /*smooth=*/false);
        return ZoneUnit::SyncPos(state, x, y, z, direction);
    }

    pos_ = {x, y};
    if (IsMovedByClient()) return SyncMoveByClient(direction);
    SetCurrentState(remoteStatus_);
    // In pre-move mode a walking unit keeps its own position, and `UpdatePreMove` limits the gap.
    // In the other cases that get here the zone's position is taken over at once.
    const bool walksAhead =
        Parent().ActorSyncMode != SyncMode::ForceByServer && remoteStatus_ == UnitActionStatus::Move;
    if (!walksAhead) SnapToZone(direction);
    if (Parent().IsSyncZ()) SetZ(z);
}

void ZoneActor::SyncMoveByClient(float direction) {
    // While the unit walks or plays a skill the client is ahead, and the zone's position is old news.
    const bool zoneWalks = IsWalkingState(remoteStatus_);
    // If both sides are walking, the client's state wins: a zone that still reports Idle doesn't
    // interrupt a walk that has just begun.
    if (!zoneWalks || !IsWalkingState(CurrentState())) SetCurrentState(remoteStatus_);
    if (remoteStatus_ == UnitActionStatus::Skill) return;
    if (!zoneWalks) SnapToZone(direction);
    // Reached only when the zone reports something other than a skill, which ends the prediction.
    // The position was replaced above only if the zone isn't walking either.
    currentSkill_ = nullptr;
}

void ZoneActor::SnapToZone(float direction) {
    localPos_ = pos_;
    SetDirection(direction, /*smooth=*/false);
}

}  // namespace tarvex::zone
