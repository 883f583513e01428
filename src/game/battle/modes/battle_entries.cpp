// The ways into the battles against monsters, and into the developers' test battle.

#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "game/battle/modes/battle_entry.h"
#include "game/battle/modes/pvp/guild_copy_battle.h"
#include "game/battle/modes/run_time_battle.h"
#include "game/battle/modes/story_pve_battle.h"
#include "game/battle/modes/time_pve_battle.h"
#include "game/battle/modes/troops_pve_battle.h"
#include "game/battle/view/runtime_bg_map.h"
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/devtools/devtools.h"
#include "game/protocol/campaign_records.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/loading.h"
#include "zone/model/loader/editor_templates.h"

namespace tarvex::battle {
namespace {

/// Lets the form close from which the prologue was asked for.
constexpr float kStoryReplayDelay = 0.3f;

}  // namespace

// `Enter` sets the PVEDuplicate kind before it runs the set-up, so `ConfigRow` already finds this
// kind's row there. Capturing by reference works because `Enter` runs the lambda, at most once,
// before it returns.
void BattleMgr::TroopsPVEInit(const Ref<protocol::CopyChallengeResultView>& items,
                              const Ref<data::Formation>& formation, const Ref<data::PvEStageData>& stage, int buff) {
    Enter<TroopsPVEBattle>(data::BattleConfigType::PVEDuplicate,
                           [&](TroopsPVEBattle& battle) { battle.setup(items, formation, stage, buff); });
}

// Passing `battleConfig` itself keeps the current kind's settings, which are those of `Defalut`
// after a `BattleExit`. `onStop` is moved inside the lambda, so a refused entry drops it uncalled.
void BattleMgr::StoryPvEInit(const Ref<StoryPvEData>& data, StoryStopHandler onStop) {
    Enter<StoryPvEBattle>(battleConfig, [&](StoryPvEBattle& battle) { battle.setup(data, std::move(onStop)); });
}

void BattleMgr::StoryEnter() {
    Enter<StoryPvEBattle>(battleConfig, [](StoryPvEBattle& battle) {
        // Made and loaded within the set-up, so that an exception from `Load` is logged by
        // `Enter`, which then stops the wait indicator and leaves the battle.
        const auto data = MakeRef<StoryPvEData>();
        data->Load();
        battle.setup(data, [&battle](const auto&) { battle.ShowClosingWords(); });
    });
}

Routine BattleMgr::StoryEnterForReplay() {
    co_await engine::WaitSeconds(kStoryReplayDelay);
    // Another battle may have begun during the wait. The check comes before `StartLoading`, so
    // that the indicator is not raised over it.
    if (isEnter) co_return;
    ui::Loading::StartLoading();
    // Gives the indicator a frame to appear in before `StoryEnter` loads the story's data.
    co_await engine::NextFrame();
    StoryEnter();
}

void BattleMgr::GuildCopyInit(const Ref<protocol::FactionCopyResultView>& items,
                              const Ref<data::GuildCopySceneConfig>& config) {
    Enter<GuildCopyBattle>(battleConfig, [&](GuildCopyBattle& battle) { battle.init(items, config); });
}

void BattleMgr::TimePvEInit(const Ref<data::TimePvEStageData>& data, TimedStopHandler onStop) {
    Enter<TimePvEBattle>(data::BattleConfigType::PVETime,
                         [&](TimePvEBattle& battle) { battle.setup(data, std::move(onStop)); });
}

void BattleMgr::TimePvEEnter(int stageID, const Ref<data::Formation>& formation, const Ref<data::HeroData>& soloHero,
                             const Ref<protocol::BattleChallengeResultView>& battleResult, LuaCallback luaCallback) {
    Enter<TimePvEBattle>(data::BattleConfigType::PVETime, [&](TimePvEBattle& battle) {
        const auto row = data::TimePvEStage::QueryTimePvEStageConfig(stageID);
        // The exception ends the set-up inside `Enter`, so an unknown stage is logged and no
        // battle stays held. `luaCallback` is not called then.
        if (!row) throw ArgumentException("There is no timed stage " + NumberText(stageID));
        const auto stage =
            MakeRef<data::TimePvEStageData>(row, KilnBaseBattle::ChestLootOf(battleResult->items),
                                            battleResult->reports, formation, soloHero, battleResult->movieId);
        stage->Load();
        // `luaCallback` is captured by copy, because the handler can run after this call has
        // returned. `battle` is a plain reference, so the handler does not keep it alive.
        battle.setup(stage, [&battle, luaCallback](const auto&... outcome) {
            battle.BattleExit();
            // The pack holds what a `TimedStopHandler` gets, so the script receives four arguments
            // in this order: the number, the text, the optional items and the stage.
            if (luaCallback) luaCallback->Invoke(std::vector<Value>{ToValue(outcome)...});
        });
    });
}

void BattleMgr::InitRuntime(Units ourFormate, Units ourRescue, Units enemyFormate, Units enemyRescue,
                            bool isReplayRecorder, bool isValidateRecorder) {
    Enter<RunTimeBattle>(battleConfig, [&](RunTimeBattle& battle) {
        battle.setup(sceneID, ourFormate, ourRescue, enemyFormate, enemyRescue, isReplayRecorder, isValidateRecorder);
    });
}

void BattleMgr::ShowRunTimeUI(bool isShow) {
    game::ShowRuntimePanel(isShow);
    RuntimeBgMap::Instance().SetVisible(isShow);
    // Hiding needs no scene, so it does not make `Templates` load anything.
    if (!isShow) return;
    game::ShowRuntimeControlPanel(false);
    const auto scene = Templates()->LoadScene(sceneID, /*cache=*/true, /*clientData=*/false);
    // The panel and the map were shown above and stay up when the scene is missing; only the
    // preload is skipped.
    if (!scene) return EngineLog::Error("编辑器不存在场景ID=" + NumberText(sceneID));
    RuntimeBgMap::Instance().PreLoadBgMap(scene->FileName);
}

}  // namespace tarvex::battle
