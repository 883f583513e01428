/*
 * Plays through the city as a client connected to a test server: its HUD, buildings, keys and
 * windows, loading, and the naming of a new lord. Tests act by taps, keys, Lua chunks or direct
 * changes to the role's data, let frames pass, and then read labels, screens and the log. Several
 * replace Lua handlers with ones that note their call in a global variable, so a choice can be
 * checked without opening a screen. The last group puts a relay between client and server to delay
 * or lose answers.
 */
#include "app/util/scene_roots.h"
#include "city_fixture.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/features/profile/player_name_ui.h"
#include "game/features/profile/player_rename_ui.h"
#include "game/navigation/guide_util.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/shell/city/building_menu.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/hud/main_ui.h"
#include "game/shell/hud/mask_camera.h"
#include "game/toolkit/forms/form.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/lists/master_skill_lists.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "support/client/shown_texts.h"
#include "support/engine/engine_test.h"
#include "support/server/relay.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::test {
namespace {

using namespace game;
using data::CurrentRole;
using engine::Key;

TEST_F(City, TheHudFollowsThePlayersData) {
    EXPECT_EQ(TextOf("lbl_name") + " " + TextOf("lbl_jinbi") + " " + TextOf("lbl_yuanbao"), "Liu Bei 25,000 300");
    Push("gold", 25030);
    // The label counts up towards the new amount while the effect shows the whole difference:
    // after four frames 25,000 has become 25,005, and 25,030 is still to come.
    RunFrames(4);
    EXPECT_EQ(TextOf("lbl_jinbi") + " " + TextOf("lbl_jinbi_effect"), "25,005 +30");
    // Back to the very amount that shows, in the middle of the count.
    Push("gold", 25005);
    // The count must not run on to 25,030, and the label of the difference has to vanish although
    // the shown amount no longer changes.
    RunFrames(25);
    EXPECT_EQ(TextOf("lbl_jinbi"), "25,005");
    EXPECT_FALSE(Find("lbl_jinbi_effect"));

    // The texts list the images found, in the order of the loop below, with a blank after each
    // name. Level 12 takes two images for its digits, while level 7 takes a single one of another
    // name.
    const struct {
        int vip;
        bool firstCharge;
        const char* shown;
    } badges[] = {
        {0, false, "img_shouchong "}, {12, false, "img_vip001 img_vip002 "}, {7, true, "img_shouchong img_vips001 "}};
    for (const auto& badge : badges) {
        CurrentRole().roleView->vip = badge.vip;
        CurrentRole().roleView->hasFirstCharge = badge.firstCharge;
        CurrentRole().OnRoleFirstCharge();
        std::string shown;
        for (const std::string name : {"img_shouchong", "img_vip001", "img_vip002", "img_vips001", "img_vips002"})
            shown += Find(name) ? name + " " : "";
        EXPECT_EQ(shown, badge.shown);
    }

    AllowError("name:../head/frame_jade");
    // The text joins a portrait and a frame with "~". A frame written as a path must give no frame
    // at all, and its load error is the one allowed above.
    for (const auto& [head, framed] : {std::pair("male001~frame_jade", true), {"male001~../head/frame_jade", false}}) {
        CurrentRole().roleView->headImg = head;
        CurrentRole().OnNameChange();
        EXPECT_EQ(Find("img_touxiangkuang") != nullptr, framed) << head;
    }

    CurrentRole().roleView->remainSalaryTimes = 0;
    Lua("MainUI.selfVxUI:UpdateSalaryState()");
    EXPECT_FALSE(Find("img_lingqufenglu3"));
    auto& player = data::GameDataManager::Instance();
    // Only the server's clock moves on by a day. No script is called this time, so the HUD has to
    // notice the change by itself within the frames that follow.
    player.SetServerTime(player.serverTime() + std::chrono::days(1));
    RunFrames(25);
    EXPECT_TRUE(Find("img_lingqufenglu3")) << "The next day brings the next salary";
}

TEST_F(City, TheActivitiesFoldAndUnfold) {
    const engine::Vec2 place = PixelOf(*Find("menu_notices"));
    for (int round = 0; round < 2; ++round) {
        Tap("btn_suo_new");
        WaitForElement("btn_shen_new");
        EXPECT_FALSE(Find("menu_notices"));
        Tap("btn_shen_new");
        WaitForElement("menu_notices");
        // The place noted before the first folding is compared in both rounds, so a small shift
        // that adds up would show.
        EXPECT_EQ(PixelOf(*Find("menu_notices")), place);
    }
}

TEST_F(City, TwoEntriesOfTheMenuCanShareAnIcon) {
    // The new entry borrows the icon of the bag but has the name market. Both must be found under
    // their own names and keep their own actions.
    Lua(R"(local entry = {icon = 'bag', name = 'market', caption = 'Market', action = function() opened = 'the market' end}
        require('script.State.StateMain.MenuButton')(entry, MainUI.selfVxUI.root, 400, 300, 1))");
    Tap("menu_market");
    EXPECT_EQ(Lua("return opened").As<std::string>(), "the market");
    Tap("menu_bag");
    WaitForScreen("StateBag");
}

TEST_F(City, ArrowKeysWalkTheRowsAndLockedBuildingsStayShut) {
    // The handlers only write down what was chosen, so Space opens no screen and the walk can go
    // on.
    Lua(R"(heard = ''
        function StateMain.OnBuildingMenuClick(building) heard = building.menuName end
        MainUI.selfVxUI.listener.selectTarget = function(_, index) heard = 'activity ' .. index end
        local menu = require('script.State.StateMain.MainMenuUI')
        menu.OnItemClick = function(_, index) heard = 'entry ' .. index end)");
    using enum Key;
    // The choice carries over from one row to the next, so a row's keys start where the row before
    // it ended. The first presses nothing and shows where the choice begins; moving or removing a
    // row changes those after it.
    const struct {
        std::vector<Key> keys;
        const char* heard;
    } walk[] = {{{}, "chuzheng"},
                {{Left, Left, Left}, "beifa"},
                {{Right}, "shikongzhanyi"},
                {{Right, Right, Right}, "qunxiongzhengba"},
                {{Up, Right}, "activity 1"},
                {{Up, Left, Left, Down, Down}, "jiuguan"},
                {{Left}, "gonghui"},
                {{Right, Right, Right, Right}, ""},  // Scenery.
                {{Down, Right, Right}, "entry 10"},
                {{Left, Left, Left, Left, Left, Left, Left, Up}, ""}};
    for (const auto& step : walk) {
        Lua("heard = ''");
        for (const Key key : step.keys) Screen().OnKeyUp(key);
        Screen().OnKeyUp(Space);
        EXPECT_EQ(Lua("return heard").ToString(), step.heard);
    }

    BuildingMenu& lair = *Screen().GetBuildingMenu("luanshimowang");
    // Level 4 is too low for this building, whatever its configuration says. At level 5 the
    // configuration decides, and only an open building has an empty tip, a visible title and a
    // working click.
    for (const auto& [level, isOpen, tip] :
         {std::tuple(4, true, "This opens at level 5."), {5, false, "This is not open yet."}, {5, true, ""}}) {
        CurrentRole().roleView->level = level;
        lair.config->isOpen = isOpen;
        // The menus are refreshed when a frame finds this flag, so a frame has to run before the
        // tip is read.
        CityCues::Instance().needRefreshModule = true;
        RunFrames();
        EXPECT_EQ(lair.getMenuTips().value_or(""), tip);
        // Dereferencing the text gives its first character, which is zero for an empty tip, so the
        // title is expected exactly when there is no tip.
        EXPECT_EQ(lair.title_n->ActiveSelf(), !*tip);
        Lua("heard = ''");
        lair.OnTouchClick();
        EXPECT_EQ(Lua("return heard").ToString(), *tip ? "" : "luanshimowang");
    }
}

TEST_F(City, ScriptsCallTheirOwnTableThroughTheScreenWithAnyArguments) {
    // The script's OnEnter gets the screen and calls back into its own table: add receives 2 and 3
    // and yields 5. The call of a function that does not exist must pass without an error.
    Lua("function StateMain.OnEnter(screen) sum = screen:CallLua('add', 2, 3) screen:CallLua('absent') end "
        "function StateMain.add(a, b) return a + b end");
    Screen().OnEnter();
    EXPECT_EQ(Lua("return sum").ToString(), "5");
}

TEST_F(City, ABuildingThatAScriptMisspellsIsNamed) {
    AllowError("no building jiuguann");
    Lua("Util.showGuide('jiuguann')");
    // The 1 before the colon is the line in the Lua chunk, so the message leads the script's
    // author to the mistake.
    EXPECT_THAT(log.Errors(), testing::Contains(testing::HasSubstr("1: The city has no building jiuguann")));
}

TEST_F(City, ABuildingThatIsPointedAtKeepsItsRedTitleWhenTheLordRises) {
    Lua("Util.showGuide('jiuguan')");
    const BuildingMenu& tavern = Require(Screen().GetBuildingMenu("jiuguan"));
    // Pointing at the tavern hides its plain title. Without that state the refresh below would
    // prove nothing.
    ASSERT_FALSE(tavern.title_n->ActiveSelf());
    Screen().refreshModuleConfig();
    EXPECT_FALSE(tavern.title_n->ActiveSelf()) << "It would lie over the red one";
}

TEST_F(City, AnUnknownMonsterOfAStageIsNamedInTheLogToo) {
    AllowError("The monster is not exists");
    data::FindSceneMonster(2999);
    EXPECT_THAT(log.Errors(), testing::Contains(testing::HasSubstr("The monster is not exists.id:2999")));
}

TEST_F(City, ABuildingOpensDownToTheTitleInFrontOfIt) {
    const engine::Entity& title = Require(engine::Entity::Find("citynew_jiuguan/jiuguan"));
    // The point lies only 3 units beside the tavern's title and 1 above it, but belongs to the
    // arena's door. A tap there must not be caught by the tavern.
    const engine::Vec3 arenaDoor = title.Position() + engine::Vec3(3, 1, 0);
    TapAt(Require(engine::Camera::Main()).WorldToScreen(arenaDoor));
    WaitForScreen("StateArena");
}

TEST_F(City, EscapeLeavesTheTavernAndThenAsksBeforeQuitting) {
    TapAt(PixelOfBuilding("jiuguan"));
    WaitForScreen("StateTavern");
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
    // Escape asks, takes the question back and asks again, so the loop ends with the question open
    // for the button below.
    for (const bool asks : {true, false, true}) {
        PressKey(Key::Escape);
        Settle();
        EXPECT_EQ(Find("btn_queding") != nullptr, asks);
    }
    EXPECT_FALSE(client->Loop().WantsToQuit());
    Tap("btn_queding");
    EXPECT_TRUE(client->Loop().WantsToQuit());
}

TEST_F(City, PinchingItOpensNoBuildingUnderAFingerThatRests) {
    // One finger stays on the tavern while the other moves from x 700 to x 900. Lifting the first
    // must not count as a tap on the building.
    Pinch(PixelOfBuilding("jiuguan"), {700, 200}, {900, 200});
    EXPECT_EQ(ScreenViewMgr::Instance().currentState(), "StateMainMenu");
}

TEST_F(City, EscapeBelongsToTheWindowsThatAScriptOpensOverIt) {
    Lua("HeroInfoUI(GameDataManager.Instance.roleData.heroList[0], 1):Show()");
    Settle();
    Tap("btn_jinjiezi");
    Settle();
    // The window on top is closed first and the full-screen page beneath it second. Holding on to
    // the form allows asking whether it is open after it has closed.
    for (const bool isPage : {false, true}) {
        const auto top = ui::KeyWindows::Newest<ui::Form>();
        ASSERT_TRUE(top && top->IsFullScreen() == isPage);
        PressKey(Key::Escape);
        Settle();
        EXPECT_FALSE(top->IsOpen() || Find("btn_queding"));
    }
}

TEST_F(City, AnyControlCanShrinkUnderTheFinger) {
    const auto button = Cast<ui::UICompment>(Lua(R"(
        button = MainUI.selfVxUI.root:GetUI("menu_leave")
        MainUI.TouchScale(button, 0.9, nil)
        return button)")
                                                 .As<Ref<ui::DisplayNode>>());
    // A node scales from its left edge, so it must also move to shrink about its middle. At 0.9, a
    // button 100 wide has to shift by 5, because 5 + 90 / 2 is again 50.
    const auto middle = [&] { return button->X() + button->Width() * button->ScaleX() / 2; };
    const float x = middle();
    button->OnTouchBegin(button);
    EXPECT_EQ(button->ScaleY(), 0.9f);
    EXPECT_FLOAT_EQ(middle(), x);
    button->OnTouchOut(button);
    EXPECT_EQ(button->ScaleY(), 1);
    EXPECT_FLOAT_EQ(middle(), x);
}

TEST_F(City, TheFirstHintThatAppliesIsDrawn) {
    // These replacements record the hint instead of drawing it, in a form that tells the plain,
    // the forced and the folded one apart.
    Lua(R"(function GuideUtil.main_menu_chose_one(x, y) hint = x .. ',' .. y end
        function GuideUtil.main_menu_chose_one_force(x, y) hint = 'forced ' .. x end
        function GuideUtil.open_main_menu() hint = 'folded' end)");
    // Each case makes its steps due together, and the hint shows which one wins: HERO_UP alone
    // gives 535,635, but with ACTIVE beside it the hint is at 1253,63. An empty hint means that
    // nothing is drawn.
    const struct {
        const char* due;
        const char* hint;
    } cases[] = {{"'HERO_UP'", "535,635"},      {"'HERO_UP', 'ACTIVE'", "1253,63"},
                 {"'HERO_UP', 'FRIEND'", ""},   {"'ACTIVE', 'HERO_SKILL'", "forced 435"},
                 {"'ACTIVE', 'PVE_4'", ""},     {"'HERO_UP_SUPPORT'", ""},
                 {"'PRICTICE_OPEN'", "435,635"}};
    for (const auto& c : cases) {
        // This is an unfinished Lua loop. The first use adds 99 to make the steps due, the second
        // adds NO_STEP to clear them, so that no case leaves a step behind for the next.
        const std::string eachStep =
            std::string("for _, step in ipairs{") + c.due + "} do GuideConstants['GUIDE_INDEX_' .. step] = ";
        Lua("hint = '' " + eachStep + "99 end");
        MainUI::selfVxUI()->Show();
        EXPECT_EQ(Lua(eachStep + "GuideConstants.NO_STEP end return hint").ToString(), c.hint) << c.due;
    }

    // PRICTICE_OPEN gave a hint above. With every hero set back to the default state, the same
    // step must give none.
    for (const auto& hero : CurrentRole().heroList) hero->heroView->state = protocol::HeroState::Default;
    Lua("hint, GuideConstants.GUIDE_INDEX_PRICTICE_OPEN = '', 99");
    MainUI::selfVxUI()->Show();
    EXPECT_EQ(Lua("return hint").ToString(), "") << "only heroes of the army practise";
}

TEST_F(City, RenamingCostsWhatTheServerSays) {
    const auto form = MakeRef<game::PlayerRenameUI>();
    form->Show();
    WaitFor("the price", [&] { return TextOf("lbl_yuanbao1") == "50"; });
    EXPECT_EQ(NameInput()->Text(), "Liu Bei");
    // These keys move the choice to the control that proposes a name and press it.
    for (const Key key : {Key::Right, Key::Right, Key::Up, Key::Space}) form->OnKeyUp(key);
    WaitFor("a proposal", [&] { return NameInput()->Text() == "Zhongmou"; });
    Tap("btn_namedi");
    // Three backspaces turn "Zhongmou" into "Zhong", and the typed letters make it "Zhongda".
    Type("\b\b\bda");
    // The player's data are replaced while the form is open. The typed name has to survive that,
    // and the price of 50 is then taken from the 300.
    Reconnect();
    Tap("btn_queding");
    WaitFor("the charge", [&] { return TextOf("lbl_yuanbao") == "250"; });
    EXPECT_EQ(TextOf("lbl_name"), "Zhongda");
}

TEST_F(City, ARefusedNameCostsNothingAndAnAcceptedOneOutlastsTheLogin) {
    AllowError("NoteException");
    MakeRef<game::PlayerRenameUI>()->Show();
    // The refused name leaves both the old name and the 300 ingots. The accepted one costs 50,
    // which leaves 250.
    for (const auto& [name, shown] : {std::pair("Cao Cao", "Liu Bei 300"), {"Xuande", "Xuande 250"}}) {
        WaitForElement("ipt_srname");
        NameInput()->SetText(name);
        Tap("btn_queding");
        WaitForScreen("StateMainMenu");
        EXPECT_EQ(TextOf("lbl_name") + " " + std::to_string(CurrentRole().roleView->yuanbao), shown);
    }
    LogOut();
    EXPECT_FALSE(ui::TarvexUIEditor::Instance().onCleanRes) << "Only the city spares the heroes' icons";
    // Entering again loads the role from the server, so the name and purse seen now were really
    // stored there.
    EnterCity();
    EXPECT_EQ(TextOf("lbl_name") + " " + TextOf("lbl_yuanbao"), "Xuande 250");
}

TEST_F(City, VitalityIsBoughtUntilTheDaysPurchasesAreUsedUp) {
    Tap("btn_tianjiatili");
    WaitForElement("btn_quxiao");
    Settle();
    Shot("vitality");
    PressKey(Key::Escape);
    Settle();
    EXPECT_FALSE(Find("btn_queding")) << "Escape declines, and does not go on to the question of quitting";

    // It replaces the store of items, which the label must go on following.
    Reconnect();

    // The price rises by 20 with each purchase: 300 falls by 20, 40 and 60 to 280, 240 and 180.
    // From one purse to the next the vitality grows by 60.
    for (const std::string purse : {"130 280", "190 240", "250 180"}) {
        Tap("btn_tianjiatili");
        Tap("btn_queding");
        WaitFor(purse, [&] { return TextOf("lbl_tili") + " " + TextOf("lbl_yuanbao") == purse; });
    }

    Tap("btn_tianjiatili");
    WaitForElement("btn_quxiao");
    Settle();
    Shot("sold-out");
    // With the day's purchases used up, the same button leads to the VIP screen instead of buying.
    Tap("btn_queding");
    WaitForScreen("StateVIP");
}

TEST_F(City, TheMaskStaysUntilEveryRequestIsTakenBack) {
    // A small prefab with nothing but the component stands in for the mask.
    engine::Resources::Instance().Provide("Wgt/MaskCamera",
                                          [] { return PrefabOf(R"({"components": [{"type": "MaskCamera"}]})"); });
    const engine::Entity& mask = Require(MaskCamera::Show()).GetEntity();
    // Each request adds one and each withdrawal takes one away. The mask hides only at the fourth
    // step, when the sum is back at zero, and must be able to return after that.
    for (const auto& [change, shown] : {std::pair(1, true), {1, true}, {-1, true}, {-1, false}, {1, true}}) {
        MaskCamera::Show()->Fresh(change);
        EXPECT_EQ(mask.IsActive(), shown) << MaskCamera::showCount();
    }
}

TEST_F(City, TheSkillPickerAndTheFormationPageWork) {
    ui::MasterSkillAdapter adapter;
    const auto skill = MakeRef<data::MasterSkillConfig>();
    const auto item = adapter.CreateItem();
    skill->Icon = "drums";
    // One item is filled twice, first with a skill that is open and then with one whose stars are
    // out of reach. It must follow the new data each time.
    for (const int stars : {0, 1000}) {
        skill->Star = stars;
        adapter.ParseData(item, skill, 0);
        EXPECT_EQ(item->Disable(), stars > 0);
    }
    item->Dispose();

    Tap("btn_touxiang");
    WaitForElement("btn_guanbi2");
    ScreenViewMgr::Instance().NavTo("StateFormation");
    WaitForScreen("StateFormation");
    EXPECT_FALSE(Find("btn_guanbi2")) << "the lord's profile closes with the HUD";
    Tap("btn_guanbi");
    WaitForScreen("StateMainMenu");
    EXPECT_EQ(TextOf("lbl_name"), "Liu Bei");
    // Coming back must not load a second city beside the first.
    EXPECT_EQ(app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).ChildCount(), 1);
}

