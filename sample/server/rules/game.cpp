/*
 * Holds the lookups and the fight state that the other rules build on. A lookup that finds nothing
 * ends in Refuse, which throws, so callers get a valid reference or index and need no check.
 * Client ids are made from numbers here and matched by making them again.
 */
#include "server/rules/game.h"

#include "core/util/random.h"
#include "server/rules/positions.h"

namespace tarvex::server {

namespace {

/// The server's own log gives the reason too.
class Refusal final : public wire::NoteException {
public:
    using NoteException::NoteException;
    const char* what() const noexcept override { return reason.c_str(); }
};

}  // namespace

// The thrown type is local to this file, so other code can catch it only through a base such as
// wire::NoteException.
void Refuse(const std::string& reason) {
    throw Refusal(reason);
}

std::string HeroId(int hero) {
    return fmt::format("h{}", hero);
}

std::string FormationId(size_t index) {
    return fmt::format("f{}", index);
}

Hero& Game::OwnHero(const std::string& id) {
    for (auto& [number, hero] : player.heroes) {
        // Ids are compared as text and not parsed, so "h07" does not match hero 7.
        if (HeroId(number) == id) return hero;
    }
    Refuse("That hero does not serve you.");
}

Item& Game::OwnItem(const std::string& id) {
    const auto item = std::ranges::find(player.items, id, &Item::id);
    if (item == player.items.end()) Refuse("You do not have that item.");
    return *item;
}

size_t Game::FormationIndex(const std::string& id) const {
    for (size_t index = 0; index < player.formations.size(); ++index) {
        if (FormationId(index) == id) return index;
    }
    Refuse("There is no such army.");
}

// Relies on the places being sorted by position: if the first lies beyond the field, so do the
// rest. Reserve heroes are still part of the result once somebody is on the field.
std::vector<int> Game::Army(const std::string& formationId) const {
    const auto& places = player.formations[FormationIndex(formationId)].heroes;
    // The reserve only replaces those who fall.
    if (places.empty() || places.begin()->first >= kFieldPositions) Refuse("This army has nobody on the field.");
    std::vector<int> heroes;
    for (const auto& [position, hero] : places) heroes.push_back(hero);
    return heroes;
}

Fight Game::EndFight(Fight::Kind kind) {
    if (!fight || fight->kind != kind) Refuse("No such battle is being fought.");
    // The exchange empties the slot as it hands the fight over, so a second call for the same
    // fight is refused and its prizes cannot be collected twice.
    return *std::exchange(fight, std::nullopt);
}

void Game::AbandonFight(Fight::Kind kind) {
    // A fight of another kind stays as it is.
    if (fight && fight->kind == kind) fight.reset();
}

const Row& Game::HeroRow(int id) const {
    return OrRefuse(tables->Find("select * from hero where ID = ?", id), "There is no such hero.");
}

const Row& Game::LevelRow() const {
    return OrRefuse(tables->Find("select * from RoleLevelUpConfig where RoleLv = ?", player.level),
                    "There is no such level.");
}

const Row& Game::VipRow() const {
    return OrRefuse(tables->Find("select * from VipConfig where VIPLv = ?", player.vip), "There is no such VIP level.");
}

int Game::Draw(int limit) {
    // Each draw seeds a new generator with the raised counter, so the counter is the only state to
    // keep. Without the increment, equal limits would give equal results.
    return Random(++player.draws).Next(limit);
}

}  // namespace tarvex::server
