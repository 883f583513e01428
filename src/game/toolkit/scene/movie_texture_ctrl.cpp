/*
 * Plays movies through static functions that work on one shared `Cinema`: a player, a camera and a
 * callback. `OnStart` fills in the player and looks up the camera, so calls made before it find
 * nothing to act on. `Play` hands its settings to the player, whose end event goes through
 * `OnFinished` to the callback set last.
 */
#include "game/toolkit/scene/movie_texture_ctrl.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"
#include "platform/movie/movie_player.h"

namespace tarvex::ui {
namespace {

using movie::MoviePlayer;

constexpr const char* kCameraPath = "MoviePlayer/MovieTextureCamera";

struct Cinema {
    engine::Handle<MoviePlayer> player;
    engine::Handle<engine::Camera> camera;
    std::function<void(bool)> onFinished;
};

Cinema& Shared() {
    return Singleton<Cinema>::Get();
}

void OnFinished(MoviePlayer* /*sender*/) {
    // A copy, since the callback may set the next one.
    if (const auto callback = Shared().onFinished) CatchAndLog("The movie's callback", [&] { callback(true); });
}

}  // namespace

void MovieTextureCtrl::Describe() {
    using T = MovieTextureCtrl;
    MoviePlayer::Describe();
    Class<T, engine::Component>("MovieTextureCtrl")
        .Property("LoopCount", &T::LoopCount, &T::SetLoopCount)
        .Mark(engine::NotCloned{})
        .Method("Destroy", &T::DestroyWithPlayer)
        .StaticMethod("Get", &T::Get)
        .StaticMethod("SetViewport", &T::SetViewport)
        .StaticMethod("Play", &T::Play)
        .StaticMethod("Stop", &T::Stop)
        .StaticMethod("SetFinishCallback", &T::SetFinishCallback);
}

void MovieTextureCtrl::OnStart() {
    MoviePlayer& player = GetEntity().GetOrAdd<MoviePlayer>();
    // A movie starts only when `Play` asks for it.
    player.AutoPlay = false;
    player.OnEnd.Set(OnFinished);
    // A component that starts later takes over here, and all the static functions then act on its
    // player.
    Shared().player = player;
    // A camera found earlier is kept; the search runs again only when the handle is empty.
    if (Shared().camera) return;
    if (const engine::Entity* eye = engine::Entity::Find(kCameraPath)) Shared().camera = eye->Get<engine::Camera>();
}

engine::Camera* MovieTextureCtrl::Get() {
    return Shared().camera.Get();
}

void MovieTextureCtrl::SetViewport(const engine::Rect& rect) {
    if (engine::Camera* camera = Get()) camera->Viewport = rect;
}

void MovieTextureCtrl::Play(const std::string& path, bool loop, float stopTime) {
    MoviePlayer* player = Shared().player.Get();
    if (!player) return;
    player->Path = path;
    // Playing once is a count of 1, not 0, which `LoopCount` gives when there is no player.
    player->LoopCount = loop ? MoviePlayer::kForever : 1;
    player->StopTime = stopTime;
    player->Play();
}

void MovieTextureCtrl::Stop() {
    if (Shared().player) Shared().player->Stop();
}

void MovieTextureCtrl::SetFinishCallback(std::function<void(bool)> callback) {
    // The callback stays after a movie ends and is called for later ones too, until another or an
    // empty one replaces it.
    Shared().onFinished = std::move(callback);
}

int MovieTextureCtrl::LoopCount() const {
    return Shared().player ? Shared().player->LoopCount : 0;
}

void MovieTextureCtrl::SetLoopCount(int count) {
    if (Shared().player) Shared().player->LoopCount = count;
}

void MovieTextureCtrl::DestroyWithPlayer() {
    // The player has to be stopped while it still exists. It is the shared one, not one looked up
    // on this entity.
    Stop();
    if (Shared().player) Shared().player->Destroy();
    Destroy();
}

}  // namespace tarvex::ui
