#pragma once

#include "game/battle/modes/kiln_base_battle.h"

namespace tarvex::data {
class Formation;
class PvESceneData;
class PvEStageConfig;
class PvEStageData;
}  // namespace tarvex::data
namespace tarvex::protocol {
struct EndChallengeResultView;
}

namespace tarvex::battle {

/// A stage of the campaign. Each scene of that stage is a stage of the battle, to which our side marches on with the
/// units that it has left. At the end it asks the server for the stars, ends the challenge and shows the result.
class TroopsPVEBattle final : public KilnBaseBattle {
public:
    static void Describe();

    /// `items` is the server's reply to the challenge, with the loot that it has already granted.
    void setup(const Ref<protocol::CopyChallengeResultView>& items, const Ref<data::Formation>& army,
               const Ref<data::PvEStageData>& stageData, int buffID);

    // The steps of `setup`, which scripts may repeat.
    void SelectBgMusic();
    void InitOurUnitDimic(const data::Formation& army);
    void OnAddCopyBattleBuff();
    void PreloadStoryRes(std::function<void()> callback);

    /// Takes the time that the current scene has lasted into `minTime` and `maxTime`.
    void FreshTime();
    /// For the script that has offered a captured hero.
    void OnHeroCaptureClose() { showBattleResultUI(true); }

    std::string GetStageName() const override;
    HeadLook LordLook(int force) const override {
        return force == kOurForce ? KilnBaseBattle::LordLook(force) : enemySide.LordLook();
    }

    Cast GetOneHero() const override { return OwnHeroAtRandom(); }
    Cast GetHeroById(int templateId) const override { return OwnHeroById(templateId); }
    Cast GetOneEnemy() const override;
    Cast GetEnemyById(int templateId) const override;

    std::optional<Array<Duel>> GetPvESingleReports() const override;
    void LoadBattleSingle(const Duel& duel, bool isStory) override;
    void OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) override;

    Ref<data::Formation> formation;
    Ref<data::PvEStageData> stage;
    /// A buff of the campaign, which only the battle script understands.
    int buff = 0;
    /// The current duel belongs to the story.
    bool isStorySingle = false;

    // What the stars are given for. As the times start at 0, the shortest stays there; the server expects that.
    uint8_t maxKillNum = 0;
    float minTime = 0;
    float maxTime = 0;

    // For the result form
    bool isShowFirstTip = false;
    int levelWeal = 0;

private:
    Routine EnterWithStory();
    void AllotLoot();
    void InitEnemyFormate();
    data::PvESceneData& SceneOf(int index) const;
    /// Empty when the stage has none.
    Ref<StoryScript> Story() const;

    void InitEnemyResList(bool isAll) override { ListStageEnemyRes(isAll); }
    ResNames GetStageEnemyResName(int index, bool isOnlyModel) override;
    void OnLoadAllUnitEvent() override;
    void initBattleSingle();
    void OnFormateReady() override;
    void EnterSceneStory();
    void OnBattleStageWinEvent() override;
    void OnIntoNext() override;
    void FreshMaxKillNum();

    // troops_pve_result.cpp
    void OnBattleGameOverEvent(bool won) override;
    void showResultUI(bool won);
    void EndChallenge(bool won, int stars);
    void OnChallengeEnded(const protocol::EndChallengeResultView& view, bool won, int stars);
    void UploadRecording();
    void complteGuide() const;
    bool showHeroCaptureUI();
    void showBattleResultUI(bool won);

    Ref<protocol::CopyChallengeResultView> lootItems_;
    int stars_ = 0;
    // From before the challenge ended: a reconnection on the way may bring the win with the campaign's progress.
    int lastStars_ = 0;
    Ref<data::PvEStageConfig> currStageBefore_;
    bool isFirstOccupy_ = false;
};

}  // namespace tarvex::battle
