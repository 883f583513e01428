#pragma once

#include <string>
#include <vector>

#include "core/util/bytes.h"
#include "core/util/hash_map.h"
#include "game/protocol/duel_records.h"

// The timed campaign, which has stages and scenes of its own.

namespace tarvex::data {

class Formation;
class FormationDetail;
class HeroData;
class HeroMonsterConfig;
class TarvexUnitDimic;

/// A row of the table "TimePvEStage".
class TimePvEStage final : public Object {
public:
    static Ref<TimePvEStage> QueryTimePvEStageConfig(int id);

    int ID = 0;
    std::string Name;
    int Diff = 0;
    int ReqLvl = 0;
    int IsSolo = 0;
    int StageID = 0;
    std::string ItemShow;
    int CD = 0;
};

/// A row of the table "TimePvEScene".
class TimePvEScene final : public Object {
public:
    /// In the order in which they are fought.
    static std::vector<Ref<TimePvEScene>> GetScenesByStage(int stageID);

    std::string StageID;
    int StageNum = 0;
    int NextNum = 0;             ///< Below 1 in the last scene.
    int ResID = 0;               ///< The battle scene.
    std::string Monster;         ///< "{id,position};{id,position}"
    std::string MonsterYuanjun;  ///< Ids between commas: reinforcements that never run out.
    bool IsBoss = false;
    int LordID = 0;
    int IsPK = 0;  ///< Above 0 when it opens with a duel.
    std::string VSTips;
    int MaxEnergy = 0;  ///< If above 0, the full rage of each monster.
};

/// One wave of a timed fight.
class TimePvESceneData final : public Object {
public:
    using Loot = std::vector<Ref<protocol::ItemView>>;

    explicit TimePvESceneData(Ref<TimePvEScene> row) : Scene(std::move(row)) {}

    void Load() { LoadMonsters(); }
    /// Entries that are malformed or name no monster are reported and left out.
    void LoadMonsters();
    /// The lord gets the last few, and the rest go round the monsters.
    void allotItems(const Loot& items);

    /// The enemy's units by position, made when first asked for.
    HashMap<int, Ref<TarvexUnitDimic>>& MonsterDimicDic();
    Loot GetMonsterDropItems(int monsterID) const { return MonsterDropItems.Get(monsterID); }
    Ref<HeroMonsterConfig> GetMonsterById(int templateId) const;
    bool IsNeverEndRescue() const { return !HelpMonsters.empty(); }
    /// A new unit for each reinforcement.
    std::vector<Ref<TarvexUnitDimic>> GetNeverEndRescue() const;
    /// The unit templates that it needs.
    std::vector<int> GetMonsterIDList() const;

    Ref<TimePvEScene> Scene;
    HashMap<int, Ref<HeroMonsterConfig>> Monsters;  ///< By position.
    std::vector<Ref<HeroMonsterConfig>> HelpMonsters;
    HashMap<int, Loot> MonsterDropItems;  ///< By monster id, so equal monsters show the same loot.
    Ref<protocol::SceneDuelView> SoloReport;

private:
    HashMap<int, Ref<TarvexUnitDimic>> units_;
};

/// One timed fight, with the loot and the duels that the server has granted. Frame thread only.
class TimePvEStageData final : public Object {
public:
    using Loot = TimePvESceneData::Loot;

    TimePvEStageData(Ref<TimePvEStage> stage, Loot items, Array<Ref<protocol::SceneDuelView>> reports,
                     const Ref<Formation>& myFormation, Ref<HeroData> soloHero, std::string movieId);

    void Load();
    /// Shares the loot out piece by piece; later scenes get what is left over.
    void allotItems();
    /// Shuffles it into `SoloItems`.
    void allotItemsSolo();
    void allotReports();
    bool IsSolo() const { return Stage->IsSolo == 1; }

    Ref<TimePvEStage> Stage;
    std::vector<Ref<TimePvESceneData>> Scenes;
    Ref<FormationDetail> MyFormation;
    Ref<HeroData> SoloHero;
    Array<Ref<protocol::SceneDuelView>> Reports;
    Loot SoloItems;  ///< In the order in which they drop.
    std::string movieId;
    Bytes validateMovie;  ///< The gzipped recording, once the battle has ended.

private:
    Loot SingleItems() const;

    Loot items_;
};

void DescribeTimedCampaign();

}  // namespace tarvex::data
