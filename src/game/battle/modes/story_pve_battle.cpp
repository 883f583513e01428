/*
 * Runs the prologue fight, built from a StoryPvEData that supplies both line-ups, the lords, the
 * rage limits and the script. After setup, the course passes between the base class and the story
 * script: at formation and after a duel the script may take over, and the battle goes on by itself
 * when it does not. When one side has fallen, the stop handler is called after a short delay. The
 * closing words are a separate last step that leads to the city and exits the battle.
 */
#include "game/battle/modes/story_pve_battle.h"

#include "app/assets/object_pool_mgr.h"
#include "core/reflection/describe_members.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/story_tip_ui.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/battle_tutorial.h"
#include "game/battle/modes/story_manager.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/monster_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "ui/widgets/manager.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

constexpr float kStopDelay = 0.5f;
constexpr const char* kGuideStep = "GUIDE_INDEX_STORY";

}  // namespace

void StoryPvEBattle::Describe() {
    using T = StoryPvEBattle;
    StoryPvEData::Describe();
    Class<T, KilnBaseBattle> battle("StoryPvEBattle");
    battle TARVEX_METHODS(T, setup, GetOurRescueMonster, GetEnemyRescueMonster);
}

// ---- Setting up

void StoryPvEBattle::setup(const Ref<StoryPvEData>& data, BattleStopHandler handler) {
    // Must be set before OnEnter, as the overrides read the stage name, the tips and the script
    // from it without a null check.
    storyData_ = data;
    onBattleStop_ = std::move(handler);
    preStageName = "StoryPvE_";
    sceneID = data->sceneID;
    battleCD = 0;
    isShowTimeCD = isShowTreasure = false;

    // Each side gets its own rage limit, and both are complete before OnEnter starts the battle.
    InitUnitDimic(kOurForce, data->ourFormationHeros, data->ourLordHero, data->ourMPMax);
    InitUnitDimic(kEnemyForce, data->enemyFormationHeros, data->enemyLordHero, data->enemyMPMax);
    app::ObjectPoolMgr::Instance().RemoveType(app::ObjectPoolType::OUR);
    OnEnter();
}

// Turns a line-up into battle units of one side. The lord is found by comparing monster ids, so a
// lord who is not in the line-up leaves the side without a lord unit, as does a null lord. If
// several units carry the lord's id, the last one visited counts.
void StoryPvEBattle::InitUnitDimic(uint8_t force, const StoryPvEData::LineUp& lineUp, const StoryPvEData::Monster& lord,
                                   int maxMP) {
    BattleSide& side = SideOf(force);
    side.ClearUnits();
    for (const auto& [position, monster] : lineUp) {
        const UnitDimic unit = data::MakeSceneUnit(*monster, position, maxMP);
        unit->force = force;
        if (lord && lord->ID == unit->monsterID) side.lorderUnitDimic = unit;
        side.Place(unit);
    }
}

void StoryPvEBattle::InitEnemyResList(bool /*isAll*/) {
    // The scene's resources replace the old list and the units' are added to it, so nothing of an
    // earlier list remains.
    enemySide.formationResList = GetSceneRes(sceneID);
    Append(enemySide.formationResList, GetUnitDimicRes(GetUnitDimicList(true), false));
}

// ---- Its course

void StoryPvEBattle::OnLoadAllUnitEvent() {
    KilnBaseBattle::OnLoadAllUnitEvent();
    // The guide step counts as done once the units are loaded, and is completed only while it is
    // still pending.
    if (IsGuidePending(kGuideStep)) CompleteGuideStep(kGuideStep);
    OpenBattleScreen(kStoryScreen);
    Require(Scene()).BeginFormate();
}

void StoryPvEBattle::OnFormateReady() {
    HoldForStory([this] {
        const Ref<StoryScript> story = storyData_->script;
        // If the script's hook ran, the battle is not continued here and the script has to see to
        // that. Without a script, or when the hook is missing or fails, it continues at once, so
        // the fight cannot wait for a story that will not answer.
        if (!story || !story->OnEnterStoryScene(storyData_->tips)) BattleContinue();
    });
}

