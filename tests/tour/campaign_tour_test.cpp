// The campaign's screens. scripts/tour runs this and keeps the pictures.

#include "support/client/client_campaign_test.h"

namespace tarvex::test {
namespace {

using CampaignTour = ClientCampaignTest;

TEST_F(CampaignTour, ShowsTheMapAStageAndTheChests) {
    constexpr int kBubbleFrames = 60;
    EnterGame();
    OpenMap();
    RunFrames(kBubbleFrames);
    Photograph("campaign-map");

    Tap("btn_tongguanbaoxiang");
    Tap("tbn_tgjl02");
    Rest();
    Photograph("campaign-chest");
    Tap("btn_qianjin");
    Rest();

    OpenStage(103);
    Photograph("campaign-stage");
    EXPECT_EQ(TextOf("lbl_zhang"), "The Yellow Turbans");

    const engine::Vec2 back = PixelOf(*Find("btn_fanhui"));
    for (int tap = 0; tap < 2; ++tap) TapAt(back);
    Rest();
    WaitForScreen("StatePvE");
}

}  // namespace
}  // namespace tarvex::test
