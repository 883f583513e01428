#pragma once

#include <optional>

#include "platform/engine/assets/asset.h"
#include "platform/engine/scene/component.h"

struct Mix_Chunk;

namespace tarvex::engine {

class Mixer;

/// A WAV, Ogg or MP3 file, decoded as a whole.
class SoundClip final : public Asset {
public:
    explicit SoundClip(ByteView file);
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;
    ~SoundClip() override;

    /// In seconds.
    float Length() const;

private:
    friend class SoundSource;

    Ref<Mixer> mixer_;
    Mix_Chunk* samples_ = nullptr;
};

/// Plays one clip at a time, the same from every place and at every time scale. It counts its progress in frames, so
/// that it behaves alike with and without a device. It stops when it stops running.
class SoundSource final : public Component {
public:
    const Ref<SoundClip>& Clip() const { return clip_; }
    /// Stops what is playing.
    void SetClip(Ref<SoundClip> clip);
    float Volume() const { return volume_; }
    /// From 0 to 1.
    void SetVolume(float volume);
    bool Muted() const { return muted_; }
    void SetMuted(bool muted);

    /// From the start, or on from where it was paused. Nothing happens without a clip.
    void Play();
    void Pause();
    void Stop();
    bool IsPlaying() const { return channel_ && !paused_; }

    /// Takes effect at the next `Play`.
    bool Loop = false;
    bool PlayOnEnable = false;
    /// The source is destroyed when its sound has ended by itself.
    bool DestroyAtEnd = false;

private:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void ApplyVolume() const;

    Ref<SoundClip> clip_;
    float volume_ = 1;
    bool muted_ = false;
    bool paused_ = false;
    std::optional<int> channel_;
    float secondsLeft_ = 0;
};

}  // namespace tarvex::engine
