#pragma once

// The battles: their modes, their picture, their HUD and their results.
// The shell and the neighbours include only this header.
// A battle is started through the entries of the `BattleMgr`; the campaign's stories come from the `StoryManager`.

#include "core/util/singleton.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/story_manager.h"

namespace tarvex::protocol {
struct SceneDuelView;
}

namespace tarvex::battle {

/// What battles ask of the shell. Frame thread only.
struct BattleEvents {
    static BattleEvents& Instance() { return Singleton<BattleEvents>::Get(); }

    /// A report names a game server: (id, the number that players see, name).
    Multicast<int, int&, std::string&> FindServer;
};

void RegisterBattle();
/// Subscribes to the lower floors, at each start of the client.
void ConnectBattle();

/// Also gives up the battle that waits for it.
void DisposeStory();
/// The panel of the words and numbers over the units' heads.
void ShowHeadTips();

// For the screens that host a battle. Without a battle there is nothing to show or play.
void ShowBattleHud();
void PlayBattleMusic();

// For the developers' panels. Without a battle they do nothing.
/// Only in a test battle.
void FillRage(bool isOurs);
void EndBattleAsWon();

// For a duel that a battle hosts. Without a battle they do nothing, and give false or none.
/// The battle's buttons and keys rest while a duel loads and is fought. `ResumeAfterDuel` brings them back by itself.
void RestControls(bool rest);
bool PauseForDuel();
/// Without a record the duel leaves no mark on the battle.
bool ResumeAfterDuel(const Ref<protocol::SceneDuelView>& record, int resultType, bool isOurWin);
bool IsBattleBetweenPlayers();
engine::Entity* ModelOfUnit(int templateID, bool isOurs);
/// The enemy's first. Null for one that is still loading.
std::vector<engine::Entity*> ModelsOfAllUnits();
/// `pos` is 0 for the left bubble, 1 for the right and 2 for the one between them.
void ShowDuelTalk(int pos, const std::string& text);
/// Also closes the one in the middle.
void CloseDuelTalk(int pos);

/// A hint of the tutorial, by the ids of its step and of its tip, which holds the duel until that widget is touched.
void ShowDuelHint(const engine::Entity& widget, int guideIndex, int word);

}  // namespace tarvex::battle
