#pragma once

#include <array>
#include <optional>

#include "game/data/db/rows.h"

namespace tarvex::data {

class HeroExpConfig;
class HeroVoiceLinesConfig;
class StarUpConfig;

/// One level of the role.
class RoleLevelUpConfig : public Object {
public:
    int RoleLv = 0;
    int RoleExp = 0;  ///< To get here from the level below.
    int HerolvMax = 0;
    int StrengMax = 0;  ///< How far equipment may be strengthened.
    int PhyMax = 0;
    int GetExp = 0;
    std::string ID;
    int Med1Max = 0;
    int Med1Rec = 0;
};

/// A portrait that the player may choose.
class RoleHeadConfig : public Object {
public:
    std::string ID;
    std::string Headicon;
    std::string Depict;
    std::string BornGet;  ///< "1" when every role has it.
};

class RoleHeadFrameConfig : public Object {
public:
    std::string ID;
    std::string HeadBorder;
    std::string Depict;
};

/// One variant of the opening battle. Side 1 is the player's.
class StartSceneConfig : public Object {
public:
    int BattleID = 0;
    int StageID = 0;
    std::string StageName;
    std::string MasterSkill;
    std::string Monster1, Monster2;          ///< "{monster,position};..."
    std::string MonsterBack1, MonsterBack2;  ///< The reinforcements' monster ids.
    int LordID1 = 0, LordID2 = 0;
    std::string VSTips;
    std::string EndTips;  ///< The id of a `PvEStoryConfig`.
    int MaxEnergy1 = 0, MaxEnergy2 = 0;

    /// One at random; empty when there is none.
    static Ref<StartSceneConfig> GetStartSceneConfig();
};

/// A feature of the game, and the role level that opens it.
class ModuleConfig : public Object {
public:
    std::string ID;
    std::string name;
    int isOpen = 0;  ///< 0 is off. Only with 1 is it announced on a level-up.
    int needLevel = 0;
    std::string menuName;
    std::string stateName;  ///< The screen that it leads to, if any.

    /// Whether it is closed to the player's role.
    bool notShowName() const;
};

/// A rank of the monthly ladder, as the tables "MonthBattleLevelConfig" and "WelfareConfig" hold it.
class MonthBattleLevelConfig : public Object {
public:
    int ID = 0;
    int Lv = 0;
    std::string Name;
    std::string ItemID1, ItemID2;
    int Salary1 = 0, Salary2 = 0;
    std::string Icon;
};

/// A rank as the screens show it.
class RankConfig : public Object {
public:
    int ID = 0;
    std::string Name;
    int LevelStart = 0;
    int LevelEnd = 0;
    int HegemonyStart = 0;
    int HegemonyEnd = 0;
    std::string ItemID;
    std::string ItemID2;
    int Salary = 0;
    int Salary2 = 0;
    std::string Icon;
};

/// How the level cap rises with the age of the server.
class LevelOpenConfig : public Object {
public:
    /// A cap, and the day on which it is lifted.
    using Step = std::array<int, 2>;

    int MaxLvl = 0;
    int LimitLvl = 0;
    int AutoMaxLvl = 0;       ///< Below it the role levels up by itself.
    std::string LevelUpDays;  ///< Each cap and how many days it lasts: "60-7,70-14".

    /// Throws `FormatException` for a malformed schedule.
    static std::vector<Step> ParseLevelUpDays(const std::string& value);
    std::vector<Step> levelUpDays() const { return ParseLevelUpDays(LevelUpDays); }
    /// The first step after `day`, or else the last.
    Step GetNextOpenLevel(int day) const;
};

/// What a VIP level allows.
class VipConfig : public Object {
public:
    int VIPLv = 0;
    int BuyYB = 0;
    int quality = 0;
    int StageNum = 0;  ///< Resets of a big stage's challenge count.
    int SkillNum = 0;  ///< Purchases of skill points.
    int SkillLimit = 0;
    int Med1Max = 0;

    static Ref<VipConfig> GetVipConfig(int vip);
};

/// The price of the n-th purchase of stamina.
class VitBuyConfig : public Object {
public:
    int Times = 0;
    int Cost = 0;
    int GetMednum = 0;

    static RowMap<int, VitBuyConfig> LoadAllConfigs();
};

/// The tables about the player's role. The role data loads them at login; each is read until it has given rows.
class RoleConfigManager : public Object {
public:
    const RowMap<std::string, data::ModuleConfig>& ModuleConfig();
    const RowMap<int, HeroVoiceLinesConfig>& LoadHeroVoiceConfig();
    const RowMap<int, RankConfig>& LoadRanks();
    const RowMap<int, RoleLevelUpConfig>& LoadRoleLvConfigs();
    void LoadStarupConfig();
    void LoadLevelOpenConfig();

    // These read again each time. The first two also take the extra names from the role's extended data.
    void loadRoleHeadConfig(int sex);
    void loadRoleHeadFrameConfig();
    void LoadHeroExp();

    /// The soul stones that a hero's first stars are worth; 0 when the tables do not say.
    int GetHeroSoul(int templateId);

    RowMap<int, HeroVoiceLinesConfig> heroVoiceLinesDicConfig;
    RowMap<std::string, data::ModuleConfig> moduleConfig;
    RowMap<int, RankConfig> rankConfig;
    Ref<LevelOpenConfig> levelOpenConfig;
    Rows<StarUpConfig> starupConfig;
    RowMap<int, RoleLevelUpConfig> levelupConfig;
    Rows<RoleHeadConfig> roleHeadConfig;
    Rows<RoleHeadFrameConfig> roleHeadFrameConfig;
    /// The portraits and frames that the server has granted.
    std::vector<std::string> roleExtHeadConfig;
    std::vector<std::string> roleExtHeadFrameConfig;
    RowMap<int, HeroExpConfig> HeroLvUpExpMap;
};

void DescribeRoleTables();

}  // namespace tarvex::data
