/*
 * Registers the factory base with reflection and exposes `Formula` as a property that is read
 * through the virtual getter.
 */
#include "zone/model/plugin/instance_zone_factory.h"

#include "core/reflection/describe.h"
#include "zone/model/plugin/formula.h"

namespace tarvex::zone {

void InstanceZoneFactory::Describe() {
    Class<InstanceZoneFactory>("VizireVA.Zone.Instance.InstanceZoneFactory")
        .Property("Formula", &InstanceZoneFactory::Formula);
}

}  // namespace tarvex::zone
