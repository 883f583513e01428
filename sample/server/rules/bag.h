#pragma once

#include "server/rules/game.h"

// Getting and spending. Whatever adds or removes an item ends the life of references to the others.

namespace tarvex::server {

inline constexpr const char* kMilitaryOrder = "med1";
inline constexpr const char* kSweepOrder = "med2";

/// What the tables say of a template id.
struct Design {
    wire::ItemType type;
    const Row& row;
};
Design DesignOf(const Game& game, const std::string& templateId);
/// The row of one of the player's items, which must be of this type.
const Row& RowOf(const Game& game, const Item& item, wire::ItemType type);

/// Leaves out what the tables do not have, and names it in the log as something that `source` promises.
Loot Existing(const Game& game, Loot loot, const std::string& source);
/// Reads ids and counts in turn, however a table joins them: "[a,1];[b,2]", "[a,1,b,2]" or "a:1;b:2". Only of what
/// exists.
Loot ParseLoot(const Game& game, const std::string& text);

/// Whether a hero wears the item, or it leads a formation.
bool IsInUse(const Player& player, const std::string& itemId);
std::int64_t CountOf(const Game& game, const std::string& templateId);
void Grant(Game& game, const Loot& loot);
/// Takes money or stacked items, and refuses when there are too few.
void Pay(Game& game, const std::string& templateId, std::int64_t count);
/// Takes from one item, and removes it when nothing is left. Refuses what is worn or leads a formation.
void Consume(Game& game, std::string itemId, int count);

}  // namespace tarvex::server
