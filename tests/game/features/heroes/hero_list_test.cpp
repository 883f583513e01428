/*
 * Plays the list of heroes with its tabs, its atlas and line-ups, the pickers built on it, and the
 * errands that lead from a hero to other screens and back. Most steps are taps, while requests
 * whose answers are dropped and direct edits of the data set up what a tap cannot. Pages are found
 * through the stack of forms, so the one in front decides what the helpers see. Heroes are named
 * by their template ids, and the ids listed in a tab tell which filter and order are at work.
 */
#include "game/data/campaign/pve_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/heroes.h"
#include "game/features/heroes/list/hero_soul_acquire.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/hero_session.h"
#include "game/session/services/item_session.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/icons/hero_drag_item_ui.h"
#include "support/client/client_hero_list_test.h"
#include "support/client/shown_texts.h"

namespace tarvex::test {
namespace {

using data::CurrentRole;
using engine::Key;
using game::HeroSoulAcquire;
using testing::Each;
using testing::ElementsAre;
using testing::Gt;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Detail() looks only at the topmost page, so it also tells whether a hero's form has been closed
// or covered by another one.
class HeroList : public ClientHeroListTest {
protected:
    void SetUp() override { EnterGame(); }

    static Ref<ui::VxUIFormBase> TopPage() { return ui::VxUIFormManager::Instance().mHUDStack->back(); }
    /// Empty unless it is in front.
    static Ref<game::HeroInfoUI> Detail() { return As<game::HeroInfoUI>(TopPage()); }
    // The row must be a composite control that has a label of this name. Rows of one list share
    // their label names, so a search by name alone would not tell them apart.
    static std::string TextIn(const Ref<ui::DisplayNode>& row, const char* label) {
        return ui::Controls(Cast<ui::UICompment>(row)).Get<ui::UILabel>(label)->Text();
    }
    static int Held(const std::string& item) { return data::CurrentItems().GetItemNum(item); }
    // Hands the keys to the given form even if another one is in front, unlike PressKey, which
    // goes through the input.
    void Send(const Ref<ui::VxUIFormBase>& form, std::initializer_list<Key> keys) {
        for (const Key key : keys) form->OnKeyUp(key);
        Rest();
    }
    void TapNode(const Ref<ui::DisplayNode>& row, const char* control) {
        TapAt(PixelOf(*Cast<ui::UICompment>(row)->GetUI(control)));
        Rest();
    }
    /// By the first way to a hero's soul stones.
    void GoToTheStageAndBack(const char* from = "StateHeroView") {
        // Needs the popup with the ways to be open and to have a row, since at(0) throws on an
        // empty list.
        TapNode(NodesIn("scl_tujing").at(0), "btn_qianwang");
        WaitForScreen("StatePvE");
        SkipStory();
        game::ScreenViewMgr::Instance().NavBack();
        WaitForScreen(from);
        Rest();
    }
};

TEST_F(HeroList, ARecruitJoinsTheIdleHeroesAndCanBeLookedAt) {
    OpenHeroList();
    EXPECT_THAT(ListedHeroes(), ElementsAre(1001, 1002, 1003, 1004));
    EXPECT_TRUE(Find("img_wytixing"));
    TapAndRest("tbn_huoban");
    EXPECT_TRUE(Find("lbl_tishi"));
    TapAndRest("tbn_weiyong");
    // The one who can be recruited comes before the idle hero, as his 30 of 30 souls show.
    EXPECT_THAT(ListedHeroes(), ElementsAre(1006, 1005));
    EXPECT_EQ(CellOf(1006)->Parts().Get<ui::UIGauge>("gag_jianghun")->Text(), "30/30");

    TapHero(1006);
    TapAndRest("btn_quxiao");
    EXPECT_FALSE(CurrentRole().GetHeroByTemplateId(1006));
    // Taken after the refusal and before the consent, so the difference of 3000 is the price of
    // this recruit alone.
    const auto gold = CurrentRole().roleView->jinbi;
    TapHero(1006);
    TapAndRest("btn_queding");
    EXPECT_EQ(TextOf("lbl_name"), "Zhao Yun");
    TapAndRest("btn_queding");
    EXPECT_EQ(CurrentRole().roleView->jinbi, gold - 3000);
    EXPECT_THAT(ListedHeroes(), ElementsAre(1006, 1005));
    // The order in the list stays, but the cell is now of the kind used for owned heroes. The same
    // tap that offered to recruit him opens his page from here on.
    EXPECT_TRUE(As<game::HeroViewCell>(CellOf(1006)));
    EXPECT_FALSE(Find("img_wytixing"));

    // The detail form pages through the heroes of all tabs, and what changes there shows afterwards.
    TapHero(1006);
    ASSERT_TRUE(Detail());
    EXPECT_EQ(Detail()->hero, CurrentRole().GetHeroByTemplateId(1006));
    EXPECT_EQ(Detail()->heroList.size(), 6u);
    // The four heroes of the first tab take the places 0 to 3, so the recruit is at 4 of 6
    // although he is first in his own tab.
    EXPECT_EQ(Detail()->heroIndex, 4);
    // The list is covered by the detail form at this moment and has to show the new strength when
    // it is uncovered.
    SetHero(1006, 9);
    TapAndRest("btn_fanhui");
    EXPECT_EQ(CellOf(1006)->Parts().Get<ui::UILabel>("lbl_zhandouli02")->Text(),
              std::to_string(CurrentRole().GetHeroByTemplateId(1006)->heroView->compositeCombat));

    const auto list = TopPage();
    // Leads from the cells up to the tabs, over to the first tab and down to a cell. Hero 1004 is
    // not in the tab left before, so reaching him shows that the keys changed the tab.
    Send(list, {Key::Up, Key::Up, Key::Up, Key::Up, Key::Right, Key::Down, Key::Right, Key::Space});
    ASSERT_TRUE(Detail());
    EXPECT_EQ(Detail()->hero->heroConfig->ID, 1004);
    TapAndRest("btn_fanhui");
    // This Escape must not leave the list yet. The one at the end of the test does.
    PressKey(Key::Escape);
    EXPECT_TRUE(list->IsOpen());

    game::OpenHeroPicker([](const auto&...) {}, {});
    Rest();
    TapAndRest("btn_fanhui");
    EXPECT_TRUE(list->IsOpen()) << "Only the picker over it closes";
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
}

TEST_F(HeroList, ARecruitWithoutAnAnswerJoinsWithTheReconnection) {
    OpenHeroList();
    TapAndRest("tbn_weiyong");
    // The callback drops the answer, so the list keeps its old cell until the reconnection brings
    // the new state of the role.
    rpc::HeroSession::SummonHero(1006, [](const auto&) {});
    Rest();
    EXPECT_FALSE(As<game::HeroViewCell>(CellOf(1006)));
    Reconnect();
    EXPECT_TRUE(As<game::HeroViewCell>(CellOf(1006)));
    TapHero(1006);
    EXPECT_TRUE(Detail());
}

TEST_F(HeroList, SoulStonesThatArriveWhileItIsOpenLetAHeroBeRecruited) {
    OpenHeroList();
    TapAndRest("tbn_weide");
    const int hero = ListedHeroes().front();
    // Finds the cell again at each call, as the list may have been filled anew when the souls
    // arrive.
    const auto souls = [&] { return CellOf(hero)->Parts().Get<ui::UIGauge>("gag_jianghun")->Text(); };
    EXPECT_EQ(souls(), "0/30");
    Grant("s" + std::to_string(hero), 30);
    EXPECT_EQ(souls(), "30/30");
    TapHero(hero);
    TapAndRest("btn_queding");
    EXPECT_TRUE(CurrentRole().GetHeroByTemplateId(hero));
}

TEST_F(HeroList, TheAtlasAndTheLineUpsShowHeroesThatAreNotOwned) {
    OpenHeroList();
    TapAndRest("tbn_weide");
    TapAndRest("tbn_wjtj");
    const size_t all = NodesIn("scl_wujiang").size();
    EXPECT_GE(all, 10u);
    TapAndRest("tbn_weiyong");
    const auto wu = NodesIn("scl_wujiang");
    ASSERT_GE(wu.size(), 2u);
    // The same button that picked the idle heroes picks one faction in the atlas, so it must now
    // give fewer than all.
    EXPECT_LT(wu.size(), all);
    const auto zhouYu = Cast<ui::HeroDragItemUI>(wu[0]);
    EXPECT_TRUE(zhouYu->cav_zhezhao()->Visible());
    TapAt(PixelOf(*zhouYu->ClickableNode()));
    Rest();
    ASSERT_TRUE(Detail());
    EXPECT_TRUE(CurrentRole().isAtlas);
    // The index has to point at the hero who was tapped within the filtered list, not at his place
    // in the whole atlas.
    EXPECT_EQ(Detail()->heroList.at(Detail()->heroIndex)->heroView->name, "Zhou Yu");
    EXPECT_EQ(Detail()->hero->getHeroProperty("magic")->value, 175);
    TapAndRest("tbn_jineng");
    EXPECT_THAT(Texts(), AllOf(HasSubstr("Lv.0"), HasSubstr("Learnt at level 10")));
    TapAndRest("btn_fanhui");

    TapAndRest("tbn_tjwj");
    EXPECT_EQ(TextOf("lbl_shuliang"), "5");
    EXPECT_TRUE(Find("img_effect"));
    const int pills = Held("exp1");
    // Wraps the function of the module to keep the window in the global Chest, which the test
    // needs to get at its callback.
    Lua(R"(local module = require('script.common.ChestInfoUI')
           local show = module.ShowItemView
           function module.ShowItemView(...) Chest = show(...) return Chest end)");
    TapAndRest("img_5xingbaoxiang");
    EXPECT_FALSE(Find("tbn_tjwj"));
    // With an empty eventClose, the pills and the opened chest below can come about only if
    // neither depends on this callback.
    Lua("Chest.base.eventClose = function() end");
    TapAndRest("btn_queding");
    EXPECT_EQ(Held("exp1"), pills + 5);
    EXPECT_TRUE(Find("img_kai"));

    // The sixth place, filled in the first line-up, is empty in the second.
    TapAndRest("tbn_zhenrong2");
    EXPECT_EQ(TextOf("lbl_shuliang"), "3");
    EXPECT_FALSE(Find("img_kai") || Find("img_effect"));
    TapAndRest("btn_wujiang6");
    EXPECT_FALSE(Detail());
}

TEST_F(HeroList, ALineUpKnowsAfterAReconnectionOfAChestThatWasOpenedWithoutAnAnswer) {
    OpenHeroList();
    TapAndRest("tbn_tjwj");
    EXPECT_TRUE(Find("img_effect"));
    // Opens the chest of the first line-up past the page and drops the answer, so the page goes on
    // offering it until the reconnection.
    rpc::HeroSession::awardRecommendFormationAward(1, [](const auto&...) {});
    Rest();
    EXPECT_TRUE(Find("img_effect"));
    Reconnect();
    EXPECT_TRUE(Find("img_kai"));
}

TEST_F(HeroList, AHeroOfTheAtlasStaysLockedOnEveryWayBackToHim) {
    OpenHeroList();
    TapAndRest("tbn_wjtj");
    const size_t all = NodesIn("scl_wujiang").size();
    // Searches by id on each call because the cards may be replaced between two visits. Throwing
    // ends the test at once instead of leaving it with a null card.
    const auto huangZhong = [] {
        for (const auto& card : NodesIn("scl_wujiang")) {
            if (Cast<ui::HeroDragItemUI>(card)->Hero()->heroConfig->ID == 1003) return Cast<ui::HeroDragItemUI>(card);
        }
        throw InvalidOperationException("The atlas lacks him");
    };
    TapAt(PixelOf(*huangZhong()->ClickableNode()));
    Rest();
    const auto canAdvance = [] { return Find("btn_jinjiezi")->Enable(); };
    EXPECT_FALSE(canAdvance());

    game::OpenHeroDetail(CurrentRole().GetHeroByTemplateId(1002));
    Rest();
    EXPECT_TRUE(canAdvance());
    // The flag is shared by the role, and the page of an owned hero on top has to clear it. The
    // checks after the button back make sure that the page beneath sets it again, on its other
    // tabs too.
    EXPECT_FALSE(CurrentRole().isAtlas);
    TapAndRest("btn_fanhui");
    TapAndRest("tbn_jineng");
    const auto raise = Find("btn_jiajineng");
    // The button may be missing or disabled, and either is enough to keep the hero locked.
    EXPECT_FALSE(raise && raise->Enable());
    TapAndRest("tbn_shuxing");
    EXPECT_FALSE(canAdvance());
    EXPECT_TRUE(CurrentRole().isAtlas);

    TapAndRest("btn_jiaxing");
    GoToTheStageAndBack();
    ASSERT_TRUE(Detail() && ui::KeyWindows::Newest<HeroSoulAcquire>());
    EXPECT_EQ(Detail()->hero->heroConfig->ID, 1003);
    // The form was built anew after the errand, and it must page through the same heroes of the
    // atlas as before, not through those of the player.
    EXPECT_EQ(Detail()->heroList.size(), all);
    PressKey(Key::Escape);
    Rest();
    EXPECT_FALSE(canAdvance());
    TapAndRest("btn_fanhui");
    EXPECT_TRUE(huangZhong());
}

TEST_F(HeroList, IsFilteredAgainWhereItWasScrolledTo) {
    // Fills the tab with enough heroes that there is something to scroll.
    for (int hero = 1006; hero <= 1010; ++hero) SetHero(hero, 2);
    OpenHeroList();
    TapAndRest("tbn_weiyong");
    const auto list = As<ui::UIScrollPan>(Find("scl_wujiang"));
    list->ShowAt(0, 1, false);
    const float scrolledTo = list->GetViewPort().y;
    const std::vector<int> before = ListedHeroes();
    TapHero(before.back());
    // Set in the data without any event, so only a new filtering on the way back can notice it.
    // The hero changed is the first, while the last one is tapped, because he is in sight after
    // the scrolling.
    CurrentRole().GetHeroByTemplateId(before.front())->heroView->state = protocol::HeroState::Attendant;
    TapAndRest("btn_fanhui");
    EXPECT_THAT(ListedHeroes(), testing::Not(testing::Contains(before.front())));
    EXPECT_EQ(list->GetViewPort().y, scrolledTo);
}

TEST_F(HeroList, AWayToSoulStonesLeadsToTheMapAndBackToTheSamePopup) {
    OpenHeroList();
    TapHero(1003);
    Grant("s1003", 5);
    // The gauge follows the grant while the page is open: 5 of the 60 for the next star. The popup
    // opened next must name the same numbers.
    EXPECT_EQ(Cast<ui::UIGauge>(Find("gag_shengxing"))->Text(), "5/60");
    TapAndRest("btn_jiaxing");
    ASSERT_TRUE(ui::KeyWindows::Newest<HeroSoulAcquire>());
    EXPECT_EQ(TextOf("lbl_shuliang"), "(5/60)");
    EXPECT_EQ(TextOf("lbl_wuhunming"), "Huang Zhong's Soul");
    EXPECT_EQ(TextIn(NodesIn("scl_tujing").at(0), "lbl_cishu"), "(10/10)");
    TapNode(NodesIn("scl_tujing").at(0), "btn_qianwang");
    WaitForScreen("StatePvE");
    Rest();
    EXPECT_FALSE(Find("cav_select")) << "the choice of difficulty";
    EXPECT_TRUE(Find("cav_flag")->FindChildByName("ring"));
    // The "and" yields the name only if needClose is true. The popup has closed for the journey,
    // but the hero it was for is kept for the way back.
    EXPECT_EQ(Lua("return HeroSoulAcquire.needClose and HeroSoulAcquire.herodata.heroConfig.Name"), "Huang Zhong");

    SkipStory();
    game::ScreenViewMgr::Instance().NavBack();
    WaitForScreen("StateHeroView");
    Rest();
    // Both the page and the popup over it are back, since the count read next is a label of the
    // popup.
    ASSERT_TRUE(Detail());
    EXPECT_EQ(Detail()->hero->heroConfig->ID, 1003);
    EXPECT_EQ(TextOf("lbl_shuliang"), "(5/60)");
    PressKey(Key::Escape);
    Rest();
    EXPECT_FALSE(ui::KeyWindows::Newest<HeroSoulAcquire>());

    // What has been closed does not come back after another errand.
    TapAndRest("btn_jinjiezi");
    TapAndRest("btn_gongxun");
    // The first popup was closed by Escape, so this errand, begun in the popup that advances the
    // hero, may bring back only the latter.
    GoToTheStageAndBack();
    EXPECT_FALSE(ui::KeyWindows::Newest<HeroSoulAcquire>());
    EXPECT_TRUE(Find("btn_gongxun"));
}

TEST_F(HeroList, EveryWayOnFromAHerosPageLeadsBackToIt) {
    const auto zhangFei = CurrentRole().GetHeroByTemplateId(1002);
    rpc::HeroSession::heroSkillLevelUp(zhangFei->heroView->id, 100202, 1, [] {});
    // Each entry opens the page of the same hero from another screen. The rest of the loop is the
    // same for both, and the name of the screen is where all the ways back must end.
    const std::pair<const char*, std::function<void()>> places[] = {
        {"StateHeroView",
         [&] {
             OpenHeroList();
             TapHero(1002);
         }},
        {"StateZhenfa",
         [&] {
             Tap("menu_formation");
             WaitForScreen("StateZhenfa");
             Rest();
             // Clicks the hero in the 3D line-up by calling its manager directly, instead of
             // aiming at a model on the screen.
             game::Formation3DManager::Instance().OnFormationClicked(1, zhangFei);
             Rest();
             TapAndRest("btn_xiangqing");
         }},
    };
    for (const auto& [screen, open] : places) {
        SCOPED_TRACE(screen);
        open();
        TapAndRest("btn_jinjiezi");
        TapAndRest("btn_gongxun");
        GoToTheStageAndBack(screen);
        ASSERT_TRUE(Detail());
        EXPECT_EQ(Detail()->hero, zhangFei);
        EXPECT_TRUE(Find("btn_gongxun")) << "of the popup that advances him";
        PressKey(Key::Escape);
        Rest();
        EXPECT_FALSE(Find("btn_gongxun"));

        TapAndRest("tbn_jineng");
        CurrentRole().roleView->vip = 99;  // At which no points are sold.
        TapAndRest("btn_goumai");
        Tap("btn_queding");
        WaitForScreen("StateVIP");
        Rest();
        TapAndRest("btn_ok");
        WaitForScreen(screen);
        Rest();
        ASSERT_TRUE(Detail() && Find("btn_goumai"));
        // This popup was closed before the visit to the mall, so only the tab of the skills may
        // return.
        EXPECT_FALSE(Find("btn_gongxun"));

        TapAndRest("btn_fanhui");
        EXPECT_FALSE(Detail());
        // The first step back closed the page and this one leaves the screen beneath, so the loop
        // starts from the main menu each time.
        TapAndRest("btn_fanhui");
        WaitForScreen("StateMainMenu");
    }
}

TEST_F(HeroList, APopupThatWaitsOnOneHerosPageStaysAwayFromAnothersAndIsThereOnTheWayBack) {
    constexpr int kHeadSlot = 0, kWeaponSlot = 4;
    const auto guanYu = CurrentRole().GetHeroByTemplateId(1001), zhangFei = CurrentRole().GetHeroByTemplateId(1002);
    // Somebody else has the sword that Guan Yu's fate asks for.
    std::exchange(guanYu->equips[kWeaponSlot], nullptr)->heroID = 1003;
    // An errand names the hero who starts it, the other hero looked at on the way, the button that
    // opens the popup, a control by which the popup is recognised, and the step that leads to the
    // ways.
    const struct {
        Ref<data::HeroData> hero, another;
        const char *button, *popup;
        std::function<void()> leadOn;
    } errands[] = {
        {zhangFei, guanYu, "btn_jinjiezi", "btn_gongxun", [&] { TapAndRest("btn_gongxun"); }},
        {guanYu, zhangFei, "btn_equip_xie", "scl_zhuangbeiliebiao",
         [&] { TapNode(NodesIn("scl_zhuangbeiliebiao").at(0), "btn_dianji"); }},
    };
    OpenHeroList();
    for (const auto& errand : errands) {
        SCOPED_TRACE(errand.popup);
        TapHero(errand.hero->heroConfig->ID);
        TapAndRest(errand.button);
        errand.leadOn();
        TapNode(NodesIn("scl_tujing").at(0), "btn_qianwang");
        WaitForScreen("StatePvE");
        SkipStory();
        OpenStage(101);
        Tap("btn_budui");
        WaitForScreen("StateZhenfa");
        Rest();
        game::Formation3DManager::Instance().OnFormationClicked(1, errand.another);
        Rest();
        TapAndRest("btn_xiangqing");
        ASSERT_TRUE(Detail());
        // The popup waits for the first hero, so the page of the other one has to open without it.
        EXPECT_FALSE(Find(errand.popup));
        // Opens the list for another slot on the other hero's page. The title with "Weapon" at the
        // end shows that the waiting errand has kept its own slot.
        Detail()->AttributesPage()->showEquipList(kHeadSlot);
        Rest();
        TapAndRest("tbn_jineng");
        TapAndRest("btn_fanhui");

        // Goes back over the screens in the reverse order of the way here, and the popup must be
        // there only at the last of them.
        for (const char* screen : {"StatePvEDetail", "StatePvE", "StateHeroView"}) {
            game::ScreenViewMgr::Instance().NavBack();
            WaitForScreen(screen);
            SkipStory();
            Rest();
        }
        ASSERT_TRUE(Detail());
        EXPECT_EQ(Detail()->hero, errand.hero);
        EXPECT_TRUE(Find(errand.popup));
        // Only the first errand's page is closed, to free the list for the second. The page of
        // Guan Yu has to stay, as the last check reads its labels.
        if (errand.hero == zhangFei) Detail()->Close();
        Rest();
    }
    // One label belongs to the list of equipment and the other to the popup with the ways, so both
    // windows must have come back, one over the other.
    EXPECT_EQ(TextOf("lbl_zhuangbeiliebiao") + ", " + TextOf("lbl_wuhunming"), "Choose：Weapon, Iron Sword");
}

TEST_F(HeroList, ShowsWhatWasAskedForOnAPageThatClosedBeforeTheAnswer) {
    OpenHeroList();
    const auto power = [] { return CellOf(1001)->Parts().Get<ui::UILabel>("lbl_zhandouli02")->Text(); };
    const std::string before = power();
    TapHero(1001);
    const Ref<game::HeroInfoUI> page = Detail();
    const auto pill = data::CurrentItems().GetItemByTemplateId("exp1");
    // Uses the whole pile and drops the answer. The page then closes before any answer, so the
    // list has to learn of the new strength by itself.
    rpc::ItemSession::useItem(pill->itemView->id, pill->itemView->num, page->hero->heroView->id, [](const auto&...) {});
    page->Close();
    Rest();
    EXPECT_NE(power(), before);
}

TEST_F(HeroList, AWayToSoulStonesShowsTodaysTries) {
    WinStages(103);
    const auto known = data::CurrentCampaign().GetStageView(data::Constants::PvEDifficultyType::SIMPLE, 103)->smallView;
    known->challengeTime = 0;  // As yesterday ended.
    OpenHeroList();
    TapHero(1003);
    TapAndRest("btn_jiaxing");
    // The tries left were set to 0 just before, so the 10 shown here can only be the new day's.
    EXPECT_EQ(TextIn(NodesIn("scl_tujing").at(0), "lbl_cishu"), "(10/10)");

    known->challengeTime = 0;
    auto& player = data::GameDataManager::Instance();
    // Moves the clock of the game by a whole day, which is certain to pass midnight whatever the
    // time is now. The frames after it let the game notice.
    player.SetServerTime(player.serverTime() + std::chrono::days(1));
    RunFrames(25);
    Rest();
    EXPECT_EQ(known->challengeTime, 10) << "Midnight brings new ones while it is open";
}

TEST_F(HeroList, ThePopupListsClosedStagesLastAndThenFeatures) {
    OpenHeroList();
    TapAndRest("tbn_weide");
    TapHero(1008);
    EXPECT_EQ(TextOf("lbl_shuliang"), "(0/20)");
    auto rows = NodesIn("scl_tujing");
    ASSERT_GE(rows.size(), 2u);
    EXPECT_EQ(TextIn(rows[0], "lbl_cishu"), "");
    EXPECT_EQ(TextIn(rows.back(), "lb_rwname"), "The Yellow Turbans") << "where a chest holds them";
    TapNode(rows[0], "btn_qianwang");
    // The first stage is closed, so its button leads nowhere and the popup stays.
    ASSERT_TRUE(ui::KeyWindows::Newest<HeroSoulAcquire>());
    TapNode(rows.back(), "btn_qianwang");
    WaitForScreen("StatePvE");
    // The way on to the chest leaves no hero behind, unlike the way to a stage, where he is kept
    // for the return.
    EXPECT_EQ(Lua("return tostring(HeroSoulAcquire.herodata)"), "nil");
    SkipStory();

    // A stage whose chapter is not in play is left out.
    Lua("ways = HeroSoulAcquire(nil, 'exp1', 'exp1', 1, 2, 'tip', '')");
    auto& tables = data::PveConfigManager::Instance();
    const auto orphan = MakeRef<data::PvEStageConfig>();
    orphan->ChapterID = 99;
    const auto popup = ui::Script::Global("_G").Get("ways").As<Ref<HeroSoulAcquire>>();
    // Given out of order on purpose. The closed stage 201 has to move behind 101 and 103, and the
    // one of chapter 99 has to vanish, which leaves three rows.
    popup->pvEStageConfigs = {{tables.GetStage(201), orphan, tables.GetStage(103), tables.GetStage(101)}};
    Lua("ways:Show()");
    Rest();
    EXPECT_FALSE(Find("lbl_shuliang"));
    std::vector<std::string> names;
    for (const auto& row : NodesIn("scl_tujing")) names.push_back(TextIn(row, "lbl_zhongguanming"));
    EXPECT_THAT(names, ElementsAre(tables.GetStage(101)->Name, tables.GetStage(103)->Name, tables.GetStage(201)->Name));
    // Escape is 27. The script lets go of the popup in the same step, and the reference held here
    // keeps it alive for the last check.
    Lua("ways:OnKeyUpLua(27) ways = nil");
    EXPECT_FALSE(popup->IsOpen());
}

TEST_F(HeroList, AFeatureOpensAlsoWithoutTheTableThatHoldsItsTab) {
    AllowError("DataManager.events");
    // Gives the screen an empty OnEnter, so that nothing but the missing table can stand in the
    // way of opening it.
    Lua("require('script.common.Screens').register('StateEvents').OnEnter = function() end");
    HeroSoulAcquire::Goto("jubaopen");
    WaitForScreen("StateEvents");
}

TEST_F(HeroList, TheMallLeadsBackToTheAttendantsThatNeededIt) {
    OpenHeroList();
    TapHero(1001);
    TapAndRest("tbn_suicong");
    // Raises the price in the live data above what is held, so the draw ends in the offer to go to
    // the mall.
    CurrentRole().GetHeroByTemplateId(1001)->heroView->attendants[0]->costItems[0]->intValue = 99;
    TapAndRest("btn_an01");
    TapAndRest("btn_queding");
    WaitForScreen("StateMall");
    Rest();
    TapAndRest("btn_ok");
    WaitForScreen("StateHeroView");
    Rest();
    ASSERT_TRUE(Detail() && Find("btn_an01"));
    EXPECT_EQ(Detail()->hero, CurrentRole().GetHeroByTemplateId(1001));
}

TEST_F(HeroList, ScriptsPickHeroesAndFillCells) {
    AllowError("showTab:");
    game::ScreenViewMgr::Instance().NavTo("StateEmpty");
    WaitForScreen("StateEmpty");
    // Hero 1001 is the one to pick for, and the filter is true for 1003. Both are missing from the
    // tab of 1001 to 1004 below, so a filter that returns true leaves a hero out.
    Lua(R"(list = HeroViewUI()
           list:ShowSelect(1001, function(hero) picked = hero.heroConfig.ID end,
                           HeroViewUI.DelegateHeroFilter(function(hero) return hero.heroConfig.ID == 1003 end)))");
    Rest();
    EXPECT_THAT(ListedHeroes(), ElementsAre(1006, 1005));
    TapAndRest("tbn_weide");
    // Heroes who are not owned cannot be picked, so their tab is empty and says so.
    EXPECT_THAT(ListedHeroes(), IsEmpty());
    EXPECT_TRUE(Find("lbl_noitem"));
    TapAndRest("tbn_shangzhen");
    EXPECT_THAT(ListedHeroes(), ElementsAre(1002, 1004));
    EXPECT_FALSE(Find("lbl_noitem"));
    TapHero(1004);
    EXPECT_EQ(Lua("return picked"), "1004");
    EXPECT_FALSE(Find("scl_wujiang"));

    Lua(R"(list = HeroViewUI()
           list:ShowSelectWithJudge(1001, function(hero) picked = hero.heroConfig.ID end, nil)
           list:initForYuanfenUI())");
    EXPECT_THAT(ListedHeroes(), ElementsAre(1005));
    Lua("list:OnKeyUp(276) list:OnKeyUp(32)");
    Rest();
    // The variable still held 1004 from the first list, so 1005 shows that the keys picked in this
    // one.
    EXPECT_EQ(Lua("return picked .. ' ' .. HeroInfoUI.mCurrTab"), "1005 4");

    Lua("list = HeroViewUI() list:ShowTabInLua(4, function() picked = 'back' end)");
    EXPECT_THAT(ListedHeroes(), AllOf(Not(IsEmpty()), Each(Gt(1006)))) << "those not yet won";
    TapAndRest("btn_fanhui");
    EXPECT_EQ(Lua("list = nil return picked"), "back");

    // Free sandals mark the empty slot for shoes, until the cell is filled again with some in it.
    const auto cell = MakeRef<game::HeroViewCell>();
    const auto hero = CurrentRole().GetHeroByTemplateId(1001);
    // Script and test fill the same cell, one through SetData in Lua and the other directly.
    ui::Script::Global("_G").Set("cell", ToValue(cell));
    Lua("cell:SetData(GameDataManager.Instance.roleData:GetHeroByTemplateId(1001))");
    EXPECT_TRUE(cell->Parts().IsShown("img_chuan04"));
    // Any piece will do to fill the slot. The cell does not follow the data by itself, hence the
    // second SetData.
    hero->equips[3] = hero->equips[0];
    cell->SetData(hero);
    EXPECT_FALSE(cell->Parts().IsShown("img_chuan04"));
    EXPECT_EQ(Lua("return cell.Height .. HeroViewCell.getStrByProType(8)"), "240Wanderer");
}

TEST_F(HeroList, TheTutorialIsPointedAtTheRightCells) {
    // Sets the numbers of two guides and the level for one of them, and replaces the function that
    // points at a cell with one that writes down the coordinates.
    Lua(R"(GuideConstants.GUIDE_INDEX_HERO_RECRUIT, GuideConstants.GUIDE_INDEX_PRICTICE_OPEN = 50, 51
           GuideConstants.practice_open_level, pointed = 11, ''
           function GuideUtil.hero_prepare_recruit(x, y) pointed = pointed .. x .. ',' .. y .. ' ' end)");
    // Level 12 is above the 11 set for the practice guide, so this hero qualifies.
    SetHero(1003, 12, 1);
    OpenHeroList();
    EXPECT_THAT(ListedHeroes(), ElementsAre(1001, 1002, 1003, 1004));
    TapAndRest("tbn_weiyong");
    // One pair is added for each call, so there were exactly two. The last, 0,0, fits 1006, who is
    // the first cell of his tab.
    EXPECT_EQ(Lua("return pointed"), "0,260 0,0 ");
    TapHero(1006);
    TapAndRest("btn_queding");
    // 50 is the number given to the recruiting guide above, so recruiting him has marked that
    // guide as done.
    EXPECT_THAT(CurrentRole().roleView->completedGuides, testing::Contains(50));
}

TEST_F(HeroList, ThePillPickerFeedsByTouchAndByKey) {
    const auto picker = game::OpenPillPicker(data::CurrentItems().GetItemByTemplateId("exp1"));
    Rest();
    auto cells = NodesIn("scl_wujiang");
    ASSERT_EQ(cells.size(), 5u);
    EXPECT_EQ(TextIn(cells[4], "lbl_name"), "Zhuge Liang");
    TapNode(cells[4], "cav_hero");
    EXPECT_EQ(Held("exp1"), 11);
    EXPECT_NE(TextIn(cells[4], "lbl_level"), "Level 1");

    // Ends on a tab without heroes. Space has nobody to feed there, so the count stays at 11.
    Send(picker, {Key::Down, Key::Right, Key::Space});
    EXPECT_THAT(NodesIn("scl_wujiang"), IsEmpty());
    EXPECT_EQ(Held("exp1"), 11);
    TapAndRest("tbn_qunying");
    cells = NodesIn("scl_wujiang");
    ASSERT_EQ(cells.size(), 1u);
    EXPECT_EQ(TextIn(cells[0], "lbl_name"), "Hua Tuo");
    // Of the two Spaces just one feeds, from 11 to 10, and Escape does not close the picker yet.
    // Another Escape, at the end of the test, does.
    Send(picker, {Key::Space, Key::Space, Key::Escape});
    EXPECT_EQ(Held("exp1"), 10);
    EXPECT_TRUE(picker->IsOpen());

    const std::string level = TextIn(cells[0], "lbl_level");
    CurrentRole().OnCurrentHeroChange.Clear();  // The push is lost together with the answer.
    // Feeds 5 pills to the hero in the cell without the picker's doing. With the listeners cleared
    // and the answer dropped, his level on the cell stays old until the reconnection.
    rpc::ItemSession::useItem(data::GameDataManager::Instance().itemData->GetItemByTemplateId("exp1")->itemView->id, 5,
                              CurrentRole().GetHeroByTemplateId(1004)->heroView->id, [](const auto&...) {});
    Rest();
    EXPECT_EQ(TextIn(cells[0], "lbl_level"), level);
    Reconnect();
    EXPECT_NE(TextIn(cells[0], "lbl_level"), level);
    Send(picker, {Key::Escape});
    EXPECT_FALSE(picker->IsOpen());
}

}  // namespace
}  // namespace tarvex::test
