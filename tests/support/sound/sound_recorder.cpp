/*
 * Catches the mixer's output through SDL_mixer's post-mix hook and keeps it on one tape that the
 * test's thread and the mixer's thread share under a mutex. Listen raises the amount wanted, lets
 * the device run and sleeps until the hook has delivered it; the hook itself pauses the device
 * again. Take empties the tape, and SaveWav writes such samples to a file.
 */
#include "support/sound/sound_recorder.h"

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <mutex>

#include <SDL.h>
#include <SDL_mixer.h>

#include "core/io/byte_order.h"
#include "core/io/file.h"
#include "core/io/memory_stream.h"
#include "core/util/singleton.h"
#include "platform/engine/audio/mixer.h"

namespace tarvex::test {
namespace {

constexpr int kSampleRate = 44100, kChannels = 2;
/// The mixer's is the first device that is opened, and these numbers begin at 2.
constexpr SDL_AudioDeviceID kMixersDevice = 2;

/// Shared with the mixer's thread.
struct Tape {
    std::mutex mutex;
    std::condition_variable hasMoved;
    std::vector<int16_t> samples;
    // Counts single samples, not left and right pairs. Listen raises it and Take lowers it.
    size_t wanted = 0;
};

/// Only one mixer exists at a time, and its thread may outlive a recorder.
Tape& TheTape() {
    // Never deleted, so a late callback still finds a live mutex while the program ends.
    static auto* tape = new Tape();
    return *tape;
}

void Record(void*, Uint8* mixed, int size) {
    Tape& tape = TheTape();
    const std::lock_guard lock(tape.mutex);
    const auto* samples = reinterpret_cast<const int16_t*>(mixed);
    // SDL gives the size in bytes, so 4096 of them are 2048 samples.
    tape.samples.insert(tape.samples.end(), samples, samples + size / sizeof(int16_t));
    // Blocks come whole, so the tape may end up a little longer than wanted. Until the next Take,
    // that surplus counts towards the next Listen.
    if (tape.samples.size() >= tape.wanted) SDL_PauseAudioDevice(kMixersDevice, true);
    tape.hasMoved.notify_all();
}

}  // namespace

SoundRecorder::SoundRecorder() {
    // This driver takes the sound as quickly as it is told to.
    setenv("SDL_AUDIODRIVER", "disk", true);
    // SDL reads these variables when it opens the device, so they must be set before the mixer
    // exists.
    setenv("SDL_DISKAUDIOFILE", "/dev/null", true);
    setenv("SDL_DISKAUDIODELAY", "1", true);
    Tape& tape = TheTape();
    std::unique_lock lock(tape.mutex);
    tape.samples.clear();
    tape.wanted = 0;
    // Listen locks the same mutex, which is not recursive.
    lock.unlock();
    // Nothing is wanted yet, so this installs the hook and returns without waiting.
    Listen(0);
}

SoundRecorder::~SoundRecorder() {
    if (Singleton<engine::Mixer>::Peek()) Mix_SetPostMix(nullptr, nullptr);
    setenv("SDL_AUDIODRIVER", "dummy", true);
}

void SoundRecorder::Listen(float seconds) {
    // Asked for each time, since a client that starts anew also gets a new one.
    const Ref<engine::Mixer> mixer = engine::Mixer::Shared();
    Mix_SetPostMix(&Record, nullptr);
    Tape& tape = TheTape();
    std::unique_lock lock(tape.mutex);
    // Cutting to whole frames before multiplying keeps left and right paired: 0.5 seconds are
    // 22,050 frames, or 44,100 samples.
    tape.wanted += static_cast<size_t>(seconds * kSampleRate) * kChannels;
    if (tape.samples.size() >= tape.wanted) return;
    // SDL holds its device lock while it calls Record, which then takes the tape's. Taking the two
    // in the other order here could deadlock.
    lock.unlock();
    SDL_PauseAudioDevice(kMixersDevice, false);
    lock.lock();
    constexpr std::chrono::seconds kPatience{20};
    if (!tape.hasMoved.wait_for(lock, kPatience, [&] { return tape.samples.size() >= tape.wanted; }))
        throw Exception("The mixer gives no sound");
}

std::vector<int16_t> SoundRecorder::Take() {
    Tape& tape = TheTape();
    const std::lock_guard lock(tape.mutex);
    // The smaller of the two is taken off, since an unsigned count would wrap below 0. With 8,820
    // wanted and 9,000 on the tape, 0 stay wanted.
    tape.wanted -= std::min(tape.wanted, tape.samples.size());
    return std::exchange(tape.samples, {});
}

void SoundRecorder::SaveWav(const std::string& path, const std::vector<int16_t>& samples) {
    constexpr int kBytesPerFrame = kChannels * sizeof(int16_t), kBitsPerSample = 16, kFormatSize = 16, kPcm = 1;
    const auto dataSize = static_cast<uint32_t>(samples.size() * sizeof(int16_t));
    MemoryStream wav;
    wav.Write(AsBytes("RIFF"));
    // The 36 bytes are what follows this field besides the samples: 4 for "WAVE", 24 for the
    // format chunk and 8 for the data chunk's header.
    LittleEdian::PutU32(wav, dataSize + 36);
    wav.Write(AsBytes("WAVEfmt "));
    LittleEdian::PutU32(wav, kFormatSize);
    LittleEdian::PutU16(wav, kPcm);
    LittleEdian::PutU16(wav, kChannels);
    LittleEdian::PutU32(wav, kSampleRate);
    LittleEdian::PutU32(wav, kSampleRate * kBytesPerFrame);
    LittleEdian::PutU16(wav, kBytesPerFrame);
    LittleEdian::PutU16(wav, kBitsPerSample);
    wav.Write(AsBytes("data"));
    LittleEdian::PutU32(wav, dataSize);
    for (const int16_t sample : samples) LittleEdian::PutS16(wav, sample);
    File::WriteAllBytes(path, wav.ToArray());
}

}  // namespace tarvex::test
