/*
 * Follows a player through the campaign: which stage is current or open, what a win changes, which
 * stories are still to be shown, and how scenes are read and loot is shared out. Most tests write
 * stars into a fresh PvEData through Progress and then question it. Scene tests rewrite the Scene
 * table first and take the stage that Progress makes current. The last tests turn to guild
 * dungeons, timed fights and the spacing of dialogue.
 */
#include "core/text/format.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/data/tables/campaign_tables.h"
#include "platform/engine/services/preferences.h"
#include "player_fixture.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {
namespace {

using testing::ElementsAre;
using enum Constants::PvEDifficultyType;

// The sample's stages are 101 to 103 and 201 to 203. The middle one of each chapter is small.
class CampaignTest : public test::PlayerDataTest {
protected:
    CampaignTest() { KeepThreeStagesAChapter(); }

    static Ref<protocol::CopyDetail> Detail(int stageID, int stars) {
        auto detail = MakeRef<protocol::CopyDetail>();
        detail->copyId = stageID;
        detail->star = stars;
        detail->smallView = MakeRef<protocol::SmallCopyView>();
        // Both numbers matter to the challenge counts: 1 is what a stage has left, and 3 is what
        // it returns to after a reset.
        detail->smallView->challengeTime = 1;
        detail->smallView->maxTime = 3;
        return detail;
    }

    PvEData& Progress(const Pairs& stars) {
        LoadRole();
        // The player owns the new object, and the next call replaces it, so a reference from an
        // earlier call must not be used after that.
        PvEData& progress = *(Player().pveData = MakeRef<PvEData>());
        progress.chapterInfo = MakeRef<protocol::BigCopyView>();
        // The list starts with a null entry, which every reader of the records has to pass over.
        progress.chapterInfo->copyJunior = {nullptr};
        for (const auto& [stageID, count] : stars) progress.chapterInfo->copyJunior.push_back(Detail(stageID, count));
        // The records must be complete before this call, which works out the current stage from
        // them.
        progress.LoadConfig();
        return progress;
    }

    static Ref<PvEStageConfig> Stage(int id) { return PveConfigManager::Instance().GetStage(id); }
    static Ref<PvEChapterConfig> Chapter(int id) { return PveConfigManager::Instance().GetPvEChapter(id); }

    /// Stage 101 with these scenes: number, next number, line-up and whether 2004 is its boss.
    Ref<PvEStageData> StageOf(const std::string& scenes) {
        // The final UPDATE has no WHERE, so every scene names 2004 as its lord. Whether a scene is
        // a boss scene depends on its IsBoss alone.
        Sql("DELETE FROM Scene; INSERT INTO Scene (StageNum, NextNum, Monster, IsBoss) VALUES " + scenes +
            "; UPDATE Scene SET StageID = 101, LordID = 2004, MaxEnergy = 600, Modelscale = 1.5");
        // Without any record the first stage, 101, is current, and that is the stage the scenes
        // were given to.
        return Progress({}).LastStage();
    }

    /// How many items each unit carries, scene by scene.
    static std::string Allot(PvEStageData& stage, int count) {
        // The loot is the same stack repeated count times, so only the number of entries matters.
        PvESceneData::Loot loot(count, Stack("", "med1", 1));
        stage.allotStageLoots(loot);
        std::string counts;
        for (const auto& scene : stage.Scenes) {
            // Counts are written without a separator, in order of position: "35|" is a scene whose
            // units carry 3 and 5. A count of ten or more could not be told apart.
            for (const auto& [position, unit] : scene->GetBattleMonsters()) counts += ToText(unit->lootList.size());
            counts += '|';
        }
        return counts;
    }

