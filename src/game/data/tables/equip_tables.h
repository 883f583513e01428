#pragma once

#include <array>
#include <optional>

#include "game/data/db/rows.h"
#include "game/protocol/enums.h"

namespace tarvex::data {

class EquipsItemData;

/// The design of a piece of equipment. Properties go by their display names.
class EquipConfig : public Object {
public:
    std::string EquipType;
    int EquipID = 0;  ///< Its slot, from 1: head, weapon, clothes, shoes, decoration, treasure, horse.
    std::string ID;
    int SetID = 0;
    std::string Name;
    std::string qColor;
    int qColorId = 0;
    int lv = 0;
    int pieceCount = 0;  ///< The kinds of fragment that compose it.
    int isGroup = 0;
    int Price = 0;
    int RMB = 0;
    std::string MainProp1, MainProp2;
    int Value1 = 0, Value2 = 0;
    std::string SecProp1, SecProp2;
    int SecValue1 = 0, SecValue2 = 0;
    /// Between which rates each main property grows: at star n, from bound n - 1 to bound n.
    float Growup10 = 0, Growup11 = 0, Growup12 = 0, Growup13 = 0, Growup14 = 0, Growup15 = 0;
    float Growup20 = 0, Growup21 = 0, Growup22 = 0, Growup23 = 0, Growup24 = 0, Growup25 = 0;
    std::string Desc;
    std::string Icon;
    std::string Produce;
    int isOpen = 0;
    int IsAuction = 0;
    int ReqExdItem = 0;
    std::string Item1, Item2;  ///< Extra pieces needed, as "id*count".

    // Not columns
    std::string pieceCtNo;
    bool IsGot = false;  ///< Whether the player had one when the catalogue was last listed.

    protocol::QualityColor qualityColor() const { return static_cast<protocol::QualityColor>(qColorId); }
};

class EquipGemConfig : public Object {
public:
    int qColor = 0;
    int hole = 0;
    std::string ItemID;
    int Num = 0;

    static Rows<EquipGemConfig> Query();
};

/// The gold that strengthens a piece of each quality colour to a level.
class EquipsQianghuaConfig : public Object {
public:
    int Lv = 0;
    int Money0PerLvl = 0, Money1PerLvl = 0, Money2PerLvl = 0, Money3PerLvl = 0, Money4PerLvl = 0;

    static Rows<EquipsQianghuaConfig> QueryStrengthenMoney();
};

/// The material that reforges a piece of one quality colour.
class EquipsChongzhuConfig : public Object {
public:
    int qColor = 0;
    std::string ItemID;
    int Num = 0;
    int IsAutomatic = 0;

    static Rows<EquipsChongzhuConfig> QueryEquips();
};

/// The experience and gold of a star, for each quality colour.
class EquipsShengxingConfig : public Object {
public:
    int star = 0;
    int exp0 = 0, exp1 = 0, exp2 = 0, exp3 = 0, exp4 = 0;
    int money0 = 0, money1 = 0, money2 = 0, money3 = 0, money4 = 0;

    static Rows<EquipsShengxingConfig> QueryEquips();
    // Both are 0 for an unknown colour.
    float curExp(int qColorId) const;
    int curMoney(int qColorId) const;
};

/// A suit: its pieces, and the bonuses for wearing two to six of them.
class EquipsSuiteConfig : public Object {
public:
    int ID = 0;
    std::string Name;
    std::string EquipId_p1, EquipId_p2, EquipId_p3, EquipId_p4, EquipId_p5, EquipId_p6;
    std::string Two_part_code1, Two_part_code2;
    float Two_part_value1 = 0, Two_part_value2 = 0;
    std::string Three_part_code1, Three_part_code2, Three_part_code3;
    float Three_part_value1 = 0, Three_part_value2 = 0, Three_part_value3 = 0;
    std::string Four_part_code1, Four_part_code2, Four_part_code3, Four_part_code4;
    float Four_part_value1 = 0, Four_part_value2 = 0, Four_part_value3 = 0, Four_part_value4 = 0;
    std::string Five_part_code1, Five_part_code2, Five_part_code3, Five_part_code4, Five_part_code5;
    float Five_part_value1 = 0, Five_part_value2 = 0, Five_part_value3 = 0, Five_part_value4 = 0, Five_part_value5 = 0;
    std::string Six_part_code1, Six_part_code2, Six_part_code3, Six_part_code4, Six_part_code5, Six_part_code6;
    float Six_part_value1 = 0, Six_part_value2 = 0, Six_part_value3 = 0, Six_part_value4 = 0, Six_part_value5 = 0,
          Six_part_value6 = 0;

    static Rows<EquipsSuiteConfig> QueryEquips();
    /// The first suit that has this piece.
    static Ref<EquipsSuiteConfig> QueryByTempleteId(const std::string& templete_equip_id);
};

/// Slots that a tab of the bag shows.
class EquipTypeCompareConfig : public Object {
public:
    int ShowTypeID = 0;
    std::string ShowTypeName;
    std::string EquipID;  ///< Between commas.

    static Rows<EquipTypeCompareConfig> QueryConfigs();
};

/// The equipment tables. A load that throws, as for a repeated key in a cost table, keeps what it had read.
class EquipConfigManager : public Object {
public:
    /// The lower and upper bound; both 0 for a star outside 1 to 5.
    static std::array<float, 2> GetProp1GrowupByStar(const Ref<EquipConfig>& config, int star);
    static std::array<float, 2> GetProp2GrowupByStar(const Ref<EquipConfig>& config, int star);

    // Each does nothing once its table has given rows.
    void LoadEquipConfig();
    void LoadStrengthenMoneyConfig();
    void LoadChongzhuConfig();
    void LoadShengxingConfig();
    void LoadTypeCompareConfig();
    void LoadSuiteConfig();
    void LoadGemConfig();

    Ref<EquipConfig> GetEquipById(const std::string& id);
    Rows<EquipConfig> GetEquipsByType(int equipId);
    /// A tab of the catalogue, best first: weapons, armour, decorations, treasures or horses, from 1.
    Rows<EquipConfig> GetEquipsByTypes(int tab);
    /// Whether a tab of the bag shows a slot. An unknown tab shows all.
    bool isSameType(int showType, int equipId) const;
    /// How good a growth of main property 1 or 2 is for the piece's star, as an AARRGGBB text.
    std::string GetGrowColor(const Ref<EquipsItemData>& piece, float grow, int index) const;

    RowMap<std::string, EquipConfig> equipConfigMap;
    RowMap<int, EquipsQianghuaConfig> strengthenMoneyMap;
    RowMap<int, EquipsChongzhuConfig> chongzhuMap;
    RowMap<int, EquipsShengxingConfig> shengxingMap;
    HashMap<int, std::vector<int>> equiptypeConfigs;
    Rows<EquipsSuiteConfig> suiteConfig;
    RowMap<int, EquipGemConfig> gemConfigs;
};

void DescribeEquipTables();

}  // namespace tarvex::data
