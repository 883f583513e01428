/*
 * Puts a zone into the weak slot and any other value into the strong one, so a dead zone reads as
 * the untouched, null strong slot.
 */
#include "zone/sim/support/kept_value.h"

#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

KeptValue::KeptValue(Value value) {
    auto* zone = value.IsGone() ? nullptr : dynamic_cast<InstanceZone*>(value.ToObject());
    if (zone) {
        zone_ = WeakTo(zone);
    } else {
        value_ = std::move(value);
    }
}

Value KeptValue::Get() const {
    const Ref<InstanceZone> zone = zone_.Lock();
    return zone ? Value(zone.get()) : value_;
}

}  // namespace tarvex::zone
