/*
 * Plays the campaign map through the client's screens: winning and losing stages, turning chapter
 * pages, claiming star chests, and following the stories and windows that come after a win. Most
 * tests call `EnterGame`, which cuts the tables to three stages a chapter, then bring progress to
 * the wanted stage and open the map. Progress comes from a played fight, from `WinStages`, or from
 * `Win`, which writes the client's own records without a battle. Lua chunks replace script
 * functions to note or hold back what the map asks for, so they must run before the step that
 * calls them. The last two tests build single parts without entering the game.
 */
#include "campaign_fixture.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/tables/props_tables.h"
#include "game/features/campaign/map/chapter_panel.h"
#include "game/features/campaign/map/page_indexes.h"
#include "game/features/campaign/map/pve_ui.h"
#include "game/features/campaign/stage/small_forms.h"
#include "game/toolkit/forms/key_windows.h"
#include "platform/engine/services/preferences.h"
#include "support/screen/screen_test.h"

namespace tarvex::test {
namespace {

using engine::Key;
using testing::HasSubstr;

/// Lists the scripts' claims in `Claims`, and keeps the form of the last in `Claimant`. With `HoldClaims` they go no
/// further.
constexpr const char* kWatchClaims = R"(
    local claim = PvESession.ReceiveChapterReward
    Claims = ''
    function PvESession.ReceiveChapterReward(chapter, level, form)
        Claims, Claimant = Claims .. chapter .. '/' .. level .. ' ', form
        if not HoldClaims then claim(chapter, level, form) end
    end)";

TEST_F(Campaign, AWinOpensTheNextChapterAndALossNothing) {
    EnterGame();
    OpenMap();
    EXPECT_TRUE(StageNode(101)->Enable());
    EXPECT_FALSE(StageNode(102)->Enable()) << "A small stage is fought only once";
    const int stamina = Held("med1"), pills = Held("med3");
    // One round from the map to the battle and back to the map. `loser` decides the outcome, and
    // `triesLeft` is what the stage must show before the fight. The default of 10/10 in the second
    // call thus also checks that the loss in the first cost no try, while the later 9/10 shows the
    // one that the win used.
    const auto fight = [&](int loser, const char* triesLeft = "10/10") {
        OpenStage(103);
        EXPECT_EQ(TextOf("lbl_cishu02"), triesLeft);
        Tap("btn_xiayiye");
        WaitFor("the battle", [] { return game::ScreenViewMgr::Instance().currentState() == "StateBattleTroops"; });
        WaitForFight();
        FightByTaps([&] {
            if (IsFighting()) KillAll(loser);
            return false;
        });
        // The condition also acts: it taps on any words that come before the result until the
        // result's button exists.
        WaitFor("the result", [&] {
            if (const auto next = Find("cav_next")) TapAt(PixelOf(*next));
            return Find("btn_jieshu2") != nullptr;
        });
        EXPECT_THAT(Texts(), HasSubstr(loser == kOurs ? "more than the scouts said" : "Shall we give chase?"));
        Shot(loser == kOurs ? "defeat" : "victory");
        if (loser == kOurs) {
            // The advice leads to a hero's page, and that back to the result.
            Tap("tbn_shengjijn");
            Rest();
            EXPECT_FALSE(Find("btn_jieshu2"));
            Tap("btn_fanhui");
            WaitForElement("btn_jieshu2");
        }
        // The result may need more than one tap before it gives way, so the button is tapped for
        // as long as it is found and the map is not.
        WaitFor("the map", [&] {
            if (const auto end = Find("btn_jieshu2")) TapAt(PixelOf(*end));
            return Find("scl_xuanguan") != nullptr;
        });
        SkipStory();
    };

    fight(kOurs);
    EXPECT_FALSE(Find("cav_xiayiye"));
    EXPECT_EQ(Held("med3"), pills);

    // The lesson about chests is made due, and its tip replaced by one that only sets `Taught`. It
    // has to be in place before the winning fight, since the map that follows is what would give
    // the lesson.
    Lua(R"(GuideConstants.GUIDE_INDEX_PVE_CHAPTER_AWARD_10 = 50
           function GuideUtil.pve_chapter_award_open_tip() Taught = true end
           function GuideUtil.pve_chapter_award_receive() end)");
    fight(kEnemy);
    EXPECT_THAT(Texts(), HasSubstr("The stage is yours"));
    EXPECT_EQ(Lua("return Taught"), Value()) << "No lesson points at what a dialog covers";
    Tap("btn_queding");
    EXPECT_THAT(Texts(), Not(HasSubstr("The stage is yours"))) << "It lay over the window that follows";
    Rest();
    EXPECT_THAT(Texts(), HasSubstr("The prophet is dead"));
    // The lost and the won fight together cost 6, the price of a single one.
    EXPECT_EQ(Held("med1"), stamina - 6);
    EXPECT_EQ(Held("med3"), pills + 10 + 5) << "The stage's loot and the second chest, once each";
    EXPECT_THAT(TextsAfter("btn_qianjin"), HasSubstr("Pour the wine. We shall be back."));
    EXPECT_EQ(TextOf("lbl_zhang"), "Hulao Gate");
    EXPECT_THAT(Texts(), Not(HasSubstr("The stage is yours")));

    EnterGame();
    OpenMap();
    EXPECT_TRUE(StageNode(201)->Enable());
    EXPECT_FALSE(StageNode(203)->Enable());
    // The map opens at the second chapter now, and stage 103 lies on the first page.
    TapDot(0);
    engine::Preferences::Clear();  // As on a new device, which knows of no words that were read.
    fight(kOurs, "9/10");
    EXPECT_THAT(Texts(), Not(HasSubstr("The prophet is dead")));
}

// The state gets the occupation as an argument, so no battle is needed. The story has to come
// first: its `cav_next` is there while the dialog's `btn_queding` is not, and only skipping the
// story brings the dialog.
TEST_F(Campaign, AnOccupationIsAnnouncedAfterTheStory) {
    EnterGame();
    game::ScreenViewMgr::Instance().NavToWithArgs("StatePvE", {/*isFirstOccupy=*/true, 0});
    WaitForScreen("StatePvE");
    Rest();
    EXPECT_TRUE(Find("cav_next"));
    EXPECT_FALSE(Find("btn_queding"));
    SkipStory();
    EXPECT_THAT(Texts(), HasSubstr("The stage is yours"));
}

TEST_F(Campaign, TheMapPagesAndClaimsEachChestOnce) {
    EnterGame();
    WinStages(202);
    // Set before the map opens, because opening it already claims the chest of the chapter shown.
    Lua(kWatchClaims);
    const int64_t gold = Gold();
    OpenMap();
    EXPECT_EQ(TextOf("lbl_zhang") + " " + TextOf("lbl_xingshujindu"), "Hulao Gate 5/10");
    EXPECT_FALSE(Find("cav_xiayiye"));

    // A drag to the right brings the page on the left, here from the second chapter to the first.
    Drag({300, 200}, {900, 200});
    Rest();
    EXPECT_EQ(TextOf("lbl_zhang") + " " + TextOf("lbl_xingshujindu"), "The Yellow Turbans 10/10");
    TapDot(1);
    EXPECT_EQ(TextOf("lbl_zhang"), "Hulao Gate");
    TapDot(3);
    // One page back from here is the first chapter, so the tap on the fourth dot must have left
    // the second chapter open. Had it turned the page, the arrow would have led to another one.
    EXPECT_THAT(TextsAfter("cav_shangyiye"), HasSubstr("The Yellow Turbans"));
    // The second chapter comes first, as the map opened there with 5 stars. The first chapter
    // follows with its three chests from the last to the first. Paging to and fro afterwards adds
    // no further claim.
    EXPECT_EQ(Lua("return Claims").ToString(), "2/1 1/3 1/2 1/1 ");
    EXPECT_EQ(Gold(), gold + 3000);

    // More stars than the last chest takes overfill nothing.
    game::campaign::Tables().GetPvEChapter(1)->AwardStar1 = 4;
    // The page is open already, and its own dot draws it anew with the changed table.
    TapDot(0);
    EXPECT_EQ(TextOf("lbl_xingshujindu"), "10/4");

    GiveKey(Key::Left);
    GiveKey(Key::Left);
    GiveKey(Key::Space);
    WaitForScreen("StatePvEDetail");
    EXPECT_EQ(data::CurrentCampaign().LastStageID, 101);
    PressKey(Key::Escape);
    WaitForScreen("StatePvE");
    SkipStory();
    // The map comes back to the chapter of the stage that was looked at, 101, and not to the
    // chapter where the player has to fight next.
    EXPECT_EQ(TextOf("lbl_zhang"), "The Yellow Turbans");
    EXPECT_FALSE(Find("cav_flag")->FindChildByName("imgFlag")) << "The current stage lies on the next page";

    PressKey(Key::Escape);
    EXPECT_THAT(TextsAfter("btn_normal"), HasSubstr("Hard opens at level 12."));
    // The level is checked before the cleared chapter. With the level lowered to 1 the second
    // condition is the one that speaks, and winning 203 below then meets that too.
    game::campaign::Tables().GetPvEChapter(3)->KingLV = 1;
    EXPECT_THAT(TextsAfter("btn_normal"), HasSubstr("First clear Hulao Gate (Normal)."));
    Tap("btn_guanbi");
    WaitForScreen("StateMainMenu");
    WinStages(203);
    game::campaign::Tables().GetPvEChapter(3)->KingLV = 1;
    OpenMap("btn_normal");
    EXPECT_TRUE(StageNode(301)->Enable());

    // A reply and a script find their map gone.
    Lua("local map = PvEUI(false, 0) map:Show() map:Close() Claimant:OnAwardSuc()");
    // Gives the reply to the map that was closed at once time to arrive. The test passes if
    // nothing fails on the way.
    Rest();
}

// With 202 won, the next fight is in the second chapter, yet the item's stage is in the first. The
// map must open where the item is found, and mark that stage with a ring instead of the flag of
// the current stage.
TEST_F(Campaign, AWayToAnItemEndsAtItsStage) {
    EnterGame();
    WinStages(202);
    Lua("HeroSoulAcquire(nil, 's1003', 's1003', 1, 2, '', ''):Show()");
    Rest();
    Tap("btn_qianwang");
    WaitForScreen("StatePvE");
    SkipStory();
    EXPECT_EQ(TextOf("lbl_zhang"), "The Yellow Turbans");
    EXPECT_FALSE(Find("cav_select"));
    const Ref<ui::UICompment> markers = Find("cav_flag");
    ASSERT_EQ(markers->NumChildren(), 1);
    EXPECT_EQ(markers->GetChildAt(0)->Name(), "ring");
}

// Adds first wins without battles, and stories that a test can hold open, to check in which order
// the map tells the end of a stage, shows its windows and announces the next stage.
class CampaignStories : public Campaign {
protected:
    /// For the first time. Leaves all as a battle does.
    static void Win(int stageID) {
        const auto stage = game::campaign::Tables().GetStage(stageID);
        const auto fought = MakeRef<data::PvEStageData>(stage);
        fought->Load();
        // A fresh record with nothing but the stage's ID is enough, since `UpdateStar` is given
        // the stage and its 3 stars beside it.
        const auto record = MakeRef<protocol::CopyDetail>();
        record->copyId = stage->ID;
        data::PvEData& progress = data::CurrentCampaign();
        progress.UpdateStar(record, stage, 3);
        progress.SetLastStage(fought);
        progress.LastDiffType = stage->DiffType;
        // The map opens at this chapter. A test that wants another page open after the win changes
        // the value before it goes to the map.
        progress.LastChapterID = stage->ChapterID;
        progress.IsShowLast = true;
        progress.IsStageOver = true;
        battle::StoryManager::Instance().LoadStory(stage->ID);
    }

