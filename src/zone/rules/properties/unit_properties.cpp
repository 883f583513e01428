/*
 * Keeps a unit's battle attributes: how they are stored, copied, looked up and shown to scripts.
 * Skill levels arrive in `SkillInfo`; `InitUnitPropertiesData` turns that list into two hash maps,
 * and the level getters read the maps alone, so they give 0 until it has run or `SetSkillLv` has
 * added a level. `OnInit` then builds the unit's battle state from the record. `Copy` leaves out
 * what belongs to one unit in one battle.
 */
#include "zone/rules/properties/unit_properties.h"

#include "core/io/external_fields.h"
#include "zone/model/messages/describe_fields.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/model/templates/copying.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"

namespace tarvex::battle {
namespace {

// The orders that `ExtraData1` can hold.
constexpr float kOrderLurk = 2;
// An order is compared with `==` although it is a float, which works because small whole numbers
// are exact. A unit has one order at a time, and the order decides what `ExtraData2` means: a flag
// for lurking, an amount for rage.
constexpr float kOrderOpeningRage = 3;

// Gives null for a source without an attack, an attack without properties, or properties of
// another class. Unlike `PropertiesOf` it does not throw, so the level getters can answer 0 in
// these cases.
const TarvexAttackProperties* FindAttackProperties(const zone::AttackSource& source) {
    return source.Attack ? dynamic_cast<const TarvexAttackProperties*>(source.Attack->Properties.get()) : nullptr;
}

}  // namespace

// Copies field by field, because assigning the whole object would also carry over the serial
// number. A new field has to be added here by hand.
Ref<SkillLevelData> SkillLevelData::Clone() const {
    auto copy = MakeRef<SkillLevelData>();
    copy->skillID = skillID;
    copy->skillLv = skillLv;
    copy->skillOpenLv = skillOpenLv;
    return copy;
}

// Null equals nothing. Two entries for skill 7 at level 3 are equal even if their open levels are
// 1 and 5.
bool SkillLevelData::Equals(const SkillLevelData* other) const {
    return other && other->skillID == skillID && other->skillLv == skillLv;
}

TARVEX_EXTERNAL_FIELDS_AFTER(SkillLevelData, ISNData, skillID, skillLv)

bool TarvexUnitProperties::IsLurking() const {
    return ExtraData1 == kOrderLurk && ExtraData2 != 0;
}

float TarvexUnitProperties::OpeningRage() const {
    // With `ExtraData1` 3 and `ExtraData2` 500 the result is 500; with `ExtraData1` 2 it is 0,
    // whatever `ExtraData2` holds.
    return ExtraData1 == kOrderOpeningRage ? ExtraData2 : 0;
}

// A skill listed twice throws at its second entry, and the skills before it stay indexed.
// `SetSkillLv` adds to the same map, so a level set beforehand for a listed skill makes this throw
// too.
void TarvexUnitProperties::InitUnitPropertiesData() {
    for (const auto& skill : SkillInfo) {
        skillLevels_.Add(skill->skillID, skill->skillLv);
        skillOpenLevels_.Add(skill->skillID, skill->skillOpenLv);
    }
}

int TarvexUnitProperties::GetSkillLv(const zone::AttackSource& source) const {
    const auto* attack = FindAttackProperties(source);
    return attack ? GetUnitSkillLv(attack->fromSkillID) : 0;
}

// The overload that takes an id does the lookup. `Describe` gives both to scripts under one name
// and needs `Overload` there, since the bare member name would be ambiguous.
int TarvexUnitProperties::GetSkillOpenLv(const zone::AttackSource& source) const {
    const auto* attack = FindAttackProperties(source);
    return attack ? GetSkillOpenLv(attack->fromSkillID) : 0;
}

// If `Virtual` were kept, two records would share one battle state; the copy gets its own from
// `OnInit`. `skillLevels_` and `Summoner` are not reset here, unlike the open levels.
Ref<TarvexUnitProperties> TarvexUnitProperties::Copy() const {
    auto copy = zone::CopyOf(*this);
    copy->skillOpenLevels_.Clear();
    copy->ExtraData1 = copy->ExtraData2 = copy->ExtraData3 = 0;
    copy->Virtual = nullptr;
    return copy;
}

// `owner.Info()` is dereferenced, so the owner must have its info by now. A script that calls
// `OnInit` does not get here: `Describe` binds that name to `TarvexVirtualUnit::CreateForScript`.
void TarvexUnitProperties::OnInit(zone::InstanceUnit& owner) {
    Virtual = MakeRef<TarvexVirtualUnit>(owner, *owner.Info(), *this);
}

// RecoverMPStage comes earlier here than among the fields: stored files depend on it.
TARVEX_EXTERNAL_FIELDS(TarvexUnitProperties, HP, HPMax, HPRecover, PhysicsAttack, PhysicsDefense, MagicAttack,
                       MagicDefence, CriticalStrike, CriticalStrikeRate, CriticalStrikeDefense,
                       CriticalStrikeDefenseRate, RecoverHPStage, RecoverMPStage, HitRate, DodgeRate, AttackSpeedRate,
                       ReducePhysicsDefense, ReduceMagicDefense, MP, MPMax, MPMaxReduceRate, MPExtra, KillRewardMP,
                       CricalStrikeDamageRate, CricalStrikeDamageAddRate, CricalStrikeDamageReduceRate,
                       SkillCDSpeedRate, CureAllAddRate, MoveSpeedRate, AbsorbHP, StealMP, ImmuneState, ReboundPhyAtt,
                       AbsorbPhyAtt, AbsorbMagAtt, AddAllSkillLv, LaunchSkillQueue, LaunchSkillActive,
                       LaunchSkillInterval, LaunchSkillIntervalRate, SkillInfo, hurtPoro, defPoro, magicHurtPoro,
                       magicDefPoro, curePoro, healPoro, combatValue, rebirthTimeMS, rebirthTimes, ChangeBuffLifetime,
                       DeadAwardMP, IsLaunchSkillAwardMP, ExtraAddDamage, IsFemale, InvincibleAttackDamage, IsElement,
                       ExtraReduceDamage, MakeAvatarSkillQueue)

void TarvexUnitProperties::Describe() {
    TARVEX_DESCRIBE_MESSAGE("TarvexCommon.Plugin", 0xB0007, SkillLevelData, zone::ISNData, skillID, skillLv,
                            skillOpenLv)
        .Method("Clone", &SkillLevelData::Clone)
        .Method("Equals", &SkillLevelData::Equals);

    using T = TarvexUnitProperties;
    // Described step by step instead of through the message macro, so the number is set
    // separately.
    Class<T, zone::IUnitProperties> type("TarvexCommon.Plugin.TarvexUnitProperties");
    type.TypeId(0xB0001);
    TARVEX_WITH_FIELDS(type, T, HP, HPMax, HPRecover, PhysicsAttack, PhysicsDefense, MagicAttack, MagicDefence,
                       CriticalStrike, CriticalStrikeRate, CriticalStrikeDefense, CriticalStrikeDefenseRate,
                       RecoverHPStage, HitRate, DodgeRate, AttackSpeedRate, ReducePhysicsDefense, ReduceMagicDefense);
    TARVEX_WITH_FIELDS(type, T, MP, RecoverMPStage, MPMax, MPMaxReduceRate, MPExtra, KillRewardMP,
                       CricalStrikeDamageRate, CricalStrikeDamageAddRate, CricalStrikeDamageReduceRate,
                       SkillCDSpeedRate, CureAllAddRate, MoveSpeedRate, AbsorbHP, StealMP, ImmuneState, ReboundPhyAtt,
                       AbsorbPhyAtt, AbsorbMagAtt);
    // `dmgPoro` is described but is not in the binary list, so a record read from binary data
    // keeps its default of 0.
    TARVEX_WITH_FIELDS(type, T, AddAllSkillLv, LaunchSkillQueue, LaunchSkillActive, LaunchSkillInterval,
                       LaunchSkillIntervalRate, SkillInfo, hurtPoro, defPoro, magicHurtPoro, magicDefPoro, curePoro,
                       healPoro, combatValue, rebirthTimeMS, rebirthTimes, dmgPoro);
    // The fields from `mustCritNextAction` on are not in the binary list either. A fresh record
    // read from it therefore has no order: `IsLurking` is false and `OpeningRage` is 0.
    TARVEX_WITH_FIELDS(type, T, ChangeBuffLifetime, DeadAwardMP, IsLaunchSkillAwardMP, ExtraAddDamage, IsFemale,
                       InvincibleAttackDamage, IsElement, ExtraReduceDamage, MakeAvatarSkillQueue, mustCritNextAction,
                       needRemoveMustCritNextAction, deadTriggerDmg, ExtraData1, ExtraData2, ExtraData3);
    // Properties, so that the XML form leaves them out.
    type.Property("Virtual", [](T& self) { return self.Virtual; })
        .Property(
            "Summoner", [](T& self) { return self.Summoner.Lock(); },
            [](T& self, TarvexUnit* summoner) { self.Summoner = WeakTo(summoner); })
        .Method(
            "OnInit",
            [](T& self, zone::InstanceUnit& owner) { TarvexVirtualUnit::CreateForScript(owner, *owner.Info(), self); })
        .Method("InitUnitPropertiesData", &T::InitUnitPropertiesData)
        .Method("GetUnitSkillLv", &T::GetUnitSkillLv)
        .Method("GetSkillLv", &T::GetSkillLv)
        .Method("SetSkillLv", &T::SetSkillLv)
        .Method("GetSkillOpenLv", Overload<int>(&T::GetSkillOpenLv))
        .Method("GetSkillOpenLv", Overload<const zone::AttackSource&>(&T::GetSkillOpenLv));
}

}  // namespace tarvex::battle
