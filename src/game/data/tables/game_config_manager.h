#pragma once

#include "game/data/db/rows.h"

namespace tarvex::data {

class EquipConfigManager;
class FormationConfigManager;
class HeroConfigManager;
class HeroGroupConfigManager;
class LevelUpConfigManager;
class MonsterConfigManager;
class NotifyConfigManager;
class PropsConfigManager;
class PveConfigManager;
class QualityMapConfigManager;
class RoleConfigManager;
class SkillConfigManager;
class StarUpConfigManager;
class SuiCongConfigManager;
class YuanfenConfigManager;

/// A named parameter of the game.
class GlobalConfig : public Object {
public:
    std::string ID;
    std::string Par;

    static HashMap<std::string, std::string> LoadGlobalConfig();
};

/// The registry of the table managers. Each reads its tables on first need, and all are replaced whenever the player
/// returns to the login screen. Frame thread only, as is everything in this folder.
class GameConfigManager : public Object {
public:
    static GameConfigManager& Instance();
    /// Describes the registry and every table.
    static void Describe();

    GameConfigManager() { Reset(); }

    /// New, empty managers, and the parameters read again.
    void Reset();
    void Dispose() { Reset(); }

    Ref<RoleConfigManager> roleConfig;
    Ref<HeroConfigManager> heroConfig;
    Ref<EquipConfigManager> equipConfig;
    Ref<PropsConfigManager> propsConfig;
    Ref<FormationConfigManager> formationConfig;
    Ref<LevelUpConfigManager> levelUpConfig;
    Ref<PveConfigManager> pveConfig;
    Ref<QualityMapConfigManager> qualityMapConfig;
    Ref<SkillConfigManager> skillConfig;
    Ref<StarUpConfigManager> startUpConfig;
    Ref<SuiCongConfigManager> suiCongConfig;
    Ref<YuanfenConfigManager> yuanfenConfig;
    Ref<MonsterConfigManager> monsterConfig;
    Ref<NotifyConfigManager> notifyConfig;
    Ref<HeroGroupConfigManager> herogroupConfig;
    HashMap<std::string, std::string> GlobalConfigs;
};

/// Reads the tables that battles and the skill screens need, ahead of their first use.
class PreloadSqlitData {
public:
    static void InitInstance();
};

}  // namespace tarvex::data
