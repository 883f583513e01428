/*
 * Plays the profile window and its neighbours (portrait and frame pickers, salary form, settings,
 * notice board, friend search) in a running client against a local server, and follows what
 * midnight changes on several screens. Tests enter the city with EnterGame, act through Taps and
 * Keys, and read the result from visible controls or from the player's record. A day passes either
 * through BeginDay, which moves the server and the client, or through the client's clock alone.
 * Several tests log in again at the end to compare the client's record with what the server kept.
 */
#include "app/lua/tarvex_lua_engine.h"
#include "core/text/format.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/setting_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"
#include "game/features/profile/buddy_ui.h"
#include "game/features/profile/level_cap.h"
#include "game/features/profile/player_salary_ui.h"
#include "game/features/profile/player_ui.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/rival_sessions.h"
#include "game/toolkit/controls/chat_rich_text_label.h"
#include "platform/device/notifications.h"
#include "platform/engine/engine.h"
#include "support/client/client_test.h"
#include "support/client/shown_texts.h"
#include "support/setup/probe_call.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::test {
namespace {

using engine::Key;
using testing::HasSubstr;

class Profile : public ClientTest {
protected:
    static Value Lua(const std::string& code) { return app::TarvexLuaEngine::Lua()->DoString(code, "test"); }
    static protocol::RoleView& Role() { return *data::CurrentRole().roleView; }

    void EnterGame() {
        Start();
        SetDrawing(false);
        ReachLogin();
        EnterCity();
    }
    // Works in the city alone: it waits for StateMainMenu, so a step that leads to another screen
    // needs Tap and its own WaitForScreen.
    void Rest() {
        Settle();
        WaitForScreen("StateMainMenu");
        Settle();
    }
    /// For the server and the client.
    void BeginDay() {
        ProbeCall("beginDay").Send();
        auto& player = data::GameDataManager::Instance();
        // The client's clock is moved by a whole day, so it crosses midnight whatever the hour at
        // which the test runs.
        player.SetServerTime(player.serverTime() + std::chrono::days(1));
        Settle();
    }
    void Taps(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            Tap(name);
            Rest();
        }
    }
    void Keys(std::initializer_list<Key> keys) {
        // The keys go straight to the current view with no frame between them, and the client
        // settles once after the last. A view must therefore cope with several keys in one frame.
        for (const Key key : keys) game::ScreenViewMgr::Instance().currentView()->OnKeyUp(key);
        Rest();
    }
};

