// A unit's life in its zone, and its numbers.

#include "zone/sim/instance_unit.h"

#include "core/log/logger.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/plugin/formula.h"
#include "zone/model/template_manager.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::zone {

namespace {

using Fields = UnitFieldChangedEvent;

/// Returns whether the field changed.
template <class T>
bool Change(T& field, T value) {
    // std::exchange stores the new value and hands back the old one, so field and comparison are
    // dealt with in one step. Setting 3 over 3 returns false and callers then send nothing.
    return std::exchange(field, value) != value;
}

}  // namespace

// Members are initialised in the order the class declares them, not in the order written here.
// originalSkills_ and drops_ read through info_, so info_ has to be declared before them. The
// clone gives the unit its own copy of the template data. HP, MP and SP start full, with the
// template's value as both current and greatest value.
InstanceUnit::InstanceUnit(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level)
    : InstanceZoneObject(zone),
      info_(info.Clone()),
      syncInfo_(MakeRef<SyncUnitInfo>()),
      formula_(TemplateManager::Formula()),
      name_(std::move(name)),
      force_(force),
      level_(level),
      hp_(info.HealthPoint, 0, info.HealthPoint),
      mp_(info.ManaPoint, 0, info.ManaPoint),
      sp_(info.StaminaPoint, 0, info.StaminaPoint),
      moveSpeedSEC_(info.MoveSpeedSEC),
      recovery_(info.RecoveryIntervalMS),
      originalSkills_(info_->Skills),
      drops_(info_->DropItemsSet) {
    // These entries are filled once here. GenSyncInfo rewrites the ones that change during the
    // unit's life.
    syncInfo_->Name = name_;
    syncInfo_->ObjectType = SyncUnitType::Unit;
    syncInfo_->TemplateID = info_->ID;
    ListenForTriggers();
    for (int index = 0; index < info_->InventorySize; ++index) slots_.emplace_back(*this, index);
    InitSkills(info_->BaseSkillID, info_->Skills);
}

// The order matters to listeners: the starting items are put in before OnAdded is raised, so a
// subscriber finds the inventory filled. Null entries in the list are skipped.
void InstanceUnit::onAdded() {
    SetInvincibleTimeMS(info_->SpawnTimeMS);
    if (info_->Properties) info_->Properties->OnInit(*this);
    for (const auto& entry : info_->InventoryList) {
        if (entry) AddItemToEmptyInventory(Templates().getItem(entry->ItemTemplateID), entry->Count);
    }
    OnAdded(*this);
}

void InstanceUnit::doActivated() {
    RestoreBodyBlocking();
    addTriggers(info_->Triggers);
    Parent().unitActivatedCallBack(*this);
}

// A body of size 0 blocks nobody. A movable unit also lets others through when the zone sets
// OBJECT_NONE_TOUCH, while an immovable one with a body still blocks there. doDead switches
// blocking off, so doRebirth has to call this again.
void InstanceUnit::RestoreBodyBlocking() {
    blocksOthers_ = info_->BodySize > 0 && !(Moveable() && Parent().CFG().OBJECT_NONE_TOUCH);
}

void InstanceUnit::onUpdate() {
    // The first update runs onInit once, even if the unit is paused at that moment.
    if (!std::exchange(isInitialised_, true)) onInit();
    if (!IsPaused()) {
        const int intervalMS = Parent().UpdateIntervalMS();
        updateState();
        Regenerate(intervalMS);
        CountDownConditions(intervalMS);
        updatePhysical(intervalMS);
        updateSkills(intervalMS);
        updateBuffs(intervalMS);
        formula_->OnUpdateTriggerSkill(*this, intervalMS);
        updateItems(intervalMS);
        OnUpdate(*this);
    }
    // Outside the pause check, so that a field changed while the unit is paused still reaches the
    // clients.
    syncFields();
}

