#pragma once

namespace tarvex::zone {

/// Describes the static data: templates, scenes, the default plug-in and the scene editor's messages.
void RegisterDataTypes();

}  // namespace tarvex::zone
