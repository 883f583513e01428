#include "game/features/profile/profile.h"

#include "game/features/profile/player_name_ui.h"
namespace tarvex::game {

void RegisterProfile() {}

void OpenNamingForm() {
    MakeRef<PlayerNameUI>()->Show();
}

}  // namespace tarvex::game
