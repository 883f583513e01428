#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "core/log/engine_log.h"
#include "platform/engine/panels/panels.h"
#include "platform/engine/scene/component.h"

namespace tarvex::app {

/// The on-screen log console: a button in the top left corner opens a window with the engine log's recent lines.
/// Put it on an entity of a scene. It collects lines, from any thread, while it is running.
class VxKilnDebug final : public engine::Component {
public:
    struct ConsoleMessage {
        std::string message;
        LogSeverity type;
    };

    static void Describe();
    /// The console created last; a new one when there is none.
    static VxKilnDebug& GetInstance();

    void OnHandleLog(std::string_view message, std::string_view stackTrace, LogSeverity type);
    /// What the window lists.
    std::vector<ConsoleMessage> VisibleMessages() const;
    void Clear();

    bool ShowWindow = false;
    /// Hides a message that repeats the one before it.
    bool Collapse = false;

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnGui() override;

    void AutoClear();
    void UpdateWindow();

    engine::PanelArea buttonArea_;
    engine::PanelArea windowArea_;
    float textSize_ = 0;
    EngineLog::HandlerId logHandler_ = 0;
    mutable std::mutex mutex_;
    std::vector<ConsoleMessage> messages_;
};

}  // namespace tarvex::app
