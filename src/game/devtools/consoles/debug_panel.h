#pragma once

#include <string>
#include <vector>

#include "game/devtools/consoles/log_feed.h"
#include "ui/widgets/manager.h"

namespace tarvex::widgets {
class PositionTween;
class TextField;
class TextList;
}  // namespace tarvex::widgets
namespace tarvex::ui {
class WgtExtraButton;
}

namespace tarvex::game {

/// A console that slides in and out by the back-quote key or a swipe of three fingers. It shows the log with numbers
/// and short stack traces, and remembers what is typed, but does nothing with it.
class DebugPanel final : public ui::WgtExtraPanel<DebugPanel> {
public:
    static constexpr const char* kTemplateName = "panel_debug";

    /// Set in the template. Without it the panel switches itself off.
    bool isShowDebug = false;
    /// Held down, they scroll.
    engine::Handle<ui::WgtExtraButton> btnPre, btnNext;
    engine::Handle<widgets::TextField> inputCmd;
    engine::Handle<widgets::TextList> txtLog;
    engine::Handle<widgets::PositionTween> tweenPosPanel;
    engine::Handle<ui::WgtExtraButton> btnSend;

    static void Describe();
    static DebugPanel* Show() { return CreateShow(true, kTemplateName); }

    void initialize() override;
    void terminate() override;

    void ToggleConsole();
    void onCmdSubmit(ui::WgtExtraControl* sender);
    void OnSubmit() { onCmdSubmit(nullptr); }

    void Log(const std::string& message);
    void LogWarning(const std::string& message);
    void LogError(const std::string& message);
    void logCB(const std::string& msg, const std::string& stackTrace, LogType type);
    /// The files and lines of a stack trace, the innermost first.
    static std::string logCB_GetPretty(const std::string& stack);

private:
    void OnUpdate() override;

    void FollowSwipe();
    /// Whether a key was for the panel.
    bool FollowKeys();
    void ShowHistory(int step);
    void Write(const char* color, const std::string& message);

    LogFeed log_;
    std::vector<std::string> cmdHistory_;
    int curHistoryIndex_ = 0;
    int logIndex_ = 0;
    bool upPressing_ = false, dnPressing_ = false;
    /// Whether a swipe may still toggle the panel.
    bool firstTouch_ = true;
};

}  // namespace tarvex::game
