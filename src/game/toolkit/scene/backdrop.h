#pragma once

namespace tarvex::ui {

/// What lies behind the interface. Each screen says what it wants there, and so may a form that needs something else;
/// nobody restores anything. The default is the blurred city, as the player left it.
struct Backdrop {
    /// Each brings its light, its place for the main camera and its HUD. Whoever owns one follows
    /// `ToolkitEvents::SceneChosen`.
    enum Scene { None, City, DrillGround, Battle };

    Scene scene = None;
    /// A blurred still in place of what the main camera sees.
    bool blurred = true;

    bool operator==(const Backdrop&) const = default;
};

/// Shows what the topmost open form or else the screen asks for. Called whenever either changes, and by nobody else.
void UpdateBackdrop();

}  // namespace tarvex::ui
