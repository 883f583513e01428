/*
 * Gathers the registration of the consoles and the battle tools in one call.
 */
#include "game/devtools/devtools.h"

#include "game/devtools/battle/battle_tools.h"
#include "game/devtools/consoles/consoles.h"

namespace tarvex::game {

void RegisterDevtools() {
    RegisterConsoles();
    RegisterBattleTools();
}

}  // namespace tarvex::game
