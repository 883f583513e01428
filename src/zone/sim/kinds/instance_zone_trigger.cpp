/*
 * Casts by itself whenever it is idle: first a skill aimed at a neighbour, and if none starts, a
 * random one at its own position.
 */
#include "zone/sim/kinds/instance_zone_trigger.h"

#include "zone/sim/ai/targeting.h"
#include "zone/sim/states/basic_states.h"

namespace tarvex::zone {

void InstanceZoneTrigger::onUpdate() {
    InstanceUnit::onUpdate();
    if (IsPaused() || IsNoneSkill() || !IsInState<StateIdle>()) return;
    if (!doSomething()) launchRandomSkillForAll({.SpellTargetPos = Pos()});
}

bool InstanceZoneTrigger::doSomething() {
    // Without a guard range no neighbour is sought, and onUpdate goes straight to the random
    // skill.
    if (Info()->GuardRange <= 0) return false;
    const auto forAllies = getRandomLaunchableExpectSkill(CastTarget::Alias);
    const auto forEnemies = getRandomLaunchableExpectSkill(CastTarget::Enemy);
    const auto forAnybody = getRandomLaunchableExpectSkill(CastTarget::EveryOne);
    if (!forAllies && !forEnemies && !forAnybody) return false;

    for (const InstanceUnit* other : ShuffledNeighbours(*this)) {
        if (tryAutoLaunch(other->Force() == Force() ? forAllies : forEnemies, *other)) return true;
        if (tryAutoLaunch(forAnybody, *other)) return true;
    }
    return false;
}

bool InstanceZoneTrigger::tryAutoLaunch(const Ref<SkillState>& skill, const InstanceUnit& target) {
    // A launch that fails gives false, so the search goes on to the next choice or neighbour.
    return launchSkill(skill, AimedAt(target)) != nullptr;
}

}  // namespace tarvex::zone
