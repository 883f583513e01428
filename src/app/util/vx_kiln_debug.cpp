/*
 * Collects engine log lines in a bounded list and draws them in a window on the screen. While the
 * component is enabled, a handler registered with EngineLog passes each line to OnHandleLog, which
 * trims the list and appends to it under mutex_. OnGui draws the toggle button and, if ShowWindow
 * is set, the window, whose lines come from a filtered copy made by VisibleMessages. Drawing
 * relies on the areas set in OnCreate and the text size set in OnEnable.
 */
#include "app/util/vx_kiln_debug.h"

#include "app/kiln_singleton.h"
#include "core/reflection/describe.h"
#include "platform/engine/render/screen.h"

namespace tarvex::app {
namespace {

using engine::Panels;

constexpr const char* kBtnName = "日志";
constexpr std::string_view kSeparator = "\n------------------------------------------------------------\n";
constexpr size_t kMostMessages = 200;
constexpr ptrdiff_t kDroppedAtOnce = 100;
constexpr float kButtonMargin = 10;
constexpr float kCharactersAcross = 40;

engine::Color ColorOf(LogSeverity severity) {
    constexpr engine::Color kGreen{0, 1, 0, 1};
    constexpr engine::Color kYellow{1, 1, 0, 1};
    return severity == LogSeverity::Error ? kGreen : severity == LogSeverity::Warning ? kYellow : engine::Color();
}

}  // namespace

void VxKilnDebug::Describe() {
    Class<VxKilnDebug, Component>("CommonKiln3D.VxKiln.DebugUtil.VxKilnDebug");
}

VxKilnDebug& VxKilnDebug::GetInstance() {
    return PersistentComponent<VxKilnDebug>("VxKilnDebug");
}

void VxKilnDebug::OnHandleLog(std::string_view message, std::string_view stackTrace, LogSeverity type) {
    // Held across AutoClear, which changes messages_ without locking: a std::mutex must not be
    // locked twice by one thread.
    const std::lock_guard lock(mutex_);
    AutoClear();
    messages_.push_back({fmt::format("{}{}\n{}", kSeparator, message, stackTrace), type});
}

std::vector<VxKilnDebug::ConsoleMessage> VxKilnDebug::VisibleMessages() const {
    const std::lock_guard lock(mutex_);
    std::vector<ConsoleMessage> visible;
    for (const ConsoleMessage& each : messages_) {
        // Compares with the last message kept, so only neighbours merge: A, A, B, A is listed as
        // A, B, A. The severity is not compared.
        if (!Collapse || visible.empty() || visible.back().message != each.message) visible.push_back(each);
    }
    return visible;
}

void VxKilnDebug::Clear() {
    const std::lock_guard lock(mutex_);
    messages_.clear();
}

void VxKilnDebug::OnCreate() {
    Singleton<engine::Handle<VxKilnDebug>>::Get() = this;
    const engine::Vec2 screen = engine::Screen::Size();
    // On a 1920 by 1080 screen the button is 288 by 86.4.
    buttonArea_ = {kButtonMargin, kButtonMargin, 0.15f * screen.x, 0.08f * screen.y};
    windowArea_ = {0.02f * screen.x, 0.02f * screen.y, 0.96f * screen.x, 0.96f * screen.y};
}

void VxKilnDebug::OnEnable() {
    textSize_ = engine::Screen::Size().x / kCharactersAcross;
    // The handler captures this, so its id is kept for OnDisable to remove it. It has no stack
    // trace to pass on.
    logHandler_ =
        EngineLog::AddHandler([this](LogSeverity type, std::string_view text) { OnHandleLog(text, "", type); });
}

void VxKilnDebug::OnDisable() {
    EngineLog::RemoveHandler(logHandler_);
}

void VxKilnDebug::OnGui() {
    if (ShowWindow) windowArea_ = Panels::Window(kBtnName, windowArea_, [this] { UpdateWindow(); });
    Panels::Panel("VxKilnDebug", buttonArea_, [this] {
        if (Panels::Button(kBtnName, {buttonArea_.width, buttonArea_.height})) ShowWindow = !ShowWindow;
    });
}

void VxKilnDebug::AutoClear() {
    // Runs before the append, so the list can reach 201 entries. The next line then drops the
    // oldest 100 and brings the list to 102. Dropping many at once avoids shifting the vector for
    // every line.
    if (messages_.size() > kMostMessages) messages_.erase(messages_.begin(), messages_.begin() + kDroppedAtOnce);
}

void VxKilnDebug::UpdateWindow() {
    Panels::SetTextSize(textSize_);
    // From a copy: a line logged while drawing must not wait for the lock.
    Panels::ScrollView("messages", 2 * textSize_, [this] {
        for (const ConsoleMessage& each : VisibleMessages()) Panels::Label(each.message, ColorOf(each.type));
    });
    // Clear takes the lock itself, so it must not be called with mutex_ held.
    if (Panels::Button("Clear")) Clear();
    Panels::Tooltip("Clear the contents of the console.");
    Panels::SameRow();
    Collapse = Panels::Toggle("Collapse", Collapse);
    Panels::Tooltip("Hide repeated messages.");
}

}  // namespace tarvex::app
