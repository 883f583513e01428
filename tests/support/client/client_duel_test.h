#pragma once

#include "support/client/client_battle_test.h"

namespace tarvex::game {
class Duel;
class OneVsOneLocal;
class OneVsOneUI;
}  // namespace tarvex::game

namespace tarvex::test {

/// The whole client, for tests that duel. The tavern's guest is Hua Xiong, and Guan Yu rides out against him.
class ClientDuelTest : public ClientBattleTest {
protected:
    /// Starts the client, with drawing off. Its duels have no ambush, instant kill or flight until a test asks for one.
    void EnterTavern();
    /// By the button of the guest's dialog. Returns when the tavern has made way for the duel.
    void Challenge(const std::string& button);
    void WaitForTavern();
    /// Until the stances can be pressed.
    void WaitForExchange();
    void WaitForBigSkillButton();

    static game::OneVsOneLocal& Controller();
    // These throw unless a full duel is on screen.
    static game::Duel& ShownDuel();
    static game::OneVsOneUI& Hud();
};

}  // namespace tarvex::test
