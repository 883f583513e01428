// A player's first battles.

#include "game/navigation/guide_util.h"
#include "support/client/client_battle_test.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::test {
namespace {

constexpr int kGuanYu = 1001, kHuaTuo = 1004, kZhugeLiang = 1005;
constexpr int kGuangzong = 103, kHulaoGate = 201;
constexpr int kToastFrames = 60;
constexpr int kClosingWordsFrames = 215;
/// Until a result form has played all its animations.
constexpr int kResultFrames = 120;

class BattleTour : public ClientBattleTest {
protected:
    explicit BattleTour(bool newRole = false) : ClientBattleTest(newRole) {}

    void PictureOfTheResult(const std::string& name) {
        // The form has to be there before its animation frames are counted, and the picture has to
        // be taken before leaving the battle.
        WaitForResultForm();
        RunFrames(kResultFrames);
        Shot(name);
        LeaveBattle();
    }
};

TEST_F(BattleTour, LeadsThroughAVictoryAndADefeat) {
    EnterGame();
    SetHero(kZhugeLiang, 10);
    PlaceHero(kZhugeLiang, 9);
    RunFrames(kToastFrames);

    StartStage(kGuangzong);
    WaitForElement("gag_progress");
    Shot("battle-loading");
    WaitForFight();
    // Stage indexes start at 0, so this stops at the second scene, where the story waits for
    // cav_next.
    FightByTaps([] { return Battle().StageIndex() == 1; });
    WaitForElement("cav_next");
    Settle();
    Shot("battle-story");
    WaitForFight();
    RunFrames(30);
    Shot("battle");

    // Filling MP spares the test a long fight, but the head is tapped only once the skill can
    // really be launched.
    Unit(kOurs, kGuanYu).AddMaxMP();
    WaitFor("the skill", [] { return Unit(kOurs, kGuanYu).IsCanLaunchBigSkill(); });
    TapHead(kGuanYu);
    // The close-up is recognised by its effect on a bystander: another of our units is paused
    // while it plays.
    WaitFor("the close-up", [] { return Unit(kOurs, kHuaTuo).XUnit->IsPaused(); });
    Shot("battle-big-skill");
    FightByTaps();
    PictureOfTheResult("battle-victory");

    WinStages(kHulaoGate - 1);
    StartStage(kHulaoGate);
    WaitForFight();
    RunFrames(30);
    TapRetreat();
    Settle();
    Shot("battle-pause");
    Tap("btn_jixu");
    // Running out of time counts as a defeat, which saves losing the fight by blows. The pause has
    // been left just before, by btn_jixu.
    Battle().CountDownOver();
    PictureOfTheResult("battle-defeat");
}

class PrologueTour : public BattleTour {
protected:
    PrologueTour() : BattleTour(/*newRole=*/true) {}
};

TEST_F(PrologueTour, LeadsANewLordThroughTheOpeningStoryIntoTheCity) {
    // A fragment of settings with its trailing comma.
    Start(R"("OpenCustomSplash": 0, "PlayPrologue": true,)");
    SetDrawing(false);
    ReachLogin();
    Tap("btn_agree");
    Tap("btn_jinru");
    Tap("cav_next");
    Shot("prologue");
    WaitForFight();
    EXPECT_EQ(Battle().GetRemainUnitCount(kOurs), 4) << "the story has brought one more";
    EXPECT_FALSE(Find("lbl_time"));
    // In an ordinary battle this tap leads to the pause; in the prologue it must have no effect.
    TapRetreat();
    EXPECT_FALSE(Battle().IsPause());

    FightByTaps();
    EXPECT_EQ(Battle().GetEnemyRemainUnitCount(), 0);
    RunFrames(kClosingWordsFrames);
    Shot("prologue-end");
    TapAt({100, 100});
    WaitForScreen("StateMainMenu");
    WaitForElement("ipt_srname");
    Settle();
    Shot("prologue-city");
    EXPECT_FALSE(battle::BattleMgr::Instance().isEnter);
    // Once the city is reached, the story must not be due again.
    EXPECT_FALSE(game::GuideUtil::need_guide("GUIDE_INDEX_STORY"));
}

}  // namespace
}  // namespace tarvex::test
