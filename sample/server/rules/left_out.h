#pragma once

#include "server/rules/game.h"

namespace tarvex::server {

/// What a saved player has, but the tables do not: the author of a hero may take him out again. No rule meets it, and
/// the save file keeps it, for the day when the tables have it again.
class LeftOut {
public:
    LeftOut() = default;
    /// Takes it from the game's player, and names it in the log.
    explicit LeftOut(Game& game);

    /// The player with all of it, as he is to be saved.
    Player Restore(Player player) const;

private:
    Player saved_;
    Player shown_;
};

}  // namespace tarvex::server