// Recovery comes in steps, when the interval timer fires, not a little in each tick. AddHP and
// AddMP ignore a dead unit, so no check is needed here and regeneration cannot revive it.
void InstanceUnit::Regenerate(int intervalMS) {
    if (!recovery_.Update(intervalMS)) return;
    AddHP(info_->HealthRecoveryPoint);
    AddMP(info_->ManaRecoveryPoint);
}

void InstanceUnit::CountDownConditions(int intervalMS) {
    for (TimedCondition* condition : {&noneBlock_, &stun_, &invisible_, &invincible_}) condition->Update(intervalMS);
}

bool InstanceUnit::updatePos(InstanceZone& zone) {
    const bool moved = InstanceZoneObject::updatePos(zone);
    // Both parts have to run. The base call sits in its own statement, and Change stands left of
    // the ||, so a unit that has moved still gets its reported status brought up to date.
    return Change(reportedActionStatus_, actionStatus_) || moved;
}

void InstanceUnit::onRemoved() {
    OnRemoved(*this);
}

// Subscribers and states can hold on to this unit, and states are built with a reference to it.
// They are let go before the base class is disposed of. An event added to the class has to be
// added to this list too.
void InstanceUnit::Dispose() {
    for (MulticastBase* event : std::initializer_list<MulticastBase*>{
             &OnAdded, &OnRemoved, &OnUpdate, &OnActivated, &OnDead, &OnDamage, &OnAttack, &OnRebirth,
             &OnGotInstanceItem, &OnGotInventoryItem, &OnLostInventoryItem, &OnUseItem, &OnGotBuff, &OnStateChanged,
             &OnSkillChanged, &OnHandleAction}) {
        event->Clear();
    }
    currentState_ = nullptr;
    nextState_ = nullptr;
    stateQueue_.clear();
    variables_.Clear();
    InstanceZoneObject::Dispose();
}

void InstanceUnit::SetDirection(float direction) {
    if (info_->IsTurnable) InstanceZoneObject::SetDirection(direction);
}

void InstanceUnit::transport(float x, float y) {
    setPos(x, y, false);
    // X() and Y() are read after setPos, so the event carries the position in force, not merely
    // the one asked for.
    queueEvent(MakeRef<UnitForceSyncPosEvent>(ID(), X(), Y()));
}

void InstanceUnit::removeFromParent() {
    Parent().removeObject(ID());
}

void InstanceUnit::Trace(const std::string& text) {
    LoggerFactory::GetLogger("InstanceUnit")->Info(text);
}

// Clients

void InstanceUnit::doAction(ObjectAction& action) {
    onAction(action);
    OnHandleAction(*this, action);
}

void InstanceUnit::queueEvent(const Ref<ObjectEvent>& event) {
    Parent().queueObjectEvent(*this, event);
}

void InstanceUnit::PlayEffect(const Ref<LaunchEffect>& effect) {
    if (effect) queueEvent(MakeRef<UnitEffectEvent>(ID(), effect));
}

// Returns the unit's one shared record, rewritten on each call. Whoever keeps the result will see
// it change with the next call. The mask marks all fields, since a receiver of the full record has
// no earlier values to fall back on.
Ref<SyncUnitInfo> InstanceUnit::GenSyncInfo() {
    syncInfo_->Force = force_;
    syncInfo_->Level = level_;
    syncInfo_->ObjectID = ID();
    syncInfo_->x = X();
    syncInfo_->y = Y();
    syncInfo_->direction8 = MoveHelper::ToDirectionD8(Direction());
    syncInfo_->fields->mask = Fields::MASK_ALL;
    GenSyncFields(*syncInfo_->fields);
    return syncInfo_;
}

Ref<CreateUnitInfoR2B> InstanceUnit::GameServerPlayerInfo() const {
    return syncInfo_->PlayerInfo;
}

void InstanceUnit::SetGameServerPlayerInfo(Ref<CreateUnitInfoR2B> gameServerData) {
    // Kept in the sync record itself, so the next GenSyncInfo carries it without further copying.
    syncInfo_->PlayerInfo = std::move(gameServerData);
}

