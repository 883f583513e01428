#pragma once

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "support/rpc/player_test.h"

namespace tarvex::test {

/// For a reply that the test does not need.
inline constexpr auto kIgnore = [](const auto&...) {};

/// Plays the local server's game through the client's own stubs, with no screens.
class WorldTest : public PlayerTest {
protected:
    void SetUp() override;

    /// Waits for all answers, and expects that none was a refusal.
    void Succeed();
    /// Begins and ends a campaign battle of the first army as the client does, which reports a loss as no survivor.
    void FightStage(int stageId, int survivors);
    /// Sends one of the operations that only scripts have.
    template <class... Values>
    void Send(rpc::ServiceCall::Facet facet, const char* operation, const Values&... arguments) {
        rpc::ServiceCall(facet, operation, arguments...).Send();
    }

    static protocol::RoleView& Role() { return *data::CurrentRole().roleView; }
    static protocol::HeroView& Hero(int templateId);
    /// The hero's own value of a property, and the bonus.
    static std::pair<int, int> Property(int templateId, const std::string& code);
    static int Power();
    /// Of "gold", "rmby" or any template of item.
    static int Held(const std::string& templateId);
    /// The id of the first item of that template.
    static std::string IdOf(const std::string& templateId);
    /// All that the client knows of the player, in an order that does not depend on how it came to know.
    static std::string Snapshot();
};

}  // namespace tarvex::test
