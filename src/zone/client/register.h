#pragma once

namespace tarvex::zone {

/// Describes the mirrored objects, as scripts read them through a unit's view, and the battle rules beneath.
void RegisterZoneClientTypes();

}  // namespace tarvex::zone
