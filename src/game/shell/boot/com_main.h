#pragma once

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::engine {
class Camera;
}

namespace tarvex::game {

/// The component of the first scene that starts the game: the log, the interface, sound and the channel SDK, and then
/// the first screen. The interface is painted after the camera beside it. It lasts as long as the process; a second
/// one leaves the running game alone.
class com_main final : public engine::Component {
public:
    /// By default the camera beside it.
    engine::Handle<engine::Camera> mainCamera;
    /// The first screen. A name that is not registered means the usual way: the splash, if any, and the update.
    std::string initState;
    /// The update screen's view.
    engine::Handle<engine::Entity> ui_loading;

    static void Describe();

private:
    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override { OnPause(false); }
    void OnDisable() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroy() override;
    void InitNav();

    bool startedTheGame_ = false;
    bool quitting_ = false;
};

}  // namespace tarvex::game
