#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"
#include "core/util/multicast.h"
#include "zone/model/messages/message_enums.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/sim/instance_zone_object.h"
#include "zone/sim/support/drop_item_generator.h"
#include "zone/sim/support/environment_var.h"
#include "zone/sim/support/range_value.h"
#include "zone/sim/support/staged_map.h"
#include "zone/sim/support/timed_condition.h"
#include "zone/sim/support/timers.h"
#include "zone/sim/unit/inventory_slot.h"
#include "zone/sim/unit/skill_state.h"
#include "zone/sim/unit/unit_statistic.h"

namespace tarvex::zone {

class AttackSource;
class BuffState;
class BuffTemplate;
class CreateUnitInfoR2B;
class FallingDown;
class HitMoveSpeed;
class IFormula;
class InstanceItem;
class ItemTemplate;
class ObjectAction;
class ObjectEvent;
class PlayerSkillChangedEvent;
class State;
class StateSkill;
class SyncUnitInfo;
class TriggerState;
class UnitFieldChangedEvent;
class UnitTriggerTemplate;

namespace ClientStruct {
struct UnitBuffStatus;
struct UnitItemStatus;
struct UnitSkillStatus;
}  // namespace ClientStruct

/// The living object of a zone: a fighter, monster, avatar or building. Its kinds derive from it and decide what it
/// does of its own accord; the rule plug-in (`IFormula`) decides the numbers. The zone owns it. Zone thread only.
///
/// Hooks and handlers run in the middle of its operations and may call any other. The sources are in unit/, one for
/// each section below.
class InstanceUnit : public InstanceZoneObject {
public:
    using CastTarget = SkillTemplate::CastTarget;

    static void Describe();

    // ---- Identity

    InstanceUnit* AsUnit() final { return this; }
    /// The unit's own copy of its template.
    const Ref<UnitInfo>& Info() const { return info_; }
    const Ref<IUnitProperties>& Properties() const { return info_->Properties; }
    const std::string& Name() const { return name_; }
    const std::string& Alias() const { return alias_; }
    void SetAlias(std::string alias) { alias_ = std::move(alias); }
    std::uint8_t Force() const { return force_; }
    int Level() const { return level_; }
    IFormula& Formula() const { return *formula_; }
    virtual bool IsPlayer() const { return false; }
    virtual bool IsNature() const { return false; }
    virtual bool IsSkillControllableByServer() const { return true; }
    Ref<CreateUnitInfoR2B> GameServerPlayerInfo() const;
    void SetGameServerPlayerInfo(Ref<CreateUnitInfoR2B> gameServerData);
    static void Trace(const std::string& text);

    // ---- As an object of the zone

    void SetDirection(float direction) override;
    bool IsPaused() const override { return isPaused_; }
    void Pause(bool pause) override { isPaused_ = pause; }
    bool IntersectMap() const override { return true; }
    bool IntersectObj() const override { return blocksOthers_ && IsVisible(); }
    bool Moveable() const override { return info_->IsMoveable; }
    float BodyBlockSize() const override { return info_->BodySize; }
    float BodyHitSize() const override { return info_->BodyHitSize; }
    float BodyHeight() const override { return info_->BodyHeight; }
    bool ClientVisible() const override { return true; }
    bool SyncPos() const override { return true; }
    /// The same record every time, refilled.
    Ref<SyncUnitInfo> GenSyncInfo() override;

    /// Dropped while the unit is in no zone.
    void queueEvent(const Ref<ObjectEvent>& event);
    /// Shows an effect on the unit; nothing for null.
    void PlayEffect(const Ref<LaunchEffect>& effect);
    void doAction(ObjectAction& action);
    /// Moves at once, through anything, and makes clients follow.
    void transport(float x, float y);
    void removeFromParent();

    // ---- Numbers. Clients hear of all changes of one tick in one event. Of a dead unit, only the maxima and
    // `SetCurrentSP` still change.

