#pragma once

#include "game/features/formation/scene/formation_3d_manager.h"
#include "support/client/client_battle_test.h"

namespace tarvex::test {

/// Plays the deployment tab. The sample's player has Zhang Fei on position 1, Guan Yu on 4, Hua Tuo on 6 and
/// Huang Zhong on 7, and Zhuge Liang waits in the strip. Of the reinforcements' positions 9 and 10 are open.
class DeploymentTest : public ClientBattleTest {
protected:
    /// Hero templates by position.
    using Places = std::map<int, int>;

    static game::Formation3DManager& Scene() { return game::Formation3DManager::Instance(); }
    /// By the city's button, until every model stands.
    void OpenArmy();
    /// Until the server has answered and the models have followed.
    void AwaitEdit();

    /// On the body of whoever stands there.
    static engine::Vec2 PixelOfPlace(int pos);
    /// Puts the finger down on the first hero of the strip, until his head comes loose.
    void HoldFirstHero();
    void MoveFinger(engine::Vec2 to);
    void LiftFinger();
    void DeployFirstHero(int pos);
    void DragModel(int pos, engine::Vec2 to);

    static Places Stored();
    /// Fails for a model that is hidden or off its anchor.
    static Places Standing();
};

}  // namespace tarvex::test
