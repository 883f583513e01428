/*
 * Opens the developer menu, chooses entries by the text they show and checks the flags, scripts
 * and tools behind them. Entries are taps like a user's, so each goes through the menu's own
 * handling before the test looks at the result. Menus can also be built from Lua, and the tests
 * after that drag the menu about and cover the overlay for the frame rate and its probe for nodes
 * left undisposed.
 */
#include "game/devtools/consoles/debug_menu.h"
#include "game/devtools/consoles/fps_mono.h"
#include "platform/engine/time.h"
#include "tools_fixture.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::test {
namespace {

using battle::BattleMgr;
using engine::Entity;
using engine::Time;
using engine::Vec2;
using game::DebugMenu;
using game::DebugMenuItem;
using game::FPSMono;
using testing::ElementsAre;
using testing::StartsWith;

class DeveloperMenu : public ToolsTest {
protected:
    // Looks the entry up afresh on each call, so no test holds an item over a change of the menu.
    // An entry that is missing ends the test with its name.
    static DebugMenuItem& Entry(const std::string& text) {
        for (DebugMenuItem* item : engine::Scene::Current().GetAll<DebugMenuItem>()) {
            if (item->text->Text == text) return *item;
        }
        throw Exception("The menu does not show " + text);
    }
    static bool IsChecked(const std::string& text) { return Entry(text).imageCheck->IsActive(); }
    void Choose(const std::string& text) { TapWidget(Entry(text).GetEntity()); }
};

TEST_F(DeveloperMenu, SwitchesTheToolsAndTheLogs) {
    auto& overlay = BattleMgr::Instance().GetEntity().Add<FPSMono>();
    TapWidget("OpenMenu");
    EXPECT_FALSE(Entity::Find("Back"));
    // Each flag is chosen twice, so it ends as it began whatever its first value was.
    for (const auto& [text, flag] :
         {std::pair("开启Log", &BattleMgr::isEnableLog), {"开启Battle Log", &BattleMgr::isShowLog}}) {
        const bool wasOn = BattleMgr::Instance().*flag;
        EXPECT_EQ(IsChecked(text), wasOn);
        Choose(text);
        EXPECT_EQ(BattleMgr::Instance().*flag, !wasOn) << text;
        EXPECT_EQ(IsChecked(text), !wasOn);
        Choose(text);
    }
    // The overlay starts enabled, so the first choice turns it off and the second on.
    for (const bool on : {false, true}) {
        Choose("显示FPS");
        EXPECT_EQ(overlay.Enabled(), on);
        EXPECT_EQ(IsChecked("显示FPS"), on);
    }
    Choose("打开控制台");
    EXPECT_TRUE(Entity::Find("DebugConsole"));
    TapWidget("CloseMenu");
    EXPECT_FALSE(Entity::Find("GameDebug"));
}

TEST_F(DeveloperMenu, LeadsThroughTheTreesOfScripts) {
    // A script's entry takes its text, what to do when chosen, and whether to show the check mark.
    // Leave returns true, which closes the menu, while Nothing has no action and leaves it open.
    // isAway is not set yet, so the comparison gives false.
    Lua(R"(
        DebugMenu.Show()
        root = Engine.Entity.Find("GameDebug"):Get("DebugMenu").rootMenu
        battles = MenuSet("Battles")
        battles:AddChild(MenuSet("Leave", function() return true end, function() return isAway == true end))
        battles:AddChild(MenuSet("Nothing"))
        root:AddChild(battles))");
    RunFrames(2);
    EXPECT_TRUE(Entry("Battles").arrow->IsActive());
    Choose("Battles");
    EXPECT_EQ(TextOf("Caption"), "Battles");
    EXPECT_EQ(Lua("return battles.subMenus[0].parent.text").Text(), "Battles");
    Choose("Nothing");
    TapWidget("Back");
    EXPECT_EQ(TextOf("Caption"), "---主菜单---");
    Choose("Battles");
    Choose("Leave");
    EXPECT_FALSE(Entity::Find("GameDebug"));

    // What an entry switches may change only later.
    Lua("isAway = true DebugMenu.Show()");
    // The menu opens where it was left: Leave is found without choosing Battles first. Its mark
    // now follows the changed value, as the function is asked again.
    RunFrames(2);
    EXPECT_TRUE(IsChecked("Leave"));
}

TEST_F(DeveloperMenu, StaysWithinReachWhereverItIsDragged) {
    Lua("DebugMenu.Show()");
    RunFrames();
    const Entity& panel = Widget("Menu");
    const engine::Rect box = panel.Get<widgets::Element>()->Box();
    const auto drag = [&](Vec2 by) {
        // The panel's position counts from the middle of the screen, (640, 360). Adding 350 and
        // half the height puts the pointer 10 below the panel's top edge, where it can be taken
        // hold of.
        const Vec2 handle = Vec2(640, 350 + box.height / 2) + Vec2(panel.LocalPosition());
        engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Down, handle});
        RunFrames();
        engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Move, handle + by});
        RunFrames();
        engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Up, handle + by});
        RunFrames();
    };
    const Vec2 start = panel.LocalPosition();
    drag({50, -20});
    EXPECT_NEAR(glm::distance(Vec2(panel.LocalPosition()), start + Vec2(50, -20)), 0, 1e-3f);
    drag({2000, 2000});
    // Stopped at the upper right with the whole panel still on the screen.
    EXPECT_EQ(Vec2(panel.LocalPosition()), Vec2(640 - box.width / 2, 360 - box.height / 2));
    drag({-2000, -2000});
    // Downwards the panel may leave the screen except for its top 32 pixels, so that it can be
    // dragged back.
    EXPECT_EQ(panel.LocalPosition().y, -360 - box.height / 2 + 32) << "its handle still shows";
}

