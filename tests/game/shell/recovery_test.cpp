// What goes wrong on the road to the city: the player or the log is told, and trying again works.

#include <fstream>

#include "app/assets/assets_version_checker.h"
#include "app/kiln_singleton.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "app/sqlite.h"
#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "game/data/db/static_database.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/services/role_session.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/login/login_session.h"
#include "game/toolkit/forms/panel_confirm.h"
#include "platform/engine/engine.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_test.h"
#include "support/server/relay.h"
#include "ui/core/components/ui_label.h"
#include "ui/core/editor/elements.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

using rpc::GameSession;
using testing::HasSubstr;
using testing::Not;

// Begin writes it into the settings as the device's sign, and secrets_ starts out with it, so
// TearDown looks for it even in a test that never gets a login.
constexpr const char* kSignature = "seal-of-the-han";

// Walks the tree depth first, a node's own text before its children's. A hidden node returns at
// once and so hides its whole subtree, even children that are marked visible. The texts are joined
// without a separator, so a search can also match across the seam between two nodes.
std::string VisibleText(const Ref<ui::DisplayNode>& node) {
    if (!node->Visible()) return {};
    std::string text;
    if (const auto label = As<ui::UILabel>(node)) text = label->Text();
    if (const auto box = As<ui::UITextBoxBase>(node)) text = box->RichTextLayer()->GetText()->ToString();
    for (int i = 0; i < node->NumChildren(); ++i) text += VisibleText(node->GetChildAt(i));
    return text;
}

/// Every test also checks that none of the secrets it has met is in a log.
class Recovery : public ClientTest {
protected:
    void TearDown() override {
        // The base class goes first, so that whatever is logged while it closes down is searched
        // too.
        ClientTest::TearDown();
        std::string logs = log.Text();
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder.Path("data"))) {
            if (file.path().extension() == ".html") logs += File::ReadAllText(file.path());
        }
        for (const std::string& secret : secrets_) EXPECT_THAT(logs, Not(HasSubstr(secret)));
    }

    void Begin() {
        // The doubled braces are fmt's escape for single ones: the result holds "Device": {"Sign":
        // "seal-of-the-han"}.
        Start(fmt::format(R"("OpenCustomSplash": 0, "Device": {{"Sign": "{}"}},)", kSignature));
        SetDrawing(false);
    }

    void LogIn() {
        ReachLogin();
        // Noted at each login, as a test that logs in several times may meet several IDs, and none
        // of them may show up in a log.
        secrets_.push_back(game::LoginSession::Instance().LoginSessionID);
    }

    void ExpectToReachTheCity() {
        EnterCity();
        EXPECT_EQ(TextOf("lbl_dengji"), "10");
        // Read only after the city is reached, since the token comes with entering and not with
        // the login form.
        secrets_.push_back(GameSession::Instance().token);
    }

    /// The form has no account, and asks the channel for one.
    void LogInAgain() {
        Tap("cav_qubeijing");
        LogIn();
    }

    void WaitForText(const std::string& text) {
        WaitFor(text, [&] { return Contains(VisibleText(RefTo(&ui::UIStage::Instance())), text); });
    }

    /// Mounts the game's package again, without the file whose path holds `name`, or whole if there is none.
    void MountWithout(const std::optional<std::string>& name) {
        // The first call copies every entry into memory while the package is still complete. Later
        // calls build from this copy and never from what is mounted, so a file left out once can
        // come back.
        if (!whole_) {
            whole_.emplace();
            for (const auto& entry : Packages().listEntrys())
                whole_->emplace_back(entry->Key(), Packages().getEntryData(entry).value());
        }
        PackageWriter package;
        for (const auto& [key, content] : *whole_) {
            // This matches any part of the path, so one name can drop several files. Choose a name
            // long enough to hit only what the test means.
            if (!name || !Contains(key, *name)) package.Add(key, content);
        }
        package.Save(folder.Path("changed.mpq"));
        Packages().Dispose();
        Packages().load(folder.Path("changed.mpq"));
        // A layout kept from the package mounted before would otherwise still open, and its
        // missing file would go unnoticed.
        ui::TarvexUIEditor::Instance().CleanXMLCache();
    }

    void AllowRouterErrors() {
        for (const char* error :
             {"the connection to the router was lost", "ConnectionRefusedException", "ConnectionLostException"})
            AllowError(error);
    }

    void WaitForErrorAbout(const std::string& name) {
        // Allowed before the wait, because the very error that the wait needs would otherwise
        // count against the test.
        AllowError(name);
        WaitFor("an error about " + name, [&] { return Contains(Join(log.Errors(), "\n"), name); });
        Settle();
    }

