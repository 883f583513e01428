/*
 * Turns the fighters' actions into camera work and scrolls the ground under them. SetUp gathers
 * the scene's pieces and records their first state, to which RefreshState returns before each
 * duel. DoAction and DoActionOver then switch cameras or place the main one, the two zoom routines
 * change its field of view over many frames, and OnUpdate moves the ground and eases the camera
 * during a big skill. Views on the track are worked out from the target, so without one they leave
 * the camera where it is.
 */
#include "game/features/duel/scene/scene_effect.h"

#include "game/features/duel/rules/player_struct.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/time.h"
#include "platform/engine/waits.h"
#include "platform/tween/tween.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using engine::Vec3;
using ui::WidgetLayer;

/// The centre rig travels between these during the charge.
constexpr Vec3 m_ftf_InitPos{30, 11, 0}, cameraCenterEndPos{-8, 0, 0};
/// From the target to the main camera, along the camera's own axes.
constexpr Vec3 kFollowOffset{1, 2.5f, -42};
// The same line of sight as kFollowOffset, 20 units farther back.
constexpr Vec3 kFlightOffset{1, 2.5f, -62};

constexpr float m_FOV_OutEffect_Init = 9, m_FOV_OutEffect_End = 13.3f, m_FOV_InEffect_End = 8;
// Added once a frame whatever the frame's length, so a higher frame rate makes a zoom shorter.
// From 9 to 13.3 would take 54 frames if the fitting left both values as they are.
constexpr float kZoomPerFrame = 0.08f;

// The ground repeats itself between these two ends.
constexpr float sceneStartPosX = 12, sceneStartPosZ = -10, sceneEndPosZ = -100, sceneMoveSpeed = -4;
/// Keeps the riders' shadows clear of it.
constexpr float kGroundDrop = 0.05f;

Entity& Piece(const Entity& scene, const char* name) {
    if (Entity* piece = scene.FindDescendant(name)) return *piece;
    throw ArgumentException(fmt::format("The duel's scene lacks \"{}\"", name));
}

}  // namespace

Scene_Effect& Scene_Effect::SetUp(Entity& scene) {
    Entity& main = Piece(scene, "camera_1");
    auto& effect = main.Add<Scene_Effect>();
    effect.cam = Require(main.Get<engine::Camera>());
    // The search finds the camera, but its parent is what gets switched on and off.
    effect.cameraLeft = Piece(scene, "Camera001_L_show").Parent();
    effect.cameraRight = Piece(scene, "Camera001_R_show").Parent();
    effect.cameraCenter = Piece(scene, "camera_show");
    effect.ground = Piece(scene, "1v1");
    effect.show_Scene = Piece(scene, "1v1_mx");
    effect.InitState();
    return effect;
}

// The defaults must be recorded before RefreshState runs, since that writes them back. The
// ground's drop is taken off once here and kept, so that the ground doesn't sink a little more
// with each duel.
void Scene_Effect::InitState() {
    ftf_cam = Require(cameraCenter->GetInTree<engine::Camera>(engine::Search::All));
    m_DefaultPOS = GetEntity().Position();
    m_DefaultROTATE = GetEntity().Rotation();
    m_DefaultFOV = WidgetLayer::getCameraFOV(cam->FieldOfView);
    m_ftf_DefaultFOV = WidgetLayer::getCameraFOV(ftf_cam->FieldOfView);
    groundHeight_ = ground->Position().y - kGroundDrop;
    RefreshState();
}

void Scene_Effect::RefreshState() {
    // Routines and the tween are stopped before the values they change are reset; otherwise a zoom
    // left over from the last duel would go on from the restored field of view.
    StopRoutines();
    GetEntity().SetPosition(m_DefaultPOS);
    GetEntity().SetRotation(m_DefaultROTATE);
    GetEntity().SetActive(false);
    cam->FieldOfView = m_DefaultFOV;

    tween::Stop(*cameraCenter);
    cameraCenter->SetPosition(m_ftf_InitPos);
    ftf_cam->FieldOfView = m_ftf_DefaultFOV;
    ShowCenter();

    show_Scene->SetActive(true);
    ground->SetPosition({sceneStartPosX, groundHeight_, sceneStartPosZ});
    ground->SetActive(false);
    // A zoom that was stopped halfway never reaches the line that clears beZoom, so it is cleared
    // here.
    beZoom = groundMove = bigSkillMove = battlePause = false;
}

Vec3 Scene_Effect::ScreenPointOf(Vec3 position) const {
    return (cameraCenter->ActiveSelf() ? ftf_cam : cam)->WorldToScreen(position);
}

// ---- The fighters' actions ----

void Scene_Effect::DoAction(const ActionStruct& action) {
    // The first case that fits is the only one to act. The test for death therefore counts only
    // for actions that none of the cases above it has claimed.
    const bool isLeft = action.Player->Pos() == POS_LEFT;
    if (SoloUtil::isShowAction(action.Type)) {
        (isLeft ? cameraLeft : cameraRight)->SetActive(true);
        cameraCenter->SetActive(false);
    } else if (action.Type == ACTION_SPRINT) {
        // Both riders charge but share one camera, so only the left one's sprint sets it
        // travelling.
        if (!isLeft) return;
        tween::MoveTo(*cameraCenter, cameraCenterEndPos, {.time = action.actionTime, .ease = tween::Ease::InQuad});
    } else if (action.Type == ACTION_P_SHOOT) {
        tween::Stop(*cameraCenter);
    } else if (SoloUtil::isBigSkill(action.Type)) {
        // The view is cut to once, at the first such action. From then on OnUpdate eases it back
        // towards the default view until DoActionOver clears the flag.
        if (!std::exchange(bigSkillMove, true)) setBigSkillPos();
    } else if (action.Player->Info().isDead() || action.Type == ACTION_SHOT_ESCAPE) {
        groundMove = false;
    } else if (action.Type == ACTION_F_WIN) {
        groundMove = false;
        ShowWin();
    } else if (action.Type == ACTION_ESCAPE) {
        TakeFlightView();
    }
}

