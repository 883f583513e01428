#pragma once

#include "core/util/ref.h"

namespace tarvex::data {

class HeroConfig;
class HeroData;

/// The hero as it would be when just recruited, to show to a player who does not own it. Its record is made up: the
/// server knows nothing of it.
Ref<HeroData> MakePreviewHero(const Ref<HeroConfig>& row, int qualityLevel);

}  // namespace tarvex::data