TEST_F(Profile, ChangesLookNameLevelAndPurseForGood) {
    EnterGame();
    SetLevel(40);
    // Exactly the experience that the next level needs, so that the level can be raised by hand
    // further down.
    Grant("exp", data::CurrentRole().GetLevelupNeedExp());
    PlayIntoTheCity();
    const int64_t ingots = Role().yuanbao;

    // Compares the image itself, because the HUD must change and not just the record.
    const auto headOnHud = [] { return Find("img_touxiang")->Layout()->SourceImage(); };
    const auto oldHead = headOnHud();

    // A tap on the parchment, as beside a button, closes neither the profile nor the picker.
    Taps({"btn_touxiang", "lbl_dengji2", "btn_xiugaitouxiang", "lbl_zi"});
    EXPECT_FALSE(Find("btn_gaiming")) << "the profile makes way";
    Keys({Key::Down, Key::Down, Key::Space});
    // The part before the tilde is the portrait and the part after it the frame, which is still
    // empty here. With a frame the same field reads "male002~frame_bronze".
    EXPECT_EQ(Role().headImg, "male002~");
    EXPECT_NE(headOnHud(), oldHead);

    Taps({"btn_xiugaibiankuang"});
    Keys({Key::Down, Key::Space});
    EXPECT_TRUE(Find("btn_noshiyong")) << "a frame that is not owned cannot be chosen";
    Taps({"btn_shiyong"});
    EXPECT_TRUE(Find("img_touxiangkuang")) << "the HUD has the frame";
    Taps({"btn_xiugaibiankuang", "btn_shiyong"});
    EXPECT_EQ(Role().headImg, "male002~") << "choosing it again takes it off";
    // The frame is put on once more after the test of taking it off, so that the login at the end
    // has one to find.
    Taps({"btn_xiugaibiankuang", "btn_shiyong", "btn_gaiming", "btn_suiji", "btn_queding"});
    const std::string name = Role().name;
    EXPECT_EQ(TextOf("lbl_wanjiaming"), name);
    EXPECT_EQ(TextOf("lbl_name"), name);

    Taps({"btn_lingqufenglu2"});
    EXPECT_FALSE(Find("btn_gaiming"));
    // The second tap on the salary button comes after the payment, when the count is already 0 and
    // must stay there.
    Taps({"btn_queding", "btn_lingqufenglu2"});
    EXPECT_EQ(Role().remainSalaryTimes, 0);
    EXPECT_TRUE(Find("img_levelup_tx"));
    Taps({"btn_shoudongshengji"});
    EXPECT_EQ(TextOf("lbl_dengji2"), "41");
    EXPECT_EQ(TextOf("lbl_dengji"), "41");
    // The label may trail the record, so it is waited for. Of 1200 ingots, 50 are spent on the way
    // and the salary adds 20, which leaves 1170, shown as "1,170".
    WaitFor("the HUD's purse", [&] { return TextOf("lbl_yuanbao") == FormatText("{0:#,0}", ingots - 50 + 20); });

    // Going back to the login and in again replaces the client's record, so the comparison below
    // tests what the server has stored.
    Lua("ScreenViewMgr.Instance:Replace('StateLogin', {true})");
    PlayIntoTheCity();
    EXPECT_EQ(std::tuple(Role().name, Role().headImg, Role().level, Role().yuanbao, Role().remainSalaryTimes),
              std::tuple(name, "male002~frame_bronze", 41, ingots - 50 + 20, 0));
}

TEST_F(Profile, ANewLevelIsAnnouncedAlsoWhenItsPushWasLostWithTheConnection) {
    EnterGame();
    Role().level = 9;  // As it was known before.
    // The server has the player at level 10 while the client believes 9. No push tells of the
    // difference, so the client has to find it by comparing the records after it reconnects.
    rpc::GameSession::Instance().reconnector.reconnect();
    WaitForElement("btn_queding");
    EXPECT_THAT(Texts(), HasSubstr("You have risen from level 9 to\nLevel 10"));
}

TEST_F(Profile, KeepsItsSwitchesOffAfterARestart) {
    // The schedule is read while the engine is paused, as when the player leaves the game. The
    // pause has to end before Rest, which needs running frames.
    const auto remindsOfMeals = [&] {
        engine::Engine::Current().SetPaused(true);
        const bool reminds = std::ranges::count(device::Notifications::Scheduled(), "The camp is eating",
                                                &device::ScheduledNotification::title) > 0;
        engine::Engine::Current().SetPaused(false);
        Rest();
        return reminds;
    };
    EnterGame();
    EXPECT_TRUE(remindsOfMeals());
    Taps({"btn_touxiang", "btn_xitongshezhi", "tbn_anniu2"});
    // Space turns off one switch, Down moves to the next and Space turns that off as well. The two
    // Escapes close the settings and the profile.
    Keys({Key::Space, Key::Down, Key::Space, Key::Escape, Key::Escape});
    // The same client logs in again here, whereas EnterGame below starts it anew, so the switches
    // must survive both.
    LogOut();
    EnterCity();
    EXPECT_FALSE(remindsOfMeals());

    EnterGame();
    EXPECT_FALSE(data::SettingData::Instance().BackgroundSound());
    EXPECT_FALSE(data::SettingData::Instance().GameSound());
    EXPECT_FALSE(remindsOfMeals());
}