private:
    static MPQFileSystem& Packages() { return *game::StateLoading::filesystem(); }

    std::vector<std::string> secrets_ = {kSignature};
    // Path and content of each file in the complete package; empty until MountWithout is first
    // called.
    std::optional<std::vector<std::pair<std::string, Bytes>>> whole_;
};

TEST_F(Recovery, UpdatesOnceTheUpdateServerIsBack) {
    // A spot on the screen and not an element's name, so moving the panel's OK button means
    // changing these numbers.
    constexpr engine::Vec2 kOk{535, 268};
    AllowError("connect");
    // This has to come before Begin, so that the very first request for updates already fails.
    server.Interrupt();
    Begin();
    WaitFor("the question", ui::PanelConfirm::IsInstance);
    Settle();
    EXPECT_THAT(ui::PanelConfirm::Get()->labContent->Text, HasSubstr("The update server cannot be reached."));

    server.Restart();
    TapAt(kOk);
    LogIn();
    EXPECT_EQ(TextOf("lbl_server"), "Peach Garden");
}

TEST_F(Recovery, SaysWhyALoginIsRefusedAtEachStep) {
    // The version check that follows each login may be cut off at any point, and logs how.
    AllowError("");
    Begin();
    LogIn();
    Tap("btn_agree");
    server.Interrupt();
    Tap("btn_jinru");
    WaitForText("The login service cannot be reached.");

    server.Restart();
    // The restarted service does not accept the login made before it went down, so the same tap
    // now meets a different refusal, and the form loses its account.
    Tap("btn_jinru");
    WaitForText("Your login has expired.");
    EXPECT_EQ(TextOf("lbl_id"), "");

    LogInAgain();
    server.KillRouter();
    Tap("btn_jinru");
    WaitForText("The game server refused this login.");

    server.Restart();
    LogInAgain();
    ExpectToReachTheCity();
}

TEST_F(Recovery, ReconnectAtTheLoginRepeatsTheLogin) {
    AllowRouterErrors();
    Begin();
    LogIn();
    // Nothing listens there, so whoever connects is cut off.
    Relay relay(1);
    RouteThrough(relay);
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitForText("The connection has been closed.");
    EXPECT_EQ(Cast<ui::UITextButton>(Find("btn_queding"))->ButtonText(), "OK");
    Tap("btn_queding");
    // One failure comes from the login tap and one from the button. The second must be in before
    // the relay gets a working target, or the retry would get through and the count would stay at
    // one.
    WaitFor("the second failure", [&] { return log.Count("onConnectFailed") == 2; });
    Settle();

    // Only the target behind the relay changes. The game keeps the route it has, so the button
    // alone must repeat the whole login.
    relay.SetTarget(server.RouterPort());
    Tap("btn_queding");
    WaitForScreen("StateMainMenu");
    EXPECT_EQ(TextOf("lbl_dengji"), "10");
}

TEST_F(Recovery, LeadsBackToTheLoginWhenTheRouterDiesInTheCity) {
    AllowRouterErrors();
    Begin();
    LogIn();
    ExpectToReachTheCity();

    // The player is already inside, so this breaks a connection in use, not an attempt to make
    // one.
    server.KillRouter();
    WaitForText("Please log in again.");
    server.Restart();
    Tap("btn_queding");
    LogIn();
    ExpectToReachTheCity();
}

TEST_F(Recovery, TellsOfALostAnswerAndThenShowsWhatThePurchaseHasDone) {
    AllowError("IceException");
    AllowRouterErrors();
    Begin();
    LogIn();
    Relay relay(server.RouterPort());
    // Set before the city is entered, so that the session's connection runs through the relay and
    // can be silenced later.
    RouteThrough(relay);
    ExpectToReachTheCity();

    relay.FallSilent();
    // The request still reaches the server and only its answer is held back, so the callback must
    // never run.
    rpc::RoleSession::Rename("Xuande", [] { ADD_FAILURE() << "The answer was lost"; });
    WaitFor("the loss", [&] { return relay.HasSwallowedAnAnswer(); });
    // Speech is restored before the cut, so that the connection which follows gets its answers
    // again.
    relay.SpeakAgain();
    relay.Cut();
    WaitForText("The connection broke before the server's answer came.");
    Shot("lost-answer");
    // No answer brought the new name or the new balance. Seeing them shows that the server carried
    // out the purchase and that the game fetched the player's data again.
    WaitFor("the new name", [] { return TextOf("lbl_name") == "Xuande"; });
    WaitFor("the price", [] { return TextOf("lbl_yuanbao") == "250"; });
}

