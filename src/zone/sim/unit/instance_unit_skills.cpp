// A unit's skill set: launching, choosing skills and targets, and cool-downs.

#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/named_template.h"
#include "zone/model/plugin/formula.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/state_skill.h"
#include "zone/sim/support/object_selection.h"

namespace tarvex::zone {

namespace {

/// Stands for every skill of the unit in a cool-down event.
constexpr std::optional<int> kAllSkills;

// Common base of the cool-down events. An absent ID sets is_all and sends 0 as the skill; a
// present ID, even 0, means that one skill.
Ref<PlayerCDEvent> CoolDownEvent(std::optional<int> skillID) {
    auto event = MakeRef<PlayerCDEvent>();
    event->Setis_all(!skillID);
    event->skill_template_id = skillID.value_or(0);
    return event;
}

Ref<PlayerCDEvent> ClearedEvent(std::optional<int> skillID) {
    auto event = CoolDownEvent(skillID);
    event->Setis_clear(true);
    return event;
}

Ref<PlayerCDEvent> ShortenedByTimeEvent(std::optional<int> skillID, int timeMS) {
    auto event = CoolDownEvent(skillID);
    event->Setis_decrease_time(true);
    event->decrease_timeMS = timeMS;
    return event;
}

Ref<PlayerCDEvent> ShortenedByFractionEvent(std::optional<int> skillID, float fraction) {
    auto event = CoolDownEvent(skillID);
    event->Setis_decrease_pct(true);
    event->decrease_pct = fraction;
    return event;
}

// The half angle counts to each side of the caster's direction, so the whole fan is twice as wide.
bool IsInFanAhead(const InstanceUnit& caster, const InstanceUnit& target, float range, float halfAngle) {
    return Collider::ObjectHitBodyTouchFan(target, caster.X(), caster.Y(), range, caster.Direction() - halfAngle,
                                           caster.Direction() + halfAngle);
}

}  // namespace

// The skill set

void InstanceUnit::InitSkills(const Ref<LaunchSkill>& baseSkill, const std::vector<Ref<LaunchSkill>>& skills) {
    const auto add = [&](const Ref<LaunchSkill>& launch) {
        return launch ? AddSkill(NamedTemplate<SkillTemplate>(Templates(), launch->SkillID, *info_), launch) : nullptr;
    };
    // Emptied first, because AddSkill refuses an ID that is already in the set and would otherwise
    // keep the old skill states.
    skills_.clear();
    // The base skill goes in before the others. If the list names it again, AddSkill refuses the
    // repeat, and defaultSkill_ stays the very object held in skills_, which GetSkillEvent relies
    // on when it compares them.
    defaultSkill_ = add(baseSkill);
    for (const auto& launch : skills) add(launch);
    AnnounceSkills();
}

// Works like the overload above, but starts from bare templates and gives each one a LaunchSkill
// made from its ID alone.
void InstanceUnit::InitSkills(const Ref<SkillTemplate>& baseSkill, const std::vector<Ref<SkillTemplate>>& skills) {
    const auto add = [&](const Ref<SkillTemplate>& data) {
        return data ? AddSkill(data, MakeRef<LaunchSkill>(data->ID)) : nullptr;
    };
    skills_.clear();
    defaultSkill_ = add(baseSkill);
    for (const auto& data : skills) add(data);
    AnnounceSkills();
}

// Keeps the IDs in skills_ unique, so getSkillState has at most one match. Returns null for a
// missing template or a repeated ID, and the set is then unchanged.
Ref<SkillState> InstanceUnit::AddSkill(const Ref<SkillTemplate>& data, const Ref<LaunchSkill>& launch) {
    if (!data || getSkillState(data->ID)) return nullptr;
    return skills_.emplace_back(MakeRef<SkillState>(data, launch, *this));
}

void InstanceUnit::AnnounceSkills() {
    // Outside a zone no event is queued, but the handlers of OnSkillChanged are still called.
    if (IsInZone()) queueEvent(GetSkillEvent());
    OnSkillChanged(*this, defaultSkill_.get(), SkillStatus());
}

void InstanceUnit::ResetSkills(const std::vector<Ref<LaunchSkill>>& skills) {
    // The formula can veto the reset, which leaves the old skills in place. The base skill comes
    // from the unit's template, not from the current defaultSkill_.
    if (formula_->TryResetSkill(*this)) InitSkills(info_->BaseSkillID, skills);
}

Ref<SkillTemplate> InstanceUnit::DefaultSkill() const {
    return defaultSkill_ ? defaultSkill_->Data : nullptr;
}

Ref<SkillTemplate> InstanceUnit::getSkill(int skillID) const {
    const auto skill = getSkillState(skillID);
    return skill ? skill->Data : nullptr;
}

Ref<SkillState> InstanceUnit::getSkillState(int skillID) const {
    const auto found = std::ranges::find(skills_, skillID, &SkillState::ID);
    return found != skills_.end() ? *found : nullptr;
}

Ref<PlayerSkillChangedEvent> InstanceUnit::GetSkillEvent() const {
    auto event = MakeRef<PlayerSkillChangedEvent>(ID());
    event->unitFastCastRate = fastCastRate_;
    event->baseSkill = DefaultSkill();
    for (const auto& skill : skills_) {
        // The default skill already travels in baseSkill, so it is left out of the list.
        if (skill != defaultSkill_) event->skills->push_back(skill->Data);
    }
    return event;
}

std::vector<ClientStruct::UnitSkillStatus> InstanceUnit::GetCurrentSkillStatus() const {
    std::vector<ClientStruct::UnitSkillStatus> status;
    for (const auto& skill : skills_) status.push_back({skill->ID(), skill->PassTime()});
    return status;
}

// Launching

bool InstanceUnit::MayLaunch(const Ref<SkillState>& skill) {
    return skill && skill->TryLaunch() && formula_->TryLaunchSkill(*this, *skill);
}

// Makes the skill the unit's pending state and then charges for it. It returns null, with nothing
// spent, if the checks fail or if changeState refuses because the running or pending state blocks
// the new one. The new state does not start here but in a later updateState.
Ref<StateSkill> InstanceUnit::launchSkill(Ref<SkillState> skill, const LaunchSkillParam& param) {
    if (!MayLaunch(skill)) return nullptr;
    auto state = MakeRef<StateSkill>(*this, skill, param, skill->ActionSpeed());
    if (!changeState(state)) return nullptr;
    // From here on the launch is accepted. The costs are added as negative amounts, so a CostHP of
    // 20 changes the HP by -20.
    skill->NextAction();
    AddHP(-skill->Data->CostHP);
    AddMP(-skill->Data->CostMP);
    return state;
}

Ref<StateSkill> InstanceUnit::launchSkill(int skillID, const LaunchSkillParam& param) {
    const Ref<SkillState> skill = getSkillState(skillID);
    // The result of the lookup is not used: a skill outside the unit's set is not launched, even
    // if its template exists.
    if (!skill) NamedTemplate<SkillTemplate>(Templates(), skillID, *info_);
    return launchSkill(skill, param);
}

Ref<StateSkill> InstanceUnit::launchDefaultSkill(const LaunchSkillParam& param) {
    return launchSkill(defaultSkill_, param);
}

// Launches nothing despite its name. It runs the same checks as launchSkill and hands back the
// skill that passed them.
Ref<SkillState> InstanceUnit::tryLaunchSkill(int skillID) {
    const auto skill = getSkillState(skillID);
    return MayLaunch(skill) ? skill : nullptr;
}

/// The first skill to pass, going backwards round the list from a random place. Draws even when there are no skills.
template <class Test>
Ref<SkillState> InstanceUnit::PickRandomSkill(Test test) {
    const int count = Count(skills_);
    const int start = RandomN().Next(0, count);
    // A test that launches runs hooks, and those may replace the skill set.
    for (int step = count - 1; step >= 0 && Count(skills_) == count; --step) {
        // With 4 skills and a start of 1, the order is 0, 3, 2, 1, so the starting place comes
        // last. The local reference keeps the skill alive if the test replaces the set.
        const Ref<SkillState> skill = skills_[(start + step) % count];
        if (test(*skill)) return skill;
    }
    return nullptr;
}

// Tries to launch the suitable skills marked AutoLaunch, one after another. A refused launch
// leaves state null and the search moves on, so the first accepted launch ends it. Null means that
// none was accepted.
template <class Test>
Ref<StateSkill> InstanceUnit::LaunchAutoSkill(const LaunchSkillParam& param, Test suits) {
    Ref<StateSkill> state;
    PickRandomSkill([&](SkillState& skill) {
        if (skill.LaunchSkill->AutoLaunch && suits(*skill.Data)) state = launchSkill(RefTo(&skill), param);
        return state != nullptr;
    });
    return state;
}

Ref<StateSkill> InstanceUnit::launchRandomSkill(CastTarget expectTarget, const LaunchSkillParam& param) {
    return LaunchAutoSkill(param, [&](const SkillTemplate& skill) { return skill.ExpectTarget == expectTarget; });
}

Ref<StateSkill> InstanceUnit::launchRandomSkillForAll(const LaunchSkillParam& param) {
    return LaunchAutoSkill(param, [](const SkillTemplate&) { return true; });
}

// Only looks for a skill and launches nothing. The formula is not asked, so launchSkill may still
// refuse the skill found here.
Ref<SkillState> InstanceUnit::getRandomLaunchableExpectSkill(CastTarget expectTarget) {
    return PickRandomSkill([&](const SkillState& skill) {
        return skill.Data->ExpectTarget == expectTarget && skill.LaunchSkill->AutoLaunch && skill.TryLaunch();
    });
}

Ref<SkillState> InstanceUnit::getRandomLaunchableSkill() {
    // AutoLaunch is not looked at, so a skill that the automatic launches pass over can be
    // returned.
    return PickRandomSkill([](const SkillState& skill) { return skill.TryLaunch(); });
}

// Replaces a running skill by another aimed at the target, provided that the running state allows
// it. Repeating the same skill is tried first, and only if that fails does a random automatic
// skill get its chance.
bool InstanceUnit::cancelCurrentSkillToTarget(InstanceUnit& target, bool autoFocusNearTarget) {
    const auto running = As<StateSkill>(currentState_);
    if (!running || !running->IsCancelableBySkill) return false;

    const LaunchSkillParam param{.TargetUnitID = target.ID(), .AutoFocusNearTarget = autoFocusNearTarget};
    const SkillTemplate& combo = *running->Skill()->Data;
    // The launch stands last because it has side effects: it must not happen unless the skill is a
    // single action and the target is in reach.
    if (combo.IsSingleAction && IsTargetInSkillRange(combo, target) && launchSkill(running->Skill(), param)) {
        return true;
    }

    const auto reachesTarget = [&](const SkillTemplate& skill) {
        return Parent().IsAttackable(*this, target, skill.ExpectTarget, false) && IsTargetInSkillRange(skill, target);
    };
    return LaunchAutoSkill(param, reachesTarget) != nullptr;
}

// Targets

bool InstanceUnit::IsTargetInSkillRange(const SkillTemplate& skill, const InstanceUnit& unit) const {
    // Half the angle goes to each side: with a direction of 2.0 and an AttackAngle of 1.0, the fan
    // runs from 1.5 to 2.5 radians.
    return IsInFanAhead(*this, unit, skill.AttackRange, skill.AttackAngle / 2);
}

// Collects the units within AttackRange on all sides, whatever way this unit faces, and then has
// the zone reduce the list to those the skill may hit.
std::vector<InstanceUnit*> InstanceUnit::getSkillAttackableTargets(const SkillTemplate& skill) {
    auto targets =
        Parent().getObjectsRoundRange<InstanceUnit>(Collider::ObjectHitBodyTouchRound, X(), Y(), skill.AttackRange);
    Parent().getAttackableUnits(*this, targets, skill.ExpectTarget);
    return targets;
}

// Prefers a target in the skill's own fan, then one in the half circle ahead, then the nearest one
// anywhere in range. The first two steps take the first match in list order, not the nearest.
// Without targets it returns null and leaves directionChange as it was.
InstanceUnit* InstanceUnit::getSkillAttackableFirstTarget(const SkillTemplate& skill, bool& directionChange) {
    const auto targets = getSkillAttackableTargets(skill);
    if (targets.empty()) return nullptr;

    const auto firstWithin = [&](float halfAngle) {
        return std::ranges::find_if(targets, [&](const InstanceUnit* unit) {
            return IsInFanAhead(*this, *unit, skill.AttackRange, halfAngle);
        });
    };
    auto found = firstWithin(skill.AttackAngle / 2);
    // Set before the wider searches, so it is true whenever the chosen target lies outside the fan
    // of the skill as the unit now faces.
    directionChange = found == targets.end();
    if (found == targets.end()) found = firstWithin(CMath::PI_DIV_2);
    // The list is known not to be empty, so this last step finds a target and the result can be
    // dereferenced.
    if (found == targets.end()) found = std::ranges::min_element(targets, NearObjectSorter<InstanceUnit>{X(), Y()});
    return *found;
}

// Cool-downs

void InstanceUnit::updateSkills(int intervalMS) {
    for (const auto& skill : skills_) skill->Update(intervalMS);
}

// A skill that the unit does not have is passed over, and no event is queued for it.
void InstanceUnit::ClearSkillCD(int skillTemplateID) {
    if (const auto skill = getSkillState(skillTemplateID)) {
        skill->ClearCD();
        queueEvent(ClearedEvent(skillTemplateID));
    }
}

void InstanceUnit::ClearAllSkillCD() {
    for (const auto& skill : skills_) skill->ClearCD();
    // One event stands for the whole set, and it is queued even when the unit has no skills.
    queueEvent(ClearedEvent(kAllSkills));
}

void InstanceUnit::DecreaseSkillCD(int skillTemplateID, int updateTimeMS) {
    if (const auto skill = getSkillState(skillTemplateID)) {
        skill->DecreaseSkillCD(updateTimeMS);
        queueEvent(ShortenedByTimeEvent(skillTemplateID, updateTimeMS));
    }
}

void InstanceUnit::DecreaseAllSkillCD(int updateTimeMS) {
    for (const auto& skill : skills_) skill->DecreaseSkillCD(updateTimeMS);
    queueEvent(ShortenedByTimeEvent(kAllSkills, updateTimeMS));
}

// The same value goes to the skill and into the event, with no conversion between them.
void InstanceUnit::DecreaseSkillCD_Pct(int skillTemplateID, float percent) {
    if (const auto skill = getSkillState(skillTemplateID)) {
        skill->DecreaseSkillCD_Pct(percent);
        queueEvent(ShortenedByFractionEvent(skillTemplateID, percent));
    }
}

void InstanceUnit::DecreaseAllSkillCD_Pct(float percent) {
    for (const auto& skill : skills_) skill->DecreaseSkillCD_Pct(percent);
    queueEvent(ShortenedByFractionEvent(kAllSkills, percent));
}

}  // namespace tarvex::zone