TEST_F(Profile, BoardMarksWhatIsReadFollowsLinksAndOpensOverNoOtherScreen) {
    EnterGame();
    Taps({"btn_touxiang"});
    Keys({Key::Down, Key::Down, Key::Down, Key::Left, Key::Space});
    EXPECT_EQ(TextOf("lbl_biaoti"), "The Han needs you");
    // Braces in a notice are not placeholders to be filled: a lone brace and {0} must stay as they
    // are, while a doubled pair is shown as a single one.
    Role().activities[1]->content = "a { b {{c}} {0}";
    // Keys would wait for the answer. Calling the view directly leaves the request under way when
    // the connection is cut.
    game::ScreenViewMgr::Instance().currentView()->OnKeyUp(Key::Down);
    // The answer that it has been read is lost, which is nothing to tell the player.
    AllowError("IceException");
    rpc::GameSession::Instance().HangUp();
    Rest();
    EXPECT_THAT(Texts(), testing::Not(HasSubstr("The connection broke")));
    const auto text =
        As<ui::ChatRichTextLabel>(As<ui::UIScrollPan>(Find("scl_neironghuadong"))->GetmContainer()->GetChildAt(0));
    EXPECT_EQ(text->RichTextLayer()->GetText()->ToString(), "a { b {c} {0}");
    // One notice is still unread. The mark goes once the keys below have passed over the others.
    EXPECT_TRUE(Find("img_new"));
    Keys({Key::Down, Key::Down, Key::Up, Key::Up, Key::Up});
    EXPECT_FALSE(Find("img_new"));

    const auto pane = Find("scl_neironghuadong");
    // Counted from the pane's centre, this is 40 pixels in from the left edge and 12 short of the
    // end of its height. In a pane of 400 by 300 the offset is (-160, 138), where the link stands.
    TapAt(PixelOf(*pane) + engine::Vec2(40 - pane->Width() / 2, pane->Height() / 2 - 12));
    WaitForScreen("StateTavern");

    // The board is asked for and the screen left within one script, so whatever the board waits
    // for arrives when another screen is up.
    Lua("BroadcastUI():Show(); ScreenViewMgr.Instance:NavBack()");
    Rest();
    EXPECT_FALSE(Find("lbl_biaoti"));
}

TEST_F(Profile, ATapBesideTheSearchForFriendsClosesIt) {
    EnterGame();
    MakeRef<game::BuddyUI>()->Show();
    Rest();
    Taps({"btn_tianjia"});
    const engine::Vec2 button = PixelOf(*Find("btn_fanhui"));
    // Both taps are at the height of the button. The one 200 pixels to its right still falls on
    // the window, the one at x = 20 falls beside it.
    for (const auto& [x, staysOpen] : {std::pair(button.x + 200, true), {20, false}}) {
        TapAt({x, button.y});
        Rest();
        EXPECT_EQ(Find("btn_sousuoanniu") != nullptr, staysOpen) << x;
    }
    // The tap closes the search and leaves the friends' window below it open.
    EXPECT_TRUE(Find("btn_tianjia"));
}

TEST_F(Profile, ExplainsTheRankAsksBeforeQuittingAndSwitchesAccounts) {
    EnterGame();
    // The replacement records the rank it is asked about, which must be the one that the profile
    // displays.
    Lua("require('script.State.StateMonthBattle.MonthBattleMainUI').GetNameColor = function(rank) Colored = rank end");
    Taps({"btn_touxiang"});
    EXPECT_EQ(Lua("return Colored").ToString(), TextOf("lbl_guanjie2"));
    const auto rank = Find("cav_guanyinkuang");
    // The tip is an additional child of the same parent, so counting children finds it without
    // knowing its name.
    const int withoutTip = rank->Parent()->NumChildren();
    using Kind = engine::PointerEvent::Kind;
    for (const auto& [kind, tips] : {std::pair(Kind::Down, 1), {Kind::Up, 0}}) {
        // Press and release are posted separately, because the tip is up just while the finger is
        // down and a whole tap would show nothing.
        engine::Input::Post(engine::PointerEvent{kind, PixelOf(*rank)});
        RunFrames(2);
        EXPECT_EQ(rank->Parent()->NumChildren(), withoutTip + tips);
    }

    Taps({"btn_tuichuyouxi"});
    EXPECT_TRUE(ui::UETutoialSystem::GetInstance().HasAlertUI);
    Taps({"btn_quxiao"});
    EXPECT_FALSE(ui::UETutoialSystem::GetInstance().HasAlertUI);

    // Not Taps, which would wait for the city while this button leads to the login.
    Tap("btn_qiehuanzhanghao");
    WaitForScreen("StateLogin");
    PlayIntoTheCity();
}

