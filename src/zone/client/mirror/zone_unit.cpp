/*
 * Keeps a client-side copy of one unit in step with the zone. Events reach it through DoEvent,
 * which hands them to the Do methods, and position reports come through SyncPos. pos_ is where the
 * zone puts the unit and localPos_ is what X() and Y() show; FixPos draws the second toward the
 * first, unless the layer's mode is ForceByServer, when SyncPos and Place set both at once. Update
 * advances turning, flight, revival, picking and the tables, while UpdateAI moves the shown
 * position.
 */
#include "zone/client/mirror/zone_unit.h"

#include "zone/client/mirror/dispatch.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/template_manager.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::zone {

namespace {

/// The step with which the length of a fall is estimated.
constexpr int kFlyEstimateStepMS = 10;

}  // namespace

ZoneUnit::FallingDown::FallingDown(float z, float zSpeed, float zLimit, float gravity)
    : startZ_(z), startSpeed_(zSpeed), zSpeed_(zSpeed), zLimit_(zLimit), gravity_(gravity) {}

// Uses the starting height and speed, not the current ones, so the result stays the same
// throughout the flight.
int ZoneUnit::FallingDown::TotalTimeMS() const {
    // Only on demand: it steps through the whole flight, and a message may name any speed.
    return MoveHelper::CalculateFlyTimeMS(startZ_, startSpeed_, zLimit_, gravity_, kFlyEstimateStepMS);
}

bool ZoneUnit::FallingDown::Update(ZoneUnit& unit, int intervalMS) {
    // The height moves with the speed from before this interval's gravity, which is subtracted
    // further down.
    const float z = unit.Z() + MoveHelper::GetDistance(intervalMS, zSpeed_);
    // A limit of 0 means none. Passing it only ends the climb: this step's height still counts,
    // and gravity pulls the unit down from the next one.
    if (zLimit_ != 0 && zSpeed_ > 0 && z > zLimit_) zSpeed_ = 0;
    isEnd_ = z <= 0;
    unit.SetZ(isEnd_ ? 0 : z);
    if (!isEnd_) zSpeed_ -= MoveHelper::GetDistance(intervalMS, gravity_);
    return isEnd_;
}

ZoneUnit::ZoneUnit(const UnitInfo& info, Ref<SyncUnitInfo> syn, ZoneLayer& parent, float x, float y)
    : ZoneObject(syn->ObjectID, parent, {x, y}),
      SyncInfo(std::move(syn)),
      Info(info.Clone()),
      localPos_(x, y),
      moveSpeedSEC_(info.MoveSpeedSEC),
      isSummon_(info.LifeTimeMS > 0) {
    // The fields come before the skills, because ResetSkills gives each new skill state the cast
    // rate that DoSync may just have stored.
    DoSync(*SyncInfo->fields);
    ResetSkills();
    ResetItems();
}

bool ZoneUnit::TouchObj() const {
    return !Templates().CFG()->OBJECT_NONE_TOUCH && Info->BodySize > 0;
}

void ZoneUnit::SetDirection(float direction) {
    SetDirection(direction, Info->UType != UnitInfo::UnitType::TYPE_BUILDING);
}

void ZoneUnit::SetDirection(float direction, bool smooth) {
    wantedDirection_ = direction;
    if (!smooth) direction_ = direction;
}

void ZoneUnit::SetCurrentState(UnitActionStatus state) {
    // Handlers run after the state has changed, so CurrentState() already gives them the new one.
    if (state_.ChangeState(state)) OnActionChanged(*this, state);
}

std::optional<UnitActionStatus> ZoneUnit::ToActionStatus(std::uint8_t state) {
    // SyncPos keeps the former state for such a byte but still takes the position and direction.
    if (state > static_cast<std::uint8_t>(UnitActionStatus::Pick)) return std::nullopt;
    return static_cast<UnitActionStatus>(state);
}

Ref<ZoneUnit::FallingDown> ZoneUnit::StartFly(float zSpeed, float zLimit) {
    // Written as a negation so that a NaN speed is refused too. A refused call leaves a flight in
    // progress alone, while an accepted one replaces it and starts from the current height.
    if (!(zSpeed > 0) || Parent().IsSyncZ()) return nullptr;
    return hitFlyState_ = MakeRef<FallingDown>(Z(), zSpeed, zLimit, Templates().CFG()->GLOBAL_GRAVITY);
}

// Following the zone

void ZoneUnit::SyncPos(std::uint8_t state, float x, float y, float z, float direction) {
    const ZoneLayer& layer = Parent();
    pos_ = {x, y};
    wantedDirection_ = direction;
    TurnTowardWanted(layer.CurrentIntervalMS);
    if (const auto status = ToActionStatus(state)) SetCurrentState(*status);

    if (layer.ActorSyncMode != SyncMode::ForceByServer) return FixPos(layer.CurrentIntervalMS, z);
    localPos_ = pos_;
    if (layer.IsSyncZ()) SetZ(z);
}

void ZoneUnit::Place(Vector2 position, float direction) {
    ZoneObject::Place(position, direction);
    // In the other modes the shown position stays behind here, and UpdateAI closes the gap over
    // the next intervals.
    if (Parent().ActorSyncMode == SyncMode::ForceByServer) localPos_ = pos_;
}

void ZoneUnit::UpdateAI(int intervalMS) {
    if (Parent().ActorSyncMode != SyncMode::ForceByServer) FixPos(intervalMS, Z());
}

