/*
 * Drives the game frame by frame and keeps the one running engine in `current`. `Run` and both
 * `Step` overloads end in `RunFrame`, which settles time and input before the scene updates and
 * draws after it. `current` is set at the end of construction and cleared at the end of
 * destruction.
 */
#include "platform/engine/engine.h"

#include <chrono>
#include <thread>

#include "core/log/engine_log.h"
#include "core/util/scope_exit.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/pointer_router.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/register.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/services/preferences.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

Engine* current = nullptr;

void FireEach(const Multicast<>& event, std::string_view where) {
    event.ForEach([where](const auto& handler) { CatchAndLog(where, handler); });
}

void SavePreferences() {
    CatchAndLog("Saving the preferences", &Preferences::Save);
}

}  // namespace

Engine& Engine::Current() {
    if (!current) throw InvalidOperationException("The engine is not running");
    return *current;
}

Engine* Engine::Find() {
    return current;
}

Engine::Engine() : scene_(std::make_unique<Scene>()), pointerRouter_(std::make_unique<PointerRouter>()) {
    // Comes before time and input are reset, so a refused second engine leaves those of the first
    // alone. Its destructor does not run either, as construction never finished.
    if (current) throw InvalidOperationException("The engine is already running");
    RegisterEngine();
    screenRay = Camera::MainRayThrough;
    Time::Reset();
    Input::Reset();
    current = this;
}

// `current` is still set while the components quit and are destroyed, so their callbacks can use
// `Current`. The save comes after them to include what they change.
Engine::~Engine() {
    scene_->SendQuit();
    scene_->DestroyAll();
    SavePreferences();
    current = nullptr;
}

void Engine::Run() {
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<float>;
    // At 60 frames a second the period is about 16.7 ms. After a 10 ms frame the loop sleeps 6.7
    // ms; after a 40 ms frame it does not sleep, and the next frame counts as 40 ms long.
    for (Clock::time_point last = Clock::now(); !wantsToQuit_;) {
        const Seconds period(1.0f / static_cast<float>(Time::FrameRate()));
        std::this_thread::sleep_until(last + std::chrono::duration_cast<Clock::duration>(period));
        const Clock::time_point now = Clock::now();
        RunFrame(Seconds(now - last).count(), false);
        last = now;
    }
}

void Engine::Step(float seconds) {
    RunFrame(seconds, true);
}

void Engine::Step() {
    Step(1.0f / static_cast<float>(Time::FrameRate()));
}

void Engine::SetPaused(bool paused) {
    if (paused == paused_) return;
    paused_ = paused;
    scene_->SendPause(paused);
}

void Engine::RunFrame(float realSeconds, bool simulated) {
    if (inFrame_) throw InvalidOperationException("A frame cannot run inside a frame");
    inFrame_ = true;
    // Clears the flag even when a stage throws; otherwise no later frame could start.
    ScopeExit done([this] { inFrame_ = false; });

    Time::BeginFrame(realSeconds, simulated);
    // Before `Input::BeginFrame`, so that what the handlers post can show in this same frame.
    FireEach(onPollEvents, "Polling events");
    Input::BeginFrame();
    TextEntry::TakeInput();
    scene_->BeginFrame();
    while (Time::NextFixedStep()) scene_->RunFixedStep();
    CatchAndLog("Routing the pointer", [this] { pointerRouter_->Update(screenRay); });
    scene_->RunUpdates();
    FireEach(onRender, "Rendering");
    scene_->EndFrame();
    SavePreferences();
}

}  // namespace tarvex::engine
