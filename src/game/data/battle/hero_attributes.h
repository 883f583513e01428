#pragma once

#include "core/util/ref.h"

namespace tarvex::battle {
class TarvexUnitProperties;
}

namespace tarvex::data {

class HeroData;

enum class FightKind { Battle, Duel };

/// A hero's attributes, without its skills, from the properties that the server lists. The server works them out too
/// when it checks a battle, so every oddity counts, down to the rounding.
Ref<battle::TarvexUnitProperties> HeroAttributes(const HeroData& hero, FightKind kind);

}  // namespace tarvex::data
