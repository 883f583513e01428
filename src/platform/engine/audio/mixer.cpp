/*
 * Opens the SDL sound output and hands out its channels. The constructor falls back on SDL's dummy
 * driver and throws only if that fails too. claimed_ has one flag for each channel number; a claim
 * takes the lowest free one, and a release halts the sound before the number is free again.
 */
#include "platform/engine/audio/mixer.h"

#include <algorithm>
#include <string>

#include <SDL.h>
#include <SDL_mixer.h>

#include "core/log/engine_log.h"
#include "core/util/singleton.h"

namespace tarvex::engine {
namespace {

constexpr int kSampleRate = 44100;
constexpr int kStereo = 2;
constexpr int kSamplesPerBuffer = 1024;

bool OpenDevice() {
    // Without it, Ogg and MP3 files of another rate are converted block by block, with a tick between each two.
    SDL_SetHint(SDL_HINT_AUDIO_RESAMPLING_MODE, "fast");
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudioDevice(kSampleRate, AUDIO_S16SYS, kStereo, kSamplesPerBuffer, nullptr, 0) == 0) return true;
    // Undone, so that the next attempt starts the subsystem afresh and picks its driver anew.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

}  // namespace

const Ref<Mixer>& Mixer::Shared() {
    return Singleton<Mixer>::Shared();
}

// 44100 * 2 * 2 = 176400 bytes a second.
Mixer::Mixer() : bytesPerSecond_(kSampleRate * kStereo * sizeof(int16_t)) {
    if (OpenDevice()) return;
    EngineLog::Info("There is no sound device; the game stays silent");
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    if (!OpenDevice()) throw IOException(std::string("Cannot start the mixer: ") + SDL_GetError());
}

Mixer::~Mixer() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

float Mixer::LongestDelay() {
    return static_cast<float>(kSamplesPerBuffer) / kSampleRate;
}

int Mixer::ClaimChannel() {
    // With none free, find returns the end, so the number is the next new one.
    const int channel = static_cast<int>(std::find(claimed_.begin(), claimed_.end(), false) - claimed_.begin());
    if (channel == std::ssize(claimed_)) claimed_.push_back(false);
    if (channel >= Mix_AllocateChannels(-1)) Mix_AllocateChannels(channel + 1);
    claimed_[channel] = true;
    return channel;
}

void Mixer::ReleaseChannel(int channel) {
    Mix_HaltChannel(channel);
    claimed_[channel] = false;
}

}  // namespace tarvex::engine
