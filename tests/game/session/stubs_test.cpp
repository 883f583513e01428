/*
 * Checks the game's services in both directions: what a call sends to the server, and what the
 * caller gets back. Each test starts from a player who has logged in. Most are tables of script
 * lines, run one by one, whose effect is read from the server's record of calls and from the
 * global `Got` that the script's function `f` fills. The rest call the services from native code,
 * or provoke failures and look at toasts, the log and the outcome of a login. The "rehearse" probe
 * comes before the calls that need made-up answers, and tests of a refusal by the server leave it
 * out.
 */
#include "game/data/campaign/time_pve_stage_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/campaign_tables.h"
#include "game/session/services/equip_session.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/trade_sessions.h"
#include "support/rpc/player_test.h"
#include "support/throws.h"

namespace tarvex::rpc {

namespace {

using namespace protocol;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

data::GameDataManager& Game() {
    return data::GameDataManager::Instance();
}

/// A script's call, what the server's generated code makes of it, and what the script's function `f` then finds.
struct Operation {
    // Lua source, run as it stands. It may hold more than one statement, so a row can also set
    // script state that later rows depend on.
    const char* call;
    // Compared as a whole with the one new call the server noted, so it fixes the facet, the
    // operation, and the order and form of the arguments. Operations of the role itself have
    // nothing before the dot.
    const char* received;
    /// A condition on the arguments `a` and `b` of `f`, or null when it is not called.
    const char* result = "a == nil";
};

// Logs a player in before each test and gives the scripts `P`, short for the protocol's types, and
// `f`, which keeps its arguments in `Got`. A call of `f` without arguments leaves an empty table
// there, not nil, so "called with nothing" and "not called" can be told apart.
class Stubs : public test::PlayerTest {
protected:
    void SetUp() override {
        ASSERT_THAT(LoadPlayer(), IsEmpty()) << log.Text();
        Lua("P = com.Tarvex.Protocol function f(...) Got = {...} end");
    }

    // Runs the operations in order on the same session and script state. Each has to cause exactly
    // one call to the server: an extra or a missing one fails the match just as a wrong one does.
    void Check(std::initializer_list<Operation> operations) {
        Probe("rehearse");
        for (const Operation& operation : operations) {
            SCOPED_TRACE(operation.call);
            // Without this reset, the values of the previous row could satisfy the condition of a
            // row whose `f` is not called.
            Lua(std::string("Got = nil ") + operation.call);
            // This has to come before the look at `Got`: nothing else between the call and the
            // condition gives the reply time to arrive.
            EXPECT_THAT(NewCalls(), ElementsAre(operation.received));
            // For "a == 7" the script becomes `local a, b = unpack(Got) assert(a == 7)`. As
            // `unpack` fails on nil, even the default condition "a == nil" proves that `f` was
            // called. A null result turns this round and demands that `Got` is still nil.
            const std::string check = operation.result
                                          ? fmt::format("local a, b = unpack(Got) assert({})", operation.result)
                                          : "assert(not Got)";
            // A condition that does not hold raises a script error, which is recorded here as a
            // failure of this row, and the loop goes on to the next one.
            EXPECT_NO_THROW(Lua(check));
        }
    }

    /// A handler for any operation, which counts its calls.
    auto Counted() {
        // Takes any number of arguments of any type, so one handler fits callbacks with different
        // signatures. It refers to the fixture and must not be called after the test has ended.
        return [this](const auto&...) { ++answers; };
    }

