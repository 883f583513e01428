/*
 * Points the main camera at the formation or at a battle, and keeps track of the camera for
 * effects over the interface. `ChangeCamera` sets projection and angles, then either leaves the
 * rest to `SetBattleCamera` or places the formation's view itself. The effects' functions all go
 * through `UIEffectCamera`, which remembers what it finds in the shared instance.
 */
#include "game/toolkit/scene/scene_cameras.h"

#include <cmath>

#include "game/data/player/game_data_manager.h"
#include "game/toolkit/forms/form_manager.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"

namespace tarvex::ui {
namespace {

using engine::Camera;
using engine::Entity;
using engine::Screen;
using engine::Vec3;

constexpr float kUsualFieldOfView = 10.03f;
constexpr float kNotchedFieldOfView = 8.8f;
constexpr Vec3 kFormationPosition{14.5f, 50, -38.5f};
constexpr Vec3 kFormationAngles{45.1f, 0, 0};
constexpr Vec3 kBattleAngles{30, 0, 0};

Camera& MainCamera() {
    return Require(Camera::Main());
}

/// On a screen narrower than 16:9 the interface keeps its width, so what its labels point at must keep its own.
float FormationFieldOfView() {
    constexpr float kDesignAspect = 16.0f / 9;
    const float aspect = Screen::Size().x / Screen::Size().y;
    if (aspect >= kDesignAspect) return kUsualFieldOfView;
    // Width is the tangent of half the vertical angle times the aspect, so the tangent grows as
    // the aspect shrinks. At 4:3 it grows by 4/3, from about 0.0878 to 0.117, and 10.03 degrees
    // become about 13.35.
    const float usualHeight = std::tan(glm::radians(kUsualFieldOfView / 2));
    return glm::degrees(std::atan(usualHeight * kDesignAspect / aspect)) * 2;
}

}  // namespace

// ---- The main camera ----

float SceneCameras::ajustDpi() {
    constexpr struct {
        float widestAspect, fieldOfView;
    } kSteps[] = {{1.8f, 10.3f}, {1.9f, 9.8f}, {2.0f, 9.0f}};
    constexpr float kBeyondSteps = 8.7f;
    // The steps must rise in aspect, since the first that fits counts. 16:9, about 1.78, gives
    // 10.3, exactly 2.0 gives 9, and anything wider gets `kBeyondSteps`.
    for (const auto& step : kSteps) {
        if (Screen::Size().x / Screen::Size().y <= step.widestAspect) return step.fieldOfView;
    }
    return kBeyondSteps;
}

float SceneCameras::battlefieldOfView() {
    return data::GameDataManager::Instance().isIphoneX() ? kNotchedFieldOfView : kUsualFieldOfView;
}

void SceneCameras::ChangeCamera(bool isMainCity, bool isFormation) {
    // The city without the formation keeps whatever view the camera has.
    if (isMainCity && !isFormation) return;
    Camera& camera = MainCamera();
    camera.Orthographic = false;
    camera.GetEntity().SetAngles(isFormation ? kFormationAngles : kBattleAngles);
    if (!isFormation) return SetBattleCamera();
    camera.FieldOfView = FormationFieldOfView();
    camera.GetEntity().SetPosition(kFormationPosition);
}

void SceneCameras::SetBattleCamera() {
    MainCamera().FieldOfView = ajustDpi();
    MainCamera().GetEntity().SetPosition(Instance().battleCameraPiosition);
}

void SceneCameras::EnableBlur(bool enable) {
    VxUIFormManager::Instance().TopBackdrop().blurred = enable;
    UpdateBackdrop();
}

Vec3 SceneCameras::GetWorldPosition(float x, float y, float z) {
    // The camera counts y from the bottom: on a screen 1000 high, a `y` of 200 becomes 800.
    return MainCamera().ScreenToWorld({x, Screen::Size().y - y, z});
}

// ---- The effects' camera ----

Camera* SceneCameras::UIEffectCamera() {
    engine::Handle<Camera>& camera = Instance().uIEffectCamera;
    // `camera` refers to the shared handle, so a found camera is stored. While there is none, each
    // call searches again.
    if (const Entity* entity = camera ? nullptr : Entity::Find("UiEffectCamera")) camera = entity->Get<Camera>();
    return camera.Get();
}

void SceneCameras::SetUIEffectCamera(Camera* camera) {
    Instance().uIEffectCamera = camera;
}

void SceneCameras::ShowUIEffectCamera(bool show) {
    Require(UIEffectCamera()).GetEntity().SetActive(show);
}

int SceneCameras::GetUIEffectCameraLayer() {
    return Require(UIEffectCamera()).GetEntity().Layer();
}

Vec3 SceneCameras::ConvertToUIEffectCameraPos(Vec3 pos) {
    return Require(UIEffectCamera()).ScreenToWorld(pos);
}

}  // namespace tarvex::ui
