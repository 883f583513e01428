#pragma once

#include "game/devtools/consoles/log_feed.h"
#include "platform/widgets/label.h"

namespace tarvex::widgets {
class Button;
class ScrollView;
class TextField;
}  // namespace tarvex::widgets

namespace tarvex::game {

/// A row of the console.
class LogCell final : public engine::Component {
public:
    engine::Handle<widgets::Label> text;
    engine::Handle<widgets::Button> button;
    LogType type = LogType::Log;
    std::string stackTrace;
    std::string message;

    void SetLog(const std::string& message, const std::string& stackTrace, LogType type);
};

/// Shows the log while it is active, a row a line; a tap on one shows all of it. It also runs what is typed as Lua, and
/// logs the value of an expression that follows a "=".
class DebugConsole final : public engine::Component {
public:
    engine::Handle<widgets::TextField> input;
    engine::Handle<widgets::ScrollView> scrollRect;
    /// The row to copy; "template" in the prefab.
    engine::Handle<LogCell> lineTemplate;
    engine::Handle<engine::Entity> panelDetail;
    engine::Handle<widgets::Label> textDetail;

    static void Describe();
    static engine::Color getLogColor(LogType type);

    void OnHandleLog(const std::string& message, const std::string& stackTrace, LogType type);
    void Clear();
    void ExecLua();

private:
    void OnEnable() override { log_.Start(); }
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override { log_.Stop(); }

    void ShowDetail(const LogCell& line);

    LogFeed log_;
};

}  // namespace tarvex::game
