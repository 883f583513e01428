#pragma once

#include <vector>

#include "core/util/hash_map.h"
#include "game/data/campaign/pve_scene_config.h"

namespace tarvex::protocol {
struct ItemView;
}

namespace tarvex::data {

class DialogConfig;
class HeroMonsterConfig;
class PvEStageConfig;
class TarvexUnitDimic;

/// One wave of a campaign stage, with its monsters and the loot that they carry.
class PvESceneData final : public Object {
public:
    using Loot = std::vector<Ref<protocol::ItemView>>;
    using Units = HashMap<int, Ref<TarvexUnitDimic>>;

    /// What a lord takes at most while there are others to carry the rest.
    static constexpr int MaxBossLootCount = 5;

    static void Describe();
    explicit PvESceneData(Ref<PvESceneConfig> row) : sceneConfig(std::move(row)) {}

    void Load() { LoadMonsters(); }
    /// Entries that are malformed or name no monster are reported and left out.
    void LoadMonsters();
    /// Spreads `lootList` over the units. What nobody can carry stays only there.
    void allotMonsterLoots();

    Units& GetBattleMonsters() { return monsterFormateDic; }
    Ref<HeroMonsterConfig> GetMonsterByID(int templateID) const;
    Ref<HeroMonsterConfig> GetMonsterByResource(int resourceID) const;
    /// The unit templates that it needs.
    std::vector<int> GetMonsterIDList() const;

    Ref<PvESceneConfig> sceneConfig;
    std::vector<Ref<HeroMonsterConfig>> monsters;
    Ref<TarvexUnitDimic> BossUnitDimic;
    Units monsterFormateDic;  ///< By position, ascending.
    Loot lootList;

private:
    Ref<TarvexUnitDimic> MakeUnit(const Ref<HeroMonsterConfig>& monster, int position);
};

/// A campaign stage, ready to be fought. Frame thread only.
class PvEStageData final : public Object {
public:
    static void Describe();
    explicit PvEStageData(Ref<PvEStageConfig> stage) : stageConfig(std::move(stage)) {}

    void Load();
    bool HasDialog(int index) const;
    Ref<HeroMonsterConfig> RandomMonster() const;
    /// By its `MTemID`.
    Ref<HeroMonsterConfig> GetMonsterById(int id) const;
    /// Hands out a fight's loot, in place of the last one's. With boss scenes, the others get at most one item each,
    /// which leaves the list.
    void allotStageLoots(PvESceneData::Loot& lootItemList);

    Ref<PvEStageConfig> stageConfig;
    std::vector<Ref<PvESceneData>> Scenes;
    Ref<DialogConfig> dialogConfig;

private:
    std::vector<Ref<HeroMonsterConfig>> AllMonsters() const;
};

/// Reads what is said in a stage.
class PvEDialogueManager {
public:
    static PvEDialogueManager& Instance();

    /// A new row, with its texts cut into lines.
    Ref<DialogConfig> GetDialogueConfig(int stageID) const;
    /// A line as it is to show. Chinese ones are written with spaces that are not to; those between other words stay.
    static std::string WithoutPadding(std::string_view line);
};

}  // namespace tarvex::data
