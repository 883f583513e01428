/*
 * Connects the UI to the engine's input, clock, screen and drawing. Update runs the queued tasks
 * and then turns the polled pointer state into press, drag and release calls on the bound canvas,
 * while OnPostRender paints that canvas. The driver lives in a singleton that also installs it as
 * the resource loader. Text measuring and the IME go through a platform object, which is a dummy
 * until SetDirver replaces it.
 */
#include "ui/render/driver/kiln_driver.h"

#include <mutex>

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/time.h"
#include "ui/core/graphics/canvas.h"
#include "ui/render/driver/kiln_platform.h"
#include "ui/render/graphics/kiln_graphics.h"
#include "ui/render/graphics/kiln_text_layer.h"
#include "ui/render/graphics/kiln_vertex_buffer.h"

namespace tarvex::ui {
namespace {

/// Keeps the driver installed as the resource loader.
struct Installation {
    // The driver member is initialised before this body runs and released after the destructor's
    // body, so the loader is set and cleared while the driver is alive.
    Installation() { Resource::SetLoader(driver); }
    ~Installation() { Resource::SetLoader(nullptr); }

    Ref<KilnDriver> driver = MakeRef<KilnDriver>();
};

struct ChosenPlatform {
    Ref<IKilnPlatform> platform = MakeRef<DummyKilnPlatform>();
};

struct QueuedTasks {
    std::vector<std::function<void()>> tasks;
};

std::mutex tasksMutex;

std::vector<std::function<void()>> TakeTasks() {
    const std::lock_guard lock(tasksMutex);
    // The whole list is taken under the lock but run outside it. A task may therefore queue
    // another without a deadlock, and the new one waits for the next Update.
    return std::exchange(Singleton<QueuedTasks>::Get().tasks, {});
}

}  // namespace

KilnDriver& KilnDriver::KilnInstance() {
    return *Singleton<Installation>::Get().driver;
}

KilnDriver::KilnDriver() : graphics_(std::make_unique<KilnGraphics>()) {}

// Defined here because the header only declares KilnGraphics, and unique_ptr needs the complete
// type to delete it.
KilnDriver::~KilnDriver() = default;

// ---- The platform ----

IKilnPlatform& KilnDriver::Platform() {
    return *Singleton<ChosenPlatform>::Get().platform;
}

void KilnDriver::SetDirver() {
    SetDirver(MakeRef<KilnPlatformAndroid>());
    Debuger::Log("- Create Platform Driver : CommonUI_Kiln3D_Android.KilnPlatformAndroid");
}

void KilnDriver::SetDirver(Ref<IKilnPlatform> platform) {
    Singleton<ChosenPlatform>::Get().platform = std::move(platform);
}

bool KilnDriver::testTextLineBreak(const std::string& text, float size, FontStyle style, int borderTime,
                                   float testWidth, float& realWidth, float& realHeight) {
    Size2D real;
    const SysFontStyle font{.style = style, .fontSize = ToInt(size), .borderTime = borderTime};
    const bool breaks = Platform().TestTextLineBreak(text, font, testWidth, real);
    realWidth = real.width;
    realHeight = real.height;
    return breaks;
}

void KilnDriver::OpenIME(const Ref<UITextInput>& input) {
    Platform().OpenIME(input);
}

void KilnDriver::CloseIME() {
    Platform().CloseIME();
}

bool KilnDriver::IsIMEOpenFor(const UITextInput& input) const {
    return Platform().IsIMEOpenFor(input);
}

// ---- The frame ----

void KilnDriver::QueueTask(std::function<void()> task) {
    const std::lock_guard lock(tasksMutex);
    Singleton<QueuedTasks>::Get().tasks.push_back(std::move(task));
}

void KilnDriver::Update() {
    for (const std::function<void()>& task : TakeTasks()) CatchAndLog("UI task", task);
    // The order lets a short tap that begins and ends between two polls still give a press and a
    // release in one frame, without a drag.
    OnFingerDown();
    OnFingerMove();
    OnFingerUp();
}

bool KilnDriver::OnFingerDown() {
    if (!canvas_ || !engine::Input::PointerWentDown()) return false;
    // Set even when the canvas does not take the press, so that the release still follows.
    pointerIsDown_ = true;
    return HandOn(&Canvas::onPointerPressed);
}

bool KilnDriver::OnFingerMove() {
    return pointerIsDown_ && engine::Input::IsPointerHeld() && HandOn(&Canvas::onPointerDragged);
}

bool KilnDriver::OnFingerUp() {
    // The release goes by the state and not by its event, so that it is not lost in a frame that was not polled.
    if (!pointerIsDown_ || engine::Input::IsPointerHeld()) return false;
    pointerIsDown_ = false;
    return HandOn(&Canvas::onPointerReleased);
}

bool KilnDriver::HandOn(bool (Canvas::*phase)(float x, float y)) {
    // This reference keeps the canvas alive if its handler binds another one.
    const Ref<Canvas> canvas = canvas_;
    if (!canvas) return false;
    const engine::Vec2 fromBottom = engine::Input::PointerPosition();
    // The engine measures y from the bottom and the canvas from the top: on a screen 1080 high,
    // 100 becomes 980.
    canvas->Pointer = {fromBottom.x, static_cast<float>(ScreenHeight()) - fromBottom.y};
    return (*canvas.*phase)(canvas->Pointer.x, canvas->Pointer.y);
}

void KilnDriver::OnPostRender() {
    const Ref<Canvas> canvas = canvas_;
    if (!canvas) return;

    graphics_->Begin();
    try {
        canvas->onPaint(*graphics_);
    } catch (const std::exception& error) {
        // Assert only logs, so End below still closes what Begin opened after a failed paint.
        Assert(false, error.what());
    }
    graphics_->End();
}

float KilnDriver::DeltaTimeSEC() const {
    return engine::Time::Delta();
}

float KilnDriver::TotalTimeSEC() const {
    return static_cast<float>(engine::Time::Now());
}

int KilnDriver::ScreenWidth() const {
    return engine::Screen::Width();
}

int KilnDriver::ScreenHeight() const {
    return engine::Screen::Height();
}

// ---- Things to draw ----

Ref<TextLayer> KilnDriver::createTextLayer(const std::string& text, float size, FontStyle style) {
    return MakeRef<KilnTextLayer>(text, style, size);
}

std::unique_ptr<VertexBuffer> KilnDriver::createVertexBuffer(int capacity) {
    return std::make_unique<KilnVertexBuffer>(capacity);
}

void KilnDriver::Assert(bool condition, const std::string& message) {
    if (!condition) EngineLog::Error("Assert: " + message);
}

}  // namespace tarvex::ui
