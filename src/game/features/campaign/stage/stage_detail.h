#pragma once

#include "game/features/campaign/common.h"

namespace tarvex::data {
class Formation;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::game {

/// A stage before it is fought: its enemies, its drops, what it costs and who occupies it. Every battle of the campaign
/// starts here.
class VxUIPvEStageDetail final : public ui::Form {
public:
    static void Describe();

    /// Of the campaign's `LastStage`.
    explicit VxUIPvEStageDetail(bool isFirstOccupy);
    VxUIPvEStageDetail(campaign::Difficulty diffType, Ref<data::PvEStageData> stage);

    /// The preference that holds the present role's last formation in the campaign.
    static std::string KEY_FORMATION();
    /// What a hero may say, as markup, before a stage on which the player has that many stars. It may be empty.
    static std::string GetPvEStageDialogue(const Ref<data::HeroData>& hero, int stageID, int starNum);

    using Form::Show;
    void Show() override;
    campaign::Stage mStageConfig() const;

    /// Fetches today's record of the stage again.
    void ReqStageInfo();
    void challege();
    void ReqStartChallenge(const Ref<data::Formation>& f);
    void BuyChallegeTimes();
    void ReqBuyVit();
    void ShowAwards();
    void HideAwards();
    void goBack();

    // For the scripts that are given the form. Each may be called after it has closed.
    void OnSweepSuccess(const Value& luaSweepUI);
    void OnWorshipSuc(int challengeCount);
    void OnStageGiveUp(int stageID);
    void OnBattlePrepareConfirm(const Ref<data::Formation>& f);

private:
    void OnInit() override;
    void OnShow() override;
    void OnClose() override;
    void OnEscape() override { goBack(); }

    // What it shows: stage_detail.cpp
    int Stars() const;
    void BindButtons();
    void ShowStage();
    void ShowName();
    void ShowBuff();
    void InitRowsAndKeys();
    void ShowTutorial();
    Routine DoPlayTips(std::vector<std::string> tipList, float duration);
    /// Shows the record.
    void UpdateUI();
    /// Shows the stamina and the sweep orders held, and the cost against them.
    void UpdateItemNum();

    // What it does: stage_detail_actions.cpp
    void LoadRecord();
    void FetchRecord(int requestFlags);
    void TakeRecord(const protocol::SmallCopyViewWithWarmup& reply);
    /// False while the record is missing. Asks for it again then, since its request may have failed.
    bool EnsureRecord();
    bool IsOccupier() const;
    /// If not, these say so or offer more.
    bool HasChallenge() const;
    bool HasStamina();
    void Sweep();
    void LevyOrChallengeOccupier();
    void SendChallenge(const Ref<data::Formation>& formation);
    void StartBattle(const Ref<protocol::CopyChallengeResultView>& reply, const Ref<data::Formation>& formation);

    Ref<data::PvEStageData> stage_;
    campaign::Difficulty difficulty_;
    bool isFirstOccupy_ = false;
    /// Today's record of the stage; empty until it is known. For a stage that has been won it is the progress's own.
    Ref<protocol::SmallCopyView> record_;
    /// The duel that the next press of the challenge button offers first.
    Ref<protocol::WarmupView> warmup_;
    bool offersWarmup_ = true;
    /// The script that fills the panel of awards, once that has been shown.
    std::optional<ui::Script> awardPanel_;
};

}  // namespace tarvex::game