    // Sum of what the handlers added. Some tests add other amounts than 1, so that the total shows
    // which handlers ran.
    int answers = 0;
};

TEST_F(Stubs, Role) {
    PutScript("script.State.StateHeroScan.EventsHeroScanUI",
              "return {new = function() return {Show = function(self, ...) f(...) end} end}");
    Check({
        {"RoleSession.SetName('n', 1, 'code', f)", ".setSexAndName(1, n, code)", "a == 'text'"},
        {"RoleSession.Rename('n', f)", ".rename(n)"},
        {"RoleSession.RandomName(1, f)", ".randomName(1)", "a.code == 'text' and a.value == 7"},
        {"RoleSession.LevelUp(f)", ".levelUp()"},
        {"RoleSession.GetSalary(f)", ".salary()"},
        {"RoleSession.setHeadImage('i', f)", ".setHeadImage(i)"},
        {"RoleSession.setHeadBorder('i', f)", ".setHeadBorder(i)"},
        {"RoleSession.readActivityAnnounce(1, f)", ".readActivityAnnounce(1)", "a == true"},
        {"RoleSession.completeGuide(1, f)", ".completeGuide(1)"},
        {"RoleSession.getDuelStrategyConfig(f)", ".getDuelStrategyConfig()", "a[0].icon == 'text'"},
        {"RoleSession.getActivityAnnounce(f)", ".getActivityAnnounce()", "a[0].content == 'text'"},
        {"RoleSession.getRoleHeros(f, 'r')", ".getRoleHeros(r)", "a.heroEquips[0].heroId == 7"},
        {"RoleSession.getRoleHerosForScan('r', 5)", ".getRoleHeros(r)", "#a.heroList == 1 and b == 5"},
        {"RoleSession.getRoleHerosForScan('r', 0)", ".getRoleHeros(r)", "a and b == nil"},
    });
}

TEST_F(Stubs, Campaign) {
    // An item for the two rows that send a list. It is noted as {i, 0, t, 2, x}: the 0 is a field
    // that is not set here.
    Lua("I = P.ItemView() I.id = 'i' I.templateId = 't' I.num = 2 I.extendsProperty = 'x'");
    // The noted calls also show which arguments stay on the client: `StartChallenge(2, 'f', 1,
    // ...)` sends f and 1 but not the 2, and `BuyChallengeTimes(1, 2, f)` sends only the 1.
    // `StopChallenge(nil)` shows that the call goes out even when nobody wants the answer.
    Check({
        {"PvESession.GetChaptersById(1, f, 0)", "copy.getChapterDetail(1)", "a.chapterId == 7"},
        {"PvESession.GetStage(1, f, 1)", "copy.getSmallCopyViewWithWarmup(1)", "a.copyView.maxTime == 7"},
        {"PvESession.levyCopy(1, f)", "copy.levyCopy(1)", "a == 7"},
        {"PvESession.GetOccupyInfo(f)", "copy.getMyOccupy()", "a == 7 and b == 7"},
        {"PvESession.GetCompleteAwardInfo(1, f)", "copy.getChapterRewardView(1)", "a.totalStar == 7"},
        {"PvESession.GetCopyChallengeInfo('1,2,', f)", "copy.getCopyChallengeInfo(1,2,)", "a == 'text'"},
        {"PvESession.StartChallenge(2, 'f', 1, f, nil)", "copy.beginChallenge(f, 1)", "a.buff == 7"},
        {"PvESession.calculateStar(1, 2, 3.5, 4.5, f)", "copy.calculateStar(1, 2, 3.5, 4.5)", "a == 7"},
        {"PvESession.StopChallenge(f)", "copy.endChallenge()", "a.isFirstOccupy"},
        {"PvESession.StopChallenge(nil)", "copy.endChallenge()", nullptr},
        {"PvESession.FailPvEChallenge()", "copy.failChallenge()", nullptr},
        {"PvESession.BeginChallengeTa(1, f)", "copy.beginChallengeTa(1)", "a.roleID == 'text' and a.roleLevel == 7"},
        {"PvESession.EndChallengeTa(1, f)", "copy.endChallengeTa(1)", "a == 7 and b == 'text'"},
        {"PvESession.GetRmbyPrice({I}, f)", "copy.getYuanbaoPrice([{i, 0, t, 2, x}])", "a == 7"},
        {"PvESession.BuySuccessItems({I}, f)", "copy.buySuccess([{i, 0, t, 2, x}])"},
        {"PvESession.BuyChallengeTimes(1, 2, f)", "copy.buyChallengeChance(1)"},
        {"PvESession.BuyChapterChallengeTimes(1, 2, f)", "copy.buyChapterChallengeChance(1)", "a[0].second == 7"},
        {"PvESession.GetBuyMilitaryOrderView(f)", "copy.getBuyMilitaryOrderView()", "a.militaryOrder == 7"},
        {"PvESession.BuyMilitaryOrder(f)", "copy.buyMilitaryOrder()"},
        {"PvESession.TimePvEChallenge('f', 1, f)", "timeBattle.beginChallenge(f, 1)", "a.movieId == 'text'"},
        {"PvESession.FailTimePvEChallenge()", "timeBattle.failChallenge()", nullptr},
    });
}

TEST_F(Stubs, HeroesItemsAndTrade) {
    // Where a row passes Lua's `error` as a handler, a call of that handler raises an error
    // instead of filling `Got`. The price 5000000000 is above 4294967295, the largest value of 32
    // bits, so it arrives whole only if a wider type carries it all the way.
    Check({
        {"HeroSession.SummonHero(1, f)", "hero.summonHero(1)", "a.name == 'Guan Yu'"},
        {"HeroSession.SetHeroEquip('h', 'e', f)", "hero.setHeroEquip(h, e)"},
        {"HeroSession.removeHeroEquip('h', 'e', f)", "hero.removeHeroEquip(h, e)"},
        {"HeroSession.heroStarUp('h', f)", "hero.heroStarUp(h)"},
        {"HeroSession.heroColorUp('h', f)", "hero.heroColorUp(h)", "a[0].id == 'e1'"},
        {"HeroSession.setHeroAttendant('h', 1, 'a', f)", "hero.setHeroAttendant(h, 1, a)"},
        {"HeroSession.resetAttendant('h', 1, f)", "hero.resetAttendant(h, 1)", "a.specialAttendantId == 7"},
        {"HeroSession.activeHeroRelation('h', 1, 2, f)", "hero.activeHeroRelation(h, 1, 2)"},
        {"HeroSession.getSkillPointInterval(f)", "hero.getSkillPointInterval()", "a == 7"},
        {"HeroSession.getHeroSkillView(f)", "hero.getHeroSkillView()", "a.buyTime == 7"},
        {"HeroSession.heroSkillLevelUp('h', 1, 3, f)", "hero.heroSkillLevelUp(h, 1, 3)"},
        {"HeroSession.buyHeroSkillPoint(f)", "hero.buyHeroSkillPoint()"},
        {"HeroSession.getRecommendFormations(f)", "hero.getRecommendFormations()", "a[0].second == 7"},
        {"HeroSession.awardRecommendFormationAward(1, f)", "hero.awardRecommendFormationAward(1)"},
        {"ItemSession.useItem('i', 2, '', f)", "item.useItem(i, 2, )"},
        {"ItemSession.useItemForLua('i', 2, 'p', nil)", "item.useItem(i, 2, p)", nullptr},
        {"ItemSession.useChestItem('i', 2, f)", "item.useChestItem(i, 2)", "a[0].id == 'e1'"},
        {"ItemSession.sale('i', 2, f, nil)", "item.sale(i, 2)"},
        {"PillageSession.Compose('t', f, error)", "chip.compoundChip(t)", "a == 'text'"},
        {"AuctionSession.getAuctionHouseItems(1, 2, 3, 'k', 4, f)", "auctionHouse.getAuctionHouseItems(1, 2, 3, k, 4)",
         "a.totalItemCount == 7"},
        {"AuctionSession.getMyBidItems(1, 2, 3, 'k', 4, f)", "auctionHouse.getMyBidItems(1, 2, 3, k, 4)",
         "a.coin == 7"},
        {"AuctionSession.getMySellItems(1, 2, 3, 'k', 4, f)", "auctionHouse.getMySellItems(1, 2, 3, k, 4)",
         "a.coin == 7"},
        {"AuctionSession.exchange(5000000000, f)", "auctionHouse.exchange(5000000000)", "a == 7"},
        {"AuctionSession.sell('i', 1, 2, 3, f)", "auctionHouse.sell(i, 1, 2, 3)"},
        {"AuctionSession.buy('i', 1, f)", "auctionHouse.buy(i, 1)", "a.flag == 7"},
        {"AuctionSession.cancelAuction('i', f)", "auctionHouse.cancelAuction(i)"},
    });
}

TEST_F(Stubs, FightsBetweenPlayers) {
    // These values are the caller's own arguments: the id 'r', the name 'n', the 3 and the 9. The
    // server receives only 'r' and 'f' in these rows, and its made-up answers hold 7 and 'text',
    // so the client must have filled in the rival itself.
    constexpr const char* kRival = "a.roleID == 'r' and a.roleName == 'n' and a.roleVip == 3 and a.roleLevel == 9";
    Lua("M = P.MonsterView() M.id = 'm' M.blood = 1 M.anger = 2");
    // The 300 in `endChallenge` arrives as 44, which is 300 - 256: the argument travels as one
    // byte. The row that sets `pvpType` to 2 sends the same `getFightMovie` to another operation,
    // and the type stays 2 for the rows after it.
    Check({
        {"PvPSession.logReport('t', 1, 'p')", "clientLog.report(t, 1, p)", nullptr},
        {"PvPSession.beginChallenge('f', 'r', 'n', 'h', 3, 1, 9, f)", "arenaRank.beginChallenge(r, f)", kRival},
        {"PvPSession.endChallenge('r', 1, 300, f)", "arenaRank.endChallenge(r, 1, 44)", "a == 'text'"},
        {"PvPSession.beginRevenge('f', 'r', 'n', 'h', 3, 1, 9, f)", "arenaRank.beginRevenge(r, f)", kRival},
        {"PvPSession.endRevenge('r', 1, 2, nil)", "arenaRank.endRevenge(r, 1, 2)", nullptr},
        {"PvPSession.beginTournament('r', 'n', 'h', 3, 1, 9, f)", "tournament.beginFightWith(r)",
         "a.roleName == 'Liu Bei' and b.roleName == 'n'"},
        {"PvPSession.endTournament('r', 1, 2, f, 3)", "tournament.endFightWith(r, 1, 2, 3)", "a == 'text'"},
        {"PvPSession.getFightMovie('m', f)", "arenaRank.getFightMovie(m)", "a[0].starCount == 7"},
        {"DataManager.pvp.pvpType = 2 PvPSession.getFightMovie('m', f)", "arenaRank.getCrossMovie(m)", "#a == 1"},
        {"ChatSession.viewEquip('i', f)", "chat.viewEquip(i)", "a.id == 'e1'"},
        {"ChatSession.viewItem('i', f)", "chat.viewItem(i)", "a.id == 'e1'"},
        {"ChatSession.viewHero('h', f)", "chat.viewHero(h)", "a.id == 'h1001'"},
        {"ChatSession.beginChallenge('f', 'r', 'n', 'h', 3, 1, 9, f)", "chat.beginChallenge(r, f)", kRival},
        {"ChatSession.endChallenge('r', 1, 2, f)", "chat.endChallenge(r, 1, 2)", "a == 'text'"},
        {"FactionSession.StartChallenge(f, nil)", "faction.beginChallenge()", "a.addValue == 7"},
        {"FactionSession.EndChallenge({M}, true, false, 3, f, nil)",
         "faction.endChallenge([{m, 1, 2}], true, false, 3)"},
        {"FactionSession.GetRivalFormation('r', f)", "faction.getRivalFormation(r)", "a.roleVip == 7"},
        {"NorthBattleSession.beginChallenge(1, 'r', 'n', 'h', 3, 1, 9, f)", "attackCastle.beginAttackCastle(1)",
         "a.roleID == 'r' and b == 'text'"},
        {"NorthBattleSession.FailChallenge(1)", "attackCastle.exitAttackCastle(1)", nullptr},
        {"MonthBattleSession.beginFight('f', f, nil)", "ladder.beginFight(f)", "a.roleVip == 7"},
    });
}

// The order of the rows matters. The third sets `pvpType` to 2, which is why the same `revenge`
// call goes to `arenaRank.revenge` in the second row and to `arenaRank.crossRevenge` in the
// fourth.
TEST_F(Stubs, FightsThatTheServerPlayedAreReplayed) {
    // The made-up 7 is a win where it counts stars, and a defeat where it is a flag.
    const struct {
        // The result is null in each row: `f` is not called when the answer comes, but the host
        // gets a callback together with the replay.
        Operation operation;
        // In the two rows where `isServerReport` is false, the other two flags equal the third and
        // fourth arguments of the script's call, which are not sent to the server.
        bool isWin, isCompressed, isServerReport;
        // How many arguments come with the replay, not how many the script passed: `Tournament`
        // passes seven and has 4 here.
        size_t arguments;
    } cases[] = {
        {{"PvPSession.challenge('r', 'f', f)", "arenaRank.challenge(r, f)", nullptr}, true, true, true, 1},
        {{"PvPSession.revenge('r', 'f', f)", "arenaRank.revenge(r, f)", nullptr}, true, true, true, 1},
        {{"DataManager.pvp.pvpType = 2 PvPSession.challengeForPVP('r', 'f', true, f)", "arenaRank.crossFight(r)",
          nullptr},
         true,
         true,
         true,
         1},
        {{"PvPSession.revenge('r', 'f', f)", "arenaRank.crossRevenge(r)", nullptr}, true, true, true, 1},
        {{"PvPSession.Tournament('r', 'n', 'h', 3, 1, 9, f)", "tournament.fightWith(r)", nullptr},
         false,
         true,
         true,
         4},
        {{"PvESession.AutoChallengeTa(1, f)", "copy.autoChallengeTa(1)", nullptr}, false, true, true, 1},
        {{"MonthBattleSession.beginFightFromServer('f', false, f, nil)", "ladder.autoFight()", nullptr},
         false,
         false,
         true,
         1},
        {{"FactionSession.getBattleMovie(1, 2, true, false, f)", "faction.lookFactionBattleMovieView()", nullptr},
         true,
         false,
         false,
         0},
        {{"CrossBattleSessionExt.getKnockOutMovie(1, 2, false, true, f)", "tournament.getKnockOutMovie(1, 2)", nullptr},
         false,
         true,
         false,
         0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.operation.call);
        host->replays.clear();
        Check({c.operation});
        // Stops the test when there is no replay, because `front` of an empty list is undefined.
        ASSERT_EQ(host->replays.size(), 1u);
        const BattleReplay& replay = host->replays.front();
        EXPECT_EQ(std::tuple(replay.isWin, replay.isCompressed, replay.isServerReport, replay.arguments.size()),
                  std::tuple(c.isWin, c.isCompressed, c.isServerReport, c.arguments));
        EXPECT_EQ(replay.fightMovie, Bytes{7});
        EXPECT_EQ(replay.soloMovie.size(), 1u);
        EXPECT_TRUE(replay.callback);
    }
}

// Empties eight facets that the login had set, so that a facet found afterwards can only come from
// the scripts' own `InitSession` functions. Each of these must also return a true value, or its
// `assert` fails.
TEST_F(Stubs, ScriptsCanConnectTheServicesThemselves) {
    session.tournament = session.pvp = session.chat = session.auction = session.faction = nullptr;
    session.pillage = session.northBattle = session.hero = nullptr;
    Lua("local session = GameSession.Instance assert(CrossBattleSessionExt.InitSession(session, error))"
        "for _, service in ipairs {PvPSession, ChatSession, AuctionSession, FactionSession, PillageSession,"
        "                          NorthBattleSession, HeroSession} do assert(service.InitSession(session)) end "
        "assert(HeroSession.Load(session, error))");
    for (const auto& facet : {session.tournament, session.pvp, session.chat, session.auction, session.faction,
                              session.pillage, session.northBattle, session.hero})
        EXPECT_TRUE(facet);
}

TEST_F(Stubs, AnArenaOfAnotherKindIsNotToldTheFormation) {
    // The role's probe facet stands in for the arena. The one toast then holds 'r', the rival's
    // id, and no trace of the formation 'f'.
    session.pvp = session.role->ice_facet("probe");
    Lua("DataManager.pvp.pvpType = 3 PvPSession.challenge('r', 'f', f)");
    Settle();
    EXPECT_THAT(host->toasts, ElementsAre("r"));
    log.Clear();
}

// With a `pvpType` that is no number, the two functions fail differently. `challenge` must not
// raise an error to its caller, or this test would end there, while `revenge` must raise one that
// names the odd value. Together they leave one error in the log and send nothing.
TEST_F(Stubs, AnArenaThatCannotBeToldSendsNothing) {
    Probe("rehearse");
    Lua("DataManager.pvp.pvpType = 'odd' PvPSession.challenge('r', 'f', f)");
    EXPECT_THAT(test::ErrorOf([&] { Lua("PvPSession.revenge('r', 'f', f)"); }), HasSubstr("odd"));
    EXPECT_THAT(NewCalls(), IsEmpty());
    EXPECT_EQ(log.Errors().size(), 1u);
    log.Clear();
}

TEST_F(Stubs, ThoseThatOnlyNativeCodeCalls) {
    Probe("rehearse");
    const auto formations = Game().formationData;
    // Holding the old formation keeps its address in use, so the comparison at the end proves that
    // a new object took its place and not that the old one was changed.
    const auto army = formations->GetDefaultFormation();
    int announced = 0;
    // The count goes into the sum of `starUp`'s callback below, which ties the announcement to the
    // moment when that callback runs.
    Game().equipData->eventItemChanged.Add([&](auto) { ++announced; });
    const auto timed = MakeRef<data::TimePvEStageData>(MakeRef<data::TimePvEStage>(), data::TimePvEStageData::Loot{},
                                                       Array<Ref<SceneDuelView>>{}, army, nullptr, "m");
    // The 9 here and the "m" above come back in the noted `uploadFightMovie` call, which shows
    // that the upload takes both from this object.
    timed->validateMovie = {9};

    EquipSession::levelup("e", Counted());
    EquipSession::levelupAuto("e", Counted());
    EquipSession::levelupAll("h", Counted());
    // Adds 1 if one change of an item has been announced by now and the new level is 1. Without an
    // announcement before the callback the product would be 0.
    EquipSession::starUp("e", {"a", "b"}, [&](const auto& view) { answers += announced * view->level; });
    EquipSession::rebuild("e", Counted());
    EquipSession::smelt("e", Counted());
    FormationSession::GetFormationList(Counted());
    FormationSession::UpdateFormationBuff("f", "b", Counted());
    FormationSession::UpdateHeroPos("f", data::Constants::HeroPositionType::H_DOWN, "h", Counted(), {});
    FormationSession::SetMasterSkill("f", 1, 2, Counted());
    FormationSession::ClearFormation("f", Counted(), {});
    FormationSession::LevelUp(formations->GetFormationBuff("b1"), {formations->GetFormationBuff("b2")}, Counted());
    ShopSession::challenge("h", Counted());
    ShopSession::endchallenge(DuelResult::DuelResultNoWinNoFail, Counted());
    EventsSession::levelWealInfo(Counted());
    PvESession::UploadTimePvEBattle(timed);

    // Sixteen calls are made above and sixteen are listed, so each sends exactly one. Their order
    // is left open. The enumerators arrive as numbers: `H_DOWN` as 11 and `DuelResultNoWinNoFail`
    // as 2.
    EXPECT_THAT(NewCalls(),
                testing::UnorderedElementsAre(
                    "equip.levelup(e)", "equip.levelupAuto(e)", "equip.levelupAll(h)", "equip.starUp(e, [a, b])",
                    "equip.rebuild(e)", "equip.smelt(e)", "formation.getFormationList()",
                    "formation.setFormationBuff(f, b)", "formation.setFormationPosition(f, 11, h)",
                    "formation.setFormationSkill(f, 1, 2)", "formation.clearFormation(f)",
                    "item.levelUpFormationBuff(b1, [b2])", "trader.beginChallenge(h)", "trader.endChallenge(2)",
                    "activity.levelWealInfo()", "arenaRank.uploadFightMovie(m, {1, 5, [], [], [9]})"));
    // `Counted` is passed fourteen times and adds 14, and the callback of `starUp` adds the last
    // 1.
    EXPECT_EQ(answers, 15);
    EXPECT_NE(formations->GetDefaultFormation(), army);
    EXPECT_EQ(formations->GetDefaultFormation()->TotalHeroNum(), 4);
}

// Without the stand-ins, the server refuses all of these: the ids are unknown, and the army is empty.
TEST_F(Stubs, ARefusalGoesToTheSessionTheCallerOrBoth) {
    // Empties the army first, so that the fights below are refused. It is settled before the loop,
    // so that its own wait indicator and toasts do not mix with those of the first case.
    FormationSession::ClearFormation("f0", [] {}, {});
    Settle();
    const struct {
        const char* call;
        // How many toasts the refusal causes. Read with `check`, it tells who heard of it: 1 with
        // "not Got" is the session alone, 0 with a filled `Got` is the caller alone, and 1 with a
        // filled `Got` is both.
        size_t toasts;
        // Where both handlers can be given, `error` mostly stands in the place for success, so a
        // filled `Got` can only come from the failure handler. `sale` gets `f` in both places, and
        // "not Got" then shows that neither ran.
        const char* check;
    } cases[] = {
        {"HeroSession.heroStarUp('h', f)", 1, "not Got"},
        {"ItemSession.sale('i', 1, f, f)", 1, "not Got"},
        {"PvESession.StartChallenge(0, 'f', 1, error, f)", 1, "Got[1].reason"},
        {"FactionSession.StartChallenge(error, f)", 1, "Got[1].reason"},
        {"PvESession.BeginChallengeTa(1, f)", 1, "not Got"},
        {"PillageSession.Compose('t', error, f)", 0, "#Got == 0"},
        {"NorthBattleSession.beginChallenge(1, 'r', 'n', 'h', 3, 1, 9, f)", 0, "not Got"},
        {"MonthBattleSession.beginFight('f', error, f)", 0, "Got[1] == 'There is no such army.'"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.call);
        host->toasts.clear();
        Lua(std::string("Got = nil ") + c.call);
        // Looked at before anything settles: the indicator is up as soon as the call is made. The
        // second look shows that a refusal takes it down too.
        EXPECT_EQ(host->WaitIndicators(), 1);
        Settle();
        EXPECT_EQ(host->toasts.size(), c.toasts);
        EXPECT_EQ(host->WaitIndicators(), 0);
        EXPECT_NO_THROW(Lua(fmt::format("assert({})", c.check)));
    }
    log.Clear();
}

// Each fault runs inside `Listener.InitSession`, which is part of the login. A refusal that no
// handler of the script takes, or an error raised in a handler, must then end the login with that
// reason.
TEST_F(Stubs, EndTheLoginWhoseScriptsDoNotHearOfTheirFailure) {
    const std::pair<const char*, const char*> faults[] = {
        {"HeroSession.heroStarUp('h', f)", "does not serve you"},
        {"PvESession.levyCopy(1, f)", "no such stage"},
        {"PvESession.StartChallenge(0, 'f', 1, f, nil)", "no such stage"},
        {"RoleSession.getActivityAnnounce(function() error('a mistake') end)", "a mistake"},
        {"MonthBattleSession.beginFight('f', f, function() error('a mistake') end)", "a mistake"},
    };
    for (const auto& [fault, reason] : faults) {
        // The braces are the place where `fmt` puts the fault, not a Lua table.
        Lua(fmt::format("function Listener.InitSession() {} end", fault));
        EXPECT_THAT(LoadPlayer(), ElementsAre(HasSubstr(reason))) << fault;
        // Takes the toasts out as it checks them, so each fault starts with none. The reason
        // belongs to the login's result alone and must not also be shown as a toast.
        EXPECT_THAT(std::exchange(host->toasts, {}), IsEmpty()) << fault;
    }
    // The counterpart to the faults above: the same refused call, but with a failure handler. The
    // script hears of the refusal and reports its progress, and the login succeeds.
    Lua("function Listener.InitSession(_, progress) PvESession.StartChallenge(0, 'f', 1, f, function() progress(1, '') "
        "end) end");
    EXPECT_THAT(LoadPlayer(), IsEmpty());
    log.Clear();
}

TEST_F(Stubs, VitalityIsSoldUntilTheDaysPurchasesAreUsedUp) {
    Probe("rehearse");
    // The two handlers add 10 and 1, so the 11 below means that each ran once. The request only
    // asks for the current offer; the purchase is not sent until the player confirms.
    PvESession::ReqBuyVit([&] { answers += 10; }, Counted());
    EXPECT_THAT(NewCalls(), ElementsAre("copy.getBuyMilitaryOrderView()"));
    // Empties the host's field before the call, so that the check after the second request shows
    // that no new offer was made.
    std::exchange(host->confirmVitality, nullptr)();
    EXPECT_THAT(NewCalls(), ElementsAre("copy.buyMilitaryOrder()"));
    EXPECT_THAT(host->toasts, ElementsAre("Bought"));
    EXPECT_EQ(answers, 11);

    // The first purchase has used up the day's allowance. This request therefore ends in a dialog,
    // and agreeing to it leads to the VIP screen.
    PvESession::ReqBuyVit({}, {});
    Settle();
    EXPECT_FALSE(host->confirmVitality);
    EXPECT_EQ(Require(host->OpenDialog()).text, "No more today");
    EXPECT_EQ(host->OpenDialog()->confirmLabel, "See VIP");
    host->Answer(true);
    EXPECT_EQ(host->screen, "StateVIP");
    EXPECT_NO_THROW(Lua("assert(DataManager.vip.changeToVip)"));
}

TEST_F(Stubs, TheScriptsSweepAndGetASecondTryAtAStage) {
    const auto stage = MakeRef<data::PvEStageConfig>();
    stage->ID = 101;
    // Runs a sweep twice: once while the scripts lack the function, which must fail, and once with
    // a version that notes its arguments and then fails. It returns the notes, with one part
    // ending in ';' for each try. As it leaves the function defined, it can be used only once for
    // each name in a test.
    const auto triesOf = [&](const char* function, const std::function<void()>& sweep) {
        EXPECT_THAT(test::ErrorOf(sweep), HasSubstr("no function")) << "not the client's own " << function;
        // Doubled braces are `fmt`'s way to write single ones, so Lua sees `table.concat({...}, '
        // ')`. Such a join accepts only strings and numbers, so the stage has to be passed as its
        // id, 101, and not as an object.
        Lua(
            fmt::format("Tries = '' function PvESession.{}(...) "
                        "Tries = Tries .. table.concat({{...}}, ' ') .. ';' error('no') end",
                        function));
        // The failure still reaches the caller after the last try.
        EXPECT_THROW(sweep(), Exception);
        return Lua("return Tries").Text();
    };
    // Two equal parts mean that the same call was made again after the first failure.
    // `SweepChapter` below leaves one part: it gets no second try.
    EXPECT_EQ(triesOf("Sweep", [&] { PvESession::Sweep("ui", stage, 3); }), "ui 101 3;ui 101 3;");
    EXPECT_EQ(triesOf("SweepWithTxt", [&] { PvESession::SweepWithLeftTime("ui", stage, 3, "t"); }),
              "ui 101 3 t;ui 101 3 t;");
    EXPECT_EQ(triesOf("SweepChapter", [&] { PvESession::SweepChapter(2, "ui"); }), "2 ui;");

    // This version succeeds, and the count stays at 1: the second try follows only a failure.
    Lua("Tries = 0 function PvESession.Sweep() Tries = Tries + 1 end");
    PvESession::Sweep("ui", stage, 3);
    EXPECT_EQ(Lua("return Tries").Real(), 1);
    log.Clear();
}

}  // namespace

}  // namespace tarvex::rpc
