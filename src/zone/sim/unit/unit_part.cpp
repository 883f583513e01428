/*
 * Takes a weak hold on the unit's life, which IsGone later checks for expiry.
 */
#include "zone/sim/unit/unit_part.h"

#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

UnitPart::UnitPart(const InstanceUnit& unit) : unitLife_(unit.Life()) {}

}  // namespace tarvex::zone
