#pragma once

#include <functional>

#include "platform/engine/input/input.h"
#include "platform/widgets/sprite.h"

// Components that only prefabs and scripts add. Frame thread only.
namespace tarvex::battle {

/// Lets a tween's message fill a sprite.
class SpriteFillUpdate final : public engine::Component {
public:
    engine::Handle<widgets::Sprite> sprFill;

    void FillUpdate(float value) { sprFill->FillAmount = value; }
};

/// Reports drags and pinches, for a script to steer a camera by.
class StateCrossBattleMono final : public engine::Component {
public:
    enum Gesture {
        /// With the pixels in x and y from where the finger came down.
        kDrag,
        /// With the frame's seconds, negative unless the fingers spread, and 0.
        kZoom
    };

    /// One finger is down.
    bool mousePush = false;
    std::function<void(int gesture, float, float)> s;

private:
    void OnUpdate() override;
    void FollowOne(const engine::Touch& touch);
    void FollowTwo(const engine::Touch& first, const engine::Touch& second);
    void Report(Gesture gesture, engine::Vec2 values) const;

    engine::Vec2 oldPosition_{0};
    /// Between the two fingers, when they last moved.
    float oldDistance_ = 0;
};

void DescribeScriptComponents();

}  // namespace tarvex::battle
