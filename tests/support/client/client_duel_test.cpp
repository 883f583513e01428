/*
 * Takes a test from the city into the tavern and from there into a duel, then waits for the
 * moments at which the player can act. EnterTavern comes first, then Challenge; the waits for the
 * exchange and the big skill ask the duel's HUD, which must be on screen by then.
 */
#include "support/client/client_duel_test.h"

#include "game/features/duel/full/one_vs_one_local.h"
#include "game/features/duel/full/one_vs_one_ui.h"

namespace tarvex::test {

void ClientDuelTest::EnterTavern() {
    EnterGame();
    Settle();
    TapAt(PixelOfBuilding("jiuguan"));
    WaitForTavern();
    // Assigns the whole set of switches at once, so those not named here go back to their
    // defaults.
    Controller().switches = {
        .random_type = game::POS_LEFT, .mustNotSneak = true, .mustNotSec = true, .mustNotEsc = true};
}

void ClientDuelTest::Challenge(const std::string& button) {
    Tap("btn_challenge");
    Settle();
    Tap(button);
    // The button's absence is the sign, as it belongs to the tavern's screen.
    WaitFor("the tavern to make way", [] { return !Find("btn_challenge"); });
}

void ClientDuelTest::WaitForTavern() {
    WaitForElement("btn_challenge");
    WaitForScreen("StateTavern");
    Settle();
}

void ClientDuelTest::WaitForExchange() {
    WaitFor("the exchange", [] { return Hud().btns->ActiveSelf(); });
    Settle();
}

void ClientDuelTest::WaitForBigSkillButton() {
    WaitFor("full anger", [] { return Hud().btnBigSkill->Enable(); });
}

game::OneVsOneLocal& ClientDuelTest::Controller() {
    return game::OneVsOneLocal::Instance();
}

game::Duel& ClientDuelTest::ShownDuel() {
    return Require(Controller().ShownDuel());
}

game::OneVsOneUI& ClientDuelTest::Hud() {
    return Require(game::OneVsOneUI::Get());
}

}  // namespace tarvex::test
