// The lord's own screens. scripts/tour runs this and keeps the pictures.

#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

class ProfileTour : public ClientTest {
protected:
    // Draws just for the picture: drawing goes on once the screen has settled, stays on for two
    // frames and goes off again. The default screen suits windows that open over the city without
    // changing the state.
    void Visit(const std::string& button, const std::string& picture, const std::string& screen = "StateMainMenu") {
        Tap(button);
        WaitForScreen(screen);
        Settle();
        SetDrawing(true);
        RunFrames(2);
        Shot(picture);
        SetDrawing(false);
    }
    void Back() {
        PressKey(engine::Key::Escape);
        Settle();
    }
};

TEST_F(ProfileTour, ShowsTheProfileItsWindowsAndTheFriends) {
    Start();
    SetDrawing(false);
    ReachLogin();
    EnterCity();
    Visit("btn_touxiang", "profile");
    // The loop takes its element type from the first entry, which is why that one spells out
    // std::pair and the braced ones need not.
    for (const auto& [button, picture] : {std::pair("btn_xiugaitouxiang", "profile-heads"),
                                          {"btn_xiugaibiankuang", "profile-frames"},
                                          {"btn_xitongshezhi", "settings"},
                                          {"btn_gonggao", "notices"}}) {
        Visit(button, picture);
        Back();
    }
    Back();

    for (const auto& [button, picture] : {std::pair("btn_tianjiajinbi", "coins"),
                                          {"btn_wwtianjia", "edicts"},
                                          {"menu_notices", "notices-in-the-city"}}) {
        Visit(button, picture);
        Back();
    }
    // One Back too many in the loops above would bring up the question whether to quit, and its
    // button would be found here.
    EXPECT_FALSE(Find("btn_queding")) << "The back key has closed each, and not asked to quit";

    Visit("menu_notices", "notice-to-follow");
    // Its first words are the link.
    const auto text = Find("scl_neironghuadong");
    // Counted from the middle of the text, this lands 40 pixels in from its left edge and 12 short
    // of its edge along y. A text of 400 by 200 gives an offset of -160, 88.
    TapAt(PixelOf(*text) + engine::Vec2(40 - text->Width() / 2, text->Height() / 2 - 12));
    WaitForScreen("StateTavern");
    Settle();
    Shot("notice-followed");
    EXPECT_FALSE(Find("lbl_biaoti"));
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");

    // The error has to be allowed before the rename that raises it. The negative grant takes away
    // what the rename would cost.
    AllowError("NotEnoughYuanBaoException");
    Grant("rmby", -300);
    Visit("btn_touxiang", "profile-again");
    Tap("btn_gaiming");
    Tap("btn_suiji");
    Visit("btn_queding", "no-ingots");
    // The same button name now belongs to the window that came up for want of ingots, and it leads
    // to another screen.
    Visit("btn_queding", "left-out", "StateVIP");
    Back();
    Visit("menu_friends", "friends", "StateFriend");
    Visit("btn_tianjia", "friends-search", "StateFriend");
    Back();
    Visit("tbn_lueduozhanbao", "friends-reports", "StateFriend");
    EXPECT_THAT(TextOf("lbl_wujiangming1"), testing::StartsWith("Report"));
    Back();
    WaitForScreen("StateMainMenu");
}

}  // namespace
}  // namespace tarvex::test
