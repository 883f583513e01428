#pragma once

#include "game/data/db/table_singleton.h"

namespace tarvex::data {

enum class BattleConfigType : int32_t {
    Defalut,
    PVPArena,
    PVPHegemony,
    PVEDuplicate,
    PVPOther,
    PVPNorth,
    PVETime,
    PVPRandom,
    PVPExchange,
    WordBoss,
    MulServer
};

/// The settings of one kind of battle.
class BattleHpConfig : public TableSingleton<BattleHpConfig> {
public:
    int ID = 0;  ///< A `BattleConfigType`.
    std::string FunctionName;
    std::string Type;
    float HPRatio = 0;
    int angerMax = 0;
    bool isSpeedUp = false;
    bool OneOnOne = false;
    bool NewBattle = false;

    /// Fresh from the database.
    static Ref<BattleHpConfig> QueryConfig(int battleID);

    void InitInstance();
    using TableSingleton::GetData;
    Ref<BattleHpConfig> GetData(BattleConfigType battleConfigType) const {
        return GetData(static_cast<int>(battleConfigType));
    }
};

/// A hero's timing and sounds in a full duel.
class SoloActionConfig : public Object {
public:
    int ID = 0;
    int attack01_key = 0, attack02_key = 0, attack03_key = 0, attack04_key = 0, attack05_key = 0,
        attack06_key = 0;  ///< Milliseconds.
    std::string code;
    std::string sound;
    std::string sound_attack;

    static Ref<SoloActionConfig> GetSoloActionConfig(int ID);

    /// The seconds of one of the clips "p_attack01" to "p_attack06"; 0 for any other.
    float getTime(const std::string& actionName) const;
    std::string ToString() const override;
};

/// A hero in a simplified duel.
class SoloActionConfig2 : public Object {
public:
    std::string hero_ID;
    std::string hero_add;  ///< The model.
    std::string attack_range;
    std::string skill_name;  ///< The clip of its attack.
    std::string res_add;     ///< What flies, if anything.

    static Ref<SoloActionConfig2> GetSoloActionConfig(int ID);
};

class SoloSkillConfig : public Object {
public:
    int ID = 0;
    std::string Name;
    int Type = 0;
    std::string Des1, Des2;
    std::string Icon;
    std::string Target;
    std::string Prop;
    int Value = 0;
    int Time = 0;
    std::string BuffName;

    static Ref<SoloSkillConfig> GetSoloSkillConfig(int ID);
};

void DescribeBattleTables();

}  // namespace tarvex::data
