// What scripts reach of the battle state.

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/reflection/results.h"
#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/battle_script.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/unit/buff_state.h"
#include "zone/sim/unit/trigger_state.h"

namespace tarvex::battle {
namespace {

using T = TarvexVirtualUnit;

/// The damage at index 0, the status at 1.
Array<Value> CalBuffEffectForScript(T& self, T& attacker, zone::AttackSource& source, int finalDamage) {
    // Not a mere calculation: it runs the buffs' scripts, lets shields absorb, settles the removal
    // queue and may clear the source's OutIsDamage. If a shield leaves nothing of 40, the script
    // gets 0 and eABSORB. Scripts rely on the order of the two values.
    const MitigatedDamage hit = self.CalBuffEffect(attacker, source, finalDamage);
    return {Value(hit.damage), ToValue(hit.status)};
}

// summonUnit and name come in by value, so these are the wrapper's own variables. What
// TrySummonUnit leaves in them goes back to the script as extra results, since the caller's own
// variables are out of reach.
Results TrySummonUnitForScript(T& self, zone::InstanceUnit& owner, const zone::SummonUnit& summon,
                               Ref<zone::UnitInfo> summonUnit, std::string name) {
    // Kept as a statement of its own, so that the call is over before summonUnit and name are read
    // for the results.
    const bool allowed = self.TrySummonUnit(owner, summon, summonUnit, name);
    // Scripts receive the verdict first, then the unit info, then the name; a change of order
    // would break their unpacking.
    return {{allowed, summonUnit, name}};
}

// The unit is unused and is there because the function is registered as a method of the class. The
// text is filled in by BattleScript::Format before it reaches the logger, which gets one finished
// string.
void FormatLog(T&, const std::string& txt, Arguments args) {
    TVXLogger::GetInstance().Log(BattleScript::Format(txt, args));
}

}  // namespace

// Ties the C++ members to the names by which scripts look them up. A member may be renamed in C++
// freely, but its string must stay as scripts spell it. The has... fields are the cache filled by
// UpdateUnitBattleStatus, so they can lag behind buffs_, whereas the Has... methods search it
// afresh. HasSCOFFBuff also renews the stored scoff buff as it answers.
void TarvexVirtualUnit::Describe() {
    using enum UnitBattleStatus;
    // The plus sign is the .NET notation for a nested type. The list is kept by hand: an
    // enumerator added in C++ has no name for scripts until it is added here. CalBuffEffect hands
    // one of these values to scripts as its second result.
    Enum<UnitBattleStatus>("TarvexCommon.Plugin.TarvexVirtualUnit+UnitBattleStatus", {{"eHitAble", eHitAble},
                                                                                      {"eMiss", eMiss},
                                                                                      {"eImmunity", eImmunity},
                                                                                      {"eNone", eNone},
                                                                                      {"eDodge", eDodge},
                                                                                      {"eLOCKHP", eLOCKHP},
                                                                                      {"eABSORB", eABSORB},
                                                                                      {"eTrans", eTrans}});
    // Reading an IsImmunity... property runs ShowImmunity, so a script that merely asks can make
    // the tip appear. OnHaloBuffEnd is registered twice under one name and told apart by its
    // argument: a buff takes that one halo's copies off all fighters, a unit takes this giver off
    // that unit's list. Three methods go through the wrappers above, as they return several values
    // or take a variable list of arguments. OnBuffUpdate accepts the call and does nothing.
    Class<T>("TarvexCommon.Plugin.TarvexVirtualUnit")
        .Mark(UnsafeWhenGone{})
        .Factory(&T::CreateForScript)
        .Constant("NORMAL_ATTACK_MP", T::NORMAL_ATTACK_MP)
        .Constant("NORMAL_HIT_MP", T::NORMAL_HIT_MP)
        .Constant("KILL_REWARD_MP", T::KILL_REWARD_MP)
        .Constant("HIT_COEFFICIENT_1", T::HIT_COEFFICIENT_1)
        .Constant("HIT_COEFFICIENT_2", T::HIT_COEFFICIENT_2)
        .Constant("PERPER", T::PERPER)
        .Constant("PHY_DAMAGE", T::PHY_DAMAGE)
        .Constant("MAGIC_DAMAGE", T::MAGIC_DAMAGE)
        // Only scripts use these.
        .Constant("PHY_DEFENCE_CONST1", 30)
        .Constant("PHY_DEFENCE_CONST2", 80)
        .Constant("MAG_DEFENCE_CONST1", 30)
        .Constant("MAG_DEFENCE_CONST2", 80)
        .Constant("CRIT_CONST1", 11.0f)
        .Constant("CRIT_CONST2", 5.0f)
        .Constant("CRIT_CONST3", 10.0f)
        .Constant("CRIT_CONST4", 200.0f)
        .Constant("ARMOR_EF", "护甲效果 = {0}")
        .Field("mInfo", &T::mInfo)
        .Field("mUnit", &T::mUnit)
        .Field("mProp", &T::mProp)
        .Field("mMirrorProp", &T::mMirrorProp)
        .Field("hasStunBuff", &T::hasStunBuff)
        .Field("hasNOMOVEBuff", &T::hasNOMOVEBuff)
        .Field("hasNOPOWERBuff", &T::hasNOPOWERBuff)
        .Field("hasNOCONTROLBuff", &T::hasNOCONTROLBuff)
        .Field("hasSCOFFBuff", &T::hasSCOFFBuff)
        .Field("hasSilenceBuff", &T::hasSilenceBuff)
        .Field("hasInvincibleBuff", &T::hasInvincibleBuff)
        .Field("hasFearBuff", &T::hasFearBuff)
        .Field("IsLockHP", &T::IsLockHP)
        .Property("TVXScene", &T::TVXScene)
        .Property("IsImmunityInvincible", &T::IsImmunityInvincible)
        .Property("IsImmunityDamage", &T::IsImmunityDamage)
        .Property("IsImmunityPhysicDamage", &T::IsImmunityPhysicDamage)
        .Property("IsImmunityMagicDamage", &T::IsImmunityMagicDamage)
        .Property("MaxArmorLimit", &T::MaxArmorLimit)
        .Property("MaxResistLimit", &T::MaxResistLimit)
        .Method("TryLaunchSkill", &T::TryLaunchSkill)
        .Method("TryAddBuff", &T::TryAddBuff)
        .Method("OnUnitDead", &T::OnUnitDead)
        .Method("OnHit", &T::OnHit)
        .Method("OnTriggerStart", &T::OnTriggerStart)
        .Method("CalHPLockEffect", &T::CalHPLockEffect)
        .Method("ChangeMoveSpeedRate", &T::ChangeMoveSpeedRate)
        .Method("ChangeLaunchSkillInterval", &T::ChangeLaunchSkillInterval)
        .Method("UpdateLaunchSkillInterval", &T::UpdateLaunchSkillInterval)
        .Method("SetRebirthTimes", &T::SetRebirthTimes)
        .Method("IsRealDead", &T::IsRealDead)
        .Method("Update", &T::Update)
        .Method("AddSceneListener", &T::AddSceneListener)
        .Method("RemoveSceneListener", &T::RemoveSceneListener)
        .Method("ClearSceneListener", &T::ClearSceneListener)
        .Method("SetMustCritNextAction", &T::SetMustCritNextAction)
        .Method("GetPhyDamage", &T::GetPhyDamage)
        .Method("GetMagicDamage", &T::GetMagicDamage)
        .Method("GetRecValue", &T::GetRecValue)
        .Method("OnBuffBegin", &T::OnBuffBegin)
        .Method("OnBuffEnd", &T::OnBuffEnd)
        .Method("IsContainBuff", &T::IsContainBuff)
        .Method("AddToBuffRemoveList", &T::AddToBuffRemoveList)
        .Method("SettleBuffRemoveList", &T::SettleBuffRemoveList)
        .Method("RemoveTargetBuff", &T::RemoveTargetBuff)
        .Method("RemoveBuff", &T::RemoveBuff)
        .Method("CanAddBuff", &T::CanAddBuff)
        .Method("UpdateUnitBattleStatus", &T::UpdateUnitBattleStatus)
        .Method("HasStunStatus", &T::HasStunStatus)
        .Method("HasFrozenBuff", &T::HasFrozenBuff)
        .Method("HasNOPOWERBuff", &T::HasNOPOWERBuff)
        .Method("HasNOMOVEBuff", &T::HasNOMOVEBuff)
        .Method("HasNOCONTROLBuff", &T::HasNOCONTROLBuff)
        .Method("HasSCOFFBuff", &T::HasSCOFFBuff)
        .Method("HasSilenceBuff", &T::HasSilenceBuff)
        .Method("HasInvincibleBuff", &T::HasInvincibleBuff)
        .Method("HasFearBuff", &T::HasFearBuff)
        .Method("HasVertigoBuff", &T::HasVertigoBuff)
        .Method("RemoveFearBuff", &T::RemoveFearBuff)
        .Method("GetScoffBuff", &T::GetScoffBuff)
        .Method("GetMarkBuff", &T::GetMarkBuff)
        .Method("OnHaloBuffBegin", &T::OnHaloBuffBegin)
        .Method("FreshHaloBuff", &T::FreshHaloBuff)
        .Method("RemoveHaloBuff", &T::RemoveHaloBuff)
        .Method("PurgeAllDebuff", &T::PurgeAllDebuff)
        .Method("OnHaloBuffEnd", Overload<TVXBuffBase&>(&T::OnHaloBuffEnd))
        .Method("OnHaloBuffEnd", Overload<TarvexUnit&>(&T::OnHaloBuffEnd))
        .Method("OnBuffUpdate", [](T&, zone::BuffState*, int) {})  // Buffs act through their hits alone.
        .Method("CalBuffEffect", &CalBuffEffectForScript)
        .Method("TrySummonUnit", &TrySummonUnitForScript)
        .Method("FormatLog", &FormatLog);
}

}  // namespace tarvex::battle
