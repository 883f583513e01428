// When a unit may launch a skill, and what a big skill adds to that.

#include "core/util/cmath.h"
#include "core/util/cutils.h"
#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/stage_states.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// The buff that lasts until its holder first acts.
constexpr int kUntilFirstLaunchBuff = 163;

}  // namespace

Ref<StateSkill> TarvexUnit::LaunchSkill(int skillID, int targetUnitID, float x, float y) {
    // exchange returns the old value, so the removal happens on the first launch alone; the same
    // buff given later is not removed here.
    if (!std::exchange(hasLaunchedSkill_, true)) Virtual().RemoveBuff(kUntilFirstLaunchBuff);
    // Kept for DetectSkillCancel, which takes 0 to mean that there is no target to watch.
    skillTargetID_ = targetUnitID;
    return launchSkill(skillID,
                       {.TargetUnitID = targetUnitID, .SpellTargetPos = Vector2(x, y), .AutoFocusNearTarget = true});
}

void TarvexUnit::ActiveSkillsTrigger(int id, StateGuard& stateGuard) {
    InstanceUnit* forcedTarget = nullptr;
    // CanLaunchSkill has to be the earlier test because it also fills forcedTarget. With the two
    // swapped, a taunted unit whose current skill is the normal one would strike the hated unit
    // instead of the taunter.
    if (currentSkill && !CanLaunchSkill(*currentSkill, forcedTarget) && !IsNormalSkill(currentSkill->ID)) {
        PushAsideFor(getNormalSkill(), TVXValidateSkill::Skill::Normal);
    }
    if (!currentSkill) return;
    if (IsNormalSkill(currentSkill->ID)) {
        stateGuard.UnitLaunchSkill(forcedTarget ? forcedTarget : mHateSystem->GetHated());
    } else {
        RunLaunchScript(id, stateGuard);
    }
}

// Writes target on every path. A taunt returns false together with a target, and
// ActiveSkillsTrigger then uses a normal skill on it. hasNOPOWERBuff rules out physical skills
// other than the normal one.
bool TarvexUnit::CanLaunchSkill(const SkillTemplate& st, InstanceUnit*& target) {
    target = ScoffBuffCheck();
    if (target || Virtual().hasSilenceBuff) return false;
    if (!Virtual().hasNOPOWERBuff) return true;
    const TarvexSkillProperties& skill = PropertiesOf(st);
    return skill.SkillProp != TarvexAttackPropType::PHYSICAL || skill.SkillType == TarvexSkillType::NormalSkill;
}

// A taunt whose sender is gone counts as none. If the sender exists but its unit is missing or
// inactive, the hated unit takes its place.
InstanceUnit* TarvexUnit::ScoffBuffCheck() {
    if (!Virtual().hasSCOFFBuff) return nullptr;
    const auto taunt = Virtual().GetScoffBuff();
    const auto sender = taunt ? taunt->mSender.Lock() : nullptr;
    if (!sender) return nullptr;
    TarvexUnit* taunter = sender->mUnit;
    return taunter && taunter->IsActive() ? taunter : mHateSystem->GetHated();
}

bool TarvexUnit::IsCanLaunchSkill() {
    const InstanceUnit* target = mHateSystem->GetHated();
    return target && !target->IsInState<StateBackEscape>();
}

bool TarvexUnit::isBlockedSkill() const {
    return IsDead() || Virtual().hasStunBuff || Virtual().hasSilenceBuff;
}

void TarvexUnit::DetectSkillCancel() {
    if (skillTargetID_ == 0) return;
    // A target that has left the zone counts as dead.
    const InstanceUnit* target = Parent().getUnit(skillTargetID_);
    if (target && !target->IsDead()) return;
    const auto running = As<StateSkill>(CurrentState());
    // Only skills marked IsCancelSelf break off; the rest run on without their target.
    if (running && PropertiesOf(*running->SkillData()).IsCancelSelf) running->block();
}

void TarvexUnit::SkillStateStopHandler(State& state) {
    isLaunchingSkill_ = false;
    // Unhooked at the first stop, so that a further stop of the same state does not advance the
    // queue again.
    state.OnStop.RemoveAll(this);
    // The current skill may be another by now: the big one may have transformed the unit.
    const auto* skill = dynamic_cast<StateSkill*>(&state);
    if (skill && PropertiesOf(*skill->SkillData()).SkillType == TarvexSkillType::BigSkill) bulletTimeMS_ = 0;
    getNextQueueSkill(false);
}

void TarvexUnit::ChangeLaunchSkillInterval(int interval) {
    if (interval < 1) TVXLogger::Trace("警告，技能间隔不应小于 0 ");
    // An interval of 0 or less is reported and then raised to 1.
    attackInterval_ = attackInterval_.ChangeTiming(std::max(1, interval));
}

