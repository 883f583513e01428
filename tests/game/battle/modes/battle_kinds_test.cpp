// The battles beyond the campaign, fought from the city's buildings.

#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/convert.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_resources.h"
#include "game/battle/modes/run_time_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/results/guild_copy_battle_result_ui.h"
#include "game/data/campaign/pve_scene_config.h"
#include "game/data/db/static_database.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/devtools/battle/panel_runtime.h"
#include "game/protocol/campaign_records.h"
#include "game/session/game_session.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/icons/hero_icons.h"
#include "support/client/census.h"
#include "support/client/opponents_test.h"
#include "support/client/shown_texts.h"
#include "support/data/tables_test.h"
#include "ui/render/stage/loading.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using enum data::BattleConfigType;

constexpr int kPeachGarden = 101;
constexpr int kGuanYu = 1001, kHuaTuo = 1004, kLancer = 1204, kHuaXiong = 1302;

// Visits a place, starts one of its battles by row and reads the outcome from the screen. The
// helpers here add what the dungeon and a retreat need.
class BattleKinds : public test::OpponentsTest {
protected:
    void SetUp() override { EnterGame(); }

    // The first tap only brings up the question. Its button can be tapped once the screen has
    // settled.
    void Retreat() {
        TapRetreat();
        Settle();
        Tap("btn_tui");
    }
    // Closes the newest result form by calling it directly, then waits for the button too, because
    // the screen comes up before the server's answer has filled the page.
    void LeaveDungeonResult() {
        WaitFor("the result", [] { return ui::KeyWindows::Newest<GuildCopyBattleResultUI>() != nullptr; });
        ui::KeyWindows::Newest<GuildCopyBattleResultUI>()->jiesuan();
        ExpectNoBattleOn(kDungeonScreen);
        WaitForElement("btn_zhandou");
    }
    /// Which the sample's layout hides.
    static std::string DungeonsTimeLeft() {
        // Climbs from the button to the form around it and searches from the form's root. It may
        // be called only while the dungeon's page is open.
        Ref<ui::DisplayNode> form = Find("btn_zhandou");
        while (!As<ui::VxUIFormBase>(form)) form = form->Parent();
        return ui::FindUI<ui::UILabel>(*Cast<ui::VxUIFormBase>(form)->root, "lbl_zi08")->Text();
    }
    void AttackDungeon() {
        Tap("btn_zhandou");
        WaitForBattle();
    }
};

TEST_F(BattleKinds, CanBeLeftByEscapeOnceNoResultOfTheScriptsLiesInFront) {
    struct Kind {
        Place place;
        const char* result;
    };
    // Each result is Lua code that becomes the body of the script's show function. One puts up a
    // small form and one a canvas that stops touches, while an empty body shows nothing at all.
    const Kind kinds[] = {
        {kArena,
         "result = VxUIFormBase() result.IsFullScreen = false "
         "result:LoadFromFile('/ui_edit/xml/tarvex/gallery/note.gui.xml', true) result:Show()"},
        {kLair,
         "result = CommonUI.Editor.UI.UECanvas() result.TouchStopHere = true "
         "VxUI.UIStage.Instance:UILayerAddChild(result)"},
        // As after a refused call
        {kChronicles, ""},
    };
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.place.screen);
        Lua(fmt::format("require('script.State.StateOpponents.Result').show = function() {} end", kind.result));
        Visit(kind.place);
        Fight(2);
        KillAll(kOurs);
        // The battle panel has gone, but the battle itself is not over yet: it waits for its
        // result to be left.
        WaitFor("the end", [] { return !PanelBaseBattle::IsInstance() && !ui::Loading::IsRunning(); });
        // Tests for a first character, so the kind with no result skips this part. For the others
        // Escape must not end the battle while something still lies in front.
        if (*kind.result) {
            Settle();
            PressKey(engine::Key::Escape);
            Settle();
            EXPECT_TRUE(BattleMgr::Instance().IsInBattle());
            Lua("result:RemoveFromParent(true)");
        }
        PressKey(engine::Key::Escape);
        ExpectNoBattleOn(kind.place.screen);
        ReturnToCity();
    }
}

