#pragma once

// The bag, the smithy and the equipment lists.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterItems();

}  // namespace tarvex::game