void ZoneUnit::FixPos(int intervalMS, float z) {
    const float gap = MathVector::getDistance(localPos_, pos_);
    if (!(gap > 0)) return;
    const float step = MoveHelper::GetDistance(intervalMS, moveSpeedSEC_);
    // Too far behind or within one step, the shown position jumps. With a step of 0.5, a gap of
    // 0.4 closes at once; a gap of 3, if below the layer's maximum range, hands moveTo a distance
    // of 1.5.
    if (gap >= Parent().AsyncUnitPosModifyMaxRange || gap <= step)
        localPos_ = pos_;
    else
        MathVector::moveTo(localPos_, pos_.x, pos_.y, gap * step);  // The further behind, the faster it catches up.
    if (Parent().IsSyncZ()) SetZ(z);
}

void ZoneUnit::TurnTowardWanted(int intervalMS) {
    if (direction_ == wantedDirection_) return;
    const float turnSpeed = Templates().CFG()->UNIT_TURN_SPEED_SEC;
    direction_ = MoveHelper::DirectionChange(wantedDirection_, direction_, turnSpeed, intervalMS);
}

void ZoneUnit::Update(int intervalMS) {
    // OnInit is virtual, and a call from the constructor would not reach a derived class's
    // override. The flag is set before the call, so OnInit runs once.
    if (!std::exchange(inited_, true)) OnInit();
    TurnTowardWanted(intervalMS);
    // Only the unit's own reference is dropped on landing; whoever kept the result of StartFly can
    // still read IsEnd().
    if (hitFlyState_ && hitFlyState_->Update(*this, intervalMS)) hitFlyState_ = nullptr;
    if (deadTime_ && deadTime_->Update(intervalMS)) deadTime_.reset();
    UpdateTables(intervalMS);
    // The result is ignored: a countdown that has run out stays until DoStopPick removes it.
    if (pickEvent_) pickEvent_->Update(intervalMS);
}

// Events

void ZoneUnit::DoEvent(const ObjectEvent& e) {
    using T = ZoneUnit;
    // Events find their handler through this list, so a new Do method must be added here as well
    // as declared.
    Dispatch(*this, e, &T::DoSync, &T::DoDamage, &T::DoDead, &T::DoLaunchSkill, &T::DoChangeAction, &T::DoCoolDown,
             &T::DoSkillChanged, &T::DoSkillStop, &T::DoLaunchBuff, &T::DoStopBuff, &T::DoGotItem, &T::DoLostItem,
             &T::DoUseItem, &T::DoStartPick, &T::DoStopPick, &T::DoSyncVar, &T::DoJump, &T::DoForceSyncPos,
             &T::DoSummon);
}

void ZoneUnit::DoSync(const UnitFieldChangedEvent& e) {
    using Fields = UnitFieldChangedEvent;
    const auto announceAndStore = [this](const Multicast<ZoneUnit&, int, int>& changed, int& field, int value) {
        if (field == value) return;
        changed(*this, field, value);
        field = value;
    };
    // HP is announced before a new maximum from the same event is stored, so a handler that reads
    // MaxHP() still gets the former one.
    if (e.Has(Fields::MASK_HP)) announceAndStore(OnHPChanged, hp_, e.currentHP);
    if (e.Has(Fields::MASK_MP)) announceAndStore(OnMPChanged, mp_, e.currentMP);
    if (e.Has(Fields::MASK_MAX_HP)) maxHP_ = e.maxHP;
    if (e.Has(Fields::MASK_MAX_MP)) maxMP_ = e.maxMP;
    if (e.Has(Fields::MASK_SP)) sp_ = e.currentSP;
    if (e.Has(Fields::MASK_SPEED)) moveSpeedSEC_ = e.currentSpeed;
    // Goes through the setter because every skill state holds its own copy of the rate.
    if (e.Has(Fields::MASK_FCR)) SetFastCastRate(e.currentFCR);
    if (e.Has(Fields::MASK_MONEY)) announceAndStore(OnMoneyChanged, money_, e.currentMoney);
}

void ZoneUnit::DoDamage(const UnitDamageEvent& e) {
    if (e.HasFly()) StartFly(e.ZSpeedSEC, e.ZLimit);
}

void ZoneUnit::DoDead(const UnitDeadEvent& e) {
    if (e.RebirthTimeMS > 0) deadTime_.emplace(e.RebirthTimeMS);
}

void ZoneUnit::DoJump(const UnitJumpEvent& e) {
    StartFly(e.ZSpeed, e.ZLimit);
}

void ZoneUnit::DoForceSyncPos(const UnitForceSyncPosEvent& e) {
    // Setting both positions leaves no gap for FixPos to smooth, so the unit appears there at
    // once.
    pos_ = localPos_ = {e.X, e.Y};
}

void ZoneUnit::DoSummon(const battle::SummonEvent& e) {
    isSummon_ = e.IsSummon;
}

void ZoneUnit::DoStartPick(const UnitStartPickObjectEvent& e) {
    // Handlers get a copy: one that steps the layer may see the picking stopped.
    const PickCountdown countdown(MakeRef<UnitStartPickObjectEvent>(e), e.PickTimeMS);
    pickEvent_ = countdown;
    OnStartPickObject(*this, countdown);
}

void ZoneUnit::DoStopPick(const UnitStopPickObjectEvent& e) {
    // Cleared first, so handlers already find PickEvent() empty.
    pickEvent_.reset();
    OnStopPickObject(*this, e);
}

void ZoneUnit::DoSyncVar(const PlayerSyncEnvironmentVarEvent& e) {
    environmentVars_.Put(e.Key.value_or(""), e.Value);
}

}  // namespace tarvex::zone
