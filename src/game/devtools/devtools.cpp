#include "game/devtools/devtools.h"

namespace tarvex::game {

void RegisterDevtools() {}

}  // namespace tarvex::game
