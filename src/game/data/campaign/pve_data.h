#pragma once

#include <optional>
#include <vector>

#include "core/util/hash_map.h"
#include "game/data/constants.h"
#include "game/protocol/campaign_records.h"

namespace tarvex::data {

class PvEChapterConfig;
class PvEStageConfig;
class PvEStageData;

/// How far the player is in the campaign, and what they looked at last. A stage counts as won once it has an entry in
/// `stars`, even one of 0. What the tables lack gives false, 0 or nothing. Frame thread only.
class PvEData final : public Object {
public:
    using Difficulty = Constants::PvEDifficultyType;
    using Stage = Ref<PvEStageConfig>;
    using Chapter = Ref<PvEChapterConfig>;

    static void Describe();

    /// Loads the campaign's tables, and takes the progress from `chapterInfo`.
    void LoadConfig();
    /// For trying screens out: one star on stage 1010.
    void GenerateTestData();
    void Dispose();

    // ---- Progress. The current stage of a difficulty is the furthest one reached.

    /// The first stage along the chain that has not been won, or else its end.
    Stage ParseCurrStage(Difficulty diffType) const;
    Stage GetCurrStage(Difficulty diffType) const { return currStages.Get(diffType); }
    bool IsCurrStage(const Stage& stage) const;
    /// Records a win. Stars never go down.
    void UpdateStar(const Ref<protocol::CopyDetail>& copy, const Stage& stage, int starNum);
    int GetStar(Difficulty diffType, int stageID) const;
    // Only big stages count.
    int GetTotalStar() const;
    int GetTotalStar(Difficulty diffType, int chapterID) const;
    Ref<protocol::CopyDetail> GetStageView(Difficulty diffType, int stageID) const;
    bool IsStageOpen(Difficulty diffType, int stageID) const;
    bool IsChapterLevelMatch(const Chapter& chapter) const;
    /// The chapters that come before it are complete.
    bool IsChapterThroughMatch(const Chapter& chapter) const;
    bool IsChapterComplete(Difficulty diffType, const Chapter& chapter) const;
    /// The hardest whose first chapter is open.
    Difficulty GetMaxDiffType() const;
    /// The latest big stage with all stars and a challenge left, the hardest first.
    Stage GetLastFullStarStage() const;
    Stage GetLastFullStarStage(Difficulty diff) const;
    /// The stages on which this player was the first with all stars.
    int GetMyFirstStarCount() const;
    /// The first stage has been won, and the second, if it is another, not yet.
    bool isForceGuide(int passedId, int curId) const;

    // ---- Challenges of a chapter's big stages

    /// How many are left.
    int GetClearStageNum(Difficulty diff, const Chapter& chapter) const;
    // Of the stages that may still be reset: their number, the challenges that this brings, and its price.
    int GetResetStageNum(Difficulty diff, const Chapter& chapter) const;
    int GetResetMedNum(Difficulty diff, const Chapter& chapter) const;
    int GetResetRmbyNum(Difficulty diff, const Chapter& chapter) const;
    /// After a bought reset. `data` has the number of resets by stage.
    void UpdateChapterResetTimes(Difficulty diff, const HashMap<int, int>& data);
    /// What was used up and bought on the day before counts no more.
    void BeginDay();
    /// After a sweep. It covers the small stages too.
    void ClearChpaterChallengeTimes(const Chapter& chapter);

    // ---- What the player looked at last

    /// Points the map at a stage. If that is closed, it gives false and tries the difficulty's current one.
    bool GoToStage(int stageID);
    /// Unless one has been set, the current stage of `LastDiffType`.
    Ref<PvEStageData> LastStage();
    void SetLastStage(Ref<PvEStageData> stage) { lastStageData_ = std::move(stage); }
    int LastDiffTypeInt() const { return static_cast<int>(LastDiffType); }
    void SetLastDiffTypeInt(int diff) { LastDiffType = static_cast<Difficulty>(diff); }
    /// The last win has opened it.
    bool IsBeginCurrStage(const Stage& stage) const;
    /// `LastStage` has just been won for the first time.
    bool IsOverCurrStage();

    // ---- Stories. The device remembers, for each role, which have been shown.

    /// Step 1 is the stage's opening, and 2 and up are its scenes.
    bool IsShowStageStory(const Stage& stage, int step) const;
    bool IsShowStageBeginStory(int stageID) const;
    bool IsShowStageSceneStory(const Stage& stage, int sceneIndex) const;
    bool IsShowStageOverStory(const Stage& /*stage*/, int /*sceneIndex*/) { return IsOverCurrStage(); }
    void SetStageStoryPref(int stageID, int step);
    bool IsChapterFirstOpen(const Chapter& chapter) const;
    bool IsChapterOver(const Chapter& chapter) const;
    void SetChapterFirstOpenFlag(int chapterID);
    void SetChapterFirstOverFlag(int chapterID);

    struct Win {
        int stageID;
        int finishedChapter;    ///< Its closing words follow; 0 for none.
        bool hasBegun = false;  ///< Its story, which is told only once, even if it never reports its end.
    };
    /// The earliest, once `IsStageOver`, or else null. Each is remembered until the map has told what follows it.
    Win* UntoldWin();
    /// False if it had been told already.
    bool SetWinTold(const Win& win);

    Ref<protocol::BigCopyView> chapterInfo;
    HashMap<Difficulty, HashMap<int, int>> stars;  ///< By stage, in the order in which they were won.
    HashMap<Difficulty, Stage> currStages;

    Difficulty LastDiffType = Difficulty::SIMPLE;
    int LastChapterID = 0;
    int LastStageID = 0;
    int LastCurrStageID = 0;   ///< The current stage before the last win.
    bool IsShowLast = true;    ///< The map opens at `LastChapterID`.
    bool IsShowGuild = false;  ///< It points at `LastStageID`, once.
    bool IsStageOver = false;  ///< A battle was won, and the map may tell what follows.
    // What scripts and screens leave for each other.
    bool IsGotoFullStar = false;
    bool IsShowWarmupWin = false;
    bool resetable = false;
    Ref<protocol::WarmupView> lastWarmupData;

private:
    using Details = std::vector<Ref<protocol::CopyDetail>>;

    void TakeDetails(Difficulty diff, const Details& details);
    void FindCurrStages();
    bool IsWon(Difficulty diff, int stageID) const;
    bool IsCurrStageID(Difficulty diff, int stageID) const;
    bool IsChapterOpen(const Chapter& chapter) const;
    int CountStars(Difficulty diff, std::optional<int> chapterID) const;
    bool IsEndUntold(const PvEChapterConfig& chapter) const;
    void RememberWin(const PvEStageConfig& stage, bool movesOn);
    void PointAt(const PvEStageConfig& stage, bool showPointer);
    Details BigStagesOf(Difficulty diff, const Chapter& chapter) const;
    Details ResettableStagesOf(Difficulty diff, const Chapter& chapter) const;

    HashMap<Difficulty, HashMap<int, Ref<protocol::CopyDetail>>> details_;
    Ref<PvEStageData> lastStageData_;
    std::vector<Win> untoldWins_;
};

}  // namespace tarvex::data
