#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace tarvex::test {

/// Records what the mixer puts out, in step with the frames instead of the clock, so that a run which takes a second
/// gives its whole minute of sound. It must be made before the first clip is loaded, and needs no device.
class SoundRecorder {
public:
    SoundRecorder();
    ~SoundRecorder();
    SoundRecorder(const SoundRecorder&) = delete;

    /// Lets that much sound pass. Call it after each frame, with the frame's length.
    void Listen(float seconds);
    /// What has passed since the last call: samples of 44,100 a second, left and right in turn.
    std::vector<int16_t> Take();

    static void SaveWav(const std::string& path, const std::vector<int16_t>& samples);
};

}  // namespace tarvex::test