TEST_F(City, ACityThatCannotBeLoadedLeadsBackToTheLogin) {
    AllowError("parent is null");
    // The city has to be left first, so that the next Replace() loads it anew.
    ScreenViewMgr::Instance().Replace("StateEmpty");
    WaitForScreen("StateEmpty");
    ScreenViewMgr::Instance().Replace("StateMainMenu");
    WaitFor("the loading", [] { return engine::Entity::Find(StateMainMenu::kCityRoot) != nullptr; });
    // The root is destroyed as soon as it appears, in the middle of the loading, which then has
    // nothing to attach the city to.
    app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).DestroyNow();
    WaitForScreen("StateLogin");
    EXPECT_FALSE(Find("lbl_tishi"));
}

TEST_F(City, AScreenThatOpensWhileTheCityLoadsEndsTheLoading) {
    ScreenViewMgr::Instance().Replace("StateEmpty");
    WaitForScreen("StateEmpty");
    ScreenViewMgr::Instance().Replace("StateMainMenu");
    WaitForElement("lbl_tishi");
    RunFrames();
    EXPECT_EQ(engine::Screen::Capture().At(200, 500), 0x000000FFu) << "It shows for a moment between two dark fades";
    // Once the root is active the loading is well under way, and the tavern is pushed on top
    // before the city has been entered.
    WaitFor("the loading", [] { return app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).ActiveSelf(); });
    ScreenViewMgr::Instance().Push("StateTavern");
    WaitForScreen("StateTavern");
    Settle();
    EXPECT_FALSE(Find("lbl_tishi"));
    // The city must stay hidden behind the tavern, however far its loading has come.
    EXPECT_FALSE(app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).ActiveSelf());
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
    EXPECT_FALSE(Find("lbl_tishi"));
    // The building menus must be there although the loading was interrupted, and the city must
    // exist just once.
    EXPECT_TRUE(Screen().GetBuildingMenu("jiuguan"));
    EXPECT_EQ(app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).ChildCount(), 1);
}

