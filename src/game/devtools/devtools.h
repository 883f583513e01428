#pragma once

// Consoles, overlays and test battles for content authors.
// The shell and the neighbours include only this header.
//
// All of them are components that only content brings into a scene. The sample's script `common/DevTools.lua` does, if
// the app configuration sets "DevTools".

namespace tarvex::game {

void RegisterDevtools();

}  // namespace tarvex::game
