/*
 * Reads the equipment tables of the static database into the caches of `EquipConfigManager` and
 * answers lookups from them. A cache is filled only while it is empty, so the first load that
 * yields rows settles its content. The lookups of pieces load the equipment table themselves,
 * whereas `isSameType` works on whatever `LoadTypeCompareConfig` has put there before. The growth
 * helpers turn a rolled rate into a colour by its place between the two bounds of the piece's
 * star. `DescribeEquipTables` names the columns and members of the row classes.
 */
#include "game/data/tables/equip_tables.h"

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/quality_map.h"

namespace tarvex::data {

namespace {

using protocol::QualityColor;
using Range = std::array<float, 2>;

// Six bounds enclose five stars: star 1 takes elements 0 and 1, star 5 takes elements 4 and 5.
// Stars 0 and 6 give an empty range, which also keeps `star - 1` from going below the first
// element.
Range RangeAtStar(const std::array<float, 6>& bounds, int star) {
    if (star < 1 || star >= std::ssize(bounds)) return {0, 0};
    return {At(bounds, star - 1), At(bounds, star)};
}

// Rates the growth by how far it lies into the range. Between 10 and 20, a growth of 18 has the
// share 0.8 and is orange. The limits are exclusive: 15 has exactly 0.5 and is still blue. Below
// the lower bound the share is negative, which gives silver, and above the upper bound it stays
// orange.
QualityColor GrowthQuality(float grow, Range range) {
    const auto [lower, upper] = range;
    // Equal bounds would make the next line divide by zero. The range 0 to 0 of a star outside the
    // table ends here too.
    if (upper == lower) return QualityColor::Green;
    const float share = (grow - lower) / (upper - lower);
    if (share > 0.75f) return QualityColor::Orange;
    if (share > 0.5f) return QualityColor::Violet;
    if (share > 0.25f) return QualityColor::Blue;
    return share >= 0 ? QualityColor::Green : QualityColor::Silver;
}

bool IsInCatalogueTab(const EquipConfig& piece, int tab) {
    constexpr std::array kTabOfSlot = {2, 1, 2, 2, 3, 4, 5};
    // Slot 1 is element 0, so a weapon in slot 2 reads element 1 and belongs to tab 1. A slot
    // outside the table yields 0, and `tab > 0` keeps tab 0 from matching such pieces.
    return tab > 0 && ElementOr(kTabOfSlot, piece.EquipID - 1) == tab;
}

// Fills a map whose key must be unique. The query comes as a function pointer so that it runs only
// if the map is still empty.
template <class T>
void LoadUnique(RowMap<int, T>& map, Rows<T> (*query)(), int T::* key) {
    // A repeated key throws. The rows read before it stay, so the next call finds the map filled
    // and does not query again.
    if (map.empty()) IndexInto(map, query(), key, OnRepeat::Fail);
}

}  // namespace

Rows<EquipGemConfig> EquipGemConfig::Query() {
    return QueryRows<EquipGemConfig>("SELECT * FROM gem");
}

Rows<EquipsQianghuaConfig> EquipsQianghuaConfig::QueryStrengthenMoney() {
    return QueryRows<EquipsQianghuaConfig>("SELECT * FROM strengthen_money");
}

Rows<EquipsChongzhuConfig> EquipsChongzhuConfig::QueryEquips() {
    return QueryRows<EquipsChongzhuConfig>("SELECT * FROM rebuild");
}

Rows<EquipsShengxingConfig> EquipsShengxingConfig::QueryEquips() {
    return QueryRows<EquipsShengxingConfig>("SELECT * FROM shengxing");
}

// The colour id is the index into the columns, from 0: id 2 reads `exp2`. The array must therefore
// stay in the order of the ids.
float EquipsShengxingConfig::curExp(int qColorId) const {
    return static_cast<float>(ElementOr(std::array{exp0, exp1, exp2, exp3, exp4}, qColorId));
}

int EquipsShengxingConfig::curMoney(int qColorId) const {
    return ElementOr(std::array{money0, money1, money2, money3, money4}, qColorId);
}

Rows<EquipsSuiteConfig> EquipsSuiteConfig::QueryEquips() {
    return QueryRows<EquipsSuiteConfig>("SELECT * FROM equipsuite");
}

// The numbered parameter `?1` binds the one id to all six comparisons. The query goes to the
// database each time and does not need `LoadSuiteConfig`. It has no ORDER BY, so of several suits
// that share a piece, the one returned first by the database is taken.
Ref<EquipsSuiteConfig> EquipsSuiteConfig::QueryByTempleteId(const std::string& templete_equip_id) {
    return QueryFirst<EquipsSuiteConfig>(
        "SELECT * FROM equipsuite WHERE EquipId_p1 = ?1 OR EquipId_p2 = ?1 OR EquipId_p3 = ?1 "
        "OR EquipId_p4 = ?1 OR EquipId_p5 = ?1 OR EquipId_p6 = ?1",
        {templete_equip_id});
}

Rows<EquipTypeCompareConfig> EquipTypeCompareConfig::QueryConfigs() {
    return QueryRows<EquipTypeCompareConfig>("SELECT * FROM equiptype_compare");
}

// Star 2 gives `Growup11` to `Growup12`. `config` must not be null, as it is dereferenced at once.
Range EquipConfigManager::GetProp1GrowupByStar(const Ref<EquipConfig>& config, int star) {
    const EquipConfig& c = *config;
    return RangeAtStar({c.Growup10, c.Growup11, c.Growup12, c.Growup13, c.Growup14, c.Growup15}, star);
}

Range EquipConfigManager::GetProp2GrowupByStar(const Ref<EquipConfig>& config, int star) {
    const EquipConfig& c = *config;
    return RangeAtStar({c.Growup20, c.Growup21, c.Growup22, c.Growup23, c.Growup24, c.Growup25}, star);
}

void EquipConfigManager::LoadEquipConfig() {
    if (!equipConfigMap.empty()) return;
    // Unlike the cost tables, a repeated `ID` does not end this load: the first row with it stays.
    equipConfigMap =
        IndexBy(StaticDatabase::Instance().queryTable<EquipConfig>("equipment"), &EquipConfig::ID, OnRepeat::KeepFirst);
}

void EquipConfigManager::LoadStrengthenMoneyConfig() {
    LoadUnique(strengthenMoneyMap, &EquipsQianghuaConfig::QueryStrengthenMoney, &EquipsQianghuaConfig::Lv);
}

void EquipConfigManager::LoadChongzhuConfig() {
    LoadUnique(chongzhuMap, &EquipsChongzhuConfig::QueryEquips, &EquipsChongzhuConfig::qColor);
}

void EquipConfigManager::LoadShengxingConfig() {
    LoadUnique(shengxingMap, &EquipsShengxingConfig::QueryEquips, &EquipsShengxingConfig::star);
}

void EquipConfigManager::LoadGemConfig() {
    LoadUnique(gemConfigs, &EquipGemConfig::Query, &EquipGemConfig::qColor);
}

void EquipConfigManager::LoadTypeCompareConfig() {
    if (!equiptypeConfigs.empty()) return;
    for (const auto& row : EquipTypeCompareConfig::QueryConfigs()) {
        // The index operator creates the list when a tab is first met, so several rows with the
        // same `ShowTypeID` add their slots to one list. A row with "1,3,4" adds three slots.
        std::vector<int>& slots = equiptypeConfigs[row->ShowTypeID];
        for (const std::string& slot : Split(row->EquipID, ',')) slots.push_back(Parse<int>(slot));
    }
}

void EquipConfigManager::LoadSuiteConfig() {
    if (suiteConfig.empty()) suiteConfig = EquipsSuiteConfig::QueryEquips();
}

Ref<EquipConfig> EquipConfigManager::GetEquipById(const std::string& id) {
    LoadEquipConfig();
    return id.empty() ? nullptr : equipConfigMap.Get(id);
}

// `equipId` is compared with `EquipID`, the number of the slot, and not with the text `ID` that
// `GetEquipById` takes.
Rows<EquipConfig> EquipConfigManager::GetEquipsByType(int equipId) {
    LoadEquipConfig();
    return Where(equipConfigMap.Values(), &EquipConfig::EquipID, equipId);
}

// Walks the whole table, refreshes ownership and collects the pieces of one tab.
Rows<EquipConfig> EquipConfigManager::GetEquipsByTypes(int tab) {
    LoadEquipConfig();
    const Ref<EquipData> owned = GameDataManager::Instance().equipData;
    Rows<EquipConfig> listed;
    for (const auto& [id, piece] : equipConfigMap) {
        // Pieces below blue and pieces that are not open never reach the catalogue. Their `IsGot`
        // is left as it was.
        if (piece->qualityColor() < QualityColor::Blue || piece->isOpen != 1) continue;
        // This comes before the test of the tab, so a listing of one tab refreshes the flag for
        // the other tabs as well. Without equipment data the flag becomes false.
        piece->IsGot = owned && owned->GetItemNum(id) > 0;
        if (IsInCatalogueTab(*piece, tab)) listed.push_back(piece);
    }
    // The negated colour puts higher colour ids first while slots still rise within a colour:
    // colour 4 in slot 3 sorts as (-4, 3), before colour 3 in slot 1 as (-3, 1). Pieces equal in
    // both keep the order of the map.
    std::ranges::stable_sort(listed, {}, [](const auto& piece) { return std::pair(-piece->qColorId, piece->EquipID); });
    return listed;
}

// Being const, this does not load the table. Until `LoadTypeCompareConfig` has run, each tab
// counts as unknown and lets all slots through.
bool EquipConfigManager::isSameType(int showType, int equipId) const {
    const std::vector<int>* slots = equiptypeConfigs.Find(showType);
    return !slots || std::ranges::count(*slots, equipId) > 0;
}

// Takes the bounds for the piece's star, rates the growth within them and looks up the text of
// that colour. The piece must have both `equipsConfig` and `equipView`. A star outside 1 to 5 ends
// up green, since its bounds are equal.
std::string EquipConfigManager::GetGrowColor(const Ref<EquipsItemData>& piece, float grow, int index) const {
    // Checked first because the choice below would treat any index other than 1 as property 2.
    if (index != 1 && index != 2) throw ArgumentException("A piece has no main property " + NumberText(index));
    const auto rangeOf = index == 1 ? &GetProp1GrowupByStar : &GetProp2GrowupByStar;
    const Range range = rangeOf(piece->equipsConfig, piece->equipView->star);
    return QualityMapConfigManager::Instance().GetQualityColorARGBHex(GrowthQuality(grow, range));
}

void DescribeEquipTables() {
    using T = EquipConfig;
    // `pieceCtNo` and `IsGot` are not columns, so they are named apart from the list, as is
    // `qualityColor`, which is computed from `qColorId`.
    TARVEX_ROW(EquipConfig, EquipType, EquipID, ID, SetID, Name, qColor, qColorId, lv, pieceCount, isGroup, Price, RMB,
               MainProp1, MainProp2, Value1, Value2, SecProp1, SecProp2, SecValue1, SecValue2, Growup10, Growup11,
               Growup12, Growup13, Growup14, Growup15, Growup20, Growup21, Growup22, Growup23, Growup24, Growup25, Desc,
               Icon, Produce, isOpen, IsAuction, ReqExdItem, Item1, Item2)
        .Others()
        .Field("pieceCtNo", &T::pieceCtNo)
        .Field("IsGot", &T::IsGot)
        .Property("qualityColor", &T::qualityColor);
    TARVEX_ROW(EquipGemConfig, qColor, hole, ItemID, Num);
    TARVEX_ROW(EquipsQianghuaConfig, Lv, Money0PerLvl, Money1PerLvl, Money2PerLvl, Money3PerLvl, Money4PerLvl);
    TARVEX_ROW(EquipsChongzhuConfig, qColor, ItemID, Num, IsAutomatic);
    TARVEX_ROW(EquipsShengxingConfig, star, exp0, exp1, exp2, exp3, exp4, money0, money1, money2, money3, money4);
    // The suit's columns stand in two lists: the inner one ends with `Five_part_code4` and the
    // outer one goes on from `Five_part_code5`.
    TARVEX_WITH_FIELDS(
        TARVEX_ROW(EquipsSuiteConfig, ID, Name, EquipId_p1, EquipId_p2, EquipId_p3, EquipId_p4, EquipId_p5, EquipId_p6,
                   Two_part_code1, Two_part_code2, Two_part_value1, Two_part_value2, Three_part_code1, Three_part_code2,
                   Three_part_code3, Three_part_value1, Three_part_value2, Three_part_value3, Four_part_code1,
                   Four_part_code2, Four_part_code3, Four_part_code4, Four_part_value1, Four_part_value2,
                   Four_part_value3, Four_part_value4, Five_part_code1, Five_part_code2, Five_part_code3,
                   Five_part_code4),
        EquipsSuiteConfig, Five_part_code5, Five_part_value1, Five_part_value2, Five_part_value3, Five_part_value4,
        Five_part_value5, Six_part_code1, Six_part_code2, Six_part_code3, Six_part_code4, Six_part_code5,
        Six_part_code6, Six_part_value1, Six_part_value2, Six_part_value3, Six_part_value4, Six_part_value5,
        Six_part_value6);
    TARVEX_ROW(EquipTypeCompareConfig, ShowTypeID, ShowTypeName, EquipID);
    // Both methods load the equipment table themselves, so whoever calls them by name needs no
    // load beforehand.
    Class<EquipConfigManager>("EquipConfigManager")
        .Method("GetEquipById", &EquipConfigManager::GetEquipById)
        .Method("GetEquipsByType", &EquipConfigManager::GetEquipsByType);
}

}  // namespace tarvex::data