TEST_F(DeveloperMenu, TheOverlayFollowsTheFrameRate) {
    BattleMgr::Instance().isShowFPS = false;
    EXPECT_FALSE(BattleMgr::Instance().GetEntity().Add<FPSMono>().Enabled());
    BattleMgr::Instance().isShowFPS = true;
    const auto scene = PrefabOf(R"({"components": [{"type": "FPSMono", "labRect": [20, 300, 100, 20]}]})");
    auto& overlay = *scene->Instantiate().Get<FPSMono>();
    EXPECT_EQ(overlay.labRect.x, 20);
    constexpr engine::Color kRed{1, 0, 0}, kYellow{1, 1, 0}, kGreen{0, 1, 0};
    RunFrames(2);
    EXPECT_THAT(overlay.Format(),
                testing::MatchesRegex(
                    "Fps:60.0\n节点个数:[0-9]+\n系统内存: [0-9]+K\n已用大小: [0-9]+K\n当前应用内存: [0-9]+K\n"));

    // Measures each frame by itself, so a single step of 1 / rate seconds decides the colour.
    // Below 10 is red, from 10 yellow and from 25 green; 9.9 and 24.9 test just under the limits.
    overlay.isEveryUpdate = overlay.FPSOnly = true;
    for (const auto& [rate, color] : {std::pair(9.9f, kRed), {10, kYellow}, {24.9f, kYellow}, {25, kGreen}}) {
        loop.Step(1 / rate);
        EXPECT_EQ(overlay.labStyle.textColor, color) << rate;
    }
    // The rate is that of real frames: a game running three times as fast still shows 60.
    Time::SetScale(3);
    RunFrames();
    EXPECT_THAT(overlay.Format(), StartsWith("Fps:60.0\n"));
    // A standing game has no rate.
    Time::SetScale(0);
    RunFrames(3);
    EXPECT_THAT(overlay.Format(), StartsWith("Fps:60.0\n"));
}

TEST_F(DeveloperMenu, TheNodeProbeFindsWhatNobodyDisposes) {
    auto& overlay = BattleMgr::Instance().GetEntity().Add<FPSMono>();
    overlay.NodeTest = true;
    RunFrames(2);
    const auto press = [this](int button) {
        // The buttons stand in a column 50 apart, the first 25 below the top. Input counts from
        // the bottom, so button 1 is at 720 - 25 - 50 = 645.
        engine::Input::PostTap({60, 720 - 25 - 50 * button});
        RunFrames(3);
    };
    // Exists before button 0 is pressed, so it must be neither reported nor disposed later.
    const auto known = MakeRef<ui::DisplayNode>();
    press(0);
    const auto window = MakeRef<ui::UICompment>();
    window->SetEditName("wnd_leak");
    const auto part = MakeRef<ui::DisplayNode>();
    window->AddChild(part);
    const auto stray = MakeRef<ui::DisplayNode>();
    // Let go at once, so it is gone before the report and must not appear in it.
    MakeRef<ui::DisplayNode>();
    press(1);
    log.Clear();
    press(2);
    // The window is reported by its name, its part by the name of the parent, and the stray node
    // as having none.
    EXPECT_THAT(log.Errors(), ElementsAre("EditName:wnd_leak", "p.EditNamewnd_leak", "this node is no editname"));
    EXPECT_TRUE(stray->IsDispose());
    // The part belongs to a window and is left alone, while the stray node above was disposed.
    EXPECT_FALSE(known->IsDispose() || part->IsDispose());
    press(3);
    log.Clear();
    press(2);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
    // The flag is static and would outlast this test, so it is left off for the next.
    ui::DisplayNode::UseReferenceCheck = false;
}

}  // namespace
}  // namespace tarvex::test
