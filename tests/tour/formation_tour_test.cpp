// A visit to the army.

#include "support/client/army_test.h"

namespace tarvex::test {
namespace {

constexpr int kMaChao = 1007, kDiaoChan = 1008, kSunShangxiang = 1009, kZhouYu = 1010;
/// Until the notice of the army's new power has gone.
constexpr int kNoticeFrames = 80;

using FormationTour = ArmyTest;

TEST_F(FormationTour, DeploysAHeroAndLooksAround) {
    EnterGame();
    // The heroes are set before the army opens, so that its screen is built with them.
    for (const int hero : {kMaChao, kDiaoChan, kSunShangxiang, kZhouYu}) SetHero(hero, 6);
    OpenArmy();
    DeployFirstHero(9);
    EXPECT_EQ(Standing().size(), 5u);
    // Waits out the notice, which would otherwise cover the picture.
    RunFrames(kNoticeFrames);
    Shot("formation");
    TapAt(PixelOfPlace(4));
    Settle();
    Shot("formation-hero");
    Tap("btn_guanbi");
    Tap("tbn_huoban");
    Settle();
    Shot("formation-partners");
}

TEST_F(FormationTour, RaisesABuff) {
    EnterGame();
    OpenBuffs();
    TapRow(1);
    Shot("formation-buffs");
    TapRow(0);
    Tap("btn_shengji");
    // Selecting another row follows the first raise at once, while the wait for the notice comes
    // after it.
    TapRow(2);
    RunFrames(kNoticeFrames);
    Shot("formation-buff-level-up");
    Tap("btn_shengji");
    // The second raise brings up an element of its own; a few frames later its effect is under way
    // and can be photographed.
    WaitForElement("cav_zfsjwz");
    RunFrames(4);
    Shot("formation-buff-raised");
}

TEST_F(FormationTour, PreparesForABattle) {
    EnterGame();
    WinStages(102);
    OpenPrepare();
    Settle();
    Shot("battle-prepare");
    Tap("cav_zgjkuang02");
    TapSkill(1);
    Rest();
    Shot("battle-prepare-skills");
    Tap("btn_guanbi");
    Tap("cav_touying108108");
    Settle();
    Shot("battle-prepare-buff");
    Tap("btn_queding");
    Settle();
    // The tap goes to a point inside the element, and the hero's name appearing proves that it met
    // a hero.
    TapIn("cav_chuzhandi", {258, 110});
    WaitForElement("lbl_wujiangming");
    RunFrames(kNoticeFrames);
    Shot("battle-prepare-hero");
}

}  // namespace
}  // namespace tarvex::test
