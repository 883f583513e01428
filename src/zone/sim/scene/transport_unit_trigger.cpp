/*
 * Sends the accepted units that enter a region to another flag. Set `NextPositionName` and
 * register that flag before `bindToRegion`, which looks it up once; `onUnitEnter` relies on the
 * result being there.
 */
#include "zone/sim/scene/transport_unit_trigger.h"

#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/scene/zone_region.h"

namespace tarvex::zone {

void TransportUnitTrigger::bindToRegion(ZoneRegion& region) {
    next_ = Zone().getFlag(NextPositionName);
    if (!next_) return;
    region.OnUnitEnter.Add(
        [self = RefTo(this)](ZoneRegion& entered, InstanceUnit& unit) { self->onUnitEnter(entered, unit); });
}

bool TransportUnitTrigger::Select(const InstanceUnit& unit) const {
    // Both tests must pass, and each has its own override. With the defaults, only players of
    // force 0 are moved.
    return (AcceptUnitTypeForAll || unit.Info()->UType == AcceptUnitType) &&
           (AcceptForceForAll || unit.Force() == AcceptForce);
}

void TransportUnitTrigger::onUnitEnter(ZoneRegion& region, InstanceUnit& unit) {
    if (!Select(unit)) return;
    // The effect appears at the centre of the region, not where the unit stood.
    if (TransportEffect) Zone().queueEvent(MakeRef<AddEffectEvent>(region.X(), region.Y(), TransportEffect));
    unit.transport(next_->X(), next_->Y());
    unit.resetAI();
    // Arriving is not entering, or two facing transporters would throw the unit back and forth.
    if (auto* destination = dynamic_cast<ZoneRegion*>(next_)) destination->addInRegion(unit);
}

}  // namespace tarvex::zone
