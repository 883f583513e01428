#pragma once

// Stamina is an item that comes back by itself; battles and some features cost it.

namespace tarvex::ui {

class Controls;

inline constexpr const char* kStaminaItem = "med1";

int HeldStamina();
/// Fills "lbl_tili" and "lbl_tili2" with the stamina held and the most that comes back by itself.
void ShowStamina(const Controls& controls);

}  // namespace tarvex::ui
