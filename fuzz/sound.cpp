/*
 * Opens the input as a sound clip and asks for its length, with SDL's dummy audio driver in place
 * of a real device.
 */
#include "platform/engine/audio/sound.h"

#include <cstdlib>

#include "platform/engine/audio/mixer.h"

using namespace tarvex;

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    setenv("SDL_AUDIODRIVER", "dummy", true);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // Holding this reference keeps the mixer alive from one input to the next.
    static const Ref<engine::Mixer> heldOpen = engine::Mixer::Shared();
    try {
        engine::SoundClip({data, size}).Length();
    } catch (const Exception&) {
    }
    return 0;
}
