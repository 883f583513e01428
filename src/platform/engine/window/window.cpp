/*
 * Opens an SDL window with an OpenGL ES context and ties it to the engine's frames: PumpEvents
 * runs on onPollEvents, DrawFrame on onRender. Input events go on to PostInputEvent, while
 * quitting and window events steer the engine and the screen's size. The size of the screen and
 * that of the window are separate, and a ScreenPlacement made anew for each use converts between
 * them. Offscreen the same path runs, but Present flushes instead of swapping, and the clipboard
 * is a string inside the process.
 */
#include "platform/engine/window/window.h"

#include <SDL.h>

#include "core/util/error.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/engine/engine.h"
#include "platform/engine/input/input.h"
#include "platform/engine/panels/panel_canvas.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/window/driver_leaks.h"
#include "platform/engine/window/input_events.h"

namespace tarvex::engine {
namespace {

constexpr std::string_view kOffscreenDriver = "offscreen";

struct PrivateClipboard {
    std::string text;
};

[[noreturn]] void FailToOpen() {
    throw Exception(std::string("Cannot open a window: ") + SDL_GetError());
}

bool IsOnDesktop() {
    // The order matters: before SDL's video starts the driver's name is null, which must not be
    // compared with a string_view. The clipboard functions are static and may come here without a
    // window.
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetCurrentVideoDriver() != kOffscreenDriver;
}

/// `measure` gives the window's size in the desktop's units, or in pixels.
ScreenPlacement PlacementIn(SDL_Window* window, decltype(&SDL_GetWindowSize) measure = SDL_GetWindowSize) {
    int width = 0, height = 0;
    measure(window, &width, &height);
    // At least 1 each way, since a size of 0 would make the scale 0, and ToScreen divides by it.
    return {Vec2(std::max(width, 1), std::max(height, 1)), Screen::Size()};
}

/// The screen's own size, or as much of it as fits on the desktop, in the same shape.
SDL_Point SizeOnDesktop(int width, int height) {
    SDL_Rect area{};
    if (!IsOnDesktop() || SDL_GetDisplayUsableBounds(0, &area) != 0) return {width, height};
    const ScreenPlacement placement{Vec2(area.w, area.h), Vec2(width, height)};
    // The limit of 1 keeps a small screen from being enlarged. A screen of 1280 x 720 on a usable
    // area of 960 x 700 has the scale min(0.75, 0.97), so the window opens at 960 x 540.
    const Vec2 size = placement.screenSize * std::min(placement.Scale(), 1.0f);
    return {ToInt(size.x), ToInt(size.y)};
}

// Tells SDL where text is being composed, so that the input method can show its candidates there.
// Without a point the rectangle is all zeros.
void PlaceInputMethod(std::optional<Vec2> point, const ScreenPlacement& placement) {
    SDL_Rect area{};
    if (point) {
        const Vec2 at = placement.ToWindow(*point);
        area = {ToInt(at.x), ToInt(at.y), 1, 1};
    }
    SDL_SetTextInputRect(&area);
}

class VideoSystem {
public:
    explicit VideoSystem(bool offscreen) {
        // The override priority makes the hint win over an SDL_VIDEODRIVER in the environment. The
        // hint outlives the window, so the other branch resets it for a later window on the
        // desktop.
        if (offscreen)
            SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, kOffscreenDriver.data(), SDL_HINT_OVERRIDE);
        else
            SDL_ResetHint(SDL_HINT_VIDEODRIVER);
        // Input makes a finger of the mouse by itself, and an interrupt should end a process that has no window to
        // close.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, offscreen ? "1" : "0");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) FailToOpen();
        // Where no display can be used, this one succeeds all the same, and the player would see nothing.
        if (!offscreen && !IsOnDesktop() && !SDL_getenv("SDL_VIDEODRIVER")) {
            // The destructor does not run when a constructor throws, so the subsystem has to be
            // closed here.
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw Exception("Cannot open a window: there is no display that can be used");
        }
    }
    VideoSystem(const VideoSystem&) = delete;
    ~VideoSystem() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }
};

}  // namespace

// Members end in reverse order, which is the order that the driver needs.
struct Window::Native {
    explicit Native(bool offscreen) : video(offscreen) {}

    VideoSystem video;
    std::unique_ptr<SDL_Window, decltype(&SDL_DestroyWindow)> window{nullptr, SDL_DestroyWindow};
    std::unique_ptr<void, decltype(&SDL_GL_DeleteContext)> context{nullptr, SDL_GL_DeleteContext};
    std::optional<Gpu> gpu;
    // The point last handed to PlaceInputMethod, in screen coordinates.
    std::optional<Vec2> compositionPoint;
};

