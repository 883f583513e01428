#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/reflection/array.h"
#include "core/reflection/object.h"

namespace tarvex::data {

/// One wave of a campaign stage: a row of the table "Scene".
class PvESceneConfig : public Object {
public:
    static void Describe();
    /// In the order in which they are fought.
    static std::vector<Ref<PvESceneConfig>> GetScenesByStage(int stageID);

    std::string StageID;
    int StageNum = 0;
    int NextNum = 0;      ///< Below 1 in the last scene.
    int ResID = 0;        ///< The battle scene.
    std::string Monster;  ///< "{id,position};{id,position}"
    bool IsBoss = false;
    int LordID = 0;
    int IsPK = 0;
    std::string VSTips;  ///< Not empty when a dialogue comes before the fight.
    std::string Pose1;
    std::string Pose2;
    int MaxEnergy = 0;     ///< If above 0, the full rage of each monster.
    float Modelscale = 0;  ///< Of the lord.
};

/// One wave of the guild dungeon: a row of the table "copyScene". Lookups give none for an unknown scene.
class GuildCopySceneConfig final : public PvESceneConfig {
public:
    static void Describe();
    static std::vector<Ref<GuildCopySceneConfig>> GetScenesByStage(int stageID);
    /// With what the server has said of the fight. Throws when `fightTime` is no number.
    static Ref<GuildCopySceneConfig> GetSceneConfigByStageNum(int stageID, int stageNum, const std::string& titleName,
                                                              const std::string& fightTime, float goldRate,
                                                              float goldMax);
    static std::optional<Array<int>> GetSceneMonsterByStageNum(int stageID, int stageNum);
    static std::optional<Array<std::string>> GetSceneItemShowsByStageNum(int stageID, int stageNum);

    /// The percentages of the boss's HP at which there is a reward.
    std::optional<Array<int>> getBossTarget() const;

    std::string Add;
    std::string ItemShow;
    // No columns.
    std::string titleName;
    float battleTime = 0;
    float goldRate = 0;
    float goldMax = 0;
};

}  // namespace tarvex::data
