/*
 * Carries a campaign battle from its setup through its scenes, up to the point where the result is
 * worked out. `setup` has to come first, because it stores the server's reply, the formation and
 * the stage that the later steps read; it ends by starting a coroutine that enters the battle once
 * the story's resources are loaded. After that the overrides move things on: units loaded,
 * formation ready, scene won, march to the next scene. `stageIndex` ties them together, as it
 * selects the scene with its monsters, its duel and its story. Kills and times are gathered on the
 * way for the stars.
 */
#include "game/battle/modes/troops_pve_battle.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/format.h"
#include "core/text/strings.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/battle_scripts.h"
#include "game/battle/modes/story_manager.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/form_manager.h"
#include "ui/render/stage/loading.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

/// In the record of the stories that have been shown, the first scene's comes after the stage's opening.
constexpr int kFirstSceneStoryStep = 2;

// One monster of the first scene with `isFormate` set is enough. A stage without scenes counts as
// not fought, and the test for that must stay first because `front()` needs an element.
bool HasBeenFought(data::PvEStageData& stage) {
    return !stage.Scenes.empty() && std::ranges::any_of(stage.Scenes.front()->GetBattleMonsters().Values(),
                                                        [](const UnitDimic& unit) { return unit->isFormate; });
}

}  // namespace

void TroopsPVEBattle::Describe() {
    using T = TroopsPVEBattle;
    Class<T, KilnBaseBattle> battle("TroopsPVEBattle");
    TARVEX_WITH_FIELDS(battle, T, isStorySingle, formation, stage, isShowFirstTip, levelWeal, buff, maxKillNum, minTime,
                       maxTime);
    // `OnHeroCaptureClose` has to stay in this list: once a captured hero is offered,
    // `OnChallengeEnded` leaves the result form to the script, which asks for it through this
    // method.
    battle TARVEX_METHODS(T, setup, InitOurUnitDimic, OnAddCopyBattleBuff, SelectBgMusic, PreloadStoryRes, FreshTime,
                          OnHeroCaptureClose);
}

// ---- Setting up

void TroopsPVEBattle::setup(const Ref<protocol::CopyChallengeResultView>& items, const Ref<data::Formation>& army,
                            const Ref<data::PvEStageData>& stageData, int buffID) {
    lootItems_ = items;
    formation = army;
    stage = stageData;
    buff = buffID;
    // A second try needs fresh monsters.
    if (HasBeenFought(*stage)) stage->Load();
    preStageName = "Troops_";
    stageCount = Count(stage->Scenes);
    // Goes with `OnChallengeEnded`, which uploads the recording for big stages only.
    recordings.isValidateRecorder = stage->stageConfig->IsBigStage();

    AllotLoot();
    SelectBgMusic();
    // The buff step passes our units to the script, so they must be lined up before it.
    // `InitEnemyFormate` relies on `stageCount` from above for its range check.
    InitOurUnitDimic(*formation);
    OnAddCopyBattleBuff();
    InitEnemyFormate();
    StartRoutine(EnterWithStory());
}

// Takes the configuration out of `BattleMgr` while the story loads and puts it back just before
// `OnEnter`. Without a story to load, the callback runs inside `PreloadStoryRes`, so the wait
// below finds `isEnter` set already.
Routine TroopsPVEBattle::EnterWithStory() {
    // The script may take its time, or never call back. Until it does, no battle counts as entered.
    BattleMgr& battles = BattleMgr::Instance();
    const data::BattleConfigType config = std::exchange(battles.battleConfig, data::BattleConfigType::Defalut);
    battles.isEnter = false;
    ui::Loading::StartLoading();
    // Must be taken before the preload starts, or a form that the story opens at once would
    // already be in the list and the wait would not notice it.
    const ui::FormList forms = ui::VxUIFormManager::Instance().Forms();
    PreloadStoryRes(WhileRunning([this, config] {
        BattleMgr::Instance().isEnter = true;
        BattleMgr::Instance().battleConfig = config;
        OnEnter();
    }));
    // The wait bars a second challenge. Once the story shows a form, the player must be able to answer it.
    co_await WaitUntil([&] { return battles.isEnter || ui::VxUIFormManager::Instance().Forms() != forms; });
    // Here the wait has ended on a form of the story, which the loading screen would cover. The
    // callback can still enter the battle later.
    if (!battles.isEnter) ui::Loading::StopLoading(nullptr);
}

void TroopsPVEBattle::AllotLoot() {
    Loot loot = ChestLootOf(lootItems_->items);
    if (BattleMgr::Instance().isShowLog) Debuger::Log(FormatText("lootItemList.Count={0}", loot.size()));
    stage->allotStageLoots(loot);
}