    int CurrentHP() const { return hp_.Value(); }
    int CurrentMP() const { return mp_.Value(); }
    int CurrentSP() const { return sp_.Value(); }
    int MaxHP() const { return hp_.Max(); }
    int MaxMP() const { return mp_.Max(); }
    int CurrentMoney() const { return money_; }
    float MoveSpeedSEC() const { return moveSpeedSEC_; }
    /// The fraction by which skill cool-downs are shortened.
    float FastCastRate() const { return fastCastRate_; }
    bool IsDead() const { return CurrentHP() < 1; }

    void SetCurrentHP(int hp);
    void SetCurrentMP(int mp);
    void SetCurrentSP(int sp);
    void AddHP(int hp);
    void AddMP(int mp);
    void AddSP(int sp);
    /// With `inProportion` the current value is scaled along; otherwise it is only clamped.
    void SetMaxHP(int max, bool inProportion = true);
    void SetMaxMP(int max, bool inProportion = true);
    void SetCurrentMoney(int money);
    void SetMoveSpeed(float speed);
    /// Relative to the template's speed: calls replace each other.
    void AddMoveSpeedPct(float add);
    void SetFastCastRate(float rate);

    /// Marks fields, by `UnitFieldChangedEvent::MASK_*`, for this tick's event.
    void syncFields(std::uint16_t mask) { changedFields_ |= mask; }
    /// Sends that event, if any field is marked. Each tick ends with it.
    void syncFields();
    /// Fills in every value, whatever the mask.
    void GenSyncFields(UnitFieldChangedEvent& sync) const;

    // ---- Timed conditions. A shorter time never cuts a longer one.

    /// May be chosen as a target.
    virtual bool IsActive() const { return Enable() && !IsDead() && !IsInvincible() && IsVisible(); }
    /// May be hit, dead or alive.
    virtual bool IsAttackable() const { return Enable() && !IsInvincible() && IsVisible(); }
    virtual bool IsVisible() const { return !invisible_.Holds(); }
    virtual bool IsInvincible() const { return invincible_.Holds(); }
    /// Hits hurt but do not throw it.
    virtual bool IsNoneBlock() const { return noneBlock_.Holds(); }
    virtual bool IsStun() const { return stun_.Holds(); }

    void SetNoneBlockTimeMS(int timeMS) { noneBlock_.Start(timeMS); }
    void SetInvisibleTimeMS(int timeMS) { invisible_.Start(timeMS); }
    void SetInvincibleTimeMS(int timeMS) { invincible_.Start(timeMS); }
    void SetStunTimeMS(int timeMS) { Stun(timeMS, nullptr); }
    // Whatever has brought them.
    void ClearNoneBlock() { noneBlock_.Clear(); }
    void ClearInvisible() { invisible_.Clear(); }
    void ClearInvincible() { invincible_.Clear(); }
    void ClearStun() { stun_.Clear(); }

    // Those that a buff brings, for the rest of its time or until it ends.
    void StartConditionsOf(const BuffState& buff);
    /// Also takes the trigger that came with it.
    void EndConditionsOf(const BuffState& buff);

    // ---- States

    const Ref<State>& CurrentState() const { return currentState_; }
    const Ref<State>& NextState() const { return nextState_; }
    /// Whether the current state is of one of these classes, or derived from one.
    template <class... Kinds>
    bool IsInState() const {
        return (... || (dynamic_cast<const Kinds*>(currentState_.get()) != nullptr));
    }
    /// The current or the pending state is one of death, damage or rebirth.
    bool IsStateDead() const;
    // These two throw for another unit's state.
    /// Makes `state` the pending one, to start at the next state step, unless the current or the pending one refuses.
    bool changeState(Ref<State> state);
    /// The head of the queue is offered at every state step with nothing pending, until it is admitted.
    void queueState(Ref<State> state);

    void idle();
    void resetAI() { onResetAI(); }
    void moveTo(float x, float y);
    void followTo(InstanceZoneObject& object);
    void pickObject(InstanceZoneObject& item, int timeMS, std::function<void(InstanceUnit&, InstanceZoneObject&)> done);
    /// These two replace the running motion of their kind.
    Ref<FallingDown> StartFly(float speedZ, float zlimit);
    /// `factorPCT` spreads the speeds by chance.
    Ref<HitMoveSpeed> StartHitMove(float factorPCT, float direction, float rotateSpeedSEC, int expectlTimeMS,
                                   float moveSpeedSEC, float moveSpeedAdd, float moveSpeedAcc, float moveZSpeed,
                                   float zlimit);
    /// The spawn is over: the body starts to block and the template's triggers are added.
    void doActivated();

