#pragma once

#include <string>
#include <vector>

#include "platform/engine/animation/clip_player.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::skeleton {
class Skeleton;
}
namespace tarvex::zone {
class UnitActionData;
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

using ActionQueue = std::vector<Ref<zone::UnitActionData>>;

/// Replaces the current clip at once. One that the figure lacks is logged, changes nothing and gives false.
bool PlayClip(skeleton::Skeleton& figure, const std::string& clip, bool loop);
/// Plays a skill's actions one after the other, without those whose clips the figure lacks.
void PlayActions(skeleton::Skeleton& figure, const ActionQueue& actions);

/// What the animator of a battle unit's model needs of that unit.
class AnimatedUnit : public engine::Component {
public:
    virtual int UnitID() const = 0;
    virtual bool IsMoving() const = 0;
    /// Whether it is in its own close-up.
    virtual bool IsInFeature() const = 0;
    virtual void ClearFootEffect(float delay) = 0;
};

/// Plays a unit's clips on the skeleton of its model. Clips replace each other without blending. Frame thread only.
class AnimaterMono final : public engine::Component {
public:
    /// Empty outside battles.
    engine::Handle<AnimatedUnit> unitMono;

    /// With `isAfterIdle`, "idle" follows the clip.
    void PlayCrossFade(const std::string& clipName, engine::Wrap wrapMode, bool isAfterIdle);
    void PlayIdle(const std::string& clipName = "idle") { PlayCrossFade(clipName, engine::Wrap::Loop, false); }
    void PlayRun(const std::string& clipName = "run") { PlayCrossFade(clipName, engine::Wrap::Loop, false); }
    /// Nothing while it is locked or dead.
    void PlayHurt(const std::string& clipName = "hurt");
    /// Unlocks it, and cheers for a few seconds.
    void PlayWin(const std::string& clipName = "win");
    /// Once, with the weapon's trails.
    void PlaySignalAction(const std::string& clipName);
    void PlayQueueAction(const ActionQueue& actions);
    /// After a final death the model fades, and then asks its unit to go.
    void PlayDead(bool isRealDead, const std::string& clipName = "die");
    void OnRebirth();

    void buffLock(bool isLock) { isLock_ = isLock; }
    void ShowOrHideTail(bool isShow);

    /// Lifts the model above the dimmed battle if the close-up is its unit's.
    void FeatureStart(int ID);
    void FeatureOver();

private:
    void OnCreate() override;
    void OnStart() override;
    void FadeOut();

    /// None for a model that has a clip player.
    engine::Handle<skeleton::Skeleton> animater_;
    std::vector<engine::Handle<engine::Entity>> tailList_;
    bool isLock_ = false;
    bool isActive_ = true;
    bool isAlreadyPlayAction_ = false;
};

}  // namespace tarvex::ui
