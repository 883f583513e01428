#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "core/util/multicast.h"
#include "platform/engine/math.h"

namespace tarvex::engine {

class PointerRouter;
class Scene;

/// The frame loop and the owner of the scene. `main` or a test makes one, and there is one at a time; the thread that
/// made it is the frame thread. It needs no window: one attaches itself through the events below.
///
/// A frame: `onPollEvents`, input, routines, scene loads, starts, the fixed steps, pointer callbacks, updates,
/// delayed calls, late updates, deferred destruction, `onRender`.
class Engine {
public:
    /// Throws unless an engine exists.
    static Engine& Current();
    /// Null unless an engine exists.
    static Engine* Find();

    Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;
    /// Tells the components that the application quits, destroys the scene and saves the preferences.
    ~Engine();

    Scene& GetScene() { return *scene_; }

    /// Runs frames by the wall clock, at most `Time::FrameRate()` a second, until `Quit`.
    void Run();
    /// Runs one frame that counts as exactly `seconds` long, whatever the wall clock says, so that runs repeat.
    void Step(float seconds);
    /// The same for one frame at `Time::FrameRate()`.
    void Step();

    /// Ends `Run` after this frame.
    void Quit() { wantsToQuit_ = true; }
    bool WantsToQuit() const { return wantsToQuit_; }

    /// Tells the components that the application went to the background or came back. Frames go on.
    void SetPaused(bool paused);

    /// The time to post input events.
    Multicast<> onPollEvents;
    /// The time to draw and to call `Scene::RunGui`.
    Multicast<> onRender;
    /// The ray from the main camera through a screen point, if there is a camera; see `PointerListener`.
    std::function<std::optional<Ray>(Vec2)> screenRay;

private:
    void RunFrame(float realSeconds, bool simulated);

    std::unique_ptr<Scene> scene_;
    std::unique_ptr<PointerRouter> pointerRouter_;
    bool wantsToQuit_ = false;
    bool paused_ = false;
    bool inFrame_ = false;
};

}  // namespace tarvex::engine
