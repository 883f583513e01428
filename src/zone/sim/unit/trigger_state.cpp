/*
 * Decides whether a unit's reflex answers an attack, and carries out what it does. The constructor
 * reads the marks on the condition types to learn which side of a hit matters. Test checks the
 * cool-down and then the conditions, but changes no launch time, so the cool-down begins in Start.
 * Both take their time from the owner's zone.
 */
#include "zone/sim/unit/trigger_state.h"

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/reflection/type.h"
#include "zone/model/plugin/formula.h"
#include "zone/model/templates/marks.h"
#include "zone/model/templates/unit_trigger_template.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

namespace {

// The order decides when a source has several origins: a skill goes before a spell, and a spell
// before a buff. With none of them the type stays empty.
std::optional<AttackType> TypeOfAttack(const AttackSource& source) {
    if (source.FromSkill) return AttackType::SkillAttack;
    if (source.FromSpell) return AttackType::SpellAttack;
    if (source.FromBuff) return AttackType::BuffAttack;
    return {};
}

}  // namespace

bool AbstractTriggerEvent::Test(InstanceUnit& unit, const AttackSource& source) const {
    return Holds({TypeOfAttack(source), unit.CurrentHP(), unit.MaxHP(), unit.RandomN()});
}

void AbstractTriggerEvent::Describe() {
    using T = AbstractTriggerEvent;
    // A script may pass a null source, which is replaced by a default one because Test takes a
    // reference.
    Class<T, IExternalizable>("VizireVA.Zone.UnitTriggers.AbstractTriggerEvent")
        .Method("Test", [](const T& self, InstanceUnit& unit,
                           const AttackSource* source) { return self.Test(unit, source ? *source : AttackSource()); })
        .Method("Clone", &T::Clone);
}

// The launch time starts one cool-down before zone time 0, so a new trigger need not wait: with
// 5000 it is -5000, and the sum in IsActive is 0. It reads `data_`, which is declared first,
// because `data` has been moved from by then.
TriggerState::TriggerState(Ref<UnitTriggerTemplate> data, InstanceUnit& unit)
    : UnitPart(unit), data_(std::move(data)), owner_(unit), launchTime_(-std::int64_t{data_->CoolDownTimeMS}) {
    using Events = marks::UnitTriggerEventType;
    for (const auto& condition : data_->Triggers) {
        const Events* events = condition ? condition->GetType().FindMark<Events>() : nullptr;
        // A condition without the mark sets neither flag, but Test still asks it.
        if (!events) continue;
        IsDamageTrigger |= events->Has(Events::DamageHandler);
        IsAttackTrigger |= events->Has(Events::AttackHandler);
    }
}

bool TriggerState::IsActive() const {
    // The comparison is strict: launched at 12000 with a cool-down of 5000, it is active again
    // from 17001.
    return launchTime_ + data_->CoolDownTimeMS < owner_.Parent().PassTimeMS();
}

bool TriggerState::Test(const AttackSource& source) {
    // With no conditions the trigger passes as soon as its cool-down is over. A null entry counts
    // as passed, and the formula can refuse before the condition itself is asked.
    return IsActive() && std::ranges::all_of(data_->Triggers, [&](const auto& condition) {
               return !condition || (owner_.Formula().TryLaunchTrigger(owner_, *data_, *condition, source) &&
                                     condition->Test(owner_, source));
           });
}

void TriggerState::Start(InstanceUnit* target) {
    InstanceZone& zone = owner_.Parent();
    // Set before the effects, so that if they lead back to this trigger it is found inactive. Even
    // a cool-down of 0 blocks a second firing at the same zone time.
    launchTime_ = zone.PassTimeMS();
    // Without a target the aim is unit ID 0 at the owner's own position.
    const LaunchSkillParam aim{target ? target->ID() : 0, target ? target->Pos() : owner_.Pos()};

    owner_.PlayEffect(data_->DoEffect);
    if (data_->DoSpell) zone.unitLaunchSpell(owner_, data_->DoSpell, owner_.X(), owner_.Y(), 0, aim.SpellTargetPos);
    if (data_->DoBuff) owner_.addBuff(*data_->DoBuff, &owner_);
    if (data_->DoSkill) owner_.launchSkill(data_->DoSkill->SkillID, aim);
    owner_.Formula().OnTriggerStart(owner_, *this, target);
}

void TriggerState::Describe() {
    using T = TriggerState;
    Class<T>("VizireVA.Zone.Instance.InstanceUnit+TriggerState")
        .Mark(UnsafeWhenGone{})
        .Property("Data", &T::Data)
        .Property("IsActive", &T::IsActive)
        .Field("IsDamageTrigger", &T::IsDamageTrigger)
        .Field("IsAttackTrigger", &T::IsAttackTrigger)
        .Method("Test", &T::Test)
        .Method("Start", &T::Start);
}

}  // namespace tarvex::zone
