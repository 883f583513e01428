#pragma once

// Consoles, overlays and test battles for content authors.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterDevtools();

}  // namespace tarvex::game
