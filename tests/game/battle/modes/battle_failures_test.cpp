// Whatever goes wrong in a battle, the player ends up on a screen that works, and nothing is left behind.

#include "app/assets/assets_version_checker.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "core/io/file.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/services/pve_session.h"
#include "platform/engine/time.h"
#include "support/client/census.h"
#include "support/client/client_battle_test.h"
#include "support/server/relay.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/ui_stage.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::battle {
namespace {

using data::PvEStageData;

constexpr int kOneScene = 101, kTwoScenes = 103;
constexpr int kSpearman = 1201, kPriest = 1203;

// Each test enters the game, breaks one thing and follows the battle either to its fight or to the
// screen it falls back to.
class BattleFailures : public test::ClientBattleTest {
protected:
    void SetUp() override { EnterGame(); }

    static void Lua(const std::string& code) { app::TarvexLuaEngine::Lua()->DoString(code); }
    // Waits for the battle to end before it waits for the screen, then checks what an aborted
    // battle could leave behind: the entry flag, a changed time scale and the battle panel.
    void ExpectNoBattleOn(const std::string& screen) {
        WaitFor("the battle's end", [] { return !BattleMgr::Instance().IsInBattle(); });
        WaitForScreen(screen);
        EXPECT_FALSE(BattleMgr::Instance().isEnter);
        EXPECT_EQ(engine::Time::Scale(), 1);
        EXPECT_FALSE(PanelBaseBattle::IsInstance());
    }

    // Returns only once the fighting has stopped. Two calls in a row therefore win two scenes,
    // because the second begins by waiting for the next fight.
    void WinScene() {
        WaitForFight();
        KillAll(kEnemy);
        WaitFor("the scene's end", [] { return !IsFighting(); });
    }
};

TEST_F(BattleFailures, ABattleThatCannotGoOnLeadsBackToWhereItBegan) {
    for (const char* error : {"cannot go on", "Entering a battle", "AddXUnit error", "999", "NoteException"}) {
        AllowError(error);
    }
    // Each fault strikes at a different depth: the list of scenes, the file of the first scene,
    // and the template of a single unit in it.
    const std::pair<const char*, void (*)(PvEStageData&)> faults[] = {
        {"no scenes", [](PvEStageData& stage) { stage.Scenes.clear(); }},
        {"no scene file", [](PvEStageData& stage) { stage.Scenes[0]->sceneConfig->ResID = 999; }},
        {"no unit template", [](PvEStageData& stage) { stage.Scenes[0]->BossUnitDimic->templateID = 999; }},
    };
    for (const auto& [name, fault] : faults) {
        SCOPED_TRACE(name);
        StartStage(kOneScene, fault);
        ExpectNoBattleOn(kLobby);
    }
    // With its scenes cleared the stage counts 0, so even scene 0 lies out of range.
    EXPECT_TRUE(log.Contains("Stage 101, scene 0 out of stage count 0"));

    // The first scene is sound here, so the fault shows only after a win, when a battle that has
    // already been fought has to be given up.
    StartStage(kTwoScenes, [](PvEStageData& stage) { stage.Scenes[1]->sceneConfig->ResID = 999; });
    WinScene();
    ExpectNoBattleOn(kLobby);

    // The server forgets the challenge, and so refuses to rate it.
    StartStage(kOneScene);
    rpc::PvESession::FailPvEChallenge();
    WinScene();
    ExpectNoBattleOn(kLobby);
    EXPECT_TRUE(log.Contains("NoteException"));
}

TEST_F(BattleFailures, MissingArtAndScriptsAreOnlyLogged) {
    for (const char* error :
         {"nowhere", "of this type", "Story", "story", "VxUICache", "IsCanBattle", "GetVIPQuality", "StatePreloader"}) {
        AllowError(error);
    }
    // The templates are changed before the stage starts, since its units are built from them.
    BattleMgr::Instance().TemplatesMgr()->getUnit(kPriest)->UType = zone::UnitInfo::UnitType::TYPE_SUMMON;
    BattleMgr::Instance().TemplatesMgr()->getUnit(kSpearman)->FileName = "/res/tarvex/unit/nowhere.assetBundles";
    game::ScreenViewMgr::UnRegView("StatePreloader");
    // Lua sets the names for which the right side has no value to nil as well, so this one nil
    // removes all four.
    app::TarvexLuaEngine::Lua()->DoString("Story, VxUICache, IsCanBattleAuto, GetVIPQualityName = nil");

    StartStage(kTwoScenes);
    WaitForFight();
    TapAuto();
    // The script that decides on automatic fighting is gone, so the tap must leave it switched off
    // instead of stopping the battle.
    EXPECT_FALSE(Battle().ourSide.isAuto);
    WinScene();
    WinScene();
    WaitForResultForm();
}

TEST_F(BattleFailures, AProgressScreenThatFailsHoldsUpNoBattle) {
    AllowError("a mistake");
    // The screen fails while it is made, on entering, and a moment later inside a routine. The
    // last one raises no error but reports 1 and then falls back to 0.
    for (const char* fault : {"new() error('a mistake')", "OnEnter() error('a mistake')",
                              "OnEnter() Routines.Start(function() Routines.Wait(0.1) error('a mistake') end)",
                              "OnEnter(self) local report = self.base.args[1] report(1) report(0)"}) {
        // Each fault supplies the method's name, parameters and body, so the first becomes
        // "function Progress.new() error('a mistake') end". The earlier view is unregistered
        // first, so that each round registers its own.
        Lua(fmt::format(R"(ScreenViewLayer.UnRegView("StatePreloader")
            local Progress = require("script.common.Screens").register("StatePreloader")
            function Progress.{} end)",
                        fault));
        StartStage(kOneScene);
        WaitForFight();
        EXPECT_TRUE(IsFighting()) << fault;
        EXPECT_FALSE(Find("btn_queding"));
        LeaveBattle();
    }
}

