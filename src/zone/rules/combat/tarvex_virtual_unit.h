#pragma once

#include <string>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/hash_map.h"
#include "core/util/multicast.h"
#include "zone/rules/combat/damage_effect_time_count.h"

namespace tarvex::zone {
class AttackSource;
class BuffState;
class BuffTemplate;
class InstanceUnit;
class SkillTemplate;
class SummonUnit;
class TriggerState;
class UnitInfo;
}  // namespace tarvex::zone

namespace tarvex::battle {

class TarvexAttackProperties;
class TarvexBuffProperties;
class TarvexScene;
class TarvexUnit;
class TarvexUnitProperties;
class TVXBuffBase;
class TVXListenerAdapter;
class TVXValidateHitHPEvent;
enum class TarvexBuffType;

enum class UnitBattleStatus { eHitAble, eMiss, eImmunity, eNone, eDodge, eLOCKHP, eABSORB, eTrans };

/// What is left of a damage once the victim's buffs have had their say, and why.
struct MitigatedDamage {
    int damage;
    UnitBattleStatus status;
};

/// The battle state of one game unit: its current attributes, the buffs in force, and what a hit does to it. The
/// unit's properties own it. Zone thread only.
///
/// The server checks battles from their records, so every rounding and the order of float operations here are fixed.
/// Rates are in 1/10000. Throughout the rules, the "hitter" is the one who *is hit*.
class TarvexVirtualUnit : public Object {
public:
    static constexpr int NORMAL_ATTACK_MP = 80;
    static constexpr int NORMAL_HIT_MP = 40;
    static constexpr int KILL_REWARD_MP = 300;
    static constexpr int HIT_COEFFICIENT_1 = 20;
    static constexpr float HIT_COEFFICIENT_2 = 0.045f;
    /// The rate that means 100 %.
    static constexpr float PERPER = 10000;
    // Patterns of log lines.
    static constexpr const char* PHY_DAMAGE = "物理伤害 = (power({0})×({1}-armor({2}))/{3})×{4}={5}";
    static constexpr const char* MAGIC_DAMAGE = "魔法伤害 = (magic({0})×({1}-resist({2}))/{3})×{4}={5}";

    /// Gives the unit its HP and rage, and registers with it. Throws unless it is a `TarvexUnit`.
    TarvexVirtualUnit(zone::InstanceUnit& unit, zone::UnitInfo& info, TarvexUnitProperties& prop);
    ~TarvexVirtualUnit() override;
    /// Gives the unit a new state. The one in use is kept, since others may still point to it.
    static Ref<TarvexVirtualUnit> CreateForScript(zone::InstanceUnit& unit, zone::UnitInfo& info,
                                                  TarvexUnitProperties& prop);
    static void Describe();

    /// Its zone has died.
    bool IsGone() const override;
    TarvexScene* TVXScene() const;
    /// The template's name, with which log lines begin.
    const std::string& Name() const;
    /// Dead for good, and no mere summon.
    bool IsRealDead() const;
    /// Once a tick.
    void Update() { hitReactionGuard_.Update(); }

    // ---- Attributes

    void ChangeMoveSpeedRate(int speedRate);
    void SetRebirthTimes(int times, int waitTime);
    /// Applies the current `LaunchSkillIntervalRate` to the base interval.
    void UpdateLaunchSkillInterval();
    void ChangeLaunchSkillInterval(int interval);
    /// Lets normal attacks play as much faster as they come more often.
    void ChangeSkillStatus(int newInterval);
    void SetMustCritNextAction();

    // ---- Passed on to the game unit

    bool TryLaunchSkill(zone::SkillTemplate& skill);
    bool TryAddBuff(zone::InstanceUnit& owner, zone::InstanceUnit* sender, Ref<zone::BuffTemplate> buff);
    bool TrySummonUnit(zone::InstanceUnit& owner, const zone::SummonUnit& summon, Ref<zone::UnitInfo>& summonUnit,
                       std::string& name);
    void OnTriggerStart(zone::InstanceUnit& unit, zone::TriggerState& trigger, zone::InstanceUnit* target);

