/*
 * Shows and hides the running stage, counts down its loading units and converts positions between
 * zone and scene.
 */
#include "game/battle/modes/battle_stage.h"

#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/loot_item_mono.h"

namespace tarvex::battle {

void BattleStage::Show(bool show) {
    if (PanelBaseBattle* top = PanelBaseBattle::Get()) top->setVisible(show);
    PanelUnitControl::Toggle(show);
    if (const auto root = Instance().CurrentRoot) root->SetActive(show);
}

void BattleStage::isLoadedAll() {
    int& count = Instance().LoadingCount;
    if (BattleMgr::Instance().isShowLog) Debuger::Log("LoadingCount=" + std::to_string(count));
    // With a count of 2, the first call leaves 1 and the second reaches 0 and raises the event.
    // Further calls do nothing, so the count must be set before the first unit reports.
    if (count > 0 && --count == 0) SignalSlot::ExcLoadAllUnitFinishEvent();
}

void BattleStage::AutoColectLootItem() {
    app::SceneRoots::GetRoot(LootItemMono::kRootName).Broadcast("AutoColect");
}

engine::Vec3 BattleStage::GetK3DPosByUnitCell(float x, float y) {
    // With a zoneheight of 10, y 3 becomes z 7, and GetUnitPosByK3DPos turns 7 back into 3. Change
    // both together.
    return {x, 0, static_cast<float>(Instance().zoneheight) - y};
}

engine::Vec2 BattleStage::GetUnitPosByK3DPos(Vec3 V3Pos) {
    return {V3Pos.x, static_cast<float>(Instance().zoneheight) - V3Pos.z};
}

}  // namespace tarvex::battle
