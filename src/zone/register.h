#pragma once

namespace tarvex::zone {

/// Describes every class of the zone library, so that data files, messages and scripts can name it. Harmless to
/// repeat. The first use of `TemplateManager` calls it.
void RegisterZoneTypes();

}  // namespace tarvex::zone
