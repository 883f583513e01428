#pragma once

#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/story_pve_data.h"

namespace tarvex::battle {

class StoryTipUI;

/// The prologue: one scene between two line-ups of monsters, whose course is left to its story script. It has no
/// countdown, no loot and no retreat, runs at the speed of the clock, and records nothing.
class StoryPvEBattle final : public KilnBaseBattle {
public:
    using BattleStopHandler = std::function<void(const Ref<StoryPvEData>&)>;

    static void Describe();

    /// The handler is called shortly after one side has fallen, and is to end the battle.
    void setup(const Ref<StoryPvEData>& data, BattleStopHandler handler);

    // By position.
    StoryPvEData::Monster GetOurRescueMonster(int index) const { return storyData_->ourFormationHeros.Get(index); }
    StoryPvEData::Monster GetEnemyRescueMonster(int index) const { return storyData_->enemyFormationHeros.Get(index); }

    /// After the prologue. Their end leads to the city, and they end with the battle.
    void ShowClosingWords();
    void Dispose() override;

    std::string GetStageName() const override { return storyData_->sceneName; }
    HeadLook LordLook(int force) const override { return SideOf(force).LordLook(); }

    Cast GetOneHero() const override;
    Cast GetHeroById(int templateId) const override;
    Cast GetOneEnemy() const override;
    Cast GetEnemyById(int templateId) const override;

    void LoadBattleSingle(const Duel& duel, bool isStory) override;
    void OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) override;

private:
    void InitUnitDimic(uint8_t force, const StoryPvEData::LineUp& lineUp, const StoryPvEData::Monster& lord, int maxMP);

    /// Its screen does that.
    void SetPrefs() override {}
    // Both sides' resources count as the enemy's, which the next battle drops.
    void InitOurResList() override {}
    void InitEnemyResList(bool isAll) override;

    void OnLoadAllUnitEvent() override;
    void OnFormateReady() override;
    void OnBattleGameOverEvent(bool won) override;
    void LeaveScreen() override;

    Ref<StoryPvEData> storyData_;
    BattleStopHandler onBattleStop_;
    Ref<StoryTipUI> closingWords_;
};

}  // namespace tarvex::battle
