/*
 * Picks and remembers whom a unit fights: Chase keeps one follow-and-attack state per target and
 * hands it to the unit, while the free functions filter, gather and aim at candidates for it.
 */
#include "zone/sim/ai/targeting.h"

#include "core/util/cutils.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/follow_states.h"

namespace tarvex::zone {

using CastTarget = SkillTemplate::CastTarget;

bool Chase::Start(InstanceUnit& unit, InstanceUnit* target, bool autoFocusNearTarget) {
    if (!target || !target->IsActive() || unit.IsNoneSkill()) return false;
    // The state is rebuilt only for a different target. For the same one it is requested again as
    // it is, and autoFocusNearTarget has no effect.
    if (Target() != target) {
        state_ = MakeRef<StateFollowAndAttack>(unit, *target, CastTarget::Enemy, autoFocusNearTarget);
    }
    unit.changeState(state_);
    return true;
}

InstanceUnit* Chase::Target() const {
    return state_ ? &state_->TargetUnit() : nullptr;
}

// Target() still names the unit after the state has stopped running; this one does not.
InstanceUnit* Chase::ActiveTarget() const {
    return state_ && state_->IsActive() ? Target() : nullptr;
}

InstanceUnit* AsEnemyOf(InstanceUnit& unit, InstanceZoneObject& obj) {
    InstanceUnit* other = obj.AsUnit();
    // The unit itself is ruled out here, before the zone's rules are asked.
    if (!other || other == &unit) return nullptr;
    return unit.Parent().IsAttackable(unit, *other, CastTarget::Enemy, /*whiplash_dead=*/false) ? other : nullptr;
}

std::vector<InstanceUnit*> ShuffledNeighbours(InstanceUnit& unit) {
    auto units = unit.Parent().getObjectsRoundRange<InstanceUnit>(Collider::ObjectPosIncludeInRound, unit.X(), unit.Y(),
                                                                  unit.Info()->GuardRange);
    std::erase_if(units, [](const InstanceUnit* other) { return !other->IsActive(); });
    CUtils::RandomList(unit.RandomN(), units);
    return units;
}

LaunchSkillParam AimedAt(const InstanceUnit& target) {
    return {.TargetUnitID = target.ID(), .SpellTargetPos = target.Pos()};
}

}  // namespace tarvex::zone
