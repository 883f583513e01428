#include "game/toolkit/scene/backdrop.h"

#include "core/util/singleton.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::ui {
namespace {

struct Shown {
    Backdrop::Scene scene = Backdrop::None;
};

void ShowBlur(bool show) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    auto& blur = camera->GetEntity().GetOrAdd<BlurBackground>();
    blur.SetEnabled(show);
    if (show) blur.Capture();
}

/// The next still will be of the city as it then is. A battle leaves the last one for the screens after it.
void DropStill() {
    const engine::Camera* camera = engine::Camera::Main();
    if (auto* blur = camera ? camera->GetEntity().Get<BlurBackground>() : nullptr) blur->DropCapture();
}

}  // namespace

void UpdateBackdrop() {
    const Backdrop wanted = VxUIFormManager::Instance().TopBackdrop();
    // First, since the still is of the scene that is about to go.
    if (wanted.blurred) ShowBlur(true);
    if (std::exchange(Singleton<Shown>::Get().scene, wanted.scene) != wanted.scene)
        ToolkitEvents::Instance().SceneChosen(wanted.scene);
    if (wanted.blurred) return;
    ShowBlur(false);
    if (wanted.scene == Backdrop::City) DropStill();
}

}  // namespace tarvex::ui