    // ---- Hits on this unit

    /// The HP that the hit takes; less than 0 heals. A failing script is logged and never reaches the caller.
    int OnHit(TarvexVirtualUnit& attacker, zone::AttackSource& source);
    /// Lets immunities, shields and scripted buffs act, and settles whether the hit plays a reaction.
    MitigatedDamage CalBuffEffect(TarvexVirtualUnit& attacker, zone::AttackSource& source, int finalDamage);
    /// Under an HP lock, a deadly damage becomes 0 and leaves the unit with 1 HP.
    float CalHPLockEffect(int finalDamage);
    /// Rewards the killer with rage.
    void OnUnitDead(zone::InstanceUnit& killer);

    int GetPhyDamage(int power, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter);
    int GetMagicDamage(int magic, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter);
    int GetRecValue(int effectValue, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter);
    /// The rate of damage that `b` wards off; it may be negative.
    float GetPhyArmorEffect(TarvexVirtualUnit& b, TarvexVirtualUnit& attacker);
    float GetMagicResistEffect(TarvexVirtualUnit& b, TarvexVirtualUnit& attacker);
    /// The caps of those two, asked of the scripts once.
    int MaxArmorLimit();
    int MaxResistLimit();

    // ---- Buffs. Queries see ordinary buffs only, never the halos that this unit gives off.

    void OnBuffBegin(zone::BuffState& buff, TarvexVirtualUnit* sender);
    void OnBuffEnd(zone::BuffState& buff);
    /// Whether the unit's immunities let the buff in. A refusal may use up a charge.
    bool CanAddBuff(const zone::BuffTemplate& buff);
    /// Refreshes the `has...Buff` flags.
    void UpdateUnitBattleStatus();

    bool IsContainBuff(int buffID) const { return buffs_.ContainsKey(buffID); }
    bool HasStunStatus() const;
    bool HasVertigoBuff() const;
    bool HasFrozenBuff() const;
    bool HasNOPOWERBuff() const;
    bool HasNOMOVEBuff() const;
    bool HasNOCONTROLBuff() const;
    bool HasSilenceBuff() const;
    bool HasInvincibleBuff() const;
    bool HasFearBuff() const;
    /// Also refreshes `GetScoffBuff`.
    bool HasSCOFFBuff();
    /// The taunt in force, whose `mSender` is the taunter; or null.
    TVXBuffBase* GetScoffBuff() const { return scoffBuff_.get(); }
    TVXBuffBase* GetMarkBuff(int markID) const;
    /// Each yes of these four also shows a floating word.
    bool IsImmunityInvincible();
    bool IsImmunityDamage();
    bool IsImmunityPhysicDamage();
    bool IsImmunityMagicDamage();

    void AddToBuffRemoveList(int buffID);
    /// Removes the queued buffs, and those that their ends queue.
    void SettleBuffRemoveList();
    /// Ends the buff properly: its effect is taken back.
    void RemoveTargetBuff(int buffID);
    /// Drops the buff *without* taking its effect back.
    void RemoveBuff(int buffID);
    void RemoveFearBuff();
    void PurgeAllDebuff();

    // ---- Halos: buffs of which the allies in view get a copy or, for a debuff, the enemies.

    /// From now on this unit's halos reach the other, which gets a copy of each, also of those that it has lost.
    void OnHaloBuffBegin(TarvexUnit& unit);
    /// Does that for all allies and enemies that this unit knows.
    void FreshHaloBuff();
    void RemoveHaloBuff(int buffID);
    /// Takes one halo's copies off everybody.
    void OnHaloBuffEnd(TVXBuffBase& halo);
    /// This unit's halos no longer reach the other.
    void OnHaloBuffEnd(TarvexUnit& unit);
    /// Ends the copies whose halo no longer reaches this unit, and takes one of each halo that is new to it.
    void SettleHalos();

    // ---- Listeners, through which passive skills react to the battle