TEST_F(BattleKinds, EachIsFoughtFromTheCityAndNothingPilesUp) {
    struct Kind {
        Place place;
        int row;
        const char* title;
        data::BattleConfigType config;
        bool isPVP, mayRetreat;
    };
    // Whether a battle counts as PVP does not follow from its config: "Pillage" and "Drill" share
    // Defalut, yet only the second is one.
    const Kind kinds[] = {
        {kArena, 1, "Arena", PVPArena, true, false},
        {kWarlords, 1, "An even match", PVPHegemony, false, false},
        {kWarlords, 2, "Pillage", Defalut, false, false},
        {kWarlords, 3, "Ambush", PVPRandom, true, false},
        {kWarlords, 4, "Challenge", PVPOther, false, false},
        {kGuild, 2, "Sparring", PVPExchange, false, false},
        {kGuild, 3, "Drill", Defalut, true, true},
        {kNorth, 1, "Ye Castle", PVPNorth, false, true},
        {kLair, 3, "Lu Bu", WordBoss, true, true},
        {kChronicles, 2, "One Against All 1/1", PVETime, false, true},
    };
    const auto fight = [&](const Kind& kind, int round) {
        SCOPED_TRACE(kind.title);
        // Rounds 0 and 2 are meant to be won, and round 1 lost.
        const bool toWin = round % 2 == 0;
        Visit(kind.place);
        Fight(kind.row);
        const Weak<KilnBaseBattle> battle = BattleMgr::Instance().clientBattle;
        // The arena names its opponent's battle "Rematch" from the second round on, as the player
        // has met him by then.
        EXPECT_EQ(Battle().GetStageName(), kind.place.screen == kArena.screen && round > 0 ? "Rematch" : kind.title);
        EXPECT_EQ(BattleMgr::Instance().battleConfig, kind.config);
        EXPECT_EQ(BattleMgr::Instance().isPVP(), kind.isPVP);
        // The kinds that allow a retreat are left by it in rounds 0 and 2 and fought to a defeat
        // in round 1. In the others the tap must change nothing, not even pause the fight.
        if (kind.mayRetreat && toWin) {
            Retreat();
            ExpectNoBattleOn(kind.place.screen);
        } else {
            if (!kind.mayRetreat) TapRetreat();
            EXPECT_FALSE(Battle().IsPause());
            KillAll(toWin ? kEnemy : kOurs);
            EXPECT_EQ(ReadResult(kind.place), toWin ? "Victory" : "Defeat");
        }
        ReturnToCity();
        // Scripts may still hold the battle through handles they no longer use. Without this
        // collection the check below could fail for a battle that nobody needs.
        Lua("collectgarbage()");
        EXPECT_TRUE(battle.expired());
    };
    AllowError("NoteException");
    // The server knows no lord with the number 9. Both entries must say so in their own words and
    // leave no battle behind.
    const auto callOnAnUnknownLord = [&] {
        Visit(kArena);
        Lua("require('script.State.StateOpponents.Fights').arena({number = 9, name = '', head = '', sex = 1, level = "
            "1})");
        WaitFor("the refusal", [] { return Contains(test::Texts(), "There is no such lord."); });
        Lua("require('script.State.StateOpponents.Fights').castle({number = 9, name = '', head = '', sex = 1, level = "
            "1})");
        WaitFor("the other refusal", [] { return Contains(test::Texts(), "The attack could not begin."); });
        ExpectNoBattleOn(kArena.screen);
        ReturnToCity();
    };

    test::Census reference;
    for (int round = 0; round < 3; ++round) {
        for (const Kind& kind : kinds) fight(kind, round);
        callOnAnUnknownLord();
        Settle();
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
        const test::Census census = test::TakeCensus();
        // After a victory and a defeat of each kind, everything has been used once, and so has been loaded.
        if (round < 2) reference = census;
        // In rounds 0 and 1 the census is compared with itself and cannot fail. Only round 2 is a
        // real test, measured against round 1.
        for (const auto& [what, count] : census) EXPECT_LE(count, reference[what]) << what;
    }
}

