// The campaign's screens. scripts/tour runs this and keeps the pictures.

#include "support/client/client_campaign_test.h"
#include "support/client/shown_texts.h"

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

    // The position is taken once, as the button may be gone by the second tap. Two taps with no
    // rest between them must still end on the StatePvE screen.
    const engine::Vec2 back = PixelOf(*Find("btn_fanhui"));
    for (int tap = 0; tap < 2; ++tap) TapAt(back);
    Rest();
    WaitForScreen("StatePvE");
}

TEST_F(CampaignTour, EndsWithTheLastStage) {
    EnterGame();
    SetLevel(20);
    Tap("btn_queding");
    // Leaves stage 403 as the next one, to be fought by hand below.
    WinStages(402);
    OpenMap("btn_normal");
    OpenStage(403);
    Tap("btn_xiayiye");
    for (int scene = 0; scene < 3; ++scene) {
        // Both conditions are needed: KillAll has to meet the enemies of this scene, after the
        // fight in it has begun. The index runs from 0 to 2.
        WaitFor("the next scene", [scene] { return IsFighting() && Battle().StageIndex() == scene; });
        KillAll(kEnemy);
    }
    WaitForResultForm();
    Tap("btn_jieshu2");
    WaitForElement("btn_queding");
    Photograph("campaign-five-stars");
    EXPECT_FALSE(Find("tbx_juqing")) << "The tale's end waits until the announcement has been read";
    Tap("btn_queding");
    WaitForElement("tbx_juqing");
    Settle();
    Photograph("campaign-ending");
    EXPECT_THAT(Texts(), testing::HasSubstr("Here the tale ends"));
    Tap("btn_qianjin");
    Rest();
    EXPECT_FALSE(Find("tbx_juqing"));
    // After the ending the map stands at the chapter of the stage just won.
    EXPECT_EQ(TextOf("lbl_zhang"), "Hulao Gate");
}

}  // namespace
}  // namespace tarvex::test
