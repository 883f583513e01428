/*
 * Registers the city's screen, camera, buildings, HUD and small scene components with reflection,
 * so that they can be reached by name.
 */
#include "game/shell/city/register.h"

#include "game/data/login_scope.h"
#include "game/shell/city/building_menu.h"
#include "game/shell/city/look_city.h"
#include "game/shell/city/scene_behaviours.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/hud/main_ui.h"
#include "game/shell/hud/mask_camera.h"

namespace tarvex::game {

void RegisterCity() {
    StateMainMenu::Describe();
    LookCity::Describe();
    BuildingMenu::Describe();
    DescribeSceneBehaviours();
    MainUI::Describe();
    MaskCamera::Describe();
    // A new login must not find the city kept from the one before.
    data::ResetAtLogin(&StateMainMenu::ClearScene);
}

}  // namespace tarvex::game
