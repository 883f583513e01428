// Test battles as a developer plays them: the armies are typed in, fought, and watched again.

#include <fmt/format.h>

#include "game/battle/modes/signal_slot.h"
#include "game/devtools/battle/battle_debug_menu.h"
#include "game/devtools/battle/panel_runtime.h"
#include "game/devtools/battle/panel_runtime_control.h"
#include "game/devtools/consoles/debug_menu.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/scene.h"
#include "support/client/opponents_test.h"
#include "support/drawing/drawing_fixture.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::test {
namespace {

using battle::BattleMgr;
using game::PanelRuntime;
using game::PanelRuntimeControl;
using Lines = std::vector<std::string>;

constexpr int kGuanYu = 1001;
constexpr uint32_t kYellow = 0xFFFF00FF;

// Enters the game with the developer tools on and opens the test battles. Deaths and results go
// into course in the order they happen, so two fights can be compared as lists.
class TestBattles : public OpponentsTest {
protected:
    void SetUp() override {
        EnterGame(R"("DevTools": true,)");
        battle::SignalSlot& bus = battle::SignalSlot::Instance();
        life.Follow(bus.KillUnitEvent, [this](int, int templateID, uint8_t force, int) {
            course.push_back(fmt::format("{} of side {} falls", templateID, force));
        });
        life.Follow(bus.BattleGameOverEvent, [this](bool won) { course.emplace_back(won ? "won" : "lost"); });
        // Noted before the test battles open, since they move the camera; the first test compares
        // with it after leaving.
        cityView = View();
        game::BattleDebugMenu::ToggleTestBattles();
        Settle();
    }

    /// Of the main camera, to a tenth.
    static Lines View() {
        const engine::Camera& camera = Require(engine::Camera::Main());
        const engine::Vec3 at = camera.GetEntity().Position(), angles = camera.GetEntity().Angles();
        return {fmt::format("at {:.1f} {:.1f} {:.1f}", at.x, at.y, at.z),
                fmt::format("to {:.1f} {:.1f} {:.1f}", angles.x, angles.y, angles.z),
                fmt::format("{:.1f} degrees wide", camera.FieldOfView)};
    }
    void ChooseInMenu(const std::string& text) {
        for (const auto* item : engine::Scene::Current().GetAll<game::DebugMenuItem>()) {
            // Returns straight after the tap, so the loop does not go on over items that the tap
            // may have removed.
            if (item->text->Text == text) return TapWidget(*item);
        }
        throw Exception("The menu does not show " + text);
    }
    static PanelRuntime& Panel() { return Require(PanelRuntime::Get()); }
    static std::string Error() { return Panel().labError->Text; }
    void TypeInto(const PanelRuntime::Input& input, const std::string& text) {
        // The old text goes first, as typing would add to it. The tap gives the field the focus
        // that the keys need.
        input->SetText("");
        TapWidget(*input);
        Type(text);
    }
    /// Until the battle has ended and the panel is back. Gives the deaths and the result.
    Lines WatchToTheEnd() {
        // The end of the battle is not enough, as the callers go on to press buttons of the panel.
        // Taking course empties it for the next fight.
        WaitFor("the end", [] { return !BattleMgr::Instance().IsInBattle() && PanelRuntime::IsInstance(); });
        Settle();
        return std::exchange(course, {});
    }

