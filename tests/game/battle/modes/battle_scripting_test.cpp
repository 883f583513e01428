// What scripts can do with battles, and what battles ask of scripts.

#include "app/assets/object_pool_mgr.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "core/reflection/convert.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/floating_tips.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/modes/story_pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/setting_data.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/texts.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/protocol/duel_records.h"
#include "platform/engine/time.h"
#include "support/client/client_battle_test.h"
#include "support/client/shown_texts.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;

// A monster has two ids. kSpearmanRow is its row in HeroMonsterConfig, and kSpearman is the
// TemplateID of the unit made from that row. Unit() is asked by template, while a monster duellist
// in a duel report is named by its row.
constexpr int kGuanYu = 1001, kAwakenedGuanYu = 10010001, kSpearman = 1201;
constexpr int kSpearmanRow = 2001;
constexpr int kPeachGarden = 101, kGuangzong = 103;

// The fixture enters the game and gives the scripts a global `battles`. The tests then act from
// both sides: Lua chunks call the manager and the running battle, while C++ reads the battle, the
// screen and the log. Most effects come only after some frames, so a check that depends on loading
// or fighting needs its WaitFor first.
class BattleScripting : public test::ClientBattleTest {
protected:
    void SetUp() override {
        EnterGame();
        Lua("battles = Util.BattleMgr");
    }

    // Every call is a chunk of its own. A `local` ends with it, so whatever a later call needs,
    // such as `battle` or `ran`, has to be a global.
    static Value Lua(const std::string& code) { return app::TarvexLuaEngine::Lua()->DoString(code); }
    static void ExpectTrue(std::initializer_list<const char*> conditions) {
        // The result must equal true itself, so conditions are written as comparisons or boolean
        // members. EXPECT lets the remaining conditions run after one fails, and the printed text
        // tells which it was.
        for (const char* condition : conditions) EXPECT_EQ(Lua(std::string("return ") + condition), true) << condition;
    }

    // Builds a report with Guan Yu first and the spearman second, each with the HP left to him.
    // DuelOf(500, 0) is a duel the spearman did not survive; in DuelOf(1, 1) both still stand.
    static KilnBaseBattle::Duel DuelOf(int ourLastHp, int enemyLastHp) {
        const auto duellist = [](protocol::DuelTemplateType type, int id, int lastHp) {
            const auto unit = MakeRef<protocol::DuelUnitView>();
            unit->type = type;
            unit->templateId = id;
            unit->lastHp = lastHp;
            return unit;
        };
        using enum protocol::DuelTemplateType;
        const auto duel = MakeRef<protocol::SceneDuelView>();
        duel->report = MakeRef<protocol::DuelReportView>();
        duel->report->first = duellist(DuelTemplateTypeHero, kGuanYu, ourLastHp);
        duel->report->second = duellist(DuelTemplateTypeMonster, kSpearmanRow, enemyLastHp);
        return duel;
    }
};

TEST_F(BattleScripting, TheManagerListsResourcesAndAnswersWithoutABattle) {
    // The final `true` makes find compare plain text instead of a pattern. The three calls on
    // `battles` have no battle to act on and must simply return.
    Lua(R"(function has(list, part)
               for _, name in Native.Items(list) do if name:find(part, 1, true) then return true end end
               return false
           end
           battles:BattleContinue() battles:ChangeToWaitState() battles:BattleExit()
           battles:PreloadPoolFormationModel(function() preloads = (preloads or 0) + 1 end))");
    // Comparing GetUnitProp(1001) with itself checks that two calls give two distinct objects, so
    // changing one leaves the other alone. GetOneHero is the exception among these answers:
    // without a battle it has to raise an error, which pcall catches.
    ExpectTrue({"not battles.IsInBattle and battles.clientBattle == nil and not battles.isTroopsPVEBattle",
                "has(battles:GetUnitRes(1001), 'hero_guanyu') and not has(battles:GetUnitRes(1001), 'effect')",
                "#battles:GetUnitTemResList(1001, {100102}, true) < #battles:GetUnitTemResList(1001, {}, true)",
                "#battles:GetFormationResList(GameDataManager.Instance.formationData:GetDefaultFormation(), true) == 4",
                "battles:GetUnitProp(1001) ~= battles:GetUnitProp(1001)", "battles:GetBattleHPRate() == 1",
                "not pcall(battles.GetOneHero, battles)"});
    Lua("battles.battleConfig = BattleConfigType.PVPArena");
    // The HP rate follows battleConfig alone: it was 1 before the arena was chosen and is 2 now,
    // still without a battle.
    ExpectTrue({"battles:GetBattleHPRate() == 2 and battles:GetIsNewSoloResultDeal()"});
    // The pool may be asked for the model only after the preload callback has raised `preloads`.
    WaitFor("the models", [] { return Lua("return preloads == 1") == true; });
    EXPECT_TRUE(app::ObjectPoolMgr::Instance().isContain(GetUnitModelRes(kGuanYu)));

    // The prologue's line-ups: three reinforcements at most, and one monster to a position.
    EXPECT_THAT(StoryPvEData::ParseFormationHeros("{2001,4};2002,0", "2003,2001,2002,2004").Keys(),
                ElementsAre(4, 0, 9, 10, 11));
    // In turn: two monsters on position 4, an entry without a position, and an id that is no
    // number.
    for (const char* lineUp : {"{2001,4};{2002,4}", "{2001}", "{x,1}"}) {
        EXPECT_THROW(StoryPvEData::ParseFormationHeros(lineUp, ""), FormatException) << lineUp;
    }
}

