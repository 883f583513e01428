#pragma once

#include "server/rules/game.h"

namespace tarvex::server {

/// A game that has just begun: two stages into the first chapter, with enough to try each way of growing once. A new
/// role is the same, but has no name and has completed no tutorial step.
Game SampleGame(const Tables& tables, DateTime now, bool newRole);

}  // namespace tarvex::server