void Scene_Effect::DoActionOver(const ActionStruct& action) {
    if (SoloUtil::isBigSkill(action.Type)) {
        bigSkillMove = false;
        setDefaultPos();
    } else if (action.Type == ACTION_RUNKILL_ESCAPE) {
        Take(kRideDownView);
    }
}

void Scene_Effect::Freeze(bool freeze) {
    // The flag holds the ground and both zooms, whose routines keep waking each frame but leave
    // the field of view alone. The centre camera's tween doesn't read it and has to be paused by
    // itself.
    battlePause = freeze;
    freeze ? tween::Pause(*cameraCenter) : tween::Resume(*cameraCenter);
}

// ---- Views ----

void Scene_Effect::ShowCenter() {
    cameraLeft->SetActive(false);
    cameraRight->SetActive(false);
    cameraCenter->SetActive(true);
}

void Scene_Effect::ShowRunCamera() {
    show_Scene->SetActive(false);
    cameraCenter->SetActive(false);
    ground->SetActive(true);
    groundMove = true;
    GetEntity().SetActive(true);
    Take(kRidingView);
    cam->FieldOfView = WidgetLayer::getCameraFOV(m_FOV_OutEffect_Init);
}

void Scene_Effect::ShowZoomOut() {
    // A second call during the zoom would jump back to the narrow field and start a rival routine.
    if (std::exchange(beZoom, true)) return;
    ShowRunCamera();
    StartRoutine(ZoomOut());
}

// With the target's angles at 0, 90, 0 the default view gives a pitch of 8 and a yaw of -45. The
// target must be set.
engine::Quat Scene_Effect::RotationOf(View view) const {
    return engine::FromEuler(target_->Angles() + Vec3(view.pitch, view.yaw, 0));
}

// The offset is turned along with the camera, so the target keeps its place in the picture at any
// angle. Unturned, a target at 185, 0, 83 puts the camera at 186, 2.5, 41.
void Scene_Effect::Follow(engine::Quat rotation) {
    GetEntity().SetRotation(rotation);
    GetEntity().SetPosition(target_->Position() + rotation * kFollowOffset);
}

void Scene_Effect::Take(View view) {
    if (target_) Follow(RotationOf(view));
}

void Scene_Effect::setDefaultPos() {
    if (!target_) return;
    Take(kDefaultView);
    cam->FieldOfView = m_DefaultFOV;
}

void Scene_Effect::setBigSkillPos() {
    Take(kBigSkillView);
}

void Scene_Effect::TakeFlightView() {
    if (!target_) return;
    const engine::Quat rotation = RotationOf(kFlightView);
    GetEntity().SetRotation(rotation);
    // Looks at a fixed point of the track, a third of the way from 83 to 91, so at a z of about
    // 85.7. The target lends only its angles.
    GetEntity().SetPosition(glm::mix(defaultPosBattlePos, leftEscapePos, 1.0f / 3) + rotation * kFlightOffset);
}

void Scene_Effect::ShowWin() {
    if (!IsRunning()) return;
    // The two zooms would undo each other for ever.
    StopRoutines();
    StartRoutine(ZoomIn());
}

// Ends with a cut: once the widest field is reached, the default view and its own field of view
// replace it.
Routine Scene_Effect::ZoomOut() {
    for (const float end = WidgetLayer::getCameraFOV(m_FOV_OutEffect_End); cam->FieldOfView < end;) {
        if (!battlePause) cam->FieldOfView += kZoomPerFrame;
        co_await engine::NextFrame();
    }
    beZoom = false;
    setDefaultPos();
}

// Stays on the narrow field at the end, with no return to the default view.
Routine Scene_Effect::ZoomIn() {
    for (const float end = WidgetLayer::getCameraFOV(m_FOV_InEffect_End); cam->FieldOfView > end;) {
        if (!battlePause) cam->FieldOfView -= kZoomPerFrame;
        co_await engine::NextFrame();
    }
}

// ---- Each frame ----

void Scene_Effect::OnUpdate() {
    if (groundMove && battlePause) return;
    if (groundMove) MoveGround();
    if (!bigSkillMove || !target_) return;
    // Each frame covers a share of the angle that is left, 2% for a frame of 0.02 seconds, so the
    // turn starts fast and slows down. Whatever remains is cut short by setDefaultPos.
    Follow(engine::Slerp(GetEntity().Rotation(), RotationOf(kDefaultView), engine::Time::Delta()));
}

// At 4 units a second the way from -10 to -100 takes 22.5 seconds, and then starts over.
void Scene_Effect::MoveGround() {
    Vec3 position = ground->Position();
    position.z += engine::Time::Delta() * sceneMoveSpeed;
    if (position.z < sceneEndPosZ) position.z = sceneStartPosZ;
    ground->SetPosition(position);
}

}  // namespace tarvex::game
