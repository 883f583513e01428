// A unit's list of reflexes.

#include "zone/model/named_template.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/unit/trigger_state.h"

namespace tarvex::zone {

Ref<TriggerState> InstanceUnit::findTrigger(int triggerID) const {
    const auto found = std::ranges::find(triggers_, triggerID, [](const auto& trigger) { return trigger->Data()->ID; });
    return found != triggers_.end() ? *found : nullptr;
}

bool InstanceUnit::addTrigger(int triggerID, const BuffState* buff) {
    return addTrigger(NamedTemplate<UnitTriggerTemplate>(Templates(), triggerID, *info_), buff);
}

bool InstanceUnit::addTrigger(const Ref<UnitTriggerTemplate>& trigger, const BuffState* buff) {
    if (!trigger) return false;
    auto held = findTrigger(trigger->ID);
    if (!held) held = triggers_.emplace_back(MakeRef<TriggerState>(trigger, *this));
    held->Causes.insert(buff);
    return false;
}

void InstanceUnit::addTriggers(const std::vector<Ref<LaunchTrigger>>& triggers) {
    for (const auto& launch : triggers) {
        if (launch) addTrigger(launch->TriggerTemplateID);
    }
}

void InstanceUnit::removeTrigger(int triggerID) {
    std::erase(triggers_, findTrigger(triggerID));
}

/// Called by the constructor, so that the unit's triggers react ahead of every other handler.
void InstanceUnit::ListenForTriggers() {
    OnDamage.Add([](InstanceUnit& unit, InstanceUnit* attacker, int, AttackSource& source) {
        unit.FireTriggers(&TriggerState::IsDamageTrigger, attacker, source);
    });
    OnAttack.Add([](InstanceUnit& unit, InstanceUnit& target, int, AttackSource& source) {
        unit.FireTriggers(&TriggerState::IsAttackTrigger, &target, source);
    });
}

void InstanceUnit::FireTriggers(bool TriggerState::* listens, InstanceUnit* other, const AttackSource& source) {
    // A trigger's buff may add and remove triggers. Those added wait for the next hit; those removed stay silent.
    for (const auto& trigger : std::vector(triggers_)) {
        const bool isStillHeld = findTrigger(trigger->Data()->ID) == trigger;
        if (isStillHeld && (*trigger).*listens && trigger->Test(source)) trigger->Start(other);
    }
}

}  // namespace tarvex::zone
