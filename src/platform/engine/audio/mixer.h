#pragma once

#include <vector>

#include "core/util/ref.h"

namespace tarvex::engine {

/// The sound output, opened with the first clip. Without a device it mixes into nothing, so that clips still load and
/// have a length. Clips hold it open. Frame thread only.
class Mixer {
public:
    static const Ref<Mixer>& Shared();

    Mixer();
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;
    ~Mixer();

    /// Of decoded sound.
    int BytesPerSecond() const { return bytesPerSecond_; }
    /// How long it can take until a sound that has been started is mixed.
    static float LongestDelay();

    /// A channel that is the caller's until it is released, also after its sound has ended.
    int ClaimChannel();
    void ReleaseChannel(int channel);

private:
    int bytesPerSecond_ = 0;
    std::vector<bool> claimed_;
};

}  // namespace tarvex::engine
