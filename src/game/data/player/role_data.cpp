/*
 * Prepares the tables, heroes and items behind the logged-in player's record, answers questions
 * about level, rank and modules from those tables, and works out how many skill points have grown
 * back. Loading runs from tables to heroes to items, and all of it starts from `roleView`. The
 * queries keep no results of their own: each reads the current record and looks up the matching
 * row again. Skill points work from a snapshot, so `InitSkillData` has to run before
 * `RefreshSkillData`.
 */
#include "game/data/player/role_data.h"

#include <fmt/format.h>

#include "app/assets/loader_utils.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_events.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/constants.h"
#include "game/data/data_host.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/role_tables.h"
#include "game/protocol/pvp_records.h"
#include "platform/engine/time.h"
#include "ui/core/graphics/image.h"

namespace tarvex::data {
namespace {

// Fetched on each call and not kept, because the registry is disposed of at login. It is
// dereferenced unchecked, so the role tables must exist by then.
RoleConfigManager& RoleTables() {
    return *GameConfigManager::Instance().roleConfig;
}

// The snapshot and the refresh of the skill points both read this clock, so their readings can be
// subtracted.
float RealSeconds() {
    return static_cast<float>(engine::Time::RealNow());
}

}  // namespace

void RoleData::LoadAllConfig() {
    // The tables come first, as `LoadHeroes` looks up a row for each hero.
    LoadTables();
    LoadHeroes();
    // A repeated load, as after a reconnection, must not keep items that the new record no longer
    // has.
    items.Clear();
    for (const auto& item : roleView->items) {
        if (item) items.Put(item->id, item);
    }
}

// It is const because it fills the shared registry and leaves this object alone.
void RoleData::LoadTables() const {
    const GameConfigManager& tables = GameConfigManager::Instance();
    tables.heroConfig->LoadAllHeroConfig();
    RoleConfigManager& role = RoleTables();
    role.LoadRanks();
    role.LoadRoleLvConfigs();
    role.LoadStarupConfig();
    role.LoadHeroExp();
    // The head table is loaded for one sex, which is why the record must be set before the tables
    // are loaded.
    role.loadRoleHeadConfig(roleView->sex);
    role.loadRoleHeadFrameConfig();
    role.LoadHeroVoiceConfig();
    role.LoadLevelOpenConfig();
    tables.levelUpConfig->LoadBreakPropsConfigs();
    tables.levelUpConfig->LoadLevelUpConfigs();
}

// Makes the table on first need and then hands out the same one, so native code and scripts write
// to one place.
Ref<lua::LuaTable> RoleData::ExtendData() {
    const auto state = app::TarvexLuaEngine::Lua();
    if (extendData || !state) return extendData;
    extendData = state->NewTable();
    // Scripts read it here, as they do one that came with the login.
    if (const auto dataManager = state->GetTable("DataManager")) dataManager->Set("extendData", extendData);
    return extendData;
}

// ---- Levels, ranks and modules

Ref<RoleLevelUpConfig> RoleData::GetRoleLevelUpConfig(int level) const {
    return RoleTables().levelupConfig.Get(level);
}

// The cost of a level stands in the row of the level it leads to: at level 30 this reads row 31.
// At the last level there is no such row and the answer is 0.
int RoleData::GetLevelupNeedExp() const {
    const auto next = GetRoleLevelUpConfig(roleView->level + 1);
    return next ? next->RoleExp : 0;
}

// True below `AutoMaxLvl` and again from `MaxLvl` on, and false between them. With limits of 30
// and 60, level 29 gives true, 30 to 59 give false, and 60 gives true. With no limits loaded it is
// true.
bool RoleData::IsAutoLevelUp() const {
    const auto& caps = RoleTables().levelOpenConfig;
    return !caps || roleView->level >= caps->MaxLvl || roleView->level < caps->AutoMaxLvl;
}

// Twice the role's level, plus 2 below level 10. Level 8 gives 18, level 9 gives 20, and level 10
// also gives 20, as the bonus ends there; level 11 gives 22.
int RoleData::GetMaxHeroLevel() const {
    constexpr int kBeginnerLevels = 10;
    constexpr int kBeginnerBonus = 2;
    return 2 * roleView->level + (roleView->level < kBeginnerLevels ? kBeginnerBonus : 0);
}

// Empty when the table has no row for the current rank, so each caller tests it before use.
Ref<RankConfig> RoleData::Rank() const {
    return RoleTables().rankConfig.Get(roleView->rank);
}

std::string RoleData::getRankName() const {
    const auto rank = Rank();
    return rank ? rank->Name : "";
}

int RoleData::getRankMoney() const {
    const auto rank = Rank();
    return rank ? rank->Salary : 0;
}

// Unlike the other rank queries, this one logs a missing row before it returns nothing.
Ref<ui::Image> RoleData::getRankIcon() const {
    if (const auto rank = Rank()) return app::LoaderUtils::LoadImage(Constants::PATH_ROLE_RANK, rank->Icon);
    EngineLog::Error("The roleView.rank is not exists. rank:" + NumberText(roleView->rank));
    return {};
}

Ref<PropsConfig> RoleData::getRankSalaryItem() const {
    const auto rank = Rank();
    return rank ? GameConfigManager::Instance().propsConfig->QueryPropsById(rank->ItemID) : nullptr;
}

// The row keeps the second salary as an item id and an amount apart, so the amount is put on the
// item before it is returned.
Ref<DropItemInfo> RoleData::getRankSalaryItem2() const {
    const auto rank = Rank();
    const auto item = rank ? DropItemInfo::Find(rank->ItemID2) : nullptr;
    if (item) item->num = rank->Salary2;
    return item;
}

Ref<ModuleConfig> RoleData::GetModuleConfigByStateName(const std::string& stateName) const {
    return FirstWhere(RoleTables().ModuleConfig().Values(), &ModuleConfig::stateName, stateName);
}

// The lower bound is left out so that successive level-ups do not report a module twice. Going
// from 10 to 12 finds modules that need 11 or 12, and a later step from 12 to 15 starts at 13.
std::vector<Ref<ModuleConfig>> RoleData::GetOpenedModules(int minLevel, int maxLevel) const {
    return AllThat(RoleTables().ModuleConfig().Values(), [&](const auto& row) {
        return row->isOpen == 1 && minLevel < row->needLevel && row->needLevel <= maxLevel;
    });
}

// "a~b" gives "a" and "b"; "a" alone gives "a" and an empty frame. Parts after the second are
// ignored. The first part is read unchecked, so `Split` has to return at least one.
std::pair<std::string, std::string> RoleData::SplitHead(const std::string& headImg) {
    const std::vector<std::string> parts = Split(headImg, '~');
    return {parts[0], parts.size() > 1 ? parts[1] : ""};
}

// ---- Name and skill points

void RoleData::Rename(const std::string& newName) {
    // The record changes before the event, so listeners that read it find the new name.
    roleView->name = newName;
    OnNameChange();
}

void RoleData::showRenameUI() {
    // The request is used up before the form opens.
    GameDataManager::Instance().showRename = false;
    DataHost::Instance().ShowNamingForm();
}

// Takes the snapshot that later refreshes count from. `InitSkillPoint`, `LeftTimeSecs` and
// `LastRefreshTime` keep the server's figures and the moment they came, while `SkillPoint` and
// `LeftTimeSecsNow` are what a refresh rewrites.
void RoleData::InitSkillData(const Ref<protocol::HeroSkillPointView>& view) {
    auto points = MakeRef<HeroSkillData>();
    points->InitSkillPoint = points->SkillPoint = view->heroSkillPoint;
    points->LeftTimeSecs = static_cast<float>(view->skillPointRemainSecond);
    points->LeftTimeSecsNow = view->skillPointRemainSecond;
    points->AlreadyBuyCount = view->buyTime;
    points->LastRefreshTime = RealSeconds();
    skillData = points;
}

// Recomputes from the snapshot and does not add to the last result, so calling it often never
// counts a point twice. Both `skillData` and `skillPointConfig` must be set.
void RoleData::RefreshSkillData() {
    HeroSkillData& points = *skillData;
    const HeroSkillPointConfig& rules = *skillPointConfig;
    const float elapsed = RealSeconds() - points.LastRefreshTime;
    points.LeftTimeSecsNow = 0;
    // With no time passed, or with the snapshot already full, the points stay as they are and the
    // countdown reads 0.
    if (elapsed <= 0 || points.InitSkillPoint >= rules.maxPoint) return;
    Debuger::Log("timeDiff ::" + NumberText(elapsed) + ";leftTimeSecs:" + NumberText(points.LeftTimeSecs));

    // The first point is still growing: with 120 seconds left at the snapshot and 50 gone, 70
    // remain.
    if (elapsed < points.LeftTimeSecs) {
        points.SkillPoint = points.InitSkillPoint;
        points.LeftTimeSecsNow = ToInt(points.LeftTimeSecs - elapsed);
    } else {
        // The first point needs only the remainder in the snapshot, and each later one a full
        // period. With 3 points, 100 seconds left, a period of 300 and 750 seconds gone, 650 have
        // passed since the first: 2 whole periods plus the first make 3, so 6 points, and the next
        // is due in 250.
        const float sinceFirst = elapsed - points.LeftTimeSecs;
        const auto period = static_cast<float>(rules.cdSeconds);
        const int64_t grown = int64_t{FloorToInt(sinceFirst / period)} + 1;
        // Added in 64 bits and then capped, so a long absence cannot overflow the sum.
        points.SkillPoint = static_cast<int>(std::min<int64_t>(points.InitSkillPoint + grown, rules.maxPoint));
        // At the maximum nothing is growing, and the countdown keeps the 0 set above.
        if (points.SkillPoint < rules.maxPoint) points.LeftTimeSecsNow = ToInt(period - std::fmod(sinceFirst, period));
    }
    Debuger::Log(fmt::format("The skillPoint is {}; leftTime:{}", points.SkillPoint, points.LeftTimeSecsNow));
}

// Members are listed by name for reflection, so a new one has to be added to the matching list to
// be found that way.
void RoleData::Describe() {
    using T = RoleData;
    TARVEX_WITH_FIELDS(Class<T>("RoleData"), T, roleView, extendData, isAtlas, heroList, heroIndexMap, items,
                       pendingHeroChange, skillPointConfig, skillData, LuaOnRoleChange, LuaOnExtendChange,
                       LuaOnRoleChangeFirst, LuaOnHeroChange)
    TARVEX_SHARED_EVENTS(T, OnNameChange, OnRmbyChange, OnGoldChange, OnExpChange, OnRoleLevelChange, OnRoleVIPChange,
                         OnRoleRankChange, OnRoleFirstCharge, OnHeroChange, OnCurrentHeroChange,
                         OnCurrentHeroChangeFront, OnEquipeChange, OnHeroAdd, eventHeroChange)
    TARVEX_METHODS(T, LoadAllConfig, GetRoleLevelUpConfig, GetLevelupNeedExp, IsAutoLevelUp, GetMaxHeroLevel,
                   getRankName, getRankMoney, getRankIcon, getRankSalaryItem, getRankSalaryItem2,
                   GetModuleConfigByStateName, GetOpenedModules, GetHeroList, GetHeroByID, GetHeroByTemplateId,
                   HasHeroIsWaking, RandomHero, RandomHeroInFormation, GetFormatableHeros, getFreeHeroList,
                   getFormationHeroList, heroAdd, heroChange, rolePropertyChange, strPropertyChange, Rename,
                   showRenameUI, rankList, SetActivityReaded, InitSkillData, RefreshSkillData);
}

}  // namespace tarvex::data
