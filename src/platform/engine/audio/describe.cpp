/*
 * Describes sound clips and sources to the reflection system and makes SoundClip the loader for
 * three kinds of sound file.
 */
#include "core/reflection/describe.h"

#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/audio/sound.h"
#include "platform/engine/register.h"

namespace tarvex::engine {

void RegisterAudio() {
    using T = SoundSource;
    Class<SoundClip, Asset>("Engine.SoundClip").Property("Length", &SoundClip::Length);
    Class<T, Component>("Engine.SoundSource")
        .Property("Clip", &T::Clip, &T::SetClip)
        .Property("Volume", &T::Volume, &T::SetVolume)
        .Property("Muted", &T::Muted, &T::SetMuted)
        .Field("Loop", &T::Loop)
        .Field("PlayOnEnable", &T::PlayOnEnable)
        .Property("IsPlaying", &T::IsPlaying)
        .Method("Play", &T::Play)
        .Method("Pause", &T::Pause)
        .Method("Stop", &T::Stop);

    // The suffix only leads to the loader. The clip tells the format by the first bytes, so a WAV
    // file named ".ogg" still loads.
    for (const char* suffix : {".wav", ".ogg", ".mp3"}) {
        AssetLoaders::Add(suffix, [](const AssetFile& file) { return MakeRef<SoundClip>(file.bytes); });
    }
}

}  // namespace tarvex::engine
