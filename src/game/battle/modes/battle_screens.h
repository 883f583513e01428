#pragma once

// The screens that battles open, and those to which they lead.

#include "game/session/screen_names.h"

namespace tarvex::battle {

using game::kCityScreen;
inline constexpr const char* kTroopsScreen = "StateBattleTroops";
inline constexpr const char* kPVPScreen = "StatePVPBattle";
inline constexpr const char* kTimedScreen = "StateTimePVEBattle";
inline constexpr const char* kReplayScreen = "StateBattleReplay";
inline constexpr const char* kStoryScreen = "StateStoryPVEBattle";
/// The scripts' own, which shows the progress of a loading.
inline constexpr const char* kPreloader = "StatePreloader";

/// For a battle that has loaded. If the player is still on the screen of the one before, a new screen takes its place.
void OpenBattleScreen(const char* name);
/// At the difficulty that was played last.
void ReturnToChapterMap();

}  // namespace tarvex::battle
