// Where a unit calls the scripts of its skills, and carries out what they leave for it.

#include <fmt/format.h>

#include "core/util/scope_exit.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/named_template.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/battle_script.h"
#include "zone/rules/scripts/tvx_lua_skill_data.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/stage_states.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/sim/attack_source.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// More than any battle has time for, so that a mistaken count cannot fill the memory.
constexpr int kMostLaunches = 10000;

// The switch that the passive skills ask before they run a script. RunLaunchScript and the attack
// callback do not ask it themselves.
bool AreScriptsOn() {
    return TVXTestHelper::GetInstance().UseLuaFunction();
}

bool IsForLaunch(const Ref<TVXLuaSkillData>& order) {
    return order && order->interceptType == TVXLuaSkillData::InterceptType::eTryLaunchSkill;
}

/// The buff behind a buff's hit, or else the skill.
int OriginOf(const AttackSource& source) {
    // A spell's hit is traced to the skill named in its attack's properties, just like a direct
    // hit of a skill, so both can match the same armed callback. The buff counts only when neither
    // skill nor spell is set, and 0 means that no origin is known.
    if (source.FromSkill || source.FromSpell) return PropertiesOf(*source.Attack).fromSkillID;
    return source.FromBuff ? source.FromBuff->ID : 0;
}

}  // namespace

// Runs the function OAST_ plus the skill ID, for example OAST_301, with the unit and the state
// guard as arguments. When there is no such script, or when it throws, the unit launches the skill
// in the ordinary way at its hated target, so a broken script does not leave it idle. What the
// script did before it threw is not undone.
void TarvexUnit::RunLaunchScript(int id, StateGuard& stateGuard) {
    // While the unit only walks up to its target, the script is called again in every tick. What it leaves meanwhile
    // must not fall to another skill that comes first.
    const ScopeExit forgetUnused([&, former = mTVXLuaSkillData, pending = NextState()] {
        // Runs on every way out, after the ordinary launch too. A changed NextState() means that
        // the call has led to a new state, and the order then stays for ParseExtraSkill. Otherwise
        // the order from before the call comes back. Orders with another intercept type are left
        // alone.
        if (NextState() == pending && IsForLaunch(mTVXLuaSkillData)) mTVXLuaSkillData = former;
    });
    try {
        if (const BattleScript script{id}) {
            script.Call(fmt::format("OAST_{}", id), {this, &stateGuard});
            return TVXLogger::Trace("释放技能id = ", id);
        }
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(fmt::format("释放技能出错 id =  {} | {}", id, error.what()));
    }
    stateGuard.UnitLaunchSkill(mHateSystem->GetHated());
}

// What a script leaves for the launch

Ref<TVXLuaSkillData> TarvexUnit::CreateTVXLuaSkillData() const {
    // The new order is not stored in the unit here. ParseExtraSkill acts on what stands in
    // mTVXLuaSkillData.
    return MakeRef<TVXLuaSkillData>();
}

void TarvexUnit::ParseExtraSkill() {
    // A reference of its own keeps the order alive until it is disposed of, even if the field is
    // given another one meanwhile.
    const Ref<TVXLuaSkillData> data = mTVXLuaSkillData;
    if (!IsForLaunch(data)) return;
    try {
        ParseTVXLuaSkillData(currentSkill, data);
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(
            fmt::format("{} 技能ParseExtraSkill出错: {}", currentSkill ? currentSkill->ID : 0, error.what()));
    }
    // Reached after an error as well, so a failing order is used up and not tried again at the
    // next launch.
    data->Dispose();
    mTVXLuaSkillData = nullptr;
}

void TarvexUnit::ParseTVXLuaSkillData(const SkillRef& skill, const Ref<TVXLuaSkillData>& data) {
    // Other component types start nothing here, yet ParseExtraSkill still uses up their order.
    if (data->useCompmentType == TVXLuaSkillData::CompmentType::eSpell) UseSpell(skill, data);
}

void TarvexUnit::UseSpell(const SkillRef&, const Ref<TVXLuaSkillData>& data) {
    if (data->attckMode == TVXLuaSkillData::AttackMode::MultipleSpellQueue) LaunchTimingSpell(data);
}

