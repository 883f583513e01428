#pragma once

#include <set>

#include "game/features/campaign/map/chapters.h"

namespace tarvex::game {

class VxUIPvEChapterCompleteAwards;
class VxUIPvEChapterPanel;
class VxUIPvEPageIndexes;

/// The campaign's map. It has two layers, of which one shows: the choice of a difficulty, and the chapters of that
/// difficulty, a page each. Whenever a page comes to rest, the map runs the tutorial and the story, and claims the
/// chests that are due.
class PvEUI final : public ui::Form {
public:
    using Difficulty = campaign::Difficulty;

    static void Describe();

    /// With a `showDifficulty` below 0 it opens on the choice of difficulty.
    PvEUI(bool isFirstOccupy, int showDifficulty);

    using Form::Show;
    void Show() override;

    /// Turns to where the player last was.
    void ShowTab();
    /// Turns to a chapter, or for 0 to the last open one. For a difficulty that is closed the map stays where it is.
    void ShowTab(Difficulty diffType, int chapterID);
    void ResetPageIndexes();
    /// Empty when the difficulty has none.
    campaign::Chapter ShownChapter() const;

    /// Shows the state of the chapter's chests, and claims the highest that is due.
    void UpdateClearState(const Ref<protocol::ChapterRewardView>& data);

    // For the scripts, which claim chests and sweep chapters.
    void OnAwardSuc();
    void OnSweepSuccess();
    void ReqBuyChapterChallengeTimes(int type);
    /// Asks how many challenges are left in the chapter's big stages.
    void GetTotalValidClearTimes(std::function<void(int)> callback);
    /// Takes the map off the stage without disposing it.
    void OnExit() { RemoveFromParent(false); }

private:
    void OnInit() override;
    void OnClose() override;
    bool OnKey(Key key) override;
    void OnEscape() override;

    // The two layers and the keys: pve_ui.cpp
    bool IsChoosingDifficulty() const { return IsShown("cav_select"); }
    void ShowSelectionLayer(bool shown);
    void MarkDifficultyButton(int difficulty);
    /// Shows or hides the card that says how far the player is in a difficulty.
    void updateDifficultyUI(int difficulty, bool shown);
    /// In place of the one that shows.
    void ShowCardOf(int difficulty);
    void ChooseDifficulty(Difficulty difficulty);
    void StepDifficulty(int by);
    void StepStage(int by);
    void GoBack();
    void RememberPlace() const;

    // The pages: pve_ui_pages.cpp
    void InitPane();
    void InitChapters(Difficulty difficulty, int chapterID);
    int IndexOfChapter(int chapterID) const;
    int LastOpenIndex() const;
    Ref<VxUIPvEChapterPanel> ShownPanel() const;
    Ref<VxUIPvEChapterPanel> MakePage(int index);
    void OnPageStop();
    void TurnPage(int by);
    void JumpToPage(int index);
    /// Presses or releases the stage at a position among those that can be entered.
    void updatePanelItemUI(int position, bool selected);
    void UpdateTargetFlag(const campaign::Stage& stage);

    // The chests: pve_ui_chests.cpp
    void ReqRewardInfo();
    /// And the chapter's stars. An empty view hides the chests. Says whether there is one to remind of.
    bool ShowChests(const Ref<protocol::ChapterRewardView>& view);
    void ClaimHighestChest(const Ref<protocol::ChapterRewardView>& view);
    Ref<VxUIPvEChapterCompleteAwards> OpenAwards(const campaign::Chapter& chapter);

    // The tutorial and the stories: pve_ui_guide.cpp
    campaign::Stage CurrentStage() const { return data::CurrentCampaign().GetCurrStage(difficulty_); }
    void CompleteOpeningStep() const;
    static void CompleteDifficultyStep(Difficulty difficulty);
    /// Rings the stage that another screen has sent the player to. Says whether it does.
    bool CheckShowGuild();
    void initGuide();
    /// Whether `PlayStory` will tell one.
    bool IsStoryPending() const;
    void AfterStory(Action action);
    void PointAtStage(const campaign::Stage& stage);
    void drawPveGuide(const campaign::Stage& stage, bool isFree);
    /// Shows the tutorial's step for a difficulty that has newly opened. Says whether it does.
    bool drawDifficultyOpen(Difficulty difficulty);
    void PlayStory();
    /// The next win that is untold, or else the current stage's beginning.
    void GoOnTelling();
    /// Until the player has been told, on this map or the next.
    static bool& IsOccupationNew();
    /// The announcement would cover what the player is reading.
    Routine AnnounceOccupationAfterStory();
    void ShowChapterOver(const data::PvEData::Win& win);
    void NextStageStory();

    Ref<ui::UIScrollPan> pane_;
    Ref<VxUIPvEPageIndexes> pageIndexes_;
    /// The marker of the current stage, the one of its buff, and the ring.
    Ref<ui::UICompment> markers_;

    Difficulty difficulty_ = Difficulty::SIMPLE;
    data::Rows<data::PvEChapterConfig> chapters_;
    int chapterIndex_ = 0;
    bool makesPages_ = true;
    /// What the keys have chosen: a difficulty, and a position among the page's open stages.
    int currentType_;
    int currentSelect_ = 0;

    /// The chest that the scripts are claiming; a level of 0 for none.
    campaign::Chapter claimChapter_;
    int claimLevel_ = 0;
    /// (chapter, level) of each chest that has been asked for, so that none is asked for twice.
    std::set<std::pair<int, int>> askedChests_;
    ui::ChildWindow awardsForm_;

    /// The ring shows.
    bool isNowGuild_ = false;
    /// The tutorial has turned to the choice of difficulty.
    bool guideFlag_ = false;
};

}  // namespace tarvex::game
