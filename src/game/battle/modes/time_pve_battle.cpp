/*
 * Runs a campaign stage as a chain of scenes against the player's formation, with a variant for
 * solo stages that can bring endless reinforcements and deal loot by counted deaths. stageIndex
 * selects the current scene, and monsters, lord, duel and stage name are derived from it. Each
 * scene goes through loading, formation and an optional duel before the fight, then the index
 * moves on and the enemy side is rebuilt. At the end the validation recording and the collected
 * items go to the stop handler.
 */
#include "game/battle/modes/time_pve_battle.h"

#include "app/assets/loader_utils.h"
#include "core/reflection/describe_members.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/duel_candidates.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/data/constants.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/lists.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/protocol/campaign_records.h"
#include "game/toolkit/helpers/scripts.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using Loot = KilnBaseBattle::Loot;

// Supplies the cap on endless reinforcements and the gaps between loot drops; see ReadConfig.
constexpr const char* kConfigScript = "script.State.StateTimePvE.TimePvEConfig";
/// In these the player does not choose the duellist.
const std::vector<int> kStagesOfFixedDuels = {102, 112, 122, 132};
// Endless reinforcements are numbered upwards from here.
constexpr int kFirstEndlessPosition = 10;

/// Ordinary items of one template become one entry.
Loot ComposeItems(const Loot& dealt) {
    Loot composed;
    for (const auto& item : dealt) {
        const auto row = data::PveConfigManager::Instance().GetDropItemInfo(item->templateId);
        const auto same =
            data::FirstThat(composed, [&](const auto& had) { return had->templateId == item->templateId; });
        // Merging needs a known configuration row and the ordinary item type. Two entries of
        // template 7 with 2 and 3 pieces become one with 5; other kinds stay separate entries even
        // if their template is the same.
        if (same && row && row->ItemType == protocol::ItemType::DefaultItemType) {
            same->num += item->num;
        } else {
            // A copy, because a later merge raises its count and must not alter the item that was
            // dealt.
            composed.push_back(MakeRef<protocol::ItemView>(*item));
        }
    }
    return composed;
}

std::string getSoloItemStrings(const Loot& items) {
    std::string text;
    // Each entry ends with a semicolon, the last included: "7,5;9,1;". No items give an empty
    // string.
    for (const auto& item : items) text += FormatText("{0},{1};", item->templateId, item->num);
    return text;
}

}  // namespace

void TimePvEBattle::Describe() {
    using T = TimePvEBattle;
    Class<T, KilnBaseBattle> battle("TimePvEBattle");
    battle TARVEX_METHODS(T, setup, GetCurrScene, GetRescueHeroList);
}

// ---- Setting up

void TimePvEBattle::setup(const Ref<data::TimePvEStageData>& stageData, BattleStopHandler handler) {
    recordings.isValidateRecorder = true;
    ReadConfig();
    OnBattleStop = std::move(handler);
    mStageData = stageData;
    // Needed before GetCurrScene is first called, which compares stageIndex with this count.
    stageCount = Count(mStageData->Scenes);
    preStageName = "TimePvE_";
    if (mStageData->IsSolo()) neverEndRescueList = GetCurrScene()->GetNeverEndRescue();
    ourSide.InitUnitDimic(*mStageData->MyFormation, kOurForce);
    InitMonsterUnitDimic();
    // Comes last: the config, the stage data and both sides must be in place when the battle is
    // entered.
    OnEnter();
}

void TimePvEBattle::ReadConfig() {
    const ui::Script config = ui::Script::Module(kConfigScript);
    // A value missing from the script leaves the member as it is. Without gaps, GetLootList deals
    // nothing.
    if (const Value most = config.Get("maxHelpHeroNum"); !most.IsNull()) maxHelpHeroNum = Parse<int>(most.ToString());
    if (const Value gaps = config.Get("randomNum"); !gaps.IsNull()) {
        // A text such as "3,5,4" gives three possible gaps, from which one is drawn after each
        // drop.
        for (const std::string& gap : Split(gaps.ToString(), ',')) randomLst.push_back(Parse<int>(gap));
    }
}

Ref<data::TimePvESceneData> TimePvEBattle::GetCurrScene() const {
    // Null past the last scene. Other methods here use the result unchecked, so they may be called
    // only while stageIndex is below stageCount.
    return stageIndex < stageCount ? mStageData->Scenes[stageIndex] : nullptr;
}