// `BGM` may hold several titles parted by commas, of which one is used: with "a,b" and "a" picked,
// the path ends in "bg/a.assetBundles". If the list or the picked title is empty, `CurBattleMusic`
// keeps its value.
void TroopsPVEBattle::SelectBgMusic() {
    const std::string& titles = stage->stageConfig->BGM;
    const std::string title = titles.empty() ? "" : data::AnyOf(Split(titles, ','));
    if (!title.empty()) CurBattleMusic = FormatText("/res/tarvex/sound/bg/{0}.assetBundles", title);
}

// Clears our side first, so that a script may repeat this with another army without mixing the
// two. A hero that the role does not have is skipped, and its position stays empty.
void TroopsPVEBattle::InitOurUnitDimic(const data::Formation& army) {
    ourSide.ClearUnits();
    ourSide.formationBreak = army.formationBreak;
    CatchAndLog("Lining up the player's heroes", [&] {
        for (const auto& [position, place] : army.PosInfo) {
            const Ref<data::HeroData> hero = data::CurrentRole().GetHeroByID(place->heroId);
            if (hero) ourSide.Place(data::TarvexUnitDimic::OfHero(*hero, position));
        }
    });
}

void TroopsPVEBattle::OnAddCopyBattleBuff() {
    CallClientBattle("OnAddCopyBattleBuff", {ToValue(ourSide.Units()), buff});
}

// Turns a bad index into an error that names the stage: with three scenes, 0 to 2 pass and 3
// throws.
data::PvESceneData& TroopsPVEBattle::SceneOf(int index) const {
    if (index >= stageCount) {
        const int id = stage->stageConfig->ID;
        throw OutOfRangeException(FormatText("Stage {0}, scene {1} out of stage count {2}", id, index, stageCount));
    }
    return *At(stage->Scenes, index);
}

// Loads the enemy of the scene at `stageIndex`, so the index must be set before the call. The old
// units are cleared because the loop overwrites only the positions that the new scene uses: after
// monsters at 1, 2 and 3, a scene with 1 and 2 would otherwise keep the old third.
void TroopsPVEBattle::InitEnemyFormate() {
    data::PvESceneData& scene = SceneOf(stageIndex);
    sceneID = scene.sceneConfig->ResID;
    enemySide.lorderUnitDimic = scene.BossUnitDimic;
    enemySide.ClearUnits();
    for (const auto& [position, unit] : scene.GetBattleMonsters()) enemySide.formteUnitDic[position] = unit;
}

Ref<StoryScript> TroopsPVEBattle::Story() const {
    return StoryManager::Instance().LoadStory(stage->stageConfig->ID);
}

// The callback has to run on both paths, since `EnterWithStory` enters the battle from nowhere
// else. The story is loaded only if the campaign says that this stage is beginning.
void TroopsPVEBattle::PreloadStoryRes(std::function<void()> callback) {
    const Ref<StoryScript> story = data::CurrentCampaign().IsBeginCurrStage(stage->stageConfig) ? Story() : nullptr;
    story ? story->PreloadStoryRes(std::move(callback)) : callback();
}

// An index past the last scene gives an empty list here, where `SceneOf` would throw.
ResNames TroopsPVEBattle::GetStageEnemyResName(int index, bool isOnlyModel) {
    if (index >= stageCount) return {};
    ResNames names = GetSceneRes(SceneOf(index).sceneConfig->ResID);
    Append(names, GetUnitDimicRes(SceneOf(index).GetBattleMonsters().Values(), isOnlyModel));
    return names;
}

// ---- A scene

void TroopsPVEBattle::OnLoadAllUnitEvent() {
    KilnBaseBattle::OnLoadAllUnitEvent();
    initBattleSingle();
    if (stageIndex == 0) OpenBattleScreen(kTroopsScreen);
    Require(Scene()).BeginFormate();
}

// Finds the duel of the current scene among the server's reports. `sceneSeq` counts from 1, so
// `stageIndex` 0 looks for 1, and reports with an `eventId` other than 0 are passed over. The
// reset keeps the last scene's duel from carrying over when nothing matches; if several match, the
// last one stands.
void TroopsPVEBattle::initBattleSingle() {
    curStageNormalReport = nullptr;
    for (const Duel& duel : lootItems_->reports) {
        if (duel->sceneSeq == stageIndex + 1 && duel->eventId == 0) curStageNormalReport = duel;
    }
}

