#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/items/item.h"
#include "game/protocol/role_records.h"

namespace tarvex::data {

class EquipConfig;
class TableLiteral;

/// A hero's slots. Their order is not that of `protocol::EquipType`.
enum class EquipPositionUI : int32_t {
    EquipPositionHead,
    EquipPositionDecoration,
    EquipPositionClothes,
    EquipPositionShoe,
    EquipPositionWeapon,
    EquipPositionTreasureOrHorse
};
inline constexpr size_t kEquipSlots = 6;

/// The state of a piece of equipment, most of which the server sends as text. It is replaced whole, never edited.
class EquipView final : public Object {
public:
    EquipView() = default;
    /// Throws when the text is malformed or incomplete.
    explicit EquipView(const protocol::ItemView& view);
    explicit EquipView(const Ref<protocol::ItemView>& view) : EquipView(*view) {}

    std::string id;
    protocol::ItemType iType{};
    std::string templateId;
    int num = 0;
    Ref<TableLiteral> extendsProperty;
    protocol::EquipType type{};
    int level = 0;
    uint8_t star = 0;
    int starExp = 0;
    int battlePower = 0;
    Array<Ref<protocol::GrowableProperty>> growableProperties;  ///< The main ones.
    Array<Ref<protocol::Property>> properties;
    std::optional<Array<Ref<protocol::IntString>>> gems;  ///< None rather than empty.
};

/// A piece of equipment. The store, the hero that wears it and the screens share it, and so all see a new view.
class EquipsItemData final : public Item {
public:
    static void Describe();

    EquipsItemData() = default;
    EquipsItemData(Ref<EquipConfig> row, Ref<EquipView> view)
        : equipsConfig(std::move(row)), equipView(std::move(view)) {}

    /// By the view or, without one, by the row. An unknown kind is logged, and goes on the head.
    EquipPositionUI position() const;
    int positionInt() const { return static_cast<int>(position()); }
    int qualityColor() const;
    /// With properties of its own and without gems: the state to compare with after a change.
    Ref<EquipView> equipViewCopy() const;

    // Empty without a view.
    std::vector<Ref<protocol::GrowableProperty>> MainProperty() const { return MainProperty(equipView); }
    std::vector<Ref<protocol::GrowableProperty>> MainProperty(const Ref<EquipView>& view) const;
    std::vector<Ref<protocol::Property>> SecondProperty() const { return SecondProperty(equipView); }
    std::vector<Ref<protocol::Property>> SecondProperty(const Ref<EquipView>& view) const;

    Ref<EquipConfig> equipsConfig;  ///< Empty for a pushed piece that the tables lack.
    Ref<EquipView> equipView;
    int heroID = 0;  ///< The template of the hero that wears it, or 0.
};

}  // namespace tarvex::data