TEST_F(Recovery, AsksThePlayerWhenACallMeetsADeadRouter) {
    AllowError("IceException");
    AllowRouterErrors();
    Begin();
    LogIn();
    ExpectToReachTheCity();

    server.KillRouter();
    // The game may not have noticed the dead router yet; this call is what runs into it. Its
    // callback is empty because no answer is expected.
    rpc::RoleSession::RandomName(0, {});
    WaitForElement("btn_queding");
    EXPECT_NE(GameSession::Instance().state(), GameSession::State::Loaded);
}

TEST_F(Recovery, AnyButtonLeadsOnFromALoadingThatLostItsConnection) {
    AllowError("IceException");
    AllowRouterErrors();
    Begin();
    LogIn();
    Tap("btn_agree");
    Relay relay(server.RouterPort());
    for (const char* button : {"btn_queding", "btn_guanbi"}) {
        SCOPED_TRACE(button);
        RouteThrough(relay);
        Tap("btn_jinru");
        // The cut has to fall within the loading: earlier it would be a failed connection, later
        // the data would already be complete.
        WaitFor("loading", [] { return GameSession::Instance().state() == GameSession::State::Loading; });
        relay.Cut();
        WaitForText("Loading has failed");
        Tap(button);
        LogIn();
    }
    ExpectToReachTheCity();
}

TEST_F(Recovery, AMistakeInTheLoadingScriptLeadsBackToTheLogin) {
    Begin();
    LogIn();
    Tap("btn_agree");
    // The first mistake has angle brackets in its message, which must reach the screen as plain
    // text. The second raises a table, which has no message, so Lua's own form "table: " and an
    // address is expected.
    for (const auto& [mistake, logged] : {std::pair("'near <eof>'", "near <eof>"), {"{}", "table: "}}) {
        // Nothing here puts FollowPaydays back, so the entry at the end also needs the way back
        // through the login to drop the altered module.
        app::TarvexLuaEngine::Lua()->DoString(
            fmt::format("require('script.State.StateMain.MainUI').FollowPaydays = function() error({}) end", mistake));
        Tap("btn_jinru");
        WaitForErrorAbout(logged);
        WaitForText(logged);
        Tap("btn_queding");
        LogIn();
    }
    ExpectToReachTheCity();
}

TEST_F(Recovery, ALoadingGoesOnWhenThePlayerComesBackFromAScreenOfItsOwn) {
    Begin();
    LogIn();
    Tap("btn_agree");
    // Stands in for the loading script. Its listener does not load anything: it keeps the progress
    // callback in the global Finish and opens another screen on top, so the test decides when
    // loading ends.
    app::TarvexLuaEngine::Lua()->DoString(R"(package.loaded["script.MainLoading"] = {DoLoading = function(_, screen)
        local session, screens = GameSession.Instance, ScreenViewMgr.Instance
        session:SetLuaListener({InitSession = function(_, onProgress)
            Finish = onProgress
            screens:NavTo("StateVIP")
        end})
        Routines.Start(function()
            Routines.Wait(session:initSession(screen))
            screens:Replace("StateMainMenu")
        end)
    end})");
    Tap("btn_jinru");
    WaitForScreen("StateVIP");
    Tap("btn_fanhui");
    WaitForScreen("StateMainLoading");
    // Gives the loading screen time to go wrong on its return, while its routine is still waiting.
    RunFrames(30);
    // Progress 1 means done: it ends the wait on initSession, and the script then moves on to the
    // main menu.
    app::TarvexLuaEngine::Lua()->DoString("Finish(1, '')");
    WaitForScreen("StateMainMenu");
}

TEST_F(Recovery, AConnectionThatBreaksOnceAllIsLoadedKeepsNobodyFromTheCity) {
    Begin();
    LogIn();
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitFor("the player's data", [] { return GameSession::Instance().state() == GameSession::State::Loaded; });
    // If the city were already open, hanging up would prove nothing about the loading, so the test
    // stops here.
    ASSERT_EQ(game::ScreenViewMgr::Instance().currentState(), "StateMainLoading");
    GameSession::Instance().HangUp();
    WaitForScreen("StateMainMenu");
}

TEST_F(Recovery, ALoadingThatTheServerEndsOnlySaysWhy) {
    Begin();
    LogIn();
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitFor("loading", [] { return GameSession::Instance().state() == GameSession::State::Loading; });
    GameSession::Instance().close("Logged in elsewhere");
    // A message that must not appear cannot be waited for, so sixty frames give it the chance to.
    RunFrames(60);
    const std::string shown = VisibleText(RefTo(&ui::UIStage::Instance()));
    EXPECT_THAT(shown, testing::AllOf(HasSubstr("Logged in elsewhere"), Not(HasSubstr("Loading has failed"))));
    Tap("btn_queding");
    LogIn();
    ExpectToReachTheCity();
}

