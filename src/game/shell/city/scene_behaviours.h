#pragma once

#include <vector>

#include "game/toolkit/figures/base_effect_mono.h"
#include "platform/engine/scene/entity.h"

// Small components for the entities of scenes and effects.

namespace tarvex::game {

void DescribeSceneBehaviours();

/// Lets the player slide its entity along one local axis by dragging anywhere on the screen.
class DragMono final : public engine::Component {
public:
    enum class Direction { Horizontal, Vertical };

    /// Only stored, for the scripts' own use.
    static inline bool isCanDrag = true;

    /// Only such a one reads input; the others follow it.
    bool isMain = false;
    /// Local units for each pixel.
    float length = 0.01f;
    float min = -100;
    float max = 100;
    Direction direction = Direction::Horizontal;
    bool useMouse = true;
    bool useTouch = true;
    /// They get each movement that keeps this one within its limits.
    std::vector<engine::Handle<DragMono>> dragSyncList;

private:
    void OnStart() override { current_ = GetEntity().LocalPosition()[Axis()]; }
    void OnUpdate() override;
    int Axis() const { return direction == Direction::Horizontal ? 0 : 1; }
    /// False when it has run into a limit.
    bool Slide(engine::Vec2 movement);

    float current_ = 0;
};

/// Keeps an effect hidden, and shows it for as long as its particles and clips play.
class DisableEffectMono final : public engine::Component {
public:
    /// Measured at the start.
    float lifeTime = 0;

    /// `delayTime` lengthens the showing.
    void ShowEffect(float delayTime);
    void HideEffect() { GetEntity().SetActive(false); }

private:
    void OnStart() override;
};

/// Keeps a flat thing turned as the main camera is.
class LookAtCamara final : public engine::Component {
public:
    /// Whether it stays upright.
    bool Lock = false;

private:
    void OnStart() override;
    void OnFixedUpdate() override;

    engine::Handle<engine::Entity> camera_;
};

/// Runs the city's smoke, banners and the like, which go on where they were when the player comes back.
class MainCityEffectMono final : public ui::BaseEffectMono {
public:
    void PauseAniEffect() { Pause(); }

private:
    void OnStart() override;
    void OnEnable() override { Resume(); }
};

}  // namespace tarvex::game
