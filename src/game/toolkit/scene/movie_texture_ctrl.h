#pragma once

#include <functional>
#include <string>

#include "platform/engine/render/vertex.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
class Camera;
}

namespace tarvex::ui {

/// The scripts' way to play a movie. There is one at a time, on the player of the component that started last, and the
/// camera "MoviePlayer/MovieTextureCamera" shows it. Without a player or that camera, nothing happens.
class MovieTextureCtrl final : public engine::Component {
public:
    static void Describe();

    static engine::Camera* Get();
    /// In shares of the screen.
    static void SetViewport(const engine::Rect& rect);

    /// A `stopTime` of 0 plays all of it.
    static void Play(const std::string& path, bool loop, float stopTime);
    static void Stop();
    /// It is called with true as a movie ends, but never by `Stop`.
    static void SetFinishCallback(std::function<void(bool)> callback);

    /// -1 is for ever, and 0 means that there is no player.
    int LoopCount() const;
    void SetLoopCount(int count);

    /// Destroys the player too.
    void DestroyWithPlayer();

private:
    void OnStart() override;
};

}  // namespace tarvex::ui
