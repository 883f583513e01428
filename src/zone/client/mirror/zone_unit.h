#pragma once

#include <map>
#include <optional>
#include <vector>

#include "core/util/state.h"
#include "zone/client/mirror/zone_object.h"
#include "zone/model/messages/message_enums.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/sim/support/timers.h"

namespace tarvex::battle {
class SummonEvent;
}

namespace tarvex::zone {

class BuffTemplate;
class PlayerCDEvent;
class PlayerSkillStopEvent;
class PlayerSyncEnvironmentVarEvent;
class SkillTemplate;
class UnitDamageEvent;
class UnitDeadEvent;
class UnitForceSyncPosEvent;
class UnitInfo;
class UnitLaunchBuffEvent;
class UnitLaunchSkillEvent;
class UnitSkillActionChangeEvent;
class UnitStopBuffEvent;

/// What a view needs to know of one unit of the zone: its values, skills, buffs and bag as the zone's events tell them,
/// and a shown position and direction that follow the zone's smoothly. Countdowns run on the layer's intervals.
class ZoneUnit : public ZoneObject {
public:
    // In zone_unit_tables.h.
    class SkillState;
    class BuffState;
    class ItemSlot;

    /// A jump or a knock-up, when the zone does not send heights.
    class FallingDown {
    public:
        FallingDown(float z, float zSpeed, float zLimit, float gravity);

        float ZSpeedSEC() const { return zSpeed_; }
        bool IsEnd() const { return isEnd_; }
        int TotalTimeMS() const;
        /// Moves the unit, and returns whether it has landed.
        bool Update(ZoneUnit& unit, int intervalMS);

    private:
        const float startZ_;
        const float startSpeed_;
        float zSpeed_;
        const float zLimit_;
        const float gravity_;
        bool isEnd_ = false;
    };

    using PickCountdown = TimeExpire<Ref<UnitStartPickObjectEvent>>;
    using ItemCoolDown = TimeExpire<Ref<ItemTemplate>>;

    ZoneUnit(const UnitInfo& info, Ref<SyncUnitInfo> syn, ZoneLayer& parent, float x, float y);

    float X() const override { return localPos_.x; }
    float Y() const override { return localPos_.y; }
    std::string Name() const override { return SyncInfo->Name.value_or(""); }
    std::string DisplayName() const override { return Name(); }
    bool TouchObj() const override;
    bool TouchMap() const override { return true; }

    /// Names the direction to turn to; a building takes it at once.
    void SetDirection(float direction) override;
    void SetDirection(float direction, bool smooth);

    std::uint8_t Force() const { return SyncInfo->Force; }
    const WireText& PlayerUUID() const { return SyncInfo->PlayerUUID; }
    int HP() const { return hp_; }
    int MP() const { return mp_; }
    int SP() const { return sp_; }
    int MaxHP() const { return maxHP_; }
    int MaxMP() const { return maxMP_; }
    int Money() const { return money_; }
    float MoveSpeedSEC() const { return moveSpeedSEC_; }
    float FastCastRate() const { return fastCastRate_; }
    virtual bool IsActive() const { return hp_ > 0; }
    /// It leaves when its time is over. A summon may fight with the template of one that stays.
    bool IsSummon() const { return isSummon_; }

    UnitActionStatus CurrentState() const { return state_.Value(); }
    void SetCurrentState(UnitActionStatus state);

    /// Progress toward its revival, from 0 to 1; 0 when none is due.
    float GetDeadTimeCD() const { return deadTime_ ? deadTime_->Percent() : 0; }
    /// From the start of picking until the zone stops it, however long that takes.
    const std::optional<PickCountdown>& PickEvent() const { return pickEvent_; }
    Value GetEnvironmentVar(const std::string& key) const { return environmentVars_.Get(key); }
    std::vector<std::string> ListEnvironmentVars() const { return environmentVars_.Keys(); }

    /// None without an upward speed, and while the zone sends heights.
    Ref<FallingDown> StartFly(float zSpeed, float zLimit);

    // Skills and buffs, listed by ascending id. Look-ups give none for what the unit lacks, and templates that the
    // data root lacks are skipped.

    /// 0 without a normal attack.
    int BaseSkillID() const { return baseSkillID_; }
    void SetBaseSkillID(int id) { baseSkillID_ = id; }
    Ref<SkillState> GetSkillState(int id) const;
    std::vector<Ref<SkillState>> GetSkillStatus() const;
    void ResetSkills();
    void InitSkills(const Ref<SkillTemplate>& baseSkill, const std::vector<Ref<SkillTemplate>>& skills);
    void SyncSkillStatus(const std::vector<ClientStruct::UnitSkillStatus>& skills);

