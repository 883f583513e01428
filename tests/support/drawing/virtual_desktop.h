#pragma once

#include <functional>
#include <string>

#include "platform/engine/window/window.h"
#include "support/engine/engine_test.h"
#include "support/temp_folder.h"

namespace tarvex::test {

/// A display server of the test's own, whose screen is a file.
class VirtualDesktop {
public:
    VirtualDesktop(int width, int height);
    ~VirtualDesktop();

    /// Runs xdotool.
    void Do(const std::string& actions);
    /// As `Picture::At`: 0xRRGGBBAA, counted from the bottom left corner.
    uint32_t PixelAt(int x, int y) const;

private:
    TempFolder folder_;
    int width_;
    int server_;
};

/// An engine with a small real window on a virtual desktop.
class DesktopTest : public EngineTest {
protected:
    DesktopTest(int desktopWidth, int desktopHeight, bool fixedScreen = false)
        : desktop(desktopWidth, desktopHeight),
          window(loop, {.title = "Test window", .width = 80, .height = 60, .fixedScreen = fixedScreen}) {}

    /// From outside, as the player would. The window also goes to the top left corner and gets the keyboard.
    void ResizeWindow(int width, int height);
    /// Runs frames until the display server has done its share.
    bool Eventually(const std::function<bool()>& condition);

    VirtualDesktop desktop;
    engine::Window window;
};

}  // namespace tarvex::test