// Schedules the launches and returns before the delayed ones have happened. The result is true
// even when the template or the targets are missing and nothing is scheduled, so it does not tell
// whether a spell will come.
bool TarvexUnit::LaunchTimingSpell(const Ref<TVXLuaSkillData>& skillData) {
    if (!NamedTemplate<SpellTemplate>(Templates(), skillData->templateID, *Info())) return true;
    if (skillData->TargetCount() == 0) return true;
    // The counter is shared because the lambda is copied for every task. With a counter in each
    // copy, all launches would go to the first target; shared, five launches at three targets go
    // to 0, 1, 2, 0, 1.
    const auto launchNext = [this, skillData, next = std::make_shared<int>(0)](TimeTaskMS&) {
        // A blocked launch is lost, not postponed. The counter stays where it is, so the next
        // launch takes the target that this one would have had.
        if (isBlockedSkill()) return;
        TVXLogger::Trace("hasStunBuff = ", Virtual().hasStunBuff);
        const int targets = skillData->TargetCount();
        if (targets == 0) return;
        // The count is read again at each launch, and the counter may lie beyond it: after three
        // launches at three targets it stands at 3 and wraps to 0. A null target is passed over,
        // but still uses up its turn.
        if (*next >= targets) *next = 0;
        if (TarvexUnit* target = skillData->TargetAt((*next)++)) LaunchSpellAt(*skillData, *target);
    };
    // With a first delay of 200, a delay of 100 and three attacks, the launches come after 200,
    // 300 and 400 ms. An attackTimes of 0 or less schedules none.
    for (int i = 0; i < std::min(skillData->attackTimes, kMostLaunches); ++i)
        AddTimeDelayMS(skillData->firstDelayTime + i * skillData->delayTime, launchNext);
    return true;
}

void TarvexUnit::LaunchSpellAt(const TVXLuaSkillData& data, InstanceUnit& target) {
    const auto spell = MakeRef<LaunchSpell>();
    spell->SpellID = data.templateID;
    spell->PType = static_cast<LaunchSpell::PosType>(data.PType);
    spell->Angle = data.Angle;
    spell->StartAngle = data.StartAngle;
    spell->FromUnitBody = data.FromBodyLaunch;
    // When the spell starts from the unit's body, height and radius keep the values that
    // LaunchSpell gives them by default.
    if (!data.FromBodyLaunch) {
        spell->LaunchSpellHeight = data.LaunchSpellHeight;
        spell->LaunchSpellRadius = data.LaunchSpellRadius;
    }
    // Positions and direction are read now, when the launch is due, so a target that has moved
    // since the order is aimed at where it stands. The direction runs from the unit to the target.
    Parent().unitLaunchSpell(*this, spell, X(), Y(), target.ID(), target.Pos(),
                             MathVector::getDegree(target.Pos() - Pos()));
}

// The attack callback

void TarvexUnit::OnAttackHandler(InstanceUnit& target, AttackSource& source) {
    // The callback waits for a hit of its own skill or buff. A hit of another origin leaves it
    // armed: when armed for 301, a hit from buff 12 changes nothing.
    if (attackCallID_ == kNoAttackCall || OriginOf(source) != attackCallID_) return;
    // A target that is no TarvexUnit gives null here, and the script is still called, with a null
    // hitter.
    const auto* victim = dynamic_cast<TarvexUnit*>(&target);
    // Disarmed during the call too, since the script may strike with the same skill.
    const int id = std::exchange(attackCallID_, kNoAttackCall);
    ParseFromAttackCallBack(virtual_, victim ? victim->GetVirtual() : nullptr, source, id);
    // Drops what the script may have armed during its own call, so that one hit does not lead to a
    // chain of callbacks.
    attackCallID_ = kNoAttackCall;
}

