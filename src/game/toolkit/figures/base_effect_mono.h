#pragma once

#include <vector>

#include "game/toolkit/figures/model_animation.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
class Particles;
class Renderer;
}  // namespace tarvex::engine

namespace tarvex::ui {

/// Plays the particles, clips and skeletons on and below its entity as one effect, which may start late, be paused, and
/// destroy the entity when its time is over. It runs on scaled time and rests until `Enter` or `Init`. Frame thread
/// only.
class BaseEffectMono : public engine::Component {
public:
    /// A `lifeTime` of 0 or less is measured from what is playing. It counts from the end of the delay.
    virtual void Enter(bool isLooop, float delayTime, float lifeTime);
    /// Collects the effect's pieces, and plays them or begins the delay.
    void Init();

    void Play();
    /// Also hides the effect.
    void Stop();
    void Pause();
    void Resume();
    bool IsPause() const { return isPause_; }

protected:
    void OnUpdate() override;
    virtual void OnDelayOver() { Play(); }
    virtual void OnLifeOver();

    bool mIsLoop = false;
    /// False if the entity may be deactivated during a pause, which makes clips forget where they were.
    bool isAlwaysActive = true;

private:
    void ShowRenderers(bool show);
    void RunSkeletons(bool run);
    template <class Action>
    void ForParticles(Action action);

    bool isInited_ = false;
    bool isPause_ = true;
    float delayTime_ = 0;
    float lifeTime_ = 0;
    float elapsed_ = 0;
    std::vector<engine::Handle<engine::Renderer>> renderers_;
    std::vector<engine::Handle<engine::Particles>> particles_;
    std::vector<engine::Handle<skeleton::Skeleton>> skeletons_;
    std::vector<AnimationControl> animations_;
};

}  // namespace tarvex::ui
