#pragma once

namespace tarvex::zone {

/// Describes the zone and all that lives in it. Part of `RegisterZoneTypes`.
void RegisterSimulationTypes();

}  // namespace tarvex::zone