TEST_F(Recovery, LogsInOnceTheServiceIsBackThatWasDownWhenTheFormOpened) {
    // The version check that follows each login logs that it failed.
    AllowError("");
    Begin();
    LogIn();
    ExpectToReachTheCity();

    server.Interrupt();
    // Logging out while the service is down makes the form open without it; the same form must
    // work after the restart.
    app::VxSDKWrapper::Instance().Logout();
    Tap("btn_jinru");
    WaitForText("The login service cannot be reached.");

    server.Restart();
    PlayIntoTheCity();
}

TEST_F(Recovery, SaysThatTheServiceIsDownAlsoBeforeItsAddressIsKnown) {
    AllowError("");
    // Nothing is expected to answer on port 1, so the game fails while asking where the login
    // service is, a step before the login itself.
    Start(R"("OpenCustomSplash": 0, "LoginUrl": "http://127.0.0.1:1/address.txt",)");
    WaitForText("The login service cannot be reached.");
}

TEST_F(Recovery, AsksAgainForAnAddressThatWasCutShort) {
    AllowError("");
    const std::string whole = server.Fetch("/addr");
    // The file can be read but its content stops early: an answer of 40 characters is written as
    // 37.
    folder.Write("addr", whole.substr(0, whole.size() - 3));
    Start(fmt::format(R"("OpenCustomSplash": 0, "LoginUrl": "file://{}",)", folder.Path("addr")));
    SetDrawing(false);
    WaitForText("The login service cannot be reached.");

    // The game is not started again, so it has to read the file anew instead of keeping the broken
    // address.
    folder.Write("addr", whole);
    PlayIntoTheCity();
}

TEST_F(Recovery, ReturnsToTheLoginWithoutTheCitysBundleAndEntersOnceItIsBack) {
    Begin();
    LogIn();
    AllowError("camera is null");  // The loading view's effect may arrive after the view has gone.
    MountWithout("citynew_tv");
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitForErrorAbout("citynew_tv");
    WaitForScreen("StateLogin");
    // Reaching the login screen is not enough, as the loading view could still lie over it.
    EXPECT_FALSE(Find("lbl_tishi")) << "the loading view";

    MountWithout({});
    LogInAgain();
    ExpectToReachTheCity();
}

/// As a failing disk does: fills the first block of each of these tables with zeros.
void LoseBlocks(const std::string& database, std::initializer_list<const char*> tables) {
    // Must equal the database's page size, because rootpage counts in pages.
    constexpr int kBlock = 4096;
    std::vector<int> blocks;
    app::SqliteConnection connection(database);
    connection.Open();
    for (const char* table : tables) {
        auto rows =
            connection.CreateCommand("select rootpage from sqlite_schema where name = ?").Bind(table).ExecuteReader();
        ASSERT_TRUE(rows.Read()) << table;
        blocks.push_back(rows.GetInt32(0));
    }
    std::fstream file(database, std::ios::in | std::ios::out | std::ios::binary);
    // SQLite counts pages from 1, so root page 3 starts at byte 2 * 4096 = 8192. A view has root
    // page 0 and would give a negative offset, so pass only tables.
    for (const int block : blocks) file.seekp((block - 1) * kBlock).write(std::string(kBlock, 0).data(), kBlock);
}

TEST_F(Recovery, LeavesALoadingThatMeetsADamagedDatabaseWhichTheNextStartRepairs) {
    AllowError("");
    Begin();
    LogIn();
    // Done after the login and before the loading, so that the loading is what first meets the
    // damage.
    LoseBlocks(data::StaticDatabase::dbpath(), {"hero", "gongneng"});
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitForText("Loading has failed");
    Tap("btn_queding");
    WaitForScreen("StateLogin");

    // Ends the running game; the Begin that follows is a fresh start on the same damaged files.
    client.reset();
    Begin();
    WaitFor("the question", &ui::PanelConfirm::IsInstance);
    Settle();
    ui::PanelConfirm::Get()->btnOk->Click();
    LogIn();
    ExpectToReachTheCity();
}

TEST_F(Recovery, ADamagedPackageThatKeepsThePlayerOutIsMendedByTheNextStart) {
    AllowError("");
    Begin();
    WaitForScreen("StateLogin");
    const std::string file = app::ProjectSystem::AssetsRoot() + "/mpq/game.mpq";
    const Bytes layout =
        game::StateLoading::filesystem()->getData("/ui_edit/xml/tarvex/login/ui_login_denglu.gui.xml").value();
    client.reset();
    // The zeros are as long as the layout, so everything else in the package keeps its place. This
    // works only while the layout's bytes stand in the package as they are; otherwise nothing is
    // replaced.
    File::WriteAllText(file, ReplaceAll(File::ReadAllText(file), AsText(layout), std::string(layout.size(), 0)));

    Begin();
    WaitForText("This screen cannot be loaded.");
    Settle();
    Shot("failed-screen");
    const auto versions = MakeRef<app::AssetsVersionChecker::Versions>();
    // The routine fills the shared object while frames run, so versions is read only after Settle.
    Require(app::KilnSingleton::Instance()).StartRoutine(app::AssetsVersionChecker::DoCheckVersion(versions));
    Settle();
    EXPECT_NE(versions->local, "") << "without it the player hears of no new version";
    client.reset();
    Begin();
    LogIn();
    ExpectToReachTheCity();
}

TEST_F(Recovery, AnAttemptThatGoesOnAfterItsScreenHasGoneDoesNotConnect) {
    Begin();
    LogIn();
    Tap("btn_agree");
    // A reference to the live flag. Holding it at false stops the attempt midway, after it has its
    // token and before it connects.
    bool& databaseIsReady = data::StaticDatabase::Instance().isReady;
    databaseIsReady = false;
    Tap("btn_jinru");
    WaitFor("the token", [] { return !GameSession::Instance().token.empty(); });

    game::ScreenViewMgr::Instance().Replace("StateEmpty");
    // The old screen must be gone before the flag is released, or the attempt would rightly go on.
    RunFrames(2);
    databaseIsReady = true;
    WaitForScreen("StateEmpty");
    EXPECT_EQ(GameSession::Instance().state(), GameSession::State::Disconnected);
}

TEST_F(Recovery, OffersTheWayBackWhenTheCityLacksAFile) {
    Begin();
    LogIn();
    Tap("btn_agree");
    for (const std::string file : {"MainLoading", "ui_main_loading", "ui_main_zhujiemian", "MainMenuUI"}) {
        SCOPED_TRACE(file);
        // Each round starts from the complete package, so the file missing in the round before is
        // back.
        MountWithout(file);
        Tap("btn_jinru");
        WaitForErrorAbout(file);
        WaitForText("This screen cannot be loaded.");
        Tap("btn_queding");
        LogIn();
    }

    // Behind the black mask, the city turns back by itself.
    MountWithout("ui_guanka_jiazai");
    Tap("btn_jinru");
    WaitForErrorAbout("ui_guanka_jiazai");
    WaitForScreen("StateLogin");

    MountWithout({});
    PlayIntoTheCity();
}

TEST_F(Recovery, OffersToTryAgainOrQuitWhenTheLoginFormIsMissing) {
    Begin();
    LogIn();
    // Retrying comes first because it leads back to a form from which the second round can start;
    // the other button ends the game.
    for (const bool retries : {true, false}) {
        PlayIntoTheCity();
        MountWithout("ui_login_denglu");
        app::VxSDKWrapper::Instance().Logout();
        WaitForErrorAbout("ui_login_denglu");
        Tap("btn_queding");
        Settle();
        WaitForText("Try again?");

        // The form's file is back before the choice, so a retry can succeed and only the button
        // decides whether the game quits.
        MountWithout({});
        Tap(retries ? "btn_queding" : "btn_quxiao");
        EXPECT_EQ(client->Loop().WantsToQuit(), !retries);
    }
}

TEST_F(Recovery, NamesAScriptOrPopupThatTheLoginLacksAndGoesOnOnceItIsBack) {
    // Without the scripts' globals the city cannot open.
    AllowError("GuideUtil");
    Begin();
    LogIn();
    for (const std::string file : {"script/main", "DataManager", "AnnounceUI", "ui_login_announce",
                                   "VxServerListScrollPan", "ui_login_servers", "ui_login_server_row"}) {
        SCOPED_TRACE(file);
        PlayIntoTheCity();
        MountWithout(file);
        app::VxSDKWrapper::Instance().Logout();
        Tap("cav_qubeijing");
        WaitFor("the account", [] { return !TextOf("lbl_id").empty(); });
        // The button shows up only in some rounds, depending on which file is missing.
        if (Find("btn_ok")) Tap("btn_ok");
        Tap("cav_qubeijing");
        // Scripts are reported by module name, so "script/main" is looked for as "script.main";
        // names without a slash stay as they are.
        WaitForErrorAbout(ReplaceAll(file, "/", "."));
        MountWithout({});
    }
    PlayIntoTheCity();
}

}  // namespace
}  // namespace tarvex::test