// Big skills

bool TarvexUnit::MPCanLaunchBigSkill() const {
    return CurrentMP() >= Mirror().MPMax;
}

bool TarvexUnit::BuffCanLaunchBigSkill() const {
    return !Virtual().hasSilenceBuff;
}

// Each call draws through getBigSkill and may give another skill, so callers must keep the result
// and not ask twice.
TarvexUnit::SkillRef TarvexUnit::DrawUsableBigSkill() {
    const SkillRef skill = getBigSkill();
    InstanceUnit* forcedTarget = nullptr;
    return skill && CanLaunchSkill(*skill, forcedTarget) ? skill : nullptr;
}

// More than a question: on success the big skill is pushed ahead of the current one.
// CanLaunchBigSkill2 leaves the queue alone but also asks whether the target is in reach.
bool TarvexUnit::CanLaunchBigSkill() {
    if (!MPCanLaunchBigSkill() || !BuffCanLaunchBigSkill()) return false;
    SkillRef skill = DrawUsableBigSkill();
    if (!skill) return false;
    if (!IsCurrentBigSkill()) PushAsideFor(std::move(skill), TVXValidateSkill::Skill::Big);
    return true;
}

bool TarvexUnit::CanLaunchBigSkill2() {
    const SkillRef skill = MPCanLaunchBigSkill() ? DrawUsableBigSkill() : nullptr;
    if (!skill) return false;
    // A skill aimed at allies needs no enemy in reach.
    if (skill->ExpectTarget == CastTarget::Alias) return true;
    const InstanceUnit* target = mHateSystem->GetLastClosestUnit();
    if (!target) target = mHateSystem->GetHated();
    return target && IsInReach(*skill, *target);
}

bool TarvexUnit::IsInReach(const SkillTemplate& skill, const InstanceUnit& target) const {
    return CMath::includeRoundPoint(X(), Y(), skill.AttackRange, target.X(), target.Y());
}

bool TarvexUnit::CanLaunchSkill() {
    // First, because it draws.
    if (!CanLaunchBigSkill2()) return false;
    const bool isItself = !Virtual().hasSCOFFBuff && !Virtual().hasNOCONTROLBuff;
    return IsActive() && !isBlockedSkill() && isItself && !GetEnemyList().empty() && !IsCurrentBigSkill();
}

bool TarvexUnit::LaunchBigSkill() {
    // For launches by request: a unit set to automatic refuses them.
    if (isBigSkillAutomatic_ || IsCurrentBigSkill() || !CanLaunchBigSkill2()) return false;
    Pause(false);
    // Set before the state changes, so whatever the new guard state runs at once already finds the
    // request.
    isBigSkillRequested_ = true;
    BlockSkillState(MakeRef<StateGuard>(*this));
    return true;
}

void TarvexUnit::SetAutoLaunchSkill(bool v) {
    isBigSkillAutomatic_ = v;
    // Turning automatic off also drops a big skill that is current but was not asked for by hand.
    if (!v) CancelBigSkill();
}

void TarvexUnit::CancelBigSkill() {
    if (IsCurrentBigSkill()) getNextQueueSkill(false);
}

// currentSkill must be set. The cost is the whole MPMax, which matches the full bar
// MPCanLaunchBigSkill asks for.
void TarvexUnit::LaunchBigSkillProcess() {
    const TarvexSkillProperties& skill = PropertiesOf(*currentSkill);
    SetBulletTime(skill.BuilletTime);
    if (!skill.IsConsumeMP) return;
    AddMP(-Mirror().MPMax);
    SendValidateUniqueMPChangeEvent(MPChange::Skill, -Mirror().MPMax);
}

void TarvexUnit::SetBulletTime(int time) {
    // A time below 1 is ignored and does not end bullet time already running;
    // SkillStateStopHandler does that by setting the length to 0.
    if (time < 1 || !isBulletTimeEnabled_) return;
    bulletTimeMS_ = time;
    bulletClockMS_ = CUtils::CurrentTimeMS();
}

void TarvexUnit::FreshBigSkillLaunch() {
    const bool isReady = CanLaunchSkill();
    // Stores the new answer and compares it with the old, so an event goes out on a change alone.
    // If false was last reported, the answers true, true, false queue two events.
    if (std::exchange(reportedBigSkillReady_, isReady) != isReady)
        queueEvent(EventWith(&TVXBigSkillLaunchEvent::IsCanLaunch, isReady));
}

void TarvexUnit::FreshBigSkillFeature() {
    const bool isOn = IsInBulletTime();
    if (std::exchange(reportedFeature_, isOn) != isOn)
        queueEvent(EventWith(&TVXBigSkillFeatureEvent::IsInFeature, isOn));
}

}  // namespace tarvex::battle
