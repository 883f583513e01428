#pragma once

#include <source_location>
#include <string>

#include "platform/engine/scene/component.h"

namespace tarvex {
class Callable;
}

namespace tarvex::ui {

class DisplayNode;

/// One wait of the game. While at least one runs, a spinner shows over everything and swallows all touches. A change of
/// scene ends them all. Frame thread only.
class Loading final : public engine::Component {
public:
    static constexpr float kDefaultTimeout = 40;

    /// Where it was started, for diagnosis.
    std::string hit;
    /// The scheduler's key of the time-out, while one is pending.
    Ref<Callable> timer;

    static void Describe();
    /// It stops itself after `timeout` seconds, if that is above 0. `fade` concerns a spinner that is not showing yet.
    static engine::Handle<Loading> StartLoading(float timeout = kDefaultTimeout, bool fade = false,
                                                std::source_location caller = std::source_location::current());
    /// Given none, or one that ended in an earlier frame, this stops every wait.
    static void StopLoading(engine::Handle<Loading> loading);
    /// Whether any wait runs. It hides the component's own operation of that name.
    static bool IsRunning();

    /// Whether the node is the spinner's overlay.
    static bool IsIndicator(const DisplayNode& node);
    /// Whether the spinner, and not a dialog above it, is what stops the touches.
    static bool IsInFront();

    void Stop() { StopLoading(this); }
};

}  // namespace tarvex::ui
