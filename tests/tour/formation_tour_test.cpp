// A new player's first visit to the army.

#include "support/client/deployment_test.h"

namespace tarvex::test {
namespace {

constexpr int kMaChao = 1007, kDiaoChan = 1008, kSunShangxiang = 1009, kZhouYu = 1010;

using FormationTour = DeploymentTest;

TEST_F(FormationTour, DeploysAHeroAndLooksAtAnother) {
    SetDrawing(false);
    EnterCity();
    for (const int hero : {kMaChao, kDiaoChan, kSunShangxiang, kZhouYu}) SetHero(hero, 6);
    OpenArmy();
    DeployFirstHero(9);
    EXPECT_EQ(Standing().size(), 5u);
    SetDrawing(true);
    Settle();
    Shot("formation");
    TapAt(PixelOfPlace(4));
    Settle();
    Shot("formation-hero");
}

}  // namespace
}  // namespace tarvex::test
