/*
 * Turns template ids into table rows, and adds and removes what the player owns. Loot read from a
 * table's text is first filtered down to what the tables know, and Grant then sends each entry to
 * money, lord experience or the item list. Spending goes the other way: Pay compares the price
 * with CountOf, then lowers a balance or passes the stack to Consume, which guards items in use.
 */
#include "server/rules/bag.h"

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "server/rules/growth.h"

namespace tarvex::server {

namespace {

using enum wire::ItemType;

// The number comes from a counter for each letter, not from the length of the list, so removing an
// item does not free its id for the next one.
void AddItem(Player& player, const std::string& letter, const std::string& templateId, int count) {
    player.items.push_back({letter + std::to_string(++player.itemsMade[letter]), templateId, count});
}

void AddItems(Game& game, const Goods& goods) {
    Player& player = game.player;
    // Equipment and formation buffs get an entry and an id for each piece, so that each can be
    // worn or used by itself: a count of 3 makes three entries of 1. Other items share one stack
    // per template.
    if (const wire::ItemType type = DesignOf(game, goods.templateId).type; type != DefaultItemType) {
        for (int i = 0; i < goods.count; ++i) AddItem(player, type == EquipItemType ? "e" : "b", goods.templateId, 1);
    } else if (const auto stack = std::ranges::find(player.items, goods.templateId, &Item::templateId);
               stack != player.items.end()) {
        stack->count += goods.count;
    } else if (goods.count > 0) {
        AddItem(player, "i", goods.templateId, goods.count);
    }
}

}  // namespace

// The tables are tried in this order and the first match decides the type. The result refers to
// the row inside the tables and holds no copy.
Design DesignOf(const Game& game, const std::string& templateId) {
    constexpr std::pair<wire::ItemType, const char*> kTables[] = {
        {DefaultItemType, "select * from item where ItemID = ?"},
        {EquipItemType, "select * from equipment where ID = ?"},
        {FormationBuffItemType, "select * from formation where Code = ? and isOpen = 1"}};
    for (const auto& [type, statement] : kTables) {
        if (const Row* row = game.tables->Find(statement, templateId)) return {type, *row};
    }
    Refuse("There is no such item.");
}

const Row& RowOf(const Game& game, const Item& item, wire::ItemType type) {
    const Design design = DesignOf(game, item.templateId);
    if (design.type != type) Refuse(design.row.Text("Name") + " cannot be used for that.");
    return design.row;
}

Loot Existing(const Game& game, Loot loot, const std::string& source) {
    // DesignOf refuses an unknown id, and that refusal is what drops the entry. Money and
    // experience pass through the same lookup, so they too need a row to stay.
    std::erase_if(loot, [&](const Goods& goods) {
        return !CatchAndLog(fmt::format("{} goes without \"{}\"", source, goods.templateId),
                            [&] { DesignOf(game, goods.templateId); });
    });
    return loot;
}

Loot ParseLoot(const Game& game, const std::string& text) {
    const std::vector<std::string> words = SplitAny(text, "[],:; ", EmptyPieces::Drop);
    Loot loot;
    // Words are taken in pairs, and a last word without a partner is left out: "a:1;b" gives only
    // one of a.
    for (size_t i = 0; i + 1 < words.size(); i += 2) loot.push_back({words[i], Parse<int>(words[i + 1])});
    return Existing(game, std::move(loot), text);
}

bool IsInUse(const Player& player, const std::string& itemId) {
    const auto wears = [&](const auto& entry) { return std::ranges::count(entry.second.equips, itemId) > 0; };
    return std::ranges::any_of(player.heroes, wears) ||
           std::ranges::count(player.formations, itemId, &Formation::buff) > 0;
}

std::int64_t CountOf(const Game& game, const std::string& templateId) {
    if (templateId == kGold) return game.player.gold;
    if (templateId == kIngots) return game.player.ingots;
    std::int64_t count = 0;
    for (const Item& item : game.player.items) count += item.templateId == templateId ? item.count : 0;
    return count;
}

void Grant(Game& game, const Loot& loot) {
    for (const Goods& goods : loot) {
        if (goods.templateId == kGold) {
            game.player.gold += goods.count;
        } else if (goods.templateId == kIngots) {
            game.player.ingots += goods.count;
        } else if (goods.templateId == kLordExp) {
            AddLordExp(game, goods.count);
        } else {
            AddItems(game, goods);
        }
    }
}

void Pay(Game& game, const std::string& templateId, std::int64_t count) {
    // With 30 held and a price of 50, missing is 20, which is the number the player is told.
    if (const std::int64_t missing = count - CountOf(game, templateId); missing > 0) {
        // The client answers this one by offering its shop.
        if (templateId == kIngots) throw wire::NotEnoughYuanBaoException(static_cast<int>(missing));
        Refuse(fmt::format("{}: you need {} more.", DesignOf(game, templateId).row.Text("Name"), missing));
    }
    if (templateId == kGold) {
        game.player.gold -= count;
    } else if (templateId == kIngots) {
        game.player.ingots -= static_cast<int>(count);
    } else if (count > 0) {
        // A positive count that passed the check above means that an entry exists, so the search
        // cannot come back empty here. For a count of 0 it could, which is why that case is kept
        // out.
        Consume(game, std::ranges::find(game.player.items, templateId, &Item::templateId)->id, static_cast<int>(count));
    }
}

void Consume(Game& game, std::string itemId, int count) {
    Item& item = game.OwnItem(itemId);
    if (count < 1) Refuse("Choose at least one.");
    if (count > item.count) Refuse("You do not have so many.");
    if (IsInUse(game.player, itemId)) Refuse("That is in use.");
    item.count -= count;
    // This may destroy the entry that item refers to, so the reference must not be used
    // afterwards.
    std::erase_if(game.player.items, [](const Item& each) { return each.count == 0; });
}

}  // namespace tarvex::server