    UnitActionStatus CurrentActionStatus() const { return actionStatus_; }
    void SetActionStatus(UnitActionStatus status) { actionStatus_ = status; }
    void SendIdle() { SetActionStatus(UnitActionStatus::Idle); }
    void SendMove() { SetActionStatus(UnitActionStatus::Move); }
    void SendSkill() { SetActionStatus(UnitActionStatus::Skill); }
    void SendDamage() { SetActionStatus(UnitActionStatus::Damage); }
    void SendDead() { SetActionStatus(UnitActionStatus::Dead); }
    void SendStun() { SetActionStatus(UnitActionStatus::Stun); }
    void SendPick() { SetActionStatus(UnitActionStatus::Pick); }

    // ---- Skills. Lookups and launches answer null for every kind of failure.

    /// Replaces all skills by fresh records. Unknown and repeated ones are left out.
    void InitSkills(const Ref<LaunchSkill>& baseSkill, const std::vector<Ref<LaunchSkill>>& skills);
    void InitSkills(const Ref<SkillTemplate>& baseSkill, const std::vector<Ref<SkillTemplate>>& skills);
    /// Back to the template's base skill and these others, if the rules agree.
    void ResetSkills(const std::vector<Ref<LaunchSkill>>& skills);
    void ResetSkills() { ResetSkills(info_->Skills); }
    /// Undoes a buff's change of skills: `ResetSkills` with those that the unit was made with.
    void RestoreSkills() { ResetSkills(originalSkills_); }

    Ref<SkillTemplate> DefaultSkill() const;
    /// The default skill comes first.
    std::vector<Ref<SkillState>> SkillStatus() const { return skills_; }
    bool IsNoneSkill() const { return skills_.empty(); }
    Ref<SkillTemplate> getSkill(int skillID) const;
    Ref<SkillState> getSkillState(int skillID) const;
    Ref<PlayerSkillChangedEvent> GetSkillEvent() const;
    std::vector<ClientStruct::UnitSkillStatus> GetCurrentSkillStatus() const;

    /// Requests the skill's state and pays its costs. The cool-down begins when the state starts.
    Ref<StateSkill> launchSkill(Ref<SkillState> skill, const LaunchSkillParam& param);
    Ref<StateSkill> launchSkill(int skillID, const LaunchSkillParam& param);
    Ref<StateSkill> launchDefaultSkill(const LaunchSkillParam& param);
    /// The record, if costs, cool-down and rules allow a launch. Launches nothing.
    Ref<SkillState> tryLaunchSkill(int skillID);
    // Each of these four makes one draw. All but the last consider only skills with `AutoLaunch`.
    Ref<StateSkill> launchRandomSkill(CastTarget expectTarget, const LaunchSkillParam& param);
    Ref<StateSkill> launchRandomSkillForAll(const LaunchSkillParam& param);
    Ref<SkillState> getRandomLaunchableExpectSkill(CastTarget expectTarget);
    Ref<SkillState> getRandomLaunchableSkill();
    /// Chains from a running skill that may be cancelled into one that reaches `target`.
    bool cancelCurrentSkillToTarget(InstanceUnit& target, bool autoFocusNearTarget);

    bool IsTargetInSkillRange(const SkillTemplate& skill, const InstanceUnit& unit) const;
    /// Those in reach, in any direction.
    std::vector<InstanceUnit*> getSkillAttackableTargets(const SkillTemplate& skill);
    /// One in the skill's fan, else one in front, else the nearest. `directionChange` tells whether the unit must turn
    /// to it, and is left alone when there is none.
    InstanceUnit* getSkillAttackableFirstTarget(const SkillTemplate& skill, bool& directionChange);

