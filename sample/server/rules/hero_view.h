#pragma once

#include "server/rules/game.h"

namespace tarvex::server {

/// Where the hero stands.
wire::HeroState StateOf(const Player& player, int hero);

/// The one place where a hero's properties and power are worked out; battles use what it says. A property's `value` is
/// the hero's own, from level, stars, advances and break levels. Its `grow` is what equipment, suits, relations,
/// attendants and the formation's buff add.
wire::HeroView ViewOf(const Game& game, const Hero& hero);

}  // namespace tarvex::server
