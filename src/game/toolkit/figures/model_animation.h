#pragma once

#include <string>

#include "platform/engine/animation/clip_player.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::skeleton {
class Skeleton;
}

namespace tarvex::ui {

/// Takes over the default clip of a player. Once the player is gone, or without such a clip, it does nothing.
class AnimationControl {
public:
    explicit AnimationControl(engine::ClipPlayer& animation) : animation_(animation) { animation.AutoPlay = false; }

    void Play();
    void Stop();
    // Unless `isAlwaysActive`, the clip's time is kept here, since a player forgets it when it is deactivated.
    void Pause(bool isAlwaysActive);
    void Resume(bool isAlwaysActive);

private:
    engine::ClipState* DefaultState() const;

    engine::Handle<engine::ClipPlayer> animation_;
    float pauseTime_ = 0;
};

/// Plays a unit's clips on the skeleton of its model. Frame thread only.
class AnimaterMono final : public engine::Component {
public:
    /// Replaces the current clip at once. With `isAfterIdle`, "idle" follows it.
    void PlayCrossFade(const std::string& clipName, engine::Wrap wrapMode, bool isAfterIdle);

private:
    void OnCreate() override;
    void OnStart() override;

    /// None for a model that has a clip player.
    engine::Handle<skeleton::Skeleton> animater_;
};

}  // namespace tarvex::ui