void InstanceUnit::GenSyncFields(UnitFieldChangedEvent& sync) const {
    sync.currentHP = CurrentHP();
    sync.currentMP = CurrentMP();
    sync.maxHP = MaxHP();
    sync.maxMP = MaxMP();
    sync.currentSP = CurrentSP();
    sync.currentSpeed = moveSpeedSEC_;
    sync.currentFCR = fastCastRate_;
    sync.currentMoney = money_;
}

void InstanceUnit::syncFields() {
    if (changedFields_ == 0) return;
    // The mask is emptied as it is read, so a second call without new changes sends nothing. The
    // values are read when the event is made: HP that went from 100 to 80 and then 90 before this
    // call is sent as 90.
    const auto event = MakeRef<UnitFieldChangedEvent>(ID(), std::exchange(changedFields_, 0));
    GenSyncFields(*event);
    queueEvent(event);
}

// Numbers

void InstanceUnit::SetCurrentHP(int hp) {
    // HP of a dead unit cannot be changed here or through AddHP. Coming back to life goes through
    // doRebirth, which writes hp_ directly.
    if (!IsDead() && hp_.SetValue(hp)) syncFields(Fields::MASK_HP);
}

void InstanceUnit::SetCurrentMP(int mp) {
    if (!IsDead() && mp_.SetValue(mp)) syncFields(Fields::MASK_MP);
}

void InstanceUnit::SetCurrentSP(int sp) {
    if (sp_.SetValue(sp)) syncFields(Fields::MASK_SP);
}

void InstanceUnit::AddHP(int hp) {
    if (!IsDead() && hp_.Add(hp)) syncFields(Fields::MASK_HP);
}

void InstanceUnit::AddMP(int mp) {
    if (!IsDead() && mp_.Add(mp)) syncFields(Fields::MASK_MP);
}

void InstanceUnit::AddSP(int sp) {
    if (!IsDead() && sp_.Add(sp)) syncFields(Fields::MASK_SP);
}

void InstanceUnit::SetMaxHP(int max, bool inProportion) {
    // Both fields are marked, because a new maximum may move the current value as well.
    if (hp_.SetMax(max, inProportion)) syncFields(Fields::MASK_HP | Fields::MASK_MAX_HP);
}

void InstanceUnit::SetMaxMP(int max, bool inProportion) {
    if (mp_.SetMax(max, inProportion)) syncFields(Fields::MASK_MP | Fields::MASK_MAX_MP);
}

void InstanceUnit::SetCurrentMoney(int money) {
    // The difference has to be taken before Change overwrites money_. It is negative when money is
    // spent: going from 100 to 70 reports -30.
    const int gain = money - money_;
    if (!Change(money_, money)) return;
    syncFields(Fields::MASK_MONEY);
    Parent().unitGotMoneyCallBack(*this, gain);
}

void InstanceUnit::SetMoveSpeed(float speed) {
    if (Change(moveSpeedSEC_, std::max(0.0f, speed))) syncFields(Fields::MASK_SPEED);
}

void InstanceUnit::AddMoveSpeedPct(float add) {
    // Counts from the template's speed, not the current one, so repeated calls do not add up. With
    // a template speed of 4, adding 50 gives 6 however often it is called, and -150 gives -2,
    // which SetMoveSpeed raises to 0.
    SetMoveSpeed((add / 100 + 1) * info_->MoveSpeedSEC);
}

void InstanceUnit::SetFastCastRate(float rate) {
    if (Change(fastCastRate_, rate)) syncFields(Fields::MASK_FCR);
}

// Variables

void InstanceUnit::SetEnvironmentVar(const std::string& key, const Value& value, bool syncToClient) {
    if (variables_.Add(key, value, syncToClient)) queueEvent(MakeRef<PlayerSyncEnvironmentVarEvent>(ID(), key, value));
}

std::vector<ClientStruct::ZoneEnvironmentVar> InstanceUnit::GetCurrentUnitVars() const {
    return variables_.Snapshot();
}

}  // namespace tarvex::zone
