// The duels: with the guest of the tavern, and with the champion of a stage.

#include "game/features/duel/full/one_vs_one_local.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/features/duel/short/one_vs_one_unit2.h"
#include "platform/engine/services/chance.h"
#include "support/client/client_duel_test.h"
#include "support/client/shown_texts.h"

namespace tarvex::test {
namespace {

using namespace game;

class DuelTour : public ClientDuelTest {
protected:
    /// Takes a picture when that side is so many seconds into such an action.
    void ShootAt(POS_TYPE pos, ACTION_TYPE type, float seconds, const std::string& name) {
        // The fighter is looked up again at each check. The time is compared with >= because
        // frames advance in steps and may jump over the exact second; the type must match too, so
        // an action that ends too early isn't taken for the one wanted.
        WaitFor(name, [&] {
            const DuelFighter& fighter = ShownDuel().GetPlayerByPos(pos)->HeroUnit();
            return fighter.IsPerforming() && fighter.Action()->Type == type && fighter.GetCurTime() >= seconds;
        });
        Shot(name);
    }
};

TEST_F(DuelTour, TheGuestIsMetOnFootAndOnHorseback) {
    EnterTavern();
    Tap("btn_challenge");
    Settle();
    Shot("duel-guest");
    Tap("tbn_hero2");
    Tap("btn_bout");
    // The entity doesn't exist until the bout opens, so it is tested before its units are
    // searched.
    WaitFor("the blows", [] {
        engine::Entity* duel = engine::Entity::Find("OneVsOne");
        return duel && std::ranges::any_of(duel->GetAllInTree<OneVsOneUnit2>(), &OneVsOneUnit2::IsStruck);
    });
    RunFrames(3);
    Shot("duel-short");
    WaitForTavern();
    EXPECT_THAT(Texts(), testing::HasSubstr("Zhang Fei has the better of the bout."));

    // A fixed seed makes the chances fall the same way on each run. The switches then force the
    // ambush that is photographed below.
    engine::Chance::Seed(1);
    Controller().switches.mustSneak = true;
    Controller().switches.mustNotSneak = false;
    Challenge("btn_duel");
    // These calls follow the order of the opening; a moment that has passed would be waited for in
    // vain.
    ShootAt(POS_LEFT, ACTION_F_DEFY, 0.6f, "duel-defiance");
    ShootAt(POS_RIGHT, ACTION_F_DEFY, 1.4f, "duel-answer");
    ShootAt(POS_RIGHT, ACTION_SNEAK_SHOT, 1.1f, "duel-ambush");
    WaitFor("the clash", [] { return ShownDuel().Left().pState == PLAYER_STATE::STATE_RUN; });
    RunFrames(3);
    Shot("duel-clash");
    WaitForExchange();
    TapWidget(*Hud().btnAtt);
    WaitForBigSkillButton();
    // Waiting for the right fighter to be idle makes sure that the next picture shows a fresh hurt
    // from its beginning.
    WaitFor("a blow", [] { return !ShownDuel().Right().HeroUnit().IsPerforming(); });
    ShootAt(POS_RIGHT, ACTION_P_HURT, 0.1f, "duel");
    TapWidget(*Hud().btnBigSkill);
    ShootAt(POS_LEFT, ACTION_P_ATTACK06, 0.85f, "duel-big-skill");
    // One less than the health left, for example 499 of 500, so that the big skill decides the
    // duel and not this call.
    ShownDuel().Right().Info().RecHpChange(ShownDuel().Right().Info().Hp() - 1);
    ShootAt(POS_LEFT, ACTION_F_WIN, 0.8f, "duel-victory");
    WaitForTavern();
}

TEST_F(DuelTour, AChampionIsMetInTheMiddleOfAStage) {
    constexpr int kHulaoGate = 201, kHuaXiong = 1302;
    EnterGame();
    WinStages(kHulaoGate - 1);
    // Switches not named here go back to their defaults. They are set before the stage starts,
    // because its duel opens by itself after the talk.
    Controller().switches = {.random_type = POS_LEFT, .mustNotSneak = true, .mustNotSec = true, .mustNotEsc = true};
    StartStage(kHulaoGate);
    WaitForFight();
    KillAll(kEnemy);
    WaitForElement("cav_next");
    Settle();
    Shot("stage-champion");
    Tap("cav_next");
    Tap("cav_next");
    WaitFor("the duel", [] { return Controller().ShownDuel(); });
    WaitForExchange();
    Shot("stage-duel");
    TapWidget(*Hud().btnAtt);
    ShownDuel().Right().Info().RecHpChange(ShownDuel().Right().Info().Hp() - 1);
    ShootAt(POS_LEFT, ACTION_F_WIN, 0.8f, "stage-duel-won");
    // The battle is paused for the length of the duel, and the end of the pause is the sign that
    // it has taken over again.
    WaitFor("the battle to go on", [] { return !Battle().IsPause(); });
    WaitForFight();
    RunFrames(3);
    EXPECT_EQ(Unit(kEnemy, kHuaXiong).RemainHP(), 0) << "who falls in a duel is dead in the battle too";
    EXPECT_FALSE(Find("cav_left_talk"));
    Shot("stage-after-the-duel");
    // The champion's fall in the duel doesn't end the stage; the enemies still standing have to be
    // beaten before the result form comes.
    KillAll(kEnemy);
    WaitForResultForm();
}

}  // namespace
}  // namespace tarvex::test