// Two rules meet here: words from OnEnterScene replace the open ones at once, while delayed words
// wait until the open ones have been read.
TEST_F(BattleScripting, WhatAStorySaysTakesThePlaceOfOpenWordsUnlessItComesWithADelay) {
    StartStage(kGuangzong, [](data::PvEStageData& stage) { stage.Scenes[0]->sceneConfig->VSTips = "Words"; });
    WaitFor("the first words", [&] { return Find("btn_skip") != nullptr; });
    // The first words are still open at this point. A single tap must then clear the screen, which
    // it could not do if the new words had been stacked on the old.
    Lua("StoryManager.Instance.currentStory:OnEnterScene(1)");
    Tap("btn_skip");
    EXPECT_FALSE(Find("btn_skip"));
    EXPECT_TRUE(IsFighting());

    // In the prologue the rescuers speak a moment after the first words. What is being read then may hold the battle.
    Lua("battles:ChangeToWaitState() prologue = Story.LoadStory(0) prologue.OnEnterStoryScene('First words')");
    Tap("btn_skip");
    // The tap before this has set the rescuers' words going. Opening the first words again makes
    // them come due while something is being read.
    Lua("prologue.OnEnterStoryScene('First words')");
    RunFrames(20);
    EXPECT_THAT(test::Texts(), testing::HasSubstr("First words"));
    Tap("btn_skip");
    WaitFor("the rescuers' words", [] { return test::Texts().find("Hold on, brother") != std::string::npos; });

    // Whoever leaves hears no more, however much was still to come.
    for (int i = 0; i < 2; ++i) {
        // Each round leaves another set of delayed words pending, so StopStory has to drop more
        // than the latest.
        Lua("prologue.OnEnterStoryScene('First words')");
        Tap("btn_skip");
    }
    Lua("prologue.StopStory()");
    // Long enough for delayed words to appear if any had survived.
    RunFrames(120);
    EXPECT_THAT(test::Texts(), testing::Not(testing::HasSubstr("Hold on, brother")));
}

