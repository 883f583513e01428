// What scripts and scene rules see of a unit.

#include "core/reflection/describe.h"
#include "core/reflection/results.h"
#include "core/util/random.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/room_reports.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/unit_trigger_template.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/motions.h"
#include "zone/sim/states/state_skill.h"
#include "zone/sim/support/alias.h"
#include "zone/sim/unit/buff_state.h"
#include "zone/sim/unit/trigger_state.h"

namespace tarvex::zone {

namespace {

using T = InstanceUnit;
using UnitClass = Class<T, InstanceZoneObject>;

/// A setter that returns its argument.
template <auto Setter, class V>
V Echo(T& unit, V value) {
    (unit.*Setter)(value);
    // This is the argument, not what the unit now holds. SetCurrentHP ignores a dead unit, and
    // SetDirection one that cannot turn, yet the script still gets its own number back. The setter
    // is a template argument, so it must be a member without overloads, or its address would be
    // ambiguous.
    return value;
}

/// The same for a maximum, which takes the current value along.
template <auto Setter>
int EchoMax(T& unit, int max) {
    (unit.*Setter)(max, /*inProportion=*/true);
    // Passed explicitly, because a pointer to a member function carries no default arguments. As
    // in Echo, the script gets back what it passed in.
    return max;
}

/// Scripts call it on a unit, although all units share one log.
void WriteLog(T& /*unit*/, const std::string& text) {
    // Trace is static and has no unit parameter. This wrapper adds one, so that it can be called
    // like any other method of a unit. It is bound under two names, Trace and trace.
    T::Trace(text);
}

// The strings are what scripts look up, so a member can be renamed in C++ as long as its string
// stays. These groups are free functions and can therefore name only public members of the unit.
// Making one of the bound members private would stop this from building.
void DescribeIdentity(UnitClass& unit) {
    // Properties and ExtProp are two names for one getter. Name, Force and Level are given without
    // a setter, while Alias has one in ReplaceAlias. GameServerPlayerInfo is read as a property
    // and written through the method SetGameServerPlayerInfo. GetEnvironmentVarAs is a template
    // whose address needs a fixed type, so scripts get the version for Value.
    unit.Property("Info", &T::Info)
        .Property("Properties", &T::Properties)
        .Property("ExtProp", &T::Properties)
        .Property("FormulaZone", &T::Parent)
        .Property("Name", &T::Name)
        .Property("Alias", &T::Alias, &ReplaceAlias<T>)
        .Property("Force", &T::Force)
        .Property("Level", &T::Level)
        .Property("IsPlayer", &T::IsPlayer)
        .Property("IsNature", &T::IsNature)
        .Property("IsSkillControllableByServer", &T::IsSkillControllableByServer)
        .Property("GameServerPlayerInfo", &T::GameServerPlayerInfo)
        .Field("Statistic", &T::Statistic)
        .Field("AttackXDiff", &T::AttackXDiff)
        .Field("isLaunchedDeadSpell", &T::isLaunchedDeadSpell)
        .Method("SetGameServerPlayerInfo", &T::SetGameServerPlayerInfo)
        .Method("queueEvent", &T::queueEvent)
        .Method("doAction", &T::doAction)
        .Method("transport", &T::transport)
        .Method("removeFromParent", &T::removeFromParent)
        .Method("SetEnvironmentVar", &T::SetEnvironmentVar)
        .Method("GetCurrentUnitVars", &T::GetCurrentUnitVars)
        .Method("GetEnvironmentVarAs", &T::GetEnvironmentVarAs<Value>)
        .Method("Trace", &WriteLog);
}

// The setters bound here are the unit's own, so a script's change obeys the same rules as one from
// C++: HP and MP of a dead unit stay as they are, and a changed value is marked for the clients.
// Binding the bare field instead would lose both.
void DescribeNumbers(UnitClass& unit) {
    // MaxHP and MaxMP use lambdas as setters, since a property hands over one value and the member
    // takes two; the call inside fills in the default for inProportion. MoveSpeedSEC and
    // FastCastRate have no setter here and are changed through SetMoveSpeed and SetFastCastRate.
    // Overload picks one function by its parameter types where the name alone would be ambiguous,
    // as with AddHP and syncFields.
    unit.Property("CurrentHP", &T::CurrentHP, &T::SetCurrentHP)
        .Property("CurrentMP", &T::CurrentMP, &T::SetCurrentMP)
        .Property("CurrentSP", &T::CurrentSP, &T::SetCurrentSP)
        .Property("CurrentMoney", &T::CurrentMoney, &T::SetCurrentMoney)
        .Property("MaxHP", &T::MaxHP, [](T& self, int max) { self.SetMaxHP(max); })
        .Property("MaxMP", &T::MaxMP, [](T& self, int max) { self.SetMaxMP(max); })
        .Property("MoveSpeedSEC", &T::MoveSpeedSEC)
        .Property("FastCastRate", &T::FastCastRate)
        .Property("IsDead", &T::IsDead)
        .Property("IsActive", &T::IsActive)
        .Property("IsAttackable", &T::IsAttackable)
        .Property("IsVisible", &T::IsVisible)
        .Property("IsInvincible", &T::IsInvincible)
        .Property("IsNoneBlock", &T::IsNoneBlock)
        .Property("IsStun", &T::IsStun)
        .Method("AddHP", Overload<int>(&T::AddHP))
        .Method("AddHP", Overload<int, T*>(&T::AddHP))
        .Method("AddMP", &T::AddMP)
        .Method("AddSP", &T::AddSP)
        .Method("SetMaxHP", &T::SetMaxHP)
        .Method("SetMaxMP", &T::SetMaxMP)
        .Method("SetMoveSpeed", &T::SetMoveSpeed)
        .Method("AddMoveSpeedPct", &T::AddMoveSpeedPct)
        .Method("SetFastCastRate", &T::SetFastCastRate)
        .Method("syncFields", Overload<>(&T::syncFields))
        .Method("syncFields", Overload<std::uint16_t>(&T::syncFields))
        .Method("GenSyncFields", &T::GenSyncFields)
        .Method("SetNoneBlockTimeMS", &T::SetNoneBlockTimeMS)
        .Method("SetInvisibleTimeMS", &T::SetInvisibleTimeMS)
        .Method("SetInvincibleTimeMS", &T::SetInvincibleTimeMS)
        .Method("SetStunTimeMS", &T::SetStunTimeMS)
        .Method("ClearNoneBlock", &T::ClearNoneBlock)
        .Method("ClearInvisible", &T::ClearInvisible)
        .Method("ClearInvincible", &T::ClearInvincible)
        .Method("ClearStun", &T::ClearStun);
}

// IsStateDead is not the same question as IsDead among the numbers. A unit may have lost its HP
// while its dead state was refused or has not been entered yet, and NoticeDeath closes that gap.
// Scripts can either change the state or queue one, as the unit does itself: death calls
// changeState, and rebirth calls queueState.
void DescribeStateMachine(UnitClass& unit) {
    unit.Property("CurrentState", &T::CurrentState)
        .Property("NextState", &T::NextState)
        .Property("IsStateDead", &T::IsStateDead)
        .Property("CurrentActionStatus", &T::CurrentActionStatus)
        .Method("changeState", &T::changeState)
        .Method("queueState", &T::queueState)
        .Method("idle", &T::idle)
        .Method("resetAI", &T::resetAI)
        .Method("moveTo", &T::moveTo)
        .Method("followTo", &T::followTo)
        .Method("pickObject", &T::pickObject)
        .Method("StartFly", &T::StartFly)
        .Method("StartHitMove", &T::StartHitMove)
        .Method("SetActionStatus", &T::SetActionStatus)
        .Method("SendIdle", &T::SendIdle)
        .Method("SendMove", &T::SendMove)
        .Method("SendSkill", &T::SendSkill)
        .Method("SendDamage", &T::SendDamage)
        .Method("SendDead", &T::SendDead)
        .Method("SendStun", &T::SendStun)
        .Method("SendPick", &T::SendPick);
}

// InitSkills, ResetSkills and launchSkill have several C++ signatures under one name. Each is
// bound separately, and a further overload stays out of scripts' reach until it gets its own line
// here. The cooldown calls come in pairs, one for a single skill and one for all of them.
void DescribeSkills(UnitClass& unit) {
    unit.Property("DefaultSkill", &T::DefaultSkill)
        .Property("SkillStatus", &T::SkillStatus)
        .Property("IsNoneSkill", &T::IsNoneSkill)
        .Method("InitSkills", Overload<const Ref<LaunchSkill>&, const std::vector<Ref<LaunchSkill>>&>(&T::InitSkills))
        .Method("InitSkills",
                Overload<const Ref<SkillTemplate>&, const std::vector<Ref<SkillTemplate>>&>(&T::InitSkills))
        .Method("ResetSkills", Overload<>(&T::ResetSkills))
        .Method("ResetSkills", Overload<const std::vector<Ref<LaunchSkill>>&>(&T::ResetSkills))
        .Method("launchSkill", Overload<int, const LaunchSkillParam&>(&T::launchSkill))
        .Method("launchSkill", Overload<Ref<SkillState>, const LaunchSkillParam&>(&T::launchSkill))
        .Method("getSkill", &T::getSkill)
        .Method("getSkillState", &T::getSkillState)
        .Method("GetSkillEvent", &T::GetSkillEvent)
        .Method("GetCurrentSkillStatus", &T::GetCurrentSkillStatus)
        .Method("launchDefaultSkill", &T::launchDefaultSkill)
        .Method("tryLaunchSkill", &T::tryLaunchSkill)
        .Method("launchRandomSkill", &T::launchRandomSkill)
        .Method("launchRandomSkillForAll", &T::launchRandomSkillForAll)
        .Method("getRandomLaunchableExpectSkill", &T::getRandomLaunchableExpectSkill)
        .Method("getRandomLaunchableSkill", &T::getRandomLaunchableSkill)
        .Method("cancelCurrentSkillToTarget", &T::cancelCurrentSkillToTarget)
        .Method("IsTargetInSkillRange", &T::IsTargetInSkillRange)
        .Method("getSkillAttackableTargets", &T::getSkillAttackableTargets)
        .Method("getSkillAttackableFirstTarget",
                [](T& self, const SkillTemplate& skill, bool directionChange) {
                    // The C++ method reports through its second parameter whether the direction
                    // changes. A script has no variable to pass for that, so the lambda's own copy
                    // takes the answer.
                    const InstanceUnit* target = self.getSkillAttackableFirstTarget(skill, directionChange);
                    // Both values go back as separate results, the target first and the flag
                    // second. The flag is read after the call above, so it holds the answer and
                    // not what the script passed in. The false in Defaults stands in for that
                    // argument when a script leaves it out.
                    return Results{{target, directionChange}};
                })
        .Defaults(false)
        .Method("ClearSkillCD", &T::ClearSkillCD)
        .Method("ClearAllSkillCD", &T::ClearAllSkillCD)
        .Method("DecreaseSkillCD", &T::DecreaseSkillCD)
        .Method("DecreaseAllSkillCD", &T::DecreaseAllSkillCD)
        .Method("DecreaseSkillCD_Pct", &T::DecreaseSkillCD_Pct)
        .Method("DecreaseAllSkillCD_Pct", &T::DecreaseAllSkillCD_Pct);
}

// addBuff and AddBuff differ in their first letter and are separate members with different
// parameters, so the case of the name matters. The addBuff forms take a sender and the equip flag.
// Passing true for equip admits a buff without a life time, which is otherwise refused. StopBuff
// is not bound here; removeBuff reaches it by id and does nothing when no such buff is running.
void DescribeBuffsAndTriggers(UnitClass& unit) {
    unit.Property("IsBuffChangeSkills", &T::IsBuffChangeSkills)
        .Method("addBuff", Overload<int, T*, bool>(&T::addBuff))
        .Method("addBuff", Overload<Ref<BuffTemplate>, T*, bool>(&T::addBuff))
        .Method("addBuff", Overload<const LaunchBuff&, T*, bool>(&T::addBuff))
        .Method("AddBuff", Overload<int>(&T::AddBuff))
        .Method("AddBuff", Overload<int, T*>(&T::AddBuff))
        .Method("removeBuff", &T::removeBuff)
        .Method("removeBuffByCatgory", &T::removeBuffByCatgory)
        .Method("clearBuffs", &T::clearBuffs)
        .Method("GetBuffByID", &T::GetBuffByID)
        .Method("GetChangeSkillBuff", &T::GetChangeSkillBuff)
        .Method("GetCurrentBuffStatus", &T::GetCurrentBuffStatus)
        .Method("addTrigger", Overload<int>(&T::addTrigger))
        .Method("addTrigger", Overload<const Ref<UnitTriggerTemplate>&>(&T::addTrigger))
        .Method("addTriggers", &T::addTriggers)
        .Method("containsTrigger", &T::containsTrigger)
        .Method("findTrigger", &T::findTrigger)
        .Method("removeTrigger", &T::removeTrigger)
        .Method("clearTriggers", &T::clearTriggers);
}

// Several calls come in two forms, one addressing an inventory slot by its index and one going by
// the type of item. Mixing them up raises no error, since both are given plain numbers. The two
// forms of UseItem take either a template id or the template itself.
void DescribeItems(UnitClass& unit) {
    unit.Method("AddItemToInventory", Overload<int, int, int>(&T::AddItemToInventory))
        .Method("AddItemToInventory", Overload<const Ref<ItemTemplate>&, int, int>(&T::AddItemToInventory))
        .Method("AddItemToEmptyInventory", &T::AddItemToEmptyInventory)
        .Method("UseInventoryItem", &T::UseInventoryItem)
        .Method("UseInventoryItemByType", &T::UseInventoryItemByType)
        .Method("DropInventoryItemByIndex", &T::DropInventoryItemByIndex)
        .Method("DropInventoryItemByType", &T::DropInventoryItemByType)
        .Method("ClearInventoryItemByIndex", &T::ClearInventoryItemByIndex)
        .Method("ClearInventoryItemByType", &T::ClearInventoryItemByType)
        .Method("ContainsItemInInventory", &T::ContainsItemInInventory)
        .Method("GetItemCountInInventory", &T::GetItemCountInInventory)
        .Method("GetCurrentItemStatus", &T::GetCurrentItemStatus)
        .Method("UseItem", Overload<int, T*>(&T::UseItem))
        .Method("UseItem", Overload<Ref<ItemTemplate>, T*>(&T::UseItem))
        .Method("tryUseItem", &T::tryUseItem)
        .Method("beginUseItem", &T::beginUseItem)
        .Method("IsItemCoolDown", &T::IsItemCoolDown)
        .Method("tryGotItem", &T::tryGotItem);
}

// ReduceHP and doHitAttack are not interchangeable. ReduceHP takes the number as given, without
// the damage formula, the check for invincibility or the stagger, while doHitAttack goes through
// all three. The empty Value in Defaults belongs to kill, as rebirth takes no argument, and lets
// scripts call kill without one.
void DescribeHits(UnitClass& unit) {
    unit.Property("CanWhiplashDeadBody", &T::CanWhiplashDeadBody)
        .Property("DeadCount", &T::DeadCount)
        .Property("LastDeadTimeMS", &T::LastDeadTimeMS)
        .Method("doHitAttack", &T::doHitAttack)
        .Method("ReduceHP", &T::ReduceHP)
        .Method("AddHP_Pct", &T::AddHP_Pct)
        .Method("kill", &T::kill)
        .Defaults(Value())
        .Method("rebirth", &T::rebirth);
}

// Bound as fields, so a script gets the event object itself and can subscribe to it. The same
// sixteen events are cleared in Dispose. A new one belongs in both lists, or its subscribers
// outlive the unit's disposal.
void DescribeEvents(UnitClass& unit) {
    unit.Field("OnAdded", &T::OnAdded)
        .Field("OnRemoved", &T::OnRemoved)
        .Field("OnUpdate", &T::OnUpdate)
        .Field("OnActivated", &T::OnActivated)
        .Field("OnDead", &T::OnDead)
        .Field("OnDamage", &T::OnDamage)
        .Field("OnAttack", &T::OnAttack)
        .Field("OnRebirth", &T::OnRebirth)
        .Field("OnGotInstanceItem", &T::OnGotInstanceItem)
        .Field("OnGotInventoryItem", &T::OnGotInventoryItem)
        .Field("OnLostInventoryItem", &T::OnLostInventoryItem)
        .Field("OnUseItem", &T::OnUseItem)
        .Field("OnGotBuff", &T::OnGotBuff)
        .Field("OnStateChanged", &T::OnStateChanged)
        .Field("OnSkillChanged", &T::OnSkillChanged)
        .Field("OnHandleAction", &T::OnHandleAction);
}

/// The lower-case forms that battle scripts are written in.
void DescribeShortForms(UnitClass& unit) {
    // Getters are methods here and not properties, so a script writes a call for each of them.
    // Most entries lead to the same members as the long names, but some differ. The setters
    // through Echo and EchoMax return their argument, and set_max_hp scales the current HP along.
    // add_hp takes no sender. clear_buff spares passive buffs and those from equipment. use_item
    // goes through a lambda so that the compiler fills in the remaining default argument.
    unit.Method("get_name", &T::Name)
        .Method("get_force", &T::Force)
        .Method("get_level", &T::Level)
        .Method("get_info", &T::Info)
        .Method("get_id", &T::ID)
        .Method("get_x", &T::X)
        .Method("get_y", &T::Y)
        .Method("get_unit_tag", &T::UnitTag)
        .Method("get_direction", &T::Direction)
        .Method("get_random", &T::RandomN)
        .Method("is_dead", &T::IsDead)
        .Method("is_enable", &T::Enable)
        .Method("is_paused", &T::IsPaused)
        .Method("is_none_block", &T::IsNoneBlock)
        .Method("is_none_skill", &T::IsNoneSkill)
        .Method("get_max_hp", &T::MaxHP)
        .Method("get_max_mp", &T::MaxMP)
        .Method("get_current_hp", &T::CurrentHP)
        .Method("get_current_mp", &T::CurrentMP)
        .Method("get_current_sp", &T::CurrentSP)
        .Method("set_direction", &Echo<&T::SetDirection, float>)
        .Method("set_unit_tag", &Echo<&T::SetUnitTag, std::string>)
        .Method("set_max_hp", &EchoMax<&T::SetMaxHP>)
        .Method("set_max_mp", &EchoMax<&T::SetMaxMP>)
        .Method("set_current_hp", &Echo<&T::SetCurrentHP, int>)
        .Method("set_current_mp", &Echo<&T::SetCurrentMP, int>)
        .Method("set_current_sp", &Echo<&T::SetCurrentSP, int>)
        .Method("add_hp", Overload<int>(&T::AddHP))
        .Method("add_buff", Overload<int>(&T::AddBuff))
        .Method("add_trigger", Overload<int>(&T::addTrigger))
        .Method("set_none_block", &T::SetNoneBlockTimeMS)
        .Method("add_mp", &T::AddMP)
        .Method("add_sp", &T::AddSP)
        .Method("add_speed_pct", &T::AddMoveSpeedPct)
        .Method("clear_buff", &T::clearBuffs)
        .Method("pause", &T::Pause)
        .Method("use_item", [](T& self, int itemTemplateID) { self.UseItem(itemTemplateID); })
        .Method("trace", &WriteLog);
}

}  // namespace

// The groups add to one description, passed by reference, and are kept apart merely for reading. A
// new group needs the same signature as the others, a single UnitClass reference and no result,
// and has to be named in this list to take effect.
void InstanceUnit::Describe() {
    // The name under which the class is described. It is independent of the C++ namespace, so
    // moving the class does not change it.
    UnitClass unit("VizireVA.Zone.Instance.InstanceUnit");
    for (const auto describe :
         {DescribeIdentity, DescribeNumbers, DescribeStateMachine, DescribeSkills, DescribeBuffsAndTriggers,
          DescribeItems, DescribeHits, DescribeEvents, DescribeShortForms}) {
        describe(unit);
    }
}

}  // namespace tarvex::zone
