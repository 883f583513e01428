/*
 * Holds what a script decided about a skill's targets and publishes the record to reflection, so
 * that its fields can be reached by name. An assigned `targetList` passes through `SetTargets`,
 * and `TargetCount` and `TargetAt` then read it back for C++ callers. `AddTargetID` works apart
 * from that list: it fills two lists of ids and positions, which are snapshots and do not follow
 * the unit.
 */
#include "zone/rules/scripts/tvx_lua_skill_data.h"

#include "core/reflection/containers.h"
#include "core/reflection/describe.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

namespace {

/// A table becomes a list of weak links, since a script may keep the record beyond the battle.
void SetTargets(TVXLuaSkillData& data, const Value& list) {
    // Null and a sequence are kept as they came, so later changes to that sequence show in
    // `TargetCount`. A table is converted once, here, and what the script does to it afterwards is
    // not seen.
    const bool isTable = !list.IsNull() && !list.GetType().IsSequence();
    data.targetList = isTable ? ToValue(list.As<std::vector<Weak<TarvexUnit>>>()) : list;
}

}  // namespace

void TVXLuaSkillData::AddTargetID(TarvexUnit* target) {
    if (!target) return;
    // Both lists grow together, so one index gives the id and the position of the same target.
    targetIDList.push_back(target->ID());
    targetPosList.push_back(target->Pos());
}

int TVXLuaSkillData::TargetCount() const {
    // Units that are gone still count in a list made from a table: with three units, one of them
    // destroyed, this gives 3 and `TargetAt` gives null for that one.
    return targetList.IsNull() || targetList.IsGone() ? 0 : static_cast<int>(SequenceView(targetList).Count());
}

TarvexUnit* TVXLuaSkillData::TargetAt(int index) const {
    // Nothing here tests for a missing list, so keep `index` from 0 to below `TargetCount()`.
    const Value target = SequenceView(targetList).At(index);
    return target.IsGone() ? nullptr : target.To<TarvexUnit>();
}

// Marks the record as used up. Only the two snapshot lists are emptied; `targetList`,
// `templateIDList` and the settings stay as they were.
void TVXLuaSkillData::Dispose() {
    hasLaunch = true;
    targetIDList.clear();
    targetPosList.clear();
}

void TVXLuaSkillData::Describe() {
    using T = TVXLuaSkillData;
    Enum<CompmentType>(
        "TarvexCommon.Plugin.TVXLuaSkillData+CompmentType",
        {{"eSkill", CompmentType::eSkill}, {"eSpell", CompmentType::eSpell}, {"eBuff", CompmentType::eBuff}});
    Enum<InterceptType>("TarvexCommon.Plugin.TVXLuaSkillData+InterceptType",
                        {{"eNone", InterceptType::eNone},
                         {"eTryLaunchSkill", InterceptType::eTryLaunchSkill},
                         {"eTryLaunchSpell", InterceptType::eTryLaunchSpell},
                         {"eTrySummonUnit", InterceptType::eTrySummonUnit}});
    Enum<AttackMode>("TarvexCommon.Plugin.TVXLuaSkillData+AttackMode",
                     {{"MultipleSpellQueue", AttackMode::MultipleSpellQueue},
                      {"MultipleSpeelSameTime", AttackMode::MultipleSpeelSameTime}});
    // The quoted names are what reflection looks up, so spellings such as `attckMode` must stay.
    // `targetList` is a property and not a field because each assignment has to go through
    // `SetTargets`.
    Class<T>("TarvexCommon.Plugin.TVXLuaSkillData")
        .Field("hasLaunch", &T::hasLaunch)
        .Field("templateID", &T::templateID)
        .Field("useCompmentType", &T::useCompmentType)
        .Field("interceptType", &T::interceptType)
        .Field("attckMode", &T::attckMode)
        .Field("templateIDList", &T::templateIDList)
        .Field("targetIDList", &T::targetIDList)
        .Field("targetPosList", &T::targetPosList)
        .Field("firstDelayTime", &T::firstDelayTime)
        .Field("delayTime", &T::delayTime)
        .Field("attackTimes", &T::attackTimes)
        .Property(
            "targetList", [](T& self) { return self.targetList; }, &SetTargets)
        .Field("FromBodyLaunch", &T::FromBodyLaunch)
        .Field("LaunchSpellHeight", &T::LaunchSpellHeight)
        .Field("LaunchSpellRadius", &T::LaunchSpellRadius)
        .Field("PType", &T::PType)
        .Field("Angle", &T::Angle)
        .Field("StartAngle", &T::StartAngle)
        .Field("targetInfo", &T::targetInfo)
        .Field("maxCount", &T::maxCount)
        .Field("summonUnitID", &T::summonUnitID)
        .Field("isTogetherDead", &T::isTogetherDead)
        .Method("AddTargetID", &T::AddTargetID)
        .Method("AddTemplateID", &T::AddTemplateID)
        .Method("Dispose", &T::Dispose);
}

}  // namespace tarvex::battle
