#pragma once

// The screens that battles open, and those to which they lead.

#include "game/session/screen_names.h"

namespace tarvex::battle {

using game::kCityScreen;
using game::kPVPScreen;
using game::kReplayScreen;
using game::kStoryScreen;
using game::kTimedScreen;
using game::kTroopsScreen;
/// The scripts' own, which shows the progress of a loading.
inline constexpr const char* kPreloader = "StatePreloader";

/// For a battle that has loaded. If the player is still on the screen of the one before, a new screen takes its place.
void OpenBattleScreen(const char* name);
/// At the difficulty that was played last.
void ReturnToChapterMap();

}  // namespace tarvex::battle
