/*
 * Checks how the cost of loading a player's items grows, by loading 5,000 of them and 500. Both
 * roles are prepared once, outside the timing, after the data types are registered and the
 * database path is set. Each timed run then puts one role into the shared manager, fills its
 * stores, compares the counts and disposes of the manager's data. Linear growth gives a ratio near
 * ten.
 */
#include <fmt/format.h>

#include "core/util/singleton.h"
#include "game/data/db/static_database.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/register.h"
#include "support/bench.h"
#include "support/sample/sample_file.h"

namespace tarvex::data {
namespace {

using protocol::ItemType;

/// A third each of stacks, buffs and equipment. Six heroes wear the pieces that come last.
Ref<protocol::RoleView> RoleWith(int itemCount) {
    const struct {
        ItemType type;
        const char* templateId;
        const char* text;
    } kinds[] = {{ItemType::DefaultItemType, "med1", ""},
                 {ItemType::FormationBuffItemType, "wedge", "{level=1,exp=0,provideExp=0}"},
                 {ItemType::EquipItemType, "iron_sword",
                  "{type=1,level=3,star=1,starExp=0,battlePower=90,"
                  "growableProperties={{code='power',value=20,grow=2.5}},properties={{code='hp',value=80}}}"}};
    auto role = MakeRef<protocol::RoleView>();
    std::vector<std::string> pieces;
    for (int i = 0; i < itemCount; ++i) {
        // The kinds take turns, so 500 items are 167 stacks, 167 buffs and 166 pieces of
        // equipment.
        const auto& kind = kinds[i % std::size(kinds)];
        const auto& item = role->items.emplace_back(MakeRef<protocol::ItemView>());
        item->id = fmt::format("item{}", i);
        item->iType = kind.type;
        item->templateId = kind.templateId;
        item->num = 1;
        item->extendsProperty = kind.text;
        // Kept in item order, so that the heroes below can take theirs from the back.
        if (kind.type == ItemType::EquipItemType) pieces.push_back(item->id);
    }
    for (int templateId = 1001; templateId <= 1006; ++templateId) {
        const auto& hero = role->heroList.emplace_back(MakeRef<protocol::HeroView>());
        hero->id = fmt::format("hero{}", templateId);
        hero->templateId = templateId;
        // Each hero takes a piece of its own: with 500 items, hero 1001 wears item497 and hero
        // 1006 wears item482. Six pieces must exist, so the role needs at least 18 items.
        hero->equips = {pieces.back()};
        pieces.pop_back();
    }
    return role;
}

/// Its tables and heroes cost the same whatever the bag holds. Timed, they would hide how the items' cost grows.
Ref<RoleData> LoadedRoleWith(int itemCount) {
    auto role = MakeRef<RoleData>();
    role->roleView = RoleWith(itemCount);
    role->LoadAllConfig();
    return role;
}

void LoadItems(const Ref<RoleData>& role) {
    GameDataManager& player = GameDataManager::Instance();
    // Set before the stores load, since their LoadConfig calls are not given a role.
    player.roleData = role;
    (player.itemData = MakeRef<ItemData>())->LoadConfig();
    (player.equipData = MakeRef<EquipData>())->LoadConfig();
    // Made here as their store makes them, because its load also reads two tables each time.
    FormationData::Buffs buffs;
    for (const auto& item : role->roleView->items) {
        if (item->iType != ItemType::FormationBuffItemType) continue;
        buffs.push_back(MakeRef<FormationBuffItem>(MakeRef<FormationBuffView>(*item)));
    }
    // The three stores together must hold as many items as the role. Without this check, a load
    // that dropped items would pass for a fast one.
    const size_t loaded = player.itemData->items.size() + player.equipData->items.size() + buffs.size();
    if (loaded != role->items.size()) throw Exception("Items are missing");
    // Comes after the count, which still needs the stores, and keeps one run's data from staying
    // for the next.
    player.Dispose();
}

}  // namespace

TARVEX_BENCH(PlayerLoad) {
    RegisterDataTypes();
    StaticDatabase::dbpath() = test::SampleFile("download/config.db");
    const auto rich = LoadedRoleWith(5000);
    const auto modest = LoadedRoleWith(500);
    bench::Report("data: loading a player's 5,000 items / 500",
                  bench::Ratio([&] { LoadItems(rich); }, [&] { LoadItems(modest); }), 12);
    // The timed loads work through a singleton, so this has to wait until the last of them is
    // over.
    ResetSingletons();
}

}  // namespace tarvex::data
