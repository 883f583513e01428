#pragma once

#include "core/util/singleton.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
class Camera;
}

namespace tarvex::ui {

/// The main camera's views, and the camera that draws 3D effects over the interface. What needs a missing camera
/// throws. Scripts find all this in `Util`. Frame thread only.
struct SceneCameras {
    using Vec3 = engine::Vec3;

    static SceneCameras& Instance() { return Singleton<SceneCameras>::Get(); }

    engine::Handle<engine::Camera> uIEffectCamera;
    Vec3 battleCameraPiosition{15, 32.50971f, -44.34703f};

    // The main camera

    /// The field of view of a battle on this screen.
    static float ajustDpi();
    static float battlefieldOfView();
    /// Sets up the view of the formation or else, outside the city, that of a battle.
    static void ChangeCamera(bool isMainCity, bool isFormation);
    /// Only the battle's field of view and position.
    static void SetBattleCamera();
    /// For scripts, which name no backdrop: whatever decides what lies behind asks for this blur from now on.
    static void EnableBlur(bool enable);
    /// Of a screen point whose `y` counts from the top.
    static Vec3 GetWorldPosition(float x, float y, float z);

    // The effects' camera

    /// The one that was set, or else that of the entity "UiEffectCamera"; null if there is neither.
    static engine::Camera* UIEffectCamera();
    static void SetUIEffectCamera(engine::Camera* camera);
    static void ShowUIEffectCamera(bool show);
    static int GetUIEffectCameraLayer();
    static Vec3 ConvertToUIEffectCameraPos(Vec3 pos);
};

}  // namespace tarvex::ui