TEST_F(BattleKinds, TheCountdownDecidesEachInItsOwnWay) {
    AllowError("NoteException");
    // Four of ours meet three, and two of them fall.
    Visit(kArena);
    Fight(1);
    const UnitDimics ours = Battle().GetForceUnit(kOurs);
    for (const int i : {0, 1}) Kill(*ours[i]);
    // The two must be dead but not yet removed, or the case would not arise: the count still says
    // four, while only two are alive against three.
    WaitFor("the deaths", [&] { return ours[0]->isRealDead && ours[1]->isRealDead; });
    ASSERT_EQ(Battle().GetOurRemainUnitCount(), 4) << "they still lie there";
    // Going by that count, four against three would win. Going by the living, two against three
    // lose, which is what must happen.
    Battle().CountDownOver();
    EXPECT_EQ(ReadResult(kArena), "Defeat");

    Fight(1);
    // The same opponents with nobody fallen: four against three, so the larger number decides.
    Battle().CountDownOver();
    WaitForElement("lbl_outcome");
    EXPECT_THAT(TextOf("lbl_detail"), testing::HasSubstr("count of heroes"));
    EXPECT_EQ(ReadResult(kArena), "Victory");

    // Four meet four.
    Fight(2);
    // Some fighting is needed, since with equal numbers the damage decides and nobody has done any
    // at the start.
    RunFrames(20);
    ASSERT_EQ(Battle().GetOurRemainUnitCount(), Battle().GetEnemyRemainUnitCount());
    Battle().CountDownOver();
    // The sign tells who has done more damage. Who leads is left to the fight, so the expected
    // outcome is derived from it, and a draw is ruled out first.
    const int64_t lead = Battle().GetPKDamage();
    EXPECT_NE(lead, 0);
    WaitForElement("lbl_outcome");
    EXPECT_THAT(TextOf("lbl_detail"), testing::HasSubstr("damage"));
    EXPECT_EQ(ReadResult(kArena), lead > 0 ? "Victory" : "Defeat");
    ReturnToCity();

    Visit(kChronicles);
    Fight(1);
    KillAll(kEnemy);
    WaitFor("the second wave", [] { return Battle().StageIndex() == 1 && IsFighting(); });
    // The first wave has been won, but time running out in the second still loses the whole
    // battle.
    Battle().CountDownOver();
    EXPECT_EQ(ReadResult(kChronicles), "Defeat");

    Fight(2);
    KillAll(kEnemy);
    // A new enemy under the key 10 shows that a fallen one has been replaced. Here lasting until
    // the time is up is a victory, unlike in the battle before.
    WaitFor("a replacement", [] { return Battle().enemySide.formteUnitDic.contains(10); });
    Battle().CountDownOver();
    WaitForElement("lbl_outcome");
    EXPECT_THAT(TextOf("lbl_prizes"), testing::EndsWith(" ×3")) << "all that the server grants";
    EXPECT_EQ(ReadResult(kChronicles), "Victory");

    // The stage now rests.
    Choose(2);
    WaitFor("the refusal", [] { return Contains(test::Texts(), "Come back in"); });
    ExpectNoBattleOn(kChronicles.screen);
}

TEST_F(BattleKinds, ASideWhoseLastHaveFallenLosesAlsoIfTheTimeIsUpBeforeTheyLeave) {
    std::vector<bool> results;
    // Records each outcome as it is announced. The list at the end therefore also proves that each
    // battle announces its end once, and not a second time when the clock runs out.
    SignalSlot::Instance().BattleGameOverEvent.Add(this, [&](bool won) { results.push_back(won); });
    // In the one, our four would outnumber the three; in the other, lost time is a lost battle.
    for (const auto& [place, row, fallenForce] : {std::tuple{kArena, 1, kOurs}, std::tuple{kWarlords, 2, kEnemy}}) {
        Visit(place);
        Fight(row);
        const UnitDimics fallen = Battle().GetForceUnit(fallenForce);
        KillAll(fallenForce);
        WaitFor("the deaths", [&] { return std::ranges::all_of(fallen, &data::TarvexUnitDimic::isRealDead); });
        // So little time is left that it runs out with the next frame, while the fallen still lie
        // there. Waiting longer would let the ordinary end of the battle come first.
        Require(PanelBaseBattle::Get()).battleTimeCD = 0.001f;
        ReadResult(place);
        ReturnToCity();
    }
    EXPECT_THAT(results, testing::ElementsAre(false, true));
}

