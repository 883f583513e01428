// A content author tries out a battle.

#include "game/battle/hud/panel_unit_control.h"
#include "game/devtools/battle/battle_debug_menu.h"
#include "game/devtools/battle/panel_runtime.h"
#include "game/devtools/battle/panel_runtime_control.h"
#include "support/client/opponents_test.h"

namespace tarvex::test {
namespace {

using game::PanelRuntime, game::PanelRuntimeControl;

class DevBattleTour : public OpponentsTest {
protected:
    // Types units[i] into inputs[i], so there may be no more units than inputs; inputs beyond the
    // last unit are left as they are. The tap comes first, to give the field the typing.
    void Fill(const PanelRuntime::Inputs& inputs, const std::vector<std::string>& units) {
        for (size_t i = 0; i < units.size(); ++i) {
            TapWidget(*inputs[i]);
            Type(units[i]);
        }
    }
};

TEST_F(DevBattleTour, ShowsTwoTypedArmiesWithTheReachOfTheirSkills) {
    EnterGame(R"("DevTools": true,)");
    game::BattleDebugMenu::ToggleTestBattles();
    Settle();
    const PanelRuntime& panel = Require(PanelRuntime::Get());
    Fill(panel.ourFormate, {"1001", "1002", "1003,6", "1005"});
    Fill(panel.ourRescue, {"1006"});
    Fill(panel.enemyFormate, {"1204", "1202", "1204", "1302"});
    Shot("dev-battle-armies");

    TapWidget(*panel.btnPlayRecord);
    WaitForFight();
    // The control panel is fetched after the fight has begun, whereas the panel with the armies
    // was needed to start it.
    const PanelRuntimeControl& control = Require(PanelRuntimeControl::Get());
    TapWidget(*control.togAttack);
    TapWidget(*control.togBodySize);
    RunFrames(20);
    // The first formation slot belongs to the first unit typed, 1001, so its head must read "Guan
    // Yu".
    const auto& head = Require(battle::PanelUnitControl::Get()).formateUnits[0]->btnHead;
    EXPECT_EQ(head->labText->Text, "Guan Yu") << "in place of a picture, which only the tables name";
    EXPECT_TRUE(head->labText->GetEntity().IsActive());
    Shot("dev-battle");
}

}  // namespace
}  // namespace tarvex::test
