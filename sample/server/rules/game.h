#pragma once

#include <optional>

#include <role.h>

#include "core/util/date_time.h"
#include "server/rules/player.h"
#include "server/rules/tables.h"

namespace tarvex::server {

namespace wire = com::Tarvex::Protocol;

/// Ends the operation with a text for the player.
[[noreturn]] void Refuse(const std::string& reason);

/// Refuses when the tables have no such row.
inline const Row& OrRefuse(const Row* row, const std::string& reason) {
    if (!row) Refuse(reason);
    return *row;
}

/// So many of an item, a piece of equipment, a formation buff, or of one of the three below.
struct Goods {
    std::string templateId;
    int count = 0;
};
using Loot = std::vector<Goods>;

inline constexpr const char* kGold = "gold";
inline constexpr const char* kIngots = "rmby";
inline constexpr const char* kLordExp = "exp";

/// A fight that has begun. Its prizes are fixed then, and granted when it is won.
struct Fight {
    enum class Kind { Campaign, Timed, Arena, Castle, Dungeon, Trader };

    Kind kind = Kind::Campaign;
    int id = 0;  ///< Of the stage or the rival.
    Loot loot = {};
    std::vector<int> heroes = {};
    int heroExp = 0;
    int stars = 0;
};

/// What the rules work on. An operation gets a copy, which is thrown away if it refuses: so a rule may change things
/// first and check later. The lookups refuse what they do not find.
struct Game {
    const Tables* tables = nullptr;
    DateTime now;
    Player player;
    std::optional<Fight> fight;
    /// The client waits to hear of a formation that it has edited, even if nothing came of that.
    std::optional<size_t> editedFormation;

    // By the ids that the client knows.
    Hero& OwnHero(const std::string& id);
    Item& OwnItem(const std::string& id);
    size_t FormationIndex(const std::string& id) const;
    /// The heroes of a formation that is about to fight.
    std::vector<int> Army(const std::string& formationId) const;
    /// Ends the fight that is going on, which must be of this kind.
    Fight EndFight(Fight::Kind kind);
    /// The same, but harmless when there is none.
    void AbandonFight(Fight::Kind kind);

    const Row& HeroRow(int id) const;
    const Row& LevelRow() const;
    const Row& VipRow() const;
    /// In [0, limit). A saved game draws the same again.
    int Draw(int limit);
};

std::string HeroId(int hero);
std::string FormationId(size_t index);

}  // namespace tarvex::server
