/*
 * Starts a fight from a script's settings and answers the script when the player leaves. Both
 * forms of InitCommon fill the enemy's side first and then share Begin, which copies the settings
 * and enters the battle. Against monsters `enemy` stays empty, and LordLook goes by that to show
 * the boss instead of a lord.
 */
#include "game/battle/modes/pvp/battle_pvp_common.h"

#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/formation/formation.h"
#include "game/data/lists.h"
#include "game/toolkit/forms/form_logic.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::battle {

void BattlePVPCommon::InitCommon(const LineUp& ours, const LineUp& theirs, const CommonBattleSettings& settings) {
    TakeEnemy(theirs);
    Begin(ours, settings);
}

void BattlePVPCommon::InitCommon(const LineUp& ours, const UnitDimics& monsters, const CommonBattleSettings& settings) {
    InitEnemy(monsters);
    Begin(ours, settings);
}

void BattlePVPCommon::InitEnemy(const UnitDimics& monsters) {
    enemyMonsterUnitDimicList = monsters;
    enemySide.lorderUnitDimic = data::FirstThat(monsters, [](const UnitDimic& unit) { return unit->isBoss; });
    for (const UnitDimic& unit : monsters) enemySide.Place(unit);
}

void BattlePVPCommon::Begin(const LineUp& ours, const CommonBattleSettings& settings) {
    TakeOurs(ours);
    ReportTo(settings.luaCallback);
    if (settings.luaBackCallback) OnBackLua.Add(settings.luaBackCallback);
    preStageName = "PVP_Common";
    stageName = settings.stageName;
    sceneID = settings.sceneID;
    recordings.isReplayRecorder = settings.isReplayRecorder;
    recordings.isValidateRecorder = settings.isValidateRecorder;
    isPlayRec = settings.inPlayRec;
    isRecordRec = settings.inRecordRec;
    isCanBack = settings.isCanBack;
    // The script's choice stands because this class leaves SetManualContol empty, where the base
    // would put false.
    isCanManualControlAuto = settings.isOurControl;
    isRescueInvincible = true;
    OnEnter();
    FightPlainly(IsAuto());
}

Ref<TVXReportFormationEvent> BattlePVPCommon::FormationEvent() const {
    const Ref<TVXReportFormationEvent> event = KilnPVPBattle::FormationEvent();
    // Against monsters the base returns a record with our half alone, and this adds the other.
    // Against a line-up the list is empty and the base has already done both.
    for (const UnitDimic& unit : enemyMonsterUnitDimicList)
        event->enemyFormation.push_back(unit->GetFormationUnitInfo());
    return event;
}

HeadLook BattlePVPCommon::LordLook(int force) const {
    const bool isMonster = force != kOurForce && !enemy;
    return isMonster ? enemySide.LordLook() : KilnPVPBattle::LordLook(force);
}

std::string BattlePVPCommon::AutoRefusal() const {
    return Msg(PVP, "pvp_tip_82");
}

void BattlePVPCommon::OnBtnRetreatClicked(ui::WgtExtraControl* sender) {
    if (!isCanControlUI || !isCanBack) return KilnPVPBattle::OnBtnRetreatClicked(sender);
    // Confirming only hands the battle to the script, which has to end it; no result is reported
    // from here.
    AskToRetreat([this] { OnBackLua.Invoke({Value(RefTo(this))}); });
}

}  // namespace tarvex::battle
