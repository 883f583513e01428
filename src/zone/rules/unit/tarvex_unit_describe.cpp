// What scripts see of a unit.

#include "core/reflection/lifetimes.h"
#include "core/reflection/results.h"
#include "zone/model/messages/describe_fields.h"
#include "zone/model/template_manager.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/tvx_lua_skill_data.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/buff_data.h"
#include "zone/rules/unit/stage_states.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/states/state_skill.h"
#include "zone/sim/support/script_timer.h"

namespace tarvex::battle {

using namespace zone;

namespace {

using T = TarvexUnit;
using UnitClass = Class<T, InstanceUnit>;

/// The script's errors must not end the tick in which it is called back.
Ref<TimeTaskMS> DelayScriptCall(T& unit, int delayMS, ScriptTickHandler handler) {
    // Without a handler no timer is started, and the script gets null instead of a task.
    if (!handler) return nullptr;
    // The handler is moved into the closure, which outlives this call. Only Exception and what
    // derives from it is caught and logged; anything else passes on to the timer.
    const auto call = [handler = std::move(handler)](const Ref<TimeTaskMS>& task) {
        try {
            handler(task);
        } catch (const Exception& error) {
            TVXLogger::GetInstance().LogError(error.what());
        }
    };
    // AddScriptTimer turns the guarded call into a tick handler and hands it to the lambda, which
    // schedules it on this unit with the script's delay.
    return AddScriptTimer(call, [&](TickHandler tick) { return unit.AddTimeDelayMS(delayMS, std::move(tick)); });
}

/// A unit only points to its battle state, without which it can do nothing, and another unit's may die first.
void SetOwnVirtual(T& unit, TarvexVirtualUnit& state) {
    // The state must already name this unit when it is handed over, so one that belongs to no unit
    // is refused as well.
    if (state.mUnit != &unit) throw ArgumentException("A unit cannot take another unit's battle state");
    unit.SetVirtual(&state);
}

// Scripts reach members by the quoted names, so a C++ rename must leave the strings alone, odd
// spellings such as getOneAliace included. Two names lead to wrappers instead of the unit's own
// methods: SetVirtual checks whose state it is given, and AddTimeDelayMS guards the callback. C++
// callers of those methods bypass both wrappers. The enemy and alliance lists pass through Live,
// so scripts receive what Live makes of them and not the lists themselves.
void DescribeLife(UnitClass& unit) {
    unit.Constant("DIRECTION_L2R", T::DIRECTION_L2R)
        .Constant("DIRECTION_R2L", T::DIRECTION_R2L)
        .Constant("Y_DIFF", T::Y_DIFF)
        .StaticMethod("UseAutoGuard", &T::UseAutoGuard)
        .Field("tarvexProp", &T::tarvexProp)
        .Field("mHateSystem", &T::mHateSystem)
        .Field("isSummon", &T::isSummon)
        .Field("isElement", &T::isElement)
        .Field("isAwaken", &T::isAwaken)
        .Field("CustomBodyScale", &T::CustomBodyScale)
        .Field("OnRescueEnter", &T::OnRescueEnter)
        .Property("TVXScene", &T::TVXScene)
        .Property("DesName", &T::DesName)
        .Property("IsCanRebirth", &T::IsCanRebirth)
        .Property("CanAddElementItem", &T::CanAddElementItem)
        .Method("SetVirtual", &SetOwnVirtual)
        .Method("GetVirtual", &T::GetVirtual)
        .Method("SetMustCritNextAction", &T::SetMustCritNextAction)
        .Method("GetUnitCurrentState", &T::GetUnitCurrentState)
        .Method("moveImpactInner", &T::moveImpactInner)
        .Method("isHitAble", &T::isHitAble)
        .Method("UnitEnterView", &T::UnitEnterView)
        .Method("UnitLeaveView", &T::UnitLeaveView)
        .Method("PushInWaitList", &T::PushInWaitList)
        .Method("UpdateWaitList", &T::UpdateWaitList)
        .Method("isInside", &T::isInside)
        .Method("isOutside", &T::isOutside)
        .Method("HasEnterScene", &T::HasEnterScene)
        .Method("UpdateHateSystemTarget", &T::UpdateHateSystemTarget)
        .Method("getOneAliace", &T::getOneAliace)
        .Method("GetTargetDirection", &T::GetTargetDirection)
        .Method("GetForceDirection", &T::GetForceDirection)
        .Method("GetForceBackDirection", &T::GetForceBackDirection)
        .Method("AddElementItem", &T::AddElementItem)
        .Method("GetEnemyList", [](T& self) { return Live(self.GetEnemyList()); })
        .Method("GetAllianceList", [](T& self) { return Live(self.GetAllianceList()); })
        .Method("AddTimeDelayMS", &DelayScriptCall);
}

void DescribeRecords(UnitClass& unit) {
    // LastMaskProperty is handed over as its plain mask value and has no setter, so scripts can
    // read it but not assign it. The methods below are bound as they are: calling one sends or
    // queues its record without making the change it reports.
    unit.Property("LastMaskProperty", [](T& self) { return self.LastMaskProperty.Mask(); })
        .Method("SendSummon", &T::SendSummon)
        .Method("SendRebirth", &T::SendRebirth)
        .Method("SendStatisticEvent", &T::SendStatisticEvent)
        .Method("SendModifyHPEvent", &T::SendModifyHPEvent)
        .Method("SendModifyMPEvent", &T::SendModifyMPEvent)
        .Method("SendFlyWordTips", &T::SendFlyWordTips)
        .Method("SendIntoNextEvent", &T::SendIntoNextEvent)
        .Method("SendSkillSpeed", &T::SendSkillSpeed)
        .Method("SendValidateAbsorbHPEvent", &T::SendValidateAbsorbHPEvent)
        .Method("SendValidateReflectHPEvent", &T::SendValidateReflectHPEvent)
        .Method("SendValidateLockHPEvent", &T::SendValidateLockHPEvent)
        .Method("SendValidateHitHPEvent", &T::SendValidateHitHPEvent)
        .Method("SendValidateMirrorPropEvent", &T::SendValidateMirrorPropEvent)
        .Method("SendValidateUniqueHPChangeEvent", &T::SendValidateUniqueHPChangeEvent)
        .Method("SendValidateUniqueMPChangeEvent", &T::SendValidateUniqueMPChangeEvent)
        .Method("SendValidateUniquePropertyEvent", &T::SendValidateUniquePropertyEvent)
        .Method("TriggerValidatePropertyChange", &T::TriggerValidatePropertyChange)
        .Method("SendValidateSkillInfo", &T::SendValidateSkillInfo)
        .Method("SendValidateSkillActiveQueue", &T::SendValidateSkillActiveQueue)
        .Method("SendValidateSkillLaunch", &T::SendValidateSkillLaunch)
        .Method("QueueTVXEvent", &T::QueueTVXEvent)
        .Method("QueueTVXTipsEvent", &T::QueueTVXTipsEvent)
        .Method("QueueTVXFloatingNumberEvent", &T::QueueTVXFloatingNumberEvent)
        .Method("QueueTVXMPChangeEvent", &T::QueueTVXMPChangeEvent)
        .Method("QueueTVXATKSpeedChange", &T::QueueTVXATKSpeedChange);
}

// The member is chosen at compile time through the template argument, so one getter and one setter
// serve both launchSkillActive and launchSkillActiveInit, and a further list of the same type
// needs no new code.
template <auto list>
Ref<std::vector<int>> ActiveSkills(T& unit) {
    // Returns the reference the unit holds, not a copy, so a script that edits the list it gets
    // edits the unit's own.
    return unit.*list;
}
// Assigning from a script builds a new list instead of refilling the old one. Code that is still
// going through the earlier list, or a script that kept it from ActiveSkills, goes on seeing the
// old IDs. Replacing launchSkillActive leaves launchSkillActiveInit as it was, and the other way
// round.
template <auto list>
void ReplaceSkills(T& unit, std::vector<int> ids) {
    unit.*list = MakeRef<std::vector<int>>(std::move(ids));
}

// LaunchSkill and CanLaunchSkill each have two C++ forms, and Overload names the parameter types
// because a bare member pointer would be ambiguous. ScoffBuffCheck takes the script's arguments
// unread, since the C++ method has none. The two active lists are properties with a setter, so a
// script can assign a whole list, while the other properties here can only be read. New methods
// belong above the last CanLaunchSkill, so that Defaults keeps its place directly after it.
void DescribeSkills(UnitClass& unit) {
    unit.Field("currentSkill", &T::currentSkill)
        .Field("launchSkillQueue", &T::launchSkillQueue)
        .Property("launchSkillActive", &ActiveSkills<&T::launchSkillActive>, &ReplaceSkills<&T::launchSkillActive>)
        .Property("launchSkillActiveInit", &ActiveSkills<&T::launchSkillActiveInit>,
                  &ReplaceSkills<&T::launchSkillActiveInit>)
        .Field("elementSkillDic", &T::elementSkillDic)
        .Field("awakeReplaceSkillDic", &T::awakeReplaceSkillDic)
        .Property("IsCurrentBigSkill", &T::IsCurrentBigSkill)
        .Property("isBlockedSkill", &T::isBlockedSkill)
        .Property("MPCanLaunchBigSkill", &T::MPCanLaunchBigSkill)
        .Property("BuffCanLaunchBigSkill", &T::BuffCanLaunchBigSkill)
        .Property("IsBigSkillFeature", &T::IsBigSkillFeature)
        .Method("InitSkillSystem", &T::InitSkillSystem)
        .Method("ParseSkillsList", &T::ParseSkillsList)
        .Method("PushSkillIntoSkillList", &T::PushSkillIntoSkillList)
        .Method("ResetSkillQueue", &T::ResetSkillQueue)
        .Method("getNextQueueSkill", &T::getNextQueueSkill)
        .Method("GetNextElementSkill", &T::GetNextElementSkill)
        .Method("getNormalSkill", &T::getNormalSkill)
        .Method("getBigSkill", &T::getBigSkill)
        .Method("IsNormalSkill", &T::IsNormalSkill)
        .Method("IsBigSkill", &T::IsBigSkill)
        .Method("ActiveSkillsTrigger", &T::ActiveSkillsTrigger)
        .Method("IsCanLaunchSkill", &T::IsCanLaunchSkill)
        .Method("IsLaunchingSkill", &T::IsLaunchingSkill)
        .Method("TryLaunchSkill", &T::TryLaunchSkill)
        .Method("DetectSkillCancel", &T::DetectSkillCancel)
        .Method("ChangeLaunchSkillInterval", &T::ChangeLaunchSkillInterval)
        .Method("CanLaunchBigSkill", &T::CanLaunchBigSkill)
        .Method("CanLaunchBigSkill2", &T::CanLaunchBigSkill2)
        .Method("LaunchBigSkill", &T::LaunchBigSkill)
        .Method("SetAutoLaunchSkill", &T::SetAutoLaunchSkill)
        .Method("CancelBigSkill", &T::CancelBigSkill)
        .Method("LaunchBigSkillProcess", &T::LaunchBigSkillProcess)
        .Method("SetBulletTimeEnable", &T::SetBulletTimeEnable)
        .Method("SetBulletTime", &T::SetBulletTime)
        .Method("IsInBulletTime", &T::IsInBulletTime)
        .Method("FreshBigSkillLaunch", &T::FreshBigSkillLaunch)
        .Method("FreshBigSkillFeature", &T::FreshBigSkillFeature)
        .Method("LaunchSkill", Overload<int>(&T::LaunchSkill))
        .Method("LaunchSkill", Overload<int, int, float, float>(&T::LaunchSkill))
        .Method("ScoffBuffCheck", [](T& self, Arguments) { return self.ScoffBuffCheck(); })
        .Method("CanLaunchSkill", Overload<>(&T::CanLaunchSkill))
        .Method("CanLaunchSkill",
                [](T& self, const SkillTemplate& st, InstanceUnit* target) {
                    // The C++ method writes its target parameter before anything else, so whatever
                    // the script passed in is replaced. Under a taunt from an active unit the
                    // script gets false and the taunter; under silence alone it gets false and
                    // null.
                    const bool can = self.CanLaunchSkill(st, target);
                    // The target comes back as a second result, since a change to the lambda's own
                    // parameter would not reach the script.
                    return Results{{can, target}};
                })
        .Defaults(Value());
}

// Binds the orders that scripts leave on a unit for later steps to pick up. TrySummonUnit, for
// one, reads mTVXLuaSkillData and acts on it when its interceptType is eTrySummonUnit, so a script
// must set the order before the summon takes place. An order left in the field is found again by
// the next summon, because TrySummonUnit does not clear it.
void DescribeScripting(UnitClass& unit) {
    unit.Field("mTVXLuaSkillData", &T::mTVXLuaSkillData)
        .Method("CreateTVXLuaSkillData", &T::CreateTVXLuaSkillData)
        .Method("SetTVXLuaSkillData", &T::SetTVXLuaSkillData)
        .Method("ParseExtraSkill", &T::ParseExtraSkill)
        .Method("ParseTVXLuaSkillData", &T::ParseTVXLuaSkillData)
        .Method("UseSpell", &T::UseSpell)
        .Method("LaunchTimingSpell", &T::LaunchTimingSpell)
        .Method("SetAttackCallBackLua", &T::SetAttackCallBackLua)
        .Method("ParseFromAttackCallBack", &T::ParseFromAttackCallBack)
        .Method("PassiveSkillTrigger", &T::PassiveSkillTrigger)
        .Method("ActivePassiveSkill", &T::ActivePassiveSkill)
        .Method("DeactivePassiveSkill", &T::DeactivePassiveSkill)
        .Method("DelayDeactivePassiveSkill", &T::DelayDeactivePassiveSkill)
        .Method("CanFemaleActivePassiveSkill", &T::CanFemaleActivePassiveSkill)
        .Method("ActiveEnemyFemalePassiveSkill", &T::ActiveEnemyFemalePassiveSkill)
        .Method("DeactiveEnemyFemalePassiveSkill", &T::DeactiveEnemyFemalePassiveSkill)
        .Method("ConditionPassiveSkillTrigger", &T::ConditionPassiveSkillTrigger)
        .Defaults(Value(), Value());
}

// AddUnitBuff, AddBuff and AddTrigger are bound through Overload, which picks the C++ form by its
// parameter types; a changed signature must be changed here too or this no longer compiles.
// FreshDelayBuff counts one frame per call, so a script that calls it besides the regular tick
// shortens the wait of each queued buff.
void DescribeBuffsAndSummons(UnitClass& unit) {
    using Sender = TarvexVirtualUnit*;
    // Scripts get at the queue itself and may put entries in that DelayAddBuff did not make. That
    // is why FreshDelayBuff and RemoveBuff test for null requests, and why a request without a
    // template is dropped when its turn comes.
    unit.Field("delayBuffDataList", &T::delayBuffDataList)
        .Method("AddUnitDebuff", &T::AddUnitDebuff)
        .Method("AddDelayUnitBuff", &T::AddDelayUnitBuff)
        .Method("CreateBuffByID", &T::CreateBuffByID)
        .Method("DelayAddBuff", &T::DelayAddBuff)
        .Method("FreshDelayBuff", &T::FreshDelayBuff)
        .Method("DelayRemoveBuff", &T::DelayRemoveBuff)
        .Method("RemoveBuff", &T::RemoveBuff)
        .Method("TryAddBuff", &T::TryAddBuff)
        .Method("AddUnitTrigger", &T::AddUnitTrigger)
        .Method("CreateTriggerByID", &T::CreateTriggerByID)
        .Method("GetPropIndex", &T::GetPropIndex)
        .Method("AddToSummonList", &T::AddToSummonList)
        .Method("KillAllSummonUnit", &T::KillAllSummonUnit)
        .Method("DetectSummonTogetherDead", &T::DetectSummonTogetherDead)
        .Method("AddSummonStatistic", &T::AddSummonStatistic)
        .Method("AddBuff", Overload<const Ref<BuffTemplate>&, InstanceUnit*, bool>(&T::AddBuff))
        .Method("AddUnitBuff", Overload<Sender, int, int, int>(&T::AddUnitBuff))
        .Method("AddUnitBuff", Overload<Sender, int, int, int, int, bool, bool, bool, bool, bool>(&T::AddUnitBuff))
        .Method("AddTrigger", Overload<int>(&T::AddTrigger))
        .Method("AddTrigger", Overload<const Ref<UnitTriggerTemplate>&>(&T::AddTrigger))
        .Method("GetSummonList", [](T& self) { return Live(self.GetSummonList()); })
        .Method("TrySummonUnit",
                [](T& self, InstanceUnit* owner, const SummonUnit& summon, Ref<UnitInfo> info, std::string name) {
                    // TrySummonUnit takes info and name by reference and may put another unit in
                    // info. The lambda holds both by value, so the call works on its own variables
                    // and must finish before they are returned.
                    const bool allowed = self.TrySummonUnit(owner, summon, info, name);
                    // The verdict comes first, then the unit to summon and its name. With a
                    // matching order this is true, the order's targetInfo and the name unchanged.
                    return Results{{allowed, info, name}};
                });
}

// ModifyHP, ModifyMP and Kill send their own records, so a script that calls one of them must not
// also call the matching Send method from DescribeRecords, or the change is reported twice.
// FearMove uses up one update interval of the fear on each call, so an extra call from a script
// makes the fear end sooner.
void DescribeFate(UnitClass& unit) {
    unit.Property("IsInFearState", &T::IsInFearState)
        .Property("IsCanFearMove", &T::IsCanFearMove)
        .Method("ChangeToFear", &T::ChangeToFear)
        .Method("StopFear", &T::StopFear)
        .Method("FearMove", &T::FearMove)
        .Method("RandomTarget", &T::RandomTarget)
        .Method("ModifyHP", &T::ModifyHP)
        .Method("ModifyMP", &T::ModifyMP)
        .Method("AddStageHP", &T::AddStageHP)
        .Method("AddStageMP", &T::AddStageMP)
        .Method("Kill", &T::Kill)
        .Method("OnSoloOver", &T::OnSoloOver)
        .Method("OnSoloAddMaxHP", &T::OnSoloAddMaxHP)
        .Method("OnSoloReduceHP", &T::OnSoloReduceHP);
}

// The state checks are properties without a setter: a script asks through them and changes the
// state through the ChangeTo methods. The three speed offsets are fields, which a script can set
// directly.
void DescribeStageOrders(UnitClass& unit) {
    unit.Field("speedFormateOffset", &T::speedFormateOffset)
        .Field("speedGotoNextOffset", &T::speedGotoNextOffset)
        .Field("speedBackEscapeOffset", &T::speedBackEscapeOffset)
        .Property("IsInStateAttackTarget", &T::IsInStateAttackTarget)
        .Property("IsInStateFormate", &T::IsInStateFormate)
        .Property("IsInStateGotoNext", &T::IsInStateGotoNext)
        .Property("IsInStateGameOver", &T::IsInStateGameOver)
        .Property("IsInStateBackEscape", &T::IsInStateBackEscape)
        .Method("ChangeToGuardState", &T::ChangeToGuardState)
        .Method("ChangeToWaitState", &T::ChangeToWaitState)
        .Method("ChangeToFormate", &T::ChangeToFormate)
        .Method("ChangeToGotoNext", &T::ChangeToGotoNext)
        .Method("ChangeToGameOver", &T::ChangeToGameOver)
        .Method("ChangeToBackEscapeState", &T::ChangeToBackEscapeState)
        .Method("ChangeToAttackTarget", &T::ChangeToAttackTarget)
        .Method("ChangeToSecKill", &T::ChangeToSecKill)
        .Method("ChangeToStoryRescueEnter", &T::ChangeToStoryRescueEnter)
        .Method("DetectIntoNext", &T::DetectIntoNext)
        .Method("CheckOutsdieWindow", &T::CheckOutsdieWindow);
}

}  // namespace

// Puts the class together in one pass over the groups above, then adds the entries that need more
// than a plain binding. Those are written inside this member function because its lambdas may use
// non-public members of the unit, which the free functions above cannot.
void TarvexUnit::Describe() {
    // This full name is how the class is known to scripts, so it has to stay the same even if the
    // C++ class or namespace is renamed.
    UnitClass unit("TarvexCommon.Zone.TarvexUnit");
    // A new group must be added to this list, or scripts will not see its members. It also needs
    // the same signature as the others, because the list deduces a single function pointer type
    // from its entries.
    for (const auto describe : {DescribeLife, DescribeRecords, DescribeSkills, DescribeScripting,
                                DescribeBuffsAndSummons, DescribeFate, DescribeStageOrders}) {
        describe(unit);
    }
    // Scripts have no view trigger to pass, so the unit's own stands in for the first argument.
    using Seen = InstanceZoneObject&;
    // view_ is read when the script calls, not when the class is described, so the trigger passed
    // is that of the unit in question. Of the three, only select gives a result back.
    unit.Method("onObjectEnterView", [](T& self, const Value&, Seen obj) { self.onObjectEnterView(self.view_, obj); })
        .Method("onObjectLeaveView", [](T& self, const Value&, Seen obj) { self.onObjectLeaveView(self.view_, obj); })
        .Method("select", [](T& self, const Value&, Seen obj) { return self.select(self.view_, obj); });
    // The handlers of the unit's own events, for a script that wants one's effect without the event.
    unit.Method("onUnitActivated", [](T& self, const Value&) { self.onUnitActivated(); })
        .Method("OnDeadHandler", [](T& self, const Value&, const Value&) { self.OnDeadHandler(); })
        .Method("OnRebirthHandler", [](T& self, const Value&) { self.OnRebirthHandler(); })
        .Method("OnAttackHandler", [](T& self, const Value&, InstanceUnit& target, int,
                                      AttackSource& source) { self.OnAttackHandler(target, source); })
        .Method("OnSkillChangedHandler",
                [](T& self, const Value&, SkillState* baseSkill, const std::vector<Ref<SkillState>>& skills) {
                    self.OnSkillChangedHandler(baseSkill, skills);
                })
        .Method("SkillStateStopHandler",
                [](T& self, const Value&, State& state) { self.SkillStateStopHandler(state); });
    // Scripts need this state because ActiveSkillsTrigger, bound above, takes one and passes it on
    // to the launch script, which can then ask IsCanDoAction and launch through UnitLaunchSkill.
    // State is named as the base, as InstanceUnit is for the unit.
    Class<StateGuard, State>("TarvexCommon.Zone.TarvexUnit+StateGuard")
        .Method("IsCanDoAction", &StateGuard::IsCanDoAction)
        .Method("UnitLaunchSkill", &StateGuard::UnitLaunchSkill);
    // The request that DelayAddBuff takes. A script fills in buffID and the values; buffTemplate
    // is set by DelayAddBuff for a known ID, replacing whatever the script put there. The frames
    // are counted down on the unit's copy, so delayFrame in the script's own object stays as it
    // was and the object can be handed to further units.
    TARVEX_DESCRIBE_RECORD("TarvexCommon.Zone.BuffData", BuffData, attacker, buffTemplate, buffID, lifeTime,
                           effectValue, effectTimes, isDebuff, isSuperPosition, IsDispelable, isHaloBuff, delayFrame);
}

}  // namespace tarvex::battle
