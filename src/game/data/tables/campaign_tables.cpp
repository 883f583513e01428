#include "game/data/tables/campaign_tables.h"

#include "app/util/string_utils.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/campaign/pve_scene_config.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"

namespace tarvex::data {

namespace {

using app::StringUtils;
using Difficulty = Constants::PvEDifficultyType;
using Stages = Rows<PvEStageConfig>;

template <class T>
using ById = std::map<int, Ref<T>>;
template <class T>
using ByDifficulty = std::array<ById<T>, 3>;

/// Empty for an unknown difficulty.
template <class T>
const ById<T>& Of(const ByDifficulty<T>& tables, Difficulty difficulty) {
    static const ById<T> kNone;
    const auto index = static_cast<size_t>(difficulty);
    return index < tables.size() ? tables[index] : kNone;
}

template <class T>
Ref<T> Find(const ById<T>& rows, int id) {
    const auto found = rows.find(id);
    return found == rows.end() ? nullptr : found->second;
}

template <class T>
Ref<T> Find(const ByDifficulty<T>& tables, int id) {
    for (const ById<T>& rows : tables) {
        if (Ref<T> row = Find(rows, id)) return row;
    }
    return {};
}

template <class T>
Ref<T> First(const ById<T>& rows) {
    return rows.empty() ? nullptr : rows.begin()->second;
}

template <class Pair>
std::optional<Pair> ParsePair(const std::string& text) {
    const std::vector<std::string> parts = Split(text, ',');
    if (parts.size() != 2) return std::nullopt;
    return Pair{Parse<float>(parts[0]), Parse<float>(parts[1])};
}

std::string StoryText(const std::string& id) {
    const Ref<PvEStoryConfig> story = PvEStoryConfig::GetStory(id);
    return story ? story->Word1 : "";
}

/// Not LIKE: an id may hold "_", and its letter case counts.
Stages StagesDropping(const std::string& itemID) {
    return QueryRows<PvEStageConfig>("select * from Stage where instr(';' || ItemShow || ';', ';' || ? || ';')",
                                     {itemID});
}

}  // namespace

std::string PvEChapterConfig::Story() const {
    return StoryText(storyId_);
}

std::string PvEChapterConfig::Story2() const {
    return StoryText(story2Id_);
}

Ref<PvEStoryConfig> PvEStoryConfig::GetStory(const std::string& ID) {
    return ID.empty() ? nullptr : QueryFirst<PvEStoryConfig>("select * from StageStory where ID = ?", {ID});
}

PveConfigManager& PveConfigManager::Instance() {
    return *GameConfigManager::Instance().pveConfig;
}

std::optional<Rows<DropItemInfo>> PveConfigManager::ParseDropAwards(const std::string& awardStr) {
    if (awardStr.empty()) return std::nullopt;
    const std::vector<std::string> parts = Split(WithoutBrackets(awardStr), ',');
    Rows<DropItemInfo> awards;
    for (size_t i = 0; i + 1 < parts.size(); i += 2) {
        if (const Ref<DropItemInfo> award = DropItemInfo::Find(parts[i])) {
            award->num = Parse<int>(parts[i + 1]);
            awards.push_back(award);
        } else {
            EngineLog::Warning("Chpater Award Item " + parts[i] + " is Not Exists.");
        }
    }
    return awards;
}

void PveConfigManager::LoadChapter() {
    try {
        loadBuffConfigs();
        mStages = {};
        mChapters = {};
        LoadStages(LoadChapters());
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

void PveConfigManager::loadBuffConfigs() {
    mBuffs = IndexBy(QueryRows<PvEBuffConfig>("select * from PvEBuffConfig"), &PvEBuffConfig::ID);
}

RowMap<int, PvEChapterConfig> PveConfigManager::LoadChapters() {
    const auto chapters = QueryRows<PvEChapterConfig>("select * from Chapter where IsOpen > 0 order by SceneID");
    if (chapters.empty()) Debuger::Log("There is no chapter data in db.or db is not ready");
    for (const auto& chapter : chapters) {
        chapter->AwardItems1 = ParseDropAwards(chapter->ItemShow1);
        chapter->AwardItems2 = ParseDropAwards(chapter->ItemShow2);
        chapter->AwardItems3 = ParseDropAwards(chapter->ItemShow3);
        chapter->ThroughParsed = StringUtils::ParseIntArray(chapter->Through);
        At(mChapters, chapter->Diff)[chapter->SceneID] = chapter;
    }
    return IndexBy(chapters, &PvEChapterConfig::SceneID);
}

void PveConfigManager::LoadStages(const RowMap<int, PvEChapterConfig>& chapters) {
    for (const auto& stage : StaticDatabase::Instance().queryTable<PvEStageConfig>("Stage", {"DiffType"}, "ID")) {
        stage->LocationParsed = ParsePair<ui::Point2D>(stage->Location);
        stage->SizeParsed = ParsePair<ui::Size2D>(stage->Size);
        stage->MonsterParsed = StringUtils::ParseIntArray(stage->Monster);
        if (!stage->ItemShow.empty()) stage->ItemShowParsed = Split(stage->ItemShow, ';');

        const Ref<PvEChapterConfig> chapter = chapters.Get(stage->ChapterID);
        if (!chapter) {
            EngineLog::Warning(FormatText("The Chapter {0} of stage {1} is not exists", stage->ChapterID, stage->ID));
            continue;
        }
        stage->DiffType = static_cast<Difficulty>(chapter->Diff);
        At(mStages, chapter->Diff)[stage->ID] = stage;
        chapter->Stages.push_back(stage);
    }
}

Ref<PvEStageConfig> PveConfigManager::GetFirstStage(Difficulty diffType) const {
    return First(Of(mStages, diffType));
}

Ref<PvEStageConfig> PveConfigManager::GetCurrStage(Difficulty diffType, int currStageId) const {
    return Find(Of(mStages, diffType), currStageId);
}

Ref<PvEStageConfig> PveConfigManager::GetNextStage(Difficulty diffType, int lastStageId) const {
    const Ref<PvEStageConfig> last = GetCurrStage(diffType, lastStageId);
    if (!last) return GetFirstStage(diffType);
    if (last->NextID < 1) return {};
    const Ref<PvEStageConfig> next = GetCurrStage(diffType, last->NextID);
    if (!next) EngineLog::Error(FormatText("The stage of id {0} is not exists.", last->NextID));
    return next;
}

Ref<PvEStageConfig> PveConfigManager::GetStage(int stageID) const {
    return Find(mStages, stageID);
}

Ref<PvEChapterConfig> PveConfigManager::GetFirstChapter(Difficulty diffType) const {
    return First(Of(mChapters, diffType));
}

Ref<PvEChapterConfig> PveConfigManager::GetPvEChapter(Difficulty diffType, int chapterID) const {
    return Find(Of(mChapters, diffType), chapterID);
}

Ref<PvEChapterConfig> PveConfigManager::GetPvEChapter(int chapterID) const {
    return Find(mChapters, chapterID);
}

std::optional<Rows<PvEChapterConfig>> PveConfigManager::GetChapterConfigs(Difficulty diffType, int currStageId) const {
    const Ref<PvEStageConfig> stage = GetCurrStage(diffType, currStageId);
    if (!stage) {
        Debuger::Log("The pve config is not exists : " + NumberText(currStageId));
        return std::nullopt;
    }
    Rows<PvEChapterConfig> opened;
    for (const auto& [id, chapter] : Of(mChapters, diffType)) {
        if (id <= stage->ChapterID) opened.push_back(chapter);
    }
    return opened;
}

int PveConfigManager::GetTotalStar(Difficulty diffType, int chapterID) const {
    const Ref<PvEChapterConfig> chapter = GetPvEChapter(diffType, chapterID);
    if (!chapter) {
        Debuger::Log("The chapterID is not exists. " + NumberText(chapterID));
        return 0;
    }
    return Constants::PVE_MAX_STAR *
           static_cast<int>(std::ranges::count_if(chapter->Stages, &PvEStageConfig::IsBigStage));
}

std::optional<Stages> PveConfigManager::GetStageByItemID(const std::string& itemID) const {
    return NoneIfEmpty(StagesDropping(itemID));
}

std::optional<Stages> PveConfigManager::GetBigStageByItemID(const std::string& itemID) const {
    const Stages stages = Where(StagesDropping(itemID), &PvEStageConfig::Type, Constants::STAGE_TYPE_BIG);
    for (const auto& stage : stages) {
        if (const auto chapter = GetPvEChapter(stage->ChapterID))
            stage->DiffType = static_cast<Difficulty>(chapter->Diff);
    }
    return NoneIfEmpty(stages);
}

Ref<PvEChallengeConfig> PveConfigManager::GetChallengeConfig(int times) const {
    return QueryFirst<PvEChallengeConfig>("select * from PvEChallengeConfig where time = ?", {times});
}

Ref<DropItemInfo> PveConfigManager::GetDropItemInfo(const std::string& id) const {
    return DropItemInfo::Find(id);
}

void PvEChapterConfig::Describe() {
    using T = PvEChapterConfig;
    TARVEX_ROW(PvEChapterConfig, SceneID, SceneName, Diff, IsOpen, Through, KingLV, AwardStarLV1, AwardStarLV2,
               AwardStar1, BackPng, BackLine, ItemShow1, ItemShow2, ItemShow3)
        .Others()
        .Property("Story", &T::Story, &T::SetStory)
        .Mark(Column(&T::storyId_))
        .Property("Story2", &T::Story2, &T::SetStory2)
        .Mark(Column(&T::story2Id_))
        .Field("Stages", &T::Stages)
        .Field("ThroughParsed", &T::ThroughParsed)
        .Field("AwardItems1", &T::AwardItems1)
        .Field("AwardItems2", &T::AwardItems2)
        .Field("AwardItems3", &T::AwardItems3)
        .Method("GetStage", &T::GetStage);
}

void DescribeCampaignTables() {
    PvEChapterConfig::Describe();
    TARVEX_ROW(PvEBuffConfig, ID, Name, note, Buff, Level, ImageName);
    TARVEX_ROW(PvEChallengeConfig, time, Spendingot, Getphysical);
    TARVEX_ROW(PvEStoryConfig, ID, Word1, Voice1);
    {
        using T = DialogConfig;
        TARVEX_ROW(DialogConfig, ID, Dialogue1, Dialogue2, Dialogue3, WinDialogue, LoseDialogue1)
            .Others()
            .Field("DialogueParsed1", &T::DialogueParsed1)
            .Field("DialogueParsed2", &T::DialogueParsed2)
            .Field("DialogueParsed3", &T::DialogueParsed3)
            .Field("WinDialogueParsed", &T::WinDialogueParsed)
            .Field("LoseDialogueParsed1", &T::LoseDialogueParsed1);
    }
    {
        using T = PvEStageConfig;
        TARVEX_ROW(PvEStageConfig, ID, Name, ChapterID, Type, NamePNG, StagePNG, StagePNG2, FortPng, Location, Size,
                   StageID, Monster, NextID, Words, Words2, EXP, Gold, ItemShow, BattleBuff, BattleBuffDo, BGM)
            .Field("DiffType", &T::DiffType)
            .Others()
            .Field("LocationParsed", &T::LocationParsed)
            .Field("SizeParsed", &T::SizeParsed)
            .Field("MonsterParsed", &T::MonsterParsed)
            .Field("ItemShowParsed", &T::ItemShowParsed)
            .Field("SceneNum", &T::SceneNum)
            .Field("Scenes", &T::Scenes)
            .Property("IsBigStage", &T::IsBigStage);
    }
    using T = PveConfigManager;
    Class<T>("PveConfigManager")
        .StaticProperty("Instance", &T::Instance)
        .Method("LoadChapter", &T::LoadChapter)
        .Method("loadBuffConfigs", &T::loadBuffConfigs)
        .Method("GetPvEBuffConfig", &T::GetPvEBuffConfig)
        .Method("GetFirstStage", &T::GetFirstStage)
        .Method("GetCurrStage", &T::GetCurrStage)
        .Method("GetNextStage", &T::GetNextStage)
        .Method("GetStage", &T::GetStage)
        .Method("GetFirstChapter", &T::GetFirstChapter)
        .Method("GetChapterConfigs", &T::GetChapterConfigs)
        .Method("GetTotalStar", &T::GetTotalStar)
        .Method("GetStageByItemID", &T::GetStageByItemID)
        .Method("GetBigStageByItemID", &T::GetBigStageByItemID)
        .Method("GetChallengeConfig", &T::GetChallengeConfig)
        .Method("GetDropItemInfo", &T::GetDropItemInfo)
        .Method("GetPvEChapter", Overload<Difficulty, int>(&T::GetPvEChapter))
        .Method("GetPvEChapter", Overload<int>(&T::GetPvEChapter));
}

}  // namespace tarvex::data
