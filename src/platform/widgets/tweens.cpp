/*
 * Each update first uses up the delay, then moves the progress by the remaining time and hands the
 * eased share to Apply, where each kind of tween sets its own property. Playing once ends by
 * disabling the component; the repeating modes wrap round instead.
 */
#include "platform/widgets/tweens.h"

#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "platform/widgets/element.h"

namespace tarvex::widgets {

using engine::Time;

void Tween::Play(bool forward) {
    forward_ = forward;
    SetEnabled(true);
}

void Tween::Restart() {
    waited_ = progress_ = 0;
    // Applied directly, because updates apply nothing during the delay.
    Apply(0);
    PlayForward();
}

void Tween::RestartAll(const Entity& entity) {
    for (Tween* tween : entity.GetAll<Tween>()) tween->Restart();
}

std::optional<float> Tween::PassDelay(float seconds) {
    // With 0.1 of the delay left, a frame of 0.25 passes on 0.15, so no time is lost.
    const float left = std::max(0.0f, Delay - waited_);
    waited_ += std::min(left, seconds);
    if (seconds < left - Time::kSlack) return std::nullopt;
    return std::max(0.0f, seconds - left);
}

void Tween::OnUpdate() {
    const std::optional<float> seconds = PassDelay(IgnoresTimeScale ? Time::UnscaledDelta() : Time::Delta());
    if (!seconds) return;
    const float step = Duration > 0 ? *seconds / Duration : 1;
    progress_ += forward_ ? step : -step;

    if (Repeats != Repeat::Once) {
        progress_ = glm::mod(progress_, Repeats == Repeat::Loop ? 1.0f : 2.0f);
        // Folds the way back onto the way there: progress 1.5 gives share 0.5. Below 1 it changes
        // nothing.
        return Apply(Eased(Easing, 1 - std::abs(1 - progress_)));
    }
    const bool ended = forward_ ? progress_ >= 1 - Time::kSlack : progress_ <= Time::kSlack;
    if (ended) progress_ = forward_ ? 1 : 0;
    Apply(Eased(Easing, progress_));
    if (!ended) return;
    // The next play waits for the delay again. All state is settled before Finished, whose handler
    // may replay or destroy the tween, so nothing may follow that call.
    waited_ = 0;
    SetEnabled(false);
    Finished();
}

void AlphaTween::Apply(float share) {
    const float alpha = glm::mix(From, To, share);
    if (Panel* panel = GetEntity().Get<Panel>()) {
        panel->Alpha = alpha;
    } else if (Element* element = GetEntity().GetInTree<Element>()) {
        element->SetAlpha(alpha);
    }
}

void PositionTween::Apply(float share) {
    GetEntity().SetLocalPosition(glm::mix(From, To, share));
}

void ScaleTween::Apply(float share) {
    GetEntity().SetLocalScale(glm::mix(From, To, share));
}

}  // namespace tarvex::widgets
