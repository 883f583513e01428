/*
 * Lends up to 32 cameras, each kept in a slot of `lent_` whose index also decides its name and its
 * region. `NewCamera` takes the first free slot, and `SetUp` copies a reference, fits the size to
 * the screen and shifts the camera up by an offset that `RegionOffset` reports later. Releasing a
 * camera empties its slot, so the same region can be lent again.
 */
#include "game/toolkit/scene/effect_camera_manager.h"

#include <algorithm>

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

using engine::Camera;
using engine::Entity;
using engine::Handle;

/// From one camera to the next, in half heights of what they see.
constexpr float kRegionSpacing = 3;

}  // namespace

EffectCameraManager& EffectCameraManager::Instance() {
    return app::PersistentComponent<EffectCameraManager>("EffectCameraManager");
}

float EffectCameraManager::SizeForScreen(float size) {
    // A scaled stage that covers 800 of the screen's 1000 pixels in height gives 0.8, so a size of
    // 4 becomes 5.
    return size /
           (static_cast<float>(UIStage::SCREEN_HEIGHT) * UIStage::Instance().StageScale() / engine::Screen::Size().y);
}

Camera* EffectCameraManager::NewCamera() {
    const auto free = std::ranges::find(lent_, nullptr, &Handle<Camera>::Get);
    if (free == lent_.end()) {
        EngineLog::Error("Could not alloc camera more than " + std::to_string(EFFECT_CAMERAID_MAX));
        return nullptr;
    }
    const int id = static_cast<int>(free - lent_.begin());
    Camera& camera = Entity::Create(CAMERA_PREFIX + std::to_string(id), &GetEntity()).Add<Camera>();
    SetUp(camera, id);
    *free = camera;
    return &camera;
}

void EffectCameraManager::SetUp(Camera& camera, int id) {
    if (const Camera* reference = referceneCamera ? referceneCamera.Get() : SceneCameras::UIEffectCamera()) {
        camera.CopyFrom(*reference);
    } else {
        camera.Orthographic = true;
        camera.Clear = engine::CameraClear::Depth;
    }
    camera.SetEnabled(false);
    camera.LayerMask = 1 << VxUI_EFFECT_LAYER;
    camera.OrthographicSize = SizeForScreen(camera.OrthographicSize);

    Entity& entity = camera.GetEntity();
    entity.SetLayer(VxUI_EFFECT_LAYER);
    // This needs the size already fitted to the screen. With a size of 5, neighbours stand 15
    // apart and each sees 5 up and down, which leaves a gap of 5. Slot 0 stays where the reference
    // stands.
    offsets_[id] = entity.Up() * (kRegionSpacing * camera.OrthographicSize * static_cast<float>(id));
    entity.SetPosition(entity.Position() + offsets_[id]);
}

engine::Vec3 EffectCameraManager::RegionOffset(const Camera& camera) const {
    return At(offsets_, std::ranges::find(lent_, &camera, &Handle<Camera>::Get) - lent_.begin());
}

void EffectCameraManager::ReleaseCamera(Camera* camera) {
    const auto slot = std::ranges::find(lent_, camera, &Handle<Camera>::Get);
    // Free slots hold null too, so the search would find one for a null camera.
    if (!camera || slot == lent_.end()) return;
    *slot = nullptr;
    // Its region may be lent again in this very frame.
    camera->GetEntity().SetActive(false);
    camera->GetEntity().Destroy();
}

void EffectCameraManager::ReleaseAll() {
    for (const Handle<Camera>& camera : lent_) ReleaseCamera(camera.Get());
}

}  // namespace tarvex::ui
