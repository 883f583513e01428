/*
 * Ties the interface to the engine's component life and to the app's sound, clipboard and language
 * services. A registration function describes the components and script helpers for reflection.
 * The touch stopper owns one canvas for as long as it is enabled: enabling puts it on the stage's
 * alert layer, each late update fits it to the mask widget, and disabling takes it off again.
 */
#include "game/toolkit/helpers/framework_hooks.h"

#include "app/lang_manager.h"
#include "app/sound/music_mgr.h"
#include "core/reflection/describe.h"
#include "platform/device/device.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/widgets/label.h"
#include "platform/widgets/widget_camera.h"
#include "ui/core/editor/elements.h"
#include "ui/render/stage/scene_opening.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

// These exist for scripts only.
struct ClipboardHelper {};
struct ColorUtil {};

/// In pixels from the top left corner.
Rectangle2D ScreenAreaOf(const widgets::Element& widget) {
    const engine::Entity& entity = widget.GetEntity();
    const engine::Camera& camera = Require(widgets::WidgetCamera::Seeing(entity)).View();
    const engine::Rect box = widget.Box();
    const engine::Vec3 low = camera.WorldToScreen(entity.LocalToWorld({box.x, box.y, 0}));
    const engine::Vec3 high = camera.WorldToScreen(entity.LocalToWorld({box.x + box.width, box.y + box.height, 0}));
    // World-to-screen y grows upwards and the stage's downwards, so the top edge is the screen
    // height less the upper corner: with a height of 1080 and corners at y 200 and 300, the area
    // starts at 780 and is 100 high.
    return {low.x, engine::Screen::Size().y - high.y, high.x - low.x, high.y - low.y};
}

}  // namespace

void DescribeFrameworkHooks() {
    Class<StopVxUITouch, engine::Component>("StopVxUITouch").Field("maskArea", &StopVxUITouch::maskArea);
    Class<LanguageText, engine::Component>("LanguageText").Field("key", &LanguageText::key);
    Class<ClipboardHelper>("ClipboardHelper")
        .StaticMethod("getClipBoard", &device::Device::ClipboardText)
        .StaticMethod("copyToClipBoard", &device::Device::SetClipboardText);
    // `toRGBA` has several overloads, so the one with four ints must be picked by its signature.
    Class<ColorUtil>("ColorUtil").StaticMethod("toRGBA", Overload<int, int, int, int>(&Color::toRGBA));
}

TarvexSoundManager& TarvexSoundManager::SoundInstance() {
    // A manager of another class is replaced too, which is what makes the cast below valid.
    if (!dynamic_cast<TarvexSoundManager*>(&GetInstance())) CreateInstance();
    return static_cast<TarvexSoundManager&>(GetInstance());
}

void TarvexSoundManager::PlaySound(const std::string& name) {
    app::MusicMgr::Instance().PlayUIEffectMusic(name, app::ObjectPoolType::CONSTANT);
}

void StopVxUITouch::OnEnable() {
    canvas_ = MakeRef<SceneOpening>();
    UIStage::Instance().UIAlertLayerAddChild(canvas_);
    OnLateUpdate();
}

void StopVxUITouch::OnLateUpdate() {
    // The area is set in the parent's coordinates, so a canvas that has left the stage is passed
    // over.
    if (!canvas_ || !canvas_->Parent()) return;
    canvas_->SetTouchStopHere(!maskArea);
    if (!maskArea) return;
    const Rectangle2D area = canvas_->Parent()->GlobalToLocal(ScreenAreaOf(*maskArea)).value();
    canvas_->SetLocation(area.x, area.y);
    canvas_->setSize(area.width, area.height);
}

void StopVxUITouch::OnDisable() {
    // The field is emptied before the removal, so that code which the removal sets off finds no
    // canvas here.
    if (canvas_) std::exchange(canvas_, nullptr)->RemoveFromParent(true);
}

void LanguageText::UpdateText() {
    if (!key.empty()) Require(GetEntity().Get<widgets::Label>()).Text = app::LangManager::Get(key);
}

}  // namespace tarvex::ui