    void ClearSkillCD(int skillTemplateID);
    void ClearAllSkillCD();
    void DecreaseSkillCD(int skillTemplateID, int updateTimeMS);
    void DecreaseAllSkillCD(int updateTimeMS);
    /// `percent` is a fraction of the whole cool-down: 0.5 takes off half.
    void DecreaseSkillCD_Pct(int skillTemplateID, float percent);
    void DecreaseAllSkillCD_Pct(float percent);

    // ---- Buffs. A new one is found by id at once; everything else sees it from the next buff update on.

    /// Replaces a running buff of the same id, one stack level higher. False when the rules or a stronger buff of its
    /// category refuse it, or when it has no life time and is not from equipment.
    bool addBuff(Ref<BuffTemplate> buff, InstanceUnit* sender, bool equip = false);
    bool addBuff(int buffTemplateID, InstanceUnit* sender, bool equip = false);
    /// Rolls the launch's chance first.
    bool addBuff(const LaunchBuff& buff, InstanceUnit* sender, bool equip = false);
    void AddBuff(int buffID) { addBuff(buffID, this); }
    void AddBuff(int buffID, InstanceUnit* sender) { addBuff(buffID, sender); }
    void removeBuff(int buffID);
    /// Makes room for `buffID` in its exclusive category. False, with nothing removed, when a higher priority holds it.
    bool removeBuffByCatgory(int buffID, int catgory, int priority);
    /// Passive buffs and those from equipment stay.
    void clearBuffs();
    Ref<BuffState> GetBuffByID(int buffTemplateID) const;
    Ref<BuffState> GetChangeSkillBuff() const;
    bool IsBuffChangeSkills() const { return GetChangeSkillBuff() != nullptr; }
    std::vector<ClientStruct::UnitBuffStatus> GetCurrentBuffStatus() const;

    // ---- Bag and items. Operations return the number of items they moved. Template id 0 matches empty slots.

    /// Tops up the stacks of this item before it starts new ones.
    int AddItemToEmptyInventory(const Ref<ItemTemplate>& item, int count);
    int AddItemToInventory(const Ref<ItemTemplate>& item, int index, int count);
    int AddItemToInventory(int itemTemplateID, int index, int count);
    int UseInventoryItem(int index, int count);
    int UseInventoryItemByType(int itemTemplateID, int count);
    int DropInventoryItemByIndex(int index, int count);
    int DropInventoryItemByType(int itemTemplateID, int count);
    /// Clearing tells nobody and leaves equipment buffs.
    int ClearInventoryItemByIndex(int index);
    int ClearInventoryItemByType(int itemTemplateID);
    bool ContainsItemInInventory(int itemTemplateID) const;
    int GetItemCountInInventory(int itemTemplateID) const;
    std::vector<ClientStruct::UnitItemStatus> GetCurrentItemStatus() const;

    /// The item acts on behalf of `creator`, by default the unit itself. It need not be in the bag.
    bool UseItem(Ref<ItemTemplate> item, InstanceUnit* creator = nullptr);
    bool UseItem(int itemTemplateID, InstanceUnit* creator = nullptr);
    /// Whether the rules and the item's cool-down allow a use.
    bool tryUseItem(const ItemTemplate& item, InstanceUnit* creator);
    void beginUseItem(const ItemTemplate& item);
    bool IsItemCoolDown(int itemTemplateID) const { return itemCoolDowns_.ContainsKey(itemTemplateID); }
    /// Takes an item that lies in the zone: as money, by using it, or into the bag. False leaves it lying.
    bool tryGotItem(InstanceItem& item, InstanceUnit* creator);

    // ---- Hits, death and rebirth. However a unit dies, its death is announced exactly once.

    virtual void doHitAttack(InstanceUnit& attacker, AttackSource& source);
    /// Changes HP on behalf of an author, by default the unit itself. Not a hit: no damage hook runs.
    void ReduceHP(int hp, InstanceUnit* attacker);
    void AddHP(int hp, InstanceUnit* sender) { ReduceHP(-hp, sender); }
    void AddHP_Pct(float percent, InstanceUnit* sender);
    void kill(InstanceUnit* killer = nullptr) { ReduceHP(CurrentHP(), killer); }
    /// The body is fresh enough to be thrown again.
    bool CanWhiplashDeadBody() const;
    int DeadCount() const { return Statistic.DeadCount(); }
    /// The zone's time of the last death by a hit.
    std::int64_t LastDeadTimeMS() const { return deadTimeMS_; }
    /// Queues the rebirth of a dead unit.
    void rebirth();

