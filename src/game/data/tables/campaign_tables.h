#pragma once

#include <array>
#include <map>
#include <optional>

#include "core/reflection/array.h"
#include "game/data/constants.h"
#include "game/data/db/rows.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::data {

class DropItemInfo;
class PvESceneConfig;

/// One stage of the campaign.
class PvEStageConfig : public Object {
public:
    int ID = 0;
    std::string Name;
    int ChapterID = 0;
    int Type = 0;
    std::string NamePNG;
    std::string StagePNG;
    std::string StagePNG2;
    std::string FortPng;
    std::string Location;  ///< "x,y" on the chapter's map.
    std::string Size;      ///< "width,height"
    std::string StageID;
    std::string Monster;  ///< Ids between commas.
    int NextID = 0;       ///< Below 1 for the last stage.
    std::string Words;
    std::string Words2;
    int EXP = 0;
    int Gold = 0;
    std::string ItemShow;  ///< What it may drop, between semicolons.
    int BattleBuff = 0;
    int BattleBuffDo = 0;
    std::string BGM;

    // Not columns: `LoadChapter` works them out.
    Constants::PvEDifficultyType DiffType = Constants::PvEDifficultyType::SIMPLE;
    std::optional<ui::Point2D> LocationParsed;
    std::optional<ui::Size2D> SizeParsed;
    std::optional<Array<int>> MonsterParsed;
    std::optional<Array<std::string>> ItemShowParsed;
    // For the scripts' own use
    int SceneNum = 0;
    Rows<PvESceneConfig> Scenes;

    /// Only those earn stars.
    bool IsBigStage() const { return Type == Constants::STAGE_TYPE_BIG; }
};

class PvEChapterConfig : public Object {
public:
    int SceneID = 0;  ///< The chapter's id.
    std::string SceneName;
    int Diff = 0;
    bool IsOpen = false;
    std::string Through;  ///< The chapters to clear first, between commas.
    int KingLV = 0;       ///< The role level that it asks for.
    int AwardStarLV1 = 0;
    int AwardStarLV2 = 0;
    int AwardStar1 = 0;  ///< The stars that open the three chests.
    std::string BackPng;
    std::string BackLine;
    std::string ItemShow1, ItemShow2, ItemShow3;  ///< The chests' contents: "[id,count,id,count]".

    // Not columns: `LoadChapter` works them out.
    Rows<PvEStageConfig> Stages;
    std::optional<Array<int>> ThroughParsed;
    std::optional<Rows<DropItemInfo>> AwardItems1, AwardItems2, AwardItems3;

    static void Describe();

    // Set as the id of a story, and read back as its text.
    std::string Story() const;
    std::string Story2() const;
    void SetStory(std::string id) { storyId_ = std::move(id); }
    void SetStory2(std::string id) { story2Id_ = std::move(id); }

    Ref<PvEStageConfig> GetStage(int id) const { return FirstWhere(Stages, &PvEStageConfig::ID, id); }

private:
    std::string storyId_;
    std::string story2Id_;
};

/// A buff that a way of winning earns for the next stage.
class PvEBuffConfig : public Object {
public:
    int ID = 0;
    std::string Name;
    std::string note;
    int Buff = 0;
    int Level = 0;
    std::string ImageName;
};

/// The price of the n-th reset of a stage's challenge count.
class PvEChallengeConfig : public Object {
public:
    int time = 0;
    int Spendingot = 0;
    int Getphysical = 0;
};

class PvEStoryConfig : public Object {
public:
    int ID = 0;
    std::string Word1;
    std::string Voice1;

    static Ref<PvEStoryConfig> GetStory(const std::string& ID);
};

/// What is said in a stage, a speech to a line.
class DialogConfig : public Object {
public:
    int ID = 0;  ///< The stage's.
    std::string Dialogue1, Dialogue2, Dialogue3;
    std::string WinDialogue;
    std::string LoseDialogue1;

    // Not columns: the dialogue manager splits the texts.
    std::optional<Array<std::string>> DialogueParsed1, DialogueParsed2, DialogueParsed3, WinDialogueParsed,
        LoseDialogueParsed1;
};

/// The chapters and stages of the three difficulties. Only `LoadChapter` loads them; lookups give an empty row when
/// there is none.
class PveConfigManager : public Object {
public:
    using Difficulty = Constants::PvEDifficultyType;

    static PveConfigManager& Instance();
    /// None for an empty text. Unknown ids are logged and left out; a count that is no integer throws.
    static std::optional<Rows<DropItemInfo>> ParseDropAwards(const std::string& awardStr);

    /// Reads everything again. A failure is logged, and what was read up to there stays.
    void LoadChapter();
    void loadBuffConfigs();

    Ref<PvEBuffConfig> GetPvEBuffConfig(int id) const { return mBuffs.Get(id); }
    Ref<PvEStageConfig> GetFirstStage(Difficulty diffType) const;
    Ref<PvEStageConfig> GetCurrStage(Difficulty diffType, int currStageId) const;
    /// After an unknown stage comes the first.
    Ref<PvEStageConfig> GetNextStage(Difficulty diffType, int lastStageId) const;
    Ref<PvEStageConfig> GetStage(int stageID) const;
    Ref<PvEChapterConfig> GetFirstChapter(Difficulty diffType) const;
    Ref<PvEChapterConfig> GetPvEChapter(Difficulty diffType, int chapterID) const;
    Ref<PvEChapterConfig> GetPvEChapter(int chapterID) const;
    /// Up to and including that of the stage; none for an unknown stage.
    std::optional<Rows<PvEChapterConfig>> GetChapterConfigs(Difficulty diffType, int currStageId) const;
    /// The most that a chapter can earn.
    int GetTotalStar(Difficulty diffType, int chapterID) const;

    // These read the database each time.
    std::optional<Rows<PvEStageConfig>> GetStageByItemID(const std::string& itemID) const;
    std::optional<Rows<PvEStageConfig>> GetBigStageByItemID(const std::string& itemID) const;
    Ref<PvEChallengeConfig> GetChallengeConfig(int times) const;

    Ref<DropItemInfo> GetDropItemInfo(const std::string& id) const;

    // By difficulty, then by id.
    std::array<std::map<int, Ref<PvEChapterConfig>>, 3> mChapters;
    std::array<std::map<int, Ref<PvEStageConfig>>, 3> mStages;
    RowMap<int, PvEBuffConfig> mBuffs;

private:
    RowMap<int, PvEChapterConfig> LoadChapters();
    void LoadStages(const RowMap<int, PvEChapterConfig>& chapters);
};

void DescribeCampaignTables();

}  // namespace tarvex::data
