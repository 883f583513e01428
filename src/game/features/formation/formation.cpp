#include "game/features/formation/formation.h"

namespace tarvex::game {

void RegisterFormation() {}

}  // namespace tarvex::game
