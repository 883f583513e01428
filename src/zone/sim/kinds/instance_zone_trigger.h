#pragma once

#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

/// A fixed device of the level, such as a trap or an aura, with no body and never a target. Whenever it is idle it
/// casts an automatic skill: at a unit in its guard range if it can, otherwise at its own position.
class InstanceZoneTrigger : public InstanceUnit {
public:
    InstanceZoneTrigger(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level)
        : InstanceUnit(zone, info, std::move(name), force, level) {}

    bool IntersectMap() const override { return false; }
    bool IntersectObj() const override { return false; }
    bool Moveable() const override { return false; }
    bool IsActive() const override { return false; }
    bool IsAttackable() const override { return false; }

protected:
    void onUpdate() override;

private:
    /// Whether it launched a skill at a unit.
    bool doSomething();
    bool tryAutoLaunch(const Ref<SkillState>& skill, const InstanceUnit& target);
};

}  // namespace tarvex::zone
