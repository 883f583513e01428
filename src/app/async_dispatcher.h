#pragma once

#include <functional>

#include "platform/engine/scene/component.h"

namespace tarvex::app {

/// The queue through which any thread hands actions to the frame thread. They run in the order posted, in the next
/// frame; one that fails is logged and the others still run. Those still waiting at the engine's end are dropped.
class AsyncDispatcher final : public engine::Component {
public:
    using Action = std::function<void()>;

    // Frame thread only. No action runs until the instance exists.
    static AsyncDispatcher& Instance();
    static void CreateInstance() { Instance(); }

    // Any thread.
    static bool InMainThread();
    static void Dispatcher(Action action);
    /// Runs the action at once on the frame thread, and posts it from any other.
    static void RunInMainThread(Action action);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
};

}  // namespace tarvex::app
