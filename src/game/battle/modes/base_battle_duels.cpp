// A duel of two generals before a fight, and what its outcome does to them.

#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_scripts.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/story_manager.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/protocol/duel_records.h"
#include "zone/rules/records/validate_events.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

// Every type other than a hero counts as a monster. This decides which of a unit's ids the
// duellist is compared with.
bool IsMonster(const protocol::DuelUnitView& duellist) {
    return duellist.type != protocol::DuelTemplateType::DuelTemplateTypeHero;
}

int ShareOfMaxHP(const TarvexUnit& unit, float factor) {
    // The factor is a fraction, not a number of percent: 1000 maximum HP and a factor of 0.25 give
    // 250.
    return ToInt(static_cast<float>(unit.MaxHP()) * factor);
}

}  // namespace

// ---- Before

void KilnBaseBattle::TryLoadOneVsOne() {
    // A stage without a duel report goes straight on to the fight.
    curStageNormalReport ? LoadBattleSingle(curStageNormalReport, false) : BattleContinue();
}

bool KilnBaseBattle::isCanEnterSingle(const Duel& duel, bool needChoice) const {
    // An incomplete report means no duel. The checks run from the outside in, because each pointer
    // is read through the one before it.
    if (!duel || !duel->report || !duel->report->first || !duel->report->second) return false;
    const protocol::DuelUnitView& ours = *duel->report->first;
    const auto isOurDuellist = [&](const UnitDimic& unit) {
        // When the player will choose, any unit of ours marked isSolo will do. Otherwise the
        // report has already named the duellist, and he must be on our side: a monster is matched
        // by monsterID, a hero by templateID.
        return needChoice ? unit->isSolo : (IsMonster(ours) ? unit->monsterID : unit->templateID) == ours.templateId;
    };
    return std::ranges::any_of(GetForceUnit(kOurForce), isOurDuellist) &&
           getUnitDimicByMonsterID(duel->report->second->templateId, kEnemyForce);
}

void KilnBaseBattle::ShowDuelStep(const Duel& duel, const Ref<protocol::CopyChallengeResultView>& candidates) {
    Require(Scene()).ChangeToWaitState();
    OnUpdate();
    OnUpdate();
    // The buttons stay locked until OnOneVsOneOver() unlocks them, so every way out of the duel
    // has to pass through it.
    isCanControlUI = false;
    PanelSingleTips* panel = PanelSingleTips::Show();
    // Without a panel nobody would report the duel's end. It is closed at once with an empty duel,
    // which unlocks the buttons and brings the stage back but changes nobody's HP.
    if (!panel) return OnOneVsOneOver({}, kFoughtOut, true);
    // A list of candidates is what makes the duel one in which the player chooses. The panel gets
    // the same flag for its recording.
    const bool hasChoice = candidates != nullptr;
    panel->setup(duel, hasChoice, candidates, /*inPlayRec=*/false, /*inRecordRec=*/hasChoice);
}

void KilnBaseBattle::ContinueAfterDuel(const Ref<StoryScript>& story) {
    // When On1V1Over() returns true the battle is not continued here. With no story, or on false,
    // it goes on at once.
    if (!story || !story->On1V1Over(true)) BattleContinue();
}

// The counterpart of OnOneVsOneOver(): this pauses the battle and hides the stage, that one undoes
// both.
void KilnBaseBattle::OnOneVsOneStart() {
    if (PanelUnitControl* heads = PanelUnitControl::Get()) heads->stopGuide();
    isPause = true;
    BattleStage::Show(false);
}

// ---- After

void KilnBaseBattle::ShowBattleAgain() {
    BattleStage::Show(true);
    // Sets the engine's time scale and the automatic fight again from this battle's own values,
    // whatever was in force during the duel.
    SetPrefs();
    SetBgMusic();
}

void KilnBaseBattle::OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) {
    // Both flags are restored outside CatchAndLog. If showing the stage or applying the outcome
    // throws, the battle is still neither paused nor locked.
    isPause = false;
    isCanControlUI = true;
    CatchAndLog("Returning from a duel", [&] {
        ShowBattleAgain();
        // An empty duel stops here, after the stage is back: there is nothing to record and nobody
        // to reward.
        if (!duel) return;
        // The end is recorded, with a tick of its own, before either branch changes the duellists'
        // HP.
        SendValidateSolo(duel, true);
        // There are two sets of rules. The new one changes HP by shares of the maximum, while the
        // other takes over the HP left in the report.
        if (BattleMgr::Instance().GetIsNewSoloResultDeal()) {
            RewardDuelWinner(*duel->report, resultType, isOurWin);
        } else {
            KeepDuelWounds(*duel->report, resultType, isOurWin);
        }
    });
}