/// A stage's battle waits for its story, until the test calls the script's `Ready`.
class BattlesThatWaitForStories : public BattleFailures {
protected:
    // The script is patched before Begin, because the story has to be loaded through the wrapper
    // for its callback to be caught.
    void SetUp() override {
        EnterGame();
        // The real story is still loaded, but its preloading is replaced by a function that merely
        // keeps the callback in the global Ready. Nothing calls it until a test does.
        Lua(R"(local load = Story.LoadStory
            function Story.LoadStory(id)
                local story = load(id)
                story.PreloadStoryRes = function(ready) Ready = ready end
                return story
            end)");
        Begin();
    }
    // Leaves the battle entered but not yet fought. Ten frames give it time to go wrong if it did
    // not wait for the story.
    void Begin() {
        StartStage(kTwoScenes);
        RunFrames(10);
        ASSERT_TRUE(BattleMgr::Instance().IsInBattle()) << "the script may take its time";
        EXPECT_TRUE(ui::Loading::IsRunning()) << "a second tap would begin a second challenge";
    }
};

TEST_F(BattlesThatWaitForStories, BeginWhereverTheStoryHasLedThePlayer) {
    // Moving to this screen must not cost the player the battle, unlike moving to the city in the
    // next test.
    game::ScreenViewMgr::Instance().NavTo("StateYuanfen");
    RunFrames(10);
    Lua("Ready()");
    WaitForFight();
    EXPECT_TRUE(IsFighting());
    EXPECT_EQ(BattleMgr::Instance().battleConfig, data::BattleConfigType::PVEDuplicate);
}

TEST_F(BattlesThatWaitForStories, AreGivenUpWhenThePlayerGoesToTheCity) {
    game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
    ExpectNoBattleOn("StateMainMenu");
    // The callback outlives the battle it was meant for. Calling it late must neither bring that
    // battle back nor move the player.
    Lua("Ready()");
    ExpectNoBattleOn("StateMainMenu");
}

TEST_F(BattlesThatWaitForStories, LetThePlayerAnswerWhatTheStoryAsksAndGetHisNews) {
    // The form does not fill the screen, so it lies over the waiting battle. The loading indicator
    // has to go, or it would keep the player from answering.
    Lua("local question = VxUIFormBase() question.IsFullScreen = false "
        "question:LoadFromFile('/ui_edit/xml/tarvex/gallery/note.gui.xml', true) question:Show()");
    RunFrames(2);
    EXPECT_FALSE(ui::Loading::IsRunning());
    const auto news = ui::UIStage::Instance().GetUIAlertLayer();
    ASSERT_EQ(news->NumChildren(), 0);
    Lua("BubbleItemTips.Show('ref', 2)");
    WaitFor("the gain", [&] { return news->NumChildren() > 0; });
}

