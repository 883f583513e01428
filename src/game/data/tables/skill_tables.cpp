/*
 * Turns rows of the skill tables into display texts and upgrade costs. Skills are queried together
 * into a map by ID, which the manager holds and `GetSkillConfigByID` fills on first use. A text is
 * made by formatting the numbers of a row and putting them in place of the tags in its template.
 * Level-up costs lie in one row per level, which is spread into five items so that a caller can
 * pick one by its place.
 */
#include "game/data/tables/skill_tables.h"

#include "app/lang_manager.h"
#include "app/util/string_utils.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/game_config_manager.h"

namespace tarvex::data {

namespace {

// 1250 is divided down to 12.5 before it is formatted and gets its sign.
std::string PercentText(float hundredths) {
    return app::StringUtils::FormatDoubleDisplay(hundredths / 100) + "%";
}

// Whatever is not `TYPE_VAL` counts as a percentage here; `EffectText` filters out unknown types
// before it calls this.
std::string GrowthText(int type, float growth) {
    return type == SkillConfig::TYPE_VAL ? NumberText(growth) : PercentText(growth);
}

// Growth starts after level 1, which shows the bare base: base 100 with growth 5 gives 110 at
// level 3. A type that is neither of the two gives an empty text, so its tag vanishes from the
// description.
std::string EffectText(int type, int base, float growth, int level) {
    if (type != SkillConfig::TYPE_VAL && type != SkillConfig::TYPE_PERCENT) return "";
    return GrowthText(type, static_cast<float>(base) + static_cast<float>(level - 1) * growth);
}

std::string FillTags(std::string text, std::initializer_list<std::pair<const char*, std::string>> values) {
    // Each pass works on the result of the one before, so a value that contained a later tag would
    // have it replaced as well. The order of the list matters only in that case.
    for (const auto& [tag, value] : values) text = ReplaceAll(text, tag, value);
    return text;
}

}  // namespace

std::vector<std::string> SkillConfig::UpTxtParsed() const {
    std::vector<std::string> lines;
    if (!Uptxt.empty()) {
        // <d> has no type of its own, so `Damage_wup` is shown as a plain number.
        lines = Split(FillTags(Uptxt, {{"<a>", GrowthText(DamageTypeX, Damage_xup)},
                                       {"<b>", GrowthText(DamageTypeY, Damage_yup)},
                                       {"<c>", GrowthText(DamageTypeZ, Damage_zup)},
                                       {"<d>", NumberText(Damage_wup)}}),
                      '\n');
    }
    // Inserted outside the condition, so the heading is there even when `Uptxt` is empty.
    lines.insert(lines.begin(), app::LangManager::GetMsg(app::LangMsgType::HERO, "hero_skill_12"));
    return lines;
}

void SkillLevelUpConfig::InitInstance() {
    Keep(QueryRows<SkillLevelUpConfig>("select * from SkillLevelUp "), &SkillLevelUpConfig::Lv1);
}

std::optional<Rows<SkillLevelUpConfigItem>> SkillLevelUpConfig::GetSkillLevelUpConfig(int lv) const {
    const Ref<SkillLevelUpConfig> row = GetData(lv);
    if (!row) return std::nullopt;
    const auto cost = [lv](int spend, int heroLv) { return MakeRef<SkillLevelUpConfigItem>(lv, spend, heroLv); };
    // The order is a contract with `SkillConfigManager::GetSkillLevelUpConfig`, which picks by
    // index: 0 to 3 are the numbered columns, 4 is the awaken pair.
    return Rows<SkillLevelUpConfigItem>{cost(row->Spend1, row->HeroLv1), cost(row->Spend2, row->HeroLv2),
                                        cost(row->Spend3, row->HeroLv3), cost(row->Spend4, row->HeroLv4),
                                        cost(row->SpendAwaken, row->HeroLvAwaken)};
}

// Asks the database at each call; nothing is kept here, unlike the skills.
Ref<SkillBuyConfig> SkillBuyConfig::GetSkillBuyConfig(int num) {
    return QueryFirst<SkillBuyConfig>("select * from SkillBuyConfig where time = ?", {num});
}

SkillConfigManager& SkillConfigManager::Instance() {
    return *GameConfigManager::Instance().skillConfig;
}

void SkillConfigManager::LoadSkills() {
    // The table is read again only after `configs` has been reset.
    if (!configs) configs = IndexBy(QueryRows<SkillConfig>("select * from skill"), &SkillConfig::ID);
}

Ref<SkillConfig> SkillConfigManager::GetSkillConfigByID(int skillID) {
    LoadSkills();
    return configs->Get(skillID);
}

std::string SkillConfigManager::ParseSkillEffect(const Ref<SkillConfig>& skill, int level, int heroLv) const {
    // `skill` is dereferenced unchecked, so the caller has to rule out null first.
    const SkillConfig& s = *skill;
    // `TAG_HEROLVL` moves along with the skill level: level 3 with a `heroLv` of 10 shows 12, and
    // level 1 shows `heroLv` itself.
    return FillTags(s.DescEffect, {{s.TAG_X, EffectText(s.DamageTypeX, s.Damage_x, s.Damage_xup, level)},
                                   {s.TAG_Y, EffectText(s.DamageTypeY, s.Damage_y, s.Damage_yup, level)},
                                   {s.TAG_Z, EffectText(s.DamageTypeZ, s.Damage_z, s.Damage_zup, level)},
                                   {s.TAG_AP, PercentText(static_cast<float>(s.AP))},
                                   {s.TAG_AM, PercentText(static_cast<float>(s.AM))},
                                   {s.TAG_LVL, NumberText(level)},
                                   {s.TAG_HEROLVL, NumberText(level + heroLv - 1)}});
}

Ref<SkillLevelUpConfigItem> SkillConfigManager::GetSkillLevelUpConfig(int lv, int index) const {
    const auto costs = SkillLevelUpConfig::Instance().GetSkillLevelUpConfig(lv);
    return costs ? ElementOr(*costs, index) : nullptr;
}

void DescribeSkillTables() {
    TARVEX_ROW(SkillConfig, ID, Icon, Name, InitLvl, Desc, DescEffect, Lvl, DamageTypeX, DamageTypeY, DamageTypeZ,
               Damage_x, Damage_y, Damage_z, Damage_xup, Damage_yup, Damage_zup, Damage_wup, Uptxt, AP, AM, Gold);
    TARVEX_ROW(SkillLevelUpConfig, Lv1, Spend1, Spend2, Spend3, Spend4, SpendAwaken, HeroLv1, HeroLv2, HeroLv3, HeroLv4,
               HeroLvAwaken);
    TARVEX_ROW(SkillBuyConfig, time, Spendingot, Getskillnum, viplv);
    Class<SkillConfigManager>("SkillConfigManager");
}

}  // namespace tarvex::data
