/*
 * Takes a one-stage fight from two line-ups to a result for the script. setup, or a subclass using
 * the same protected steps, fills both sides and enters the battle. When the units have formed up,
 * OnFormateReady either lets the fight go on or holds it for a duel, which comes back through
 * OnOneVsOneOver. After the end, BattleStop gathers the recordings and calls the script. `our` is
 * needed throughout; an empty `enemy` rules out the duel and leaves the enemy's half out of the
 * replay's record.
 */
#include "game/battle/modes/pvp/kiln_pvp_battle.h"

#include "core/reflection/describe_members.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/duel_candidates.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/protocol/campaign_records.h"
#include "game/protocol/pvp_records.h"
#include "game/toolkit/forms/form_logic.h"
#include "zone/client/hosts/battle_local.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using data::FormationDetail;
using protocol::AdditionType;

constexpr int kArenaScene = 1100001;
constexpr float kRateOfOnePercent = 100;
// The steps that get the duel's mark into the replay.
constexpr int kStepsAroundTheMark = 2, kStepsBeforeTheDuel = 3;

/// As the heroes' table spells it.
std::string CountryOf(AdditionType kingdom) {
    switch (kingdom) {
        case AdditionType::WEIGUO: return "魏国";
        case AdditionType::SHUGUO: return "蜀国";
        case AdditionType::WUGUO: return "吴国";
        // Takes every other value, NONE included, so TakeOurs turns NONE away before it asks.
        default: return "群雄";
    }
}

Ref<TVXFormationUnitInfo> CreateFormationUnitInfo(data::HeroData& hero, int position) {
    const UnitDimic unit = data::TarvexUnitDimic::OfHero(hero, position);
    const Ref<TVXFormationUnitInfo> info = unit->GetFormationUnitInfo();
    info->qualityBreakLevel = unit->qualityBreakLevel;
    // An awakened hero whose table row has no awakened icon is recorded as not awakened.
    info->isAwaken = hero.IsAwaken() && !hero.heroConfig->AwakenIcon.empty();
    info->exp = hero.heroView->exp;
    info->activeSkillList = hero.GetActiveSkillIDList();
    return info;
}

std::vector<Ref<TVXFormationUnitInfo>> FormationUnitInfos(const FormationDetail& lineUp) {
    std::vector<Ref<TVXFormationUnitInfo>> infos;
    for (const auto& [position, place] : lineUp.formation->PosInfo) {
        // Skips a place whose hero is not in the line-up. The others keep their positions, so the
        // gap remains in the record.
        if (const auto hero = lineUp.heros.Get(place->heroId))
            infos.push_back(CreateFormationUnitInfo(*hero, position));
    }
    return infos;
}

}  // namespace

void KilnPVPBattle::Describe() {
    using T = KilnPVPBattle;
    Class<T, KilnBaseBattle> battle("KilnPVPBattle");
    TARVEX_WITH_FIELDS(battle, T, stageName, isPlayRec, isRecordRec).Method("setup", &T::setup);
}

// ---- Setting up

void KilnPVPBattle::setup(const LineUp& ours, const LineUp& theirs, const LuaCallback& luaCallback, bool inPlayRec,
                          bool inRecordRec) {
    isPlayRec = inPlayRec;
    isRecordRec = inRecordRec;
    isRescueInvincible = true;
    preStageName = "PVP_";
    sceneID = kArenaScene;
    ReportTo(luaCallback);
    // Both line-ups are taken before OnEnter, because the resource list and the replay's record
    // are made from them.
    TakeOurs(ours);
    TakeEnemy(theirs);
    OnEnter();
    FightPlainly(true);
}

