#pragma once

namespace tarvex::zone {

/// Describes the engine's kinds of unit, with their states and hate lists.
void DescribeUnitKinds();

}  // namespace tarvex::zone
