#pragma once

#include <memory>
#include <string>

namespace tarvex::engine {

class Engine;

struct WindowOptions {
    std::string title = "Tarvex";
    int width = 1280;
    int height = 720;
    /// Draws everything but shows nothing, and needs no display.
    bool offscreen = false;
    /// The Screen keeps its size when the player resizes the window, and is shown scaled, between black bars.
    /// The window opens no larger than the desktop.
    bool fixedScreen = false;
};

/// The one window of the process, with the Gpu that draws into it.
///
/// While it is open it takes part in the engine's frames: it posts mouse, finger, key and text events to Input, draws
/// the cameras and panels and shows the result. Closing it quits, minimising it pauses, and the Screen follows its
/// size unless it is fixed. It may end before or after its engine. Frame thread only.
class Window {
public:
    /// Throws if a window is open already, or none with OpenGL ES 3 can be opened.
    Window(Engine& engine, const WindowOptions& options);
    ~Window();

    /// The screen takes the new size at once.
    void Resize(int width, int height);
    /// While off, frames run but the screen keeps its last picture: for long runs that nobody watches.
    void SetDrawing(bool on) { drawing_ = on; }

    /// Without a window on a desktop, the clipboard is private to the process.
    static std::string ClipboardText();
    static void SetClipboardText(const std::string& text);

private:
    struct Native;

    void PumpEvents(Engine& engine);
    void FollowWindow(Engine& engine, int change);
    void FollowNativeSize();
    void DrawFrame();
    void Present();

    std::unique_ptr<Native> native_;
    bool fixedScreen_;
    bool drawing_ = true;
};

}  // namespace tarvex::engine
