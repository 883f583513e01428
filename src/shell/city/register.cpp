/*
 * Gathers the descriptions of the city's screens, menus, scene behaviours and HUD behind one call,
 * which RegisterShellTypes makes as its last step.
 */
#include "shell/city/register.h"

#include "shell/city/building_menu.h"
#include "shell/city/look_city.h"
#include "shell/city/scene_behaviours.h"
#include "shell/city/state_main_menu.h"
#include "shell/hud/main_ui.h"
#include "shell/hud/mask_camera.h"

namespace tarvex::shell {

void RegisterCity() {
    StateMainMenu::Describe();
    LookCity::Describe();
    BuildingMenu::Describe();
    DescribeSceneBehaviours();
    MainUI::Describe();
    MaskCamera::Describe();
}

}  // namespace tarvex::shell
