#pragma once

#include <optional>

#include "game/data/db/rows.h"
#include "game/data/items/item.h"
#include "game/protocol/enums.h"

namespace tarvex::protocol {
struct ItemView;
}
namespace tarvex::ui {
class Image;
}

namespace tarvex::data {

enum class PropsType : int32_t {
    PROPS_TYPE_NONE,
    PROPS_TYPE_FRAGMENT,
    PROPS_TYPE_SOUL,
    PROPS_TYPE_COMSUMABLES,
    PROPS_TYPE_MATERIAL,
    PROPS_TYPE_CHESTS,
    PROPS_TYPE_CHESTS_RANDOM,
    PROPS_TYPE_RABISH,
    PROPS_TYPE_STONE,
    PROPS_TYPE_SUPERBOX
};

/// How any reward is shown, be it an item, a piece of equipment or a formation buff.
class DropItemInfo : public Item {
public:
    /// A new record from the first of those three tables that knows the id; empty when none does.
    static Ref<DropItemInfo> Find(const std::string& id);

    /// A random chest is none.
    bool IsChest() const { return PropsType == static_cast<int>(data::PropsType::PROPS_TYPE_CHESTS); }
    Ref<ui::Image> IconParsed() const;
    /// The corner mark of a soul stone or fragment.
    Ref<ui::Image> PropTypeImage() const;

    protocol::ItemType ItemType = protocol::ItemType::DefaultItemType;
    std::string ID;
    std::string icon;
    int quality = 0;
    std::string name;
    int num = 0;
    std::string desc;
    int PropsType = 0;  ///< 0 unless it is an item.
};

/// The design of an item or a gem.
class PropsConfig : public Object {
public:
    int ItemTypeID = 0;  ///< A `PropsType`.
    std::string ItemID;
    std::string Name;
    int ColorId = 0;
    int IsUse = 0;
    std::string Property;   ///< The kind of its effect.
    std::string PropValue;  ///< What a fragment composes, or how much an effect gives.
    int IsGroup = 0;
    int IsSale = 0;
    int Price = 0;
    int RMB = 0;
    std::string Desc;
    std::string Icon;
    std::string Produce;
    std::string Joke;
    std::string ItemShow;  ///< What a chest holds: "[id,count];..."
    int IsAuction = 0;
    int UseLevel = 0;
    int VipLevel = 0;

    /// None for an empty text. An entry that is malformed or unknown is logged and left out.
    static std::optional<Rows<DropItemInfo>> ParseItemShow(const std::string& itemShow);

    std::optional<Rows<DropItemInfo>> ItemShowParsed() const { return ParseItemShow(ItemShow); }
    protocol::QualityColor qualityColor() const { return static_cast<protocol::QualityColor>(ColorId); }
};

/// The items and gems. The lookups load them.
class PropsConfigManager : public Object {
public:
    /// Throws for a repeated id, and keeps what it had read.
    void LoadPorpsConfig();
    Ref<PropsConfig> QueryPropsById(const std::string& id);
    Ref<PropsConfig> GetPropsTemplateByTemplateId(const std::string& id) { return QueryPropsById(id); }
    Ref<PropsConfig> GetPropsTemplateByPropValue(const std::string& value);

    RowMap<std::string, PropsConfig> propsMap;
};

class DropUtils {
public:
    /// Appends each as a new entry to the player's store of its kind, and raises no event. Unknown items are left out.
    static void ParseDropItems(const std::vector<Ref<protocol::ItemView>>& items);
};

void DescribePropsTables();

}  // namespace tarvex::data