// Follows one stage through both scenes: a story holds the first fight and directs its units, a
// failing story must not hold the second, and a script finally ends the battle from an event.
TEST_F(BattleScripting, AStoryDirectsTheUnitsAndAFailingOneIsPassedOver) {
    // OnEnterScene is called with a dot, so its first parameter is the scene index and not the
    // table. `entered` is global for the wait below to read.
    Lua(R"(Story.LoadStory = function() return {
        OnEnterScene = function(index) entered = index end} end)");
    const auto talkInEachScene = [](data::PvEStageData& stage) {
        for (const auto& scene : stage.Scenes) scene->sceneConfig->VSTips = "Words";
    };
    StartStage(kGuangzong, talkInEachScene);
    WaitFor("the story", [] { return Lua("return entered == 0") == true; });
    // The empty entry between the two commas adds nobody. Four heroes and two helpers make the six
    // counted below, and three enemies bring all units to nine.
    Lua("battle = battles.clientTroopsPVE battles:AddStoryRescueUnit('M-2005,,M-2006')");
    // These lists count from 0, so index 5 is the sixth unit, the last helper. The lookups by id
    // are read at [1] for the unit, and that is nil when no enemy has the id.
    ExpectTrue(
        {"battle == battles.clientBattle and battles.clientStoryPvE == nil and battle.StageIndex == 0",
         "battles:GetRemainUnitCount(0) == 6 and #battle.OurUnitDimicList == 6",
         "battle.OurUnitDimicList[5].rescueIndex == 13 and #battle:getAllUnits() == 9",
         "battles:GetHeroById(1001)[0].heroConfig.ID == 1001 and battles:GetHeroById(1001)[1].templateID == 1001",
         "battles:GetEnemyById(2003)[1].monsterID == 2003", "battles:GetEnemyById(5)[1] == nil",
         "battles:GetOneEnemy()[1].force == 1", "battle.OurHeadImage ~= nil"});
    // Only the first letter tells this count from GetRemainUnitCount, which includes the helpers
    // and gave 6 just above.
    EXPECT_EQ(Battle().getRemainUnitCount(), 4) << "helpers earn no stars";

    RunFrames(20);
    // The story has not called BattleResume, so the fight must still be held after twenty frames.
    // The kill that follows works all the same.
    EXPECT_FALSE(IsFighting());
    Lua("battles:SecKillUnit('M-2006_200', '2003')");
    WaitFor("the kill", [] { return Battle().GetRemainUnitCount(kEnemy) == 2; });
    // Lua's own `error` serves as OnEnterScene, so the story for the next scene raises as soon as
    // it is entered. The current story is dropped first.
    Lua("StoryManager.Instance.currentStory = nil Story.LoadStory = function() return {OnEnterScene = error} end");
    Lua("battles:BattleResume()");
    EXPECT_TRUE(IsFighting());

    AllowError("OnEnterScene");
    KillAll(kEnemy);
    // Nobody calls BattleResume this time. The fight has to start by itself although the story
    // failed.
    WaitFor("the second fight", [] { return Battle().StageIndex() == 1 && IsFighting(); });
    EXPECT_TRUE(log.Contains("OnEnterScene"));

    // A helper whom a script has marked is announced to the battle's own script.
    const auto scripts = TVXLuaManager::GetInstance().Load("ClientBattle");
    // The `and` yields the TemplateID only if the record already has its XUnit and both carry the
    // same ID; otherwise it yields false. Reading kSpearman therefore proves both.
    scripts->DoString("function OnUnitEnter(record) entered = record.XUnit.ID == record.ID and record.TemplateID end");
    // isEnterAddBuff is the mark that gets the helper announced. Force 0 is our side.
    Lua(R"(local helper = HeroMonsterConfig.QueryHeroMonsterByID(2001):GetUnitDimic()
           helper.force, helper.isEnterAddBuff = 0, true
           battle:AddRescueUnit(helper))");
    RunFrames();
    EXPECT_EQ(scripts->Get("entered").As<int>(), kSpearman);

    // The prophet's men run away, and he fights on.
    Lua("battles:EnermyBackEscape('2001,2003')");
    WaitFor("the flight", [] { return Battle().GetRemainUnitCount(kEnemy) == 1; });
    EXPECT_TRUE(IsFighting());

    // A script may end the battle from within the battle's own step.
    SignalSlot::Instance().BattleGameOverEvent.Add(this, [](bool) { Lua("battles:BattleExit()"); });
    KillAll(kEnemy);
    WaitFor("the end", [] { return !BattleMgr::Instance().IsInBattle(); });
    // The slot is a singleton and outlives the fixture, so the handler registered under `this`
    // must go before the test ends.
    SignalSlot::Instance().BattleGameOverEvent.RemoveAll(this);
    // Time for a result to appear if the exit had not called it off.
    RunFrames(60);
    EXPECT_FALSE(Find("lbl_shengli_gold"));
}

