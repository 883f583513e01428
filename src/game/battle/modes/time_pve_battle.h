#pragma once

#include <optional>

#include "game/battle/modes/kiln_base_battle.h"

namespace tarvex::data {
class HeroData;
class HeroMonsterConfig;
class TimePvESceneData;
class TimePvEStageData;
}  // namespace tarvex::data

namespace tarvex::battle {

/// A stage of the timed campaign, whose result is left to the scripts. A solo stage deals its loot piece by piece as
/// enemies fall, and may send new enemies for them; to outlast the countdown then is a win.
class TimePvEBattle final : public KilnBaseBattle {
public:
    /// Only a solo stage has items: what was dealt, as "template,count;..." and as a list.
    using BattleStopHandler =
        std::function<void(int remainHeroNum, const std::string& items, const std::optional<Loot>& itemObjs,
                           const Ref<data::TimePvEStageData>& stageData)>;

    static void Describe();

    void setup(const Ref<data::TimePvEStageData>& stageData, BattleStopHandler handler);

    /// Empty outside the stage.
    Ref<data::TimePvESceneData> GetCurrScene() const;
    std::vector<Ref<data::HeroData>> GetRescueHeroList() const;
    std::optional<Loot> GetLootList() override;
    void CountDownOver() override { ShowResult(isNeverEndRescue()); }
    void OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) override;

    std::string GetStageName() const override;
    HeadLook LordLook(int force) const override;

    Cast GetOneHero() const override { return OwnHeroAtRandom(); }
    Cast GetHeroById(int templateId) const override { return OwnHeroById(templateId); }
    Cast GetOneEnemy() const override;
    Cast GetEnemyById(int templateId) const override;

private:
    void ReadConfig();
    void InitMonsterUnitDimic();
    Ref<data::HeroMonsterConfig> GetCurrEnemyLord() const;
    bool isNeverEndRescue() const { return !neverEndRescueList.empty(); }

    void InitEnemyResList(bool isAll) override { ListStageEnemyRes(isAll); }
    ResNames GetStageEnemyResName(int index, bool isOnlyModel) override;
    void OnLoadAllUnitEvent() override;
    void OnFormateReady() override;
    Ref<protocol::CopyChallengeResultView> GenerateCopyChallengeResultView() const;
    void OnIntoNext() override;

    using KilnBaseBattle::AddRescueUnit;
    void AddRescueUnit(int force) override;
    /// Of a kind that is not on the field; empty when all are.
    UnitDimic GetRandomRescue() const;

    void OnBattleGameOverEvent(bool won) override;
    void BattleStop();

    BattleStopHandler OnBattleStop;
    Ref<data::TimePvEStageData> mStageData;

    /// The numbers of deaths that may lie between two pieces of a solo stage's loot.
    std::vector<int> randomLst;
    int deathsUntilLoot_ = 1;
    Loot awardItems;

    UnitDimics neverEndRescueList;
    int maxHelpHeroNum = 0;
    int resueHeroNum = 0;
};

}  // namespace tarvex::battle
