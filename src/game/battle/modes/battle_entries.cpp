// The ways into a battle.

#include "game/battle/hud/story_tip_ui.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/story_pve_battle.h"
#include "game/battle/modes/troops_pve_battle.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/player/game_data_manager.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/loading.h"
#include "ui/widgets/manager.h"

namespace tarvex::battle {
namespace {

/// Lets the form close from which the prologue was asked for.
constexpr float kStoryReplayDelay = 0.3f;

void LeaveStory(const Ref<StoryTipUI>& closingWords) {
    closingWords->RemoveFromParent(true);
    data::GameDataManager::Instance().storyReports = {};
    game::ScreenViewMgr::Instance().Replace(kCityScreen);
    BattleMgr::Instance().BattleExit();
    ui::WgtExtraMan::Instance().isEnable = true;
}

void ShowClosingWords(const Ref<StoryPvEData>& data) {
    ui::WgtExtraMan::Instance().isEnable = false;
    MakeRef<StoryTipUI>(data->story, data->storyVoice, LeaveStory)->Show();
}

}  // namespace

template <class Kind, class SetUp>
void BattleMgr::Enter(data::BattleConfigType config, SetUp setUp) {
    if (isEnter) return;
    // Only a script that has cleared `isEnter` can have left one.
    if (clientBattle) DropBattle();
    isEnter = true;
    // Before the kind is set up, because the heroes' attributes depend on it.
    battleConfig = config;
    const bool hasEntered = CatchAndLog("Entering a battle", [&] {
        const auto battle = MakeRef<Kind>();
        clientBattle = battle;
        data::BattleSetup::Instance().isRunTimeBattle = battle->IsRunTime();
        setUp(*battle);
    });
    if (hasEntered) return;
    ui::Loading::StopLoading(nullptr);
    BattleExit();
}

void BattleMgr::TroopsPVEInit(const Ref<protocol::CopyChallengeResultView>& items,
                              const Ref<data::Formation>& formation, const Ref<data::PvEStageData>& stage, int buff) {
    Enter<TroopsPVEBattle>(data::BattleConfigType::PVEDuplicate,
                           [&](TroopsPVEBattle& battle) { battle.setup(items, formation, stage, buff); });
}

void BattleMgr::StoryPvEInit(const Ref<StoryPvEData>& data, StoryStopHandler onStop) {
    Enter<StoryPvEBattle>(battleConfig, [&](StoryPvEBattle& battle) { battle.setup(data, std::move(onStop)); });
}

void BattleMgr::StoryEnter() {
    Enter<StoryPvEBattle>(battleConfig, [](StoryPvEBattle& battle) {
        const auto data = MakeRef<StoryPvEData>();
        data->Load();
        battle.setup(data, ShowClosingWords);
    });
}

Routine BattleMgr::StoryEnterForReplay() {
    co_await engine::WaitSeconds(kStoryReplayDelay);
    if (isEnter) co_return;
    ui::Loading::StartLoading();
    co_await engine::NextFrame();
    StoryEnter();
}

}  // namespace tarvex::battle