    static std::string IdsOf(const TimePvESceneData::Loot& loot) {
        std::string ids;
        for (const auto& item : loot) ids += item->id;
        return ids;
    }
};

TEST_F(CampaignTest, TheCurrentStageIsTheFirstNotWon) {
    const Pairs all = {{101, 5}, {102, 5}, {103, 5}, {201, 5}, {202, 5}, {203, 5}};
    // A record with 0 stars still counts as won, so the second case moves on to 103. In the third,
    // 101 is missing although 102 is won, and the first gap decides. With everything won the last
    // stage stays current.
    const std::pair<Pairs, int> cases[] = {{{}, 101}, {{{101, 3}, {102, 0}}, 103}, {{{102, 3}}, 101}, {all, 203}};
    for (const auto& [stars, current] : cases) EXPECT_EQ(Progress(stars).GetCurrStage(SIMPLE)->ID, current);
    EXPECT_EQ(Progress({}).GetCurrStage(NORMAL)->ID, 301);
    EXPECT_FALSE(Progress({}).GetCurrStage(DIFFICULT));

    // The chain of stages now runs in a circle from 203 back to 102, and the search for the
    // current stage still has to end.
    Sql("UPDATE Stage SET NextID = 102 WHERE ID = 203");
    EXPECT_EQ(Progress(all).GetCurrStage(SIMPLE)->ID, 203);
}

TEST_F(CampaignTest, AWinMovesOnOnlyFromTheCurrentStage) {
    PvEData& progress = Progress({{101, 3}});
    ASSERT_TRUE(progress.GoToStage(102));
    EXPECT_EQ(progress.LastStage()->stageConfig->ID, 102);
    progress.UpdateStar(Detail(102, 4), Stage(102), 4);
    EXPECT_TRUE(progress.IsOverCurrStage() && progress.IsBeginCurrStage(Stage(103)));

    const auto again = Detail(101, 2);
    progress.UpdateStar(again, Stage(101), 2);
    // Winning an old stage again clears both marks of the previous win but leaves 103 current.
    EXPECT_FALSE(progress.IsOverCurrStage() || progress.IsBeginCurrStage(Stage(103)));
    EXPECT_TRUE(progress.IsCurrStage(Stage(103)));
    // The new record replaces the old one even with fewer stars, 2 instead of 3.
    EXPECT_EQ(progress.GetStageView(SIMPLE, 101), again);
    // The total of 3 is not 2 + 4: the recorded numbers are not simply added up. Chapter 2 has no
    // record and gives 0.
    EXPECT_EQ(std::tuple(progress.GetTotalStar(), progress.GetTotalStar(SIMPLE, 2)), std::tuple(3, 0));
    EXPECT_TRUE(progress.isForceGuide(102, 103) && progress.isForceGuide(102, 102) && !progress.isForceGuide(101, 102));
}

TEST_F(CampaignTest, AStageAddedToAFinishedChapterDoesNotMoveThePlayerBack) {
    // Stage 104 is linked in between 103 and 201, behind a point that the player has already
    // passed.
    Sql("INSERT INTO Stage (ID, ChapterID, NextID) VALUES (104, 1, 201); UPDATE Stage SET NextID = 104 WHERE ID = 103");
    const Pairs before = {{101, 5}, {102, 5}, {103, 5}, {201, 5}};
    PvEData& progress = Progress(before);
    progress.UpdateStar(Detail(201, 5), Stage(201), 5);
    EXPECT_TRUE(progress.IsCurrStage(Stage(104)) && progress.IsStageOpen(SIMPLE, 104));
    progress.UpdateStar(Detail(104, 3), Stage(104), 3);
    // The step after 104 goes to 202, because 201 already has a record.
    EXPECT_TRUE(progress.IsCurrStage(Stage(202)) && progress.IsBeginCurrStage(Stage(202)));

    Pairs all = before;
    all.insert(all.end(), {{202, 5}, {203, 5}});
    PvEData& finished = Progress(all);
    finished.UpdateStar(Detail(104, 3), Stage(104), 3);
    // Only 104 was missing here, so after it nothing is left to win and the last stage is current
    // without being newly begun.
    EXPECT_TRUE(finished.IsCurrStage(Stage(203)));
    EXPECT_FALSE(finished.IsBeginCurrStage(Stage(203))) << "It was won long ago";
}

TEST_F(CampaignTest, AChapterOpensWithItsLevelAndThoseBeforeIt) {
    PvEData& skipped = Progress({{101, 5}, {201, 5}});
    EXPECT_FALSE(skipped.GoToStage(201));
    // The refused 201 leaves the player at 102, the first stage without a record.
    EXPECT_EQ(std::tuple(skipped.LastStageID, skipped.IsShowGuild), std::tuple(102, false));

    PvEData& progress = Progress({{101, 5}, {102, 5}, {103, 5}});
    EXPECT_TRUE(progress.IsStageOpen(SIMPLE, 201));
    for (const int closed : {202, 999}) EXPECT_FALSE(progress.IsStageOpen(SIMPLE, closed));
    // The level is changed after Progress, so the check reads it at the time of the call.
    role->level = 4;
    EXPECT_FALSE(progress.IsStageOpen(SIMPLE, 201));
    EXPECT_EQ(progress.GetMaxDiffType(), SIMPLE);
}

TEST_F(CampaignTest, CountsTheChallengesOfBigStages) {
    role->vip = 2;
    PvEData& progress = Progress({{103, 5}, {101, 5}, {102, 5}, {201, 4}});
    // The order of the records counts, not the stage number: 101 is listed after 103. Of those
    // behind it, 102 is small and 201 has only 4 stars.
    EXPECT_EQ(progress.GetLastFullStarStage()->ID, 101);
    progress.UpdateChapterResetTimes(SIMPLE, {{101, 1}});
    // One of the two big stages counts with its full 3 challenges after the reset, the other with
    // the 1 it had. The small 102 adds nothing.
    EXPECT_EQ(progress.GetClearStageNum(SIMPLE, Chapter(1)), 3 + 1);
    EXPECT_EQ(progress.GetResetRmbyNum(SIMPLE, Chapter(1)), 40 + 20);

    progress.UpdateChapterResetTimes(SIMPLE, {{101, 2}});
    // After two resets 101 can no longer be reset, which leaves 103.
    EXPECT_EQ(std::tuple(progress.GetResetStageNum(SIMPLE, Chapter(1)), progress.GetResetMedNum(SIMPLE, Chapter(1))),
              std::tuple(1, 3));
    progress.ClearChpaterChallengeTimes(Chapter(1));
    // Chapter 1 has no challenges left, and 201 lacks a star. Its own challenge is untouched, as
    // the next check shows.
    EXPECT_FALSE(progress.GetLastFullStarStage());
    EXPECT_EQ(progress.GetClearStageNum(SIMPLE, Chapter(2)), 1);
}

TEST_F(CampaignTest, EachStoryIsShownOnce) {
    PvEData& progress = Progress({{101, 5}, {102, 5}, {103, 5}});
    progress.LastChapterID = 1;
    EXPECT_TRUE(progress.IsChapterOver(Chapter(1)) && progress.IsChapterFirstOpen(Chapter(2)));
    EXPECT_TRUE(progress.IsShowStageBeginStory(201) && !progress.IsShowStageBeginStory(103));

    progress.SetChapterFirstOverFlag(1);
    progress.SetChapterFirstOpenFlag(2);
    progress.SetStageStoryPref(201, 2);
    EXPECT_FALSE(progress.IsChapterOver(Chapter(1)) || progress.IsChapterFirstOpen(Chapter(2)));
    // The stored 2 marks the story of scene 0 as shown, but not yet that of scene 1.
    EXPECT_TRUE(!progress.IsShowStageSceneStory(Stage(201), 0) && progress.IsShowStageSceneStory(Stage(201), 1));
    PvEData& finished = Progress({{101, 5}, {102, 5}, {103, 5}, {201, 5}, {202, 5}, {203, 1}});
    finished.LastChapterID = 2;
    EXPECT_TRUE(finished.IsChapterOver(Chapter(2))) << "though no stage follows";
    // The marks outlive the PvEData that set them, which the second Progress has replaced by now.
    // Each key ends in the number of its chapter or stage.
    for (const char* key : {"pve_c_over_r1-1", "pve_c_open_r1-2", "pve_s_open_r1-201"}) {
        EXPECT_TRUE(engine::Preferences::Has(key)) << key;
    }
}

TEST_F(CampaignTest, LoadsScenesUpToTheLastAndKeepsTheMonstersThatItCanRead) {
    // Scenes are followed from number 1 by their next number: 1, then 2, then 0 for the end. Scene
    // 3 points to 1, but nothing leads to it, so it is not loaded.
    const auto stage = StageOf("(3, 1, '', 0), (2, 0, ' ', 0), (1, 2, '{2004,4};{2001,1};{9,2};{x};{2002,1}', 1)");
    EXPECT_EQ(Heard(),
              "popup The monster is not exists.id:9|"
              "popup Stage 101 has a malformed line-up: {2004,4};{2001,1};{9,2};{x};{2002,1}");
    log.Clear();
    ASSERT_EQ(stage->Scenes.size(), 2u);
    PvESceneData& scene = *stage->Scenes[0];
    // The id list has three monsters and the map only two: 2002 is read after 2001 for the same
    // position 1 and takes its place there. It also follows the unreadable {x}, so one bad entry
    // does not stop the reading.
    EXPECT_THAT(scene.GetMonsterIDList(), ElementsAre(1301, 1201, 1202));
    EXPECT_THAT(scene.GetBattleMonsters().Keys(), ElementsAre(1, 4));
    EXPECT_EQ(scene.GetBattleMonsters().At(1)->monsterID, 2002);
    const TarvexUnitDimic& boss = *scene.BossUnitDimic;
    EXPECT_EQ(std::tuple(boss.isBoss, boss.index, boss.ModelScale(), boss.prop->MPMax, boss.prop->MPMaxReduceRate),
              std::tuple(true, 4, 1.5f, 600, 4000));
    EXPECT_EQ(stage->dialogConfig->DialogueParsed1->size(), 2u);
    EXPECT_FALSE(stage->dialogConfig->WinDialogueParsed);
}

TEST_F(CampaignTest, BossesComeFirstForLootAndEachFightStartsAfresh) {
    const auto stage = StageOf("(1, 2, '{2001,1}', 0), (2, 3, '{2004,1}', 0), (3, 0, '{2001,1};{2004,4}', 1)");
    // The boss at position 4 gets half of the 10, and the other units share the remaining 5 as 1,
    // 1 and 3. A single item goes to the boss. The same stage is used three times, so each call
    // has to empty the earlier lists.
    EXPECT_EQ(Allot(*stage, 10), "1|1|35|");
    EXPECT_EQ(Allot(*stage, 1), "0|0|01|");
    EXPECT_EQ(Allot(*stage, 0), "0|0|00|");
    // The second scene is a boss scene although its lord, 2004, is not in the line-up. Two such
    // scenes split 15 into 8 and 7.
    EXPECT_EQ(Allot(*StageOf("(1, 2, '{2004,1}', 1), (2, 0, '{2001,1}', 1)"), 15), "8|7|");
    EXPECT_EQ(Allot(*StageOf("(1, 0, '{2001,1}', 0)"), 3), "3|");
    // With no unit to carry it, the loot is dropped without an error.
    EXPECT_EQ(Allot(*StageOf("(1, 0, '', 1)"), 3), "|");
}

TEST_F(CampaignTest, ReadsTheGuildDungeonsScenes) {
    const auto scene = GuildCopySceneConfig::GetSceneConfigByStageNum(1, 1, "Pass", "90.5", 1, 2);
    // The time is given as text and read as a number; 90.5 has an exact float value, so it can be
    // compared directly.
    EXPECT_EQ(std::tuple(scene->LordID, scene->battleTime), std::tuple(2006, 90.5f));
    EXPECT_THAT(scene->getBossTarget().value(), ElementsAre(75, 50, 25));
    EXPECT_THAT(GuildCopySceneConfig::GetSceneMonsterByStageNum(1, 1).value(), ElementsAre(2005, 2006));
    EXPECT_FALSE(GuildCopySceneConfig::GetSceneItemShowsByStageNum(1, 2));
}

TEST_F(CampaignTest, ATimedFightSharesItsLootPieceByPiece) {
    // Four pieces in three stacks: the two of b are handed out one by one and end up in different
    // scenes.
    const TimePvEStageData::Loot loot = {Stack("a", "med1", 1), Stack("b", "med1", 2), Stack("c", "med1", 1)};
    const auto duel = MakeRef<protocol::SceneDuelView>();
    // Scene numbers start at 1, so this report belongs to Scenes[1], and the first scene has none.
    duel->sceneSeq = 2;
    TimePvEStageData fight(TimePvEStage::QueryTimePvEStageConfig(1), loot, {duel}, nullptr, nullptr, "");
    fight.Load();
    EXPECT_EQ(IdsOf(fight.Scenes[0]->MonsterDimicDic().At(1)->lootList), "ba");  // The lord, who is also the first.
    EXPECT_EQ(IdsOf(fight.Scenes[1]->MonsterDimicDic().At(1)->lootList), "b");
    EXPECT_EQ(IdsOf(fight.Scenes[1]->MonsterDimicDic().At(7)->lootList), "c");
    EXPECT_TRUE(fight.Scenes[1]->MonsterDimicDic().At(7)->isBoss);
    EXPECT_EQ(std::tuple(fight.Scenes[0]->SoloReport, fight.Scenes[1]->SoloReport), std::tuple(nullptr, duel));

    // A single piece goes to the lord of the last scene, not to the first fight.
    TimePvEStageData meagre(fight.Stage, {loot[0]}, {}, nullptr, nullptr, "");
    meagre.Load();
    EXPECT_EQ(IdsOf(meagre.Scenes[1]->GetMonsterDropItems(2004)), "a");

    TimePvEStageData solo(TimePvEStage::QueryTimePvEStageConfig(2), loot, {}, nullptr, nullptr, "");
    solo.Load();
    // The two b and the c may come in any order, but a is last. The expression must match the
    // whole text, so exactly four pieces are expected.
    EXPECT_THAT(IdsOf(solo.SoloItems), testing::MatchesRegex("[bc]{3}a"));
    EXPECT_EQ(solo.Scenes[0]->GetNeverEndRescue().size(), 2u);
}

TEST_F(CampaignTest, SpokenLinesKeepOnlyTheSpacesBetweenWords) {
    const std::pair<const char*, const char*> cases[] = {
        {" 好 极 了 ", "好极了"}, {"Lü Bu  flees. 追 !", "Lü Bu flees.追!"}, {"  ", ""}};
    for (const auto& [line, shown] : cases) EXPECT_EQ(PvEDialogueManager::WithoutPadding(line), shown);
}

}  // namespace
}  // namespace tarvex::data
