/*
 * Turns points of widgets, the screen and the scene into one another. The screen is the common
 * step: the widget camera projects widgets onto it, the main camera projects the scene, and the
 * root's units per pixel scale between screen and widgets. The root and a chosen camera are kept
 * in one shared Known and looked up anew by each conversion.
 */
#include "game/toolkit/scene/widget_layer.h"

#include "core/util/singleton.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/widget_camera.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {
namespace {

using engine::Camera;
using engine::Screen;
using engine::Vec3;

/// The height of the layer for which fields of view are given.
constexpr float kReferenceHeight = 575;

struct Known {
    /// Remembered, so that it is also found while it is inactive.
    engine::Handle<engine::Entity> root;
    engine::Handle<widgets::WidgetCamera> chosenCamera;

    static Known& Instance() { return Singleton<Known>::Get(); }
};

}  // namespace

engine::Entity* WidgetLayer::WgtRoot() {
    engine::Handle<Entity>& root = Known::Instance().root;
    // The search runs again only while no root has been found or after the remembered one has
    // gone.
    if (!root) root = Entity::Find("UI Root");
    return root.Get();
}

widgets::Root* WidgetLayer::UIRoot() {
    return WgtRoot() ? WgtRoot()->Get<widgets::Root>() : nullptr;
}

widgets::WidgetCamera* WidgetLayer::UICamera() {
    if (widgets::WidgetCamera* chosen = Known::Instance().chosenCamera.Get()) return chosen;
    return WgtExtraMan::Instance().UICamera();
}

void WidgetLayer::SetUICamera(widgets::WidgetCamera* camera) {
    Known::Instance().chosenCamera = camera;
}

void WidgetLayer::SetUICameraSize(float size) {
    Require(UICamera()).View().OrthographicSize = size;
}

bool WidgetLayer::isInputGUI() {
    const Entity* selected = widgets::WidgetCamera::Selected();
    return selected && selected->Get<widgets::TypingTarget>();
}

Vec3 WidgetLayer::GetScrenPos(Vec3 pos) {
    return Require(UICamera()).View().WorldToScreen(pos);
}

// With 0.5 units per pixel on a 1000 by 600 screen, the point (700, 300) lies 200 pixels right of
// the middle and becomes (100, 0). The depth z passes through unscaled.
Vec3 WidgetLayer::GetWgtPositionScale(Vec3 screenPos) {
    const engine::Vec2 middle(Screen::Width() / 2, Screen::Height() / 2);
    return {(engine::Vec2(screenPos) - middle) * Require(UIRoot()).UnitsPerPixel(), screenPos.z};
}

Vec3 WidgetLayer::GetWgtPosition(Vec3 position) {
    return GetWgtPositionScale(Require(Camera::Main()).WorldToScreen(position));
}

// Takes an offset, not a point, so the middle of the screen is not subtracted; z is scaled with
// the rest.
Vec3 WidgetLayer::GetScrFromWgtScale(Vec3 posOffset) {
    return posOffset * Require(UIRoot()).UnitsPerPixel();
}

Vec3 WidgetLayer::GetWorldPositionFromWgt(const Entity& widget, float z) {
    return Require(Camera::Main()).ScreenToWorld({engine::Vec2(GetWgtScreen(widget)), z});
}

// A layer 690 high turns 50 degrees into 60, as 690 / 575 is 1.2.
float WidgetLayer::getCameraFOV(float currentFOV) {
    return currentFOV * (static_cast<float>(Require(UIRoot()).DesignHeight()) / kReferenceHeight);
}

}  // namespace tarvex::ui