    // The unit's share of what the zone does at a death, and of what the rebirth state does.
    void doDead();
    void deadDropItems(std::uint8_t force);
    void doRebirth();

    // ---- Triggers

    bool containsTrigger(int triggerID) const { return findTrigger(triggerID) != nullptr; }
    Ref<TriggerState> findTrigger(int triggerID) const;
    /// Adds it unless the unit has one of that id. Always false, which scripts have come to see.
    bool addTrigger(int triggerID) { return addTrigger(triggerID, nullptr); }
    bool addTrigger(const Ref<UnitTriggerTemplate>& trigger) { return addTrigger(trigger, nullptr); }
    /// For a buff, which takes it along as it ends, unless something else has brought it too.
    bool addTrigger(int triggerID, const BuffState* buff);
    bool addTrigger(const Ref<UnitTriggerTemplate>& trigger, const BuffState* buff);
    void addTriggers(const std::vector<Ref<LaunchTrigger>>& triggers);
    void removeTrigger(int triggerID);
    void clearTriggers() { triggers_.clear(); }

    // ---- Variables

    /// `syncToClient` counts only when the variable is new.
    void SetEnvironmentVar(const std::string& key, const Value& value, bool syncToClient);
    /// See `EnvironmentVarMap::GetAs`.
    template <class T>
    T GetEnvironmentVarAs(const std::string& key) const {
        return variables_.GetAs<T>(key);
    }
    std::vector<ClientStruct::ZoneEnvironmentVar> GetCurrentUnitVars() const;

    // ---- Events. The first argument is this unit. The zone's callbacks fire those from `OnActivated` to `OnGotBuff`.

    Multicast<InstanceUnit&> OnAdded;
    Multicast<InstanceUnit&> OnRemoved;
    Multicast<InstanceUnit&> OnUpdate;
    Multicast<InstanceUnit&> OnActivated;
    Multicast<InstanceUnit&, InstanceUnit& /*killer*/> OnDead;
    Multicast<InstanceUnit&, InstanceUnit* /*attacker*/, int /*hp*/, AttackSource&> OnDamage;
    Multicast<InstanceUnit&, InstanceUnit& /*target*/, int /*hp*/, AttackSource&> OnAttack;
    Multicast<InstanceUnit&> OnRebirth;
    Multicast<InstanceUnit&, InstanceItem&> OnGotInstanceItem;
    Multicast<InstanceUnit&, const Ref<ItemTemplate>&> OnGotInventoryItem;
    Multicast<InstanceUnit&, const Ref<ItemTemplate>&> OnLostInventoryItem;
    Multicast<InstanceUnit&, const Ref<ItemTemplate>&, InstanceUnit* /*creator*/> OnUseItem;
    Multicast<InstanceUnit&, BuffState&> OnGotBuff;
    Multicast<InstanceUnit&, State* /*old*/, State& /*new*/> OnStateChanged;
    Multicast<InstanceUnit&, SkillState* /*default*/, const std::vector<Ref<SkillState>>&> OnSkillChanged;
    Multicast<InstanceUnit&, ObjectAction&> OnHandleAction;

    UnitStatistic Statistic;
    float AttackXDiff = 0;             ///< For the game's rules: how far beside its target the unit stands.
    bool isLaunchedDeadSpell = false;  ///< The death spell is cast once, rebirths notwithstanding.

protected:
    InstanceUnit(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level);

    void onUpdate() override;
    void onAdded() override;
    void onRemoved() override;
    /// A changed action status counts as a move.
    bool updatePos(InstanceZone& zone) override;
    void Dispose() override;

