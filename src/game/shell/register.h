#pragma once

namespace tarvex::game {

/// Describes every class of the client, for scenes, files and scripts. Again is harmless.
void RegisterShellTypes();

}  // namespace tarvex::game