TEST_F(Profile, HearsOfWhatTheSalaryFormCollects) {
    EnterGame();
    Lua("profile = PlayerUI(); profile:Show()");
    // The form is given the very profile that the scripts hold in a global, so it has that window
    // to tell when the salary is collected.
    MakeRef<game::PlayerSalaryUI>(*Lua("return profile").To<game::PlayerUI>())->Show();
    Rest();
    EXPECT_EQ(TextOf("lbl_huodeshuzi1"), "×20");
    Taps({"btn_quxiaoanniu"});
    EXPECT_FALSE(Find("btn_quxiaoanniu"));
    EXPECT_TRUE(Find("btn_lingqufenglu2")->Disable());

    auto& player = data::GameDataManager::Instance();
    // The server is not told of the new day, so the button must come back by the client's own
    // clock.
    player.SetServerTime(player.serverTime() + std::chrono::days(1));
    RunFrames(45);
    EXPECT_FALSE(Find("btn_lingqufenglu2")->Disable()) << "Midnight brings the next salary";
    PlayIntoTheCity();
}

TEST_F(Profile, MidnightRenewsWhatIsCountedByTheDay) {
    EnterGame();
    using Fort = rpc::FactionSession;
    // Starts and ends one challenge, or the count of tries would read 3/3 before midnight as well.
    Fort::StartChallenge([](const auto&) { Fort::EndChallenge({}, false, false, 0, [] {}, {}); }, {});
    Rest();
    const struct {
        const char *screen, *control;
        std::function<bool(ui::UICompment&)> isRenewed;
    } places[] = {
        {"StateGuildCopyInfo", "lbl_zi06",
         [](auto& label) { return Cast<ui::UILabel>(RefTo(&label))->Text() == "3/3"; }},
        {"StateTavern", "btn_salary", [](auto& button) { return !button.Disable(); }},
        {"StateMainMenu", "lbl_tili", [](auto& label) { return Cast<ui::UILabel>(RefTo(&label))->Text() == "70"; }},
    };
    for (const auto& [screen, control, isRenewed] : places) {
        SCOPED_TRACE(screen);
        // The screen stays open across midnight and has to renew itself in place, without being
        // entered again.
        game::ScreenViewMgr::Instance().NavTo(screen);
        WaitForElement(control);
        // The view compares the characters; two plain pointers would be compared by address. The
        // tap takes the salary, which disables the button.
        if (control == std::string_view("btn_salary")) Tap(control);
        Grant("med1", -60);
        Settle();
        // Each place must first be seen used up, or the check after midnight would pass without
        // any renewal.
        EXPECT_FALSE(isRenewed(*Find(control)));
        BeginDay();
        EXPECT_TRUE(isRenewed(*Find(control)));
    }
    PlayIntoTheCity();
}

TEST_F(Profile, MidnightTakesDownThePriceOfTheMilitaryOrdersOnOffer) {
    EnterGame();
    // With one order bought, the next costs 40 ingots and 2 of 3 are left. Midnight has to put the
    // open question back to 20 and 3.
    rpc::PvESession::BuyMilitaryOrder([] {});
    Rest();
    Taps({"btn_tianjiatili"});
    EXPECT_THAT(Texts(), testing::AllOf(HasSubstr("for 40 ingots?"), HasSubstr("2/3")));
    BeginDay();
    Rest();
    EXPECT_THAT(Texts(), testing::AllOf(HasSubstr("for 20 ingots?"), HasSubstr("3/3")));
}

