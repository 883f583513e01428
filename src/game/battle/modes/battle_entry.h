#pragma once

// For the files that define the ways into a battle.

#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/battle_setup.h"
#include "ui/render/stage/loading.h"

namespace tarvex::battle {

template <class Kind, class SetUp>
bool BattleMgr::Enter(data::BattleConfigType config, SetUp setUp) {
    if (isEnter) {
        // While it is still fought, the player may only have tapped twice.
        if (clientBattle && clientBattle->IsOver())
            LogMistake("No battle can begin until the last one, which is over, has been left by BattleExit");
        return false;
    }
    // It still waits for its story.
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
    if (hasEntered) return true;
    ui::Loading::StopLoading(nullptr);
    BattleExit();
    return false;
}

}  // namespace tarvex::battle
