/*
 * Runs the descriptions of the battle view classes in one call, so that their members are known to
 * reflection by name; a new described view class needs its line here.
 */
#include "game/battle/view/register.h"

#include "game/battle/view/front_camera.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/battle/view/name_panel.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/battle/view/script_components.h"
#include "game/battle/view/unit_effect_mono.h"
#include "game/battle/view/unit_mono.h"

namespace tarvex::battle {

void RegisterBattleViews() {
    UnitMono::Describe();
    UnitEffectMono::Describe();
    NamePanel::Describe();
    PanelHeadTips::Describe();
    FrontCamera::Describe();
    LootItemMono::Describe();
    DescribeScriptComponents();
}

}  // namespace tarvex::battle