// Seven helpers join the first scene. When the second begins, the original heroes must all still
// be active.
TEST_F(BattleScripting, HelpersForAFullFieldTakeNobodysPlace) {
    StartStage(kGuangzong);
    WaitForFight();
    // Taken before the helpers arrive, so it names only the heroes who started.
    const UnitDimics heroes = Battle().GetForceUnit(kOurs);
    Lua("battles:AddStoryRescueUnit('2001,2001,2001,2001,2001,2001,2001')");
    EXPECT_EQ(Battle().GetRemainUnitCount(kOurs), Count(heroes) + 7);
    KillAll(kEnemy);
    WaitFor("the second scene", [] { return Battle().StageIndex() == 1; });
    WaitForFight();
    for (const UnitDimic& hero : heroes) EXPECT_TRUE(hero->IsActive()) << hero->name;
}

TEST_F(BattleScripting, ScriptsReadTimedStagesAndSetUpBattlesOfTheirOwn) {
    // BattleArena is constructed directly here, so the script itself sets isEnter and clientPVP.
    // The same line-up is passed for both sides.
    Lua(R"(local formations = GameDataManager.Instance.formationData
           army = formations:GetDefaultFormation()
           local loot = {com.Tarvex.Protocol.ItemView()} loot[1].num = 3
           fight = TimePvEStageData(TimePvEStage.QueryTimePvEStageConfig(1), loot, {}, army, nil, '') fight:Load()
           wave = TimePvESceneData(TimePvEScene.GetScenesByStage(1)[1]) wave:Load()
           battles.isEnter = true
           battles.clientPVP = BattleArena()
           battles.clientPVP.stageName = 'Own'
           local ours = formations:GetMyFormationDetail(army)
           battles.clientPVP:setup(ours, ours, function() end, false, true))");
    ExpectTrue({"#fight.Scenes == 2 and #fight.Scenes[0]:GetMonsterDropItems(2001) == 1 and not fight.IsSolo",
                "wave.MonsterDimicDic[7].monsterID == 2004 and #wave:GetMonsterIDList() == 2",
                "wave:GetMonsterDropItems(2004) == nil and #wave:GetNeverEndRescue() == 0",
                "StoryPvEData():ParseFormationHeros('{2001,4}', '2003')[9].ID == 2003"});
    WaitForFight();
    // Setting clientPVP was enough for the manager to report a PVP battle and hand it out as
    // clientBattle. GetOneHero now answers nil, where it raises an error without any battle.
    ExpectTrue({"battles.isPVP and battles.clientBattle:GetStageName() == 'Own'",
                "battles:GetOneHero() == nil and battles:GetPvESingleReports() == nil",
                "battles.clientBattle:GetLootList() == nil"});
}

TEST_F(BattleScripting, TheNextBattleCanBeginFromTheResultOfTheLast) {
    // The callback leaves the finished battle and then starts the next from within itself, with
    // the count as title: challenge(3) plays "3", "2" and "1". With `forgets` set, the new battle
    // begins before BattleExit, so the exit hits the new one.
    Lua(R"(function challenge(bosses)
               local formations = GameDataManager.Instance.formationData
               local ours = formations:GetMyFormationDetail(formations:GetDefaultFormation())
               local boss = HeroMonsterConfig.QueryHeroMonsterByID(2001):GetUnitDimic()
               battles:BattlePVPCommonInit(ours, {boss}, function()
                   if forgets then challenge(1) end
                   battles:BattleExit()
                   if bosses > 1 then challenge(bosses - 1) end
               end, tostring(bosses), 1, false, false, false, false, false, false, nil)
           end)");
    AllowError("There is no screen StatePreloader");
    // The second round removes the preloader screen first; the battles must follow one another
    // without it too.
    for (const char* preparation : {"", "ScreenViewLayer.UnRegView('StatePreloader')"}) {
        SCOPED_TRACE(preparation);
        Lua(std::string(preparation) + " challenge(3)");
        for (const char* title : {"3", "2", "1"}) {
            WaitFor(title, [&] { return IsFighting() && Battle().GetStageName() == title; });
            EXPECT_TRUE(PanelBaseBattle::Get());
            KillAll(kEnemy);
        }
        WaitFor("the end", [] { return !BattleMgr::Instance().IsInBattle(); });
    }
    AllowError("has been left by BattleExit");
    // The second challenge replaces the first before it was fought, which is allowed and must log
    // nothing. Only when it is won does the callback run, start another battle and leave that one
    // at once, and this brings the complaint.
    Lua("forgets = true challenge(1) challenge(1)");
    WaitForFight();
    EXPECT_FALSE(log.Contains("has been left by BattleExit")) << "The second was no mistake";
    KillAll(kEnemy);
    WaitFor("the complaint", [&] { return log.Contains("has been left by BattleExit"); });

    Lua("challenge(1)");
    WaitForFight();
    // Going to another screen must end the battle as well, without its callback having called
    // BattleExit.
    Lua("ScreenViewMgr.Instance:NavTo('StateMainMenu')");
    WaitForScreen("StateMainMenu");
    ExpectTrue({"not battles.IsInBattle"});
}

