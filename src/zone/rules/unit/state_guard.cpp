/*
 * Runs a unit's fight, one tick at a time. Each update counts down the launch interval, settles
 * the current skill and refreshes the hate lists; a ready unit then triggers its skill, while one
 * that is not walks towards the closest enemy. Both ways meet in Approach(), which takes at most
 * one step, first into the lane and then into range. Readiness is kept in isCanDoAction_, which a
 * blocked step or a missing target takes back. The interval, the current skill and the big skill
 * request belong to the unit and so survive this state.
 */
#include <fmt/format.h>

#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/stage_states.h"
#include "zone/rules/unit/tarvex_hate_system.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// With a skill of this range, a unit changes lane only when it is about to attack.
constexpr float kRangedSkill = 50;

std::string NameOf(const InstanceUnit& unit) {
    const auto* fighter = dynamic_cast<const TarvexUnit*>(&unit);
    return fighter ? fighter->DesName() : unit.Name();
}

/// A forced critical outlasts one more action than its count says.
void AgeForcedCritical(TarvexUnitProperties& attributes) {
    // A call that finds 1 lowers it to 0 and leaves the critical on; the next finds 0 and turns it
    // off.
    int& actionsLeft = attributes.needRemoveMustCritNextAction;
    if (actionsLeft == 0) attributes.mustCritNextAction = false;
    actionsLeft = std::max(0, actionsLeft - 1);
}

}  // namespace

void TarvexUnit::StateGuard::onUpdate() {
    // Fear returns before the interval is updated and so halts it; the stun buff is tested after,
    // so the interval runs on beneath it.
    if (xunit.IsInFearState()) return;
    if (!isCanDoAction_) isCanDoAction_ = xunit.attackInterval_.Update(IntervalMS());
    if (xunit.Virtual().hasStunBuff) return;
    // Must precede the test of readiness, since a big skill can make the unit ready here.
    ChooseSkill();
    if (isCanDoAction_) {
        if (xunit.HasEnterScene() && xunit.GetEnemyList().empty()) {
            isCanDoAction_ = false;
            return StandStill();
        }
        // Readiness can be lost again here, and the unit then walks on instead of attacking.
        isCanDoAction_ = xunit.IsCanLaunchSkill();
    }
    if (isCanDoAction_) {
        AgeForcedCritical(xunit.Mirror());
        DoAttackProcess();
    } else {
        UnitMove(xunit.mHateSystem->GetHated());
    }
}

void TarvexUnit::StateGuard::ChooseSkill() {
    // Silence puts the normal skill in place of the current one on each update; otherwise a skill
    // is fetched only when there is none.
    if (xunit.Virtual().hasSilenceBuff) {
        xunit.currentSkill = xunit.getNormalSkill();
        xunit.SendValidateSkillLaunch(TVXValidateSkill::Skill::Normal);
    } else if (!xunit.currentSkill) {
        xunit.getNextQueueSkill(true);
    }
    xunit.mHateSystem->FreshHateList();
    if ((xunit.isBigSkillAutomatic_ || xunit.isBigSkillRequested_) && xunit.CanLaunchBigSkill()) {
        isCanDoAction_ = true;  // a big skill does not wait for the interval
        // Cleared only when the skill can be launched, so a request made too early stands until
        // then.
        xunit.isBigSkillRequested_ = false;
    }
}

void TarvexUnit::StateGuard::DoAttackProcess() {
    if (xunit.currentSkill) {
        xunit.ActiveSkillsTrigger(xunit.currentSkill->ID, *this);
    } else {
        TVXLogger::Trace(xunit.DesName(), "currentSkill = null,无法执行攻击操作");
    }
}

