#pragma once

#include <string>

namespace tarvex::test {

/// Short cuts for a test whose player is logged in. Each changes the player on the server, through its probe, and
/// returns once the client knows.
class PlayerSetup {
public:
    /// An item, a piece, a formation buff, "gold", "rmby" or "exp". A count below 0 takes money or items away.
    void Grant(const std::string& templateId, int count = 1);
    /// The lord's. A whole client announces it, as it does any new level.
    void SetLevel(int level);
    /// Recruits the hero if need be.
    void SetHero(int templateId, int level, int star = 3, int quality = 1);
    /// From now on exactly the stages up to this id are won; none with 0. Use it while no campaign screen is open.
    void WinStages(int lastStageId, int stars = 5);

protected:
    ~PlayerSetup() = default;

    /// Runs frames until every call has been answered.
    virtual void AwaitAnswers() = 0;
};

}  // namespace tarvex::test
