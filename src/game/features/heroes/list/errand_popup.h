#pragma once

#include "core/util/ref.h"

namespace tarvex::data {
class HeroData;
}
namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

struct HeroSoulAcquireContext;

/// Opens the popup again from which the player had left a hero's page to fetch something, if there was one. When the
/// player leaves it for another screen, `parent` closes too.
void ReopenPopup(const HeroSoulAcquireContext& errand, const Ref<data::HeroData>& hero,
                 const Ref<ui::VxUIFormBase>& parent);

}  // namespace tarvex::game
