#pragma once

namespace tarvex::ui {

/// Describes the stage, the layout manager and the overlays, and what they stand on, for scripts. May be repeated.
void RegisterUIRenderTypes();

}  // namespace tarvex::ui