TEST_F(BattleKinds, TimeRunsOutAlsoForAMonsterThatAScriptSendsAgain) {
    Visit(kLair);
    // Kept in a global, so both battles get the very same monster and not a fresh copy.
    Lua("boss = HeroMonsterConfig.QueryHeroMonsterByID(2001):GetUnitDimic()");
    // The monster is killed first and then sent again, so whatever its death left on it goes into
    // the second battle, where only the clock can end the fight.
    for (const bool isKilled : {true, false}) {
        Lua(R"(local formations = GameDataManager.Instance.formationData
            BattleMgr.Instance:BattlePVPCommonInit(
                formations:GetMyFormationDetail(formations:GetDefaultFormation()), {boss},
                function() BattleMgr.Instance:BattleExit() end, '', 1, false, false, false, false, false, false, nil))");
        WaitForBattle();
        if (isKilled) {
            KillAll(kEnemy);
        } else {
            Require(PanelBaseBattle::Get()).battleTimeCD = 0.001f;
            RunFrames(3);
            EXPECT_TRUE(Battle().IsOver());
        }
        WaitFor("the end", [] { return !BattleMgr::Instance().IsInBattle(); });
    }
}

TEST_F(BattleKinds, TheDungeonsPageAndBattleOpenAlsoIfTheConnectionBreaks) {
    for (const char* error : {"connection to the router was lost", "IceException"}) AllowError(error);
    const auto hangUp = [] { rpc::GameSession::Instance().HangUp(); };
    // Makes the function callable from Lua, so that the script below can break the connection at
    // an exact point.
    app::TarvexLuaEngine::Lua()->Set("HangUp", ToValue(std::function<void()>(hangUp)));
    // Works once: the wrapper puts the original back, makes the call and hangs up right after it,
    // so the answer finds no connection.
    Lua("Rpc = require 'script.common.Rpc' call = Rpc.call function Rpc.call(...) Rpc.call = call call(...) HangUp() "
        "end");
    Visit(kGuild);
    Choose(1);
    WaitForElement("btn_zhandou");
    Settle();
    // The second break comes just before the attack, so the call that begins the battle has to
    // cope with a lost connection as well.
    hangUp();
    TapAt(PixelOf(*Find("btn_zhandou")));
    WaitForBattle();
    EXPECT_EQ(Battle().GetStageName(), "Fort");
}