TEST_F(City, TheMenuLogsOut) {
    Tap("menu_leave");
    Tap("btn_queding");
    WaitForScreen("StateLogin");
    EXPECT_FALSE(MainUI::selfVxUI());
}

// A player whose role has no name yet, so the naming form is open when the city appears. The tests
// check that client and server agree on one name even when an answer is late or lost.
class NewLord : public City {
protected:
    NewLord() : City(/*newRole=*/true) {}

    /// From now on, whatever goes to the server and back passes the relay.
    void ConnectThroughRelay() {
        // Cutting the connection logs these errors, so they are allowed before the relay is put in
        // between.
        for (const char* error : {"IceException", "ConnectionLostException", "the connection to the router was lost"})
            AllowError(error);
        ReconnectThrough(relay);
    }
    /// The server accepts the name, but nobody hears of it.
    void LoseTheAnswerTo(const std::string& name) {
        NameInput()->SetText(name);
        // The relay must be silent before the name is sent. Waiting until it has swallowed an
        // answer proves that the server has dealt with the request; only then may answers pass
        // again.
        relay.FallSilent();
        Tap("btn_queding");
        WaitFor("the loss", [&] { return relay.HasSwallowedAnAnswer(); });
        relay.SpeakAgain();
    }
    void ExpectToGoOnAs(const std::string& name) {
        // The form closes once the client knows the name. After that the guide must have left its
        // naming step, and the player must not be told that he already has a name.
        WaitFor("the form to close", [&] { return !Find("ipt_srname"); });
        Settle();
        EXPECT_EQ(TextOf("lbl_name"), name);
        EXPECT_FALSE(GuideUtil::need_guide("GUIDE_INDEX_GOTHERO"));
        EXPECT_THAT(Texts(), testing::Not(testing::HasSubstr("You have a name already.")));
    }

