#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/sn_data.h"

namespace tarvex::zone {
class AttackSource;
}

namespace tarvex::battle {

class TarvexUnit;
class TarvexVirtualUnit;

/// The rate that means 100 %.
inline constexpr int kFullRate = 10000;

/// How far a unit has learnt one skill.
class SkillLevelData : public zone::ISNData {
public:
    int skillID = 0;
    int skillLv = 0;
    int skillOpenLv = 0;  ///< Not in the binary form.

    /// Unlike other clones, it has a serial number of its own.
    Ref<SkillLevelData> Clone() const;
    /// The open level does not count.
    bool Equals(const SkillLevelData* other) const;

    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

/// The battle attributes of a hero, monster or summon. A line-up fills them before the battle; during it, buffs change
/// the copy that the unit's `TarvexVirtualUnit` keeps. Names ending in Rate or Poro are in units of 1/10000.
class TarvexUnitProperties : public zone::IUnitProperties {
public:
    int HP = 300;   ///< At the start.
    int HPMax = 0;  ///< Below 1, it is taken from `HP`.
    int HPRecover = 0;
    int PhysicsAttack = 100;
    int PhysicsDefense = 10;
    int MagicAttack = 80;
    int MagicDefence = 8;
    int CriticalStrike = 200;
    int CriticalStrikeRate = 0;
    int CriticalStrikeDefense = 0;
    int CriticalStrikeDefenseRate = 0;
    int RecoverHPStage = 100;  ///< For each stage won.
    int HitRate = kFullRate;
    int DodgeRate = 0;
    int AttackSpeedRate = 0;
    int ReducePhysicsDefense = 0;
    int ReduceMagicDefense = 0;
    int MP = 0;  ///< Rage at the start.
    int RecoverMPStage = 100;
    int MPMax = 1000;
    int MPMaxReduceRate = 0;
    int MPExtra = 0;
    int KillRewardMP = 0;
    int CricalStrikeDamageRate = 15000;
    int CricalStrikeDamageAddRate = 0;
    int CricalStrikeDamageReduceRate = 0;
    int SkillCDSpeedRate = 0;
    int CureAllAddRate = 0;
    int MoveSpeedRate = kFullRate;
    int AbsorbHP = 0;
    int StealMP = 0;
    std::string ImmuneState;
    int ReboundPhyAtt = 0;
    int AbsorbPhyAtt = 0;
    int AbsorbMagAtt = 0;
    int AddAllSkillLv = 0;
    std::string LaunchSkillQueue;    ///< Skill ids between commas: the order of launching.
    std::string LaunchSkillActive;   ///< Likewise: the skills that may be used at all.
    int LaunchSkillInterval = 2000;  ///< Milliseconds between launches.
    int LaunchSkillIntervalRate = 0;
    std::vector<Ref<SkillLevelData>> SkillInfo;
    int hurtPoro = kFullRate;
    int defPoro = 0;
    int magicHurtPoro = kFullRate;
    int magicDefPoro = 0;
    int curePoro = kFullRate;
    int healPoro = kFullRate;
    int combatValue = 0;
    int rebirthTimeMS = 0;
    int rebirthTimes = 0;
    int dmgPoro = 0;  ///< Extra damage taken, in percent. Not in the binary form.
    std::int16_t ChangeBuffLifetime = kFullRate;
    std::int16_t DeadAwardMP = kFullRate;
    bool IsLaunchSkillAwardMP = true;
    std::int16_t ExtraAddDamage = 0;
    bool IsFemale = false;
    int InvincibleAttackDamage = 0;
    bool IsElement = false;  ///< It fights with element orbs.
    std::int16_t ExtraReduceDamage = 0;
    std::string MakeAvatarSkillQueue;  ///< The order of launching while it is transformed.

    // None of the rest is in the binary form.
    bool mustCritNextAction = false;
    int needRemoveMustCritNextAction = 0;
    bool deadTriggerDmg = false;
    /// A battle mode's special order for the unit, and its arguments. Clones do not get them.
    float ExtraData1 = 0;
    float ExtraData2 = 0;
    float ExtraData3 = 0;
    /// The battle state of the unit that has this record, from `OnInit` until its zone dies.
    Ref<TarvexVirtualUnit> Virtual;
    Weak<TarvexUnit> Summoner;

    /// A reinforcement that comes in behind the other side.
    bool IsLurking() const;
    /// Rage that the unit gains in its first tick, if any.
    float OpeningRage() const;

    /// Indexes `SkillInfo`; call it once that is filled. Throws for a skill that is indexed already.
    void InitUnitPropertiesData();
    void SetSkillLv(int skillID, int lv) { skillLevels_.Add(skillID, lv); }
    // These give 0 for an unknown skill.
    int GetUnitSkillLv(int skillID) const { return skillLevels_.Get(skillID); }
    int GetSkillLv(const zone::AttackSource& source) const;
    int GetSkillOpenLv(int skillID) const { return skillOpenLevels_.Get(skillID); }
    int GetSkillOpenLv(const zone::AttackSource& source) const;

    /// Shares the elements of `SkillInfo`, and knows no open levels.
    Ref<TarvexUnitProperties> Copy() const;
    Ref<zone::IUnitProperties> Clone() const override { return Copy(); }
    void OnInit(zone::InstanceUnit& owner) override;
    std::string ToString() const override { return "Tarvex 单位扩展属性"; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();

private:
    HashMap<int, int> skillLevels_;
    HashMap<int, int> skillOpenLevels_;
};

}  // namespace tarvex::battle
