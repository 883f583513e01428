#pragma once

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::engine {
class Camera;
}

namespace tarvex::game {

struct ActionStruct;

/// Directs the cameras of the duel scene. The scene has two places: the field, where the generals defy each other in
/// close-ups and charge before the centre camera, and far from it the track, where they fight side by side before the
/// main camera while the ground scrolls. It sits on the main camera's entity. Frame thread only.
class Scene_Effect final : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    // On the track: where the left rider fights, where a runaway can be caught, and where he is safe.
    static constexpr Vec3 defaultPosBattlePos{185, 0, 83};
    static constexpr Vec3 leftEscapePos{185, 0, 91}, rightEscapePos{183, 0, 91};
    static constexpr Vec3 rightEscapeSucPos{183, 0, 100};

    /// Adds one to a new instance of the scene, and shows the field. Throws if the scene lacks a piece.
    static Scene_Effect& SetUp(engine::Entity& scene);

    /// Back to the field, for the next duel.
    void RefreshState();
    void OverState() { target_ = nullptr; }
    void SetTarget(engine::Entity& model) { target_ = model; }

    void DoAction(const ActionStruct& action);
    void DoActionOver(const ActionStruct& action);
    /// Leaves a close-up for the centre camera.
    void ShowCenter();
    /// Cuts to the track.
    void ShowRunCamera();
    /// The same, and then draws back to the default view.
    void ShowZoomOut();

    bool IsInRidingView() const { return GetEntity().ActiveSelf(); }
    /// As the centre camera sees it while that shows, and otherwise the main one.
    Vec3 ScreenPointOf(Vec3 position) const;

    /// Holds the ground and the centre camera where they are, or lets them go on.
    void Freeze(bool freeze);

private:
    /// Added to the target's own angles.
    struct View {
        float pitch, yaw;
    };
    static constexpr View kDefaultView{8, -135}, kRidingView{15, 125}, kBigSkillView{20, 100};
    static constexpr View kRideDownView{18, 180}, kFlightView{8, -90};

    void InitState();
    void OnUpdate() override;
    void MoveGround();

    engine::Quat RotationOf(View view) const;
    void Follow(engine::Quat rotation);
    void Take(View view);
    void setDefaultPos();
    void setBigSkillPos();
    void TakeFlightView();
    void ShowWin();
    Routine ZoomOut();
    Routine ZoomIn();

    engine::Handle<engine::Entity> show_Scene, ground, cameraLeft, cameraRight, cameraCenter, target_;
    engine::Handle<engine::Camera> cam, ftf_cam;

    // As the scene was loaded, with fields of view fitted to the interface.
    Vec3 m_DefaultPOS{0};
    engine::Quat m_DefaultROTATE = engine::kNoRotation;
    float m_DefaultFOV = 0, m_ftf_DefaultFOV = 0, groundHeight_ = 0;

    bool groundMove = false, bigSkillMove = false, beZoom = false, battlePause = false;
};

}  // namespace tarvex::game
