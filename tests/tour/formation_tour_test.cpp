// A visit to the army.

#include "support/client/deployment_test.h"

namespace tarvex::test {
namespace {

constexpr int kMaChao = 1007, kDiaoChan = 1008, kSunShangxiang = 1009, kZhouYu = 1010;
/// Until the notice of the army's new power has gone.
constexpr int kNoticeFrames = 80;

using FormationTour = DeploymentTest;

TEST_F(FormationTour, DeploysAHeroAndLooksAtAnother) {
    EnterGame();
    for (const int hero : {kMaChao, kDiaoChan, kSunShangxiang, kZhouYu}) SetHero(hero, 6);
    OpenArmy();
    DeployFirstHero(9);
    EXPECT_EQ(Standing().size(), 5u);
    RunFrames(kNoticeFrames);
    Shot("formation");
    TapAt(PixelOfPlace(4));
    Settle();
    Shot("formation-hero");
}

}  // namespace
}  // namespace tarvex::test