TEST_F(BattleKinds, TheDungeonsMonstersKeepTheirWounds) {
    Visit(kGuild);
    // Lua evaluates the right side before it assigns, so call receives the original function
    // although Rpc.call is replaced in the same statement. Until it is put back, no call is sent
    // or answered.
    Lua("Rpc = require 'script.common.Rpc' call, Rpc.call = Rpc.call, function() end");
    Choose(1);
    WaitForElement("lbl_lueduoding");
    EXPECT_FALSE(Find("btn_zhandou")) << "The server has yet to answer";
    Tap("btn_fanhui");
    WaitForScreen(kGuild.screen);
    Lua("Rpc.call = call");
    Choose(1);
    WaitForElement("btn_zhandou");
    EXPECT_EQ(DungeonsTimeLeft(), "1 d 6 h");
    EXPECT_FALSE(Find("lbl_zi09"));
    auto& game = data::GameDataManager::Instance();
    // The open page has to follow the data without being visited again. A name appears at once,
    // and an empty name removes both the name and the portrait.
    game.RefreshGuildCopyInfo(MakeRef<data::GameDataManager::GuildCopyInfos>("Mi Zhu", "male002", 2));
    EXPECT_EQ(TextOf("lbl_zi09"), "Mi Zhu");
    game.RefreshGuildCopyInfo(MakeRef<data::GameDataManager::GuildCopyInfos>("", "male002", 2));
    EXPECT_FALSE(Find("lbl_zi09") || Find("cav_touxiang"));

    AttackDungeon();
    EXPECT_EQ(Battle().GetStageName(), "Fort");
    EXPECT_EQ(Unit(kEnemy, kHuaXiong).lootList.size(), 2u);
    TapRetreat();
    EXPECT_FALSE(Battle().IsPause());
    Kill(Unit(kEnemy, kLancer));
    // A blow of 2500 against at most 3500 leaves him wounded but alive, so the next attack has
    // something to carry over.
    Unit(kEnemy, kHuaXiong).XUnit->OnSoloOver(2500);
    Battle().CountDownOver();
    WaitForElement("lbl_shengli_gold");
    EXPECT_EQ(TextOf("lbl_shengli_gold"), "2000");
    // Read from the unit and not calculated, because the fight may have wounded him besides the
    // blow.
    const int left = Unit(kEnemy, kHuaXiong).RemainHP();
    LeaveDungeonResult();

    AttackDungeon();
    // The lancer killed in the first attack does not come back, so only the wounded one is left.
    EXPECT_EQ(Battle().GetEnemyRemainUnitCount(), 1);
    EXPECT_EQ(Unit(kEnemy, kHuaXiong).InitHP, left);
    // He starts with what he had left, while his maximum stays at 3500. His present health may
    // already be lower, as the fight has begun.
    EXPECT_LE(Unit(kEnemy, kHuaXiong).RemainHP(), left);
    EXPECT_EQ(Unit(kEnemy, kHuaXiong).XUnit->MaxHP(), 3500);
    KillAll(kOurs);
    LeaveDungeonResult();

    // The server forgets the attack, and so refuses to end it.
    AllowError("NoteException");
    AttackDungeon();
    // Beginning another challenge displaces the attack on the server, while the battle on the
    // screen knows nothing of it.
    Lua("PvESession.TimePvEChallenge(GameDataManager.Instance.formationData:GetDefaultFormation().id, 1, function() "
        "end)");
    Battle().CountDownOver();
    ExpectNoBattleOn(kDungeonScreen);
    WaitForElement("btn_zhandou");

    // Three attacks have begun by now, yet one is left. The next one uses it up, and the tap after
    // that must be refused without starting a battle.
    EXPECT_EQ(TextOf("lbl_zi06"), "1/3");
    AttackDungeon();
    KillAll(kOurs);
    LeaveDungeonResult();
    EXPECT_EQ(TextOf("lbl_zi06"), "0/3");
    Tap("btn_zhandou");
    RunFrames(2);
    EXPECT_THAT(test::Texts(), testing::HasSubstr("no challenges left today"));
    Tap("btn_fanhui");
    WaitForScreen(kGuild.screen);
}