TEST_F(Profile, OffersTheNewDaysSalaryAfterALoginThatMidnightInterrupts) {
    using rpc::GameSession;
    EnterGame();
    auto& player = data::GameDataManager::Instance();
    // Taken before the logout, so the record loaded at the next login says 0 and the 1 at the end
    // can come from midnight alone.
    Lua("RoleSession.GetSalary(function() end)");
    Rest();
    LogOut();
    // Keeping the former record lets the wait below notice that a new one has replaced it.
    const auto former = player.roleData;
    Tap("btn_jinru");
    WaitFor("the lord's record",
            [&] { return player.roleData != former && GameSession::Instance().state() == GameSession::State::Loaded; });
    RunFrames(2);
    EXPECT_EQ(player.roleData->roleView->remainSalaryTimes, 0);
    // Midnight falls between the loading of the record and the city, when the main screen is not
    // there yet to hear of it.
    player.SetServerTime(player.serverTime() + std::chrono::days(1));
    WaitForScreen("StateMainMenu");
    RunFrames(25);
    EXPECT_EQ(player.roleData->roleView->remainSalaryTimes, 1);
    PlayIntoTheCity();
}

TEST_F(Profile, OpensWithoutALevelCapAndTellsTheKeysTooThatTheSalaryIsPaid) {
    EnterGame();
    // A reference to the configuration's own pointer, so clearing it below removes the cap table
    // from the game's data and not from a local copy.
    auto& caps = data::GameConfigManager::Instance().roleConfig->levelOpenConfig;
    caps->LevelUpDays = "";
    Taps({"btn_touxiang"});
    EXPECT_FALSE(Find("tbh_daojishi"));
    Keys({Key::Escape});
    EXPECT_FALSE(Find("btn_gaiming"));

    caps = nullptr;
    // Set on the client's side only, so the form must refuse by the record it has.
    Role().remainSalaryTimes = 0;
    Taps({"btn_touxiang"});
    EXPECT_FALSE(Find("tbh_daojishi"));
    EXPECT_FALSE(Find("btn_shoudongshengji"));
    Keys({Key::Down, Key::Down, Key::Space});
    EXPECT_THAT(Texts(), HasSubstr("You have been paid today."));
}

TEST_F(Profile, StaysShownWithoutAChestAndCountsDownToTheNextCap) {
    EnterGame();
    // ShowItemView gives back nothing, as when there is no chest to show, and stopLongTouch comes
    // without a touch before it. Neither may take the profile down. The counter shows that the
    // payment still updates the salary's state once.
    Lua("require('script.common.ChestInfoUI').ShowItemView = function() end;"
        "paid = 0; profile = PlayerUI(); profile.changeSalaryStatus = function() paid = paid + 1 end;"
        "profile:Show(); profile:ReqGetSalary(); profile:stopLongTouch(); profile:OnKeyDown(32)");
    Rest();
    EXPECT_TRUE(Find("btn_gaiming"));
    EXPECT_EQ(Lua("return paid").ToString(), "1");

    using namespace std::chrono;
    data::LevelOpenConfig caps;
    // Level 40 is the cap for 7 days and level 50 for the 14 days after them, so the caps end at
    // day 7 and day 21. At an age of 4 days 20 h 50 min, 2 days 3 h 10 min remain.
    caps.LevelUpDays = "40-7,50-14";
    // The wording changes with the time left: days appear above 24 hours, exactly 24 hours are
    // still given in hours, and below one hour the minutes stand alone.
    const std::pair<Ticks, const char*> countdowns[] = {
        {days(4) + 20h + 50min, "above 40 open in 2 d 3 h 10 min"},
        {days(6), "above 40 open in 24 h 0 min"},
        {days(20) + 3h + 55min, "above 50 open in 20 h 5 min"},
        {days(21) - 50min, "above 50 open in 50 min"},
        {days(21) + 1s, "All levels are open."},
    };
    for (const auto& [age, wording] : countdowns) {
        EXPECT_THAT(game::NoticeOfLevelCap(caps, age).text, HasSubstr(wording));
        EXPECT_EQ(game::NoticeOfLevelCap(caps, age).isOver, age > days(21));
    }
}

}  // namespace
}  // namespace tarvex::test
