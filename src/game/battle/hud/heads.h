#pragma once

#include <string>

#include "core/util/ref.h"
#include "platform/engine/math.h"

namespace tarvex::ui {
class Image;
class WgtExtraIconButton2;
}  // namespace tarvex::ui

// What the HUD's panels share in showing a head.
namespace tarvex::battle {

/// The picture, and the two frames by their sprites' names. An empty name hides that frame.
void ShowHead(ui::WgtExtraIconButton2& head, const Ref<ui::Image>& picture, const std::string& quality,
              const std::string& advance);
/// The colour of a name of that quality.
engine::Color NameColor(int qualityColor);

}  // namespace tarvex::battle
