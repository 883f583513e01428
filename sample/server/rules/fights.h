#pragma once

#include "server/rules/game.h"

// What all kinds of fight share.

namespace tarvex::server {

/// Grants the fight's loot, and its experience to each hero who took part.
void GrantPrizes(Game& game, const Fight& fight);
wire::PropertySeq HeroExpsOf(const Fight& fight);

/// One of the lords of the table `Rival`, whose armies never change.
struct Rival {
    const Row& row;
    wire::PvpOpponentFormationView army;
};
Rival FindRival(const Game& game, int id);
/// The id by which the client knows that lord.
std::string RivalId(int id);

}  // namespace tarvex::server
