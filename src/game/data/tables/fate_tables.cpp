/*
 * Looks up the fates and attendant slots of heroes and puts fates in the order in which they are
 * shown. Fates asked for by their own id come from `map_yuanfen`, which stays empty until
 * `LoadAllYuanfen` has run. Searches by partner and all attendant lookups go to the database
 * directly. Display order mixes both kinds of fate by giving equipment even places and heroes odd
 * ones, for which the equipment table is consulted.
 */
#include "game/data/tables/fate_tables.h"

#include "app/lang_manager.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"

namespace tarvex::data {

namespace {

using Fates = Rows<YuanfenBuffConfig>;

/// The five worn slots take the even places. Treasures, horses and unknown pieces come beside the fifth hero fate.
int EquipmentPlace(const std::string& equipId) {
    // Hero fates take 1, 3, 5, 7 and 9, so 9 is the place of the fifth of them.
    constexpr int kLastWornSlot = 5, kOtherPlace = 9;
    const Ref<EquipConfig> piece = GameConfigManager::Instance().equipConfig->GetEquipById(equipId);
    // Slot 1 gets place 0, slot 3 gets 4 and slot 5 gets 8. An id that names no piece falls to the
    // other place.
    return piece && piece->EquipID <= kLastWornSlot ? 2 * (piece->EquipID - 1) : kOtherPlace;
}

}  // namespace

std::string YuanfenBuffConfig::Class() const {
    std::vector<std::string> partners = {Class1, Class2, Class3, Class4, Class5};
    // Unused partners are dropped before joining, or the text would hold stray commas: "12", ""
    // and "15" become "12,15".
    std::erase(partners, "");
    return Join(partners, ",");
}

void YuanfenConfigManager::LoadAllYuanfen() {
    if (!map_yuanfen.empty()) return;
    const Fates fates = StaticDatabase::Instance().queryTable<YuanfenBuffConfig>(
        "yuanfen", {"herosNum", "col8", "col9", "col10", "ClassNum3", "ClassNum4"});
    map_yuanfen = IndexBy(fates, &YuanfenBuffConfig::ID);
}

Fates YuanfenConfigManager::GetYuanfenByUniID(const std::string& ID) const {
    const std::optional<int> id = TryParse<int>(ID);
    // A text that is no number, an unknown id and a map not yet loaded all give the same empty
    // list.
    if (!id || !map_yuanfen.ContainsKey(*id)) return {};
    return {map_yuanfen.At(*id)};
}

std::optional<Fates> YuanfenConfigManager::GetYuanfenByYuanfenID(const std::string& IDs) const {
    Fates fates;
    // Ids without a fate drop out silently, and an id given twice yields its fate twice. If
    // nothing is left, the result is none and not an empty list.
    for (const std::string& id : Split(IDs, ',')) std::ranges::copy(GetYuanfenByUniID(id), std::back_inserter(fates));
    return NoneIfEmpty(std::move(fates));
}

std::optional<Fates> YuanfenConfigManager::GetYuanfenByYuanfenIDOriginOrder(const std::string& IDs) const {
    std::optional<Fates> fates = GetYuanfenByYuanfenID(IDs);
    if (fates) initYuanfenOrder(*fates);
    return fates;
}

std::optional<Fates> YuanfenConfigManager::GetYuanfenByID(const std::string& ID) const {
    // The commas around both texts make whole ids match: ",12," is not found in ",112,15,".
    return NoneIfEmpty(
        QueryRows<YuanfenBuffConfig>("SELECT * FROM yuanfen WHERE instr(',' || Class || ',', ?)", {"," + ID + ","}));
}

void YuanfenConfigManager::initYuanfenOrder(Fates& yuanfenBuffConfig) const {
    const std::string equipment = app::LangManager::GetMsg(app::LangMsgType::CONFIG, "config_119");
    int heroFates = 0;
    // Hero fates are numbered as they come. Two hero fates followed by a weapon in slot 2 get 1, 3
    // and 2, so the weapon is shown between them.
    for (const auto& fate : yuanfenBuffConfig)
        fate->Order = fate->Type == equipment ? EquipmentPlace(fate->Class1) : 2 * heroFates++ + 1;
    // Places can be equal, as for a treasure and a horse, both at 9. The stable sort leaves those
    // in the order given.
    std::ranges::stable_sort(yuanfenBuffConfig, {}, [](const auto& fate) { return fate->Order; });
}

SuiCongConfigManager& SuiCongConfigManager::Instance() {
    return *GameConfigManager::Instance().suiCongConfig;
}

Ref<SuiCongBuffConfig> SuiCongConfigManager::GetSuiCongBySuiCongID(const std::string& IDs) const {
    return QueryFirst<SuiCongBuffConfig>("select * from suicong where HeroID = ?", {IDs});
}

std::optional<Rows<SuiCongBuffConfig>> SuiCongConfigManager::GetAllSuiCong() const {
    return NoneIfEmpty(QueryRows<SuiCongBuffConfig>("select * from suicong"));
}

void DescribeFateTables() {
    // `Order` is missing from this list because it is no column: `initYuanfenOrder` sets it.
    TARVEX_ROW(YuanfenBuffConfig, ID, Next, Name, Type, Class1, Class2, Class3, Class4, Class5, herosNum, Prop1, Prop2,
               Value1, Value2, col8, col9, col10, IsVIP, ClassNum1, ClassNum2, ClassNum3, ClassNum4, Color, Cost);
    TARVEX_ROW(SuiCongBuffConfig, HeroId, HeroName, Camp, Prop1, Prop2, Prop3, Value1, Value2, Value3, ParID1, ParID2,
               ParID3, ParName1, ParName2, ParName3, ParValue1, ParValue2, ParValue3);
    Class<YuanfenConfigManager>("YuanfenConfigManager")
        .Method("GetYuanfenByUniID", &YuanfenConfigManager::GetYuanfenByUniID)
        .Method("GetAllYuanfen", &YuanfenConfigManager::GetAllYuanfen);
    Class<SuiCongConfigManager>("SuiCongConfigManager").Method("GetAllSuiCong", &SuiCongConfigManager::GetAllSuiCong);
}

}  // namespace tarvex::data
