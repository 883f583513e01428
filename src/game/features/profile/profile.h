#pragma once

// The lord's own screens: name, profile, settings, notices and friends.
// The shell and the neighbours include only this header.

#include <functional>

#include "core/util/ref.h"

namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

void RegisterProfile();

/// Asks a new lord for his name.
void OpenNamingForm();

/// Shows the lord's profile, to which the opener passes the keys. The handlers may run after it has closed.
Ref<ui::VxUIFormBase> OpenProfile(std::function<void()> onHeadChange, std::function<void()> onSalaryChange);
/// Ends the repeat of a long press in a profile that `OpenProfile` gave.
void StopLongTouch(ui::VxUIFormBase& profile);

/// Whether the lord has the experience for a level that does not come by itself.
bool CanLevelUpByHand();

}  // namespace tarvex::game
