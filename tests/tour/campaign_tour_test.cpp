// The campaign's screens. scripts/tour runs this and keeps the pictures.

#include "support/client/client_campaign_test.h"

namespace tarvex::test {
namespace {

class CampaignTour : public ClientCampaignTest {
protected:
    void Photograph(const std::string& name) {
        SetDrawing(true);
        RunFrames(2);
        Shot("campaign-" + name);
        SetDrawing(false);
    }
};

TEST_F(CampaignTour, ShowsTheMapAStageAndTheChests) {
    constexpr int kBubbleFrames = 60;
    EnterGame();
    OpenMap();
    RunFrames(kBubbleFrames);
    Photograph("map");

    Tap("btn_tongguanbaoxiang");
    Tap("tbn_tgjl02");
    Rest();
    Photograph("chest");
    Tap("btn_qianjin");
    Rest();

    OpenStage(103);
    Photograph("stage");
    EXPECT_EQ(TextOf("lbl_zhang"), "The Yellow Turbans");
}

}  // namespace
}  // namespace tarvex::test
