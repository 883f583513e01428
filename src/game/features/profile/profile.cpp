#include "game/features/profile/profile.h"

namespace tarvex::game {

void RegisterProfile() {}

}  // namespace tarvex::game
