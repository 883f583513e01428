/*
 * Keeps the player's campaign progress and answers which stages and chapters are open, won or
 * worth a story. `LoadConfig` reads the tables, splits the server's records into stars and details
 * for each difficulty, and derives the current stage by walking the chain of won stages.
 * `UpdateStar` repeats that walk after a win and queues what the screens still have to tell.
 * Chapter resets and the new day change the stored details in place. Which stories were told is
 * kept in the device's preferences, separately for each role.
 */
#include "game/data/campaign/pve_data.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/role_tables.h"
#include "platform/engine/services/preferences.h"

namespace tarvex::data {
namespace {

using engine::Preferences;
using enum Constants::PvEDifficultyType;

// Finding the current stages, the total of stars and `isForceGuide` all run over this list, so a
// difficulty that is not in it has no part in them.
constexpr PvEData::Difficulty kDifficulties[] = {SIMPLE, NORMAL, DIFFICULT};

// The steps of a stage's story.
constexpr int kOpeningStep = 1;
// Scene 0 is step 2, scene 1 is step 3, and so on; the steps have to rise in the order of telling.
constexpr int kFirstSceneStep = 2;

// Players' devices hold these keys.
constexpr const char* kStageStoryKey = "pve_s_open_";
constexpr const char* kChapterOpenKey = "pve_c_open_";
constexpr const char* kChapterOverKey = "pve_c_over_";

// The role's id is part of the key, so that several roles on one device keep their own marks. Role
// "77" and stage 1010 give "pve_s_open_77-1010".
std::string StoryKey(const char* kind, int id) {
    return kind + CurrentRole().roleView->id + "-" + NumberText(id);
}

PveConfigManager& Tables() {
    return PveConfigManager::Instance();
}

PvEData::Difficulty DifficultyOf(const PvEChapterConfig& chapter) {
    return static_cast<PvEData::Difficulty>(chapter.Diff);
}

/// One difficulty's entries, of which there may be none.
template <class Entries>
const Entries& In(const HashMap<PvEData::Difficulty, Entries>& byDifficulty, PvEData::Difficulty diff) {
    // The result is a reference, so the empty answer has to outlive the call. Looking up this way
    // also adds no entry, which matters because `ParseCurrStage` takes a missing entry as not
    // loaded.
    static const Entries kNone;
    const Entries* entries = byDifficulty.Find(diff);
    return entries ? *entries : kNone;
}

}  // namespace

// `chapterInfo` has to be set before this. The tables come first and the current stages last,
// because the walk needs both the chain of stages and the stars.
void PvEData::LoadConfig() {
    Tables().LoadChapter();
    GameConfigManager::Instance().monsterConfig->LoadMonsters();
    TakeDetails(SIMPLE, chapterInfo->copyJunior);
    TakeDetails(NORMAL, chapterInfo->copySenior);
    TakeDetails(DIFFICULT, chapterInfo->copyTop);
    FindCurrStages();
}

void PvEData::TakeDetails(Difficulty diff, const Details& details) {
    // Touching the entry creates it even when there are no details. A difficulty without a win
    // thus counts as loaded, and its current stage is its first.
    stars[diff].Clear();
    details_[diff].Clear();
    for (const auto& detail : details) {
        if (!detail) continue;
        stars[diff].Put(detail->copyId, detail->star);
        details_[diff].Put(detail->copyId, detail);
    }
}

void PvEData::FindCurrStages() {
    for (const Difficulty diff : kDifficulties) currStages.Put(diff, ParseCurrStage(diff));
}

// Replaces the stars of each difficulty with a single win of one star, and works out the current
// stages from that. The details stay as they are.
void PvEData::GenerateTestData() {
    constexpr int kTestStage = 1010;
    for (const Difficulty diff : kDifficulties) stars.Put(diff, {{kTestStage, 1}});
    FindCurrStages();
}

void PvEData::Dispose() {
    stars.Clear();
    currStages.Clear();
}

// ---- Progress

bool PvEData::IsWon(Difficulty diff, int stageID) const {
    // Having an entry is what makes a stage won; the number of stars in it does not matter.
    return In(stars, diff).ContainsKey(stageID);
}

bool PvEData::IsCurrStageID(Difficulty diff, int stageID) const {
    const Stage current = GetCurrStage(diff);
    return current && current->ID == stageID;
}

bool PvEData::IsCurrStage(const Stage& stage) const {
    return stage && IsCurrStageID(stage->DiffType, stage->ID);
}

PvEData::Stage PvEData::ParseCurrStage(Difficulty diffType) const {
    // No entry means that this difficulty was never loaded, which is different from one without
    // wins.
    if (!stars.ContainsKey(diffType)) {
        Debuger::Log("The stage of diff type:" + ToValue(diffType).ToString() + " is not exists");
        return {};
    }
    Stage stage = Tables().GetFirstStage(diffType);
    std::vector<Stage> passed;
    // Follows `NextID` from the first stage to the first that is not won: with 1 and 2 won in the
    // chain 1, 2, 3 the answer is 3. When the whole chain is won the walk stops at its last stage,
    // so the current stage can be a won one. `passed` ends the walk if the table leads back to an
    // earlier stage, which would otherwise loop for ever.
    while (stage && IsWon(diffType, stage->ID)) {
        passed.push_back(stage);
        const Stage next = Tables().GetCurrStage(diffType, stage->NextID);
        if (!next || Holds(passed, next)) break;
        stage = next;
    }
    return stage;
}

void PvEData::UpdateStar(const Ref<protocol::CopyDetail>& copy, const Stage& stage, int starNum) {
    if (!stage) return;
    CatchAndLog("UpdateStar", [&] {
        const Difficulty diff = stage->DiffType;
        // Has to be noted before the stars change. Winning the current stage 3 leaves 3 here while
        // the current stage becomes 4, and that difference is what `movesOn` and
        // `IsBeginCurrStage` look for. Replaying stage 2 leaves both at 4.
        LastCurrStageID = GetCurrStage(diff)->ID;
        // Only a better result is stored: a win with 2 stars does not lower an earlier 3.
        if (GetStar(diff, stage->ID) < starNum) stars[diff].Put(stage->ID, starNum);
        currStages.Put(diff, ParseCurrStage(diff));
        // Comes after the new current stage is stored, because `IsEndUntold` judges the end of a
        // chapter by it.
        RememberWin(*stage, /*movesOn=*/!IsCurrStageID(diff, LastCurrStageID));
        details_[diff].Put(copy->copyId, copy);
    });
}

int PvEData::GetStar(Difficulty diffType, int stageID) const {
    return In(stars, diffType).Get(stageID);
}

int PvEData::CountStars(Difficulty diff, std::optional<int> chapterID) const {
    int total = 0;
    for (const auto& [stageID, count] : In(stars, diff)) {
        const Stage stage = Tables().GetCurrStage(diff, stageID);
        // Only big stages count towards the total. Without a `chapterID` every chapter of the
        // difficulty is included.
        if (stage && stage->IsBigStage() && (!chapterID || stage->ChapterID == *chapterID)) total += count;
    }
    return total;
}

int PvEData::GetTotalStar() const {
    int total = 0;
    for (const Difficulty diff : kDifficulties) total += CountStars(diff, std::nullopt);
    return total;
}

int PvEData::GetTotalStar(Difficulty diffType, int chapterID) const {
    return CountStars(diffType, chapterID);
}

Ref<protocol::CopyDetail> PvEData::GetStageView(Difficulty diffType, int stageID) const {
    return In(details_, diffType).Get(stageID);
}

bool PvEData::IsStageOpen(Difficulty diffType, int stageID) const {
    const Stage stage = Tables().GetStage(stageID);
    // An open chapter is not enough: within it only the won stages and the current one can be
    // entered. A chapter missing from the table counts as closed.
    return stage && IsChapterOpen(Tables().GetPvEChapter(diffType, stage->ChapterID)) &&
           (IsWon(diffType, stageID) || IsCurrStageID(diffType, stageID));
}

bool PvEData::IsChapterOpen(const Chapter& chapter) const {
    return IsChapterLevelMatch(chapter) && IsChapterThroughMatch(chapter);
}

bool PvEData::IsChapterLevelMatch(const Chapter& chapter) const {
    return chapter && CurrentRole().roleView->level >= chapter->KingLV;
}

bool PvEData::IsChapterThroughMatch(const Chapter& chapter) const {
    // Without required chapters this holds at once. A required chapter that is not in the table,
    // or has no stages, does not block; otherwise its last stage must be won.
    return chapter && std::ranges::all_of(chapter->ThroughParsed.value_or(Array<int>()), [&](int id) {
               const Chapter before = Tables().GetPvEChapter(id);
               return !before || before->Stages.empty() || IsChapterComplete(DifficultyOf(*before), before);
           });
}

bool PvEData::IsChapterComplete(Difficulty diffType, const Chapter& chapter) const {
    // Only the chapter's last stage is looked at, not those before it.
    return chapter && !chapter->Stages.empty() && IsWon(diffType, chapter->Stages.back()->ID);
}

PvEData::Difficulty PvEData::GetMaxDiffType() const {
    // Tries the hardest first. `SIMPLE` is the answer when neither of the others is open, and its
    // own conditions are not checked.
    for (const Difficulty diff : {DIFFICULT, NORMAL}) {
        if (currStages.ContainsKey(diff) && IsChapterOpen(Tables().GetFirstChapter(diff))) return diff;
    }
    return SIMPLE;
}

PvEData::Stage PvEData::GetLastFullStarStage() const {
    for (const Difficulty diff : {DIFFICULT, NORMAL, SIMPLE}) {
        if (Stage stage = GetLastFullStarStage(diff)) return stage;
    }
    return {};
}

PvEData::Stage PvEData::GetLastFullStarStage(Difficulty diff) const {
    Stage latest;
    for (const auto& [stageID, count] : In(stars, diff)) {
        const Stage stage = Tables().GetStage(stageID);
        const auto detail = GetStageView(diff, stageID);
        // `challengeTime` is what is left for the day, so a stage with all its stars but no
        // challenge left is passed over.
        const bool hasChallenge = detail && detail->smallView && detail->smallView->challengeTime >= 1;
        if (stage && stage->IsBigStage() && count == Constants::PVE_MAX_STAR && hasChallenge) latest = stage;
    }
    return latest;
}

int PvEData::GetMyFirstStarCount() const {
    const std::string& name = CurrentRole().roleView->name;
    int count = 0;
    for (const auto& [diff, details] : details_) {
        // Each comparison adds 1 or 0. The holder is matched by the role's name, not by its id.
        for (const auto& [stageID, detail] : details) count += detail->smallView->firstAllStar == name;
    }
    return count;
}

bool PvEData::isForceGuide(int passedId, int curId) const {
    const auto isWon = [&](int stageID) {
        return std::ranges::any_of(kDifficulties, [&](Difficulty diff) { return IsWon(diff, stageID); });
    };
    // True when `passedId` is won on some difficulty and `curId` is not won on any. Giving the
    // same id twice asks only whether that stage is won.
    return isWon(passedId) && (passedId == curId || !isWon(curId));
}

// ---- Challenges

PvEData::Details PvEData::BigStagesOf(Difficulty diff, const Chapter& chapter) const {
    return AllThat(In(details_, diff).Values(), [&](const auto& detail) {
        const Stage stage = Tables().GetStage(detail->copyId);
        // A chapter's `SceneID` is the number that its stages carry as `ChapterID`.
        return stage && stage->IsBigStage() && stage->ChapterID == chapter->SceneID;
    });
}

PvEData::Details PvEData::ResettableStagesOf(Difficulty diff, const Chapter& chapter) const {
    const auto vip = VipConfig::GetVipConfig(CurrentRole().roleView->vip);
    // With a `StageNum` of 2, a stage that was reset once is kept and one that was reset twice is
    // dropped. If the VIP level has no row, nothing can be reset.
    return AllThat(BigStagesOf(diff, chapter),
                   [&](const auto& detail) { return vip && detail->smallView->resetCount < vip->StageNum; });
}

// Adds up the challenges left in the chapter's big stages; it is not a number of stages.
int PvEData::GetClearStageNum(Difficulty diff, const Chapter& chapter) const {
    int challenges = 0;
    for (const auto& detail : BigStagesOf(diff, chapter)) challenges += detail->smallView->challengeTime;
    return challenges;
}

int PvEData::GetResetStageNum(Difficulty diff, const Chapter& chapter) const {
    return Count(ResettableStagesOf(diff, chapter));
}

int PvEData::GetResetMedNum(Difficulty diff, const Chapter& chapter) const {
    int challenges = 0;
    // Counts the full allowance of each stage, since a reset fills it up whatever is left.
    for (const auto& detail : ResettableStagesOf(diff, chapter)) challenges += detail->smallView->maxTime;
    return challenges;
}

int PvEData::GetResetRmbyNum(Difficulty diff, const Chapter& chapter) const {
    int price = 0;
    for (const auto& detail : ResettableStagesOf(diff, chapter)) {
        // The price depends on which reset it would be: a stage that was reset once pays the price
        // of row 2. A missing row adds nothing.
        if (const auto reset = Tables().GetChallengeConfig(detail->smallView->resetCount + 1))
            price += reset->Spendingot;
    }
    return price;
}

// `data` maps stages to their new reset counts, which are taken as they come and not added up.
// Stages without details are skipped.
void PvEData::UpdateChapterResetTimes(Difficulty diff, const HashMap<int, int>& data) {
    for (const auto& [stageID, resetCount] : data) {
        if (const auto detail = GetStageView(diff, stageID)) {
            detail->smallView->challengeTime = detail->smallView->maxTime;
            detail->smallView->resetCount = resetCount;
        }
    }
}

// Gives each known stage its full challenges and takes back its resets, in all difficulties.
void PvEData::BeginDay() {
    for (const auto& [diff, details] : details_) {
        for (const auto& [stageID, detail] : details) {
            detail->smallView->challengeTime = detail->smallView->maxTime;
            detail->smallView->resetCount = 0;
        }
    }
}

void PvEData::ClearChpaterChallengeTimes(const Chapter& chapter) {
    if (!chapter) return;
    const Difficulty diff = DifficultyOf(*chapter);
    for (const auto& [stageID, detail] : In(details_, diff)) {
        const Stage stage = Tables().GetCurrStage(diff, stageID);
        // Uses up what is left in the chapter's stages, small ones included; `BeginDay` or a reset
        // fills them again.
        if (stage && stage->ChapterID == chapter->SceneID) detail->smallView->challengeTime = 0;
    }
}

// ---- What the player looked at last

bool PvEData::GoToStage(int stageID) {
    const Stage stage = Tables().GetStage(stageID);
    if (!stage) return false;
    const Difficulty diff = stage->DiffType;
    if (IsStageOpen(diff, stageID)) {
        PointAt(*stage, /*showPointer=*/true);
        return true;
    }
    const Stage current = GetCurrStage(diff);
    // A closed stage leads to the current stage of the same difficulty, without the pointer, and
    // the answer is still false. If the difficulty's first chapter still waits for others, the
    // last place stays untouched.
    if (current && IsChapterThroughMatch(Tables().GetFirstChapter(diff))) PointAt(*current, /*showPointer=*/false);
    return false;
}

void PvEData::PointAt(const PvEStageConfig& stage, bool showPointer) {
    LastDiffType = stage.DiffType;
    LastChapterID = stage.ChapterID;
    LastStageID = stage.ID;
    IsShowLast = true;
    IsShowGuild = showPointer;
}

Ref<PvEStageData> PvEData::LastStage() {
    // Built on first use from the current stage and then kept, even when a win moves the current
    // stage on. `IsOverCurrStage` relies on that lag.
    if (const Stage current = GetCurrStage(LastDiffType); current && !lastStageData_) {
        auto stage = MakeRef<PvEStageData>(current);
        stage->Load();
        lastStageData_ = stage;
    }
    return lastStageData_;
}

bool PvEData::IsBeginCurrStage(const Stage& stage) const {
    // True for a stage that the latest win has just opened: after winning 3, stage 4 is current,
    // not won, and differs from the noted 3. Once a stage is replayed, 4 is noted and this turns
    // false.
    return IsCurrStage(stage) && !IsWon(stage->DiffType, stage->ID) && LastCurrStageID != stage->ID;
}

bool PvEData::IsOverCurrStage() {
    const auto last = LastStage();
    if (!last) return false;
    const Stage current = GetCurrStage(last->stageConfig->DiffType);
    // The kept stage is the one before the win, so its `NextID` has to be the stage that has just
    // begun.
    return IsBeginCurrStage(current) && current->ID == last->stageConfig->NextID;
}

// ---- Stories

bool PvEData::IsShowStageStory(const Stage& stage, int step) const {
    // The preference holds the latest step told, so marking one step covers those before it. With
    // 2 stored, step 2 is not shown again and step 3 still is.
    return IsCurrStage(stage) && Preferences::GetInt(StoryKey(kStageStoryKey, stage->ID)) < step;
}

bool PvEData::IsShowStageBeginStory(int stageID) const {
    // The id may be the current stage of any difficulty. If it is none of them the stage is empty,
    // and there is no story.
    const Stage stage = FirstThat(currStages.Values(), [&](const Stage& each) { return each && each->ID == stageID; });
    return IsShowStageStory(stage, kOpeningStep);
}

bool PvEData::IsShowStageSceneStory(const Stage& stage, int sceneIndex) const {
    return IsShowStageStory(stage, kFirstSceneStep + sceneIndex);
}

void PvEData::SetStageStoryPref(int stageID, int step) {
    Preferences::SetInt(StoryKey(kStageStoryKey, stageID), step);
}

bool PvEData::IsChapterFirstOpen(const Chapter& chapter) const {
    // Only while the chapter's first stage is the current one; after it is won and the player
    // moves on, the opening is no longer offered, even if it was never marked.
    return chapter && !chapter->Stages.empty() && IsCurrStage(chapter->Stages.front()) &&
           Preferences::GetInt(StoryKey(kChapterOpenKey, chapter->SceneID)) != 1;
}

bool PvEData::IsChapterOver(const Chapter& chapter) const {
    // Asks only about the chapter that the player was last pointed at, so other finished chapters
    // stay quiet.
    return chapter && chapter->SceneID == LastChapterID && IsShowLast && IsEndUntold(*chapter);
}

// Finished means that the current stage is exactly the one after the chapter. If the last stage 10
// leads to 11, this holds while 11 is current and no longer once 12 is.
bool PvEData::IsEndUntold(const PvEChapterConfig& chapter) const {
    if (chapter.Stages.empty()) return false;
    const PvEStageConfig& last = *chapter.Stages.back();
    // Nothing follows the last stage of a difficulty.
    const bool isFinished = last.NextID < 1 ? IsWon(last.DiffType, last.ID) : IsCurrStageID(last.DiffType, last.NextID);
    return isFinished && Preferences::GetInt(StoryKey(kChapterOverKey, chapter.SceneID)) != 1;
}

void PvEData::SetChapterFirstOpenFlag(int chapterID) {
    Preferences::SetInt(StoryKey(kChapterOpenKey, chapterID), 1);
}

void PvEData::SetChapterFirstOverFlag(int chapterID) {
    Preferences::SetInt(StoryKey(kChapterOverKey, chapterID), 1);
}

void PvEData::RememberWin(const PvEStageConfig& stage, bool movesOn) {
    const Chapter chapter = Tables().GetPvEChapter(stage.ChapterID);
    // The end is marked as told only later, in `SetWinTold`. Until then a replay in the chapter
    // would find it untold again, so a waiting entry has to stop a second one.
    const bool isEndWaiting = std::ranges::count(untoldWins_, stage.ChapterID, &Win::finishedChapter) > 0;
    const bool endsChapter = chapter && IsEndUntold(*chapter) && !isEndWaiting;
    // A `finishedChapter` of 0 stands for a win that only opened the next stage. A replay that
    // neither ends a chapter nor moves on is not queued.
    if (endsChapter || movesOn) untoldWins_.push_back({stage.ID, endsChapter ? stage.ChapterID : 0});
}

PvEData::Win* PvEData::UntoldWin() {
    // The oldest win is told first. Until `IsStageOver` is raised the wins wait, even though they
    // are already queued.
    return IsStageOver && !untoldWins_.empty() ? &untoldWins_.front() : nullptr;
}

bool PvEData::SetWinTold(const Win& win) {
    if (std::erase_if(untoldWins_, [&](const Win& each) { return each.stageID == win.stageID; }) == 0) return false;
    if (win.finishedChapter != 0) SetChapterFirstOverFlag(win.finishedChapter);
    // Stays raised while other wins wait, so that `UntoldWin` goes on to the next one.
    IsStageOver = !untoldWins_.empty();
    return true;
}

void PvEData::Describe() {
    using T = PvEData;
    TARVEX_WITH_FIELDS(Class<T>("PvEData"), T, chapterInfo, IsGotoFullStar, IsShowWarmupWin, lastWarmupData, resetable,
                       IsShowGuild, IsShowLast, IsStageOver, LastCurrStageID, LastDiffType, LastStageID, LastChapterID)
    TARVEX_METHODS(T, GenerateTestData, LoadConfig, GetMaxDiffType, IsChapterComplete, GetStar, IsStageOpen, UpdateStar,
                   IsChapterLevelMatch, IsChapterThroughMatch, GetResetMedNum, GetResetRmbyNum, GetClearStageNum,
                   GetResetStageNum, GetMyFirstStarCount, UpdateChapterResetTimes, GetStageView,
                   ClearChpaterChallengeTimes, GetCurrStage, ParseCurrStage, GoToStage, IsOverCurrStage,
                   IsShowStageStory, IsShowStageBeginStory, SetStageStoryPref, IsShowStageSceneStory,
                   IsShowStageOverStory, IsBeginCurrStage, IsCurrStage, IsChapterFirstOpen, IsChapterOver,
                   SetChapterFirstOpenFlag, SetChapterFirstOverFlag, isForceGuide, Dispose)
        .Method("GetTotalStar", Overload<>(&T::GetTotalStar))
        .Method("GetTotalStar", Overload<Difficulty, int>(&T::GetTotalStar))
        .Method("GetLastFullStarStage", Overload<>(&T::GetLastFullStarStage))
        .Method("GetLastFullStarStage", Overload<Difficulty>(&T::GetLastFullStarStage))
        .Property("LastDiffTypeInt", &T::LastDiffTypeInt, &T::SetLastDiffTypeInt)
        .Property("LastStage", &T::LastStage, &T::SetLastStage)
        .Field("stars", &T::stars)
        .ReadOnly()
        .Field("currStages", &T::currStages)
        .ReadOnly();
}

}  // namespace tarvex::data