    Ref<BuffState> GetBuff(int id) const;
    std::vector<Ref<BuffState>> GetBuffStatus() const;
    void TryAddBuff(int buffTemplateID, bool isEquip, int totalTime, std::uint8_t overlayLevel, int passTime);
    void SyncBuffStatus(const std::vector<ClientStruct::UnitBuffStatus>& buffs);

    // The bag.

    Ref<ItemSlot> GetItem(int index) const;
    std::vector<Ref<ItemSlot>> GetItemSlots() const { return itemSlots_; }
    /// The last slot that holds such an item.
    Ref<ItemSlot> GetItemByTemplateID(int id) const;
    const ItemCoolDown* GetCoolDownItem(int itemTemplateId) const { return coolDownItems_.Find(itemTemplateId); }
    void ResetItems();
    void SyncItems(const std::vector<ClientStruct::UnitItemStatus>& items);

    void UpdateAI(int intervalMS) override;
    void DoEvent(const ObjectEvent& e) override;
    void Update(int intervalMS) override;
    void SyncPos(std::uint8_t state, float x, float y, float z, float direction) override;
    void Place(Vector2 position, float direction) override;

    const Ref<SyncUnitInfo> SyncInfo;
    const Ref<UnitInfo> Info;  ///< A private copy.

    /// The old value and the new. The unit still reports the old one.
    Multicast<ZoneUnit&, int, int> OnHPChanged;
    Multicast<ZoneUnit&, int, int> OnMPChanged;
    Multicast<ZoneUnit&, int, int> OnMoneyChanged;
    Multicast<ZoneUnit&, UnitActionStatus> OnActionChanged;
    /// The normal attack's id, and all ids.
    Multicast<ZoneUnit&, int, const std::vector<int>&> OnSkillChanged;
    Multicast<ZoneUnit&, SkillState&, const UnitLaunchSkillEvent&> OnLaunchSkill;
    Multicast<ZoneUnit&, SkillState&, std::uint8_t> OnSkillActionChanged;
    Multicast<ZoneUnit&, const PickCountdown&> OnStartPickObject;
    Multicast<ZoneUnit&, const UnitStopPickObjectEvent&> OnStopPickObject;

protected:
    /// None for a byte that names no state.
    static std::optional<UnitActionStatus> ToActionStatus(std::uint8_t state);

    /// At the first update.
    virtual void OnInit() {}
    /// Logs an index that names no action of the skill.
    bool CheckActionIndex(const SkillTemplate& skill, int index) const;

    Vector2 localPos_;
    HashMap<std::string, Value> environmentVars_;

private:
    void FixPos(int intervalMS, float z);
    void TurnTowardWanted(int intervalMS);
    void UpdateTables(int intervalMS);
    void SetFastCastRate(float rate);

    void DoSync(const UnitFieldChangedEvent& e);
    void DoDamage(const UnitDamageEvent& e);
    void DoDead(const UnitDeadEvent& e);
    void DoJump(const UnitJumpEvent& e);
    void DoForceSyncPos(const UnitForceSyncPosEvent& e);
    void DoSummon(const battle::SummonEvent& e);
    void DoStartPick(const UnitStartPickObjectEvent& e);
    void DoStopPick(const UnitStopPickObjectEvent& e);
    void DoSyncVar(const PlayerSyncEnvironmentVarEvent& e);

    void DoLaunchSkill(const UnitLaunchSkillEvent& e);
    void DoChangeAction(const UnitSkillActionChangeEvent& e);
    void DoCoolDown(const PlayerCDEvent& e);
    void DoSkillChanged(const PlayerSkillChangedEvent& e);
    void DoSkillStop(const PlayerSkillStopEvent& e);
    void DoLaunchBuff(const UnitLaunchBuffEvent& e);
    void DoStopBuff(const UnitStopBuffEvent& e);
    void DoGotItem(const UnitGotInventoryItemEvent& e);
    void DoLostItem(const UnitLostInventoryItemEvent& e);
    void DoUseItem(const UnitUseItemEvent& e);

    int hp_ = 0;
    int mp_ = 0;
    int sp_ = 0;
    int maxHP_ = 0;
    int maxMP_ = 0;
    int money_ = 0;
    float moveSpeedSEC_;
    float fastCastRate_ = 0;
    float wantedDirection_ = 0;
    tarvex::State<UnitActionStatus> state_{UnitActionStatus::Idle};
    bool inited_ = false;
    bool isSummon_;

    std::optional<TimeExpire<>> deadTime_;
    std::optional<PickCountdown> pickEvent_;
    Ref<FallingDown> hitFlyState_;

    int baseSkillID_ = 0;
    std::map<int, Ref<SkillState>> skills_;
    Ref<SkillState> lastLaunchSkill_;
    std::map<int, Ref<BuffState>> buffs_;
    HashMap<int, ItemCoolDown> coolDownItems_;
    std::vector<Ref<ItemSlot>> itemSlots_;
};

}  // namespace tarvex::zone
