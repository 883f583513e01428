#pragma once

#include "platform/tween/easing.h"
#include "platform/widgets/layout.h"

namespace tarvex::widgets {

enum class Repeat { Once, Loop, BackAndForth };

/// A change between two values that a prefab carries and code replays. An entity may have several, even of one kind:
/// each leaves its value alone until its delay is over, and of those that run the last one wins.
///
/// It plays by scaled time while it is enabled, so disabling pauses it, and it disables itself at its end.
class Tween : public engine::Component {
public:
    float Duration = 1;
    float Delay = 0;
    tween::Ease Easing = tween::Ease::Linear;
    Repeat Repeats = Repeat::Once;
    /// Keeps its pace however fast the game runs.
    bool IgnoresTimeScale = false;
    /// A handler may replay the tween or destroy its entity.
    Multicast<> Finished;

    /// These go on from where it is.
    void PlayForward() { Play(true); }
    void PlayBackward() { Play(false); }
    /// Plays the other way than last time; forward if it is still at its start.
    void Toggle() { Play(progress_ <= 0 || !forward_); }
    /// Shows the first value and plays forward, after the delay.
    void Restart();
    /// Restarts every tween of the entity.
    static void RestartAll(const Entity& entity);

protected:
    /// `share` is 0 for the first value and 1 for the second.
    virtual void Apply(float share) = 0;

private:
    void OnUpdate() override;
    void OnDestroy() override { Finished.Clear(); }
    void Play(bool forward);
    /// Returns the part of `seconds` that lies after the delay, if that is over.
    std::optional<float> PassDelay(float seconds);

    bool forward_ = true;
    float waited_ = 0;
    /// From 0 to 1; going back and forth, on to 2.
    float progress_ = 0;
};

/// Fades the panel beside it, or else the element there or the first one below.
class AlphaTween final : public Tween {
public:
    float From = 1;
    float To = 1;

private:
    void Apply(float share) override;
};

/// Moves its entity within the parent.
class PositionTween final : public Tween {
public:
    Vec3 From{0};
    Vec3 To{0};

private:
    void Apply(float share) override;
};

class ScaleTween final : public Tween {
public:
    Vec3 From{1};
    Vec3 To{1};

private:
    void Apply(float share) override;
};

}  // namespace tarvex::widgets
