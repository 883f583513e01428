#pragma once

#include <optional>

#include "game/data/db/table_singleton.h"

namespace tarvex::data {

/// How a hero's skill is described to the player. Its texts show up to three values, x, y and z, that grow with it.
class SkillConfig : public Object {
public:
    // What `DescEffect` may hold
    static constexpr const char* TAG_X = "<x>";
    static constexpr const char* TAG_Y = "<y>";
    static constexpr const char* TAG_Z = "<z>";
    static constexpr const char* TAG_AP = "<AP>";
    static constexpr const char* TAG_AM = "<AM>";
    static constexpr const char* TAG_LVL = "$slv";
    static constexpr const char* TAG_HEROLVL = "$sll";
    // How a value is shown: as it is, or as hundredths of a percent
    static constexpr int TYPE_VAL = 0;
    static constexpr int TYPE_PERCENT = 1;

    int ID = 0;
    std::string Icon;
    std::string Name;
    int InitLvl = 0;
    std::string Desc;
    std::string DescEffect;
    int Lvl = 0;
    int DamageTypeX = 0;
    int DamageTypeY = 0;
    int DamageTypeZ = 0;
    int Damage_x = 0;
    int Damage_y = 0;
    int Damage_z = 0;
    float Damage_xup = 0;
    float Damage_yup = 0;
    float Damage_zup = 0;
    float Damage_wup = 0;
    std::string Uptxt;  ///< Lines in which <a> to <d> stand for the growths above.
    int AP = 0;
    int AM = 0;
    int Gold = 0;

    /// A heading, and the lines of `Uptxt` filled in.
    std::vector<std::string> UpTxtParsed() const;
};

/// What it takes to raise one skill from level `Lv`.
class SkillLevelUpConfigItem : public Object {
public:
    SkillLevelUpConfigItem(int lv, int spend, int heroLv) : Lv(lv), Spend(spend), HeroLv(heroLv) {}

    const int Lv;
    const int Spend;
    const int HeroLv;
};

/// The gold and hero level that raise a skill from level `Lv1`, for each place in the hero's list of skills.
class SkillLevelUpConfig : public TableSingleton<SkillLevelUpConfig> {
public:
    int Lv1 = 0;
    int Spend1 = 0, Spend2 = 0, Spend3 = 0, Spend4 = 0;
    int SpendAwaken = 0;
    int HeroLv1 = 0, HeroLv2 = 0, HeroLv3 = 0, HeroLv4 = 0;
    int HeroLvAwaken = 0;

    void InitInstance();
    /// One for each of the five places.
    std::optional<Rows<SkillLevelUpConfigItem>> GetSkillLevelUpConfig(int lv) const;
};

/// The price of the n-th purchase of skill points.
class SkillBuyConfig : public Object {
public:
    int time = 0;
    int Spendingot = 0;
    int Getskillnum = 0;
    int viplv = 0;

    static Ref<SkillBuyConfig> GetSkillBuyConfig(int num);
};

class SkillConfigManager : public Object {
public:
    static SkillConfigManager& Instance();

    void LoadSkills();
    Ref<SkillConfig> GetSkillConfigByID(int skillID);
    /// The skill's `DescEffect` at a level.
    std::string ParseSkillEffect(const Ref<SkillConfig>& skill, int level, int heroLv) const;
    /// `index` is the skill's place in `HeroConfig::SkillParsed`. Empty when there is no such level or place.
    Ref<SkillLevelUpConfigItem> GetSkillLevelUpConfig(int lv, int index) const;

    std::optional<RowMap<int, SkillConfig>> configs;
};

void DescribeSkillTables();

}  // namespace tarvex::data
