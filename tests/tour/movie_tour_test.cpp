// The chronicle's movie. scripts/tour runs this and keeps the picture.

#include "platform/engine/render/screen.h"
#include "support/client/opponents_test.h"
#include "support/server/relay.h"

namespace tarvex::test {
namespace {

class MovieTour : public OpponentsTest {
protected:
    static constexpr int kMovieRow = 3;

    // Drawing is on for one run of frames only. The frames must run before the capture, which
    // reads what was last drawn.
    engine::Picture Draw() {
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
        return engine::Screen::Capture();
    }
};

TEST_F(MovieTour, PlaysInItsWindowAndTellsItsEndOnce) {
    constexpr int kHalfOfIt = 90;
    EnterGame();
    Visit(kChronicles);
    Choose(kMovieRow);
    const engine::Vec2 middle = PixelOf(*Find("cav_screen"));
    // Reads a single pixel 200 off the middle of the screen, drawing anew on each call. A
    // different value after 90 frames shows that the movie moves.
    const auto sky = [&] { return Draw().At(static_cast<int>(middle.x), static_cast<int>(middle.y) + 200); };
    const uint32_t night = sky();
    RunFrames(kHalfOfIt);
    EXPECT_NE(sky(), night);
    Shot("movie");
    WaitForElement("btn_again");

    // The counter tells the cases apart: a finished movie adds 1 and an unfinished one 100, so "1"
    // means exactly one call, with done set.
    Lua("ends = 0; MovieTextureCtrl.SetFinishCallback(function(done) ends = ends + (done and 1 or 100) end)");
    // Stopping a movie at once must not report an end, neither now nor after settling.
    Lua("MovieTextureCtrl.Play('movies/chronicle', false, 0.1); MovieTextureCtrl.Stop()");
    Settle();
    EXPECT_EQ(Lua("return ends").ToString(), "0");
    Lua("MovieTextureCtrl.Play('movies/chronicle', false, 0.1)");
    Settle();
    EXPECT_EQ(Lua("return ends").ToString(), "1");

    PressKey(engine::Key::Escape);
    EXPECT_EQ(Lua("return MovieTextureCtrl.Get().Enabled"), Value(false));
    ReturnToCity();

    // Kept in Lua globals, so that the later calls can still reach the screen and its control.
    Lua("screen = Engine.Entity.Find('MoviePlayer/Screen'); ctrl = screen:Get('MovieTextureCtrl')");
    EXPECT_EQ(Lua("MovieTextureCtrl.Play('movies/chronicle', true, 0); return ctrl.LoopCount").ToString(), "-1");
    Lua("ctrl:Destroy(); MovieTextureCtrl.Play('movies/chronicle', false, 0); MovieTextureCtrl.Stop()");
    // The player is looked for after frames have run, not straight after Stop.
    RunFrames();
    EXPECT_TRUE(Lua("return screen:Get('Engine.MoviePlayer')").IsNull());
}

TEST_F(MovieTour, HidesNoWordAboutALostConnection) {
    // Cutting the connection logs these errors, which would otherwise fail the test.
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    EnterGame();
    // The relay stands between client and router, so the test can break the connection without
    // stopping the server.
    Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    Visit(kChronicles);
    Choose(kMovieRow);
    WaitForElement("cav_screen");
    EXPECT_EQ(Lua("return MovieTextureCtrl.Get().Enabled"), Value(true));
    relay.Cut();
    WaitFor("the movie to make way", [] { return !Find("cav_screen"); });
    EXPECT_EQ(Lua("return MovieTextureCtrl.Get().Enabled"), Value(false));
    // The movie gives way, but the player stays on the chronicles' screen.
    WaitForScreen(kChronicles.screen);
}

}  // namespace
}  // namespace tarvex::test
