#pragma once

#include <array>
#include <optional>

#include "core/reflection/array.h"
#include "game/data/constants.h"
#include "game/data/db/rows.h"
#include "game/data/formation/master_skill_config.h"
#include "game/protocol/enums.h"

namespace tarvex::data {

/// The design of a formation buff, which raises four properties.
class FormationBuffConfig : public Object {
public:
    int Type = 0;
    std::string Code;  ///< Its id.
    std::string Name;
    int qColorId = 0;
    int isGroup = 0;
    int pieceCount = 0;
    int Price = 0;
    int RMB = 0;
    std::string Prop1, Prop2, Prop3, Prop4;
    int Value1 = 0, Value2 = 0, Value3 = 0, Value4 = 0;  ///< At level 1, in hundredths.
    std::string Desc;
    std::string icon;
    std::string pieceCtNo;
    int IsAuction = 0;
    int isOpen = 0;
    int ReqExdItem = 0;
    std::string Item1, Item2;

    // Not columns
    protocol::QualityColor QualityType = protocol::QualityColor::Silver;
    bool IsGot = false;  ///< Whether the player had one when the row was read.
    std::optional<Array<std::string>> bufferDesc;

    int QualityTypeInt() const { return static_cast<int>(QualityType); }
};

/// What the levels of a formation buff of one quality colour cost and give.
class FormationBuffLevelUpConfig : public Object {
public:
    int qColorId = 0;
    int PropUpPerLvl = 0;  ///< In whole units.
    int Lv1Exp = 0, Lv2Exp = 0, Lv3Exp = 0, Lv4Exp = 0, Lv5Exp = 0, Lv6Exp = 0;
    int Lv2Money = 0, Lv3Money = 0, Lv4Money = 0, Lv5Money = 0, Lv6Money = 0;

    // Not columns: the same by level.
    HashMap<int, int> LvExpParsed;
    HashMap<int, int> LvMoneyParsed;
};

/// The role level that opens a position.
class PosLevelConfig : public Object {
public:
    int pos = 0;
    int level = 0;
};

/// Whether the formation scene shows a position.
class HeroPosConfig : public Object {
public:
    int pos = 0;
    int IsShow = 0;

    static HashMap<Constants::HeroPositionType, bool> Query();
};

/// The formation that the tutorial builds.
class GuideHeroPosConfig : public Object {
public:
    int HeroID1 = 0, HeroID2 = 0, HeroID3 = 0;
    std::string HeroName1, HeroName2, HeroName3;
    int Pos1 = 0, Pos2 = 0, Pos3 = 0;
    std::string Words;

    // Not columns
    int Pos4 = 0;

    /// Empty when the table is.
    static Ref<GuideHeroPosConfig> QueryConfigs();
};

/// The formation buffs, positions and master skills. Only the first two are kept; the rest is read on each call.
class FormationConfigManager : public Object {
public:
    static FormationConfigManager& Instance();

    /// Reads the open buffs again, best first.
    void LoadFormationBuffconfigs();
    /// Among the open ones.
    Ref<FormationBuffConfig> GetFormationBuffByID(const std::string& ID);
    /// Open or not.
    std::optional<RowMap<std::string, FormationBuffConfig>> GetFormationBuffMapByIDs(
        const std::vector<std::string>& IDs) const;
    /// The open ones that are blue or better, best first.
    Rows<FormationBuffConfig> GetQualityFormationBuffs() const;
    Ref<FormationBuffLevelUpConfig> GetFormationBuffLevelUpConfig(int qColorId) const;

    // The four lines of a buff's effect: how much, of what, and for whom.
    std::optional<std::array<int, 4>> GetFormationBuffEffect(const Ref<FormationBuffConfig>& config, int level) const;
    std::array<std::string, 4> GetFormationBuffType(const Ref<FormationBuffConfig>& config) const;
    std::array<std::string, 4> GetFormationBuffPos() const;
    std::array<std::string, 4> GetFormationBuffPos2() const;
    /// The name of the effect on a hero's property.
    std::string ParseHeroPro(const std::string& pro) const;

    void LoadPosLevelConfigs();
    int GetPosNeedLevel(Constants::HeroPositionType pos) const { return posLevelConfigs.Get(pos); }

    Ref<MasterSkillConfig> GetMasterSkill(int ID) const;
    Rows<MasterSkillConfig> GetAllMasterSkills() const;
    /// None before the campaign progress is loaded.
    std::optional<Rows<MasterSkillConfig>> GetOpenMasterSkills() const;

    HashMap<Constants::HeroPositionType, int> posLevelConfigs;
    std::optional<Rows<FormationBuffConfig>> formationBuffConfigs;
};

void DescribeFormationTables();

}  // namespace tarvex::data
