#pragma once

#include "game/battle/results/result_form.h"

namespace tarvex::data {
class PvEStageData;
}

namespace tarvex::game {
enum class HeroPage;
}

namespace tarvex::protocol {
struct CopyChallengeResultView;
}

namespace tarvex::battle {

/// Ends a campaign battle. After a victory its stars pop up one by one, and then the heroes' bars fill; after a defeat
/// it suggests ways to grow stronger. Both show the drops and what two of the heroes have to say.
class BattleResultUI final : public ResultForm {
public:
    /// `levelWeal` is the bonus experience of a player who lags behind.
    BattleResultUI(uint8_t state, Ref<protocol::CopyChallengeResultView> lootItems, int stars,
                   Ref<data::Formation> formation, Ref<data::PvEStageData> stage, Units ourStatisticDic,
                   Units enemyStatisticDic, bool isShowFirstTip, int levelWeal, bool isFirstOccupy);

    using Form::Show;
    void Show() override;
    void Update(float deltaTime) override;

    /// To the chapter's map.
    void jiesuan() override;
    /// To the stage's own screen.
    void doBackFunc();
    /// Fights the stage again, with that army.
    void ReqStartChallenge(const Ref<data::Formation>& f) const;
    /// Takes away the offer to buy a defeat's drops back.
    void buyDropItemInvisible() const;

private:
    void OnInit() override;
    void DrawSpeakers();
    void ShowDialogue() const;
    void ShowChapterBuff() const;

    // See battle_result_victory.cpp.
    void InitVictory();
    void ShowStars(int starNum, int currStar);
    void OnStarsShown();
    void StepExperience();
    bool IsStage(const char* guideKey) const;
    bool IsEndGuided() const;
    void GuideToEnd();
    void EndAsGuided();

    // See battle_result_defeat.cpp.
    void InitDefeat();
    void ShowHintPictures() const;
    void OpenHeroDetail(game::HeroPage page);
    void ShowDefeatGuide() const;

    bool isVictory_;
    Ref<protocol::CopyChallengeResultView> lootItems_;
    int stars_;
    Ref<data::PvEStageData> stage_;
    bool isShowFirstTip_;
    int levelWeal_;
    bool isFirstOccupy_;
    /// The two who speak. The advice is about the first.
    Ref<data::HeroData> firstHero_, secondHero_;

    HeroRows heroInfoContents_;
    /// What each row has still to show.
    std::vector<int> toAddExp_;
    /// The row that is filling.
    size_t startIndex_ = 0;
    bool starEffectFinish_ = false;
    /// The bars move in every second frame.
    bool isStepFrame_ = false;
};

}  // namespace tarvex::battle