void TimePvEBattle::InitMonsterUnitDimic() {
    data::TimePvESceneData& scene = *GetCurrScene();
    sceneID = scene.Scene->ResID;
    enemySide.ClearUnits();
    for (const UnitDimic& unit : scene.MonsterDimicDic().Values()) {
        // The drop list is set on reinforcements too, though they are not placed below. With
        // endless reinforcements no unit gets one here.
        if (!isNeverEndRescue()) unit->lootList = scene.GetMonsterDropItems(unit->monsterID);
        // Only field positions are placed; monsters at higher positions are held back from the
        // field at the start of the scene.
        if (unit->index < data::Formation::kFieldPositions) enemySide.Place(unit);
    }
}

ResNames TimePvEBattle::GetStageEnemyResName(int index, bool isOnlyModel) {
    // Lets a caller ask for the scene after the last one and get an empty list.
    if (index >= stageCount) return {};
    data::TimePvESceneData& scene = *At(mStageData->Scenes, index);
    ResNames names = GetSceneRes(scene.Scene->ResID);
    // Takes in the whole monster list, reinforcements included, unlike the placing in
    // InitMonsterUnitDimic.
    Append(names, GetUnitDimicRes(scene.MonsterDimicDic().Values(), isOnlyModel));
    return names;
}

// ---- A scene

void TimePvEBattle::OnLoadAllUnitEvent() {
    KilnBaseBattle::OnLoadAllUnitEvent();
    game::ScreenViewMgr& screens = game::ScreenViewMgr::Instance();
    // The screen is set up for the first scene only; later scenes go on under it. If there is no
    // such screen to renew, the top one is replaced.
    if (stageIndex == 0 && !screens.Renew(kTimedScreen)) screens.ReplaceTop(kTimedScreen);
    Require(Scene()).BeginFormate();
}

void TimePvEBattle::OnFormateReady() {
    const data::TimePvESceneData& scene = *GetCurrScene();
    const bool needChoice = !data::Holds(kStagesOfFixedDuels, mStageData->Stage->ID);
    // The fight starts directly when the scene has no duel or when the duel cannot be entered with
    // the units at hand.
    if (scene.Scene->IsPK < 1 || !isCanEnterSingle(scene.SoloReport, needChoice)) return BattleContinue();
    // A null view means that the player is not asked, as in the stages with fixed duels.
    ShowDuelStep(scene.SoloReport, needChoice ? GenerateCopyChallengeResultView() : nullptr);
}

Ref<protocol::CopyChallengeResultView> TimePvEBattle::GenerateCopyChallengeResultView() const {
    const auto view = DuelCandidatesOf(*mStageData->MyFormation);
    // The old list is moved out and walked while the view's emptied list is refilled. Heroes
    // without a fighter are left out, and the others show their present health instead of the
    // formation's.
    for (const auto& candidate : std::exchange(view->duelCandidate, {})) {
        const TarvexUnit* fighter = FighterOf(getXUnitDimicByOriTemplateID(candidate->templateId, kOurForce));
        if (!fighter) continue;
        candidate->hp = candidate->lastHp = fighter->CurrentHP();
        view->duelCandidate.push_back(candidate);
    }
    return view;
}

void TimePvEBattle::OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) {
    KilnBaseBattle::OnOneVsOneOver(duel, resultType, isOurWin);
    // The end of the duel itself resumes the battle; no story comes between as in the prologue.
    BattleContinue();
}

void TimePvEBattle::OnIntoNext() {
    // With nobody left in our formation the stage counts as lost, even if more scenes follow.
    if (ourSide.formteUnitDic.empty()) return ShowResult(false);
    // The index must move before the enemy side is rebuilt, since the monsters are read from the
    // current scene. The base class then enters a scene that is already filled.
    ++stageIndex;
    InitMonsterUnitDimic();
    KilnBaseBattle::OnIntoNext();
}

// ---- A solo stage

void TimePvEBattle::AddRescueUnit(int force) {
    if (force == kOurForce || !isNeverEndRescue()) return KilnBaseBattle::AddRescueUnit(force);
    // At the cap, or when no kind is free, no reinforcement comes and the call has no effect.
    const UnitDimic unit = resueHeroNum < maxHelpHeroNum ? GetRandomRescue() : nullptr;
    if (!unit) return;
    // The first one gets position 10, the next 11 and so on. The counter rises only for a unit
    // that was found, so the numbers have no gaps.
    unit->index = unit->rescueIndex = kFirstEndlessPosition + resueHeroNum++;
    AddRescueUnit(unit);
}

UnitDimic TimePvEBattle::GetRandomRescue() const {
    // A kind is eligible only while no enemy unit with its template is found, which keeps two of a
    // kind from being fielded together.
    const UnitDimic kind = data::AnyOf(data::AllThat(neverEndRescueList, [&](const UnitDimic& unit) {
        return !getXUnitDimicByOriTemplateID(unit->templateID, kEnemyForce);
    }));
    // The record comes from the monster's configuration, as the caller writes positions into it;
    // the list entry serves only to name the kind.
    return kind ? data::HeroMonsterConfig::QueryHeroMonsterByID(kind->monsterID)->GetUnitDimic() : nullptr;
}