void KilnPVPBattle::TakeOurs(const LineUp& lineUp, AdditionType addType, int addPer) {
    our = lineUp;
    ourVIPLv = our->roleVip;
    ourSide.InitUnitDimic(*our, kOurForce);
    // NONE has to stop here, or CountryOf would give the bonus to the heroes of its default
    // kingdom.
    if (addType == AdditionType::NONE || addPer < 1) return;
    for (const UnitDimic& unit : ourSide.Units()) {
        if (our->GetHeroData(unit->templateID)->heroConfig->Country != CountryOf(addType)) continue;
        // A reference, so the sum lands in the unit. The property counts hundredths of a percent:
        // 200 already there and an addPer of 15 make 200 + 15 * 100 = 1700. Sixteen bits hold at
        // most 32767, a little over 327 percent.
        std::int16_t& bonus = unit->prop->ExtraAddDamage;
        bonus = ToInt<std::int16_t>(bonus + addPer * kRateOfOnePercent);
    }
}

void KilnPVPBattle::TakeEnemy(const LineUp& lineUp) {
    // Filling `enemy` also permits the duel and adds the enemy's half to the record, so fights
    // against monsters set up enemySide without this method.
    enemy = lineUp;
    enemyVIPLv = enemy->roleVip;
    enemySide.head.name = enemy->roleHead;
    enemySide.headFrame.name = enemy->roleHeadFrame;
    enemySide.InitUnitDimic(*enemy, kEnemyForce);
}

void KilnPVPBattle::ReportTo(const LuaCallback& luaCallback) {
    if (luaCallback) OnPVPResultLua.Add(luaCallback);
}

void KilnPVPBattle::FightPlainly(bool isAuto) {
    ourSide.isAuto = isAuto;
    ourSide.isEnableFeature = false;
    SetOurAutoFight();
    isShowTreasure = false;
}

void KilnPVPBattle::InitEnemyResList(bool /*isAll*/) {
    // There is one stage, so `isAll` changes nothing: the scene's resources replace the list and
    // those of all the enemy's units follow.
    enemySide.formationResList = GetSceneRes(sceneID);
    Append(enemySide.formationResList, GetUnitDimicRes(enemySide.Units(), false));
}

void KilnPVPBattle::InitReplayReportFormation() {
    Require(Scene()).SendReportFormationEvent(FormationEvent());
}

Ref<TVXReportFormationEvent> KilnPVPBattle::FormationEvent() const {
    const auto event = MakeRef<TVXReportFormationEvent>();
    event->stageName = GetStageName();
    event->ourHead = our->roleHead;
    event->ourVip = our->roleVip;
    event->ourName = our->roleName;
    event->ourLevel = static_cast<int16_t>(our->roleLevel);
    event->ourCombatScore = our->roleFightVal;
    event->ourFormation = FormationUnitInfos(*our);
    // Against monsters the record ends here, and a subclass may add them.
    if (!enemy) return event;

    // Head and frame travel in one string: "h12" and "f3" become "h12~f3". Against monsters our
    // head stays bare, as the method has returned by now.
    event->ourHead += "~" + our->roleHeadFrame;
    event->enemyHead = enemy->roleHead + "~" + enemy->roleHeadFrame;
    event->enemyVip = enemy->roleVip;
    event->enemyName = enemy->roleName;
    event->enemyLevel = static_cast<int16_t>(enemy->roleLevel);
    event->enemyCombatScore = enemy->roleFightVal;
    event->enemyFormation = FormationUnitInfos(*enemy);
    return event;
}

void KilnPVPBattle::OnLoadAllUnitEvent() {
    KilnBaseBattle::OnLoadAllUnitEvent();
    OpenBattleScreen(kPVPScreen);
    Require(Scene()).BeginFormate();
}

// ---- The opening duel

bool KilnPVPBattle::isPKable() const {
    // `enemy` is tested first because it is empty against monsters and is dereferenced last.
    return enemy && our->GetSoloHero() && enemy->GetSoloHero();
}

KilnBaseBattle::Duel KilnPVPBattle::GenerateSoloReport() const {
    const auto duel = MakeRef<protocol::SceneDuelView>();
    duel->report = MakeRef<protocol::DuelReportView>();
    // Names only the two duellists. The outcome arrives later, in OnOneVsOneOver.
    duel->report->first = our->GetOneSoloHeroUnit(kOurDuellist, our->GetSoloHero());
    duel->report->second = enemy->GetOneSoloHeroUnit(kEnemyDuellist, enemy->GetSoloHero());
    return duel;
}

