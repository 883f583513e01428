#pragma once

#include <string>
#include <vector>

#include "app/lua/lua_event.h"
#include "core/util/hash_map.h"
#include "game/data/items/item.h"
#include "game/protocol/role_records.h"

namespace tarvex::data {

class PropsConfig;

/// A stack of items that are neither equipment nor formation buffs. It stays the same object while the stack is held:
/// a push only replaces its view.
class PropsItemData final : public Item {
public:
    PropsItemData() = default;
    PropsItemData(Ref<PropsConfig> row, Ref<protocol::ItemView> view)
        : propsConfig(std::move(row)), itemView(std::move(view)) {}

    Ref<PropsConfig> propsConfig;  ///< Empty for a pushed item that the tables lack.
    Ref<protocol::ItemView> itemView;
};

/// The player's consumables, fragments, soul stones, chests and keys. The server decides the counts; lookups by a
/// column pass over entries without a row. Frame thread only.
class ItemData final : public Object {
public:
    using Entries = std::vector<Ref<PropsItemData>>;

    static void Describe();

    /// Takes the role's items, and gives each hero its soul stones.
    void LoadConfig();
    /// Applies a push. Gains are announced before the entry has its new view.
    void ItemChange(const Ref<protocol::ItemView>& item);
    /// Gives a soul stone that is not in the bag to the index and to its hero, as a new entry.
    void soulItemRefreash(const Ref<protocol::ItemView>& item);
    /// Changes the first stack of a template without telling anybody. Below 1 it is removed.
    void UpdateItemNum(const std::string& templateId, int num);

    Ref<PropsItemData> GetItemById(const std::string& id) const;
    Ref<PropsItemData> GetItemByTemplateId(const std::string& templateId) const;
    /// Over all stacks.
    int GetItemNum(const std::string& templateId) const;
    Entries GetItemByType(int type) const;
    Entries GetItemByPropery(const std::string& property) const;
    Entries GetItemByPropValue(const std::string& propValue) const;
    /// Counts stacks, not pieces.
    int GetItemNumByPropValue(const std::string& propValue) const;

    /// There are at least `needItemCount` stacks of its fragments, and each has `needPerNum` pieces.
    bool IsComposable(const std::string& propValue, int needPerNum, int needItemCount) const;
    /// The same for a row's columns. Its `pieceCtNo` is for scripts to fill: false while that is no number.
    bool CanCompose(const std::string& templateId, const std::string& pieceCtNo, int pieceCount) const;
    /// The `PropValue`s of the held items, each once. A fragment names there what it makes.
    std::vector<std::string> PropValues() const;
    /// Whether that chest can be opened now or, without one, whether any held chest can.
    bool HasCanOpenChest(const Ref<PropsItemData>& props = nullptr) const;

    Entries items;
    /// By hero template. Owned heroes hold the same entries; one that is spent stays, with a count of 0.
    HashMap<int, Ref<PropsItemData>> souls;

    /// After every push. The entry is empty when nothing was held and nothing is.
    Multicast<Ref<PropsItemData>> itemChanged;
    /// With the amount gained.
    Multicast<Ref<protocol::ItemView>, int> eventGotItem;
    Ref<app::LuaEvent> LuaOnItemChange = MakeRef<app::LuaEvent>();        ///< As `eventGotItem`.
    Ref<app::LuaEvent> LuaOnItemChangeChange = MakeRef<app::LuaEvent>();  ///< As `itemChanged`.

private:
    void KeepSoul(const Ref<PropsItemData>& stack);
    void AnnounceGain(const Ref<protocol::ItemView>& item, int gained);
    bool CanOpen(const PropsConfig& row) const;
};

}  // namespace tarvex::data
