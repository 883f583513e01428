#include <thread>

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/io/file.h"
#include "platform/engine/input/input.h"
#include "scene_parts.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

/// A display server of the test's own, of 200 x 100 pixels, whose screen is a file.
class VirtualDesktop {
public:
    VirtualDesktop() {
        int ends[2];
        if (pipe(ends) != 0) throw IOException("No pipe");
        const std::string answerTo = std::to_string(ends[1]);
        const std::string screenFolder = folder_.Path();
        server_ = fork();
        if (server_ == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            execlp("Xvfb", "Xvfb", "-displayfd", answerTo.c_str(), "-screen", "0", "200x100x24", "-fbdir",
                   screenFolder.c_str(), "-noreset", nullptr);
            _exit(1);
        }
        close(ends[1]);
        std::string display = ":";
        for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';) display += digit;
        close(ends[0]);
        if (server_ < 0 || display == ":") throw IOException("Xvfb did not start; run scripts/setup");
        setenv("DISPLAY", display.c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
    }

    ~VirtualDesktop() {
        unsetenv("DISPLAY");
        unsetenv("SDL_VIDEODRIVER");
        kill(server_, SIGTERM);
        waitpid(server_, nullptr, 0);
    }

    void Do(const std::string& actions) { ASSERT_EQ(std::system(("xdotool " + actions).c_str()), 0); }

    /// The screen file ends with its last pixel: blue, green, red and an unused byte.
    uint32_t BottomRightPixel() const {
        const Bytes file = File::ReadAllBytes(folder_.Path() + "/Xvfb_screen0");
        const uint8_t* pixel = &file[file.size() - 4];
        return uint32_t{pixel[2]} << 24 | pixel[1] << 16 | pixel[0] << 8 | 0xFF;
    }

private:
    TempFolder folder_;
    pid_t server_;
};

class DesktopWindow : public EngineTest {
protected:
    /// Runs frames until the display server has done its share.
    bool Eventually(const std::function<bool()>& condition) {
        for (int i = 0; i < 2000; ++i) {
            loop.Step();
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return false;
    }

    VirtualDesktop desktop;
    Window window{loop, {.title = "Test window", .width = 80, .height = 60}};
};

TEST_F(DesktopWindow, ShowsTheSceneFollowsAResizeAndPassesInputOn) {
    auto& camera = Entity::Create("Camera").Add<Camera>();
    camera.Orthographic = true;
    AddQuad({10, -5, 1}, 2, {0, 0, 1});  // In the bottom right corner, once the picture is twice as wide as high.

    desktop.Do("search --sync --name 'Test window' windowmove 0 0 windowsize 200 100 windowfocus");
    EXPECT_TRUE(Eventually([] { return Screen::Size() == Vec2(200, 100); }));
    EXPECT_TRUE(Eventually([&] { return desktop.BottomRightPixel() == kBlue; }));

    desktop.Do("mousemove 30 10 mousedown 1");
    EXPECT_TRUE(Eventually([] { return Input::IsPointerHeld() && Input::PointerPosition() == Vec2(30, 90); }));
    desktop.Do("key Up");
    EXPECT_TRUE(Eventually([] { return Input::KeyWentDown(Key::Up); }));
    desktop.Do("key q");
    EXPECT_TRUE(Eventually([] { return Input::TypedText() == "q"; }));
}

}  // namespace
}  // namespace tarvex::engine
