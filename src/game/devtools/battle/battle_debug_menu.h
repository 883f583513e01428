#pragma once

#include "platform/engine/scene/component.h"

namespace tarvex::game {

class DebugMenu;

/// Adds the battle panels to the developers' menu beside it.
class BattleDebugMenu final : public engine::Component {
public:
    static void Describe();
    static void UpdateDebugMenu(DebugMenu& debugMenu);

    /// Opens the screen of the test battles, whose recordings are kept there, or ends what runs and leaves it.
    static void ToggleTestBattles();
};

}  // namespace tarvex::game
