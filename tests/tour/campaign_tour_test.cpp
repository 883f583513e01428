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
}

TEST_F(CampaignTour, EndsWithTheLastStage) {
    EnterGame();
    SetLevel(20);
    WinStages(402);
    Tap("btn_queding");
    OpenMap("btn_normal");
    OpenStage(403);
    Tap("btn_xiayiye");
    for (int scene = 0; scene < 3; ++scene) {
        WaitFor("the next scene", [scene] { return IsFighting() && Battle().StageIndex() == scene; });
        KillAll(kEnemy);
    }
    WaitForResultForm();
    Tap("btn_fanhui2");
    WaitForElement("tbx_juqing");
    Rest();
    Photograph("campaign-ending");
    EXPECT_THAT(TextOf("tbx_juqing"), testing::HasSubstr("Here the tale ends"));
}

}  // namespace
}  // namespace tarvex::test
