/*
 * Keeps the single registry of table managers and the map of global parameters, and registers both
 * with reflection. The constructor runs Reset, so a registry has its managers as soon as it
 * exists, and Dispose runs the same Reset to swap them all. Describe also passes on to the other
 * table families, so one call registers them together.
 */
#include "game/data/tables/game_config_manager.h"

#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/formation_break_config.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/helper_config.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/notify_tables.h"
#include "game/data/tables/property_compare.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/tables/role_tables.h"
#include "game/data/tables/skill_tables.h"

namespace tarvex::data {

namespace {

// Each class is deduced from the Ref passed in, so the member's declared type decides what is
// built. The fold assigns from left to right.
template <class... Managers>
void Renew(Ref<Managers>&... managers) {
    ((managers = MakeRef<Managers>()), ...);
}

}  // namespace

HashMap<std::string, std::string> GlobalConfig::LoadGlobalConfig() {
    HashMap<std::string, std::string> parameters;
    for (const auto& row : QueryRows<GlobalConfig>("select * from GlobalConfig")) parameters.Put(row->ID, row->Par);
    return parameters;
}

GameConfigManager& GameConfigManager::Instance() {
    return Singleton<GameConfigManager>::Get();
}

// A manager added to the class must be listed here too, or its Ref is never filled. Maps obtained
// by reference, such as that of GetOpenedHeroConfig, belong to the old manager and must not be
// kept across this call.
void GameConfigManager::Reset() {
    Renew(roleConfig, heroConfig, equipConfig, propsConfig, formationConfig, levelUpConfig, pveConfig, qualityMapConfig,
          skillConfig, startUpConfig, suiCongConfig, yuanfenConfig, monsterConfig, notifyConfig, herogroupConfig);
    GlobalConfigs = GlobalConfig::LoadGlobalConfig();
}

// The results are dropped because only the calls matter. Neither object is a member of the
// registry.
void PreloadSqlitData::InitInstance() {
    BattleHpConfig::Instance();
    SkillLevelUpConfig::Instance();
}

void GameConfigManager::Describe() {
    using T = GameConfigManager;
    TARVEX_ROW(GlobalConfig, ID, Par);
    // Reset is not registered by name, so callers through reflection renew the managers with
    // Dispose.
    TARVEX_WITH_FIELDS(Class<T>("GameConfigManager"), T, roleConfig, heroConfig, equipConfig, propsConfig,
                       formationConfig, levelUpConfig, pveConfig, qualityMapConfig, skillConfig, startUpConfig,
                       suiCongConfig, yuanfenConfig, monsterConfig, notifyConfig, herogroupConfig, GlobalConfigs)
        .StaticProperty("Instance", &T::Instance)
        .Method("Dispose", &T::Dispose);

    DescribeBattleTables();
    DescribeCampaignTables();
    DescribeEquipTables();
    DescribeFateTables();
    DescribeFormationTables();
    DescribeHeroTables();
    DescribeLevelUpTables();
    DescribeMonsterTables();
    DescribePropsTables();
    DescribeRoleTables();
    DescribeSkillTables();
    FormationBreakConfig::Describe();
    HelperConfig::Describe();
    NotifyConfigManager::Describe();
    PropertyCompareUtil::Describe();
    QualityMapConfigManager::Describe();
}

}  // namespace tarvex::data