    // Leaves any story running, so that the caller can look at it or finish it. It waits for the
    // map's own screen, and so does not suit a story that leads elsewhere at once.
    void GoToMap(bool isFirstOccupy = false) {
        game::ScreenViewMgr::Instance().NavToWithArgs("StatePvE", {isFirstOccupy, 0});
        WaitForScreen("StatePvE");
        Rest();
    }

    void ComeFromFirstWin(int stageID, bool isFirstOccupy = false) {
        Win(stageID);
        GoToMap(isFirstOccupy);
    }

    /// In place of the sample's stories come some that only leave word in `Told`, and go on until `FinishStory`.
    static void WatchStories() {
        // The hooks return without reporting an end, which is what keeps the map waiting. Tests
        // call this before `Win`, because `Win` already loads a story.
        Lua(R"(function Story.LoadStory(id)
                return {OnStageEnd = function() Told = 'end of ' .. id end, OnStageStart = function() Told = 'start of ' .. id end}
            end)");
    }
    static std::string Told() { return Lua("return Told").ToString(); }
    void FinishStory() {
        // Reports the end in place of the story, as a real one would at its last words. The rest
        // lets the map take its next step, which may be a window or another story.
        Lua("StoryManager.Instance.currentStory:OnStoryFinish()");
        Rest();
    }

