#pragma once

#include "platform/engine/scene/entity.h"

namespace tarvex::widgets {
class Root;
class WidgetCamera;
}  // namespace tarvex::widgets

namespace tarvex::ui {

/// The layer of the scene's widgets, "UI Root", and the way between its positions, the screen's and the scene's. Widget
/// positions count from the middle of the screen. What needs a missing camera or root throws. Scripts find these
/// functions in `Util`. Frame thread only.
class WidgetLayer {
public:
    using Entity = engine::Entity;
    using Vec3 = engine::Vec3;

    // Null while the scene has none.
    static Entity* WgtRoot();
    static widgets::Root* UIRoot();
    static widgets::WidgetCamera* UICamera();
    /// Takes the place of "UI Root/Camera" while it lives.
    static void SetUICamera(widgets::WidgetCamera* camera);
    static void SetUICameraSize(float size);
    /// Whether a widget is taking text.
    static bool isInputGUI();

    /// The screen point of a widget.
    static Vec3 GetWgtScreen(const Entity& widget) { return GetScrenPos(widget.Position()); }
    static Vec3 GetScrenPos(Vec3 pos);
    static Vec3 GetWgtPositionScale(Vec3 screenPos);
    /// Of a point of the scene.
    static Vec3 GetWgtPosition(Vec3 position);
    static Vec3 GetWgtPosition(const Entity& widget) { return GetWgtPositionScale(GetWgtScreen(widget)); }
    static Vec3 GetScrFromWgtScale(Vec3 posOffset);
    /// The point of the scene behind a widget, `z` away from the main camera.
    static Vec3 GetWorldPositionFromWgt(const Entity& widget, float z);
    /// Fits a field of view to the height of the layer.
    static float getCameraFOV(float currentFOV);
};

}  // namespace tarvex::ui