TEST_F(BattleScripting, AStoryIsForgottenWithItsScriptOnceTheNextIsLoaded) {
    Lua("Story.LoadStory = function() return {} end");
    // Only weak references are held here, so the test itself keeps neither story alive.
    const Weak<StoryScript> first = StoryManager::Instance().LoadStory(1);
    Lua("collectgarbage()");
    // A collection must not take the current story, even though no script variable holds it.
    EXPECT_TRUE(Lua("return StoryManager.Instance.currentStory").As<Ref<StoryScript>>());
    const Weak<StoryScript> second = StoryManager::Instance().LoadStory(2);
    // Loading the second story releases the manager's hold on the first, but what Lua holds goes
    // only with a collection. Both are needed before the first can expire.
    Lua("collectgarbage()");
    EXPECT_TRUE(first.expired());
    EXPECT_FALSE(second.expired());
    ExpectTrue({"StoryScript(3, {isStoryShow = function() return true end}):isStoryShow()"});
}

// Plays one stage with the switches changed, then starts another to see which of them have stayed.
TEST_F(BattleScripting, TheSwitchesObeyTheScriptsAndTheirSettingsOutliveTheBattle) {
    BattleMgr::Instance().loaderMode = LoaderMode::STAGE_CURRENT_ALL;
    BattleMgr::Instance().isSaveReport = true;
    StartStage(kGuangzong);
    WaitForFight();
    // The skip button first asks the global IsCanBattleSkip. A script answering false must leave
    // the fight running.
    Lua("battle = battles.clientBattle function IsCanBattleSkip() return false end battle:OnBtnSkipClicked(nil)");
    std::vector<float> speeds = {engine::Time::Scale()};
    for (int press = 0; press < 3; ++press) {
        Lua("battle:OnBtnAddSpeedClicked(nil)");
        speeds.push_back(engine::Time::Scale());
    }
    // The first value was read before any press. Each press then switches between 3 and 5, so
    // three presses end on 5, which the second battle has to start with.
    EXPECT_THAT(speeds, ElementsAre(3, 5, 3, 5));
    TapAuto();
    // The order matters: the first TryPause pauses and returns true, the second finds the battle
    // paused and returns false.
    ExpectTrue(
        {"battle.IsAuto and battle.IsAddSpeed", "battle:TryPause() and battle.IsPause", "not battle:TryPause()"});

    // Loading the next scene's resources must not take the battle's screen away.
    KillAll(kEnemy);
    WaitFor("the next scene", [] { return Battle().StageIndex() == 1; });
    // Opens the pause dialog while scene 1 is still loading, so that the load finishes beneath it.
    TapRetreat();
    RunFrames(20);
    EXPECT_TRUE(Battle().IsPause()) << "the scene has loaded beneath the pause dialog";
    PressKey(engine::Key::Escape);
    WaitForFight();
    Battle().CountDownOverDetail();
    WaitForResultForm();
    LeaveBattle();
    // Written because isSaveReport was set before the battle began.
    EXPECT_TRUE(File::Exists(app::ProjectSystem::StorageDir() + "/reports/Report_Validate.zip"));

    BattleMgr::Instance().loaderMode = LoaderMode::STAGE_CURRENT_QUEUE;
    StartStage(kPeachGarden);
    WaitForFight();
    EXPECT_EQ(engine::Time::Scale(), 5);
    EXPECT_TRUE(Battle().ourSide.isAuto);
}

