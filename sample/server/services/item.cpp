/*
 * Carries out what a player does with his belongings: using items, opening chests, selling,
 * feeding a formation and building equipment from fragments. The servants keep no state of their
 * own; each call passes a free function to `world_.Change`, which runs it on the game. Those
 * functions read the item's table row to decide what it costs and gives, and move goods through
 * `Consume`, `Pay` and `Grant`. A broken rule ends in `Refuse`, which does not return.
 */
#include <services.h>

#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/properties.h"
#include "server/rules/views.h"

namespace tarvex::server {
namespace {

// Kinds of item.
constexpr int kFragment = 1;
// Chests of this type give one drawn entry each; any other chest gives its whole list.
constexpr int kRandomChest = 6;

// Also bounds the columns that `FeedBuff` reads: the last are `Lv6Exp` and `Lv6Money`.
constexpr int kHighestBuffLevel = 6;

/// Takes the items out of the bag, and gives their row.
const Row& UseUp(Game& game, const std::string& id, int count) {
    const Row& row = RowOf(game, game.OwnItem(id), wire::ItemType::DefaultItemType);
    if (game.player.level < row.Int("UseLevel"))
        Refuse(fmt::format("You can use that from level {}.", row.Int("UseLevel")));
    // The row is looked up before this, because the item may be gone afterwards. Callers go on
    // reading the returned row.
    Consume(game, id, count);
    return row;
}

/// Teaches as much as still raises somebody, of `count` lessons, and returns how much that was.
int Teach(int count, const std::function<bool()>& canRise, const std::function<void()>& learn) {
    int taken = 0;
    // The limit is tested again before each lesson. With 5 lessons and a hero who reaches the
    // limit after 2, this returns 2, and the other 3 items stay in the bag.
    for (; taken < count && canRise(); ++taken) learn();
    return taken;
}

int TeachHero(Game& game, Hero& hero, int exp, int count) {
    const auto canRise = [&] { return hero.level < HighestHeroLevel(game); };
    if (!canRise()) Refuse("The hero can learn no more at your own level.");
    return Teach(count, canRise, [&] { AddHeroExp(game, hero, exp); });
}

int TeachLord(Game& game, int exp, int count) {
    // Needed experience of 0 marks the highest level. Without this check the player would be told
    // to level up first, since no experience is below 0.
    if (LordExpNeeded(game) == 0) Refuse("You have reached the highest level.");
    const auto canRise = [&] { return game.player.exp < LordExpNeeded(game); };
    if (!canRise()) Refuse("Level up first: you have the experience.");
    return Teach(count, canRise, [&] { AddLordExp(game, exp); });
}

/// An item's `Property` says what it gives. One that teaches a hero needs his id. Those that would raise nobody are
/// left.
void Use(Game& game, const std::string& id, int count, const std::string& heroId) {
    const Row& row = RowOf(game, game.OwnItem(id), wire::ItemType::DefaultItemType);
    const std::string& gift = row.Text("Property");
    if (gift == "exp_general") {
        // The teaching runs first, as an argument, because only its result tells how many items to
        // take.
        UseUp(game, id, TeachHero(game, game.OwnHero(heroId), row.Int("PropValue"), count));
    } else if (gift == kLordExp) {
        UseUp(game, id, TeachLord(game, row.Int("PropValue"), count));
    } else if (gift == "act" || gift == kGold) {
        UseUp(game, id, count);
        // The amount is for the whole pile: 3 items with a `PropValue` of 100 give 300.
        Grant(game, {{gift == kGold ? kGold : kMilitaryOrder, count * row.Int("PropValue")}});
    } else {
        Refuse(row.Text("Name") + " cannot be used like that.");
    }
}

wire::ItemViewSeq OpenChests(Game& game, const std::string& id, int count) {
    const Row& row = UseUp(game, id, count);
    if (row.Text("Property") != "Chest") Refuse(row.Text("Name") + " is no chest.");
    const Loot contents = ParseLoot(game, row.Text("ItemShow"));
    Loot loot;
    if (row.Int("ItemTypeID") == kRandomChest) {
        for (int chest = 0; chest < count; ++chest) {
            // One draw for each chest, so 3 chests give three entries, and the same one may come
            // up again. An index outside the list makes `at` throw.
            loot.push_back(contents.at(static_cast<size_t>(game.Draw(static_cast<int>(contents.size())))));
        }
    } else {
        // Nothing is drawn here: 2 chests that list 5 of an item give 10.
        for (const Goods& goods : contents) loot.push_back({goods.templateId, count * goods.count});
    }
    Grant(game, loot);
    return ViewOf(game, loot);
}

void Sell(Game& game, const std::string& id, int count) {
    const Row& row = DesignOf(game, game.OwnItem(id).templateId).row;
    if (row.Int("Price") == 0) Refuse(row.Text("Name") + " cannot be sold.");
    Consume(game, id, count);
    // Widened before multiplying, so that a large pile at a high price does not overflow an `int`.
    game.player.gold += std::int64_t{count} * row.Int("Price");
}

/// Each point of experience costs the gold of the level that it goes towards.
wire::ItemView FeedBuff(Game& game, const std::string& id, const wire::StringSeq& fed) {
    if (fed.empty()) Refuse("Choose at least one.");
    if (std::ranges::count(fed, id) > 0) Refuse("A formation cannot be fed to itself.");
    int exp = 0;
    for (const std::string& food : fed) {
        exp += ProvidedExp(game, game.OwnItem(food));
        Consume(game, food, 1);
    }
    // Looked up only after the food is gone, so that no reference into the bag has to outlive the
    // removals.
    Item& buff = game.OwnItem(id);
    const Row& levels = BuffLevels(game, buff);
    if (buff.level == kHighestBuffLevel) Refuse("That formation can go no higher.");
    // Fills one level at a time, as each has its own price. At level 2 with 30 points, a `Lv3Exp`
    // of 100 and 150 points fed, the first round takes 70 at the `Lv3Money` price. The remainder
    // becomes 0, which raises the level to 3, and the other 80 points go towards level 4 at its
    // price.
    while (exp > 0 && buff.level < kHighestBuffLevel) {
        const int step = levels.Int(fmt::format("Lv{}Exp", buff.level + 1));
        const int part = std::min(exp, step - buff.exp);
        Pay(game, kGold, part * levels.Int(fmt::format("Lv{}Money", buff.level + 1)));
        exp -= part;
        buff.exp = (buff.exp + part) % step;
        if (buff.exp == 0) ++buff.level;
    }
    // Something is left only when the highest level was reached on the way. It is kept on the
    // formation without being charged for.
    buff.exp += exp;
    return ViewOf(game, buff);
}

/// Takes the fragments of a piece of equipment, and names it in a table.
std::string Compose(Game& game, const std::string& templateId) {
    const char* statement =
        "select item.ItemID, pieceCount from item join equipment on equipment.ID = item.PropValue "
        "where ItemTypeID = ? and PropValue = ?";
    // A fragment's `PropValue` holds the id of the equipment it builds, so the row found gives
    // both the fragment to take and how many.
    const Row& fragment =
        OrRefuse(game.tables->Find(statement, kFragment, templateId), "That is not made of fragments.");
    Pay(game, fragment.Text("ItemID"), fragment.Int("pieceCount"));
    Grant(game, {{templateId, 1}});
    // Relies on `Grant` having put the new piece at the end of the bag. Doubled braces print as
    // single ones, so an id of `i7` gives `{itemId = "i7"}`.
    return fmt::format("{{itemId = \"{}\"}}", game.player.items.back().id);
}

class ItemI final : public Servant<wire::Item> {
public:
    using Servant::Servant;

    void useItem(std::string id, int count, std::string heroId, Call) override {
        world_.Change(Use, id, count, heroId);
    }
    wire::ItemViewSeq useChestItem(std::string id, int count, Call) override {
        return world_.Change(OpenChests, id, count);
    }
    void sale(std::string id, int count, Call) override { world_.Change(Sell, id, count); }

    wire::ItemView levelUpFormationBuff(std::string id, wire::StringSeq fed, Call) override {
        return world_.Change(FeedBuff, id, fed);
    }
};

class ChipI final : public Servant<wire::Chip> {
public:
    using Servant::Servant;

    std::string compoundChip(std::string templateId, Call) override { return world_.Change(Compose, templateId); }
};

const Service<ItemI> kItem("item");
const Service<ChipI> kChip("chip");

}  // namespace
}  // namespace tarvex::server
