#include "platform/engine/audio/sound.h"

#include <algorithm>
#include <limits>

#include <SDL_mixer.h>

#include "core/util/numbers.h"
#include "platform/engine/audio/mixer.h"
#include "platform/engine/time.h"

namespace tarvex::engine {

SoundClip::SoundClip(ByteView file) : mixer_(Mixer::Shared()) {
    // Closed here: asked to close it, the decoder forgets to when the file is very short.
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), Count(file));
    if (source) {
        samples_ = Mix_LoadWAV_RW(source, SDL_FALSE);
        SDL_RWclose(source);
    }
    if (!samples_) throw FormatException(std::string("This is no sound: ") + SDL_GetError());
}

SoundClip::~SoundClip() {
    Mix_FreeChunk(samples_);
}

float SoundClip::Length() const {
    return static_cast<float>(samples_->alen) / static_cast<float>(mixer_->BytesPerSecond());
}

void SoundSource::SetClip(Ref<SoundClip> clip) {
    Stop();
    clip_ = std::move(clip);
}

void SoundSource::SetVolume(float volume) {
    volume_ = std::clamp(volume, 0.0f, 1.0f);
    ApplyVolume();
}

void SoundSource::SetMuted(bool muted) {
    muted_ = muted;
    ApplyVolume();
}

void SoundSource::Play() {
    if (!clip_ || !IsRunning()) return;
    if (std::exchange(paused_, false)) return Mix_Resume(*channel_);
    if (!channel_) channel_ = clip_->mixer_->ClaimChannel();
    secondsLeft_ = Loop ? std::numeric_limits<float>::infinity() : clip_->Length();
    ApplyVolume();
    constexpr int kForever = -1;
    Mix_PlayChannel(*channel_, clip_->samples_, Loop ? kForever : 0);
}

void SoundSource::Pause() {
    if (!channel_) return;
    paused_ = true;
    Mix_Pause(*channel_);
}

void SoundSource::Stop() {
    if (channel_) clip_->mixer_->ReleaseChannel(*channel_);
    channel_.reset();
    paused_ = false;
}

void SoundSource::OnEnable() {
    if (PlayOnEnable) Play();
}

void SoundSource::OnUpdate() {
    if (!IsPlaying()) return;
    // The end is noticed a frame late, so that the device gets to play the last of it.
    if (secondsLeft_ <= 0) return Stop();
    secondsLeft_ -= Time::UnscaledDelta();
}

void SoundSource::OnDisable() {
    Stop();
}

void SoundSource::ApplyVolume() const {
    if (channel_) Mix_Volume(*channel_, muted_ ? 0 : RoundToInt(volume_ * MIX_MAX_VOLUME));
}

}  // namespace tarvex::engine
