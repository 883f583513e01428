// The road of a new player, screen by screen. scripts/tour runs it and keeps the pictures.

#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

class Tour : public ClientTest {
protected:
    Tour() : ClientTest(/*newRole=*/true) {}

    void WatchTheSplash() {
        WaitForScreen("StateSplash");
        RunFrames();
        Shot("splash");
    }

    void Download() {
        WaitFor("the download", [&] { return log.Contains("StateUpdate"); });
        RunFrames();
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
        EXPECT_EQ(TextOf("lbl_qu") + " " + TextOf("lbl_server"), "02 Red Cliffs");
        Shot("login");
    }

    void Load() {
        Tap("btn_jinru");
        WaitForElement("gag_jindu");
        WaitFor("the bar to move", [&] { return TextOf("lbl_progress").size() > 2; });
        Shot("loading");
    }
};

TEST_F(Tour, LeadsFromTheSplashIntoTheCity) {
    Start();
    WatchTheSplash();
    Download();
    ReadTheAnnouncement();
    Consent();
    ChooseAServer();
    Load();
}

}  // namespace
}  // namespace tarvex::test
