/*
 * Takes the player from the city to an opponent, into the battle and out again. Visit opens a list
 * by its building, WaitForBattle holds until the fight is on, and ReadResult notes the outcome and
 * leaves. ReadResult and ReturnToCity both end in ExpectNoBattleOn, which looks for remains of the
 * battle in its manager, the time scale and the HUD.
 */
#include "support/client/opponents_test.h"

#include "app/lua/tarvex_lua_engine.h"
#include "game/battle/hud/panel_base_battle.h"
#include "platform/engine/time.h"

namespace tarvex::test {
namespace {

using battle::BattleMgr;

// The part of the screen in which the HUD hides no building.
constexpr float kLeft = 260, kRight = 1060;
constexpr int kMostDrags = 6;
constexpr engine::Vec2 kClearOfTheRowInFront{0, 45};

}  // namespace

void OpponentsTest::Visit(const Place& place) {
    // For a building at x = 100 the finger moves right, from 640 to 840, and for one at 1200 left,
    // to 440. After six drags the tap is made wherever the building is, and WaitForScreen throws
    // if that does not open the screen.
    for (int drag = 0; drag < kMostDrags; ++drag) {
        const float x = PixelOfBuilding(place.building).x;
        if (x > kLeft && x < kRight) break;
        Drag({640, 300}, {x < kLeft ? 840 : 440, 300});
        Settle();
    }
    TapAt(PixelOfBuilding(place.building) + kClearOfTheRowInFront);
    WaitForScreen(place.screen);
}

void OpponentsTest::WaitForBattle() {
    WaitFor("the battle", [] { return BattleMgr::Instance().IsInBattle(); });
    WaitForFight();
    RunFrames(2);
}

std::string OpponentsTest::ReadResult(const Place& place) {
    WaitForElement("lbl_outcome");
    Settle();
    const std::string result = Find("img_victory") ? "Victory" : "Defeat";
    // Exactly one of the two pictures must show: both or neither fails the test.
    EXPECT_NE(Find("img_victory") == nullptr, Find("img_defeat") == nullptr);
    Tap("btn_leave");
    ExpectNoBattleOn(place.screen);
    Settle();
    return result;
}

void OpponentsTest::ReturnToCity() {
    Tap("btn_fanhui");
    ExpectNoBattleOn("StateMainMenu");
}

void OpponentsTest::WaitForReplay() {
    WaitForScreen("StateBattleReplay");
    WaitFor("the replay's HUD", [] { return battle::PanelBaseBattle::Get() && Battle().isCanControlUI; });
    RunFrames(2);
}

void OpponentsTest::ExpectNoBattleOn(const std::string& screen) {
    WaitFor("the battle's end", [] { return !BattleMgr::Instance().IsInBattle(); });
    WaitForScreen(screen);
    EXPECT_FALSE(BattleMgr::Instance().isEnter);
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_FALSE(battle::PanelBaseBattle::IsInstance());
}

Value OpponentsTest::Lua(const std::string& code) {
    return app::TarvexLuaEngine::Lua()->DoString(code);
}

}  // namespace tarvex::test
