#pragma once

#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/view_trigger.h"

namespace tarvex::zone {

/// A tower. It shoots at the first enemy that comes into its guard range, until that one is gone or has left.
class InstanceBuilding : public InstanceUnit, public ViewTrigger::ViewTriggerListener {
public:
    InstanceBuilding(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level);

    bool Moveable() const override { return false; }
    bool SyncPos() const override { return false; }
    bool IsNoneBlock() const override { return true; }

protected:
    void onUpdate() override;
    void onResetAI() override;

    void onObjectEnterView(ViewTrigger& src, InstanceZoneObject& obj) override;
    void onObjectLeaveView(ViewTrigger&, InstanceZoneObject&) override {}
    bool select(ViewTrigger& src, InstanceZoneObject& obj) override;

private:
    void KeepShooting();
    void ForgetTarget();

    ViewTriggerRoundBody view_;  // off while it has a target
    InstanceUnit* target_ = nullptr;
};

}  // namespace tarvex::zone