TEST_F(BattleKinds, OddLineUpsAndDungeonsDoNoHarm) {
    // A hero whom the line-up places but lacks is left out.
    AllowError("can't find heroData");
    // Both line-ups are made from the same army, and the hero is then removed from ours alone. His
    // place in the formation remains and points to nobody, so we are one fewer than the enemy.
    Lua(R"(local formations = GameDataManager.Instance.formationData
        local army = formations:GetDefaultFormation()
        local our, enemy = formations:GetMyFormationDetail(army), formations:GetMyFormationDetail(army)
        our.heros:Remove(our:GetHeroData(1004).heroView.id)
        BattleMgr.Instance:PVPInit(our, enemy, nil))");
    WaitForBattle();
    ASSERT_TRUE(IsFighting());
    EXPECT_EQ(Battle().GetOurRemainUnitCount(), Battle().GetEnemyRemainUnitCount() - 1);
    Require(PanelBaseBattle::Get()).battleTimeCD = 0.001f;
    WaitFor("the countdown's end", [] { return Battle().IsOver(); });
    // The battle has been decided but not left. Going to the city at this point must still clear
    // it away.
    Lua("ScreenViewMgr.Instance:NavTo('StateMainMenu')");
    ExpectNoBattleOn("StateMainMenu");

    // So is one in the player's army whom his tables lack.
    const Ref<data::Formation> army = data::CurrentFormations().GetDefaultFormation();
    // A reference into the player's own formation, so the change reaches every battle started from
    // it. The known id has to be put back before the rest of the test goes on.
    std::string& first = army->PosInfo.Values().front()->heroId;
    const std::string known = std::exchange(first, "nobody");
    // One of the four is unknown, so three remain, both in the list of resources and in the battle
    // below.
    EXPECT_THAT(GetFormationResList(*army, true), testing::SizeIs(3));
    StartStage(kPeachGarden);
    EXPECT_EQ(Battle().ourSide.Units().size(), 3u);
    first = known;
    LeaveBattle();

    // A short title, a bonus for one kingdom, and loot with nobody left to carry it
    data::CurrentRole().GetHeroByTemplateId(kGuanYu)->heroConfig->Country = "蜀国";
    const auto reply = MakeRef<protocol::FactionCopyResultView>();
    reply->monsters.emplace_back(MakeRef<protocol::MonsterView>())->id = "8";  // Nobody stands there.
    reply->items.push_back(MakeRef<protocol::ItemView>());
    // The bonus goes to heroes of one kingdom, to which the first hero has just been assigned. The
    // 15 granted here arrives as 1500 in his properties, and the other hero gets 0.
    reply->addType = protocol::AdditionType::SHUGUO;
    reply->addValue = 15;
    BattleMgr::Instance().GuildCopyInit(reply,
                                        data::GuildCopySceneConfig::GetSceneConfigByStageNum(1, 1, "Ye", "45", 1, 1));
    // Checked without waiting, since the battle's data is complete as soon as the call returns,
    // before anything has loaded.
    ASSERT_TRUE(BattleMgr::Instance().isEnter);
    EXPECT_EQ(Battle().GetStageName(), "Ye");
    EXPECT_EQ(Battle().GetEnemyRemainUnitCount(), 0);
    // The reply lists none of the dungeon's own monsters as alive, so its lord counts as fallen
    // from the start and the loot has no carrier.
    EXPECT_TRUE(Battle().enemySide.lorderUnitDimic->isBossDead);
    EXPECT_EQ(Unit(kOurs, kGuanYu).prop->ExtraAddDamage, 1500);
    EXPECT_EQ(Unit(kOurs, kHuaTuo).prop->ExtraAddDamage, 0);
    WaitForBattle();
    Lua("ScreenViewMgr.Instance:NavTo('StateMainMenu')");
    ExpectNoBattleOn("StateMainMenu");

    // Eight lords, of whom two have fallen, and a monster that the tables lack
    AllowError("names the unknown monster 7");
    // The doubled braces are fmt's way of writing single ones, so each row holds "{7,1};{2006,4}":
    // one monster that does not exist and one that does.
    for (int scene = 1; scene <= 8; ++scene) {
        test::RunSql(data::StaticDatabase::dbpath(),
                     fmt::format("insert into copyScene (StageID, StageNum, Monster, LordID) "
                                 "values (2, {}, '{{7,1}};{{2006,4}}', 2006)",
                                 scene));
    }
    Lua("Util.showGuildCopyInfo(2, 'Keep', 'dungeon', 'dungeon_big', 1, 45, 1, 1, 1499, 3, 0, 0, 2, 'null', 'null', "
        "'null', '')");
    WaitForElement("cav_tu10");
    // Counts the parts around the icon's clickable node. A mark on a fallen lord is one part more
    // than a plain icon has.
    const auto partsOfLord = [](const char* slot) {
        const auto icon = Cast<ui::VxUIHeroIcon>(Find(slot)->GetChildren().back());
        return icon->ClickableNode()->Parent()->GetChildren().size();
    };
    // A lord without a mark sets the measure, so the test does not depend on how many parts an
    // icon is made of.
    const size_t unmarked = partsOfLord("cav_tu05");
    EXPECT_EQ(partsOfLord("cav_tu10"), unmarked + 1);
    EXPECT_EQ(partsOfLord("cav_tu03"), unmarked + 1);
    EXPECT_EQ(partsOfLord("cav_tu04"), unmarked);
    EXPECT_TRUE(Find("img_zhan04") && !Find("img_zhan03") && !Find("img_zhan05"));
    EXPECT_EQ(DungeonsTimeLeft(), "1 d");
    EXPECT_THAT(test::Texts(), testing::HasSubstr("Dungeon 2 names the unknown monster 7."));
}

