#pragma once

#include <vector>

#include "core/util/ref.h"

namespace tarvex::zone {

class InstanceUnit;
class InstanceZoneObject;
class StateFollowAndAttack;
struct LaunchSkillParam;

/// A unit's memory of whom it is after. It outlasts the skills that interrupt the chase, so that the same state is
/// taken up again after each.
class Chase {
public:
    /// Requests the chase of an enemy. False, with nothing changed, when the unit has no skill or the target is missing
    /// or not active.
    bool Start(InstanceUnit& unit, InstanceUnit* target, bool autoFocusNearTarget = false);
    void Drop() { state_ = nullptr; }

    // None while there is no chase.
    const Ref<StateFollowAndAttack>& State() const { return state_; }
    InstanceUnit* Target() const;
    InstanceUnit* ActiveTarget() const;

private:
    Ref<StateFollowAndAttack> state_;
};

/// `obj` as a unit that `unit` may choose as its enemy, or none.
InstanceUnit* AsEnemyOf(InstanceUnit& unit, InstanceZoneObject& obj);

/// The active units within `unit`'s guard range, in random order.
std::vector<InstanceUnit*> ShuffledNeighbours(InstanceUnit& unit);

/// Names the unit, and the point where it stands now.
LaunchSkillParam AimedAt(const InstanceUnit& target);

}  // namespace tarvex::zone
