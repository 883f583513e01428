// The road of a new player, screen by screen. scripts/tour runs it and keeps the pictures.

#include "core/text/format.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/shell/boot/res_update_ui.h"
#include "net/download/assets_updater.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

constexpr int kToastFrames = 60;

// Set while statics are initialised, so the flag holds before the first test of this program runs.
// The variable itself is not read, hence the attribute.
[[maybe_unused]] const bool kIsStrict = ClientTest::failsOnWarnings = true;

class Tour : public ClientTest {
protected:
    Tour() : ClientTest(/*newRole=*/true) {}

    void WatchTheSplash() {
        WaitForScreen("StateSplash");
        RunFrames();
        Shot("splash");
    }

    void Download() {
        // The view may not have an updater yet, so a null one counts as "not yet" instead of
        // failing the wait.
        WaitFor("the download", [] {
            const auto* updater = game::ScreenViewMgr::Instance().currentView()->GetEntity().Get<net::AssetsUpdater>();
            return updater && updater->state() == net::AssetsUpdater::State::StateUpdate;
        });
        RunFrames(2);  // Until then the bar is the version check's.
        const engine::Handle<game::ResUpdateUI> view = game::ResUpdateUI::Activate()->Get<game::ResUpdateUI>();
        // Together with the check below this pins the picture to a download in progress: past a
        // quarter, but not complete.
        WaitFor("the bar to move", [&] { return view->targetProgress() > 0.25f; });
        EXPECT_LT(view->targetProgress(), 1);
        Shot("download");
    }

    void ReadTheAnnouncement() {
        WaitForElement("tbx_content");
        Settle();
        Shot("announcement");
        Tap("btn_ok");
    }

    void Consent() {
        Tap("btn_jinru");
        Settle();
        Shot("consent-needed");
        // Without consent the first tap on the enter button must not get as far as choosing a
        // server, so no such reply may be in the log.
        EXPECT_FALSE(log.Contains("select reply"));
        Tap("btn_content");
        WaitForElement("tbx_content");
        EXPECT_EQ(TextOf("lbl_title"), "User agreement");
        Tap("btn_close");
        Tap("btn_agree");
        EXPECT_TRUE(Find("img_agree"));
    }

    void ChooseAServer() {
        EXPECT_EQ(TextOf("lbl_server"), "Peach Garden");
        Tap("cav_qubeijing");
        Settle();
        Shot("servers");
        Tap("server_2");
        Settle();
        // The two labels are joined, so one comparison covers both the number and the name of the
        // server just picked.
        EXPECT_EQ(TextOf("lbl_qu") + " " + TextOf("lbl_server"), "02 Red Cliffs");
        Shot("login");
    }

    void Load() {
        Tap("btn_jinru");
        WaitForElement("gag_jindu");
        // Waits for a text of three characters or more: "10%" would pass where "0%" would not.
        WaitFor("the bar to move", [&] { return TextOf("lbl_progress").size() > 2; });
        Shot("loading");
    }

    void TakeAName() {
        WaitForScreen("StateMainMenu");
        WaitForElement("ipt_srname");
        Settle();
        Shot("naming");
        // Nothing is typed, so the name awaited below is the one the form offered by itself.
        Tap("btn_queding");
        WaitFor("the name", [&] { return TextOf("lbl_name") == "Xuande"; });
    }

    void LookAround() {
        RunFrames(kToastFrames);
        EXPECT_EQ(TextOf("lbl_dengji"), "10");
        Shot("city");
        Drag({200, 300}, {900, 300});
        Shot("city-west");
        // Goes 1000 pixels back after the 700 of the first drag, and so ends on the other side of
        // where the view began.
        Drag({1100, 300}, {100, 300});
        Shot("city-east");
    }

    void VisitTheTavern() {
        TapAt(PixelOfBuilding("jiuguan"));
        WaitForScreen("StateTavern");
        Settle();
        Shot("tavern");
        Tap("btn_salary");
        WaitForScreen("StateTavern");
        // Read after the salary has been paid and before leaving. The label in the city may still
        // be counting up to it, hence the wait, and it groups thousands: 12345 must show as
        // "12,345".
        const int64_t paid = data::CurrentRole().roleView->jinbi;
        Tap("btn_fanhui");
        WaitForScreen("StateMainMenu");
        WaitFor("the coins to be counted", [&] { return TextOf("lbl_jinbi") == FormatText("{0:#,0}", paid); });
    }
};

TEST_F(Tour, LeadsFromTheSplashIntoTheCity) {
    // The restart comes before Start, so that the client meets a server with its rate already set.
    // Each step below begins on the screen where the one before it ended, so their order is fixed.
    server.Restart({"--site-rate", "2000"});
    Start();
    WatchTheSplash();
    Download();
    ReadTheAnnouncement();
    Consent();
    ChooseAServer();
    Load();
    TakeAName();
    LookAround();
    VisitTheTavern();
}

}  // namespace
}  // namespace tarvex::test
