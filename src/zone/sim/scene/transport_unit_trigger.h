#pragma once

#include <cstdint>
#include <string>

#include "zone/model/templates/unit_info.h"
#include "zone/sim/scene/trigger.h"

namespace tarvex::zone {

class InstanceFlag;
class InstanceUnit;
class ZoneRegion;

/// Moves the units that enter a region to another flag. Make it as a `Ref`; the region keeps it once it is bound.
class TransportUnitTrigger : public Trigger {
public:
    TransportUnitTrigger(InstanceZone& zone, std::string name) : Trigger(zone), Name(std::move(name)) {}

    /// Does nothing if no flag is called `NextPositionName`.
    void bindToRegion(ZoneRegion& region);
    bool Select(const InstanceUnit& unit) const;

    std::string Name;
    std::string NextPositionName;
    UnitInfo::UnitType AcceptUnitType = UnitInfo::UnitType::TYPE_PLAYER;
    bool AcceptUnitTypeForAll = false;
    std::uint8_t AcceptForce = 0;
    bool AcceptForceForAll = false;
    Ref<LaunchEffect> TransportEffect;

private:
    void onUnitEnter(ZoneRegion& region, InstanceUnit& unit);

    InstanceFlag* next_ = nullptr;
};

}  // namespace tarvex::zone
