#pragma once

#include <deque>
#include <string>
#include <vector>

#include "platform/engine/animation/clip.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

/// How one player plays one of its clips.
struct ClipState final : Object {
    Ref<Clip> clip;
    /// Seconds into the clip. It goes back to 0 when the clip ends or is stopped.
    float Time = 0;
    /// 0 or less holds the pose.
    float Speed = 1;
    Wrap WrapMode = Wrap::Once;

    float Length() const { return clip->Length(); }
};

/// Plays clips on its entity by scaled time, one at a time but for the one that is fading out. Disabling it pauses.
/// However long a frame is, every event that it passes is sent once, and the time left over goes to the queued clips.
///
/// Clips are called by their asset names. The calls that start one do nothing and give false for an unknown name.
class ClipPlayer final : public Component {
public:
    static constexpr float kDefaultFade = 0.3f;

    std::vector<Ref<Clip>> Clips() const;
    /// Stops playing. The first is the default clip.
    void SetClips(const std::vector<Ref<Clip>>& clips);
    Ref<Clip> DefaultClip() const;
    /// Null for an unknown name.
    ClipState* State(const std::string& name) const;

    /// Goes on from the clip's `Time`, and empties the queue.
    bool Play(const std::string& name) { return CrossFade(name, 0); }
    bool PlayDefault();
    bool CrossFade(const std::string& name, float seconds = kDefaultFade);
    /// Starts the clip when those before it have ended, or a looping one has finished its lap.
    bool Queue(const std::string& name, float fadeSeconds = 0);
    void Stop();

    /// Also says so of a player that is about to start by itself.
    bool IsPlaying() const { return current_ || (owesAutoPlay_ && AutoPlay && !states_.empty() && IsRunning()); }
    bool IsPlaying(const std::string& name) const { return current_ && current_->clip->Name() == name; }

    /// Whether the default clip starts by itself whenever the entity becomes active.
    bool AutoPlay = true;

private:
    struct Queued {
        Ref<ClipState> state;
        float fadeSeconds;
    };

    /// The clip that the current one replaces, going on silently underneath it.
    struct Fade {
        Ref<Clip> clip;
        float time = 0;
        float speed = 0;
        bool loops = false;
        float elapsed = 0;
        float seconds = 0;
    };

    void OnUpdate() override;
    void OnDisable() override;

    Ref<ClipState> Find(const std::string& name) const;
    void SwitchTo(Ref<ClipState> state, float fadeSeconds);
    /// Plays on for `seconds`, but not past the end of the current clip. Returns the time left over.
    float Advance(float seconds);
    void Pose(float seconds);
    /// False when a receiver has started or stopped a clip.
    bool SendEvents(const Clip& clip, float from, float to, bool atEnd);
    void OnClipEnd();

    std::vector<Ref<ClipState>> states_;
    Ref<ClipState> current_;
    Fade fade_;
    std::deque<Queued> queue_;
    unsigned switches_ = 0;
    bool owesAutoPlay_ = true;
};

}  // namespace tarvex::engine
