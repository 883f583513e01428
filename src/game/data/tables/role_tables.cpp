/*
 * Reads the tables about the player's role and answers small questions from them.
 * `RoleConfigManager` holds the results: some loaders fill a field once and then reuse it, while
 * those for portraits, frames and hero experience query again at each call. The portrait and frame
 * loaders also need the role's extended data, so they belong after that has arrived.
 * `StartSceneConfig`, `VipConfig` and `VitBuyConfig` have static queries that keep nothing.
 * `LevelOpenConfig` works out its schedule from text whenever it is asked.
 */
#include "game/data/tables/role_tables.h"

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/protocol/role_records.h"
#include "platform/engine/services/chance.h"
#include "platform/lua/lua_values.h"

namespace tarvex::data {

namespace {

/// The entries of a list in the role's extended data, as texts.
std::vector<std::string> GrantedNames(const char* key) {
    const Ref<RoleData> role = GameDataManager::Instance().roleData;
    // The role, its extended data and the list may each be missing; the result is then empty, the
    // same as for an empty list.
    const Ref<lua::LuaTable> list = role && role->extendData ? role->extendData->GetTable(key) : nullptr;
    std::vector<std::string> names;
    if (!list) return names;
    // `ToString` lets the list hold values that are not texts, such as numeric ids.
    for (const Value& name : list->Items()) names.push_back(name.ToString());
    return names;
}

Ref<RankConfig> RankOf(const MonthBattleLevelConfig& level) {
    const auto rank = MakeRef<RankConfig>();
    // The rank is identified by its level, not by the `ID` column. `LoadRanks` uses the same
    // number as the key.
    rank->ID = level.Lv;
    rank->Name = level.Name;
    rank->ItemID = level.ItemID1;
    rank->Salary = level.Salary1;
    rank->ItemID2 = level.ItemID2;
    rank->Salary2 = level.Salary2;
    // The icon comes from "WelfareConfig", not from the row passed in. That table is read through
    // the same row class, at the cost of one query per rank. Without a match the icon stays empty.
    const auto welfare = QueryFirst<MonthBattleLevelConfig>("SELECT * FROM WelfareConfig WHERE Lv = ?", {level.Lv});
    if (welfare) rank->Icon = welfare->Icon;
    return rank;
}

}  // namespace

Ref<StartSceneConfig> StartSceneConfig::GetStartSceneConfig() {
    const auto rows = QueryRows<StartSceneConfig>("select * from StartSceneConfig");
    // An empty table has no index to draw, so it is ruled out first. With three rows the draw must
    // give 0, 1 or 2, so this relies on `Range` leaving out its upper end.
    return rows.empty() ? nullptr : At(rows, engine::Chance::Range(0, static_cast<int>(rows.size())));
}

bool ModuleConfig::notShowName() const {
    // A feature that is off is settled without looking at the role; otherwise the role's view must
    // be present. With a `needLevel` of 30, level 29 is closed and level 30 is open.
    return isOpen == 0 || CurrentRole().roleView->level < needLevel;
}

std::vector<LevelOpenConfig::Step> LevelOpenConfig::ParseLevelUpDays(const std::string& value) {
    std::vector<Step> steps;
    int day = 0;
    for (const std::string& piece : Split(value, ',')) {
        const std::vector<std::string> parts = Split(piece, '-');
        // A piece without a dash stops the whole parse, so no partial schedule is returned.
        if (parts.size() < 2) throw FormatException("Not a schedule of level caps: " + value);
        // The text gives durations, the steps give days since the start, so they are added up:
        // "60-7,70-14" becomes {60, 7} and {70, 21}.
        day += Parse<int>(parts[1]);
        steps.push_back({Parse<int>(parts[0]), day});
    }
    return steps;
}

LevelOpenConfig::Step LevelOpenConfig::GetNextOpenLevel(int day) const {
    // Parsed once into a local, because the iterators below must all belong to the same list.
    const std::vector<Step> steps = levelUpDays();
    // A cap no longer holds on its own day. With {60, 7} and {70, 21}, day 6 gives the first step
    // and day 7 the second; from day 21 on nothing matches and the last step is returned.
    const auto next = std::ranges::find_if(steps, [day](const Step& step) { return step[1] > day; });
    return next == steps.end() ? steps.back() : *next;
}

Ref<VipConfig> VipConfig::GetVipConfig(int vip) {
    return QueryFirst<VipConfig>("select * from VipConfig where VIPLv = ?", {vip});
}

RowMap<int, VitBuyConfig> VitBuyConfig::LoadAllConfigs() {
    // Where two rows share a `Times`, the first one read stays.
    return IndexBy(QueryRows<VitBuyConfig>("select * from VitBuyConfig"), &VitBuyConfig::Times, OnRepeat::KeepFirst);
}

const RowMap<std::string, ModuleConfig>& RoleConfigManager::ModuleConfig() {
    // Inside this class `ModuleConfig` names the method, so the row type needs `data::`.
    return LoadOnce(moduleConfig, "SELECT * FROM gongneng", &data::ModuleConfig::ID);
}

const RowMap<int, HeroVoiceLinesConfig>& RoleConfigManager::LoadHeroVoiceConfig() {
    return LoadOnce(heroVoiceLinesDicConfig, "SELECT * FROM diingogue", &HeroVoiceLinesConfig::ID);
}

const RowMap<int, RoleLevelUpConfig>& RoleConfigManager::LoadRoleLvConfigs() {
    // Keyed by the role's level, not by the row's `ID`.
    return LoadOnce(levelupConfig, "SELECT * FROM RoleLevelUpConfig", &RoleLevelUpConfig::RoleLv);
}

const RowMap<int, RankConfig>& RoleConfigManager::LoadRanks() {
    // Does the work of `LoadOnce` by hand, since each row must first be converted by `RankOf`.
    if (!rankConfig.empty()) return rankConfig;
    for (const auto& level : QueryRows<MonthBattleLevelConfig>("SELECT * FROM MonthBattleLevelConfig")) {
        rankConfig.Put(level->Lv, RankOf(*level));
    }
    return rankConfig;
}

void RoleConfigManager::LoadStarupConfig() {
    if (starupConfig.empty()) starupConfig = StarUpConfig::QueryStarUps();
}

void RoleConfigManager::LoadLevelOpenConfig() {
    // Takes a single row. The field stays null while the table has none, and the next call tries
    // again.
    if (!levelOpenConfig) levelOpenConfig = QueryFirst<LevelOpenConfig>("SELECT * FROM LevelOpenDay");
}

void RoleConfigManager::loadRoleHeadConfig(int sex) {
    roleHeadConfig = QueryRows<RoleHeadConfig>("SELECT * FROM head_img WHERE sex = ?", {sex});
    // The granted names are replaced together with the rows, and are not filtered by `sex`.
    roleExtHeadConfig = GrantedNames("extraHeadImage");
}

void RoleConfigManager::loadRoleHeadFrameConfig() {
    roleHeadFrameConfig = QueryRows<RoleHeadFrameConfig>("SELECT * FROM headframe_img");
    roleExtHeadFrameConfig = GrantedNames("extraHeadBorder");
}

void RoleConfigManager::LoadHeroExp() {
    HeroLvUpExpMap = IndexBy(QueryRows<HeroExpConfig>("SELECT * FROM heroExp"), &HeroExpConfig::HeroLv);
}

int RoleConfigManager::GetHeroSoul(int templateId) {
    // The rows must be there before the search below, whoever calls first.
    LoadStarupConfig();
    const Ref<HeroConfig> hero = GameConfigManager::Instance().heroConfig->QueryHeroById(templateId);
    // The row is chosen by the hero's initial `Star` from its design. An unknown hero skips the
    // search and ends up with 0.
    const Ref<StarUpConfig> row = hero ? FirstWhere(starupConfig, &StarUpConfig::Star, hero->Star) : nullptr;
    return row ? row->StarUp : 0;
}

void DescribeRoleTables() {
    TARVEX_ROW(RoleLevelUpConfig, RoleLv, RoleExp, HerolvMax, StrengMax, PhyMax, GetExp, ID, Med1Max, Med1Rec);
    TARVEX_ROW(RoleHeadConfig, ID, Headicon, Depict, BornGet);
    TARVEX_ROW(RoleHeadFrameConfig, ID, HeadBorder, Depict);
    TARVEX_ROW(StartSceneConfig, BattleID, StageID, StageName, MasterSkill, Monster1, Monster2, MonsterBack1,
               MonsterBack2, LordID1, LordID2, VSTips, EndTips, MaxEnergy1, MaxEnergy2);
    TARVEX_ROW(ModuleConfig, ID, name, isOpen, needLevel, menuName, stateName)
        .Others()
        .Method("notShowName", &ModuleConfig::notShowName);
    TARVEX_ROW(MonthBattleLevelConfig, ID, Lv, Name, ItemID1, ItemID2, Salary1, Salary2, Icon);
    TARVEX_ROW(RankConfig, ID, Name, LevelStart, LevelEnd, HegemonyStart, HegemonyEnd, ItemID, ItemID2, Salary, Salary2,
               Icon);
    TARVEX_ROW(LevelOpenConfig, MaxLvl, LimitLvl, AutoMaxLvl, LevelUpDays);
    TARVEX_ROW(VipConfig, VIPLv, BuyYB, quality, StageNum, SkillNum, SkillLimit, Med1Max);
    TARVEX_ROW(VitBuyConfig, Times, Cost, GetMednum);
    // Registered by name alone: none of its loaders or maps is described here.
    Class<RoleConfigManager>("RoleConfigManager");
}

}  // namespace tarvex::data
