/*
 * Describes the animation types to reflection under their "Engine." names and registers the loader
 * of ".clip" files. RegisterAnimation has to run before a clip is loaded, since a file of unknown
 * suffix becomes plain data.
 */
#include "core/reflection/describe.h"

#include "platform/engine/animation/clip_player.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/register.h"

namespace tarvex::engine {

void RegisterAnimation() {
    using T = ClipPlayer;
    Enum<Wrap>("Engine.Wrap", {{"Once", Wrap::Once}, {"Loop", Wrap::Loop}});
    Class<Clip, Asset>("Engine.Clip").Property("Length", &Clip::Length);
    Class<ClipState>("Engine.ClipState")
        .Abstract()
        .Field("Time", &ClipState::Time)
        .Field("Speed", &ClipState::Speed)
        .Field("WrapMode", &ClipState::WrapMode)
        .Property("Length", &ClipState::Length);
    // A pointer to a method carries no default arguments, so the Defaults calls repeat those of
    // the header, and Play without a name is described by way of PlayDefault.
    Class<T, Component>("Engine.ClipPlayer")
        .Property("Clips", &T::Clips, &T::SetClips)
        .Property("DefaultClip", &T::DefaultClip)
        .Field("AutoPlay", &T::AutoPlay)
        .Method("State", &T::State)
        .Method("Play", &T::Play)
        .Method("Play", &T::PlayDefault)
        .Method("CrossFade", &T::CrossFade)
        .Defaults(T::kDefaultFade)
        .Method("Queue", &T::Queue)
        .Defaults(0.0f)
        .Method("Stop", &T::Stop)
        .Method("IsPlaying", Overload<>(&T::IsPlaying))
        .Method("IsPlaying", Overload<const std::string&>(&T::IsPlaying));

    AssetLoaders::Add(".clip", [](const AssetFile& file) { return MakeRef<Clip>(file.bytes); });
}

}  // namespace tarvex::engine
