#include "game/devtools/consoles/console.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/describe.h"
#include "core/util/clock.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/time.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game::CmdEditor {
namespace {

using engine::Color;
using engine::Panels;
using engine::Vec2;

constexpr int kMostMessages = 200;
constexpr int kDroppedMessages = 100;

constexpr float kMargin = 20;
constexpr Vec2 kDebugButton{50, 30};
constexpr float kRowHeight = 40;
constexpr Vec2 kRowButton{60, 30};
/// What the row's other controls leave to the text field.
constexpr float kRoomBesideInput = 260;

struct Latest {
    engine::Handle<Console> console;
};

Color ColorOf(LogType type) {
    switch (type) {
        case LogType::Error:
        case LogType::Exception: return {1, 0, 0};
        case LogType::Warning: return {1, 0.92f, 0.016f};
        case LogType::Assert:
        case LogType::Log: break;
    }
    return {};
}

}  // namespace

void Console::Describe() {
    using T = Console;
    Class<T, engine::Component>("CmdEditor.Console")
        .Field("toggleKey", &T::toggleKey)
        .StaticMethod("GetInstance", &T::GetInstance)
        .StaticMethod("FormatTime", &T::FormatTime)
        .StaticProperty("STime", &T::STime)
        .Method("HandleLog", &T::HandleLog)
        .Method("Log", &T::Log)
        .Method("LogWarning", &T::LogWarning)
        .Method("LogError", &T::LogError)
        .Property("show", &T::IsShown);
}

Console* Console::GetInstance() {
    return Singleton<Latest>::Get().console.Get();
}

std::string Console::FormatTime(float fTime) {
    constexpr int kMinute = 60, kHour = 3600;
    const int seconds = ToInt(fTime);
    return fmt::format("[ {:02} : {:02} : {:02} ] \t", seconds / kHour, seconds % kHour / kMinute, seconds % kMinute);
}

std::string Console::STime() {
    return FormatTime(static_cast<float>(engine::Time::RealNow())) + "[ " + Clock::Now().ToString() + " ] \t";
}

// ---- The messages ----

void Console::HandleLog(const std::string& message, const std::string& stackTrace, LogType type) {
    const std::lock_guard lock(messagesLock_);
    if (Count(entries_) > kMostMessages) entries_.erase(entries_.begin(), entries_.begin() + kDroppedMessages);
    entries_.push_back({message, stackTrace, type});
}

void Console::OnCreate() {
    Singleton<Latest>::Get().console = this;
    GetEntity().KeepAcrossScenes();
    windowRect_ = {kMargin, kMargin, engine::Screen::Size().x - 2 * kMargin, engine::Screen::Size().y - 2 * kMargin};
}

void Console::OnUpdate() {
    log_.Deliver(
        [this](const auto& message, const auto& stackTrace, LogType type) { HandleLog(message, stackTrace, type); });
    if (engine::Input::KeyWentDown(toggleKey)) SetShown(!show_);
}

// ---- The window ----

void Console::OnDisable() {
    log_.Stop();
    SetShown(false);
}

void Console::SetShown(bool show) {
    if (std::exchange(show_, show) == show) return;
    if (show) {
        vxui_masknode_ = MakeRef<ui::DisplayNode>();
        vxui_masknode_->SetTouchStopHere(true);
        ui::UIStage::Instance().UIAlertLayerAddChild(vxui_masknode_);
    } else {
        std::exchange(vxui_masknode_, {})->RemoveFromParent(true);
    }
}

void Console::OnGui() {
    Panels::Panel("CmdEditor.Console", {0, 0, kDebugButton.x, kDebugButton.y}, [this] {
        if (Panels::Button("Debug", kDebugButton)) SetShown(!show_);
    });
    if (!show_) return;
    windowRect_ = Panels::Window("Console", windowRect_, [this] {
        Panels::ScrollView("messages", kRowHeight, [this] { ListMessages(); });
        ShowControls();
    });
}

void Console::ListMessages() {
    const std::lock_guard lock(messagesLock_);
    const std::string* previous = nullptr;
    for (const ConsoleMessage& entry : entries_) {
        const bool repeats = previous && *previous == entry.message;
        previous = &entry.message;
        if (!collapse_ || !repeats) Panels::Label(entry.message, ColorOf(entry.type));
    }
    Panels::FollowEnd();
}

/// Without the lock: what the script logs may come back here.
void Console::ShowControls() {
    const bool clears = Panels::Button("Clear", kRowButton);
    Panels::Tooltip("Clear the contents of the console.");
    if (clears) {
        const std::lock_guard lock(messagesLock_);
        entries_.clear();
    }
    Panels::SameRow();
    collapse_ = Panels::Toggle("Collapse", collapse_);
    Panels::Tooltip("Hide repeated messages.");
    Panels::SameRow();
    Panels::TextField("input", inputText_, windowRect_.width - kRoomBesideInput);
    Panels::SameRow();
    if (Panels::Button("excute", kRowButton)) app::TarvexLuaEngine::Lua()->DoString(inputText_);
}

}  // namespace tarvex::game::CmdEditor
