#pragma once

#include <mutex>
#include <vector>

#include "game/devtools/consoles/log_feed.h"
#include "platform/engine/input/key.h"
#include "platform/engine/panels/panels.h"
#include "platform/engine/scene/component.h"
#include "ui/core/display/display_node.h"

namespace tarvex::game::CmdEditor {

/// A window with the log, which also runs typed Lua. A button in the screen's corner and a key open and close it; while
/// it is open the game's interface gets no touches. Any thread may call `Log` and its kin.
class Console final : public engine::Component {
public:
    engine::Key toggleKey = engine::Key::BackQuote;

    static void Describe();
    /// The console that woke last; null without one.
    static Console* GetInstance();
    /// "[ 01 : 02 : 05 ] \t", from seconds.
    static std::string FormatTime(float fTime);
    /// How long the program has run, and the date.
    static std::string STime();

    void HandleLog(const std::string& message, const std::string& stackTrace, LogType type);
    void Log(const std::string& message) { HandleLog(message, {}, LogType::Log); }
    void LogWarning(const std::string& message) { HandleLog(message, {}, LogType::Warning); }
    void LogError(const std::string& message) { HandleLog(message, {}, LogType::Error); }

    bool IsShown() const { return show_; }

private:
    struct ConsoleMessage {
        std::string message;
        std::string stackTrace;
        LogType type;
    };

    void OnCreate() override;
    void OnEnable() override { log_.Start(); }
    void OnUpdate() override;
    void OnGui() override;
    void OnDisable() override;

    void SetShown(bool show);
    void ListMessages();
    void ShowControls();

    LogFeed log_;
    std::mutex messagesLock_;
    std::vector<ConsoleMessage> entries_;
    bool show_ = false;
    bool collapse_ = false;
    std::string inputText_;
    engine::PanelArea windowRect_;
    /// Keeps touches from the game's interface while the window is open.
    Ref<ui::DisplayNode> vxui_masknode_;
};

}  // namespace tarvex::game::CmdEditor
