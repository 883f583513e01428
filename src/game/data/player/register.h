#pragma once

namespace tarvex::data {

/// The player's half of `RegisterDataTypes`, which calls it.
void DescribePlayerData();

}  // namespace tarvex::data
