#include "game/toolkit/figures/model_animation.h"

#include "core/log/debuger.h"
#include "platform/engine/scene/entity.h"
#include "platform/skeleton/skeleton.h"

namespace tarvex::ui {

using engine::ClipState;

ClipState* AnimationControl::DefaultState() const {
    const Ref<engine::Clip> clip = animation_ ? animation_->DefaultClip() : nullptr;
    return clip ? animation_->State(clip->Name()) : nullptr;
}

void AnimationControl::Play() {
    pauseTime_ = 0;
    ClipState* state = DefaultState();
    if (!state) return;
    state->Speed = 1;
    animation_->PlayDefault();
}

void AnimationControl::Stop() {
    pauseTime_ = 0;
    if (DefaultState()) animation_->Stop();
}

void AnimationControl::Pause(bool isAlwaysActive) {
    ClipState* state = DefaultState();
    if (!state) return;
    if (!isAlwaysActive) pauseTime_ = state->Time;
    state->Speed = 0;
}

void AnimationControl::Resume(bool isAlwaysActive) {
    ClipState* state = DefaultState();
    if (!state) return;
    state->Speed = 1;
    if (isAlwaysActive) return;
    state->Time = pauseTime_;
    animation_->PlayDefault();
}

void AnimaterMono::OnCreate() {
    if (!GetEntity().Get<engine::ClipPlayer>()) animater_ = GetEntity().Get<skeleton::Skeleton>();
}

void AnimaterMono::OnStart() {
    // Weapon trails belong to attacks.
    std::vector<engine::Entity*> trails;
    GetEntity().Walk(engine::Search::Active, [&](engine::Entity& part) {
        if (part.Name() == "tuowei" || part.Name() == "p_tuowei") trails.push_back(&part);
    });
    for (engine::Entity* trail : trails) trail->SetActive(false);
}

void AnimaterMono::PlayCrossFade(const std::string& clipName, engine::Wrap wrapMode, bool isAfterIdle) {
    if (!animater_) return Debuger::Log("animater is null");
    if (clipName.empty()) return Debuger::Log("action clipName is null . ");
    animater_->Play(clipName, wrapMode == engine::Wrap::Loop);
    if (isAfterIdle) animater_->Queue("idle", true);
}

}  // namespace tarvex::ui
