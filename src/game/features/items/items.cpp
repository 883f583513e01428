#include "game/features/items/items.h"

namespace tarvex::game {

void RegisterItems() {}

}  // namespace tarvex::game