    /// `type` is a `TVXListenerAdapter::ListenerType`, `id` the skill; -1 `times` means without limit.
    void AddSceneListener(int type, int id, int times);
    void RemoveSceneListener(int skillID);
    void ClearSceneListener();

    /// While it has a listener, a hit of more than the current HP fires it and takes nothing.
    Multicast<TarvexVirtualUnit& /*attacker*/, zone::AttackSource&> OnFatalDeadHit;

    zone::UnitInfo* const mInfo;
    TarvexUnit* const mUnit;
    TarvexUnitProperties* const mProp;      ///< The base attributes.
    Ref<TarvexUnitProperties> mMirrorProp;  ///< The current ones, which buffs and scripts change.

    // As of the last buff's begin or end, unless a script has set them since.
    bool hasStunBuff = false;
    bool hasNOMOVEBuff = false;
    bool hasNOPOWERBuff = false;
    bool hasNOCONTROLBuff = false;
    bool hasSCOFFBuff = false;
    bool hasSilenceBuff = false;
    bool hasInvincibleBuff = false;
    bool hasFearBuff = false;

    bool IsLockHP = false;  ///< Set by scripts: hits are recorded but take nothing.

private:
    using BuffMap = HashMap<int, Ref<TVXBuffBase>>;
    static constexpr int kNotRead = -1;

    void ExtraAttack(TarvexVirtualUnit& attacker, zone::AttackSource& source);
    int RawDamage(TarvexVirtualUnit& attacker, zone::AttackSource& source, TVXValidateHitHPEvent& hitHP);
    int ParseFromSkill(TarvexVirtualUnit& attacker, zone::AttackSource& source, TVXValidateHitHPEvent& hitHP);
    int ParseFromBuff(TarvexVirtualUnit& attacker, zone::AttackSource& source, TVXValidateHitHPEvent& hitHP);
    int UseBackUPTemplate(TarvexVirtualUnit& attacker, zone::AttackSource& source, TVXValidateHitHPEvent& hitHP);
    int ScaleDamage(int damage, const TarvexVirtualUnit& attacker) const;
    void SettleHitReaction(zone::AttackSource& source, int damage);

    /// The first of that kind, or null.
    TVXBuffBase* FindBuff(TarvexBuffType type) const;
    Ref<TVXBuffBase> MakeKind(zone::BuffState& buff);
    void EndKind(TVXBuffBase& kind, bool isHalo);
    static bool Refuses(const TVXBuffBase& held, const TarvexBuffProperties& debuff);
    void SpendCharge(TVXBuffBase& immunity);
    bool ShowImmunity(TarvexBuffType type);
    Ref<zone::BuffTemplate> HaloBuffCreateNoramlBuff(int id, const TVXBuffBase& halo);
    /// Whether the halo of that copy still reaches this unit.
    bool IsReachedBy(const TVXBuffBase& copy) const;
    void TakeHalo(TarvexVirtualUnit& giver, Ref<TVXBuffBase> halo);
    /// Lets this unit take halos of that id again.
    void ForgetHalos(int id);

    Weak<zone::InstanceUnit> owner_;
    /// The state that a script put this one in the place of. Buffs and listeners may still point to it.
    Ref<TarvexVirtualUnit> superseded_;
    BuffMap buffs_;
    BuffMap halos_;
    std::vector<TarvexUnit*> givers_;  // whose halos reach this unit
    /// The givers' halos that this unit has been offered, so that a copy which was refused or dispelled stays away.
    std::vector<Ref<TVXBuffBase>> offeredHalos_;
    std::vector<int> removeQueue_;
    Ref<TVXBuffBase> scoffBuff_;
    DamageEffectTimeCount hitReactionGuard_;
    std::vector<Ref<TVXListenerAdapter>> listeners_;
    int maxArmorLimit_ = kNotRead;
    int maxResistLimit_ = kNotRead;
};

/// The game's view of the attack. Throws when it has none.
TarvexAttackProperties& AttackPropertiesOf(const zone::AttackSource& source);

}  // namespace tarvex::battle
