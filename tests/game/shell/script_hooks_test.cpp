// What the lower floors and the scripts ask of the shell, in the whole client.

#include "app/lua/tarvex_lua_engine.h"
#include "game/battle/hud/guide_release_skill.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/navigation/guide_util.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/protocol/pvp_records.h"
#include "game/session/game_session.h"
#include "game/shell/boot/res_update_ui.h"
#include "game/shell/city/building_menu.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/hud/main_ui.h"
#include "game/shell/login/loading_ui.h"
#include "game/shell/login/login_http_agent.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_test.h"
#include "support/client/shown_texts.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::test {
namespace {

using namespace game;
using data::CurrentRole;

// Runs in the client's own Lua state, so globals and replaced functions stay for the chunks after
// it. Tests use that to put in a function that notes its call and to read the note later.
Value Lua(const std::string& chunk) {
    return app::TarvexLuaEngine::Lua()->DoString(chunk);
}

class Hooks : public ClientTest {
protected:
    // The first setting keeps the splash out of the way, and the second is the name that TestLogin
    // answers with.
    void StartToLogin() {
        Start(R"("OpenCustomSplash": 0, "TestUserName": "developer",)");
        ReachLogin();
    }

    void StartToCity() {
        StartToLogin();
        EnterCity();
    }

    // The cast throws if another screen is current, so call this only while the city is shown.
    static StateMainMenu& City() { return dynamic_cast<StateMainMenu&>(*ScreenViewMgr::Instance().currentView()); }
    // Hands the change straight to the role, with no message sent over a connection.
    static void Push(const char* code, int value) {
        CurrentRole().rolePropertyChange(MakeRef<protocol::Property>(code, value));
    }
};

TEST_F(Hooks, TheCopysBarCopesWithNoBytesAndWithGigabytes) {
    Start(R"("OpenCustomSplash": 0,)");
    ResUpdateUI& view = Require(Require(ResUpdateUI::Activate()).Get<ResUpdateUI>());
    const struct {
        const char* total;
        const char* copied;
        const char* shown;
    } cases[] = {{"0", "0", "0%"}, {"6000000000", "4500000000", "75%"}};
    for (const auto& c : cases) {
        view.copyAllSize(c.total);
        view.copyProgress(c.copied);
        EXPECT_EQ(view.label_percent->Text, c.shown);
    }
}

TEST_F(Hooks, ADeveloperLogsInByTheSettings) {
    StartToLogin();
    std::string answer;
    // Both outcomes fill the answer, so a refusal ends the wait as well and its reason shows up in
    // the comparison.
    LoginHttpAgent::TestLogin([&](const std::string& name, const LoginResponse&) { answer = name; },
                              [&](const std::string& why) { answer = "refused: " + why; });
    WaitFor("the answer", [&] { return !answer.empty(); });
    EXPECT_EQ(answer, "developer");
}

TEST_F(Hooks, TheLoadingFormShowsOnlyAFullPodiumAndClosesWithoutARole) {
    StartToLogin();
    const auto form = MakeRef<LoadingUI>();
    form->Show();
    const auto ranking = MakeRef<protocol::LoadingRankList>();
    for (const char* name : {"Cao Cao", "Sun Quan", "Liu Bei"}) {
        // Looks before each entry is added, so it sees the form with no list, then after a list of
        // one and after a list of two. The podium may appear only after the third.
        EXPECT_FALSE(Find("cav_top"));
        const auto entry = MakeRef<protocol::LoadingRankSub>();
        entry->roleName = name;
        entry->icon = "male001";
        ranking->LoadingRank.push_back(entry);
        form->showRankInfo(ranking);
    }
    EXPECT_EQ(TextOf("lbl_ming2"), "Sun Quan");
    // The list was shown three times in all, yet the third place holds one picture.
    EXPECT_EQ(Find("cav_touxiang3")->NumChildren(), 1);
    // Makes sure that the role is really absent, since Close() is to be tried without one.
    ASSERT_FALSE(data::GameDataManager::Instance().roleData);
    EXPECT_NO_THROW(form->Close());
}

TEST_F(Hooks, ScriptsLoadResourcesUnderAParent) {
    AllowError("nothing.assetBundles");
    StartToLogin();
    engine::Entity& parent = engine::Entity::Create("Parent");
    // Two loads under the parent and one failed preload make three calls of hear, so a missing
    // file still calls back. The last preload has no callback and must cope with that. Loading the
    // same file twice gives the parent two children.
    app::TarvexLuaEngine::Lua()
        ->DoString(R"(heard = 0
        return function(parent)
            local function hear() heard = heard + 1 end
            for _ = 1, 2 do ResManLua.LoadGameObject("/res/tarvex/effect/loading.assetBundles", hear, parent) end
            ResManLua.PreLoadGameObject("/res/nothing.assetBundles", hear)
            ResManLua.PreLoadGameObject("/res/nothing.assetBundles", nil)
        end)")
        .As<Ref<lua::LuaFunction>>()
        ->Call({ToValue(&parent)});
    WaitFor("the callbacks", [] { return Lua("return heard == 3").Boolean(); });
    EXPECT_EQ(parent.ChildCount(), 2);
}

TEST_F(Hooks, PushesOpenBuildingsAndRedrawTheChargeButton) {
    StartToCity();
    // Takes the place of the listener's own function and notes that it was called. No frame runs
    // before the check, so the push has to reach the script at once.
    Lua("function MainUI.selfVxUI.listener.updateChargeBtn() redrawn = true end");
    Push("firstCharge", 1);
    EXPECT_EQ(Lua("return redrawn"), Value(true));

    const engine::Entity& title = *City().GetBuildingMenu("qunxiongzhengba")->title_n;
    // The building's title is hidden at level 4 and shown at 5, which the push alone must bring
    // about.
    for (const int level : {4, 5}) {
        Push("role_lv", level);
        RunFrames();
        EXPECT_EQ(title.ActiveSelf(), level == 5);
    }

    EXPECT_EQ(Lua("return Util.BattleMgr.isAuto"), Value(false));
    std::string model;
    // The second argument is filled in by whoever handles the event, so it stays empty if nobody
    // does.
    ui::ToolkitEvents::Instance().FindUnitFile(1001, model);
    EXPECT_THAT(model, testing::EndsWith(".assetBundles"));
}

TEST_F(Hooks, PillWindowsHearTheBackKeyHoweverTheyAreWritten) {
    AllowError("has no function OnKeyUp");
    StartToCity();
    // Each plain window notes its name and the key, then closes itself by setting uiOpen to false.
    // The name "form" is not in the table, so EatPills makes a real form for it. The misspelt one
    // has OnKeyup, which is not the function that is looked for.
    Lua(R"(heard = ''
        local function window(name, fields)
            function fields:OnKeyUp(key) heard, self.uiOpen = heard .. name .. key .. ' ', false end
            return fields
        end
        function newForm()
            local form = VxUIFormBase()
            form:SetLuaListener{OnKeyUp = function(_, key) heard = heard .. 'form' .. key form:Close() end}
            form:LoadFromFile('/ui_edit/xml/tarvex/wujiang/pills.gui.xml', true)
            form:Show()
            return form
        end
        windows = {plain = window('plain', {}), derived = window('derived', {base = {new = function() end}}),
                   early = window('early', {uiOpen = false}), late = window('late', {uiOpen = false}),
                   misspelt = {uiOpen = true, OnKeyup = function() end}}
        function MainUI.selfVxUI.listener:EatPills() return windows[name] or newForm() end)");
    const struct {
        std::vector<const char*> windows;
        const char* heard;
    } cases[] = {{{"plain"}, "plain27 "},
                 {{"derived"}, "derived27 "},
                 {{"early", "late"}, "late27 early27 "},
                 {{"form"}, "form27"},
                 {{"misspelt"}, ""}};
    for (const auto& c : cases) {
        for (const char* window : c.windows) {
            Lua(fmt::format("name = '{}'", window));
            Tap("btn_wwtianjia");
        }
        // Early and late are handed over while still closed and open only now, so being closed at
        // first must not make the shell forget them. In the other cases both stay closed.
        Lua("windows.early.uiOpen, windows.late.uiOpen = name == 'late', name == 'late'");
        // One press for each window: with two open, the one opened last hears the first press,
        // which gives "late27 early27".
        for ([[maybe_unused]] const char* window : c.windows) PressKey(engine::Key::Escape);
        Settle();
        // Reads and empties the notes in one chunk, so that the next case starts afresh.
        EXPECT_EQ(Lua("local said = heard heard = '' return said").ToString(), c.heard);
        // No window may be left that takes the key, not even the misspelt one, which never set its
        // uiOpen to false.
        EXPECT_FALSE(MainUI::selfVxUI()->useUpUIKey(engine::Key::Escape));
    }
    EXPECT_TRUE(log.Contains("has no function OnKeyUp"));
}

TEST_F(Hooks, APageThatAScriptOpensOverTheCityLeadsBackToIt) {
    StartToCity();
    Lua("function Story.LoadStory() end");
    for (const char* page : {"ZhenfaUI()", "EquipViewUI()", "BuddyUI()", "PvEUI(false, -1)"}) {
        // Every page is left in all three ways, twelve rounds in one city, so a round that leaves
        // something behind spoils the next. The button btn_touxiang tells whether the city's own
        // controls are there.
        for (const char* way : {"btn_fanhui", "btn_guanbi", "Escape"}) {
            SCOPED_TRACE(fmt::format("{}, {}", page, way));
            Lua(fmt::format("{}:Show()", page));
            Settle();
            ASSERT_FALSE(Find("btn_touxiang"));
            way == std::string_view("Escape") ? PressKey(engine::Key::Escape) : Tap(way);
            Settle();
            ASSERT_TRUE(Find("btn_touxiang"));
            // Being found is not enough, since something left lying above the button would still
            // take the touch.
            EXPECT_TRUE(CanBeTapped(*Find("btn_touxiang")));
        }
    }
}

TEST_F(Hooks, WhatTheSampleLeavesOutIsSaidOnAScreenThatLeadsBack) {
    StartToCity();
    // Gives both screens something to clear when they are left.
    Lua("DataManager.vip.changeToVip, DataManager.shop.targetID = true, 'tally'");
    for (const char* screen : {"StateVIP", "StateMall"}) {
        ScreenViewMgr::Instance().NavTo(screen);
        WaitForScreen(screen);
        Settle();
        Shot(screen);
        Tap("btn_ok");
        WaitForScreen("StateMainMenu");
    }
    // Lua's "or" passes on the first value unless that is false or nil, so one expression checks
    // both: a flag that was left set would come back as true, and a target that was kept as
    // 'tally'.
    EXPECT_EQ(Lua("return DataManager.vip.changeToVip or DataManager.shop.targetID"), Value(""));

    // A role whose "extend" was no table has none yet.
    CurrentRole().extendData = {};
    ScreenViewMgr::Instance().NavTo("StateMainMenu");
    EXPECT_EQ(Lua("return DataManager.extendData.intoAttendant"), Value(false));
}

TEST_F(Hooks, HintsAndBuildingsDoWithoutWhatIsMissing) {
    StartToCity();
    // The replaced function only keeps its argument, which shows what the main menu chose to point
    // at.
    Lua(R"(function GuideUtil.main_menu_chose_one(x) hint = x end
        for _, step in ipairs{"EQUIP_FULL", "FRIEND", "HERO_UP"} do GuideConstants["GUIDE_INDEX_" .. step] = 99 end)");
    data::GameDataManager::Instance().pveData = MakeRef<data::PvEData>();
    CurrentRole().GetModuleConfigByStateName("StateFriend")->stateName = "";
    MainUI::selfVxUI()->Show();
    EXPECT_EQ(Lua("return hint").ToString(), "535");

    // The city has no building of this name. The menu must say so in the log and go on.
    engine::Entity& hut = engine::Entity::Create("menu_a");
    hut.Add<BuildingMenu>().refreshModuleConfig();
    EXPECT_TRUE(log.Contains("missing disable menu:"));
}

TEST_F(Hooks, TheCityShowsOneWholeTutorialStepAtATime) {
    AllowError("now is guiding");
    AllowError("An order of the tutorial has 5 values");
    StartToCity();
    const Ref<ui::UICompment> root = MainUI::selfVxUI()->root;
    // Tells whether a step is running after the call, which is false also when the orders were
    // refused.
    const auto draw = [&](const std::string& orders) {
        GuideUtil::drawByMainUI(root, root, lua::AsTable(Lua("return " + orders)), true, "GUIDE_INDEX_ARENA", {});
        return ui::UETutoialSystem::GetInstance().isBegin();
    };
    // With this function in place, a tutorial that ends counts as learnt, which NeedGuide(77)
    // shows further down.
    Lua("GuideConstants.GUIDE_INDEX_ARENA = 77 GuideUtil.completeGuide = GuideUtil.CompleteGuide4Obj");
    const std::string order = R"({"", 0, 0, 100, 100, 50, 50, "Here"})";
    // The first order is whole, but the second has only 5 values, so neither is drawn.
    EXPECT_FALSE(draw("{" + order + ", {1, 2, 3, 4, 5}}"));
    // Refused although it is whole: the failed call before it left the guiding flag up, and that
    // has to be taken down first.
    EXPECT_FALSE(draw("{" + order + "}"));
    GuideUtil::setCurrGuiding(false);
    EXPECT_TRUE(draw("{" + order + "}"));

    EXPECT_TRUE(GuideUtil::NeedGuide(77));
    data::BattleSetup::Instance().isRunTimeBattle = true;
    EXPECT_FALSE(GuideUtil::NeedGuide(77)) << "an author's test battle teaches nothing";
    // Put back before the tutorial ends, so that the last check is false because the step was
    // learnt and not because of the test battle.
    data::BattleSetup::Instance().isRunTimeBattle = false;
    ui::UETutoialSystem::GetInstance().EndTutoial();
    EXPECT_FALSE(GuideUtil::NeedGuide(77));
    EXPECT_FALSE(GuideUtil::isCurrGuiding());
}

TEST_F(Hooks, AStepWhoseScriptFailsKeepsNeitherOthersNorTheServersWordAway) {
    StartToCity();
    const Ref<ui::UICompment> root = MainUI::selfVxUI()->root;
    Lua("GuideConstants.GUIDE_INDEX_ARENA = 77 function GuideUtil.completeGuide() error('no answer') end");
    const auto draw = [&](const std::string& order) {
        GuideUtil::drawByMainUI(root, root, lua::AsTable(Lua("return {" + order + "}")), true, "GUIDE_INDEX_ARENA", {});
    };
    // The exception must not leave the guiding flag up, or the next draw would be refused.
    EXPECT_THROW(draw("{'btn_nowhere', 'cav_dianji', 0, 4, 0, 0, ''}"), Exception);
    draw(R"({"", 0, 0, 100, 100, 50, 50, "Here"})");
    EXPECT_TRUE(GuideUtil::isCurrGuiding());
    AllowError("no answer");
    // Closing the session ends the step, whose completeGuide then raises its error. That error may
    // be logged, but it must stop neither the flag from being cleared nor the server's message
    // from being shown.
    rpc::GameSession::Instance().close("Logged in elsewhere");
    EXPECT_FALSE(GuideUtil::isCurrGuiding());
    Settle();
    EXPECT_THAT(Texts(), testing::HasSubstr("Logged in elsewhere"));
}

TEST_F(Hooks, TheGuidesFigureSpeaksWhenATouchMissesAScriptsStep) {
    StartToCity();
    // The chunk returns a function because the form's root is a C++ object, which can be passed as
    // an argument but not written into the script.
    const Value draw = Lua(R"(function DataManager.role:GetGuideWordRandom() spoke = true end
        return function(root)
            GuideUtil.draw(root, root, {{"", 0, 1, 100, 300, 50, 50, "Here", 200, 300, 1, 300, 300}}, true, nil, true)
        end)");
    lua::AsFunction(draw)->Call({MainUI::selfVxUI()->root});
    EXPECT_EQ(Lua("return DataManager.role.ShowGuideFigure"), Value(true));
    TapAt({900, 400});
    EXPECT_EQ(Lua("return spoke"), Value(true));
    ui::UETutoialSystem::GetInstance().EndTutoial();
    EXPECT_EQ(Lua("return DataManager.role.ShowGuideFigure"), Value(false));
}

TEST_F(Hooks, OnlyAnUnwornPieceForAnEmptySlotCanBeEquipped) {
    StartToCity();
    const Ref<data::HeroData> hero = CurrentRole().heroList.at(0);
    const auto sword = MakeRef<data::EquipsItemData>();
    sword->equipView = MakeRef<data::EquipView>();
    sword->equipView->type = protocol::EquipType::EquipTypeWeapon;
    // Empties the hero's slots and leaves one sword in the bag, so that the answers depend on that
    // piece alone.
    hero->equips = {};
    data::CurrentEquips().items = {sword};
    EXPECT_TRUE(GuideUtil::HasEquip(hero));
    EXPECT_FALSE(GuideUtil::HasEquip(hero, protocol::EquipType::EquipTypeHorse));

    // A piece with a heroID counts as worn when a hero is given. With no hero, the sword still
    // counts until it lies in a hero's slot.
    sword->heroID = 7;
    EXPECT_FALSE(GuideUtil::HasEquip(hero));
    EXPECT_TRUE(GuideUtil::HasEquip({}));
    hero->equips[0] = sword;
    EXPECT_FALSE(GuideUtil::HasEquip({}));
}

TEST_F(Hooks, AForcedHintIsLearntOnceItsControlIsTouched) {
    StartToCity();
    Lua("GuideUtil.completeGuide = GuideUtil.CompleteGuide4Obj");
    const auto hint = MakeRef<battle::GuideReleaseSkill>(77, 500.0f, 300.0f, true, false, "Strike");
    hint->Show();
    // Both touches are 44 away from x = 500, one on each side, and only the left one hits. The
    // control is therefore not centred on the point that the hint was given.
    hint->HitTest({544, 300});
    EXPECT_TRUE(GuideUtil::NeedGuide(77));
    hint->HitTest({456, 300});
    Settle();
    EXPECT_FALSE(GuideUtil::NeedGuide(77));
}

}  // namespace
}  // namespace tarvex::test