// OnDamage fires in the middle of a tick, so what a handler calls here re-enters a battle that is
// still stepping.
TEST_F(BattleScripting, AHandlerInTheMiddleOfATickMayStepTheBattleOrEndIt) {
    StartStage(kPeachGarden);
    WaitForFight();
    TarvexUnit& enemy = *Unit(kEnemy, kSpearman).XUnit;
    // The spearman has to outlive all the blows below, or the battle would end by itself.
    enemy.SetMaxHP(10'000'000);
    app::TarvexLuaEngine::Lua()->Set("duel", DuelOf(1, 1));
    Lua("battle, unit = battles.clientBattle, battles.clientBattle.EnermyUnitDimicList[0].XUnit");
    for (const std::string step : {"battle:BattleContinue()", "battle:LoadBattleSingle(duel, true)",
                                   "unit.TVXScene:BeginFormate()", "battle:Update() battle:Update()"}) {
        SCOPED_TRACE(step);
        // `ran` is set before the step runs, so a blow dealt inside the step does not start it
        // again.
        Lua("ran = false unit.OnDamage:Add(function() if not ran then ran = true " + step + " end end)");
        WaitFor("the blow", [] { return Lua("return ran") == true; });
        WaitForFight();
        RunFrames(20);
        EXPECT_FALSE(Battle().IsOver());
    }
    const int ticks = Battle().Scene()->Tick();
    const Value before = Lua("return battle:GetPKDamage()");
    EXPECT_GT(before.Integer(), 0);
    // Asking for the damage must not step the scene. The growing value further down shows that the
    // fight does go on afterwards.
    EXPECT_EQ(Battle().Scene()->Tick(), ticks);
    RunFrames(40);
    EXPECT_GT(Lua("return battle:GetPKDamage()").Integer(), before.Integer()) << "asking has frozen nothing";

    Lua("unit.OnDamage:Add(function() battle:ShowResult(true) end)");
    WaitForResultForm();
}

TEST_F(BattleScripting, AScriptCanEndABattleWhoseNextSceneStillLoads) {
    StartStage(kGuangzong);
    WaitForFight();
    KillAll(kEnemy);
    // Between scenes StageIndex already names the next one while Scene() is still null. ShowResult
    // has to cope with that gap.
    WaitFor("the loading", [] { return Battle().StageIndex() == 1 && !Battle().Scene(); });
    Lua("battles.clientBattle:ShowResult(true)");
    WaitForResultForm();
}

TEST_F(BattleScripting, ATestBattleWithReservesEndsWithTheLastOfThem) {
    BattleMgr::Instance().sceneID = 1;
    // The lists are our man on the field, no reserves of ours, one enemy on the field and two
    // enemy reserves at positions 9 and 10.
    Lua(R"(local function man(force, position)
               local unit = HeroMonsterConfig.QueryHeroMonsterByID(2001):GetUnitDimic()
               unit.force, unit.index = force, position
               return unit
           end
           battles:InitRuntime({man(0, 0)}, {}, {man(1, 0)}, {man(1, 9), man(1, 10)}, false, false))");
    WaitForFight();
    for (int reserves = 2; reserves >= 0; --reserves) {
        // Reserves count as remaining: 3 at first, then 2, then 1. KillAll reaches only those on
        // the field, so each round lowers the count by one and the last leaves 0.
        EXPECT_EQ(Battle().GetEnemyRemainUnitCount(), reserves + 1);
        KillAll(kEnemy);
        WaitFor("the next", [&] { return Battle().GetEnemyRemainUnitCount() == reserves; });
    }
    EXPECT_TRUE(Battle().IsOver());
}

