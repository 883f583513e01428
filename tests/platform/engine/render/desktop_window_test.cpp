/*
 * Drives a window on a virtual desktop and checks its pixels, the screen size and the input that
 * arrives. Commands go to the desktop and take effect in the engine only later, so changes are
 * awaited with Eventually before plain expectations look at what has settled. The fixtures differ
 * in desktop size and in whether the screen is fixed.
 */
#include "platform/engine/input/input.h"
#include "scene_parts.h"
#include "support/drawing/virtual_desktop.h"

namespace tarvex::engine {
namespace {

class DesktopWindow : public DesktopTest {
protected:
    DesktopWindow() : DesktopTest(200, 100) {}
};

TEST_F(DesktopWindow, ShowsTheSceneFollowsAResizeAndPassesInputOn) {
    auto& camera = Entity::Create("Camera").Add<Camera>();
    camera.Orthographic = true;
    AddQuad({10, -5, 1}, 2, {0, 0, 1});  // In the bottom right corner, once the picture is twice as wide as high.

    ResizeWindow(200, 100);
    EXPECT_TRUE(Eventually([] { return Screen::Size() == Vec2(200, 100); }));
    EXPECT_TRUE(Eventually([&] { return desktop.PixelAt(199, 0) == kBlue; }));

    desktop.Do("mousemove 30 10 mousedown 1");
    // The desktop's pointer counts from the top, Input from the bottom: 100 - 10 = 90.
    EXPECT_TRUE(Eventually([] { return Input::IsPointerHeld() && Input::PointerPosition() == Vec2(30, 90); }));
    desktop.Do("key Up");
    EXPECT_TRUE(Eventually([] { return Input::KeyWentDown(Key::Up); }));
    desktop.Do("key q");
    EXPECT_TRUE(Eventually([] { return Input::TypedText() == "q"; }));
}

class FixedScreen : public DesktopTest {
protected:
    FixedScreen() : DesktopTest(200, 120, /*fixedScreen=*/true) {}
};

TEST_F(FixedScreen, GrowsWithItsWindowBetweenBarsAndStillFindsThePointer) {
    Entity::Create("Camera").Add<Camera>().Background = {0, 0, 1, 1};

    // Twice the size, with 20 pixels to spare on either side.
    ResizeWindow(200, 120);
    // The fixed 80 by 60 screen doubles to 160 by 120, which leaves (200 - 160) / 2 = 20 pixels on
    // each side.
    EXPECT_TRUE(Eventually([&] { return desktop.PixelAt(179, 0) == kBlue && desktop.PixelAt(20, 119) == kBlue; }));
    EXPECT_EQ(desktop.PixelAt(19, 60), 0x000000FFu);
    EXPECT_EQ(desktop.PixelAt(180, 60), 0x000000FFu);
    EXPECT_EQ(Screen::Size(), Vec2(80, 60));

    desktop.Do("mousemove 30 10 mousedown 1");
    // The bar comes off before the scale: (30 - 20) / 2 = 5 and (120 - 10) / 2 = 55.
    EXPECT_TRUE(Eventually([] { return Input::IsPointerHeld() && Input::PointerPosition() == Vec2(5, 55); }));
}

class SmallDesktop : public DesktopTest {
protected:
    SmallDesktop() : DesktopTest(60, 30, /*fixedScreen=*/true) {}
};

TEST_F(SmallDesktop, ShowsTheWholeScreenScaled) {
    Entity::Create("Camera").Add<Camera>().Background = {0, 0, 1, 1};
    desktop.Do("search --sync --name 'Test window' windowmove 0 0");
    // A height of 30 allows half size, 40 by 30, so column 41 is past the picture.
    EXPECT_TRUE(Eventually([&] { return desktop.PixelAt(0, 0) == kBlue && desktop.PixelAt(39, 29) == kBlue; }));
    EXPECT_EQ(desktop.PixelAt(41, 15), 0x000000FFu);
    EXPECT_EQ(Screen::Size(), Vec2(80, 60));
}

TEST_F(EngineTest, AWindowThatNobodyWouldSeeIsAnError) {
    // The variable counts for the whole process, so it is removed again before the test ends.
    setenv("DISPLAY", ":nowhere", 1);
    EXPECT_THAT([&] { Window(loop, {}); }, testing::ThrowsMessage<Exception>(testing::HasSubstr("no display")));
    unsetenv("DISPLAY");
}

}  // namespace
}  // namespace tarvex::engine
