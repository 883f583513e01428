// The battles beyond the campaign.

#include "game/battle/results/guild_copy_battle_result_ui.h"
#include "game/toolkit/forms/key_windows.h"
#include "support/client/opponents_test.h"

namespace tarvex::test {
namespace {

constexpr int kFramesIntoAFight = 40;
/// Until a result form has played all its animations.
constexpr int kResultFrames = 120;

class OpponentsTour : public OpponentsTest {
protected:
    // The battle has to be up before frames are counted. The 40 frames then carry it past its
    // opening, so the picture shows a fight under way.
    void PictureOfTheFight(const std::string& name) {
        WaitForBattle();
        RunFrames(kFramesIntoAFight);
        Shot(name);
    }
    void PictureOf(const std::string& element, const std::string& name) {
        WaitForElement(element);
        Settle();
        Shot(name);
    }
};

TEST_F(OpponentsTour, LeadsThroughTheArenaAndItsReplay) {
    EnterGame();
    Visit(kArena);
    Choose(1);
    PictureOfTheFight("arena");
    TapSkip();
    PictureOf("lbl_outcome", "arena-result");
    ReadResult(kArena);
    LogOut();
    EnterCity();
    Visit(kArena);
    PictureOf("btn_go4", "opponents");

    // The fourth choice leads to a report with a replay button instead of a fight, so there is no
    // wait for a battle here.
    Choose(4);
    PictureOf("btn_chakan", "replay-report");
    Tap("btn_chakan");
    WaitForReplay();
    RunFrames(kFramesIntoAFight);
    Shot("replay");
}

TEST_F(OpponentsTour, LeadsThroughTheDungeonATimedStageAndTheLair) {
    EnterGame();
    Visit(kGuild);
    Choose(1);
    PictureOf("btn_zhandou", "guild-dungeon");
    Tap("btn_zhandou");
    WaitForBattle();
    TapSkip();
    WaitForElement("lbl_shengli_gold");
    RunFrames(kResultFrames);
    Shot("guild-result");
    // Calls the form's own handler in place of a tap. The result form must be open by now, which
    // the wait for its gold label sees to.
    ui::KeyWindows::Newest<battle::GuildCopyBattleResultUI>()->jiesuan();
    WaitForScreen(kDungeonScreen);
    Tap("btn_guanbi");
    ExpectNoBattleOn("StateMainMenu");

    Visit(kChronicles);
    Choose(2);
    PictureOfTheFight("timed-battle");
    // Ends the battle by its clock, where the arena and dungeon fights are cut short by a skip.
    Battle().CountDownOver();
    ReadResult(kChronicles);
    ReturnToCity();

    Visit(kLair);
    Choose(2);
    PictureOfTheFight("boss");
}

}  // namespace
}  // namespace tarvex::test
