/*
 * Starts an Xvfb process for each desktop, points SDL at it through the environment, and plays the
 * user with xdotool. Pixels are read from the file in which the server keeps its screen. The
 * fixture declares its desktop before its window, because the window must find DISPLAY already
 * set.
 */
#include "support/drawing/virtual_desktop.h"

#include <thread>

#include <fmt/format.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/io/file.h"

namespace tarvex::test {

VirtualDesktop::VirtualDesktop(int width, int height) : width_(width) {
    int ends[2];
    if (pipe(ends) != 0) throw IOException("No pipe");
    // The strings are made before the fork, so that the child has little left to do but become the
    // server.
    const std::string answerTo = std::to_string(ends[1]);
    const std::string screen = fmt::format("{}x{}x24", width, height);
    const std::string screenFolder = folder_.Path();
    server_ = fork();
    if (server_ == 0) {
        // If the test dies without running the destructor, the server still goes with it.
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        execlp("Xvfb", "Xvfb", "-displayfd", answerTo.c_str(), "-screen", "0", screen.c_str(), "-fbdir",
               screenFolder.c_str(), "-noreset", nullptr);
        // Reached only if Xvfb could not be run. Unlike exit, this skips the handlers and buffers
        // inherited from the test.
        _exit(1);
    }
    // With this end left open, the loop below would wait forever for a server that died without an
    // answer.
    close(ends[1]);
    std::string display = ":";
    for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';) display += digit;
    close(ends[0]);
    if (server_ < 0 || display == ":") throw IOException("Xvfb did not start; run scripts/setup");
    setenv("DISPLAY", display.c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
}

VirtualDesktop::~VirtualDesktop() {
    unsetenv("DISPLAY");
    unsetenv("SDL_VIDEODRIVER");
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
}

void VirtualDesktop::Do(const std::string& actions) {
    ASSERT_EQ(std::system(("xdotool " + actions).c_str()), 0);
}

uint32_t VirtualDesktop::PixelAt(int x, int y) const {
    // The screen file ends with its rows, top first; a pixel is blue, green, red and an unused byte.
    const Bytes file = File::ReadAllBytes(folder_.Path() + "/Xvfb_screen0");
    // Counted back from the end: at a width of 100, pixel (0, 0) starts 400 bytes before it and
    // (5, 0) 380.
    const uint8_t* pixel = &file.at(file.size() - 4 * ((y + 1) * width_ - x));
    return uint32_t{pixel[2]} << 24 | pixel[1] << 16 | pixel[0] << 8 | 0xFF;
}

void DesktopTest::ResizeWindow(int width, int height) {
    desktop.Do(
        fmt::format("search --sync --name 'Test window' windowmove 0 0 windowsize {} {} windowfocus", width, height));
}

bool DesktopTest::Eventually(const std::function<bool()>& condition) {
    // Gives up after 2000 pauses of 10 ms, so at least 20 seconds.
    for (int i = 0; i < 2000; ++i) {
        loop.Step();
        if (condition()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return false;
}

}  // namespace tarvex::test
