/*
 * Launches a lord's skills by way of their scripts. PlayerLaunchSkill takes a lock, makes the
 * skill current and has RunLordScript call the script with the lord and a PlayerStateGuard. The
 * script passes a target to that guard, which launches the current skill at it, so currentSkill
 * must be set before the script runs.
 */
#include "zone/rules/unit/tarvex_player_unit.h"

#include <fmt/format.h>

#include "core/reflection/describe.h"
#include "core/util/scope_exit.h"
#include "zone/model/named_template.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scripts/battle_script.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/sim/ai/targeting.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::battle {

using namespace zone;

void TarvexPlayerUnit::PlayerStateGuard::UnitLaunchSkill(InstanceUnit& target) {
    // The guard keeps no skill of its own: it launches whichever one is current when the script
    // calls.
    const Ref<TarvexUnit> lord = xunit_.Lock();
    lord->launchSkill(lord->currentSkill->ID, AimedAt(target));
}

bool TarvexPlayerUnit::PlayerLaunchSkill(int skillID) {
    if (IsInState<StateSkill>() || isLock_) return false;
    mHateSystem->FreshHateList();
    isLock_ = true;
    // Releases the lock on every way out, be it the return for a missing skill or an exception.
    const ScopeExit unlock([this] { isLock_ = false; });
    const SkillRef skill = getSkill(skillID);
    if (!skill) {
        NamedTemplate<SkillTemplate>(Templates(), skillID, *Info());
        return false;
    }
    currentSkill = skill;
    try {
        return RunLordScript(skillID);
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError(fmt::format("主公技能脚本执行错误，id =  {} | {}", skillID, error.what()));
        return false;
    }
}

bool TarvexPlayerUnit::RunLordScript(int skillID) {
    const BattleScript script(skillID);
    if (!script) {
        TVXLogger::Trace("加载主公技脚本失败,脚本ID = ", skillID);
        return false;
    }
    // For skill 1201 the script function is OAST_1201.
    script.Call(fmt::format("OAST_{}", skillID), {this, MakeRef<PlayerStateGuard>(*this)});
    TVXLogger::Trace("主公技能 = ", skillID, "触发");
    return true;
}

bool TarvexPlayerUnit::SetUnLock(bool v) {
    isLock_ = false;
    return v;
}

// The base class would make the unit wait for its halos, but a lord's update only looks around and
// does not work off the waiting list, so they begin here.
void TarvexPlayerUnit::onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) {
    auto* unit = dynamic_cast<TarvexUnit*>(&obj);
    if (!unit) return;
    UnitEnterView(*unit);
    GetVirtual()->OnHaloBuffBegin(*unit);
}

bool TarvexPlayerUnit::select(ViewTrigger&, InstanceZoneObject& obj) {
    return &obj != this && obj.AsUnit() != nullptr;
}

void TarvexPlayerUnit::Describe() {
    using T = TarvexPlayerUnit;
    Class<T, TarvexUnit>("TarvexCommon.Zone.TarvexPlayerUnit")
        .Field("isLock", &T::isLock_)
        .Method("PlayerLaunchSkill", &T::PlayerLaunchSkill)
        .Method("SetUnLock", &T::SetUnLock);
    Class<PlayerStateGuard, State>("TarvexCommon.Zone.TarvexPlayerUnit+PlayerStateGuard")
        .Method("UnitLaunchSkill", &PlayerStateGuard::UnitLaunchSkill);
}

}  // namespace tarvex::battle
