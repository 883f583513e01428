#include "game/devtools/consoles/debug_console.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "platform/widgets/buttons.h"
#include "platform/widgets/scroll_view.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::game {
namespace {

using engine::Color;

constexpr int kMostLines = 200;
constexpr int kDroppedLines = 100;

constexpr Color kRed{1, 0, 0}, kYellow{1, 0.92f, 0.016f}, kWhite{};

}  // namespace

void DebugConsole::Describe() {
    using T = DebugConsole;
    LogFeed::DescribeTypes();
    Class<LogCell, Component>("LogCell")
        .Field("text", &LogCell::text)
        .Field("button", &LogCell::button)
        .Field("type", &LogCell::type)
        .Field("stackTrace", &LogCell::stackTrace)
        .Field("message", &LogCell::message)
        .Method("SetLog", &LogCell::SetLog);
    Class<T, Component>("DebugConsole")
        .Field("input", &T::input)
        .Field("scrollRect", &T::scrollRect)
        .Field("template", &T::lineTemplate)
        .Field("panelDetail", &T::panelDetail)
        .Field("textDetail", &T::textDetail)
        .StaticMethod("getLogColor", &T::getLogColor)
        .Method("OnHandleLog", &T::OnHandleLog)
        .Method("Clear", &T::Clear)
        .Method("ExecLua", &T::ExecLua);
}

void LogCell::SetLog(const std::string& newMessage, const std::string& newStackTrace, LogType newType) {
    message = newMessage;
    stackTrace = newStackTrace;
    type = newType;
    // A row has room for one line; the detail panel shows the rest.
    text->Text = message.substr(0, message.find('\n'));
    text->Tint = DebugConsole::getLogColor(type);
}

Color DebugConsole::getLogColor(LogType type) {
    switch (type) {
        case LogType::Error:
        case LogType::Assert:
        case LogType::Exception: return kRed;
        case LogType::Warning: return kYellow;
        case LogType::Log: break;
    }
    return kWhite;
}

void DebugConsole::OnStart() {
    input->Submitted.Add([this] {
        widgets::WidgetCamera::Select(&input->GetEntity());
        ExecLua();  // It may fail.
    });
}

void DebugConsole::OnUpdate() {
    log_.Deliver(
        [this](const auto& message, const auto& stackTrace, LogType type) { OnHandleLog(message, stackTrace, type); });
}

void DebugConsole::OnHandleLog(const std::string& message, const std::string& stackTrace, LogType type) {
    const bool followsEnd = scrollRect->IsAtEnd();
    if (scrollRect->RowCount() > kMostLines) scrollRect->RemoveFirst(kDroppedLines);

    engine::Entity& row = lineTemplate->GetEntity().Clone(&GetEntity());
    auto& line = Require(row.Get<LogCell>());
    line.SetLog(message, stackTrace, type);
    line.button->Clicked.Add([this, &line] { ShowDetail(line); });
    scrollRect->Append(Require(row.Get<widgets::Element>()));
    if (followsEnd) scrollRect->ScrollToEnd();
}

void DebugConsole::ShowDetail(const LogCell& line) {
    textDetail->Text = line.message + "\n------------------------\n" + line.stackTrace;
    textDetail->Tint = getLogColor(line.type);
    panelDetail->SetActive(true);
}

void DebugConsole::Clear() {
    scrollRect->Clear();
}

void DebugConsole::ExecLua() {
    const Ref<lua::LuaState> lua = app::TarvexLuaEngine::Lua();
    const std::string& typed = input->Text();
    if (!Trim(typed).starts_with('=')) {
        lua->DoString(Trim(typed));
        return;
    }
    const Value result = lua->DoString("local __ret" + typed + ";return __ret");
    EngineLog::Info(lua->GetFunction("tostring")->Call({result}).Text());
}

}  // namespace tarvex::game
