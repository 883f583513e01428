/*
 * Moves a picture along with the pointer during a drag and ends the drag when the pointer is
 * released. Both setup() overloads set the pictures and then call BeginDrag(), which stores the
 * drag's state. OnUpdate() follows the pointer and notes a release in released_; OnFixedUpdate()
 * acts on that note, calls the empty-drop callback if one is due, and returns to the resting
 * picture through clear().
 */
#include "ui/widgets/cursor.h"

#include "platform/engine/input/input.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/render/texture.h"
#include "platform/widgets/tweens.h"
#include "platform/widgets/widget_camera.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {
namespace {

using engine::Input;
using widgets::WidgetCamera;

constexpr float kDepthWithoutCamera = -50;

}  // namespace

void WgtExtraCursor::OnStart() {
    // Has to run before the first setup() with a texture, or that texture would be taken for the
    // resting one.
    if (texIcon) restingTexture_ = texIcon->Image;
}

void WgtExtraCursor::OnDestroy() {
    emptyDrop_ = nullptr;
    userData_ = {};
}

void WgtExtraCursor::setup(const Ref<widgets::Atlas>& atlas, const std::string& spriteName, const Value& userData,
                           bool isDragAndDrop, EmptyDropCallback emptyDropCB) {
    SetPictures(atlas, spriteName, nullptr);
    BeginDrag(userData, isDragAndDrop, std::move(emptyDropCB));
}

void WgtExtraCursor::setup(const Ref<engine::Texture>& tex, const Value& userData, bool isDragAndDrop,
                           EmptyDropCallback emptyDropCB) {
    SetPictures(nullptr, "", tex);
    BeginDrag(userData, isDragAndDrop, std::move(emptyDropCB));
}

void WgtExtraCursor::SetPictures(const Ref<widgets::Atlas>& atlas, const std::string& spriteName,
                                 const Ref<engine::Texture>& tex) {
    if (sprIcon) {
        sprIcon->Sheet = atlas;
        sprIcon->SpriteName = spriteName;
        // Each setup() passes null for the picture it does not use, which switches that one off,
        // so the sprite and the texture are not shown together.
        sprIcon->SetEnabled(atlas != nullptr);
        sprIcon->FitContent();
    }
    if (texIcon) {
        texIcon->Image = tex;
        texIcon->SetEnabled(tex != nullptr);
        texIcon->FitContent();
    }
}

void WgtExtraCursor::BeginDrag(const Value& userData, bool isDragAndDrop, EmptyDropCallback emptyDropCB) {
    origin_ = WidgetCamera::Hovered();
    userData_ = userData;
    isDragAndDrop_ = isDragAndDrop;
    emptyDrop_ = std::move(emptyDropCB);
    // Puts the new picture under the pointer at once instead of leaving it at its old place until
    // the next update.
    OnUpdate();
}

void WgtExtraCursor::OnUpdate() {
    const bool markIsDue = goClicker && Input::AnyPress();
    if (!HasPicture() && !markIsDue) return;
    FollowPointer();
    // Kept in a flag because fixed updates do not run in step with frames: a release seen in one
    // frame could be over by the time OnFixedUpdate() runs.
    if (isDragAndDrop_ && Input::AnyRelease()) released_ = true;
    if (isDragAndDrop_ && Input::PointerWasCanceled()) {
        released_ = true;
        // A cancelled pointer ends the drag too, but without reporting a drop.
        emptyDrop_ = nullptr;
    }
    if (!markIsDue) return;
    for (widgets::Tween* tween : goClicker->GetAllInTree<widgets::Tween>()) tween->Restart();
}

void WgtExtraCursor::FollowPointer() {
    const Vec2 pointer = Input::PointerPosition();
    const Vec2 screen = engine::Screen::Size();
    if (const WidgetCamera* camera = WgtExtraMan::Instance().UICamera()) {
        // Half way across and up the screen gives (0.5, 0.5); clamping keeps the picture at the
        // edge when the pointer leaves the screen. Without a camera the position is counted from
        // the centre instead: on a 1920 by 1080 screen, pointer (0, 0) becomes (-960, -540).
        GetEntity().SetPosition(camera->View().ViewportToWorld({glm::clamp(pointer / screen, 0.0f, 1.0f), 0}));
    } else {
        GetEntity().SetLocalPosition({pointer - screen / 2.0f, kDepthWithoutCamera});
    }
}

void WgtExtraCursor::OnFixedUpdate() {
    if (!HasPicture() || !isDragAndDrop_ || !released_) return;
    // Taken out first: the callback may set the cursor up again.
    const EmptyDropCallback emptyDrop = std::exchange(emptyDrop_, nullptr);
    // The callback gets its own Value, so its argument survives a setup() that replaces userData_
    // while it runs.
    if (emptyDrop && origin_ != WidgetCamera::Hovered()) emptyDrop(Value(userData_));
    // The callback may have destroyed this cursor, and then its members must not be touched.
    if (IsGone()) return;
    clear();
    // Reset after clear(), not before: clear() runs OnUpdate() in drag mode, which can note the
    // same release again if there is a resting texture.
    released_ = false;
}

}  // namespace tarvex::ui