TEST_F(BattleKinds, AnEntryThatCannotBeginLeavesNoBattle) {
    for (const char* error : {"heroList.Count=0", "no timed stage"}) AllowError(error);
    // The names without local stay global, because the script further down uses them again. The
    // line-up to be emptied comes from a call of its own, so clearing it leaves our own heroes in
    // place.
    Lua(R"(local formations = GameDataManager.Instance.formationData
        army = formations:GetDefaultFormation()
        battles, our, nobody = BattleMgr.Instance, formations:GetMyFormationDetail(army), formations:GetMyFormationDetail(army)
        nobody.heros:Clear()
        battles:PVPInit(our, nobody, function() arenaAnswer = true end)
        battles:ChatQiecuoInit(nobody, our, function(answer) sparAnswer = answer end)
        battles:TimePvEEnter(999, army, nil, nil, nil))");
    // The two entries answer differently: the arena's callback is not called at all, while the
    // sparring one is called with true.
    EXPECT_EQ(Lua("return arenaAnswer == nil and sparAnswer == true"), true);
    ExpectNoBattleOn("StateMainMenu");

    // A table of monsters of which none is the boss
    Lua(R"(local monster = HeroMonsterConfig.QueryHeroMonsterByID(2001):GetUnitDimic()
        battles:BattlePVPCommonInit(our, {monster}, nil, 'Stray', 1, true, true, false, false, false, false, nil)
        battles:PVPInit(our, our, nil))");
    // Two battles were requested in a row. The title "Stray" below shows that the first goes on
    // and the second request is ignored.
    WaitForFight();
    // With no boss among the monsters there is no quality to name, so joining it to the title must
    // add nothing and raise no error.
    EXPECT_EQ(Lua("return battles.clientPVP.stageName .. battles.clientPVP:GetEnemyQuality()"), "Stray");
    EXPECT_FALSE(Battle().GetEnemyImage());
}

TEST_F(BattleKinds, ATestBattleEndsByItselfAndBringsItsPanelBack) {
    BattleMgr& battles = BattleMgr::Instance();
    // Builds a unit from the monster tables and assigns it to a side, so monsters can fight for us
    // too.
    const auto monster = [](int id, uint8_t force) {
        const UnitDimic unit = data::HeroMonsterConfig::QueryHeroMonsterByID(id)->GetUnitDimic();
        unit->force = force;
        return unit;
    };
    // Set before the call, which does not take the scene as an argument.
    battles.sceneID = 1;
    battles.InitRuntime({monster(2001, kOurs), monster(2006, kOurs)}, {}, {monster(2002, kEnemy)}, {}, true, true);
    WaitForFight();
    // Two monsters were handed in for our side, but they claim the same position, so only one of
    // them takes part.
    EXPECT_EQ(Battle().GetRemainUnitCount(kOurs), 1) << "both have one position";
    battles.BattleAs<RunTimeBattle>()->OurAddMaxMP();
    EXPECT_EQ(Unit(kOurs, kHuaXiong).RemainMP(), 1000);
    // Nobody is killed by the test, so the battle has to run to its own end. After that the panel
    // it was started from must be back and the one for controlling units gone.
    ExpectNoBattleOn("StateMainMenu");
    EXPECT_TRUE(game::PanelRuntime::IsInstance());
    EXPECT_FALSE(PanelUnitControl::IsInstance());
}

}  // namespace
}  // namespace tarvex::battle
