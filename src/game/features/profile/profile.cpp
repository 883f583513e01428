#include "game/features/profile/profile.h"

#include "game/features/profile/naming_forms.h"
namespace tarvex::game {

void RegisterProfile() {}

void OpenNamingForm() {
    MakeRef<PlayerNameUI>()->Show();
}

}  // namespace tarvex::game