    // The port is read while the test object is being built, before SetUp(), so the server has to
    // exist by then. The relay is destroyed before the members of the base classes.
    Relay relay{server.RouterPort()};
};

TEST_F(NewLord, IsAskedUntilTheServerAcceptsAName) {
    WaitFor("a proposal", [&] { return NameInput()->Text() == "Xuande"; });
    AllowError("NoteException");
    // A name of blanks and one that the server refuses both leave the guide at the naming step.
    for (const char* refused : {"  ", "Cao Cao"}) {
        NameInput()->SetText(refused);
        Tap("btn_queding");
        WaitForScreen("StateMainMenu");
        EXPECT_TRUE(GuideUtil::need_guide("GUIDE_INDEX_GOTHERO")) << refused;
    }
    Tap("btn_nv");
    NameInput()->SetText(" Cai Yan ");
    // On this page Escape sends the name as the button would. The blanks around it are dropped, so
    // " Cai Yan " becomes "Cai Yan".
    PressKey(Key::Escape);
    WaitFor("the name", [] { return CurrentRole().roleView->name == "Cai Yan"; });
    EXPECT_FALSE(Find("ipt_srname")) << "The page covers the screen, and must not shrink";
    EXPECT_EQ(TextOf("lbl_name"), "Cai Yan");
    EXPECT_EQ(CurrentRole().roleView->headImg, "female001");
    EXPECT_FALSE(GuideUtil::need_guide("GUIDE_INDEX_GOTHERO"));
}