TEST_F(BattlesThatWaitForStories, GiveWayToTheNextWhichGivesWayToNone) {
    BattleMgr& battles = BattleMgr::Instance();
    EXPECT_EQ(battles.battleConfig, data::BattleConfigType::Defalut);
    Lua("VxUI.Loading.StopLoading(nil)");  // As a story does that shows no form.
    StartStage(kOneScene);
    // Held weakly, so that the test itself does not keep the battle alive while it compares
    // identities.
    const Weak<KilnBaseBattle> next = battles.clientBattle;
    Lua("Ready()");
    // StoryEnter is tried once during loading and once during the fight. Both times the current
    // battle must remain the very same object, not merely one of the same kind.
    battles.StoryEnter();
    EXPECT_EQ(battles.clientBattle, next.Lock()) << "while it loads";
    WaitForFight();
    EXPECT_TRUE(IsFighting());
    battles.StoryEnter();
    EXPECT_EQ(battles.clientBattle, next.Lock()) << "while it is fought";
}

TEST_F(BattlesThatWaitForStories, LoadBehindTheSameScreenAsTheStory) {
    // Ready is handed over as the callback of the story's own preloading, so the battle is
    // released from within the screen that its loading uses too.
    Lua(R"(ScreenViewMgr.Instance:NavToWithArgs("StatePreloader", {"loadStory", Ready, {"/res/tarvex/sound/bg/music_zhucheng.assetBundles"}}))");
    WaitForFight();
    EXPECT_TRUE(IsFighting());
}

TEST_F(BattlesThatWaitForStories, LetThePlayerLeaveTheirProgressScreenIfTheStoryIsNeverReady) {
    // The callback does nothing, so the battle is never told to go on and Escape is the only way
    // out.
    Lua(R"(ScreenViewMgr.Instance:NavToWithArgs("StatePreloader", {"loadStory", function() end, {}}))");
    WaitForScreen("StatePreloader");
    PressKey(engine::Key::Escape);
    WaitForScreen(kLobby);
}

TEST_F(BattleFailures, TheProloguesClosingWordsEndWithTheSession) {
    BattleMgr::Instance().StoryEnter();
    WaitForFight();
    // The condition also acts: it kills the enemies of whichever fight is running, so the test
    // need not know how many scenes come before the words.
    WaitFor("the closing words", [] {
        if (IsFighting()) KillAll(kEnemy);
        return Find("tbx_story") != nullptr;
    });
    rpc::GameSession::Instance().close("Logged in elsewhere");
    Tap("btn_queding");
    ExpectNoBattleOn("StateLogin");
    EXPECT_FALSE(Find("tbx_story"));
}

TEST_F(BattleFailures, LosingTheServerInMidFightLeadsToTheLogin) {
    // Errors are matched by a part of their text, and "onnect" covers both "Connect" and
    // "connect".
    for (const char* error : {"Exception", "onnect"}) AllowError(error);
    StartStage(kOneScene);
    WaitForFight();
    server.KillRouter();
    KillAll(kEnemy);
    // Which questions appear, and in what order, depends on when the loss is noticed. Each check
    // therefore taps whichever of the two buttons is there until the login screen is reached.
    WaitFor("the login screen", [&] {
        for (const char* button : {"btn_quxiao", "btn_queding"}) {
            if (Find(button)) TapAt(PixelOf(*Find(button)));
        }
        return game::ScreenViewMgr::Instance().currentState() == "StateLogin";
    });
    ExpectNoBattleOn("StateLogin");
}

TEST_F(BattleFailures, ABattleStandsStillWhileTheConnectionIsMended) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    // The client reaches the server through the relay, so the connection can be cut while the
    // server itself runs on.
    test::Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    StartStage(kOneScene);
    WaitForFight();
    relay.SetTarget(1);  // Nothing listens there.
    // The target was changed first, since a cut with the old one in place could be mended at once.
    relay.Cut();
    WaitFor("the wait indicator", [] { return Battle().IsPause(); });
    // The pause begins with the wait indicator alone, and the button follows later. The battle
    // must stand still through both, and cancelling lets it go on although nothing has been
    // reconnected.
    EXPECT_FALSE(Find("btn_quxiao"));
    WaitForElement("btn_quxiao");
    EXPECT_TRUE(Battle().IsPause());
    Tap("btn_quxiao");
    WaitFor("the fight to go on", [] { return !Battle().IsPause(); });

    // After a reconnection the game looks for a new version.
    File::WriteAllText(app::ProjectSystem::AssetsRoot() + "/version.json", R"({"Version": "an old one"})");
    // The version just written differs from the running one, so the check asks a question over the
    // fight. Escape has to answer it and end the pause, as the button did before.
    app::AssetsVersionChecker::checkVersion(true);
    WaitForElement("btn_quxiao");
    EXPECT_TRUE(Battle().IsPause());
    PressKey(engine::Key::Escape);
    WaitFor("the fight to go on", [] { return !Battle().IsPause(); });
}

