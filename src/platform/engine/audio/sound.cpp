#include "platform/engine/audio/sound.h"

#include <algorithm>
#include <limits>

#include <SDL_mixer.h>

#include "core/io/byte_order.h"
#include "core/util/numbers.h"
#include "platform/engine/audio/mixer.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

/// Sounds are added up, and a battle full of them must not go beyond what a sample can hold.
constexpr int kLoudest = MIX_MAX_VOLUME / 2;

/// Every sound is stretched to the mixer's rate, so at 1 Hz a small file would fill the memory.
void CheckRate(ByteView file, int position) {
    constexpr uint32_t kLowestRate = 1000;
    if (LittleEdian::GetU32(file, position) < kLowestRate)
        throw FormatException("The sound has too few samples a second");
}

/// The decoder makes room for what a chunk claims to hold. Recorders that do not know the length yet claim too much, so
/// such a chunk gets its true size.
void MendWav(Bytes& file) {
    constexpr int kFirstChunk = 12, kNameSize = 4, kRateInFormat = 4;
    for (int at = kFirstChunk; at + kNameSize + static_cast<int>(sizeof(uint32_t)) <= Count(file);) {
        const bool isFormat = AsText(file).substr(at, kNameSize) == "fmt ";
        int sizeAt = at += kNameSize;
        const uint32_t claimed = LittleEdian::GetU32(file, at);
        if (isFormat) CheckRate(file, at + kRateInFormat);
        const uint32_t size = std::min<uint32_t>(claimed, Count(file) - at);
        LittleEdian::PutU32(file, sizeAt, size);
        at += static_cast<int>(size + size % 2);
    }
}

/// Refuses the other formats that the decoder knows.
Bytes Checked(ByteView file) {
    Bytes checked(file.begin(), file.end());
    const std::string_view text = AsText(file);
    if (text.starts_with("RIFF")) {
        MendWav(checked);
    } else if (text.starts_with("OggS")) {
        const size_t head = text.find("\1vorbis");
        if (head != text.npos) CheckRate(file, static_cast<int>(head) + 12);
    } else if (!text.starts_with("ID3") && !text.starts_with('\xFF')) {
        throw FormatException("This is no WAV, Ogg or MP3 file");
    }
    return checked;
}

}  // namespace

SoundClip::SoundClip(ByteView file) : mixer_(Mixer::Shared()) {
    const Bytes sound = Checked(file);
    // Closed here: asked to close it, the decoder forgets to when the file is very short.
    SDL_RWops* source = SDL_RWFromConstMem(sound.data(), Count(sound));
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
    secondsLeft_ = Loop ? std::numeric_limits<float>::infinity() : clip_->Length() + Mixer::LongestDelay();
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
    if (secondsLeft_ > 0) {
        secondsLeft_ -= Time::UnscaledDelta();
        return;
    }
    Stop();
    if (DestroyAtEnd) Destroy();
}

void SoundSource::OnDisable() {
    Stop();
}

void SoundSource::ApplyVolume() const {
    if (channel_) Mix_Volume(*channel_, muted_ ? 0 : RoundToInt(volume_ * kLoudest));
}

}  // namespace tarvex::engine
