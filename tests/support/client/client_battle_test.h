#pragma once

#include "game/battle/battle.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "support/client/client_test.h"

namespace tarvex::data {
class PvEStageData;
}

namespace tarvex::test {

/// The whole client, for tests that fight. The sample player has won stages 101 and 102, and has four heroes on the
/// field. A frame is 150 ms of a battle at its normal speed.
class ClientBattleTest : public ClientTest {
protected:
    static constexpr int kOurs = 0, kEnemy = 1;

    explicit ClientBattleTest(bool newRole = false) : ClientTest(newRole) {}

    /// Starts the client, with drawing off, and goes into the city.
    void EnterGame(const std::string& settings = {});
    /// Into the first formation. Positions 9 to 11 are the reinforcements'.
    void PlaceHero(int templateId, int position);

    /// Challenges a stage with the first formation, from a screen that stands in for the campaign's. `change` may alter
    /// the stage first. Returns when the battle has been entered, or has failed to.
    void StartStage(int stageID, const std::function<void(data::PvEStageData&)>& change = {});
    /// Until the units fight, or the battle has ended. It reads any dialogue on the way.
    void WaitForFight();
    /// As a player would: taps each head that glows, and each dialogue. Until `done`, or else until the battle is over.
    void FightByTaps(const std::function<bool()>& done = {});
    void WaitForResultForm();
    /// Ends the battle from the outside, and waits for the screen that it came from.
    void LeaveBattle();

    /// Throws when there is none.
    static battle::KilnBaseBattle& Battle();
    static bool IsFighting();
    /// On the field, by its unit template. Throws when it is not there.
    static data::TarvexUnitDimic& Unit(int force, int templateId);
    static void Kill(const data::TarvexUnitDimic& unit);
    static void KillAll(int force);

    /// A control of the HUD.
    void TapWidget(const engine::Component& control);
    /// That of our hero of this template, on the field or waiting.
    void TapHead(int templateId);
    void TapAuto();
    void TapSkip();
    /// Opens the pause dialog.
    void TapRetreat();

    /// The server's reply to the last `StartStage`.
    Ref<protocol::CopyChallengeResultView> challenge;
    /// The screen that `StartStage` starts from.
    static constexpr const char* kLobby = "StateEmpty";

private:
    void ReadDialogue();
};

}  // namespace tarvex::test
