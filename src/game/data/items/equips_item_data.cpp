/*
 * Turns the text that comes with an equipment record into typed fields, and answers questions
 * about a piece from them. Building an `EquipView` parses the text once, then reads the plain
 * fields and the lists of sub-tables, the latter through `ReadList` with a reader for each kind of
 * record. A failure throws out of the constructor, so no half-read view can reach a piece.
 * `EquipsItemData` works from that view, and turns to its table row for the quality colour and,
 * without a view, for the slot.
 */
#include "game/data/items/equips_item_data.h"

#include "app/lang_manager.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "game/data/table_literal.h"
#include "game/data/tables/equip_tables.h"

namespace tarvex::data {
namespace {

using protocol::GrowableProperty;
using protocol::Property;

/// What `read` makes of each table in a list of tables.
template <class Record>
Array<Ref<Record>> ReadList(const TableLiteral& owner, const std::string& key,
                            Ref<Record> (*read)(const TableLiteral&)) {
    const auto list = owner.GetTable(key);
    // An empty list passes and gives an empty array; only a field that yields no table throws.
    if (!list) throw FormatException("The field '" + key + "' is no table");
    Array<Ref<Record>> records;
    for (const Value& item : list->Items()) {
        const auto entry = TableLiteral::From(item);
        if (!entry) throw FormatException("An entry of '" + key + "' is no table");
        records.push_back(read(*entry));
    }
    return records;
}

/// Unlike the other integers, it may be missing or have a fraction.
int ReadPropertyValue(const TableLiteral& entry) {
    const Value value = entry.Get("value");
    if (value.IsNull()) return 0;
    // Only a double is rounded, so 12.6 becomes 13; other values are read as strictly as the other
    // integers.
    return &value.GetType() == &TypeOf<double>() ? RoundToInt(value.Real()) : entry.GetInt("value");
}

Ref<GrowableProperty> ReadMainProperty(const TableLiteral& entry) {
    const auto grow = TryParse<float>(entry.GetText("grow"));
    if (!grow) throw FormatException("The field 'grow' is no number");
    return MakeRef<GrowableProperty>(entry.GetText("code"), ReadPropertyValue(entry), *grow);
}

Ref<Property> ReadSecondProperty(const TableLiteral& entry) {
    return MakeRef<Property>(entry.GetText("code"), ReadPropertyValue(entry));
}

Ref<protocol::IntString> ReadGem(const TableLiteral& entry) {
    return MakeRef<protocol::IntString>(entry.GetInt("intValue"), entry.GetText("strValue"));
}

}  // namespace

EquipView::EquipView(const protocol::ItemView& view)
    : id(view.id),
      iType(view.iType),
      templateId(view.templateId),
      num(view.num),
      extendsProperty(TableLiteral::Parse(view.extendsProperty)) {
    const TableLiteral& fields = *extendsProperty;
    // The cast checks no range: an unknown number is kept here and first shows in `position()`.
    type = static_cast<protocol::EquipType>(fields.GetInt("type"));
    level = fields.GetInt("level");
    star = fields.GetByte("star");
    starExp = fields.GetInt("starExp");
    battlePower = fields.GetInt("battlePower");
    growableProperties = ReadList(fields, "growableProperties", ReadMainProperty);
    properties = ReadList(fields, "properties", ReadSecondProperty);
    // `ReadList` throws on a missing field, so this test must come first: a piece without gems is
    // valid and leaves `gems` unset.
    if (const auto set = fields.GetTable("gems"); set && set->Length() > 0) gems = ReadList(fields, "gems", ReadGem);
}

EquipPositionUI EquipsItemData::position() const {
    using enum protocol::EquipType;
    using enum EquipPositionUI;
    // `EquipID` is one above the enum's value: a row with 3 gives the type numbered 2. The piece
    // needs a view or a row here.
    const auto kind = equipView ? equipView->type : static_cast<protocol::EquipType>(equipsConfig->EquipID - 1);
    switch (kind) {
        case EquipTypeHead: return EquipPositionHead;
        case EquipTypeWeapon: return EquipPositionWeapon;
        case EquipTypeClothes: return EquipPositionClothes;
        case EquipTypeShoe: return EquipPositionShoe;
        case EquipTypeDecoration: return EquipPositionDecoration;
        case EquipTypeTreasure:
        case EquipTypeHorse: return EquipPositionTreasureOrHorse;
    }
    EngineLog::Error(app::LangManager::GetMsg(app::LangMsgType::DATA, "data_12") + NumberText(static_cast<int>(kind)));
    return EquipPositionHead;
}

int EquipsItemData::qualityColor() const {
    return equipsConfig->qColorId;
}

// Copying a view copies only the references to its properties, so each is cloned; otherwise a
// change to one of them would show in both states. The piece must have a view.
Ref<EquipView> EquipsItemData::equipViewCopy() const {
    auto copy = MakeRef<EquipView>(*equipView);
    copy->extendsProperty = {};
    copy->gems.reset();
    for (auto& property : copy->growableProperties) property = property->Clone();
    for (auto& property : copy->properties) property = property->Clone();
    return copy;
}

// Reads the view it is given, not the piece's own, so a copy from before a change can be listed
// beside the current state. The list is the caller's, but the properties in it are still the
// view's.
std::vector<Ref<GrowableProperty>> EquipsItemData::MainProperty(const Ref<EquipView>& view) const {
    if (!view) return {};
    return view->growableProperties;
}

std::vector<Ref<Property>> EquipsItemData::SecondProperty(const Ref<EquipView>& view) const {
    if (!view) return {};
    return view->properties;
}

void EquipsItemData::Describe() {
    using T = EquipsItemData;
    using enum EquipPositionUI;
    // The names are spelled out by hand, so a new slot must be added here too.
    Enum<EquipPositionUI>("EquipPositionUI", {{"EquipPositionHead", EquipPositionHead},
                                              {"EquipPositionDecoration", EquipPositionDecoration},
                                              {"EquipPositionClothes", EquipPositionClothes},
                                              {"EquipPositionShoe", EquipPositionShoe},
                                              {"EquipPositionWeapon", EquipPositionWeapon},
                                              {"EquipPositionTreasureOrHorse", EquipPositionTreasureOrHorse}});
    TARVEX_WITH_FIELDS(Class<EquipView>("EquipView"), EquipView, id, iType, templateId, num, type, level, star, starExp,
                       battlePower, growableProperties, properties, gems)
        .Constructor<Ref<protocol::ItemView>>();
    TARVEX_WITH_FIELDS((Class<T, Item>("EquipsItemData")), T, equipsConfig, equipView, heroID)
    TARVEX_GETTERS(T, equipViewCopy, qualityColor, positionInt, position)
        .Method("MainProperty", Overload<>(&T::MainProperty))
        .Method("MainProperty", Overload<const Ref<EquipView>&>(&T::MainProperty))
        .Method("SecondProperty", Overload<>(&T::SecondProperty))
        .Method("SecondProperty", Overload<const Ref<EquipView>&>(&T::SecondProperty));
}

}  // namespace tarvex::data
