#pragma once

#include <array>

#include "platform/engine/math.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
class Camera;
}

namespace tarvex::ui {

/// Lends cameras to the elements that show 3D content inside the interface. Each looks at a region of its own, so
/// that it sees only its element's content. The manager outlasts scenes. Frame thread only.
class EffectCameraManager final : public engine::Component {
public:
    static constexpr const char* CAMERA_PREFIX = "VxUIEffectCamera";
    static constexpr int VxUI_EFFECT_LAYER = 12;
    static constexpr int EFFECT_CAMERAID_MAX = 32;

    /// What new cameras copy. Without one they copy `SceneCameras::UIEffectCamera`, or are plain ones that draw over
    /// the screen.
    engine::Handle<engine::Camera> referceneCamera;

    static EffectCameraManager& Instance();
    /// The orthographic size of a camera that shows `size` on the design surface, which may not fill the screen's
    /// height.
    static float SizeForScreen(float size);

    /// A disabled camera, to be rendered by hand. Null, with an error logged, when all are lent.
    engine::Camera* NewCamera();
    /// Destroys it, with whatever hangs below it. Null is ignored.
    void ReleaseCamera(engine::Camera* camera);
    void ReleaseAll();
    /// How far a lent camera has been moved from where the reference stands.
    engine::Vec3 RegionOffset(const engine::Camera& camera) const;

private:
    void SetUp(engine::Camera& camera, int id);

    std::array<engine::Handle<engine::Camera>, EFFECT_CAMERAID_MAX> lent_;
    std::array<engine::Vec3, EFFECT_CAMERAID_MAX> offsets_{};
};

}  // namespace tarvex::ui
