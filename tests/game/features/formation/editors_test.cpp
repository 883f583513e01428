// The deployment tabs that the formation window does not use itself.

#include "game/data/constants.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/deployment/tab_ui_buzhen4.h"
#include "game/features/formation/editors/grid_tab.h"
#include "game/features/formation/editors/tab_ui_formation.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/features/formation/window/zhenfa_use_menu.h"
#include "game/session/game_session.h"
#include "game/session/services/formation_session.h"
#include "support/client/army_test.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::game {
namespace {

using testing::Contains;
using testing::Pair;

// Hero ids. Zhao Yun to Zhou Yu, 1006 to 1010, are contiguous, which lets the scrolling test add
// them in a loop.
constexpr int kGuanYu = 1001, kZhangFei = 1002, kHuangZhong = 1003, kHuaTuo = 1004, kZhugeLiang = 1005;
constexpr int kZhaoYun = 1006, kZhouYu = 1010;
// Drag points: the two ends of the row of heroes, and a spot where a drop deploys nobody.
constexpr engine::Vec2 kFirstCell{280, 120}, kLastCell{1000, 120}, kBareGround{190, 300};

class Editors : public test::ArmyTest {
protected:
    void SetUp() override { EnterGame(); }

    /// With its own tab taken out.
    ZhenfaUI& OpenBareWindow() {
        OpenArmy();
        // Climbs from a node inside the window until a parent is the ZhenfaUI itself, so the army
        // screen has to be open by then.
        Ref<ui::DisplayNode> node = Find("cav_neirong");
        while (!As<ZhenfaUI>(node)) node = node->Parent();
        ZhenfaUI& window = *Cast<ZhenfaUI>(node);
        window.mUIFormation->Close(false);
        return window;
    }
    // Takes places counted from 0, while the elements are named from 1: DragHead(9, 8) pulls
    // cav_10 onto cav_9.
    void DragHead(int from, int to) {
        HoldAndDrag(PixelOf(*Find("cav_" + ToText(from + 1))), PixelOf(*Find("cav_" + ToText(to + 1))));
    }
};

TEST_F(Editors, TheRowScrollsAndAMissedDropEndsTheDrag) {
    // Five more heroes, with Zhao Yun alone at 10, so he must come first in the row.
    for (int hero = kZhaoYun; hero <= kZhouYu; ++hero) SetHero(hero, hero == kZhaoYun ? 10 : 1);
    ZhenfaUI& window = OpenBareWindow();
    const auto tab = MakeRef<TabUIBuzhen2>(window);
    tab->Show(window.mTabContainer);
    EXPECT_FALSE(Find("btn_xiayiye"));
    // A drop on bare ground has to end the drag and leave the hero in his cell, or the same drag
    // to place 3 below would find nobody to deploy.
    HoldAndDrag(kFirstCell, kBareGround);
    EXPECT_FALSE(Scene().VxMoving());
    HoldAndDrag(kFirstCell, PixelOfPlace(3));
    EXPECT_THAT(Standing(), Contains(Pair(3, kZhaoYun)));
    EXPECT_EQ(TextOf("lbl_zhujunts"), "Field 5/5");

    // Emptying the field sends its heroes back to the row, which then outgrows its width:
    // btn_xiayiye was missing before and is needed now.
    Tap("btn_qingkong");
    Tap("btn_queding");
    Rest();
    EXPECT_FALSE(Find("btn_shangyiye"));
    for (int turn = 0; turn < 3; ++turn) Tap("btn_xiayiye");
    WaitFor("the end of the row", [] { return !Find("btn_xiayiye") && Find("btn_shangyiye"); });
    Shot("row-strongest-first");
    tab->Close(true);
}

TEST_F(Editors, AShortReversedRowKeepsToTheRightAndTeachesTheFirstTeam) {
    SetHero(kZhaoYun, 10);
    ZhenfaUI& window = OpenBareWindow();
    // Gives the guide step a number of its own before the tab exists, so that need_guide(77) can
    // be asked after the drop.
    Lua("GuideConstants.GUIDE_INDEX_CHOOSE_TEAM = 77");
    const auto tab = MakeRef<TabUIBuzhen3>(window);
    tab->Show(window.mTabContainer);
    EXPECT_TRUE(!Find("cav_suo01") && Find("cav_suo02") && Find("cav_suo03"));
    // The reversed row sits at the right edge, so the strongest hero is in the last cell. A missed
    // drop leaves cav_hua up; only a real deployment takes it away and settles the guide step.
    HoldAndDrag(kLastCell, kBareGround);
    EXPECT_TRUE(Find("cav_hua"));
    Shot("row-strongest-last");
    HoldAndDrag(kLastCell, PixelOfPlace(5));
    EXPECT_THAT(Stored(), Contains(Pair(5, kZhaoYun)));
    EXPECT_FALSE(Find("cav_hua"));
    EXPECT_FALSE(Lua("return GuideUtil.need_guide(77)").Boolean());
    tab->Close(true);
}

TEST_F(Editors, TheBoardPlacesMovesSwapsAndClears) {
    SetHero(kZhaoYun, 10);
    ZhenfaUI& window = OpenBareWindow();
    window.ShowBackground();
    // Replaces the window for choosing a hero: it answers at once with the first hero not left
    // out. The result of the search is dereferenced directly, so at least one hero must still be
    // free.
    const auto pickFirst = [](const auto& onPicked, const auto& isLeftOut) {
        onPicked(*std::ranges::find_if_not(data::CurrentRole().heroList, isLeftOut));
    };
    const auto tab = MakeRef<TabUIFormation>(window, pickFirst);
    window.mTabContainer->AddChild(tab);
    SetHero(kGuanYu, 9);
    // Guan Yu changed after the tab was built, so the tab is told to read the heroes again.
    tab->UpdateUI();
    // Buttons count from 1: btn_4 fills place 3 and btn_10 place 9. With five on the field, btn_9
    // is gone, while btn_11 still offers a place in the reserve.
    for (const char* button : {"btn_4", "btn_10"}) {
        Tap(button);
        Rest();
    }
    EXPECT_EQ(TextOf("lbl_mingzi"), "Zhao Yun");
    EXPECT_TRUE(!Find("btn_9") && Find("btn_11"));
    Shot("board");

    DragHead(9, 8);
    EXPECT_THAT(Stored(), Contains(Pair(9, kZhaoYun))) << "the field is full";
    // Place 4 is taken, so Zhao Yun and Guan Yu swap and the field stays at five. Hua Tuo then
    // moves from 6 to the empty place 10, which leaves four on the field and two in reserve.
    DragHead(9, 4);
    DragHead(6, 10);
    EXPECT_EQ(Stored(),
              (Places{{1, kZhangFei}, {3, kZhugeLiang}, {4, kZhaoYun}, {7, kHuangZhong}, {9, kGuanYu}, {10, kHuaTuo}}));

    Tap("tbn_budui2");
    EXPECT_EQ(TextOf("lbl_shangzhenbudui"), "Field 0/5");
    Tap("tbn_budui1");
    Tap("btn_qingkong");
    Tap("btn_queding");
    Rest();
    EXPECT_EQ(TextOf("lbl_xuanzeyuanjun"), "Reserve 0/3");

    // A reconnection brings what was placed without an answer.
    const Ref<data::FormationData> former = data::GameDataManager::Instance().formationData;
    rpc::FormationSession::UpdateHeroPos(former->GetDefaultFormation()->id, data::Constants::HeroPositionType(0),
                                         data::CurrentRole().GetHeroByTemplateId(kGuanYu)->heroView->id, [] {}, {});
    Rest();
    rpc::GameSession::Instance().reconnector.reconnect();
    WaitFor("the reload", [&] { return data::GameDataManager::Instance().formationData != former; });
    Rest();
    EXPECT_EQ(TextOf("lbl_shangzhenbudui"), "Field 1/5");
    tab->Close(true);
    // The hero changes once more after the tab has closed; nothing is expected of it except that
    // it runs through.
    SetHero(kGuanYu, 10);
}

TEST_F(Editors, TheMenuOfArmiesClosesWithItsAnswer) {
    const auto menu = MakeRef<ZhenfaUseMenu>();
    int army = 0;
    // The answer counts armies from 0, so btn_budui3 yields 2. Since army starts at 0, a handler
    // that was not called would show.
    menu->OnMenuClose.Add([&](int chosen) { army = chosen; });
    ui::VxUISystem::AddToAlertLayer(menu);
    Shot("armies");
    Tap("btn_budui3");
    EXPECT_EQ(army, 2);
    EXPECT_TRUE(menu->IsDispose());
}

}  // namespace
}  // namespace tarvex::game
