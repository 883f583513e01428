#pragma once

namespace tarvex::game {

/// The screen at the bottom of the stack while somebody is logged in, and the one while nobody is.
inline constexpr const char* kCityScreen = "StateMainMenu";
inline constexpr const char* kLoginScreen = "StateLogin";

}  // namespace tarvex::game