void TroopsPVEBattle::OnFormateReady() {
    if (!stage->HasDialog(stageIndex) ||
        !data::CurrentCampaign().IsShowStageSceneStory(stage->stageConfig, stageIndex)) {
        return TryLoadOneVsOne();
    }
    // Scene 0 is recorded as step 2, scene 1 as step 3. As this is written before the story plays,
    // it stands even if the story is broken off.
    data::CurrentCampaign().SetStageStoryPref(stage->stageConfig->ID, kFirstSceneStoryStep + stageIndex);
    HoldForStory([this] { EnterSceneStory(); });
}

// When `OnEnterScene` returns true, the story has taken over and nothing here moves the battle on.
// In the other cases the scene goes straight to its duel.
void TroopsPVEBattle::EnterSceneStory() {
    const Ref<StoryScript> story = Story();
    if (!story || !story->OnEnterScene(stageIndex)) TryLoadOneVsOne();
}

void TroopsPVEBattle::OnBattleStageWinEvent() {
    // Read before the base class handles the win, so that its handling cannot change the countdown
    // first.
    FreshTime();
    KilnBaseBattle::OnBattleStageWinEvent();
}

// The kills are counted before anything of the old scene is replaced. With nobody left in our
// formation the march ends as a defeat. The base class is called last, so that it finds the index
// and the enemy of the new scene in place.
void TroopsPVEBattle::OnIntoNext() {
    FreshMaxKillNum();
    if (ourSide.formteUnitDic.empty()) return ShowResult(false);
    ++stageIndex;
    InitEnemyFormate();
    KilnBaseBattle::OnIntoNext();
}

// The HUD holds the time that is left, so a `battleCD` of 180 with 130 remaining makes 50 seconds;
// a `maxTime` of 40 would then rise to 50. Without a HUD both values stay as they are.
void TroopsPVEBattle::FreshTime() {
    const PanelBaseBattle* hud = PanelBaseBattle::Get();
    if (!hud) return;
    const float seconds = battleCD - hud->battleTimeCD;
    maxTime = std::max(maxTime, seconds);
    minTime = std::min(minTime, seconds);
}

// Keeps the best count of a single fighter, not the sum: 3, 5 and 2 kills give 5. A unit without a
// fighter counts as 0, and a lower count never replaces a higher one.
void TroopsPVEBattle::FreshMaxKillNum() {
    for (const UnitDimic& unit : ourSide.unitDimicList) {
        const TarvexUnit* fighter = FighterOf(unit);
        const int kills = fighter ? fighter->Statistic.KillUnitCount() : 0;
        if (kills > maxKillNum) maxKillNum = static_cast<uint8_t>(kills);
    }
}

// ---- Duels

std::optional<Array<KilnBaseBattle::Duel>> TroopsPVEBattle::GetPvESingleReports() const {
    return lootItems_->reports;
}

// A duel that cannot be entered must not stall the battle, so the flow goes on at once. The story
// is handed over only for a duel of its own, and such a duel is shown without the loot.
void TroopsPVEBattle::LoadBattleSingle(const Duel& duel, bool isStory) {
    if (isCanEnterSingle(duel, !isStory)) return ShowDuelStep(duel, isStory ? nullptr : lootItems_);
    ContinueAfterDuel(isStory ? Story() : nullptr);
}

void TroopsPVEBattle::OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) {
    KilnBaseBattle::OnOneVsOneOver(duel, resultType, isOurWin);
    ContinueAfterDuel(Story());
}

// ---- What the HUD and the scripts ask

std::string TroopsPVEBattle::GetStageName() const {
    // The index counts from 0, so the first of three scenes reads "1/3".
    return FormatText("{0} {1}/{2}", stage->stageConfig->Name, stageIndex + 1, stageCount);
}

// A unit's `templateID` is matched against the monster's resource here, not against its ID.
// Without an enemy unit both halves of the cast are null.
KilnBaseBattle::Cast TroopsPVEBattle::GetOneEnemy() const {
    const UnitDimic unit = data::AnyOf(GetForceUnit(kEnemyForce));
    return CastOf(unit ? SceneOf(stageIndex).GetMonsterByResource(unit->templateID) : nullptr, unit);
}

// Goes the other way round: from the monster's ID to its resource, and by that to the unit on the
// enemy side. An ID that is not in the current scene gives a cast of two nulls.
KilnBaseBattle::Cast TroopsPVEBattle::GetEnemyById(int templateId) const {
    const auto monster = SceneOf(stageIndex).GetMonsterByID(templateId);
    return CastOf(monster, monster ? getXUnitDimicByOriTemplateID(monster->Template->Resourc, kEnemyForce) : nullptr);
}

}  // namespace tarvex::battle