    virtual void onAction(ObjectAction& /*action*/) {}
    /// May put another state in the place of the one about to become pending.
    virtual void onNewStateBeginChange(State* /*oldState*/, Ref<State>& /*newState*/) {}
    virtual void onStateChanged(State* /*oldState*/, State& /*state*/) {}
    /// These two are called for hits only.
    virtual void onDamaged(InstanceUnit& /*attacker*/, AttackSource& /*source*/, int /*reduceHP*/) {}
    virtual void onDead(InstanceUnit& /*killer*/) {}
    virtual void onResetAI() { idle(); }

    SyncUnitInfo& SyncInfo() const { return *syncInfo_; }

private:
    friend class InventorySlot;

    void onInit();
    void RestoreBodyBlocking();

    void updateState();
    void StartPendingState();
    void AbandonState();
    void RequireOwn(const Ref<State>& state) const;
    void Regenerate(int intervalMS);
    void CountDownConditions(int intervalMS);
    void Stun(int timeMS, const BuffState* buff);
    void updatePhysical(int intervalMS);

    Ref<SkillState> AddSkill(const Ref<SkillTemplate>& data, const Ref<LaunchSkill>& launch);
    void AnnounceSkills();
    bool MayLaunch(const Ref<SkillState>& skill);
    template <class Test>
    Ref<SkillState> PickRandomSkill(Test test);
    template <class Test>
    Ref<StateSkill> LaunchAutoSkill(const LaunchSkillParam& param, Test suits);
    void updateSkills(int intervalMS);

    void StopBuff(const Ref<BuffState>& buff);
    void updateBuffs(int intervalMS);

    InventorySlot* SlotAt(int index);
    int LimitToHolding(const Ref<ItemTemplate>& item, int count) const;
    int TakeByType(int itemTemplateID, int count, int (InventorySlot::*take)(int));
    void doGotInventoryItem(const Ref<ItemTemplate>& item, int index, int count);
    void doLostInventoryItem(const Ref<ItemTemplate>& item, int index, int count);
    void updateItems(int intervalMS);

    bool Stagger(InstanceUnit& attacker, const AttackSource& source);
    void DieOfHit(InstanceUnit& attacker, AttackSource& source);
    void AnnounceDeath(InstanceUnit& killer, bool crushed);
    void NoticeDeath();
    void doHitAttackEndEffect(InstanceUnit& attacker, const AttackSource& source);

    void ListenForTriggers();
    void FireTriggers(bool TriggerState::* listens, InstanceUnit* other, const AttackSource& source);

    Ref<UnitInfo> info_;
    Ref<SyncUnitInfo> syncInfo_;
    Ref<IFormula> formula_;
    std::string name_;
    std::string alias_;
    std::uint8_t force_;
    int level_;
    bool isInitialised_ = false;
    bool isPaused_ = false;
    bool blocksOthers_ = false;

    RangeValue hp_;
    RangeValue mp_;
    RangeValue sp_;
    int money_ = 0;
    float moveSpeedSEC_;
    float fastCastRate_ = 0;
    std::uint16_t changedFields_ = 0;
    TimeInterval<> recovery_;

    TimedCondition noneBlock_;
    TimedCondition stun_;
    TimedCondition invisible_;
    TimedCondition invincible_;

    Ref<State> currentState_;
    Ref<State> nextState_;
    std::deque<Ref<State>> stateQueue_;
    Ref<FallingDown> fall_;
    Ref<HitMoveSpeed> hitMove_;
    UnitActionStatus actionStatus_ = UnitActionStatus::Idle;
    UnitActionStatus reportedActionStatus_ = UnitActionStatus::Pause;

    std::vector<Ref<SkillState>> skills_;
    Ref<SkillState> defaultSkill_;
    std::vector<Ref<LaunchSkill>> originalSkills_;

    StagedMap<Ref<BuffState>> buffs_;
    int buffNesting_ = 0;
    std::vector<Ref<TriggerState>> triggers_;
    std::vector<InventorySlot> slots_;
    HashMap<int, TimeExpire<>> itemCoolDowns_;
    EnvironmentVarMap variables_;

    DropItemGenerator drops_;
    std::int64_t deadTimeMS_ = 0;
    bool isDeathAnnounced_ = false;
};

}  // namespace tarvex::zone
