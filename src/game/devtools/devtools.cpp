#include "game/devtools/devtools.h"

#include "game/devtools/consoles/consoles.h"

namespace tarvex::game {

void RegisterDevtools() {
    RegisterConsoles();
}

}  // namespace tarvex::game