    Lines course;
    Lines cityView;
    // Declared last, so it is destroyed first and the handlers it holds cannot write into a course
    // that is gone.
    ui::Lifetime life;
};

// Leaves through the debug menu while both sides are still fighting, not through the end of a
// battle. The view must then match the one noted before the test battles opened, to a tenth.
TEST_F(TestBattles, LeftInMidFightTheyGiveTheCityItsOwnCamera) {
    TypeInto(Panel().ourFormate[0], "1001");
    TypeInto(Panel().enemyFormate[0], "1204");
    TapWidget(*Panel().btnPlayNormal);
    WaitForFight();
    Lua("DebugMenu.Show()");
    RunFrames(3);
    ChooseInMenu("战斗面板");
    RunFrames(3);
    ChooseInMenu("测试战斗");
    ExpectNoBattleOn("StateMainMenu");
    Settle();
    EXPECT_EQ(View(), cityView);
    EXPECT_FALSE(PanelRuntime::IsInstance() || PanelRuntimeControl::IsInstance());
}

TEST_F(TestBattles, AreFoughtFromTypedUnitsAndReplayToTheSameEnd) {
    TapWidget(*Panel().btnPlayNormal);
    EXPECT_EQ(Error(), " 任一方势力不能全为空!");
    TypeInto(Panel().ourFormate[0], "1001");
    TypeInto(Panel().enemyFormate[4], "1204,1.5");
    // Each fault is added to two armies that are valid by themselves and is emptied again
    // afterwards, so every error comes from one field. The cases are an unknown ID in two kinds of
    // field, a text instead of an ID, and a valid ID with a speed that is no number.
    const struct {
        PanelRuntime::Input input;
        const char* text;
        const char* error;
    } faults[] = {{Panel().ourFormate[1], "9", "单位模板ID 9 不存在,无效ID . "},
                  {Panel().enemyRescue[2], "77,2", "单位模板ID 77 不存在,无效ID . "},
                  {Panel().ourRescue[0], "Guan Yu", "Guan Yu"},
                  {Panel().enemyFormate[0], "1204,fast", "fast"}};
    for (const auto& [input, text, error] : faults) {
        TypeInto(input, text);
        TapWidget(*Panel().btnPlayNormal);
        EXPECT_THAT(Error(), testing::HasSubstr(error));
        input->SetText("");
    }
    EXPECT_FALSE(BattleMgr::Instance().IsInBattle());
    AllowError("can't find unit by templateID");

    TypeInto(Panel().enemyRescue[2], "1202");
    // The unit lists are looked at after this check has read the fields. They hold the filled
    // fields alone, so the soldier typed into field 4 is entry 0 and keeps 4 as its index.
    ASSERT_TRUE(Panel().IsValidate());
    const auto& soldier = *Panel().enemyFormateUnitDimicList.at(0);
    EXPECT_EQ(std::tuple(soldier.force, soldier.index, soldier.formateSpeed), std::tuple(kEnemy, 4, 1.5f));
    // The rescue index is 9 more than the field's own: 2 + 9 = 11.
    EXPECT_EQ(Panel().enemyRescueUnitDimicList.at(0)->rescueIndex, 11);

    TapWidget(*Panel().btnPlayRecord);
    WaitForFight();
    EXPECT_FALSE(PanelRuntime::IsInstance());
    PanelRuntimeControl& control = Require(PanelRuntimeControl::Get());
    // This press changes the fight that is being recorded. Nobody repeats it in the replays below,
    // yet they must take the same course.
    TapWidget(*control.btnOurAddMP);
    EXPECT_EQ(Unit(kOurs, kGuanYu).RemainMP(), 1000);
    TapWidget(*control.togAttack);
    TapWidget(*control.togBodySize);
    // The capture needs drawing to be on and a frame drawn since the two toggles were set.
    SetDrawing(true);
    RunFrames(2);
    const engine::PixelRect reach = BoundsOf(engine::Screen::Capture(), IsColor(kYellow, 60));
    EXPECT_GT(reach.x + reach.width, 400) << "not only the overlay's text is yellow";
    SaveScreenIfAsked();
    SetDrawing(false);
    const Lines fought = WatchToTheEnd();
    // At least one death and the result, so the replays are not compared with an empty list.
    ASSERT_GE(fought.size(), 2u);

    // Pointers to members, because the panel is gone during a fight: Panel() has to fetch the new
    // one for each press.
    for (const auto& button : {&PanelRuntime::btnReplayRuntime, &PanelRuntime::btnReplayValidate}) {
        TapWidget(*(Panel().*button));
        EXPECT_TRUE(PanelRuntimeControl::IsInstance());
        EXPECT_EQ(WatchToTheEnd(), fought);
    }
    EXPECT_FALSE(PanelRuntimeControl::IsInstance());
}

TEST_F(TestBattles, KeepTheirArmiesAndStayWhereNothingCanBegin) {
    TypeInto(Panel().ourFormate[0], "1001");
    TypeInto(Panel().enemyFormate[0], "1204");
    TapWidget(*Panel().btnPlayNormal);
    WaitForFight();
    TapWidget(*Require(PanelRuntimeControl::Get()).btnBack);
    // Going back ends the battle as won, with no deaths reported on the way.
    EXPECT_EQ(WatchToTheEnd(), Lines{"won"});

    TapWidget(*Panel().btnExchange);
    EXPECT_EQ(Panel().ourFormate[0]->text() + Panel().enemyFormate[0]->text(), "12041001");
    TapWidget(*Panel().btnClearData);
    EXPECT_EQ(Panel().ourFormate[0]->text(), "");
    // Opening the panel again brings back the armies that were fought with, 1001 against 1204.
    // Neither the exchange nor the clearing after the fight was kept.
    PanelRuntime::Hide();
    PanelRuntime::Show();
    Settle();
    EXPECT_EQ(Panel().ourFormate[0]->text() + Panel().enemyFormate[0]->text(), "10011204");

    // Without a recording, and with no battle to end
    for (const auto& button : {&PanelRuntime::btnReplayRuntime, &PanelRuntime::btnReplayValidate,
                               &PanelRuntime::btnReplayPVP, &PanelRuntime::btnReplayFill}) {
        TapWidget(*(Panel().*button));
    }
    // The controls can be shown without a battle. Their buttons must then neither fail nor begin
    // one, and the panel has to stay.
    PanelRuntimeControl::Show();
    Settle();
    TapWidget(*PanelRuntimeControl::Get()->btnBack);
    TapWidget(*PanelRuntimeControl::Get()->btnEnemyAddMP);
    EXPECT_FALSE(BattleMgr::Instance().IsInBattle());
    EXPECT_TRUE(PanelRuntime::IsInstance());
    AllowError("Replaying ");

    game::BattleDebugMenu::ToggleTestBattles();
    ExpectNoBattleOn("StateMainMenu");
    EXPECT_FALSE(PanelRuntime::IsInstance() || PanelRuntimeControl::IsInstance());
}

TEST(FramedReport, BeginsBehindItsFirstSectionIfThatFits) {
    // Builds a report whose first 8 bytes are two numbers, highest byte first: length, then
    // skipped. Stopping at the size keeps the 7-byte case within its bounds.
    const auto report = [](int size, int length, int skipped) {
        Bytes bytes(static_cast<size_t>(size));
        for (int i = 0; i < std::min(size, 8); ++i) {
            bytes[static_cast<size_t>(i)] = static_cast<uint8_t>((i < 4 ? length : skipped) >> (24 - 8 * (i % 4)));
        }
        return bytes;
    };
    // The length has to be the size less its own 4 bytes, so 26 fits 30 and 25 does not. The
    // recording then starts at 8 + skipped: 10 gives 18, and 22 gives 30, just at the end. With 23
    // it would start at 31, so the answer is 0, as it is for negative numbers, for one so large
    // that adding 8 would overflow, and for a report too short for both numbers.
    const struct {
        int size, length, skipped;
        size_t start;
    } cases[] = {{7, 3, 0, 0},   {30, 26, 10, 18}, {30, 26, 22, 30},       {30, 26, 23, 0},
                 {30, 25, 2, 0}, {30, 26, -1, 0},  {30, 26, INT32_MIN, 0}, {30, 26, INT32_MAX, 0}};
    for (const auto& [size, length, skipped, start] : cases) {
        EXPECT_EQ(PanelRuntime::FindRecording(report(size, length, skipped)), start) << size << " " << skipped;
    }
}

}  // namespace
}  // namespace tarvex::test
