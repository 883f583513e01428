/*
 * Shows engine log lines and typed commands as numbered, coloured text in one list. Between
 * `initialize` and `terminate` a `LogFeed` collects the lines, and each `OnUpdate` passes them
 * through `logCB` to `Write`. The same update then looks at the swipe, the keys and the held
 * scroll buttons, in that order. Submitted text goes to the list and into a history, through which
 * the arrow keys move `curHistoryIndex_`.
 */
#include "game/devtools/consoles/debug_panel.h"

#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/input/input.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/tweens.h"
#include "platform/widgets/widget_camera.h"
#include "ui/widgets/buttons.h"

namespace tarvex::game {
namespace {

using engine::Input;
using engine::Key;
using engine::Touch;

constexpr int kMostCommands = 50;
constexpr size_t kSwipingFingers = 3;
// Applied once per update while a button is held, so ten updates add up to 1 and the speed depends
// on the frame rate.
constexpr float kLinesPerFrame = 0.1f;

constexpr const char *kWhite = "[ffffff]", *kRed = "[ff0000]", *kYellow = "[ffff00]";

}  // namespace

void DebugPanel::Describe() {
    using T = DebugPanel;
    // These handlers are registered with a sender argument, which `ToggleConsole` does not take.
    const auto toggle = [](T& self, ui::WgtExtraControl*) { self.ToggleConsole(); };
    Class<T, ui::WgtExtraWidget>("DebugPanel")
        .Field("isShowDebug", &T::isShowDebug)
        .Field("btnPre", &T::btnPre)
        .Field("btnNext", &T::btnNext)
        .Field("inputCmd", &T::inputCmd)
        .Field("txtLog", &T::txtLog)
        .Field("tweenPosPanel", &T::tweenPosPanel)
        .Field("btnSend", &T::btnSend)
        .StaticMethod("Show", &T::Show)
        .Method("ToggleConsole", &T::ToggleConsole)
        .Method("onBtnOpenDungeonClicked", toggle)
        .Method("onBtnReturn2CityClick", toggle)
        .Method("On_TEST_FUNC", [](T&, ui::WgtExtraControl*) {})
        .Method("onCmdSubmit", &T::onCmdSubmit)
        .Method("OnSubmit", &T::OnSubmit)
        .Method("Log", &T::Log)
        .Method("LogWarning", &T::LogWarning)
        .Method("LogError", &T::LogError)
        .Method("logCB", &T::logCB)
        .StaticMethod("logCB_GetPretty", &T::logCB_GetPretty);
}

void DebugPanel::initialize() {
    WgtExtraPanel::initialize();
    // Returns before the feed starts and before the callbacks are added, so a panel switched off
    // this way collects no log lines.
    if (!isShowDebug) return GetEntity().SetActive(false);
    log_.Start();
    btnSend->clickCallbacks.Add([this](ui::WgtExtraControl* sender) { onCmdSubmit(sender); });
    btnPre->pressCallbacks.Add([this](ui::WgtExtraControl*, bool pressed) { upPressing_ = pressed; });
    btnNext->pressCallbacks.Add([this](ui::WgtExtraControl*, bool pressed) { dnPressing_ = pressed; });
    inputCmd->Submitted.Add([this] { OnSubmit(); });
}

void DebugPanel::terminate() {
    log_.Stop();
    WgtExtraPanel::terminate();
}

void DebugPanel::OnUpdate() {
    // `logCB` writes to the text list and not to the engine log, which keeps the panel from
    // receiving its own output in the next frame.
    log_.Deliver([this](const auto& msg, const auto& stackTrace, LogType type) { logCB(msg, stackTrace, type); });
    FollowSwipe();
    if (FollowKeys()) return;
    // If both buttons are held, up wins.
    if (upPressing_ || dnPressing_) txtLog->Scroll(upPressing_ ? kLinesPerFrame : -kLinesPerFrame);
}

void DebugPanel::FollowSwipe() {
    const auto touches = Input::Touches();
    // Any other number of fingers arms the swipe again. Three fingers that move for twenty frames
    // toggle the panel once, and it takes a lifted or added finger before they can do so again.
    if (touches.size() != kSwipingFingers) {
        firstTouch_ = true;
    } else if (firstTouch_ && std::ranges::all_of(
                                  touches, [](const Touch& each) { return each.phase == engine::TouchPhase::Moved; })) {
        firstTouch_ = false;
        ToggleConsole();
    }
}

bool DebugPanel::FollowKeys() {
    if (Input::KeyWentUp(Key::BackQuote)) {
        if (!ui::WidgetLayer::isInputGUI()) ToggleConsole();
        // The key counts as handled even if `isInputGUI` prevented the toggle, so the scroll
        // buttons rest for this frame.
        return true;
    }
    if (cmdHistory_.empty() || widgets::WidgetCamera::Selected() != &inputCmd->GetEntity()) return false;
    const int step = Input::KeyWentUp(Key::Up) ? -1 : Input::KeyWentUp(Key::Down) ? 1 : 0;
    if (step == 0) return false;
    ShowHistory(step);
    return true;
}

void DebugPanel::ShowHistory(int step) {
    // With three commands the index is 3 after a submit. Up makes it 2 and shows the newest; Down
    // would then give 3, which is out of range, so 2 stays and its text is set again.
    const int next = curHistoryIndex_ + step;
    if (next >= 0 && next < Count(cmdHistory_)) curHistoryIndex_ = next;
    // Right after a command it is past the newest.
    if (curHistoryIndex_ < Count(cmdHistory_)) inputCmd->SetText(cmdHistory_[curHistoryIndex_]);
}

void DebugPanel::ToggleConsole() {
    tweenPosPanel->Toggle();
}

void DebugPanel::onCmdSubmit(ui::WgtExtraControl* /*sender*/) {
    const std::string message = inputCmd->Text();
    // Drops only a direct repetition: a, b, a keeps all three.
    if (cmdHistory_.empty() || cmdHistory_.back() != message) cmdHistory_.push_back(message);
    // One command is added at a time, so removing the single oldest one is enough to get from 51
    // back to 50.
    if (Count(cmdHistory_) > kMostCommands) cmdHistory_.erase(cmdHistory_.begin());
    // One past the newest, so that the first Up reaches the newest command.
    curHistoryIndex_ = Count(cmdHistory_);
    Log(message);
    inputCmd->SetText({});
    widgets::WidgetCamera::Select(nullptr);
}

void DebugPanel::Log(const std::string& message) {
    Write(kWhite, message);
}

void DebugPanel::LogWarning(const std::string& message) {
    Write(kYellow, message);
}

void DebugPanel::LogError(const std::string& message) {
    Write(kRed, message);
}

void DebugPanel::Write(const char* color, const std::string& message) {
    // Counts only lines that reach the list, starting at 1. The seventh line "hello" in white
    // becomes "[00ff00]7 - [-][ffffff]hello[-]".
    if (txtLog) txtLog->Add(fmt::format("[00ff00]{} - [-]{}{}[-]", ++logIndex_, color, message));
}

void DebugPanel::logCB(const std::string& msg, const std::string& stackTrace, LogType type) {
    switch (type) {
        case LogType::Error:
        case LogType::Assert:
        case LogType::Exception: return LogError(msg + "\n => " + logCB_GetPretty(stackTrace));
        // The grey of the trace is closed here, and the surrounding yellow by `Write`. A plain log
        // line, below, leaves its trace out.
        case LogType::Warning: return LogWarning(msg + "\n[666666] => " + logCB_GetPretty(stackTrace) + "[-]");
        case LogType::Log: return Log(msg);
    }
}

std::string DebugPanel::logCB_GetPretty(const std::string& stack) {
    std::string pretty;
    for (const std::string& line : SplitLines(stack)) {
        // Keeps what follows the last slash and skips lines without one. A line ending in
        // "(src/battle/unit.cs:42)" yields "unit.cs:42 <- ", and the arrow also follows the last
        // place.
        const size_t slash = line.rfind('/');
        if (slash == std::string::npos) continue;
        std::string place = line.substr(slash + 1);
        // The bracket that closes it.
        DropLastCharacter(place);
        pretty += place + " <- ";
    }
    return pretty;
}

}  // namespace tarvex::game
