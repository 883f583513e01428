/*
 * Registers the unit-side classes for reflection and scripts: Random is described here by hand,
 * while the others bring their own static Describe.
 */
#include "zone/sim/unit/register.h"

#include "core/reflection/describe.h"
#include "core/util/random.h"
#include "zone/model/templates/trigger_conditions.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/kinds/instance_summon.h"
#include "zone/sim/unit/buff_state.h"
#include "zone/sim/unit/trigger_state.h"

namespace tarvex::zone {

void RegisterUnitTypes() {
    // Scripts reach the zone's generator through a unit's `get_random`.
    Class<Random>("VizireVA.Random")
        .Method("Next", Overload<>(&Random::Next))
        .Method("Next", Overload<std::int32_t>(&Random::Next))
        .Method("Next", Overload<std::int32_t, std::int32_t>(&Random::Next))
        .Method("NextDouble", &Random::NextDouble);

    // Each class is registered by its own explicit call, so a further class with a Describe needs
    // a line here to be included by this function.
    InstanceUnit::Describe();
    SkillState::Describe();
    BuffState::Describe();
    TriggerState::Describe();
    AbstractTriggerEvent::Describe();
    UnitStatistic::Describe();
    AttackSource::Describe();
    InstanceSpell::Describe();
    InstanceSummon::Describe();
}

}  // namespace tarvex::zone