// The same pair duels three times: for a story, by the arena's rule and by the old rule.
TEST_F(BattleScripting, ADuelRewardsItsWinnerByEitherRule) {
    StartStage(kPeachGarden);
    WaitForFight();
    TarvexUnit& ours = *Unit(kOurs, kGuanYu).XUnit;
    TarvexUnit& enemy = *Unit(kEnemy, kSpearman).XUnit;
    // Lets a report that names the awakened template find the unit that stands on the field under
    // 1001.
    Unit(kOurs, kGuanYu).IsAwaken = true;
    Unit(kOurs, kGuanYu).AwakenTemID = kAwakenedGuanYu;

    // A story's duel only shows the duellists, and then the fight goes on.
    BattleMgr::Instance().LoadBattleSingle(DuelOf(1, 1), true);
    EXPECT_FALSE(IsFighting() || Battle().isCanControlUI);
    EXPECT_TRUE(BattleMgr::Instance().isTroopsPVEBattleStorySingle());
    WaitForFight();
    // Read after the story's duel, as the base for the arena's rewards.
    const int ourMax = ours.MaxHP(), enemyMax = enemy.MaxHP();

    BattleMgr::Instance().battleConfig = data::BattleConfigType::PVPArena;
    Battle().OnOneVsOneOver(DuelOf(1, 1), KilnBaseBattle::kFoughtOut, true);
    // The winner's maximum grows by a fifth and the loser keeps 70% of his: from 1000 each, 1200
    // and 700. The tolerance of 1 allows for rounding.
    EXPECT_EQ(ours.MaxHP(), ourMax + ourMax / 5);
    EXPECT_NEAR(enemy.CurrentHP(), enemyMax * 0.7, 1);

    // The row of this kind asks for the old rule.
    BattleMgr::Instance().battleConfig = data::BattleConfigType::Defalut;
    const auto scripts = TVXLuaManager::GetInstance().Load("ClientBattle");
    scripts->DoString("function OnSoloOver(unit) winner = unit end");
    const KilnBaseBattle::Duel duel = DuelOf(500, 0);
    duel->report->first->templateId = kAwakenedGuanYu;
    Battle().OnOneVsOneOver(duel, KilnBaseBattle::kInstantKill, true);
    // The old rule takes the HP from the report and adds the hero's own recovery, instead of
    // raising his maximum.
    EXPECT_EQ(ours.CurrentHP(), 500 + Unit(kOurs, kGuanYu).prop->RecoverHPStage);
    EXPECT_EQ(scripts->Get("winner").As<TarvexUnit*>(), &ours);
    EXPECT_TRUE(enemy.IsDead());
}

TEST_F(BattleScripting, HeroesObeyTheirTapsAfterADuelAlsoIfASceneBeforeItWasSkipped) {
    StartStage(kPeachGarden);
    WaitForFight();
    Unit(kEnemy, kSpearman).XUnit->SetMaxHP(10'000'000);
    Battle().OnBtnSkipClicked(nullptr);
    // The duel is null here, so the battle must get by without a report.
    Battle().OnOneVsOneOver({}, KilnBaseBattle::kFoughtOut, true);
    EXPECT_FALSE(Battle().IsAuto());
    const data::TarvexUnitDimic& guanYu = Unit(kOurs, kGuanYu);
    guanYu.XUnit->AddMP(guanYu.XUnit->MaxMP());
    // Full MP need not be enough at once, so the test waits until the skill is ready. Launching it
    // then shows that the hero still obeys.
    WaitFor("the skill", [&] { return guanYu.IsCanLaunchBigSkill(); });
    EXPECT_TRUE(guanYu.XUnit->LaunchBigSkill());
}

TEST_F(BattleScripting, ScriptCommandsBecomeTipsAndMalformedOnesAreOnlyLogged) {
    using Tip = std::tuple<int, TipsType, Value>;
    std::vector<Tip> tips;
    SignalSlot::Instance().TipsEvent.Add(this, [&](auto... tip) { tips.emplace_back(tip...); });
    // A command is kind, unit, value. Kind 2 gives HP and 3 gives MP, both with a number. Kind 1
    // takes a text key, whose name decides between down, up and plain tips. The unknown kind 9
    // still makes a tip, with an empty value.
    for (const char* command : {"2,17,350", "3,1,-5", "1,2,COMBAT_DONW", "1,2,HP_UP", "1,2,dodge", "9,3,x"}) {
        RaiseFloatingTip(command);
    }
    AllowError("Malformed");
    // Nothing at all, a missing value, a kind and a unit that are no numbers, and a word where
    // kind 4 needs a number. Each is logged once and adds no tip.
    for (const char* command : {"", "2,17", "x,1,2", "2,y,2", "4,1,fast"}) RaiseFloatingTip(command);
    SignalSlot::Instance().TipsEvent.RemoveAll(this);

    using enum TipsType;
    EXPECT_THAT(tips, ElementsAre(Tip(17, HP, 350), Tip(1, MP, -5), Tip(2, BUFF_DOWN, Msg(BATTLE, "COMBAT_DONW")),
                                  Tip(2, BUFF_UP, Msg(BATTLE, "HP_UP")), Tip(2, BUFF_TIPS, Msg(BATTLE, "dodge")),
                                  Tip(3, BUFF_TIPS, Value())));
    EXPECT_EQ(log.Count("Malformed"), 5);
}

}  // namespace
}  // namespace tarvex::battle
