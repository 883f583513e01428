#include "game/devtools/consoles/consoles.h"

#include "game/devtools/consoles/fps_mono.h"

namespace tarvex::game {

void RegisterConsoles() {
    FPSMono::Describe();
}

}  // namespace tarvex::game
