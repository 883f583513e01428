/*
 * Runs a battle from recorded events instead of a simulation. Play() clears the state of the last
 * run and attaches the stream, and OnUpdate() then advances it while the handlers here act on its
 * records. The formation record must come before the units, because each unit that enters claims
 * one of the records lined up from it. A run ends with the recorded result, or with OnCutShort()
 * if the recording gives out first.
 */
#include "game/battle/modes/replay/replay_battle.h"

#include "app/sound/music_mgr.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/lists.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/form_logic.h"
#include "zone/client/hosts/battle_replay.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

UnitDimic CreateUnitDimic(const TVXFormationUnitInfo& info) {
    const auto unit = MakeRef<data::TarvexUnitDimic>();
    unit->templateID = info.templateID;
    unit->IsAwaken = info.isAwaken;
    unit->index = info.index;
    unit->qualityColor = info.qualityColor;
    unit->qualityPlus = info.qualityPlus;
    unit->qualityBreakLevel = info.qualityBreakLevel;
    unit->iconName = info.iconName;
    unit->starCount = info.starCount;
    unit->exp = info.exp;
    unit->level = info.level;
    unit->isSolo = info.isSolo;
    unit->SetActiveSkillList(info.activeSkillList);
    return unit;
}

// Both containers are emptied first, so a repeat does not add its units to those of the last run.
// The formation list is taken once everyone has been placed.
void LineUp(BattleSide& side, const std::vector<Ref<TVXFormationUnitInfo>>& infos) {
    side.ClearUnits();
    side.unitDimicList.clear();
    for (const auto& info : infos) side.Place(side.unitDimicList.emplace_back(CreateUnitDimic(*info)));
    side.formationList = side.Units();
}

}  // namespace

void ReplayBattle::Play(const Ref<Stream>& stream, int rootNumber) {
    taken_.clear();
    // After a finished run isOver is still set, and OnUpdate() would return without noticing the
    // end of the new one. hasOpenedScreen_ is left alone, because the screen outlives a repeat.
    isBegin = isOver = isPause = isShowTreasure = false;
    PrepareStageRoot(rootNumber);
    InitReportReplay(stream);
}

void ReplayBattle::OnUpdate() {
    // An event handled during the update may end the battle and drop the last other reference to
    // it.
    const Ref<ReplayBattle> keepAlive = RefTo(this);
    // A damaged record may throw anywhere in the update; that is logged and then treated as the
    // end of the recording.
    const bool isReadable = CatchAndLog("Playing a recording", [&] { KilnBaseBattle::OnUpdate(); });
    // The update itself may have disposed of the battle or finished it, so this comes before the
    // player is asked for its state.
    if (IsDisposed() || isOver) return;
    // A paused replay is not taken for finished, since a dialog or duel may be holding it. An
    // unreadable one is cut short even so.
    if (!isReadable || (!IsPause() && battleReplay->Player().IsDone())) OnCutShort();
}

void ReplayBattle::OpenScreen() {
    hasOpenedScreen_ = true;
    OpenBattleScreen(kReplayScreen);
}

// ---- Units

void ReplayBattle::OnReportFormation(const TVXReportFormationEvent& record) {
    LineUp(ourSide, record.ourFormation);
    LineUp(enemySide, record.enemyFormation);
    // Line-ups of 5 and 4 make the stage wait for 9 units.
    BattleStage::Instance().LoadingCount = GetRemainUnitCount(kOurForce) + GetRemainUnitCount(kEnemyForce);
}

// Looks for an exact match among the records not yet taken, then for one that IsAlike() accepts,
// and finally makes a bare record with just the template and force. If a side has two units of
// template 7, the first to enter gets the first record and the second the other, because
// OnZoneUnitEnter() marks each as taken.
UnitDimic ReplayBattle::GetUnitDimicByTemplateID(uint8_t force, int templateID) const {
    UnitDimics waiting = SideOf(force).Units();
    std::erase_if(waiting, [&](const UnitDimic& unit) { return data::Holds(taken_, unit); });
    if (const UnitDimic exact = FindUnit(waiting, &data::TarvexUnitDimic::templateID, templateID)) return exact;
    for (const UnitDimic& unit : waiting) {
        if (IsAlike(unit->templateID, templateID)) return unit;
    }
    const auto stranger = MakeRef<data::TarvexUnitDimic>();
    stranger->templateID = templateID;
    stranger->force = force;
    return stranger;
}

void ReplayBattle::OnZoneUnitEnter(zone::ZoneUnit& zoneUnit) {
    const int templateID = zoneUnit.Info->ID;
    const UnitDimic unit = taken_.emplace_back(GetUnitDimicByTemplateID(zoneUnit.Force(), templateID));
    // The line-up does not say as which template an awakened hero fights.
    if (unit->IsAwaken) unit->AwakenTemID = templateID;
    ShowUnit(unit, zoneUnit);
}

void ReplayBattle::Layer_MessageReceived(zone::ZoneLayer& layer, IMessage& message) {
    KilnBaseBattle::Layer_MessageReceived(layer, message);
    // One of whom this client knows nothing never comes, so the stage must not wait for him.
    const auto* added = dynamic_cast<const zone::AddUnitEvent*>(&message);
    if (added && added->Sync && !layer.Templates()->getUnit(added->Sync->TemplateID)) BattleStage::isLoadedAll();
    // Each unit says in its first tick whether it is a summon.
    const auto* entry = dynamic_cast<const SummonEvent*>(&message);
    // Units that enter before the fight begins belong to the line-up and are not announced as
    // reinforcements.
    const auto unit = entry && !entry->IsSummon && isBegin ? layer.GetUnit(entry->object_id) : nullptr;
    if (unit) SignalSlot::ExcAddRescueUnitEvent(unit->Info->ID, unit->Force());
}

// ---- Its course

void ReplayBattle::OnOneVsOneOver(const Duel&, int, bool) {
    isPause = false;
    SignalSlot::ExcBattleStart();
    UnitStageStart();
    ShowBattleAgain();
}

void ReplayBattle::OnReportBegin(const TVXReportBeginEvent&) {
    // Gives back the controls that a duel's record has locked.
    isCanControlUI = isBegin = true;
}

void ReplayBattle::OnReportOver(const TVXReportOverEvent& record) {
    ShowResult(record.IsWin);
}

void ReplayBattle::OnBattleGameOverEvent(bool won) {
    ClearStageEffects();
    // Keeps OnUpdate() from taking the used-up recording for one cut short while the winners
    // cheer.
    isPause = true;
    if (won) app::MusicMgr::Instance().PlayFightEffectMusic("win");
    // The wait is the same after a defeat, which only lacks the music.
    RunLater(kCheerSeconds, [this, won] { BattleStop(won); });
}

void ReplayBattle::OnBtnAutoClicked(ui::WgtExtraControl*) {
    ui::Toast(BATTLE, "NoControlAuto");
}

}  // namespace tarvex::battle