TEST_F(BattleFailures, ABattleThatLoadsLeavesTheWaitIndicatorOfAReconnection) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    test::Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    StartStage(kOneScene);
    relay.Cut();
    // Stalling holds the reconnection open until the checks below are done. Otherwise it might
    // finish before the battle has loaded, and there would be no indicator left to keep.
    relay.SetStalled(true);
    WaitFor("the stage", [] { return PanelBaseBattle::IsInstance(); });
    Settle();
    EXPECT_TRUE(Battle().IsPause());
    EXPECT_TRUE(ui::Loading::IsRunning());
    relay.SetStalled(false);
    WaitForFight();
}

TEST_F(BattleFailures, AWonBattleShowsItsResultWhereverItsEndIsCutOff) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    test::Relay relay(server.RouterPort());
    // The first answers are about the stars, and the next about the end.
    for (const int answersHeard : {0, 1, 2}) {
        SCOPED_TRACE(answersHeard);
        ReconnectThrough(relay);
        WinStages(0);
        StartStage(kOneScene);
        WaitForFight();
        // Set before the last enemies die, because the win itself sends the calls whose answers
        // are to be lost.
        relay.FallSilent(answersHeard);
        KillAll(kEnemy);
        // A swallowed answer means that the server has dealt with the call while the client still
        // waits for it. A cut before that would test a lost request instead.
        WaitFor("the cut", [&] { return relay.HasSwallowedAnAnswer(); });
        relay.SpeakAgain();
        relay.Cut();
        WaitForResultForm();
        data::PvEData& campaign = data::CurrentCampaign();
        EXPECT_EQ(campaign.GetStar({}, kOneScene), 5);
        ASSERT_TRUE(campaign.UntoldWin()) << "The map would not tell what follows it";
        // Marked as told, so that this win cannot stand in for the one that the next round has to
        // record.
        campaign.SetWinTold(*campaign.UntoldWin());
        LeaveBattle();
    }
}

// Round 2 is the measure, because the first round also loads what later battles share. The count
// after round 20 may be lower but not higher.
TEST_F(BattleFailures, NothingPilesUpOverTwentyBattles) {
    constexpr int kRounds = 20, kReferenceRound = 2, kFramesOfFighting = 40;
    test::Census reference;
    for (int round = 1; round <= kRounds; ++round) {
        StartStage(kOneScene);
        WaitForFight();
        for (const UnitDimic& unit : Battle().GetForceUnit(kOurs)) unit->AddMaxMP();
        // Tapped in the first round only, so whatever it brings into being is already part of the
        // reference.
        if (round == 1) TapAuto();
        RunFrames(kFramesOfFighting);
        // Weak references show whether the battle and its hero are really gone. A strong one here
        // would keep them alive and spoil both checks.
        const Weak<KilnBaseBattle> battle = BattleMgr::Instance().clientBattle;
        const Weak<data::TarvexUnitDimic> hero = Battle().OurUnitDimicList().front();
        // A loss costs the player nothing.
        Battle().ShowResult(false);
        WaitForResultForm();
        LeaveBattle();
        Settle();
        // Each round is counted after the same spell of drawing, so that what drawing creates or
        // releases does not differ between the censuses.
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
        // Taking it collects the handles that scripts have dropped.
        const test::Census census = test::TakeCensus();
        // Checked only after the census, since a handle that a script has dropped but not yet
        // collected could still hold the battle.
        EXPECT_TRUE(battle.expired());
        EXPECT_TRUE(hero.expired());
        if (round == kReferenceRound) reference = census;
    }
    // Something that the reference lacks counts as zero there, so a kind of object that first
    // appears in a later round fails as well.
    for (const auto& [what, count] : test::TakeCensus()) EXPECT_LE(count, reference[what]) << what;
}

}  // namespace
}  // namespace tarvex::battle