TEST_F(NewLord, IsShownTheWayToTheTavernUntilHeHasGoneThere) {
    const engine::Entity& marker = Require(engine::Entity::Find("selectShow"));
    // The marker stands above a building when its x equals that of the building's title. An empty
    // text means that it is at none of the three.
    const auto marked = [&] {
        for (const char* name : {"jiuguan", "tiejiangpu", "chuzheng"}) {
            const BuildingMenu& building = Require(Screen().GetBuildingMenu(name));
            if (marker.Position().x == building.title_n->Position().x) return name;
        }
        return "";
    };
    NameInput()->SetText("Cai Yan");
    Tap("btn_queding");
    WaitFor("the name", [] { return CurrentRole().roleView->name == "Cai Yan"; });
    Settle();
    EXPECT_STREQ(marked(), "jiuguan");
    Shot("way-to-the-tavern");
    TapAt(PixelOfBuilding("jiuguan"));
    WaitForScreen("StateTavern");
    Settle();
    Tap("btn_salary");
    WaitFor("word of the salary", [] { return Contains(Texts(), "Ingots +"); });
    Shot("salary");
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
    Settle();
    // After the visit the marker no longer points to the tavern but returns to the building that
    // the arrow keys start from.
    EXPECT_STREQ(marked(), "chuzheng") << "which the keys have chosen";
    Shot("way-shown");
}

