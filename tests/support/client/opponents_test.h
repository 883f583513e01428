#pragma once

#include "support/client/client_battle_test.h"

namespace tarvex::test {

/// For the battles that the sample's scripts start from the city's buildings.
class OpponentsTest : public ClientBattleTest {
protected:
    /// A building, and the screen that it opens.
    struct Place {
        const char* building;
        const char* screen;
    };
    static constexpr Place kArena{"jingjichang", "StateArena"}, kGuild{"gonghui", "StateGuild"},
        kWarlords{"qunxiongzhengba", "StateMonthBattle"}, kNorth{"beifa", "StateNorthBattle"},
        kLair{"luanshimowang", "StateWorldBoss"}, kChronicles{"shikongzhanyi", "StateTimePvE"};
    static constexpr const char* kDungeonScreen = "StateGuildCopyInfo";

    /// From the city: drags it until the building shows, and taps that.
    void Visit(const Place& place);
    /// An entry of the list, counted from 1.
    void Choose(int row) { Tap("btn_go" + std::to_string(row)); }
    /// Until the server has answered, the units fight and the HUD shows.
    void WaitForBattle();
    void Fight(int row) {
        Choose(row);
        WaitForBattle();
    }
    /// Waits for the scripts' result and leaves it. Gives "Victory" or "Defeat".
    std::string ReadResult(const Place& place);
    /// From a list.
    void ReturnToCity();
    /// Until a replay has opened its screen and takes orders.
    void WaitForReplay();
    /// Waits for that screen, and expects that nothing is left of the battle.
    void ExpectNoBattleOn(const std::string& screen);

    static Value Lua(const std::string& code);
};

}  // namespace tarvex::test
