#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class Formation;
}

// What every tab with the deployment's layout does alike.
namespace tarvex::game {

class ZhenfaUI;

void LetTouchesReachTheScene(ui::FormPanel& tab);
void ShowArmyPower(const ui::Controls& tab, int power);
/// Of the default army.
void ShowHeadcount(const ui::Controls& tab);

/// On the army's buff. The back button leads from there to the present tab. `army` may be empty.
void OpenBuffTab(ZhenfaUI& window, const Ref<data::Formation>& army);
// These two edit the default army. The push that follows rebuilds the scene's models.
void AskToClearScene(ui::FormPanel& tab);
void TakeOffTheField(int pos, std::function<void()> onReply);

}  // namespace tarvex::game
