/*
 * Moves the current clip along by each frame's time, poses the entity and sends the events passed.
 * OnUpdate calls Advance until the frame's time is used up, and Advance runs Pose, SendEvents and
 * OnClipEnd in that order, so receivers find the entity already posed. A change of clip goes
 * through SwitchTo, which raises `switches_`. Poses and events can call back into the player, so
 * Advance and SendEvents compare that counter to notice that their clip has been replaced or
 * stopped.
 */
#include "platform/engine/animation/clip_player.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

constexpr float kFastest = 1000;

}  // namespace

std::vector<Ref<Clip>> ClipPlayer::Clips() const {
    std::vector<Ref<Clip>> clips;
    for (const Ref<ClipState>& state : states_) clips.push_back(state->clip);
    return clips;
}

void ClipPlayer::SetClips(const std::vector<Ref<Clip>>& clips) {
    Stop();
    // Set after Stop, because SwitchTo clears the flag.
    owesAutoPlay_ = true;
    states_.clear();
    for (const Ref<Clip>& clip : clips) {
        const auto state = MakeRef<ClipState>();
        state->clip = clip;
        state->WrapMode = clip->DefaultWrap();
        states_.push_back(state);
    }
}

Ref<Clip> ClipPlayer::DefaultClip() const {
    return states_.empty() ? nullptr : states_.front()->clip;
}

ClipState* ClipPlayer::State(const std::string& name) const {
    return Find(name).get();
}

bool ClipPlayer::PlayDefault() {
    return !states_.empty() && Play(DefaultClip()->Name());
}

bool ClipPlayer::CrossFade(const std::string& name, float seconds) {
    const Ref<ClipState> state = Find(name);
    if (!state) return false;
    queue_.clear();
    // The clip that already plays is not restarted; only the queue is dropped.
    if (state != current_) SwitchTo(state, seconds);
    return true;
}

bool ClipPlayer::Queue(const std::string& name, float fadeSeconds) {
    if (!current_) return CrossFade(name, fadeSeconds);
    const Ref<ClipState> state = Find(name);
    if (state) queue_.push_back({state, fadeSeconds});
    return state != nullptr;
}

void ClipPlayer::Stop() {
    queue_.clear();
    SwitchTo(nullptr, 0);
}

void ClipPlayer::OnUpdate() {
    // Only now, so that whoever made or woke the entity has had the chance to decide otherwise.
    if (std::exchange(owesAutoPlay_, false) && AutoPlay) PlayDefault();
    for (float left = Time::Delta(); current_ && left > 0 && IsRunning();) left = Advance(left);
}

void ClipPlayer::OnDisable() {
    // If the entity is still active, only this component was switched off, and the clip and its
    // time are kept for going on.
    if (GetEntity().IsActive()) return;
    Stop();
    owesAutoPlay_ = true;
}

Ref<ClipState> ClipPlayer::Find(const std::string& name) const {
    const auto found = std::ranges::find_if(states_, [&](const auto& state) { return state->clip->Name() == name; });
    return found == states_.end() ? nullptr : *found;
}

// Copies the old clip's place into the fade before its `Time` goes back to 0. With 0 seconds there
// is no fade, since the elapsed time is not less than 0 even at the start.
void ClipPlayer::SwitchTo(Ref<ClipState> state, float fadeSeconds) {
    fade_ = {.seconds = fadeSeconds};
    if (current_) {
        fade_.clip = current_->clip;
        fade_.time = std::exchange(current_->Time, 0);
        fade_.speed = current_->Speed;
        fade_.loops = current_->WrapMode == Wrap::Loop;
    }
    current_ = std::move(state);
    owesAutoPlay_ = false;
    ++switches_;
}

// With 0.1 seconds to play at speed 2 from 1.9 in a clip of 2, the end is 0.05 seconds away:
// `spent` is 0.05, and the other 0.05 is returned for the next lap or clip.
float ClipPlayer::Advance(float seconds) {
    const Ref<ClipState> state = current_;
    const float length = state->Length();
    // With 0 as the first argument of max, a NaN also becomes 0.
    const float speed = std::min(std::max(0.0f, state->Speed), kFastest);
    const float from = std::min(std::max(0.0f, state->Time), length);
    const bool atEnd = speed > 0 && from + seconds * speed + Time::kSlack >= length;
    const float spent = atEnd ? (length - from) / speed : seconds;
    const float to = atEnd ? length : from + seconds * speed;

    state->Time = to;
    const unsigned before = switches_;
    Pose(spent);
    if (switches_ != before || !SendEvents(*state->clip, from, to, atEnd)) return 0;
    if (atEnd) OnClipEnd();
    // Also ends the frame when a lap is too short to make a difference to the time left.
    const float left = seconds - spent;
    return left < seconds || from > 0 ? left : 0;
}

void ClipPlayer::Pose(float seconds) {
    // Copies: switching an entity on or off runs callbacks, which may stop this player.
    Entity& entity = GetEntity();
    const Ref<ClipState> state = current_;
    fade_.elapsed += seconds;
    fade_.time += seconds * fade_.speed;
    const Fade fade = fade_;
    const bool isFading = fade.elapsed < fade.seconds;
    if (isFading && fade.clip)
        fade.clip->Pose(entity, fade.loops ? std::fmod(fade.time, fade.clip->Length()) : fade.time);
    // The old clip is posed in full first and this one is laid over it: 0.1 seconds into a fade of
    // 0.4, it goes a quarter of the way.
    state->clip->Pose(entity, state->Time, isFading ? fade.elapsed / fade.seconds : 1);
}

bool ClipPlayer::SendEvents(const Clip& clip, float from, float to, bool atEnd) {
    const unsigned before = switches_;
    for (const ClipEvent& event : clip.Events()) {
        // The end is left out so that two frames do not both send an event on their border: one at
        // 1 is skipped by the step from 0.9 to 1 and sent by that from 1 to 1.1. No step follows
        // the end of a lap, so there it is included.
        const bool passed = event.time >= from && (event.time < to || (atEnd && event.time == to));
        if (!passed) continue;
        GetEntity().Send(event.method, event.argument);
        if (switches_ != before || IsGone()) return false;
    }
    return true;
}

void ClipPlayer::OnClipEnd() {
    if (!queue_.empty()) {
        const Queued next = queue_.front();
        queue_.pop_front();
        SwitchTo(next.state, next.fadeSeconds);
    } else if (current_->WrapMode == Wrap::Loop) {
        current_->Time = 0;
    } else {
        Stop();
    }
}

}  // namespace tarvex::engine