TEST_F(NewLord, SendsANameOnceHoweverOftenTheBackKeyIsPressed) {
    ConnectThroughRelay();
    NameInput()->SetText("Cai Yan");
    // With the relay stalled, the first request stays open while the key is pressed twice more.
    // Calls in progress are children of the session's entity, so they can be counted there.
    relay.SetStalled(true);
    for (int press = 0; press < 3; ++press) PressKey(Key::Escape);
    const auto isNaming = [](const auto& call) { return call->Name() == "setSexAndName"; };
    EXPECT_EQ(std::ranges::count_if(rpc::GameSession::Instance().GetEntity().Children(), isNaming), 1);
    relay.SetStalled(false);
    ExpectToGoOnAs("Cai Yan");
}

TEST_F(NewLord, GoesOnAfterANameWhoseAnswerWasLost) {
    ConnectThroughRelay();
    LoseTheAnswerTo("Cai Yan");
    // Cutting the line makes the client connect again, and the reloaded role tells it the name
    // whose answer it missed.
    relay.Cut();
    ExpectToGoOnAs("Cai Yan");
}

TEST_F(NewLord, GoesOnAfterALostAnswerEvenIfHeHasChosenAnotherNameMeanwhile) {
    ConnectThroughRelay();
    LoseTheAnswerTo("Cai Yan");
    // The client cannot reconnect while the relay points here, so it stays ignorant of its name
    // until another one has been chosen.
    relay.SetTarget(1);  // Nothing listens there.
    relay.Cut();
    Tap("btn_quxiao");
    Settle();
    relay.SetTarget(server.RouterPort());
    NameInput()->SetText("Wenji");
    Tap("btn_queding");
    // The server has already given the first name, so "Wenji" must be dropped without an error
    // being shown.
    ExpectToGoOnAs("Cai Yan");
}

