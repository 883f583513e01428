// The whole client, off the road of the tour.

#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "core/io/file.h"
#include "game/data/notice_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/shell/login/login_session.h"
#include "game/shell/login/login_ui.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/panel_confirm.h"
#include "net/download/site/file_list.h"
#include "platform/device/device.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_test.h"
#include "support/client/shown_texts.h"
#include "ui/core/scroll/ui_scroll_pan.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::test {
namespace {

using engine::Key;
using game::LoginSession;

// A piece of the JSON settings. It ends in a comma so that a test can append entries of its own,
// which must end in one too.
const std::string kNoSplash = R"("OpenCustomSplash": 0,)";

class Boot : public ClientTest {};

// The log runs on through both starts. A count of one means that the first start passed through
// StateUpdate and the second did not.
TEST_F(Boot, DownloadsNothingAtTheSecondStart) {
    for (int start = 0; start < 2; ++start) {
        Start(kNoSplash);
        WaitForScreen("StateLogin");
    }
    EXPECT_EQ(log.Count("Updater state: StateUpdate"), 1);
}

TEST_F(Boot, ASecondUpdateLeavesOneInterfaceAndTheEffectCameraAtRest) {
    // Counts how often the interface updates it, which tells whether its layer is served once a
    // frame.
    struct Counter : ui::DisplayNode {
        void Update(float) override { ++updates; }
        int updates = 0;
    };
    Start(kNoSplash);
    WaitForScreen("StateLogin");
    const size_t cameras = engine::Camera::All().size();
    // Going back to the loading screen runs the updater again in the same client. The second
    // StateFinished in the log marks its end.
    game::ScreenViewMgr::Instance().Replace("StateLoading");
    WaitFor("the second update", [this] { return log.Count("Updater state: StateFinished") == 2; });
    WaitForScreen("StateLogin");

    const auto node = MakeRef<Counter>();
    ui::VxUISystem::AddToUILayer(node);
    RunFrames(3);
    // Three frames must give three updates. Were the layer updated twice in a frame, the count
    // would be six.
    EXPECT_EQ(node->updates, 3);
    EXPECT_FALSE(engine::Entity::Find("UiEffectCamera"));
    EXPECT_EQ(engine::Camera::All().size(), cameras);
}

TEST_F(Boot, AsksBeforeDownloadingOverACarriersNetwork) {
    // Refusing comes first because it makes the client want to quit. The second round starts a new
    // client and agrees, and that one goes on to the login after the loop.
    for (const bool agrees : {false, true}) {
        Start(kNoSplash + R"("CarrierNetwork": true,)");
        WaitFor("the question", &ui::PanelConfirm::IsInstance);
        Settle();
        EXPECT_THAT(ui::PanelConfirm::Get()->labContent->Text, testing::ContainsRegex("takes [0-9.]+[KM]B"));
        // The log spans both rounds, so in the second this also shows that the refusal before it
        // started no download.
        EXPECT_FALSE(log.Contains("Updater state: StateUpdate"));
        (agrees ? ui::PanelConfirm::Get()->btnOk : ui::PanelConfirm::Get()->btnCancel)->Click();
        EXPECT_EQ(client->Loop().WantsToQuit(), !agrees);
    }
    WaitForScreen("StateLogin");
}

TEST_F(Boot, CopiesThePackagedAssetsAtTheFirstStartOnly) {
    Start(kNoSplash + R"("availableSd": 64000000000,)");
    // The packaged assets are copied into the test's own folder, where they can be altered without
    // touching the originals.
    std::filesystem::copy(device::Device::AssetsFolder(), folder.Path("app"), std::filesystem::copy_options::recursive);
    folder.Write("app/version.json", R"({"Version": 0})");
    // The list gives packaged.txt a size of 5, which is the length of "hello" written below. The
    // two have to agree.
    folder.Write("app/filelist.txt", net::LocalListText({{"packaged.txt", "m", 5}}));
    folder.Write("app/packaged.txt", "hello");
    for (int start = 0; start < 2; ++start) {
        // The old client must be gone before another is built on the same data folder.
        client.reset();
        client.emplace(game::ApplicationOptions{.assets = folder.Path("app"),
                                                .data = folder.Path("data"),
                                                .config = folder.Path("config.json"),
                                                .offscreen = true});
        // The copied file is still there at the second start, so waiting for it would prove
        // nothing then.
        if (start == 0) {
            WaitFor("the copy", [] { return File::Exists(app::ProjectSystem::AssetsRoot() + "/packaged.txt"); });
        }
        WaitForScreen("StateLogin");
    }
    // One match over both starts means that the second one did not prepare the copy again.
    EXPECT_EQ(log.Count("need size = 2097157;"), 1);
}

TEST_F(Boot, OffersToRetryAFailedUpdate) {
    constexpr engine::Vec2 kOk{535, 268}, kCancel{745, 268};
    AllowError("");
    Start(kNoSplash + R"("UpdateUrl": "http://127.0.0.1:1/",)");
    WaitFor("the question", &ui::PanelConfirm::IsInstance);
    Settle();
    Shot("update-failed");
    // A handle turns false once its panel is destroyed. That is how the wait below tells a new
    // question from the one just answered.
    const engine::Handle<ui::PanelConfirm> first = ui::PanelConfirm::Get();
    TapAt(kOk);
    WaitFor("the question again", [&] { return !first && ui::PanelConfirm::IsInstance(); });
    EXPECT_FALSE(client->Loop().WantsToQuit());

    // The second question has only just appeared, so it has to come to rest before a tap by pixel
    // can hit its button.
    Settle();
    TapAt(kCancel);
    EXPECT_TRUE(client->Loop().WantsToQuit());
}

TEST_F(Boot, FetchesAFileAgainThatIsCutShortOrGone) {
    Start(kNoSplash);
    WaitForScreen("StateLogin");
    for (const std::string name : {"mpq/game.mpq", "config.db"}) {
        AllowError(name);
        const std::string file = app::ProjectSystem::AssetsRoot() + "/" + name;
        // The full size is noted before the file is damaged. Each retry must restore it, which
        // also gives the next round a whole file to start from.
        const auto size = std::filesystem::file_size(file);
        for (const bool isGone : {false, true}) {
            SCOPED_TRACE(name + (isGone ? " is gone" : " is cut short"));
            // The client goes first, so that it is not running while its files are cut or removed.
            client.reset();
            // remove() returns a bool and resize_file() nothing, so the comma with true gives both
            // branches of the conditional the same type.
            isGone ? std::filesystem::remove(file) : (std::filesystem::resize_file(file, size / 2), true);
            Start(kNoSplash);
            SetDrawing(false);
            WaitFor("the question", &ui::PanelConfirm::IsInstance);
            Settle();
            ui::PanelConfirm::Get()->btnOk->Click();
            WaitForScreen("StateLogin");
            EXPECT_EQ(std::filesystem::file_size(file), size);
        }
    }
}

TEST_F(Boot, LeavesNoQuestionOverTheLoginAboutAFileThatItCouldNotRead) {
    Start(kNoSplash);
    WaitForScreen("StateLogin");
    const std::string downloads = app::ProjectSystem::AssetsRoot();
    client.reset();
    std::filesystem::remove(downloads + "/version.json");
    // The link leads to a name that does not exist: it appears in the folder's listing, but
    // opening it fails.
    std::filesystem::create_symlink("nowhere", downloads + "/link");
    Start(kNoSplash);
    WaitForScreen("StateLogin");
    // The misspelled state is the text that the log really holds. The updater has failed, yet the
    // login is reached without a question.
    EXPECT_TRUE(log.Contains("Updater state: StateFaied"));
    EXPECT_FALSE(ui::PanelConfirm::IsInstance());
}

TEST_F(Boot, StaysOnTheFormWhenTheLoginIsRefused) {
    Start(kNoSplash + R"("Device": {"Account": ""},)");
    WaitFor("the refusal", [] { return Contains(Texts(), "A user name is needed."); });
    EXPECT_EQ(TextOf("lbl_server"), "");

    // The first Escape brings up the question and the second takes it away, with the form staying
    // underneath.
    PressKey(Key::Escape);
    Settle();
    EXPECT_TRUE(Find("btn_queding"));
    PressKey(Key::Escape);
    Settle();
    EXPECT_FALSE(Find("btn_queding"));
}

TEST_F(Boot, OffersTheLastServerAgainAndSignsInOnATapOnTheEmptyAccount) {
    Start(kNoSplash);
    ReachLogin();
    Tap("cav_qubeijing");
    Settle();
    Tap("server_2");
    Settle();
    SetDrawing(false);
    EnterCity();
    LogOut();
    EXPECT_EQ(TextOf("lbl_server"), "Red Cliffs");

    // After logging out, the first tap leads to an empty account and the next one to "player", so
    // the order of this list matters.
    for (const std::string account : {"", "player"}) {
        Tap("cav_zibeijing");
        WaitFor("account " + account, [&] { return TextOf("lbl_id") == account; });
    }
}

TEST_F(Boot, LogsInAgainAfterTheLoginHasExpiredAndLogsNoSecret) {
    Start(kNoSplash + R"("Device": {"Sign": "my-signature"},)");
    ReachLogin();
    // The notices are handed straight to the login form, which is the last entry of the HUD stack
    // at this point.
    const auto form = Cast<game::LoginUI>(ui::VxUIFormManager::Instance().mHUDStack->back());
    form->UpdateNotice({std::vector<data::Notice>{{" ", "<f>Only this</f>"}}});
    // The notice has a blank and one text, and the list must hold a single child for the pair.
    EXPECT_EQ(Cast<ui::UIScrollPan>(Find("scl_gonggao"))->GetmContainer()->NumChildren(), 1);

    // With a session that the server does not know, the first tap on the button ends in emptied
    // labels. The next tap signs in anew, and the one after that loads the role.
    LoginSession::Instance().LoginSessionID = "expired";
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitFor("the labels to empty", [] { return TextOf("lbl_id").empty(); });
    Tap("btn_jinru");
    ReachLogin();
    Tap("btn_jinru");
    WaitFor("the role", [] { return rpc::GameSession::Instance().state() == rpc::GameSession::State::Loaded; });
    // The secrets are read only now, after the second login, so the values in use at the end are
    // the ones searched for.
    for (const std::string& secret :
         {std::string("my-signature"), LoginSession::Instance().LoginSessionID, rpc::GameSession::Instance().token}) {
        EXPECT_FALSE(log.Contains(secret)) << secret;
    }
}

TEST_F(Boot, NamesALoadingScriptThatIsOfNoUse) {
    AllowError("script.MainLoading");
    Start(kNoSplash);
    ReachLogin();
    // Lua's require returns what package.loaded holds, so the loading screen gets the value true
    // instead of a usable module.
    app::TarvexLuaEngine::Lua()->DoString("package.loaded['script.MainLoading'] = true");
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitFor("the failure", [] { return ui::KeyWindows::Newest<ui::ComfirmPop>() != nullptr; });
    EXPECT_THAT(log.Errors(), testing::Contains(testing::HasSubstr("script.MainLoading")));
    // The loading screen with its progress bar stays beneath the message.
    EXPECT_TRUE(Find("gag_jindu"));
}

}  // namespace
}  // namespace tarvex::test
