#pragma once

#include "platform/engine/scene/component.h"

namespace tarvex::engine {

/// Writes out the `FileLog` when the scene changes, and closes it when the application quits.
class FileLogListen : public Component {
public:
    /// From now on each log entry makes sure that a listener is in the scene. Call it where the log is switched on.
    static void Install();
    /// Makes the listener's entity unless it exists, or no engine does.
    static void CheckListen();

protected:
    void OnQuit() override;
    void OnDestroy() override;
};

}  // namespace tarvex::engine
