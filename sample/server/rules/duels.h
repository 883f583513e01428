#pragma once

#include "server/rules/game.h"

// Those who fight a duel, at full health.

namespace tarvex::server {

/// Refuses a hero who does not duel.
wire::DuelUnitView Challenger(const Game& game, const Hero& hero);
/// A monster of the table `HeroMonster`.
wire::DuelUnitView Champion(const Game& game, int id);

}  // namespace tarvex::server