void KilnPVPBattle::OnFormateReady() {
    if (!isPKable()) return BattleContinue();
    Require(Scene()).ChangeToWaitState();
    if (recordings.isReplayRecorder) {
        // With a replay the scene takes two steps, the mark and three more steps; without one,
        // just the three. All of them are taken before isPause holds the fight for the panel.
        Step(kStepsAroundTheMark);
        Require(Scene()).SendReportSoloEvent();
    }
    Step(kStepsBeforeTheDuel);
    isPause = true;
    PanelSingleTips* panel = PanelSingleTips::Show();
    // Without a panel nobody would report the duel's end, so it is closed at once as fought out
    // and won by us. The empty report then leaves soloMovie empty.
    if (!panel) return OnOneVsOneOver({}, kFoughtOut, true);
    panel->setup(GenerateSoloReport(), true, DuelCandidatesOf(*our), isPlayRec, isRecordRec);
}

void KilnPVPBattle::OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) {
    // The steps on the far side of the duel, matching those before the mark.
    if (recordings.isReplayRecorder) Step(kStepsAroundTheMark);
    // Kept for BattleStop, which adds it to the movie.
    lastSoloReport = duel;
    KilnBaseBattle::OnOneVsOneOver(duel, resultType, isOurWin);
    BattleContinue();
}

// ---- The end

void KilnPVPBattle::OnBattleGameOverEvent(bool won) {
    KilnBaseBattle::OnBattleGameOverEvent(won);
    RunLater(kCheerSeconds, [this, won] { BattleStop(won); });
}

void KilnPVPBattle::BattleStop(bool won) {
    PanelBaseBattle::Hide();
    const int survivors = won ? GetOurRemainUnitCount() : 0;
    // A win with three survivors gives the script {3, 0} here, but {3, 1, movie} if either
    // recorder is on. After a defeat the survivors are given as 0, however the fight was recorded.
    if (!recordings.isReplayRecorder && !recordings.isValidateRecorder) return OnPVPResultLua.Invoke({survivors, 0});

    isPause = true;
    const auto movie = MakeRef<protocol::FightMovieView>();
    movie->isWin = won ? 1 : 0;
    movie->winType = winType;
    // Both movies are read before the recorder is stopped and its streams are cleared.
    movie->fightMovie = recordings.FightMovie();
    movie->validateMovie = recordings.ValidateMovie();
    if (lastSoloReport) movie->soloMovie.push_back(lastSoloReport);
    battleLocalPlay->StopRecorder();
    recordings.ClearRecorderStream(false);
    OnPVPResultLua.Invoke({survivors, movie->isWin, ToValue(movie)});
}

// ---- The HUD

std::string KilnPVPBattle::GetStageName() const {
    return Msg(PVP, "pvp_tip_51");
}

HeadLook KilnPVPBattle::LordLook(int force) const {
    return SideOf(force).PlayerLook(force == kOurForce ? ourVIPLv : enemyVIPLv);
}

HeadLook KilnPVPBattle::UnitFrames(int force, int templateID) const {
    return force == kOurForce ? KilnBaseBattle::UnitFrames(force, templateID) : enemySide.UnitFrames(templateID);
}

std::string KilnPVPBattle::AutoRefusal() const {
    // GetStageName is virtual, so the refusal carries the subclass's own title, without its
    // spaces: "A B" is shown as "AB".
    return Msg(PVP, "pvp_tip_74", ReplaceAll(GetStageName(), " ", ""));
}

void KilnPVPBattle::OnBtnAutoClicked(ui::WgtExtraControl* sender) {
    if (!isCanControlUI) return;
    // While the controls are locked a click does nothing. After that, isCanManualControlAuto
    // decides between the switch and the reason for refusing it.
    isCanManualControlAuto ? KilnBaseBattle::OnBtnAutoClicked(sender) : ui::Toast(AutoRefusal());
}

void KilnPVPBattle::OnBtnRetreatClicked(ui::WgtExtraControl*) {
    // This kind cannot be left. A subclass that allows it overrides the method.
    if (isCanControlUI) ui::Toast(PVP, "pvp_tip_71");
}

}  // namespace tarvex::battle
