#pragma once

#include <optional>

#include "game/data/db/rows.h"

namespace tarvex::data {

/// One level of a fate: a bond that strengthens a hero while certain heroes are there, or it wears certain equipment.
class YuanfenBuffConfig : public Object {
public:
    int ID = 0;
    int Next = 0;  ///< The next level's id.
    std::string Name;
    std::string Type;                                    ///< The language's word for equipment marks an equipment fate.
    std::string Class1, Class2, Class3, Class4, Class5;  ///< The partners: hero ids, or an equipment id.
    int herosNum = 0;
    std::string Prop1, Prop2;
    int Value1 = 0, Value2 = 0;
    int col8 = 0;
    std::string col9;
    int col10 = 0;
    int IsVIP = 0;
    int ClassNum1 = 0, ClassNum2 = 0, ClassNum3 = 0, ClassNum4 = 0;
    int Color = 0;
    int Cost = 0;

    // Not columns
    int Order = 0;  ///< Its place in the list that was last put in display order.

    /// The partners, between commas.
    std::string Class() const;
};

/// The fates. Only `LoadAllYuanfen` loads them. Lists of ids are between commas; what is no number names no fate.
class YuanfenConfigManager : public Object {
public:
    void LoadAllYuanfen();

    Rows<YuanfenBuffConfig> GetAllYuanfen() const { return map_yuanfen.Values(); }
    /// At most one.
    Rows<YuanfenBuffConfig> GetYuanfenByUniID(const std::string& ID) const;
    /// In the order given.
    std::optional<Rows<YuanfenBuffConfig>> GetYuanfenByYuanfenID(const std::string& IDs) const;
    /// In display order.
    std::optional<Rows<YuanfenBuffConfig>> GetYuanfenByYuanfenIDOriginOrder(const std::string& IDs) const;
    /// Those that have this partner, fresh from the database.
    std::optional<Rows<YuanfenBuffConfig>> GetYuanfenByID(const std::string& ID) const;
    /// Sorts for display: equipment fates, by slot, take turns with hero fates.
    void initYuanfenOrder(Rows<YuanfenBuffConfig>& yuanfenBuffConfig) const;

    RowMap<int, YuanfenBuffConfig> map_yuanfen;
};

/// The three attendant slots of a hero. Values are in hundredths of a percent.
class SuiCongBuffConfig : public Object {
public:
    int HeroId = 0;
    std::string HeroName;
    std::string Camp;
    std::string Prop1, Prop2, Prop3;
    int Value1 = 0, Value2 = 0, Value3 = 0;
    int ParID1 = 0, ParID2 = 0, ParID3 = 0;  ///< The partner who gives `ParValue` on top.
    std::string ParName1, ParName2, ParName3;
    int ParValue1 = 0, ParValue2 = 0, ParValue3 = 0;
};

/// Reads attendant slots from the database each time.
class SuiCongConfigManager : public Object {
public:
    static SuiCongConfigManager& Instance();

    /// By the hero's id.
    Ref<SuiCongBuffConfig> GetSuiCongBySuiCongID(const std::string& IDs) const;
    std::optional<Rows<SuiCongBuffConfig>> GetAllSuiCong() const;
};

void DescribeFateTables();

}  // namespace tarvex::data