// The handlers are added last, so a failure on the way leaves none behind that points to a dead
// window. What Native has opened by then is closed by its members.
Window::Window(Engine& engine, const WindowOptions& options) : fixedScreen_(options.fixedScreen) {
    if (Gpu::Find()) throw InvalidOperationException("A window is open already");
    Picture::CheckSize(options.width, options.height);
    native_ = std::make_unique<Native>(options.offscreen);

    // SDL reads these attributes when it creates the window and the context, so they must be set
    // before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(channel, 8);
    const SDL_Point size =
        fixedScreen_ ? SizeOnDesktop(options.width, options.height) : SDL_Point{options.width, options.height};
    native_->window.reset(SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                           size.x, size.y, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE));
    if (!native_->window) FailToOpen();
    native_->context.reset(SDL_GL_CreateContext(native_->window.get()));
    if (!native_->context) FailToOpen();
    ExcuseDriverLeaks();

    SDL_GL_SetSwapInterval(0);  // The frame loop keeps the pace.
    // The screen gets the size asked for, even if SizeOnDesktop made the window smaller.
    native_->gpu.emplace(options.width, options.height);
    engine.onPollEvents.Add(this, [this, &engine] { PumpEvents(engine); });
    engine.onRender.Add(this, [this] { DrawFrame(); });
}

Window::~Window() {
    // The engine may have ended first, and then there is nothing to remove. Otherwise its handlers
    // hold `this` and must go before the window does.
    if (Engine* engine = Engine::Find()) {
        engine->onPollEvents.RemoveAll(this);
        engine->onRender.RemoveAll(this);
    }
}

// The size event that follows finds the screen already at this size and changes nothing, unless
// the desktop gave the window another one.
void Window::Resize(int width, int height) {
    native_->gpu->ResizeScreen(width, height);
    SDL_SetWindowSize(native_->window.get(), width, height);
}

void Window::FollowNativeSize() {
    if (fixedScreen_) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(native_->window.get(), &width, &height);
    // A size of 0 is passed over, and the screen keeps its last one. The comparison spares a
    // resize when nothing changed.
    if (width > 0 && height > 0 && Vec2(width, height) != Screen::Size()) native_->gpu->ResizeScreen(width, height);
}

void Window::PumpEvents(Engine& engine) {
    SDL_Window* window = native_->window.get();
    const std::optional<Vec2> point = Input::CompositionPoint();
    // The exchange stores the new point and yields the old one, so SDL is told just when the point
    // has changed.
    if (std::exchange(native_->compositionPoint, point) != point) PlaceInputMethod(point, PlacementIn(window));

    // The placement is computed for each event, since an earlier one in the same queue may have
    // resized the screen.
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT)
            engine.Quit();
        else if (event.type != SDL_WINDOWEVENT)
            PostInputEvent(event, PlacementIn(window));
        else
            FollowWindow(engine, event.window.event);
    }
}

void Window::FollowWindow(Engine& engine, int change) {
    switch (change) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: return FollowNativeSize();
        // Falls through, so minimising also cancels the pointer; hiding cancels it without a
        // pause.
        case SDL_WINDOWEVENT_MINIMIZED: engine.SetPaused(true); [[fallthrough]];
        case SDL_WINDOWEVENT_HIDDEN:
            // The release of a button that is held goes to another window.
            return Input::Post(PointerEvent{PointerEvent::Kind::Cancel, Input::PointerPosition()});
        case SDL_WINDOWEVENT_RESTORED: return engine.SetPaused(false);
    }
}

// Panels come after the cameras and so lie on top of them. While drawing is off Present is skipped
// too, which is what leaves the last picture standing.
void Window::DrawFrame() {
    if (!drawing_) return;
    native_->gpu->SetTarget(nullptr);
    native_->gpu->Clear(Color{0, 0, 0, 1});
    Camera::RenderAll();
    PanelCanvas::Instance().Draw([] { Scene::Current().RunGui(); });
    Present();
}

void Window::Present() {
    if (!IsOnDesktop()) return native_->gpu->Flush();
    // Measured in pixels, which can outnumber the desktop's units on a dense display. A screen of
    // 1280 x 720 in 1920 x 1200 pixels has the scale 1.5: it is shown at 1920 x 1080, with its
    // corner at (0, 60).
    const ScreenPlacement placement = PlacementIn(native_->window.get(), SDL_GL_GetDrawableSize);
    const Vec2 corner = placement.Bars(), size = placement.screenSize * placement.Scale();
    native_->gpu->Present({RoundToInt(corner.x), RoundToInt(corner.y), RoundToInt(size.x), RoundToInt(size.y)});
    SDL_GL_SwapWindow(native_->window.get());
}

std::string Window::ClipboardText() {
    if (!IsOnDesktop()) return Singleton<PrivateClipboard>::Get().text;
    // SDL allocates this text, so it has to be released with SDL_free.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Window::SetClipboardText(const std::string& text) {
    if (!IsOnDesktop())
        Singleton<PrivateClipboard>::Get().text = text;
    else if (SDL_SetClipboardText(text.c_str()) != 0)
        throw IOException(std::string("Cannot copy: ") + SDL_GetError());
}

}  // namespace tarvex::engine
