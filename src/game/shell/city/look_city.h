#pragma once

#include <array>

#include "platform/engine/input/collider.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::game {

/// Steers the main camera over the city. Its entity is the point looked at, and carries the look camera, whose place
/// the main camera takes. One finger drags the point sideways; two scale and turn it. Frame thread only.
class LookCity final : public engine::Component {
public:
    /// No input is read in `Init`, which also leaves the cameras alone, nor during the glide of `PlayAnimation`.
    enum class State { Init, Idle, PlayAnimation, Rollback, Touch };

    engine::Handle<engine::Camera> lookCamera;
    /// How far above the point the cameras look.
    float targetHeight = 0;
    /// Bounds the point. It is that of the entity "MoveLimit", which is made if the scene has none.
    engine::Handle<engine::SphereCollider> moveRange;
    /// The limits of magnification; the entity's scale is its inverse.
    float scaleMax = 2;
    float scaleMin = 0.5f;
    float rotateMax = 180;
    float rotateMin = -180;
    /// Only stored: resources may set it.
    float InitAnimationDuration = 4;
    /// Whether the drag comes through the `OnDrag…` calls rather than from the raw touches.
    bool UseVxTouch = false;

    static void Describe();
    /// By how much two fingers have spread; 1 when they lie, or lay, on one point.
    static float GetScaleFactor(engine::Vec2 position1, engine::Vec2 position2, engine::Vec2 oldPosition1,
                                engine::Vec2 oldPosition2);

    State GetState() const { return state_; }
    void InitComplete() { state_ = State::Idle; }
    /// Back to where it was created.
    void reset();
    void UpdateCamera();

    // These take the finger's position from the engine.
    void OnDragBegin();
    void OnDragMove();
    void OnDragEnd() { drag_ = false; }

    /// Finds the background layers, which follow a glide at a share of its speed.
    void initMoveBackLayer(const engine::Entity& Models);
    /// Glides sideways to a building.
    void MoveToNew(const engine::Entity* menu);
    /// Glides onto the building itself.
    void MoveTo(const engine::Entity* menu);

private:
    void OnCreate() override;
    void OnDisable() override { zoom_ = drag_ = false; }
    void OnUpdate() override;

    void ReadTouches();
    void BeginDrag(engine::Vec2 at);
    void DragTo(engine::Vec2 to);
    void Pinch(engine::Vec2 touch0, engine::Vec2 touch1);
    engine::Vec3 WithinRange(engine::Vec3 point) const;
    float WithinScaleLimits(float scale) const;
    bool IsOutOfLimits() const;
    void RollBack();
    void Glide(engine::Vec3 target, float seconds);
    void OnMoveComplete();

    State state_ = State::Idle;
    engine::Vec3 defaultLocation_{0};
    engine::Quat defaultRotation_ = engine::kNoRotation;
    engine::Vec3 defaultScale_{1};
    std::array<engine::Handle<engine::Entity>, 3> backLayers_;

    /// The cameras have yet to catch up with the last step of a drag or glide.
    bool moved_ = false;
    bool drag_ = false;
    bool zoom_ = false;
    // How things were when the drag or the pinch began.
    std::array<engine::Vec2, 2> startTouches_{};
    engine::Vec3 startPosition_{0};
    float startScale_ = 1;
    float startRotate_ = 0;
};

}  // namespace tarvex::game
