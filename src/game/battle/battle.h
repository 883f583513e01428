#pragma once

// The battles: their modes, their picture, their HUD and their results.
// The shell and the neighbours include only this header.
// A battle is started through the entries of the `BattleMgr`; the campaign's stories come from the `StoryManager`.

#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/story_manager.h"

namespace tarvex::battle {

void RegisterBattle();
/// Subscribes to the lower floors, at each start of the client.
void ConnectBattle();

void DisposeStory();
/// The panel of the words and numbers over the units' heads.
void ShowHeadTips();

// For the screens that host a battle. Without a battle there is nothing to show or play.
void ShowBattleHud();
void PlayBattleMusic();

}  // namespace tarvex::battle
