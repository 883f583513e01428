/*
 * Turns item data into records that screens can show and into entries of the player's stores.
 * `PropsConfigManager` reads the item and gem tables into one map at the first lookup.
 * `DropItemInfo::Find` asks that map, then the equipment, then the formation buffs, and
 * `ParseItemShow` calls it for each entry of a chest's preview text. `DropUtils` takes another
 * path: it sorts protocol records by kind into the stores held by `GameDataManager`, which must
 * exist by then. `DescribePropsTables` registers the types and their members by name.
 */
#include "game/data/tables/props_tables.h"

#include "app/assets/loader_utils.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/protocol/role_records.h"
#include "ui/core/graphics/image.h"

namespace tarvex::data {

namespace {

using app::LoaderUtils;
using protocol::ItemType;

// Sets only what the three sources share. `num` and `PropsType` stay 0 until a caller that knows
// them fills them in.
Ref<DropItemInfo> NewDrop(ItemType type, const std::string& id, const std::string& name, const std::string& icon,
                          int quality, const std::string& desc) {
    const auto drop = MakeRef<DropItemInfo>();
    drop->ItemType = type;
    drop->ID = id;
    drop->name = name;
    drop->icon = icon;
    drop->quality = quality;
    drop->desc = desc;
    return drop;
}

/// From "[id,count]"; empty when it is malformed or the id unknown.
Ref<DropItemInfo> ParsePreviewEntry(std::string_view entry) {
    // Position 0 is the opening bracket, so the search starts after it. For "[1001,5]" the comma
    // is at 5 and the bracket at 7: the id is the 4 characters from 1, the count the 1 character
    // from 6.
    const size_t comma = entry.find(',', 1);
    const size_t close = entry.find(']');
    // A missing comma gives `npos`, the largest value, so the second test rejects that too. Past
    // this line both `substr` lengths are free of underflow.
    if (close == std::string_view::npos || comma > close) return {};
    const std::optional<int> count = TryParse<int>(entry.substr(comma + 1, close - comma - 1));
    // The tables are searched only once the count has parsed. `Find` makes a new record each time,
    // so setting `num` on it changes no other preview.
    const Ref<DropItemInfo> drop = count ? DropItemInfo::Find(std::string(entry.substr(1, comma - 1))) : nullptr;
    if (drop) drop->num = *count;
    return drop;
}

}  // namespace

Ref<DropItemInfo> DropItemInfo::Find(const std::string& id) {
    const GameConfigManager& tables = GameConfigManager::Instance();
    // The order decides when tables share an id: an item hides a piece of equipment, and that
    // hides a buff.
    if (const auto item = tables.propsConfig->QueryPropsById(id)) {
        const auto drop = NewDrop(ItemType::DefaultItemType, id, item->Name, item->Icon, item->ColorId, item->Desc);
        // Only this branch sets the type, which `IsChest` and `PropTypeImage` read.
        drop->PropsType = item->ItemTypeID;
        return drop;
    }
    if (const auto piece = tables.equipConfig->GetEquipById(id)) {
        return NewDrop(ItemType::EquipItemType, id, piece->Name, piece->Icon, piece->qColorId, piece->Desc);
    }
    if (const auto buff = tables.formationConfig->GetFormationBuffByID(id)) {
        return NewDrop(ItemType::FormationBuffItemType, id, buff->Name, buff->icon, buff->QualityTypeInt(), buff->Desc);
    }
    return {};
}

Ref<ui::Image> DropItemInfo::IconParsed() const {
    return LoaderUtils::LoadImage(Constants::PATH_ICON_ITEM, icon);
}

Ref<ui::Image> DropItemInfo::PropTypeImage() const {
    // The member `PropsType` hides the enum of that name, so the cast needs `data::`. The case
    // labels do without it, because a lookup before `::` passes over data members.
    switch (static_cast<data::PropsType>(PropsType)) {
        case PropsType::PROPS_TYPE_SOUL: return LoaderUtils::LoadImage(Constants::PATH_COMMON, Constants::PATH_SOUL);
        case PropsType::PROPS_TYPE_FRAGMENT:
            return LoaderUtils::LoadImage(Constants::PATH_COMMON, Constants::PATH_FRAGMENT);
        default: return {};
    }
}

std::optional<Rows<DropItemInfo>> PropsConfig::ParseItemShow(const std::string& itemShow) {
    if (itemShow.empty()) return std::nullopt;
    Rows<DropItemInfo> drops;
    for (const std::string& entry : Split(itemShow, ';')) {
        // Blank pieces, such as one between two semicolons, are skipped without a warning.
        if (Trim(entry).empty()) continue;
        if (const Ref<DropItemInfo> drop = ParsePreviewEntry(entry)) {
            drops.push_back(drop);
        } else {
            EngineLog::Warning("Not a known item and its count: " + entry);
        }
    }
    // May be an empty list when every entry was rejected. That differs from `nullopt`, which means
    // there was no text at all.
    return drops;
}

void PropsConfigManager::LoadPorpsConfig() {
    // A filled map is not read again. While it is empty, each lookup tries once more.
    if (!propsMap.empty()) return;
    StaticDatabase& database = StaticDatabase::Instance();
    IndexInto(propsMap, database.queryTable<PropsConfig>("item"), &PropsConfig::ItemID, OnRepeat::Fail);
    // Gems go into the same map as items, so an id must be unique across both tables and not just
    // within one.
    IndexInto(propsMap, database.queryTable<PropsConfig>("gem_property", {"VipLevel"}), &PropsConfig::ItemID,
              OnRepeat::Fail);
}

Ref<PropsConfig> PropsConfigManager::QueryPropsById(const std::string& id) {
    LoadPorpsConfig();
    return propsMap.Get(id);
}

Ref<PropsConfig> PropsConfigManager::GetPropsTemplateByPropValue(const std::string& value) {
    LoadPorpsConfig();
    // An empty value would match the first row that leaves `PropValue` blank, so it is turned
    // away. Other values are compared row by row, without an index.
    return value.empty() ? nullptr : FirstWhere(propsMap.Values(), &PropsConfig::PropValue, value);
}

void DropUtils::ParseDropItems(const std::vector<Ref<protocol::ItemView>>& items) {
    const GameConfigManager& tables = GameConfigManager::Instance();
    const GameDataManager& player = GameDataManager::Instance();
    for (const Ref<protocol::ItemView>& item : items) {
        // A kind without a case here adds nothing.
        switch (item->iType) {
            case ItemType::EquipItemType:
                player.equipData->items.push_back(MakeRef<EquipsItemData>(
                    tables.equipConfig->GetEquipById(item->templateId), MakeRef<EquipView>(*item)));
                break;
            case ItemType::FormationBuffItemType:
                player.formationData->FormationBuffList.push_back(
                    MakeRef<FormationBuffItem>(MakeRef<FormationBuffView>(*item)));
                break;
            case ItemType::DefaultItemType:
                // Needs a known row with a type other than 0, so rows of `PROPS_TYPE_NONE` are
                // left out as well.
                if (const auto row = tables.propsConfig->QueryPropsById(item->templateId);
                    row && row->ItemTypeID != 0) {
                    // Passes on the protocol record itself, whereas the two cases above build a
                    // view of their own type from it.
                    player.itemData->items.push_back(MakeRef<PropsItemData>(row, item));
                }
                break;
        }
    }
}

void DescribePropsTables() {
    {
        using T = DropItemInfo;
        // The extra parentheses keep the comma in `Class<T, Item>` from splitting the macro's
        // argument in two.
        TARVEX_WITH_FIELDS((Class<T, Item>("DropItemInfo")), T, ItemType, ID, icon, quality, name, num, desc, PropsType)
            .Property("ItemTypeInt", [](const T& self) { return static_cast<int>(self.ItemType); })
            .Field("qualityInt", &T::quality)
            .ReadOnly()
            .Field("PropsTypeInt", &T::PropsType)
            .ReadOnly()
            .Property("IsChest", &T::IsChest)
            .Property("IconParsed", &T::IconParsed)
            .Property("PropTypeImage", &T::PropTypeImage);
    }
    {
        using T = PropsConfig;
        TARVEX_ROW(PropsConfig, ItemTypeID, ItemID, Name, ColorId, IsUse, Property, PropValue, IsGroup, IsSale, Price,
                   RMB, Desc, Icon, Produce, Joke, ItemShow, IsAuction, UseLevel, VipLevel)
            .Others()
            .Property("qualityColor", &T::qualityColor)
            .Property("ItemShowParsed", &T::ItemShowParsed)
            .StaticMethod("ParseItemShow", &T::ParseItemShow);
    }
    using T = PropsConfigManager;
    // The quoted names are separate from the C++ ones: renaming a method here does not rename it
    // for its callers by name.
    Class<T>("PropsConfigManager")
        .Field("propsMap", &T::propsMap)
        .Method("LoadPorpsConfig", &T::LoadPorpsConfig)
        .Method("QueryPropsById", &T::QueryPropsById)
        .Method("GetPropsTemplateByTemplateId", &T::GetPropsTemplateByTemplateId)
        .Method("GetPropsTemplateByPropValue", &T::GetPropsTemplateByPropValue);
}

}  // namespace tarvex::data