    // For a player who has just entered the game, the first visit to the map starts a story. An
    // `ASSERT` leaves only this function, so callers wrap it in `ASSERT_NO_FATAL_FAILURE` to stop
    // as well.
    void BeginTheFirstStory() {
        TapAt(PixelOfBuilding("chuzheng"));
        WaitForScreen("StatePvE");
        Rest();
        ASSERT_TRUE(Find("cav_next"));
    }
};

TEST_F(CampaignStories, AWinIsToldOnceAndWhatFollowsWaitsWhileItIsTold) {
    EnterGame();
    WinStages(102);
    WatchStories();
    const auto isOccupationShown = [] { return Texts().find("The stage is yours") != std::string::npos; };

    ComeFromFirstWin(103, /*isFirstOccupy=*/true);
    EXPECT_EQ(Told(), "end of 103");
    // Emptied so that a second telling would show. Turning to the other page and back must not
    // start the story again.
    Lua("Told = ''");
    for (const int page : {1, 0}) TapDot(page);
    EXPECT_EQ(Told(), "");
    EXPECT_FALSE(isOccupationShown());
    // The first press is for the story and the second for the map.
    PressKey(Key::Escape);
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
    TapAt(PixelOfBuilding("chuzheng"));
    WaitForScreen("StatePvE");
    Rest();
    // The order after the win that ends a chapter: the story of 103, then the occupation, then the
    // chapter's end, and last the first words of 201. Leaving the map in the middle drops only the
    // story that was already begun.
    EXPECT_TRUE(isOccupationShown());
    EXPECT_THAT(TextsAfter("btn_queding"), HasSubstr("The prophet is dead"));
    Tap("btn_qianjin");
    EXPECT_EQ(Told(), "") << "The first words would lie beneath the window, which is still closing";
    Rest();
    EXPECT_EQ(Told(), "start of 201");
    FinishStory();

    game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
    WaitForScreen("StateMainMenu");
    // Stage 201 ends no chapter, so the next stage's words follow its story directly, and the
    // occupation waits for both.
    ComeFromFirstWin(201, /*isFirstOccupy=*/true);
    FinishStory();
    EXPECT_EQ(Told(), "start of 202");
    EXPECT_FALSE(isOccupationShown()) << "It would lie over the next stage's first words";
    FinishStory();
    EXPECT_TRUE(isOccupationShown());
}

// The story goes to another screen from within its own hook and does not report an end. The win
// must therefore count as told once its story begins, or each return to the map would send the
// player away again.
TEST_F(CampaignStories, AStoryThatLeadsElsewhereAndNeverReportsDoesSoOnce) {
    EnterGame();
    WinStages(103);
    Lua(R"(function Story.LoadStory(id)
            return {OnStageEnd = function() ScreenViewMgr.Instance:NavTo('StateHeroView') end,
                    OnStageStart = function() Told = 'start of ' .. id end}
        end)");
    Win(201);
    // `GoToMap` would wait in vain for the map here, since the story leads straight on to the
    // hero's page.
    game::ScreenViewMgr::Instance().NavTo("StatePvE");
    WaitForScreen("StateHeroView");
    GoToMap();
    EXPECT_EQ(game::ScreenViewMgr::Instance().currentState(), "StatePvE");
    EXPECT_EQ(Told(), "start of 202");
}

TEST_F(CampaignStories, AWinIsToldToItsEndAlsoToAPlayerWhoIsSentToAnotherChapter) {
    EnterGame();
    WinStages(102);
    WatchStories();
    // "Where to find it" sends him like this.
    const auto goToStage = [this](int stageID) {
        // Has to come before the map opens, which reads from the progress where the player is
        // sent.
        ASSERT_TRUE(data::CurrentCampaign().GoToStage(stageID));
        GoToMap();
    };

    const std::pair<int, const char*> places[] = {{201, "Hulao Gate"}, {101, "The Yellow Turbans"}};
    for (const auto& [stageID, chapter] : places) {
        // Forgets the words that were read in the first round, so that the second starts from the
        // same state.
        engine::Preferences::Clear();
        Win(103);
        goToStage(stageID);
        EXPECT_EQ(Told(), "end of 103");
        FinishStory();
        ASSERT_THAT(Texts(), HasSubstr("The prophet is dead"));
        TextsAfter("btn_qianjin");
        // The stories are the same in both rounds, but the page left open is that of the stage he
        // was sent to: the second chapter for 201, the first for 101.
        EXPECT_EQ(TextOf("lbl_zhang"), chapter);
        EXPECT_EQ(Told(), "start of 201");
        game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
        WaitForScreen("StateMainMenu");
    }

    Win(201);
    const auto normal = game::campaign::Tables().GetPvEChapter(3);
    normal->KingLV = 1;
    // With no chapter to clear first and the level at 1, stage 301 is open to a player who has not
    // finished the second chapter.
    normal->ThroughParsed = {};
    goToStage(301);
    EXPECT_EQ(Told(), "end of 201");
    FinishStory();
    // The words are those of the stage he was sent to. Without that errand they would be those of
    // 202.
    EXPECT_EQ(Told(), "start of 301");
}

// Wins wait in line in the order they were made. The first words of 201 are left out, because that
// stage is won by the time the map opens, and its second win adds no second telling.
TEST_F(CampaignStories, EachFirstWinIsToldAlsoWhenOthersCameBeforeThePlayerSawTheMap) {
    EnterGame();
    WinStages(102);
    WatchStories();
    Win(103);
    Win(201);
    Win(201);  // Once more, after the first win.
    GoToMap();
    EXPECT_EQ(Told(), "end of 103");
    FinishStory();
    ASSERT_THAT(Texts(), HasSubstr("The prophet is dead"));
    TextsAfter("btn_qianjin");
    EXPECT_EQ(Told(), "end of 201");
    FinishStory();
    EXPECT_EQ(Told(), "start of 202");
}

TEST_F(CampaignStories, AWinThatAScriptRecordsIsToldLikeABattles) {
    EnterGame();
    WinStages(102);
    WatchStories();
    // Sets only `IsStageOver` and calls `UpdateStar`, with none of the other steps of `Win`. The
    // record passed in is that of stage 102, so the win must be known by the stage argument, 103.
    Lua(R"(local progress = GameDataManager.Instance.pveData
        local stage = PveConfigManager.Instance:GetStage(103)
        progress.IsStageOver = true
        progress:UpdateStar(progress:GetStageView(stage.DiffType, 102), stage, 3))");
    GoToMap();
    EXPECT_EQ(Told(), "end of 103");
    FinishStory();
    EXPECT_THAT(Texts(), HasSubstr("The prophet is dead"));
}

TEST_F(CampaignStories, AScriptMayRenewTheMapWhileAWinIsTold) {
    EnterGame();
    WinStages(102);
    Win(103);
    ComeFromFirstWin(201, /*isFirstOccupy=*/true);
    ASSERT_THAT(Texts(), HasSubstr("The stage is yours"));
    // Draws the map again while the dialog is open. The steps still to come must survive this, so
    // the dialog's button has to lead on to the chapter's end as before.
    ui::KeyWindows::Newest<game::PvEUI>()->ShowTab();
    Rest();
    Tap("btn_queding");
    Rest();
    EXPECT_THAT(Texts(), HasSubstr("The prophet is dead"));
    ASSERT_TRUE(data::CurrentCampaign().UntoldWin());
    // The win of 103 is done with once its chapter's window shows, and 201 is the next in line.
    EXPECT_EQ(data::CurrentCampaign().UntoldWin()->stageID, 201);
}

TEST_F(CampaignStories, AChaptersEndShowsItsOwnChestsAlsoWhileTheMapClaimsThoseOfTheNext) {
    EnterGame();
    WinStages(103);
    Win(103);
    WinStages(201);
    // `Win` left the first chapter here. With the second one, the map claims chest 2/1 on opening
    // while the window above it speaks of the first chapter, so the two must not share their
    // chests.
    data::CurrentCampaign().LastChapterID = 2;
    Lua(kWatchClaims);
    GoToMap();
    ASSERT_THAT(Texts(), HasSubstr("The prophet is dead"));
    EXPECT_EQ(Lua("return Claims").ToString(), "2/1 ");
    EXPECT_EQ(TextOf("lbl_txt01"), "Not claimed");
}

TEST_F(CampaignStories, AStageIsAnnouncedOnceItsChapterIsOpen) {
    EnterGame();
    WinStages(103);
    const auto chapter = game::campaign::Tables().GetPvEChapter(2);
    // The closed chapter comes first, since words that have been announced would not come again. A
    // visit that shows nothing must also not count as an announcement, or the second round would
    // fail.
    for (const bool isOpen : {false, true}) {
        chapter->KingLV = isOpen ? 1 : 99;
        GoToMap();
        EXPECT_EQ(Texts().find(game::campaign::Tables().GetStage(201)->Words) != std::string::npos, isOpen);
        game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
        WaitForScreen("StateMainMenu");
    }
}

TEST_F(CampaignStories, TheLastStageIsNotAnnouncedAgainOnANewDevice) {
    EnterGame();
    WinStages(203);
    TapAt(PixelOfBuilding("chuzheng"));
    WaitForScreen("StatePvE");
    Rest();
    EXPECT_THAT(Texts(), Not(HasSubstr("Lu Bu himself holds the gate")));
}

// The same key does two things in turn: the first press ends the story and keeps the map, and the
// next one, with no story left, leaves the map.
TEST_F(CampaignStories, TheBackKeySkipsAStoryAndLeavesTheMapOpen) {
    EnterGame();
    ASSERT_NO_FATAL_FAILURE(BeginTheFirstStory());
    PressKey(Key::Escape);
    Rest();
    EXPECT_FALSE(Find("cav_next"));
    WaitForScreen("StatePvE");
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
}

TEST_F(CampaignStories, AStoryCoversAWideScreenAndGoesOnAtATapAnywhere) {
    // Calls the base directly to pass a screen width, so the tables stay as they are, without the
    // cut to three stages a chapter.
    ClientBattleTest::EnterGame(R"("ScreenWidth": 1600,)");
    ASSERT_NO_FATAL_FAILURE(BeginTheFirstStory());
    Photograph("wide-story");
    const std::string line = Texts();
    // Close to the left edge, where a centred layer narrower than the screen would not get the
    // tap.
    TapAt({20, 400});
    Rest();
    EXPECT_NE(Texts(), line);
}

TEST_F(CampaignStories, AStageIsConcludedOnceAndAStoryEndsWithTheMap) {
    EnterGame();
    ASSERT_NO_FATAL_FAILURE(BeginTheFirstStory());
    game::ScreenViewMgr::Instance().NavTo("StateHeroView");
    WaitForScreen("StateHeroView");
    Rest();
    EXPECT_FALSE(Find("cav_next"));
    game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
    WaitForScreen("StateMainMenu");

    WinStages(103);
    // These stories report their end from within the hook, before it has returned. The map must
    // cope with that and still tell each part once, in order.
    Lua(R"(told = ''
        function Story.LoadStory(id)
            local story = {}
            for _, hook in ipairs{'OnStageStart', 'OnStageEnd'} do
                story[hook] = function()
                    told = told .. hook .. ' ' .. id .. ', '
                    story.obj:OnStoryFinish()
                end
            end
            return story
        end)");
    ComeFromFirstWin(201);
    EXPECT_EQ(Lua("return told").ToString(), "OnStageEnd 201, OnStageStart 202, ");
    // The end of the opening words of 202 must not be taken for the end of the stage, however
    // often its page is opened again.
    for (const int page : {0, 1, 0}) TapDot(page);
    EXPECT_THAT(Lua("return told").ToString(), Not(HasSubstr("OnStageEnd 202")));
}

TEST_F(Campaign, TheChestsFormMarksTheChestThatWasClaimed) {
    EnterGame();
    Lua(kWatchClaims);
    // Holds back the claim that the map makes by itself, so that the chest is still closed when
    // the form opens.
    Lua("HoldClaims = true");
    OpenMap();
    EXPECT_TRUE(Find("img_baoxiangtixing"));
    EXPECT_THAT(TextsAfter("btn_tongguanbaoxiang"),
                testing::AllOf(HasSubstr("The empire totters"), HasSubstr("Coins×3000")));

    EXPECT_THAT(TextsAfter("cav_jiangli"), HasSubstr("Pay for nearly everything."));
    EXPECT_EQ(TextOf("lbl_yongyou02"), ToText(Gold()));
    EXPECT_FALSE(Find("img_jinbi"));
    PressKey(Key::Escape);

    EXPECT_THAT(TextsAfter("tbn_tgjl02"), HasSubstr("Whetstone×2"));
    Reconnect();
    EXPECT_THAT(Texts(), HasSubstr("Whetstone×2")) << "The player has chosen that chest";
    // The first chest is claimed, the third one chosen, and only then does the answer come. It
    // must mark the chest that was claimed and not the one now chosen, hence "Claimed/Not
    // claimed".
    Tap("tbn_tgjl01");
    Tap("btn_lingqu");
    Tap("tbn_tgjl03");
    Lua("Claimant:OnAwardSuc()");
    EXPECT_EQ(TextOf("lbl_txt01") + "/" + TextOf("lbl_txt03"), "Claimed/Not claimed");
    EXPECT_THAT(Texts(), HasSubstr("Coins +3000"));
    EXPECT_FALSE(Find("img_baoxiangtixing"));
    EXPECT_THAT(TextsAfter("btn_lingqu"), HasSubstr("This chest takes 10 stars."));
    Tap("tbn_tgjl01");
    EXPECT_THAT(TextsAfter("btn_lingqu"), HasSubstr("You have opened this chest."));
    Lua("Claimant:ShowStoryOneByOne('So it was.')");
    Rest();
    EXPECT_THAT(Texts(), HasSubstr("So it was."));
    PressKey(Key::Escape);
    Rest();
    EXPECT_FALSE(Find("btn_lingqu"));
    EXPECT_TRUE(Find("scl_xuanguan"));
}

TEST_F(Campaign, TheMapShowsWhatItKnowsOfTheChestsUntilTheServerAnswers) {
    EnterGame();
    const auto isChestShownAtOnce = [this] {
        const auto map = MakeRef<game::PvEUI>(false, 0);
        map->Show();
        // Looked up before any rest, so it sees only what the map knows without a new answer. The
        // rest before closing lets the answer arrive for the next map to use.
        const bool isShown = Find("img_baoxiang001") != nullptr;
        Rest();
        map->Close();
        return isShown;
    };
    EXPECT_FALSE(isChestShownAtOnce()) << "Nothing is known yet";
    EXPECT_TRUE(isChestShownAtOnce());
}

TEST_F(Campaign, TheMapKnowsAfterAReconnectionOfAChestThatWasOpenedWithoutAnAnswer) {
    EnterGame();
    Lua(kWatchClaims);
    Lua("HoldClaims = true");
    OpenMap();
    EXPECT_TRUE(Find("img_baoxiangtixing"));
    // Opens the chest on the server past the map, with a callback that does nothing. The reminder
    // stays until the reconnection makes the map ask again.
    Lua("require('script.common.Rpc').call('copy', 'receiveChapterReward', {1, 1}, function() end)");
    Rest();
    EXPECT_TRUE(Find("img_baoxiangtixing"));
    Reconnect();
    EXPECT_FALSE(Find("img_baoxiangtixing"));
}

TEST_F(Campaign, AChestWhoseClaimWasLostOnItsWayOpensAfterTheReconnection) {
    EnterGame();
    Lua(kWatchClaims);
    Lua("HoldClaims = true");
    const int64_t gold = Gold();
    OpenMap();
    Lua("HoldClaims = false");
    Reconnect();
    // The first entry is the claim that was held back, the second the one sent again after the
    // reconnection. Only the second reached the server, so the coins come once.
    EXPECT_EQ(Lua("return Claims").ToString(), "1/1 1/1 ");
    EXPECT_EQ(Gold(), gold + 3000);
}

TEST_F(Campaign, EachKindOfAwardOpensItsOwnDescription) {
    EnterGame();
    OpenMap();
    const std::pair<const char*, const char*> kinds[] = {
        {"tiger_boots", "Tiger Boots\n"}, {"crane_wing", "Crane Wing\n"}, {"chest1", "In this chest"}};
    for (const auto& [id, heading] : kinds) {
        const auto award = data::DropItemInfo::Find(id);
        // Gives the award a name of its own in the form, so that the heading in the description
        // can be told from it. After Escape the heading must be gone and the form still there.
        award->name = "The award";
        game::campaign::Tables().GetPvEChapter(1)->AwardItems1 = data::Rows<data::DropItemInfo>{award};
        TextsAfter("btn_tongguanbaoxiang");
        EXPECT_THAT(TextsAfter("cav_jiangli"), HasSubstr(heading));
        PressKey(Key::Escape);
        Rest();
        EXPECT_THAT(Texts(), testing::AllOf(testing::Not(HasSubstr(heading)), HasSubstr("The award")));
        TextsAfter("btn_qianjin");
    }
}

TEST_F(Campaign, TheTutorialPointsAtAStageOrSendsThePlayerBack) {
    EnterGame();
    // One lesson at a time is made due by its index, and the guide's functions are replaced by
    // some that note their arguments. Stories are switched off, and stage 103 loses its words, so
    // that nothing covers the map when the lesson points.
    Lua(R"(GuideConstants.GUIDE_INDEX_PVE_1, GuideConstants.stage_1 = 50, 103
           function Story.LoadStory() end
           function GuideUtil.main_menu_chose_one_force() end
           function GuideUtil.pve_guide_guanka_pos(x, y, width, height) Pointer = table.concat({x, y, width, height}, ' ') end
           function GuideUtil.pve_guide_detail_force(root, again) Forced = root == again end)");
    game::campaign::Tables().GetStage(103)->Words = "";
    TapAt(PixelOfBuilding("chuzheng"));
    WaitForScreen("StatePvE");
    Rest();
    EXPECT_EQ(Lua("return Pointer").ToString(), "940 385 160 100");
    OpenStage(103);
    EXPECT_EQ(Lua("return Forced"), Value(true));

    Lua("GuideConstants.GUIDE_INDEX_PVE_1, GuideConstants.GUIDE_INDEX_HERO_SKILL = 0, 51");
    // With the lesson on hero skills due, the way back from the stage goes to the main menu and
    // not to the map.
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");

    const auto hard = game::campaign::Tables().GetPvEChapter(3);
    hard->KingLV = 1;
    hard->ThroughParsed = {};
    Lua(R"(GuideConstants.GUIDE_INDEX_HERO_SKILL, GuideConstants.GUIDE_INDEX_PVE_SIMPLE = 0, 52
           function GuideUtil.pve_simple_open() end)");
    TapAt(PixelOfBuilding("chuzheng"));
    WaitForScreen("StatePvE");
    Rest();
    EXPECT_TRUE(Find("cav_select_normal"));
    EXPECT_FALSE(Find("cav_select_easy"));
}

using CampaignParts = ScreenTest;

TEST_F(CampaignParts, DotsSlideAndOpenThePageThatTheyShow) {
    const auto dots = MakeRef<game::VxUIPvEPageIndexes>(0, 8, 5);
    std::string lit, first;
    for (const int page : {0, 1, 2, 3, 4, 5, 6, 7, 6, 5, 4, 3, 2, 1, 0, 7}) {
        // Eight pages share five dots, and the page shown is the first page plus the lit dot. Page
        // 4 on the way up gives 1 + 3, and on the way down 3 + 1. The row slides only when the lit
        // dot would reach an end that still hides pages, so a neighbour stays in view.
        dots->UpdateIndex(page);
        lit += ToText(dots->LitDot());
        first += ToText(dots->FirstPage() + 1);
    }
    EXPECT_EQ(lit, "0123333432111104");
    EXPECT_EQ(first, "1111234444432114");

    int opened = -1;
    dots->OnIndexClicked = [&](int page) { opened = page; };
    dots->GetChildAt(1)->TouchClick({});
    // The row starts at page 3 after the jump to the last page, so its second dot stands for page
    // 4.
    EXPECT_EQ(opened, 4);
    dots->Dispose();
}

TEST_F(CampaignParts, TheSweepResultMakesRoomForASecondRow) {
    const auto form = MakeRef<game::PvESweepUI>();
    form->Show();
    EXPECT_EQ(form->Get("cav_diaoluo")->Height(), 200);
    EXPECT_EQ(form->Get("cav_ewai")->Y(), 240);
    EXPECT_EQ(form->Get<ui::UIScrollPan>("scl_shezhi")->ContentHeight(), 340);
}

}  // namespace
}  // namespace tarvex::test
