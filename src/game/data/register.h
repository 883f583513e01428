#pragma once

namespace tarvex::data {

/// Describes the tables, the player's data and all that they stand on. No row can be read before this; again is
/// harmless.
void RegisterDataTypes();

}  // namespace tarvex::data
