#pragma once

namespace tarvex::game {

/// The screen at the bottom of the stack while somebody is logged in, and the one while nobody is.
inline constexpr const char* kCityScreen = "StateMainMenu";
inline constexpr const char* kLoginScreen = "StateLogin";

// The screens that battles open.

inline constexpr const char* kTroopsScreen = "StateBattleTroops";
inline constexpr const char* kPVPScreen = "StatePVPBattle";
inline constexpr const char* kStoryScreen = "StateStoryPVEBattle";
inline constexpr const char* kTimedScreen = "StateTimePVEBattle";
inline constexpr const char* kReplayScreen = "StateBattleReplay";
inline constexpr const char* kBattleScreens[] = {kTroopsScreen, kPVPScreen, kStoryScreen, kTimedScreen, kReplayScreen};

}  // namespace tarvex::game
