#include "game/data/tables/battle_tables.h"

#include "core/text/format.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"

namespace tarvex::data {

Ref<BattleHpConfig> BattleHpConfig::QueryConfig(int battleID) {
    return QueryFirst<BattleHpConfig>("select * from battle_hp_config where ID = ?", {battleID});
}

void BattleHpConfig::InitInstance() {
    Keep(QueryRows<BattleHpConfig>("select * from battle_hp_config "), &BattleHpConfig::ID);
}

Ref<SoloActionConfig> SoloActionConfig::GetSoloActionConfig(int ID) {
    return QueryFirst<SoloActionConfig>("select * from SoloAction where ID = ?", {ID});
}

float SoloActionConfig::getTime(const std::string& actionName) const {
    const std::pair<const char*, int> clips[] = {{"p_attack01", attack01_key}, {"p_attack02", attack02_key},
                                                 {"p_attack03", attack03_key}, {"p_attack04", attack04_key},
                                                 {"p_attack05", attack05_key}, {"p_attack06", attack06_key}};
    for (const auto& [name, milliseconds] : clips) {
        if (actionName == name) return static_cast<float>(milliseconds) / 1000;
    }
    return 0;
}

std::string SoloActionConfig::ToString() const {
    return FormatText("id={0};", ID) + FormatText("1:{0};2:{1};3:{2};4:{3};5:{4};6:{5};sound_attack:{6}", attack01_key,
                                                  attack02_key, attack03_key, attack04_key, attack05_key, attack06_key,
                                                  sound_attack);
}

Ref<SoloActionConfig2> SoloActionConfig2::GetSoloActionConfig(int ID) {
    return QueryFirst<SoloActionConfig2>("select * from SoloAction2 where hero_ID = ?", {ID});
}

Ref<SoloSkillConfig> SoloSkillConfig::GetSoloSkillConfig(int ID) {
    return QueryFirst<SoloSkillConfig>("select * from SoloSkill where ID = ?", {ID});
}

void DescribeBattleTables() {
    TARVEX_ROW(BattleHpConfig, ID, FunctionName, Type, HPRatio, angerMax, isSpeedUp, OneOnOne, NewBattle);
    TARVEX_ROW(SoloActionConfig, ID, attack01_key, attack02_key, attack03_key, attack04_key, attack05_key, attack06_key,
               code, sound, sound_attack);
    TARVEX_ROW(SoloActionConfig2, hero_ID, hero_add, attack_range, skill_name, res_add);
    TARVEX_ROW(SoloSkillConfig, ID, Name, Type, Des1, Des2, Icon, Target, Prop, Value, Time, BuffName);
}

}  // namespace tarvex::data
