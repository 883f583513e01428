/*
 * Adds a submenu of battle tools to the debug menu: a switch for the test battle screen and two
 * entries that open report panels. The switch keeps no flag of its own; the screen that
 * `ScreenViewMgr` reports as current decides whether it enters or leaves.
 */
#include "game/devtools/battle/battle_debug_menu.h"

#include "game/battle/battle.h"
#include "game/devtools/battle/panel_runtime_control.h"
#include "game/devtools/battle/report_panels.h"
#include "game/devtools/consoles/debug_menu.h"
#include "game/navigation/screen_view_mgr.h"

namespace tarvex::game {
namespace {

constexpr const char* kScreen = "StateRunTime";

bool IsTesting() {
    return ScreenViewMgr::Instance().currentState() == kScreen;
}

/// For a template whose button may have closed it before.
template <class Panel>
bool Open() {
    // `Show` may give null, in which case there is nothing to activate.
    if (Panel* panel = Panel::Show()) panel->GetEntity().SetActive(true);
    return true;
}

}  // namespace

void BattleDebugMenu::Describe() {
    Class<BattleDebugMenu, Component>("BattleDebugMenu")
        .Method("UpdateDebugMenu", [](BattleDebugMenu&, DebugMenu& menu) { UpdateDebugMenu(menu); })
        .StaticMethod("ToggleTestBattles", &BattleDebugMenu::ToggleTestBattles);
}

void BattleDebugMenu::UpdateDebugMenu(DebugMenu& debugMenu) {
    const auto toggleTestBattles = [] {
        ToggleTestBattles();
        return true;
    };
    const auto panels = MakeRef<MenuSet>("战斗面板");
    // `IsTesting` is handed over as a function, not as a result, so the state can be asked for
    // anew after the menu is built.
    panels->AddChild(MakeRef<MenuSet>("测试战斗", toggleTestBattles, &IsTesting));
    panels->AddChild(MakeRef<MenuSet>("战报压力测试", &Open<PanelReportPressTest>));
    panels->AddChild(MakeRef<MenuSet>("战报生成测试", &Open<PanelGenerateReport>));
    debugMenu.rootMenu->AddChild(panels);
}

void BattleDebugMenu::ToggleTestBattles() {
    battle::BattleMgr& battles = battle::BattleMgr::Instance();
    // Leaving undoes what entering set up. The battle is ended and its panels are hidden before
    // the navigation back, while the test screen is still the current one.
    if (IsTesting()) {
        battles.BattleExit();
        battles.isSaveReport = false;
        battles.ShowRunTimeUI(false);
        PanelRuntimeControl::Hide();
        ScreenViewMgr::Instance().NavBack();
    } else {
        ScreenViewMgr::Instance().NavTo(kScreen);
        battles.isSaveReport = true;
        battles.ShowRunTimeUI(true);
    }
}

}  // namespace tarvex::game
