#pragma once

namespace tarvex::data {

/// Describes the tables, the player's data and all that they stand on. No row can be read before this.
/// May be repeated.
void RegisterDataTypes();

}  // namespace tarvex::data