void TarvexUnit::StateGuard::UnitMove(InstanceUnit* target) {
    if (!target) return StandStill();
    if (!xunit.currentSkill) {
        xunit.Facable = false;
        return TVXLogger::GetInstance().LogWarning(xunit.DesName() + "currentSkill = null,无法执移动判断操作");
    }
    // A unit with a range of 50 stays in its lane here; one with 49 changes over while it waits.
    // Idling is sent only on coming to a halt, not on each tick.
    if (!Approach(*target, xunit.currentSkill->AttackRange >= kRangedSkill) && isMoving_) StandStill();
}

void TarvexUnit::StateGuard::UnitLaunchSkill(InstanceUnit* target) {
    if (!target) {
        isCanDoAction_ = false;
        return StandStill();
    }
    // True from Approach() means that this tick went into a step, so the launch has to wait for a
    // later one.
    if (!xunit.currentSkill || Approach(*target, /*keepsLane=*/false)) return;
    isMoving_ = false;
    if (isCanDoAction_) doAttack(*target);
}

// Lane before range: reach is not even tested while a lane change is due. Facing is freed again
// once the lane is right, and onStop() frees it if the state ends midway.
bool TarvexUnit::StateGuard::Approach(InstanceUnit& target, bool keepsLane) {
    xunit.Facable = false;  // it changes lane sideways
    if (!keepsLane && checkDistanceFor2DTarget(target)) return true;
    xunit.Facable = true;
    if (xunit.IsInReach(*xunit.currentSkill, target)) return false;
    doMove(target.X(), target.Y());
    return true;
}

bool TarvexUnit::StateGuard::checkDistanceFor2DTarget(const InstanceUnit& target) {
    if (std::abs(xunit.Y() - target.Y()) <= Y_DIFF) return false;
    // It aims at the far side of the lane, so that it never stops just short of the near one.
    doMove(xunit.X(), xunit.Y() > target.Y() ? target.Y() - Y_DIFF : target.Y() + Y_DIFF);
    return true;
}

void TarvexUnit::StateGuard::doMove(float x, float y) {
    mover_.TargetX = x;
    mover_.TargetY = y;
    if (mover_.Update().HasAny(MoveBlockResult::MOVE_RESULT_BLOCK_OBJ)) {
        // A body in the way costs the unit its readiness, so the next update asks the interval
        // again.
        isCanDoAction_ = false;
        StandStill();
    } else {
        isMoving_ = true;
        xunit.SendMove();
    }
}

void TarvexUnit::StateGuard::StandStill() {
    isMoving_ = false;
    xunit.SendIdle();
}

void TarvexUnit::StateGuard::doAttack(InstanceUnit& target) {
    // Its rage may have been stolen on the way here.
    if (xunit.IsCurrentBigSkill() && PropertiesOf(*xunit.currentSkill).IsConsumeMP && !xunit.MPCanLaunchBigSkill()) {
        // Falls back to the next skill in the queue, and there may be none.
        xunit.getNextQueueSkill(false);
        if (!xunit.currentSkill) return;
    }
    const int skillID = xunit.currentSkill->ID;
    if (!xunit.LaunchSkill(skillID, target.ID(), target.X(), target.Y())) {
        return TVXLogger::GetInstance().LogWarning(
            fmt::format("{}尝试对{}释放技能{}失败", xunit.DesName(), NameOf(target), skillID));
    }
    if (TVXLogger::LogEnable())
        TVXLogger::GetInstance().Log(fmt::format("{}释放技能 = {}目标 = {}", xunit.DesName(), skillID, NameOf(target)));
    xunit.ParseExtraSkill();
    if (xunit.IsCurrentBigSkill()) {
        // A big skill earns no attack rage. For other skills, a gain of 0 changes nothing and
        // sends no event.
        xunit.LaunchBigSkillProcess();
    } else if (const int rage = TVXFormulaHelper::GetInstance().GetUnitAttckAddMP(xunit.Virtual()); rage != 0) {
        xunit.AddMP(rage);
        xunit.SendValidateUniqueMPChangeEvent(MPChange::Attack, rage);
    }
}

}  // namespace tarvex::battle
