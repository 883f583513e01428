#pragma once

#include "zone/sim/ai/targeting.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

class HateSystem;

/// A neutral creature that guards overlook. Hit or bumped into, it fights its enemies in the order it made them, and
/// stays wherever the fight ends.
class InstanceNature : public InstanceUnit {
public:
    InstanceNature(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level);

    bool IsNature() const override { return true; }
    void followAndAttack(InstanceUnit* src) { chase_.Start(*this, src); }

protected:
    void onMoveBlockWithObject(InstanceZoneObject& obj) override;
    void onStateChanged(State* oldState, State& state) override;
    void onDamaged(InstanceUnit& attacker, AttackSource& source, int reduceHP) override;
    void onResetAI() override;

private:
    Ref<HateSystem> hate_;
    Chase chase_;
};

}  // namespace tarvex::zone
