#pragma once

#include "game/toolkit/forms/controls.h"

// The input of the two forms that name the lord.
namespace tarvex::game {

inline constexpr const char* kNameInput = "ipt_srname";

/// Empties and limits it. A tap on `keyboardButton` opens the keyboard on it.
void InitNameInput(const ui::Controls& form, const char* keyboardButton);
/// Its trimmed text. When that is empty, the player is told.
std::string TypedName(const ui::Controls& form);

}  // namespace tarvex::game
