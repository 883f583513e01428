#pragma once

#include "game/toolkit/forms/controls.h"

// The two notices of the level-up panel. Each may be played again before it is over.
namespace tarvex::game {

inline constexpr const char* kLevelNotice = "cav_zfsjwz";

/// For a feeding that has brought no level: a notice that grows, stays a moment and goes.
void PlayNoneLevelUpEffect(const ui::Controls& panel);
/// The new level, which rises from `startY` in a flash of light and fades.
void PlayLevelEffect(const ui::Controls& panel, int currLevel, float startY);

}  // namespace tarvex::game
