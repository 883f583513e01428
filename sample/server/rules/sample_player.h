#pragma once

#include "server/rules/game.h"

namespace tarvex::server {

/// A game that has just begun: two stages into the first chapter, with enough to try each way of growing once. A new
/// role has the same, but no name yet, and has won no stage and completed no tutorial step.
Game SampleGame(const Tables& tables, DateTime now, bool newRole);

}  // namespace tarvex::server
