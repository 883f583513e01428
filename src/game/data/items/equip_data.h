#pragma once

#include <array>

#include "app/lua/lua_event.h"
#include "game/data/items/equips_item_data.h"

namespace tarvex::data {

class HeroData;

/// The player's equipment. Heroes' slots share its entries. Lookups by template pass over entries without a row.
/// Frame thread only.
class EquipData final : public Object {
public:
    using Entries = std::vector<Ref<EquipsItemData>>;

    static void Describe();
    /// The table's `EquipID` for a `protocol::EquipType`; 0 for an unknown one.
    static int EquipType2EquipID(int type);

    /// Loads the tables, takes the role's pieces and puts them on the heroes. Entries that it has already are kept.
    void LoadConfig();
    /// Puts these pieces on a hero, in place of what it wore. Unknown ids are passed over.
    void Dress(HeroData& hero, const std::vector<std::string>& pieceIds) const;
    /// Applies a push. Heroes' slots follow their own pushes; only a new piece goes where a hero's record names it.
    void EquipChange(const Ref<EquipView>& view);
    /// Gives a piece the record that a request has brought, and tells the screens. Scripts hear of it by the push.
    void Improve(const Ref<EquipsItemData>& piece, const Ref<EquipView>& view);
    /// Only tells the screens.
    void ItemChanged(const Ref<EquipView>& view);

    Ref<EquipsItemData> GetItemById(const std::string& id) const;
    Entries GetItemByTemplateId(const std::string& templateId) const;
    /// Counts entries, whatever their `num`.
    int GetItemNum(const std::string& templateId) const;
    bool HasHeroEquiped(int heroId, const std::string& templateId) const;
    /// Whether it belongs to a suit.
    bool CheckSuiteConfigByData(const Ref<EquipsItemData>& entry) const;

    // What the entry's row promises, for previews. Both give the entry a new, empty view.
    std::vector<Ref<protocol::GrowableProperty>> GetMainProperties(const Ref<EquipsItemData>& entry) const;
    std::vector<Ref<protocol::Property>> GetSecondProperties(const Ref<EquipsItemData>& entry) const;

    /// What the fragments in the bag belong to: first what can be composed now, then the better, then by slot kind.
    std::vector<Ref<EquipConfig>> GetEquipsInFragment() const;
    /// For each slot with a fate piece, whether a better one lies free in the bag.
    std::array<bool, kEquipSlots> HasHighRelationEquip(const Ref<HeroData>& hero) const;

    Entries items;
    int equipClickIndex = 0;  ///< The slot last chosen on a hero's page.

    Multicast<Ref<EquipView>> eventItemChanged;
    Multicast<> refreshEquipView;
    /// With the amount gained.
    Multicast<Ref<EquipView>, int> onEquipGot;
    /// With the entry, if there is or was one, the piece's id and its new count.
    Multicast<Ref<EquipsItemData>, const std::string&, int> OnEquipChange;
    /// Gets the entry of a known piece, but the view of a new one.
    Ref<app::LuaEvent> LuaOnEquipGot = MakeRef<app::LuaEvent>();
    Ref<app::LuaEvent> LuaOnEquipChange = MakeRef<app::LuaEvent>();
};

}  // namespace tarvex::data
