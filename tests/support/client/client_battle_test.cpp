/*
 * Takes a test through a campaign battle, from placing heroes and asking the server for the
 * challenge to the result form and back to the lobby. EnterGame must come first, since everything
 * else runs on its client. StartStage hands the server's reply to BattleMgr, and the waits then
 * look at the battle once per pass while frames run. Taps go through the HUD's controls as a
 * player's would, whereas Kill and LeaveBattle reach into the battle directly.
 */
#include "support/client/client_battle_test.h"

#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/scene/widget_layer.h"
#include "ui/render/stage/loading.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::test {
namespace {

using battle::BattleMgr;
using battle::PanelBaseBattle;
using battle::PanelUnitControl;
using game::ScreenViewMgr;

Ref<data::Formation> Army() {
    return data::CurrentFormations().GetDefaultFormation();
}

/// The heads that show a unit.
PanelUnitControl::Heads Heads() {
    const PanelUnitControl* panel = PanelUnitControl::Get();
    if (!panel) return {};
    PanelUnitControl::Heads heads = panel->formateUnits;
    battle::Append(heads, panel->rescueUnits);
    // Callers use a head's unit without asking whether there is one, so heads without a unit must
    // go here.
    std::erase_if(heads, [](const auto& head) { return !head->unitDimic(); });
    return heads;
}

// Having no battle counts as ended too, so that the waits below also stop when a battle was never
// entered.
bool HasEnded() {
    const auto& battle = BattleMgr::Instance().clientBattle;
    return !battle || battle->IsOver();
}

}  // namespace

void ClientBattleTest::EnterGame(const std::string& settings) {
    // The text is joined inside a JSON object, so settings that are not empty must end with a
    // comma, as in "A": 1, before the splash entry.
    Start(settings + R"("OpenCustomSplash": 0,)");
    // Needs the client's window, and so can only follow Start.
    SetDrawing(false);
    ReachLogin();
    EnterCity();
}

void ClientBattleTest::PlaceHero(int templateId, int position) {
    // The player must own the hero, as its id is read without a check.
    const std::string heroId = data::CurrentRole().GetHeroByTemplateId(templateId)->heroView->id;
    rpc::FormationSession::UpdateHeroPos(Army()->id, static_cast<data::Constants::HeroPositionType>(position), heroId,
                                         [](auto&&...) {}, {});
    WaitFor("the hero's place", [&] { return Army()->GetFormationPos(position) != nullptr; });
    // The push comes before the reply, and until that the wait indicator takes every touch.
    WaitFor("the reply", [] { return !ui::Loading::IsRunning(); });
}

void ClientBattleTest::StartStage(int stageID, const std::function<void(data::PvEStageData&)>& change) {
    ScreenViewMgr::Instance().NavTo(kLobby);
    WaitForScreen(kLobby);

    const auto stage = MakeRef<data::PvEStageData>(data::GameConfigManager::Instance().pveConfig->GetStage(stageID));
    stage->Load();
    // The stage is altered after Load, which fills it, and before the campaign and the battle get
    // it, so both see the change.
    if (change) change(*stage);
    data::PvEData& campaign = data::CurrentCampaign();
    campaign.GoToStage(stageID);
    campaign.SetLastStage(stage);

    // The callback shares this cell with the method, so a reply that comes after the wait has
    // given up still has a place to go.
    const auto reply = MakeRef<Ref<protocol::CopyChallengeResultView>>();
    rpc::PvESession::StartChallenge(stage->stageConfig->DiffType, Army()->id, stageID,
                                    [reply](const auto& items) { *reply = items; }, {});
    WaitFor("the challenge", [&] { return *reply != nullptr; });
    challenge = *reply;
    BattleMgr::Instance().TroopsPVEInit(challenge, Army(), stage, challenge->buff);
}

void ClientBattleTest::ReadDialogue() {
    // Taps once per call at most. The waits call it in each pass, so a dialogue of several pages
    // goes page by page.
    if (const auto next = Find("cav_next")) TapAt(PixelOf(*next));
}

void ClientBattleTest::WaitForFight() {
    WaitFor("the fight", [&] {
        ReadDialogue();
        // Asked after the dialogue, because a tap runs frames in which the battle may end.
        return HasEnded() || (IsFighting() && PanelUnitControl::Get());
    });
}

void ClientBattleTest::FightByTaps(const std::function<bool()>& done) {
    WaitFor("the course of the fight", [&] {
        // Comes before any tap, so nothing more is touched once the test has what it wants.
        if (HasEnded() || (done && done())) return true;
        ReadDialogue();
        for (const auto& head : Heads()) {
            if (!head->unitDimic()->IsCanLaunchBigSkill() && !head->unitDimic()->IsCanFormate()) continue;
            TapWidget(*head->btnHead);
            // One head per pass: the tap has run frames, after which the heads and their units may
            // be others. The next pass collects them anew.
            break;
        }
        return false;
    });
}

void ClientBattleTest::WaitForResultForm() {
    WaitFor("the result", [] { return ui::KeyWindows::Newest<battle::BattleResultUI>() != nullptr; });
}

void ClientBattleTest::LeaveBattle() {
    // The form is optional, so a test may also leave in the middle of a fight.
    if (const auto result = ui::KeyWindows::Newest<battle::BattleResultUI>()) result->Close();
    BattleMgr::Instance().BattleExit();
    ScreenViewMgr::Instance().NavTo(kLobby);
    WaitForScreen(kLobby);
}

battle::KilnBaseBattle& ClientBattleTest::Battle() {
    return *BattleMgr::Instance().clientBattle;
}

bool ClientBattleTest::IsFighting() {
    // HasEnded must be asked first, since Battle() needs a battle to be there. The scene may still
    // be missing while the battle is being set up.
    return !HasEnded() && Battle().Scene() && Battle().Scene()->IsInGuard();
}

data::TarvexUnitDimic& ClientBattleTest::Unit(int force, int templateId) {
    // The battle takes the template before the force, the reverse of this method's order.
    return *Battle().getXUnitDimicByOriTemplateID(templateId, force);
}

void ClientBattleTest::Kill(const data::TarvexUnitDimic& unit) {
    unit.XUnit->OnSoloOver(0);
}

void ClientBattleTest::KillAll(int force) {
    // No frame runs between the calls, so the battle takes its next step with all of them made.
    for (const auto& unit : Battle().GetForceUnit(force)) Kill(*unit);
}

void ClientBattleTest::TapWidget(const engine::Component& control) {
    // The place is worked out at each tap, so a control that has moved is still hit.
    TapAt(ui::WidgetLayer::GetWgtScreen(control.GetEntity()));
}

void ClientBattleTest::TapHead(int templateId) {
    for (const auto& head : Heads()) {
        if (head->unitDimic()->templateID == templateId) return TapWidget(*head->btnHead);
    }
    throw Exception(fmt::format("No head shows the hero {}", templateId));
}

void ClientBattleTest::TapAuto() {
    TapWidget(*Require(PanelUnitControl::Get()).btnAuto);
}

void ClientBattleTest::TapSkip() {
    // In this panel btnEnemyHero is the control that skips, and btnOurHero below is the one that
    // opens the pause dialog.
    TapWidget(*Require(PanelBaseBattle::Get()).btnEnemyHero);
}

void ClientBattleTest::TapRetreat() {
    TapWidget(*Require(PanelBaseBattle::Get()).btnOurHero);
}

}  // namespace tarvex::test
