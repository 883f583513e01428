#pragma once

namespace tarvex::game {

/// Describes every class of the client, for scenes, files and scripts. May be repeated.
void RegisterShellTypes();

}  // namespace tarvex::game
