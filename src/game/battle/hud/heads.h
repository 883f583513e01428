#pragma once

#include "game/battle/modes/battle_side.h"
#include "platform/engine/math.h"

namespace tarvex::ui {
class WgtExtraIconButton2;
}  // namespace tarvex::ui

// What the HUD's panels share in showing a head.
namespace tarvex::battle {

void ShowHead(ui::WgtExtraIconButton2& head, const HeadLook& look);
/// The colour of a name of that quality.
engine::Color NameColor(int qualityColor);

}  // namespace tarvex::battle
