#pragma once

#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

/// A companion that nothing blocks and nobody can choose as a target. It follows its master, dies with it, and in idle
/// moments casts its automatic skills on whoever is near.
class InstancePet : public InstanceUnit {
public:
    InstancePet(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level)
        : InstanceUnit(zone, info, std::move(name), force, level) {}

    /// None until the game sets one.
    InstanceUnit* Master() const { return master_; }
    void SetMaster(InstanceUnit* master);
    void followMaster();

    bool IntersectMap() const override { return false; }
    bool IntersectObj() const override { return false; }
    bool IsActive() const override { return false; }

protected:
    void onUpdate() override;

private:
    void StayWithMaster();
    void doSomething();
    bool tryAutoLaunch(const Ref<SkillState>& skill, InstanceUnit& target);

    InstanceUnit* master_ = nullptr;
    Ref<State> followMaster_;
};

}  // namespace tarvex::zone