std::optional<Loot> TimePvEBattle::GetLootList() {
    const Loot& items = mStageData->SoloItems;
    // The stage's items are dealt in order, one at a time. The size of awardItems is both the
    // number already dealt and the index of the next, so dealing ends when it reaches the size of
    // the list.
    if (!mStageData->IsSolo() || randomLst.empty() || awardItems.size() >= items.size()) return {};
    // Each call counts one death. With a gap of 3, two calls return nothing and the third deals an
    // item, after which a new gap is drawn.
    if (--deathsUntilLoot_ != 0) return {};
    deathsUntilLoot_ = data::AnyOf(randomLst);
    return Loot{awardItems.emplace_back(items[awardItems.size()])};
}

// ---- The end

void TimePvEBattle::OnBattleGameOverEvent(bool won) {
    KilnBaseBattle::OnBattleGameOverEvent(won);
    // The stop waits for the cheering, so the handler runs after the outcome has been seen on the
    // field.
    RunLater(kCheerSeconds, [this] { BattleStop(); });
}

void TimePvEBattle::BattleStop() {
    PanelBaseBattle::Hide();
    // Taken out of its member, so the result is handed over at most once.
    const BattleStopHandler handler = std::exchange(OnBattleStop, nullptr);
    if (!handler) return;
    // The recording has to be fetched before the next line clears the stream.
    mStageData->validateMovie = recordings.ValidateMovie();
    recordings.ClearRecorderStream(false);
    const auto items = mStageData->IsSolo() ? std::optional(ComposeItems(awardItems)) : std::nullopt;
    // A lost battle reports 0 remaining units, whoever still stands. Outside solo stages the item
    // text is empty and the list absent, which differs from a solo stage that dealt nothing: there
    // the list is present but empty.
    handler(isWin ? GetOurRemainUnitCount() : 0, items ? getSoloItemStrings(*items) : "", items, mStageData);
}

// ---- What the HUD and the scripts ask

std::string TimePvEBattle::GetStageName() const {
    // Scenes are counted from 1 for display: index 0 of 3 reads as the stage's name followed by
    // "1/3".
    return FormatText("{0} {1}/{2}", mStageData->Stage->Name, stageIndex + 1, stageCount);
}

Ref<data::HeroMonsterConfig> TimePvEBattle::GetCurrEnemyLord() const {
    return data::HeroMonsterConfig::QueryHeroMonsterByID(GetCurrScene()->Scene->LordID);
}

HeadLook TimePvEBattle::LordLook(int force) const {
    // Only the enemy's look comes from the scene's lord, so it can change from scene to scene. A
    // scene without a known lord gives an empty look.
    if (force == kOurForce) return KilnBaseBattle::LordLook(force);
    const auto lord = GetCurrEnemyLord();
    if (!lord) return {};
    return {app::LoaderUtils::LoadImage(data::Constants::PATH_ICON_ITEM, lord->icon()), lord->GetQualitySpriteName(),
            lord->GetQualityAdvanceSpriteName()};
}

std::vector<Ref<data::HeroData>> TimePvEBattle::GetRescueHeroList() const {
    const data::FormationDetail& lineUp = *mStageData->MyFormation;
    std::vector<Ref<data::HeroData>> heroes;
    for (const auto& [position, place] : lineUp.formation->PosInfo) {
        // Positions from kFieldPositions on belong to the reinforcements. The heroes follow the
        // order of PosInfo.
        if (position >= data::Formation::kFieldPositions) heroes.push_back(lineUp.heros.Get(place->heroId));
    }
    return heroes;
}

KilnBaseBattle::Cast TimePvEBattle::GetOneEnemy() const {
    const UnitDimic unit = data::AnyOf(GetForceUnit(kEnemyForce));
    return CastOf(unit ? GetCurrScene()->GetMonsterById(unit->monsterID) : nullptr, unit);
}

KilnBaseBattle::Cast TimePvEBattle::GetEnemyById(int templateId) const {
    const auto monster = GetCurrScene()->GetMonsterById(templateId);
    // The monster is found by its id, but its unit by the resource number of its template, so the
    // two lookups take different keys. An unknown monster gives a cast with neither.
    return CastOf(monster, monster ? getXUnitDimicByOriTemplateID(monster->Template->Resourc, kEnemyForce) : nullptr);
}

}  // namespace tarvex::battle
