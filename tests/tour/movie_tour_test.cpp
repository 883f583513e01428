// The chronicle's movie. scripts/tour runs this and keeps the picture.

#include "app/lua/tarvex_lua_engine.h"
#include "platform/engine/render/screen.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

class MovieTour : public ClientTest {
protected:
    static Value Lua(const std::string& code) { return app::TarvexLuaEngine::Lua()->DoString(code, "test"); }

    engine::Picture Draw() {
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
        return engine::Screen::Capture();
    }
};

TEST_F(MovieTour, PlaysInItsWindowAndTellsItsEndOnce) {
    constexpr int kHalfOfIt = 90;
    Start();
    SetDrawing(false);
    ReachLogin();
    EnterCity();

    Lua("require('script.common.MovieUI').Show()");
    const engine::Vec2 middle = PixelOf(*Find("cav_screen"));
    const auto sky = [&] { return Draw().At(static_cast<int>(middle.x), static_cast<int>(middle.y) + 200); };
    const uint32_t night = sky();
    RunFrames(kHalfOfIt);
    EXPECT_NE(sky(), night);
    Shot("movie");
    WaitForElement("btn_again");

    Lua("ends = 0; MovieTextureCtrl.SetFinishCallback(function(done) ends = ends + (done and 1 or 100) end)");
    Lua("MovieTextureCtrl.Play('movies/chronicle', false, 0.1); MovieTextureCtrl.Stop()");
    Settle();
    EXPECT_EQ(Lua("return ends").ToString(), "0");
    Lua("MovieTextureCtrl.Play('movies/chronicle', false, 0.1)");
    Settle();
    EXPECT_EQ(Lua("return ends").ToString(), "1");

    PressKey(engine::Key::Escape);
    EXPECT_EQ(Lua("return MovieTextureCtrl.Get().Enabled"), Value(false));
}

}  // namespace
}  // namespace tarvex::test