void KilnBaseBattle::SendValidateSolo(const Duel& duel, bool isSoloOver) {
    if (!duel) return;
    CatchAndLog("Recording a duel", [&] {
        const protocol::DuelReportView& report = *duel->report;
        const auto event = MakeRef<TVXValidateSoloEvent>();
        event->ourTemplateID = report.first->templateId;
        event->enemyTemplateID = report.second->templateId;
        event->isSoloOver = isSoloOver;
        // The HP left is known only at the end. The event for a duel's start leaves both fields at
        // their defaults.
        if (isSoloOver) {
            event->ourRemainHP = report.first->lastHp;
            event->enemyRemainHP = report.second->lastHp;
        }
        if (Scene()) Scene()->SendValidateSoloEvent(event);
        // Runs one tick right after sending, before the caller goes on.
        OnUpdate();
    });
}

// Monsters are sought by monster id alone. A hero is sought by his original template first and
// then by his current one. The result is null when nobody matches.
TarvexUnit* KilnBaseBattle::FindSoloUnit(const protocol::DuelUnitView& duellist, int force) const {
    const int id = duellist.templateId;
    if (IsMonster(duellist)) return FighterOf(getUnitDimicByMonsterID(id, force));
    if (TarvexUnit* hero = FighterOf(getXUnitDimicByOriTemplateID(id, force))) return hero;
    return getUnitDimicByTemplateID(id, force);  // Some duels name an awakened hero by the template he fights with.
}

// Either duellist may be gone from the field: the other still gets his HP. RewardDuelWinner()
// differs in that it requires both.
void KilnBaseBattle::KeepDuelWounds(const protocol::DuelReportView& report, int resultType, bool isOurWin) const {
    TarvexUnit* ours = FindSoloUnit(*report.first, kOurForce);
    TarvexUnit* enemy = FindSoloUnit(*report.second, kEnemyForce);
    if (ours) ours->OnSoloOver(report.first->lastHp);
    if (enemy) enemy->OnSoloOver(report.second->lastHp);
    // The script hears of the winner last, when the HP from the report is already set, and hears
    // nothing if he was not found.
    if (TarvexUnit* winner = isOurWin ? ours : enemy) CallClientBattle("OnSoloOver", {ToValue(winner), resultType});
}

void KilnBaseBattle::RewardDuelWinner(const protocol::DuelReportView& report, int resultType, bool isOurWin) const {
    TarvexUnit& ours = Require(FindSoloUnit(*report.first, kOurForce));
    TarvexUnit& enemy = Require(FindSoloUnit(*report.second, kEnemyForce));
    const bool isKill = resultType == kInstantKill;
    // Read once, before the loop, since the gain depends on the kind of win and not on who has
    // won.
    const float gain = LuaSoloPercent(isKill ? "GetSoloSeckKill" : "GetSoloWin");
    // Ours first, whoever has won: the recordings show the order.
    for (TarvexUnit* unit : {&ours, &enemy}) {
        // True for the winner on either side. If the enemy has won, isOurWin is false. For our
        // unit the test is true == false, so he loses. For the enemy it is false == false, so he
        // wins.
        if ((unit == &ours) == isOurWin) {
            unit->OnSoloAddMaxHP(ShareOfMaxHP(*unit, gain));
        } else if (isKill) {
            // After an instant kill the loser is left with 0 HP. Otherwise he loses a share of his
            // maximum: with 1000 and a factor of 0.25, that is 250.
            unit->OnSoloOver(0);
        } else {
            unit->OnSoloReduceHP(ShareOfMaxHP(*unit, LuaSoloPercent("GetSoloFailure")));
        }
    }
}

// No answer, or one that is not a number, gives 0. The duel then changes HP by nothing instead of
// failing.
float KilnBaseBattle::LuaSoloPercent(const std::string& functionName) const {
    const Value factor = CallClientBattle(functionName);
    return factor.IsNull() ? 0 : TryParse<float>(factor.ToString()).value_or(0);
}

}  // namespace tarvex::battle
