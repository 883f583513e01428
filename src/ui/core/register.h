#pragma once

namespace tarvex::ui {

/// Describes the classes of the UI framework that scripts reach.
void RegisterUICoreTypes();

}  // namespace tarvex::ui