// The ID comes as an argument because attackCallID_ is already cleared by now. Script errors are
// logged and end here, so the processing of the hit goes on.
void TarvexUnit::ParseFromAttackCallBack(TarvexVirtualUnit* attacker, TarvexVirtualUnit* hitter, AttackSource& source,
                                         int id) {
    try {
        const BattleScript script(id);
        if (!script) return;
        const std::string name = fmt::format("ATKCB_{}", id);
        // Asked before the call, so that a skill without a callback leaves a trace line and not a
        // logged error.
        if (!script.Has(name)) return TVXLogger::Trace("技能释放回调 ", name, " 触发出错：脚本没有该回调方法");
        TVXLogger::Trace("技能释放回调 ", name, " 触发");
        script.Call(name, {attacker, hitter, &source, id});
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(fmt::format("技能释放回调 ATKCB_ {} 触发出错：{}", id, error.what()));
    }
}

// Passive skills

void TarvexUnit::RunPassiveScripts(const char* prefix, const char* verb) {
    // A script may transform the unit, which replaces the list.
    for (const int id : std::vector(passiveSkills_)) {
        // Caught inside the loop, so an exception in one passive skill does not keep the following
        // ones from running.
        try {
            const BattleScript script(id);
            if (!script) return;
            TVXLogger::Trace("被动技能 id = ", id, verb);
            script.Call(fmt::format("{}{}", prefix, id), {virtual_, id});
        } catch (const Exception& error) {
            TVXLogger::GetInstance().LogError(fmt::format("被动技能 id = {} {}出错：{}", id, verb, error.what()));
        }
    }
}

void TarvexUnit::PassiveSkillTrigger() {
    // Whoever has fallen in the duel before the fight lies there still.
    if (!AreScriptsOn() || IsDead()) return;
    // Set before the scripts run, so it is already true for whatever they call. It does not
    // prevent a second run: OnSkillChangedHandler triggers the passives again after a
    // transformation.
    hasTriggeredPassives_ = true;
    RunPassiveScripts("PST_", "触发");
}

// Undoes DeactivePassiveSkill and does nothing without it. The mark is cleared first, so a second
// call runs no scripts, and it is cleared even while scripts are switched off.
void TarvexUnit::ActivePassiveSkill() {
    if (std::exchange(arePassivesOff_, false) && AreScriptsOn()) RunPassiveScripts("PSTA_", "触发");
}

void TarvexUnit::DeactivePassiveSkill() {
    // Without passive skills the mark is not set, so ActivePassiveSkill has nothing to undo later.
    if (!AreScriptsOn() || passiveSkills_.empty()) return;
    arePassivesOff_ = true;
    RunPassiveScripts("PSTD_", "禁用");
}

void TarvexUnit::DelayDeactivePassiveSkill(int delayFrame) {
    // The script switch and the list of passives are looked at when the delay has run out, not
    // now, so a transformation in between changes which skills are deactivated.
    frameTasks_.AddFrameTask(delayFrame, [this] { DeactivePassiveSkill(); });
}

void TarvexUnit::ConditionPassiveSkillTrigger(int id, const std::string& funcName, const std::vector<Value>& args) {
    if (!AreScriptsOn()) return;
    try {
        const BattleScript script(id);
        if (!script) return;
        // An empty name stands for the usual one, CPST_205 for skill 205. Empty arguments likewise
        // stand for the unit's virtual side and the ID, so a function cannot be called with no
        // arguments this way.
        const std::string name = funcName.empty() ? fmt::format("CPST_{}", id) : funcName;
        TVXLogger::Trace("条件被动技能 id = ", id, " 触发 函数名", name);
        script.Call(name, args.empty() ? std::vector<Value>{virtual_, id} : args);
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(fmt::format("条件被动技能 id = {} 触发出错：{}", id, error.what()));
    }
}

bool TarvexUnit::CanFemaleActivePassiveSkill() const {
    // The side's flag counts only while the scene is in guard. Outside it the answer is true,
    // whatever the two methods below have set.
    return !TVXScene()->IsInGuard() || TVXScene()->SideOf(Force()).canFemalePassiveSkill;
}

void TarvexUnit::ActiveEnemyFemalePassiveSkill() {
    // The flag belongs to the whole opposing side, so it affects the units there together and not
    // a single enemy.
    TVXScene()->SideAgainst(Force()).canFemalePassiveSkill = true;
}

void TarvexUnit::DeactiveEnemyFemalePassiveSkill() {
    TVXScene()->SideAgainst(Force()).canFemalePassiveSkill = false;
}

}  // namespace tarvex::battle
