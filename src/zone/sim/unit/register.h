#pragma once

namespace tarvex::zone {

/// Describes the unit, its records, its attacks, and the spells and summons that it brings about.
void RegisterUnitTypes();

}  // namespace tarvex::zone
