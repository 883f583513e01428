#pragma once

#include <cstdint>
#include <unordered_set>

#include "zone/sim/unit/unit_part.h"

namespace tarvex::zone {

class AttackSource;
class BuffState;
class InstanceUnit;
class UnitTriggerTemplate;

/// A unit's record of one reflex: which of its events it reacts to, and its cool-down in zone time.
class TriggerState : public UnitPart {
public:
    TriggerState(Ref<UnitTriggerTemplate> data, InstanceUnit& unit);

    const Ref<UnitTriggerTemplate>& Data() const { return data_; }
    /// The cool-down is over.
    bool IsActive() const;
    /// Whether it fires for this attack. Stops at the first condition that fails, so later ones draw nothing.
    bool Test(const AttackSource& source);
    /// Fires. `target` is the unit on the other side of the hit, if any.
    void Start(InstanceUnit* target);

    static void Describe();

    bool IsDamageTrigger = false;  ///< Looks at the hits that its owner takes.
    bool IsAttackTrigger = false;  ///< Looks at the hits that its owner deals.

    /// Why the unit has it: buffs, and null for anything else. It goes with the last of them.
    std::unordered_set<const BuffState*> Causes;

private:
    Ref<UnitTriggerTemplate> data_;
    InstanceUnit& owner_;
    std::int64_t launchTime_;
};

}  // namespace tarvex::zone
