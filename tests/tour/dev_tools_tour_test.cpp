// The developers' tools in the running game. scripts/tour runs this and keeps the picture.

#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/scene.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

using engine::Entity;
using engine::Vec2;

class DevToolsTour : public ClientTest {
protected:
    static Entity* Tool(const std::string& name) { return Entity::Find(name); }

    /// From where the widget's own position shows.
    void TapWidget(const std::string& name, Vec2 offset = Vec2(0)) {
        TapAt(Vec2(ui::WidgetLayer::GetWgtScreen(Require(Tool(name)))) + offset);
    }
};

TEST_F(DevToolsTour, ComeOnlyWhenAskedForAndStandInFrontOfTheGame) {
    Start(R"("OpenCustomSplash": 0,)");
    ReachLogin();
    EXPECT_FALSE(Tool("DevTools") || Tool("panel_debug"));

    Start(R"("OpenCustomSplash": 0, "DevTools": true,)");
    ReachLogin();
    EnterCity();
    TapWidget("OpenMenu");
    TapWidget("Entry", {20, -10});
    TapWidget("Chunk", {20, 0});
    for (const char* text : {"=1+2", "2"}) Type(text);
    PressKey(engine::Key::Home);
    PressKey(engine::Key::Return);
    EXPECT_EQ(log.Lines(LogSeverity::Info).back(), "23");

    // One of the city's buttons lies below the console.
    const Vec2 button = PixelOf(*Find("menu_bag"));
    TapAt(button);
    Settle();
    EXPECT_EQ(game::ScreenViewMgr::Instance().currentState(), "StateMainMenu");
    Shot("dev-console");
    TapWidget("CloseConsole");
    TapAt(button);
    WaitForScreen("StateBag");

    PressKey(engine::Key::Home);
    EXPECT_FALSE(client->Loop().WantsToQuit()) << "That is what a phone's Home key does";

    // They are still there after another login, and have not doubled.
    PressKey(engine::Key::Escape);
    WaitForScreen("StateMainMenu");
    LogOut();
    int menus = 0;
    for (const Ref<Entity>& top : engine::Scene::Current().TopEntities()) menus += top->Name() == "DevTools";
    EXPECT_EQ(menus, 1);
}

}  // namespace
}  // namespace tarvex::test
