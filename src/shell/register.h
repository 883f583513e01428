#pragma once

namespace tarvex::shell {

/// Describes every class of the client, for scenes, files and scripts. Again is harmless.
void RegisterShellTypes();

}  // namespace tarvex::shell
