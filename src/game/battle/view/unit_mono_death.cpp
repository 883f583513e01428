/*
 * Carries a unit through its death on the battle screen and praises whoever kills. OnDead marks
 * the unit dead, clears its buffs, announces the death and then starts the routine that plays the
 * death action. The announcement goes in order through the talk line, loot, the death effect, the
 * kill event and first blood, and a unit that killed itself stops after the effect. Apart from
 * that path, onKillUnitEvent counts this unit's own kills and turns the count into a streak tip.
 */
#include <fmt/format.h>

#include "app/lang_manager.h"
#include "app/sound/music_mgr.h"
#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "game/battle/hud/tips_panels.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/battle/view/name_panel.h"
#include "game/battle/view/unit_mono.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "ui/widgets/child_search.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::battle {
namespace {

struct KillTip {
    const char* sound;
    const char* textKey;
};

constexpr KillTip kFirstBlood{"FirstBlood", "tips_first_blood"};
/// From a unit's second kill on.
constexpr KillTip kStreaks[] = {{"DoubleKill", "tips_double_kill"},
                                {"TripleKill", "tips_triple_kill"},
                                {"QuadraKill", "tips_quadra_kill"},
                                {"PentaKill", "tips_penta_kill"}};
/// Where loot comes from in a model without a chest bone.
constexpr float kChestHeight = 1.3f;

void showTips(const KillTip& tip, int killerID) {
    app::MusicMgr::Instance().PlayFightEffectMusic(tip.sound);
    // The sound plays in a developer's test battle too; only the panel is left out.
    if (BattleMgr::Instance().isRunTimeBattle()) return;
    if (PanelTips* panel = PanelTips::Show())
        panel->setup(app::LangManager::GetMsg(app::LangMsgType::BATTLE, tip.textKey), killerID);
}

}  // namespace

void UnitMono::OnDead(const zone::UnitDeadEvent& dead) {
    // Set first, because playAction refuses a dead unit and the routine started below reads the
    // flag again.
    isDead_ = true;
    CatchAndLog("A unit's death", [&] {
        Debuger::Log(fmt::format("OnDead called. dead:{};{}", unit_->UnitName(), unitDimic_->name));
        ClearDimicBuff();
        if (namePanel_) namePanel_->freshHPMP();
        AnnounceDeath(dead.attacker_id);
    });
    // Started outside the guarded block, so an error logged there does not keep the unit from
    // playing its death.
    StartRoutine(AsynicPlayDeadAction(unitDimic_->isRealDead));
}

void UnitMono::AnnounceDeath(int attackerID) {
    data::TarvexUnitDimic& record = *unitDimic_;
    const bool isSelfKill = attackerID == UnitID();
    record.ExcOnDead();
    SignalSlot::ExcUnitTalkLineEvent(record.templateID, record.monsterID, TalkLineType::Dead, unit_->Force());
    if (record.isRealDead) {
        CatchAndLog("Dropping loot", [&] { showLoots(); });
        // Before the effect of the death itself, which would go with the others.
        record.ExcClearAllEffect();
    }
    launchEffect(unit_->zoneUnit->Info->DeadEffect, 0, isSelfKill);
    if (isSelfKill) return;
    if (record.isRealDead) SignalSlot::ExcKillUnitEvent(attackerID, unit_->UnitTemlateID(), unit_->Force(), UnitID());
    // Units of force 0 can fall without using up first blood.
    if (Force() != 0) ShowFirstBlood(attackerID);
}

void UnitMono::ShowFirstBlood(int attackerID) {
    BattleMgr& manager = BattleMgr::Instance();
    const bool isFirstStage = manager.clientBattle && manager.clientBattle->StageIndex() == 0;
    // The exchange comes last in the condition, so the flag is used up only when kills are shown
    // and the first stage is running. Later deaths then find it set and show nothing.
    if (manager.isShowKill && isFirstStage && !std::exchange(manager.isEnermyFirstDead, true))
        showTips(kFirstBlood, attackerID);
}

void UnitMono::showLoots() {
    if (Force() == 0 || !unitDimic_->IsHasLoot()) return;
    const engine::Entity* chest = ui::getChildBone(GetEntity(), "Chest_Buff");
    // The list is emptied as it is handed over, so the same loot cannot be scattered twice.
    LootItemMono::Scatter(chest ? chest->Position() : GetEntity().Position() + engine::kUp * kChestHeight,
                          std::exchange(unitDimic_->lootList, {}));
}

Routine UnitMono::AsynicPlayDeadAction(bool isDead) {
    Debuger::Log(fmt::format("AsynicPlayDeadAction. isDead:{}", isDead));
    while (!animaterMono_) co_await NextStep();
    // The wait above can take many steps, so the flag is checked again and a unit no longer marked
    // dead keeps its pose.
    if (isDead_) animaterMono_->PlayDead(isDead);
}

void UnitMono::AlphaEndDestroy() {
    app::SceneRoots::ReleaseDestroy(&GetEntity());
}

void UnitMono::onKillUnitEvent(int killerID) {
    const BattleMgr& manager = BattleMgr::Instance();
    if (!manager.isShowKill || killerID != UnitID() || (manager.isTroopsPVEBattle() && Force() != 0)) return;
    // Index into kStreaks: the first kill gives -1 and no tip, the second gives 0 for DoubleKill,
    // the fifth gives 3 for PentaKill, and from the sixth on the index is past the table and
    // nothing shows.
    const int streak = ++killUnitCount_ - 2;
    if (streak < 0 || streak >= std::ssize(kStreaks)) return;
    if (manager.isShowLog)
        Debuger::Log(fmt::format("killUnitCount={} tips={}", killUnitCount_, kStreaks[streak].textKey));
    showTips(kStreaks[streak], killerID);
}

}  // namespace tarvex::battle
