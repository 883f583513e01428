/*
 * Sets the battles up for the client and gives other screens plain functions to act on them.
 * `RegisterBattle` describes the types and installs the cleanup for a login, and `ConnectBattle`
 * subscribes to scene changes and tells `BattleSetup` where to fetch its data. The battle itself
 * stays with `BattleMgr`: the functions that need it ask for it at each call and keep no reference
 * afterwards.
 */
#include "game/battle/battle.h"

#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/hud/register.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/run_time_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/battle/view/register.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/login_scope.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "game/toolkit/toolkit_events.h"
#include "ui/render/stage/loading.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

void RegisterBattle() {
    BattleMgr::Describe();
    StoryManager::Describe();
    RegisterBattleViews();
    RegisterBattleHud();
    // `DisposeStory` may already have called `BattleExit` for a battle that waits for its story,
    // so one login can reach that call twice.
    data::ResetAtLogin([] {
        DisposeStory();
        PanelSingleTips::Hide();
        BattleMgr::Instance().BattleExit();
        TarvexUnit::UseAutoGuard(false);
    });
}

void ConnectBattle() {
    ConnectBattleHud();
    ui::ToolkitEvents::Instance().SceneChosen.Add([](ui::Backdrop::Scene scene) {
        BattleStage::Show(scene == ui::Backdrop::Battle);
        if (scene == ui::Backdrop::Battle) ui::SceneCameras::ChangeCamera(false, false);
    });

    data::BattleSetup& setup = data::BattleSetup::Instance();
    // These sources look the battle up when they are called, so they answer for the battle of that
    // moment and not for the one at connection time.
    setup.templateSource = [] { return BattleMgr::Instance().TemplatesMgr(); };
    setup.configSource = [] { return BattleMgr::Instance().ConfigRow(); };
    setup.lootSource = [] {
        const Ref<KilnBaseBattle> battle = BattleMgr::Instance().clientBattle;
        // Gives an empty `Loot` both without a battle and for a battle that has no list.
        return battle ? battle->GetLootList().value_or(KilnBaseBattle::Loot()) : KilnBaseBattle::Loot();
    };
}

// A battle that is not waiting for the story goes on; only the story is disposed then.
void DisposeStory() {
    if (BattleMgr::Instance().IsWaitingForStory()) {
        ui::Loading::StopLoading(nullptr);
        BattleMgr::Instance().BattleExit();
    }
    StoryManager::Instance().Dispose();
}

void ShowHeadTips() {
    PanelHeadTips::Show();
}

void ShowBattleHud() {
    const BattleMgr& battles = BattleMgr::Instance();
    if (battles.IsInBattle() && battles.isShowUI) PanelBaseBattle::Show();
}

void PlayBattleMusic() {
    if (const Ref<KilnBaseBattle> battle = BattleMgr::Instance().clientBattle) battle->SetBgMusic();
}

void FillRage(bool isOurs) {
    const auto battle = BattleMgr::Instance().BattleAs<RunTimeBattle>();
    if (battle) isOurs ? battle->OurAddMaxMP() : battle->EnemyAddMaxMP();
}

void EndBattleAsWon() {
    // The local reference keeps the battle alive while the panel is being hidden.
    const Ref<KilnBaseBattle> battle = BattleMgr::Instance().clientBattle;
    if (!battle) return;
    PanelUnitControl::Hide();
    battle->ShowResult(true);
}

}  // namespace tarvex::battle