void StoryPvEBattle::LoadBattleSingle(const Duel& duel, bool isStory) {
    // The player is offered no choice of duellist, hence the false and the null view.
    if (isCanEnterSingle(duel, false)) return ShowDuelStep(duel, nullptr);
    // When no duel is possible, the flow goes on as if one had ended. The script is told only if
    // the duel was asked for by the story.
    ContinueAfterDuel(isStory ? storyData_->script : nullptr);
}

void StoryPvEBattle::OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) {
    KilnBaseBattle::OnOneVsOneOver(duel, resultType, isOurWin);
    ContinueAfterDuel(storyData_->script);
}

void StoryPvEBattle::OnBattleGameOverEvent(bool won) {
    KilnBaseBattle::OnBattleGameOverEvent(won);
    // The HUD is hidden before the handler runs. The handler is taken out of its member first, so
    // a second game-over event cannot call it again.
    RunLater(kStopDelay, [this] {
        PanelBaseBattle::Hide();
        if (const auto handler = std::exchange(onBattleStop_, nullptr)) handler(storyData_);
    });
}

void StoryPvEBattle::ShowClosingWords() {
    ui::WgtExtraMan::Instance().isEnable = false;
    // The lambda captures nothing, so it does not depend on this battle while it ends it. The exit
    // comes last, after the stored reports are cleared and the city screen is in place.
    closingWords_ = MakeRef<StoryTipUI>(storyData_->story, storyData_->storyVoice, [](const Ref<StoryTipUI>&) {
        data::GameDataManager::Instance().storyReports = {};
        game::ScreenViewMgr::Instance().Replace(kCityScreen);
        BattleMgr::Instance().BattleExit();
    });
    closingWords_->Show();
}

void StoryPvEBattle::Dispose() {
    // Closing words still on screen are removed before the base class is torn down; emptying the
    // member makes a second call skip this step.
    if (const auto words = std::exchange(closingWords_, nullptr)) words->RemoveFromParent(true);
    KilnBaseBattle::Dispose();
}

void StoryPvEBattle::LeaveScreen() {
    // A new player has come straight from the loading screen.
    game::ScreenViewMgr& screens = game::ScreenViewMgr::Instance();
    screens.Replace(kCityScreen);
    screens.PopToRoot();
}

// ---- What the scripts ask

KilnBaseBattle::Cast StoryPvEBattle::GetOneHero() const {
    const UnitDimic unit = data::AnyOf(GetForceUnit(kOurForce));
    // An empty side yields a null unit, which must be checked before its monster id is read. The
    // hero comes from the player's own role and not from the story's line-up, so it can be missing
    // although the unit exists.
    return CastOf(unit ? data::CurrentRole().GetHeroByTemplateId(unit->monsterID) : nullptr, unit);
}

KilnBaseBattle::Cast StoryPvEBattle::GetHeroById(int templateId) const {
    const auto hero = data::CurrentRole().GetHeroByTemplateId(templateId);
    // The unit is looked up only for a hero the player owns; otherwise both halves of the cast are
    // null.
    return CastOf(hero, hero ? getUnitDimicByMonsterID(templateId, kOurForce) : nullptr);
}

KilnBaseBattle::Cast StoryPvEBattle::GetOneEnemy() const {
    const UnitDimic unit = data::AnyOf(GetForceUnit(kEnemyForce));
    // Enemies are resolved through the story's line-up, since they are not the player's heroes.
    return CastOf(unit ? storyData_->GetEnemyHero(unit->monsterID) : nullptr, unit);
}

KilnBaseBattle::Cast StoryPvEBattle::GetEnemyById(int templateId) const {
    const auto monster = storyData_->GetEnemyHero(templateId);
    return CastOf(monster, monster ? getUnitDimicByMonsterID(templateId, kEnemyForce) : nullptr);
}

}  // namespace tarvex::battle
