/*
 * Drives the renderers, particles, clips and skeletons of an entity's tree as one effect. `Enter`
 * stores the timing and calls `Init`, which collects the pieces and either plays them or hides
 * them for the delay. `OnUpdate` then adds up the time while the effect is not paused, starts it
 * when the delay is over, and ends it after its lifetime unless it loops.
 */
#include "game/toolkit/figures/base_effect_mono.h"

#include <fmt/format.h>

#include "app/util/scene_roots.h"
#include "app/util/transform_extensions.h"
#include "core/log/debuger.h"
#include "platform/engine/render/particles.h"
#include "platform/engine/time.h"
#include "platform/skeleton/skeleton.h"

namespace tarvex::ui {

using engine::Particles;

template <class Action>
void BaseEffectMono::ForParticles(Action action) {
    for (const engine::Handle<Particles>& particles : particles_) {
        if (particles) action(*particles);
    }
}

void BaseEffectMono::Enter(bool isLooop, float delayTime, float lifeTime) {
    Debuger::Log(fmt::format("Name:{},isLooop:{}", GetEntity().Name(), isLooop));
    mIsLoop = isLooop;
    delayTime_ = delayTime;
    // A looping effect needs no lifetime, as `OnUpdate` ignores it then.
    if (!mIsLoop) lifeTime_ = lifeTime > 0 ? lifeTime : app::TransformExtensions::GetLifeTime(GetEntity());
    Init();
}

void BaseEffectMono::Init() {
    isInited_ = true;
    renderers_.clear();
    particles_.clear();
    animations_.clear();
    for (engine::Renderer* renderer : GetEntity().GetAllInTree<engine::Renderer>(engine::Search::All)) {
        // Particles are renderers too, but are kept apart: they are cleared, played and paused,
        // while the others are only switched on and off.
        if (auto* particles = dynamic_cast<Particles*>(renderer))
            particles_.emplace_back(particles);
        else
            renderers_.emplace_back(renderer);
    }
    for (engine::ClipPlayer* player : GetEntity().GetAllInTree<engine::ClipPlayer>(engine::Search::All))
        animations_.emplace_back(*player);
    const auto skeletons = GetEntity().GetAllInTree<skeleton::Skeleton>(engine::Search::All);
    skeletons_.assign(skeletons.begin(), skeletons.end());

    if (delayTime_ <= 0) return Play();
    Stop();
    isPause_ = false;  // The delay has to be counted.
}

void BaseEffectMono::ShowRenderers(bool show) {
    for (const engine::Handle<engine::Renderer>& renderer : renderers_) {
        if (renderer) renderer->SetEnabled(show);
    }
}

void BaseEffectMono::RunSkeletons(bool run) {
    for (const engine::Handle<skeleton::Skeleton>& figure : skeletons_) {
        if (figure) figure->SetEnabled(run);
    }
}

void BaseEffectMono::Play() {
    isPause_ = false;
    ShowRenderers(true);
    RunSkeletons(true);
    // Cleared before playing, so the effect starts afresh. `Resume` does not clear and carries on
    // from the frozen state.
    ForParticles([](Particles& particles) {
        particles.Clear(false);
        particles.Play(false);
    });
    for (AnimationControl& animation : animations_) animation.Play();
}

void BaseEffectMono::Stop() {
    isPause_ = true;
    ShowRenderers(false);
    RunSkeletons(false);
    ForParticles([](Particles& particles) {
        particles.Clear(false);
        particles.Stop(false);
    });
    for (AnimationControl& animation : animations_) animation.Stop();
}

// Renderers stay enabled, so the effect freezes in view instead of vanishing as it does with
// `Stop`.
void BaseEffectMono::Pause() {
    isPause_ = true;
    RunSkeletons(false);
    ForParticles([](Particles& particles) {
        // Only running particles are paused, which lets `Resume` recognise them by `IsPaused`.
        if (particles.IsPlaying()) particles.Pause(false);
    });
    for (AnimationControl& animation : animations_) animation.Pause(isAlwaysActive);
}

void BaseEffectMono::Resume() {
    isPause_ = false;
    RunSkeletons(true);
    ForParticles([](Particles& particles) {
        // A burst that was over before the pause does not go off again.
        if (particles.IsPaused() || particles.Looping) particles.Play(false);
    });
    for (AnimationControl& animation : animations_) animation.Resume(isAlwaysActive);
}

void BaseEffectMono::OnUpdate() {
    if (!isInited_ || isPause_) return;
    const float before = std::exchange(elapsed_, elapsed_ + engine::Time::Delta());
    // Half open, so that each moment falls into exactly one frame.
    const auto passed = [&](float moment) { return before <= moment && moment < elapsed_; };
    // Without the test for a positive delay, a delay of 0 would count as passed in the first frame
    // and play the effect a second time. With a delay of 1 and a lifetime of 2, the end falls at
    // 3. A frame long enough to cover both handles the delay first.
    if (delayTime_ > 0 && passed(delayTime_)) OnDelayOver();
    if (!mIsLoop && passed(lifeTime_ + delayTime_)) OnLifeOver();
}

void BaseEffectMono::OnLifeOver() {
    Debuger::Log("The effect is over: " + GetEntity().Name());
    // Also sets `isPause_`, so `OnUpdate` counts no further while the entity is being released.
    Stop();
    app::SceneRoots::ReleaseDestroy(&GetEntity());
}

}  // namespace tarvex::ui
