/*
 * Raises the levels of equipment for gold and redraws the forging rates of a piece. A request may
 * buy one level, as many as the gold allows for one piece, or the same for all that a hero wears.
 * They all go through Strengthen, which asks NextPrice, so the limit and the price are decided in
 * one place. The results are read after the change and show the new state.
 */
#include <services.h>

#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/properties.h"
#include "server/rules/views.h"

namespace tarvex::server {
namespace {

int ColourOf(const Game& game, const Item& piece) {
    return RowOf(game, piece, wire::ItemType::EquipItemType).Int("qColorId");
}

/// The gold for the piece's next level; none when the lord's level allows no more.
std::optional<int> NextPrice(const Game& game, const Item& piece) {
    // The colour picks the column and the next level the row: a piece of colour 3 at level 4 pays
    // Money3PerLvl from the row where Lv is 5.
    const std::string column = fmt::format("Money{}PerLvl", ColourOf(game, piece));
    if (piece.level >= game.LevelRow().Int("StrengMax")) return std::nullopt;
    return game.tables->One("select * from strengthen_money where Lv = ?", piece.level + 1).Int(column);
}

void Strengthen(Game& game, Item& piece) {
    const std::optional<int> price = NextPrice(game, piece);
    if (!price) Refuse("That piece can go no higher at your own level.");
    Pay(game, kGold, *price);
    ++piece.level;
}

/// The cheapest level first, for as long as the gold lasts. Refuses when not even one level can be had.
void StrengthenFully(Game& game, const std::vector<Item*>& pieces) {
    // A piece at its limit gets the highest possible price, so it is chosen only when no other can
    // be raised.
    const auto price = [&](const Item* piece) {
        return NextPrice(game, *piece).value_or(std::numeric_limits<int>::max());
    };
    // The list must not be empty, as min has no answer for an empty range. Both callers see to
    // that.
    Item* cheapest = std::ranges::min(pieces, {}, price);
    // The first round runs unchecked, so that Strengthen can refuse with the proper reason. Later
    // rounds stop quietly. With 50 gold, a piece at 10, then 20, then 40, and another at 30, the
    // first is raised twice; the 20 left do not reach 30 and the loop ends.
    do {
        Strengthen(game, *cheapest);
        cheapest = std::ranges::min(pieces, {}, price);
    } while (NextPrice(game, *cheapest) && price(cheapest) <= game.player.gold);
}

wire::ItemView StrengthenOnce(Game& game, const std::string& id) {
    Strengthen(game, game.OwnItem(id));
    return ViewOf(game, game.OwnItem(id));
}

wire::ItemView StrengthenPiece(Game& game, const std::string& id) {
    StrengthenFully(game, {&game.OwnItem(id)});
    return ViewOf(game, game.OwnItem(id));
}

wire::EquipLevelEntitySeq StrengthenOutfit(Game& game, const std::string& heroId) {
    std::vector<Item*> pieces;
    for (const std::string& id : game.OwnHero(heroId).equips) {
        // A place where the hero wears nothing holds an empty id.
        if (!id.empty()) pieces.push_back(&game.OwnItem(id));
    }
    if (pieces.empty()) Refuse("The hero wears nothing.");
    StrengthenFully(game, pieces);
    wire::EquipLevelEntitySeq levels;
    for (const Item* piece : pieces) levels.push_back({piece->id, piece->level});
    return levels;
}

/// Draws new growth rates, which may be worse.
wire::ItemView Reforge(Game& game, const std::string& id) {
    const Row& cost = game.tables->One("select * from rebuild where qColor = ?", ColourOf(game, game.OwnItem(id)));
    Pay(game, cost.Text("ItemID"), cost.Int("Num"));
    // Looked up only after the payment, so that no reference to the piece is held while goods are
    // taken from the player.
    Item& piece = game.OwnItem(id);
    // Each rate is drawn on its own. One is added because Draw counts from zero.
    for (int& forging : piece.forging) forging = 1 + game.Draw(kBestForging);
    return ViewOf(game, piece);
}

class EquipI final : public Servant<wire::EquipBasics> {
public:
    using Servant::Servant;

    wire::ItemView levelup(std::string id, Call) override { return world_.Change(StrengthenOnce, id); }
    wire::ItemView levelupAuto(std::string id, Call) override { return world_.Change(StrengthenPiece, id); }
    wire::EquipLevelEntitySeq levelupAll(std::string heroId, Call) override {
        return world_.Change(StrengthenOutfit, heroId);
    }
    wire::ItemView rebuild(std::string id, Call) override { return world_.Change(Reforge, id); }
};

const Service<EquipI> kEquip("equip");

}  // namespace
}  // namespace tarvex::server
