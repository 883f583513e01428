/*
 * Enters enemies that hit or block the creature in its hate list, and asks that list for the next
 * target on every such blow and whenever the unit turns idle.
 */
#include "zone/sim/kinds/instance_nature.h"

#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/model/template_manager.h"
#include "zone/sim/ai/hate_system.h"
#include "zone/sim/states/basic_states.h"

namespace tarvex::zone {

InstanceNature::InstanceNature(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force,
                               int level)
    : InstanceUnit(zone, info, std::move(name), force, level),
      hate_(TemplateManager::Factory()->CreateHateSystem(*this)) {}

void InstanceNature::onMoveBlockWithObject(InstanceZoneObject& obj) {
    InstanceUnit* enemy = AsEnemyOf(*this, obj);
    if (IsNoneSkill() || !enemy) return;
    hate_->Add(*enemy);
    followAndAttack(enemy);
}

void InstanceNature::onStateChanged(State*, State& state) {
    if (state.Is<StateIdle>()) followAndAttack(hate_->GetHated());
}

void InstanceNature::onDamaged(InstanceUnit& attacker, AttackSource&, int) {
    if (IsNoneSkill() || !AsEnemyOf(*this, attacker)) return;
    hate_->Add(attacker);
    followAndAttack(hate_->GetHated());
}

void InstanceNature::onResetAI() {
    // The chase and the list must be emptied before idle(), because turning idle makes
    // onStateChanged fetch a new target from the list.
    chase_.Drop();
    hate_->Clear();
    idle();
}

}  // namespace tarvex::zone