TEST_F(NewLord, MayKeepAProvisionalNameButNotItsSex) {
    // The role is given a provisional name and the sex 1, so that a change made by the form can be
    // seen.
    CurrentRole().roleView->name = "Guest 77";
    CurrentRole().roleView->sex = 1;
    AllowError("NoteException");
    Tap("btn_nv");
    NameInput()->SetText("Cao Cao");
    Tap("btn_queding");
    // After the refusal the field returns to the provisional name. Sending that one is accepted
    // and still applies the sex chosen before.
    WaitFor("the refusal", [] { return NameInput()->Text() == "Guest 77"; });
    Tap("btn_queding");
    WaitFor("the form to close", [] { return !Find("ipt_srname"); });
    EXPECT_EQ(CurrentRole().roleView->sex, 0);
    EXPECT_EQ(CurrentRole().roleView->headImg, "female001");
}

TEST_F(NewLord, IsOfferedANameWhoseAnswerWasLostOnceTheServerRefusesAnother) {
    ConnectThroughRelay();
    Tap("btn_nv");
    LoseTheAnswerTo("Cai Yan");
    // Logging out drops what the client knew of the attempt, so the new form proposes a name of
    // its own.
    LogOut();
    EnterCity();
    AllowError("NoteException");
    WaitFor("a proposal", [] { return !NameInput()->Text().empty(); });
    EXPECT_NE(NameInput()->Text(), "Cai Yan");
    // The server refuses this proposal because the lord has a name already. The form then offers
    // that name, and sending it again closes the form.
    Tap("btn_queding");
    WaitFor("his name", [] { return NameInput()->Text() == "Cai Yan"; });
    Tap("btn_queding");
    WaitFor("the form to close", [] { return !Find("ipt_srname"); });
    EXPECT_EQ(TextOf("lbl_name"), "Cai Yan");
    // The sex was chosen before the logout and not again afterwards, so this value comes from the
    // request whose answer was lost.
    EXPECT_EQ(CurrentRole().roleView->sex, 0);
}

}  // namespace
}  // namespace tarvex::test
