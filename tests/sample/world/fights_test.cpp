/*
 * Plays a player's fights through the client's sessions and checks what the server grants, counts
 * and refuses: campaign stages, duels, rivals, raids and the dungeon. A fight is mostly a pair of
 * calls, one that begins it and one that reports its result. Answers arrive in callbacks, so a
 * test calls Succeed, or ExpectRefusal where the server should say no, before it reads what they
 * changed. Daily limits are tested by using them up and then beginning a new day with a probe.
 */
#include "core/io/file.h"
#include "core/text/strings.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/pvp_session.h"
#include "game/session/services/rival_sessions.h"
#include "game/session/services/role_session.h"
#include "game/session/services/trade_sessions.h"
#include "world_test.h"

namespace tarvex::rpc {
namespace {

using namespace protocol;
using std::pair;
using std::tuple;
using test::kIgnore;
using testing::ElementsAre;
using testing::HasSubstr;

// The sums in the tests start from what the player has at first: level 10 with 120 experience,
// 25'000 gold and 300 rmby.
class Fights : public test::WorldTest {
protected:
    // Asks the server for the stage's counts as they stand now. Succeed has to come before the
    // return, because the callback is what fills the result.
    Ref<SmallCopyView> Today(int stageId) {
        Ref<SmallCopyView> today;
        PvESession::GetStage(stageId, [&](const auto& stage) { today = stage->copyView; }, AsyncTask::kDefaultFlags);
        Succeed();
        return today;
    }

    // Expects exactly one toast, and takes it away together with the log, so that the next check
    // in the same test doesn't meet this refusal again.
    void ExpectRefusal(const char* reason) {
        Settle();
        EXPECT_THAT(std::exchange(host->toasts, {}), ElementsAre(HasSubstr(reason)));
        log.Clear();
    }
};

TEST_F(Fights, OnlyAWinGrantsWhatItsBeginningPromised) {
    const std::string before = Snapshot();
    FightStage(103, 0);
    // This battle is given up after its stars were reckoned. FailPvEChallenge ends it, so
    // StopChallenge finds no battle to reward, and neither it nor the lost fight before it may
    // leave a trace in the snapshot.
    PvESession::StartChallenge({}, "f0", 103, kIgnore, {});
    PvESession::calculateStar(4, 1, 10, 20, kIgnore);
    PvESession::FailPvEChallenge();
    PvESession::StopChallenge(kIgnore);
    ExpectRefusal("No such battle");
    EXPECT_EQ(Snapshot(), before);

    std::map<std::string, int> expected;
    PvESession::StartChallenge({}, "f0", 103,
                               [&](const auto& prizes) {
                                   // Runs when the battle begins, before anything is granted, so
                                   // it notes the count that a win must lead to: 2 held and 1
                                   // promised give 3.
                                   for (const auto& item : prizes->items)
                                       expected[item->templateId] = Held(item->templateId) + item->num;
                                   EXPECT_EQ(pair(prizes->heroExps.size(), prizes->heroExps[0]->value),
                                             pair(size_t{4}, 120));
                               },
                               {});
    PvESession::calculateStar(2, 1, 10, 20, [](int stars) { EXPECT_EQ(stars, 3); });
    PvESession::StopChallenge([](const auto& end) {
        // Of the day's 10 tries 9 are left: this win took one, while the lost fight and the
        // abandoned one took none.
        EXPECT_EQ(tuple(end->detail->star, end->detail->smallView->challengeTime, end->levelWeal, end->isFirstOccupy),
                  tuple(3, 9, 24, false));
    });
    Succeed();
    // The lord's 120 from before, 120 from the prizes and the 24 of levelWeal.
    EXPECT_EQ(Role().exp, 120 + 120 + 24);
    // The promised "exp" goes to the lord's experience, checked above, and not among his items, so
    // it must leave the map before the counts are compared. The erase also proves that it was
    // promised.
    EXPECT_TRUE(expected.erase("exp") && expected.contains("jade_ring"));
    for (const auto& [templateId, count] : expected) EXPECT_EQ(Held(templateId), count) << templateId;

    FightStage(103, 1);
    EXPECT_EQ(Held("jade_ring"), 2) << "What a stage may drop, it drops again";
    LoadPlayer();
    EXPECT_EQ(data::CurrentCampaign().GetStar({}, 103), 3) << "The best result counts";
}

TEST_F(Fights, AStageWithAllItsStarsIsSweptLeviedAndBoughtAgain) {
    FightStage(101, 4);
    EXPECT_EQ(Today(101)->firstAllStar, "Liu Bei");
    // One win and nine sweeps use up the day's 10 tries, which is why the next StartChallenge is
    // refused.
    Send(&GameSession::copy, "sweep", 101, 9);
    Send(&GameSession::copy, "receiveChapterReward", 1, 1);
    Succeed();
    EXPECT_EQ(tuple(Held("gold"), Held("med2"), Held("iron_sword")), tuple(25'000 + 10 * 1000 + 3000, 1, 11));
    // Ten fights at 60 + 12 bring 720, which makes 840 with the first 120. Level 11 costs 500 of
    // that, and 340 remain.
    EXPECT_EQ(tuple(Role().level, Role().exp), tuple(11, 120 + 10 * (60 + 12) - 500))
        << "A sweep helps to catch up too";
    Send(&GameSession::copy, "receiveChapterReward", 1, 1);
    ExpectRefusal("You have opened that chest.");
    PvESession::StartChallenge({}, "f0", 101, kIgnore, {});
    ExpectRefusal("too few tries");

    PvESession::levyCopy(101, kIgnore);
    EXPECT_EQ(Today(101)->challengeTime, 2);
    PvESession::levyCopy(101, kIgnore);
    ExpectRefusal("You have levied here today.");
    // Buying fills the tries up to 10 instead of adding to the 2 from the levy, and costs 20 of
    // the 300 rmby.
    PvESession::BuyChallengeTimes(101, 1, kIgnore);
    const auto today = Today(101);
    EXPECT_EQ(tuple(today->challengeTime, today->resetCount, Held("rmby")), tuple(10, 1, 280));

    // Grant takes a difference, so this leaves exactly 5 orders whatever was held: with 45 it
    // grants -40. Tries are plentiful again, so the refusal can only come from the orders.
    Grant("med1", 5 - Held("med1"));
    PvESession::StartChallenge({}, "f0", 101, kIgnore, {});
    ExpectRefusal("too few military orders");
}

TEST_F(Fights, AChampionCallsForADuelBeforeASceneOfHulaoGate) {
    WinStages(200);
    std::vector<std::string> duels;
    PvESession::StartChallenge(
        {}, "f0", 201,
        [&](const auto& battle) {
            // The duels come with the answer to the start, before any fighting. Both belong to
            // scene 2, where a second hero meets the same champion, and their order counts.
            for (const auto& duel : battle->reports) {
                duels.push_back(fmt::format("{}: {} and {}", duel->sceneSeq, duel->report->first->name,
                                            duel->report->second->name));
            }
        },
        {});
    Succeed();
    EXPECT_THAT(duels, ElementsAre("2: Zhang Fei and Hua Xiong", "2: Guan Yu and Hua Xiong"));
}

TEST_F(Fights, RivalsHaveArmiesAndPrizesAndMoviesAreKept) {
    std::string last;
    const auto askForLast = [&] {
        ServiceCall(&GameSession::pvp, "getLastFight").Send([&](const Ref<IntString>& fight) {
            last = fmt::format("{} {}", fight->intValue, fight->strValue);
        });
        Succeed();
    };
    askForLast();
    EXPECT_EQ(last, "0 ") << "A new player has fought nobody";

    std::vector<std::string> rivals;
    // The trailing parameters take whatever else a session passes, so one callback serves all four
    // kinds of fight.
    const auto meet = [&](const Ref<data::FormationDetail>& army, const auto&...) {
        rivals.push_back(fmt::format("{} {}", army->roleName, army->formationHeroList().size()));
    };
    std::string movieId;
    PvPSession::beginChallenge("f0", "r3", "Cao Cao", "", 0, 1, 1, meet);
    PvPSession::endChallenge("r3", 0, 0, kIgnore);
    PvPSession::beginRevenge("f0", "r1", "Yuan Shao", "", 0, 1, 1, meet);
    PvPSession::endRevenge("r1", 1, 4, [&](const std::string& id) { movieId = id; });
    NorthBattleSession::beginChallenge(2, "r2", "Lady Wu", "", 0, 0, 1, meet);
    Send(&GameSession::northBattle, "endAttackCastle", 2, 1);
    SetLevel(30);
    // No rival is named here: the last "Cao Cao 5" in the list below is the server's own choice.
    MonthBattleSession::beginFight("f0", meet, {});
    Succeed();
    EXPECT_THAT(rivals, ElementsAre("Cao Cao 5", "Yuan Shao 3", "Lady Wu 4", "Cao Cao 5"));
    EXPECT_EQ(pair(Held("gold"), Held("med2")), pair(25'000 + 1000 + 2000, 10 + 2 + 3));

    const auto movie = MakeRef<FightMovieView>();
    movie->fightMovie = {1, 2, 3};
    // The id is known only after the Succeed above has let endRevenge answer. Sent earlier, the
    // movie would go up under an empty id.
    PvPSession::uploadBattleRecord(movieId, movie);
    PvPSession::getFightMovie(movieId,
                              [](const auto& movies) { EXPECT_THAT(movies[0]->fightMovie, ElementsAre(1, 2, 3)); });
    Succeed();
    askForLast();
    // The revenge stays the last fight, although a castle and a month battle came after it.
    EXPECT_EQ(last, "1 " + movieId);
    PvPSession::getFightMovie("other", kIgnore);
    ExpectRefusal("no record");
}

TEST_F(Fights, EachLordLosesTenTimesADayInTheArena) {
    const auto fight = [](int result) {
        PvPSession::beginChallenge("f0", "r3", "Cao Cao", "", 0, 1, 1, kIgnore);
        PvPSession::endChallenge("r3", result, 4, kIgnore);
    };
    // A result of 0 is the player's own defeat and must not count against the rival. If it did,
    // the tenth win would be the eleventh fight counted, and refused.
    fight(0);
    for (int count = 0; count < 10; ++count) fight(1);
    Succeed();
    EXPECT_EQ(Held("rmby"), 300 + 10 * 20);
    PvPSession::beginChallenge("f0", "r3", "Cao Cao", "", 0, 1, 1, kIgnore);
    ExpectRefusal("Cao Cao has lost enough for today.");

    // A new day clears the rival's losses, so he can be fought again.
    Probe("beginDay");
    fight(1);
    Succeed();
}

TEST_F(Fights, RaidsRestRememberWoundsAndPayWagers) {
    PvESession::TimePvEChallenge("f0", 1, kIgnore);
    Send(&GameSession::timePvE, "endChallenge", 2);
    Succeed();
    EXPECT_EQ(Held("exp1"), 15);
    PvESession::TimePvEChallenge("f0", 1, kIgnore);
    ExpectRefusal("Come back in");

    const auto boss = MakeRef<MonsterView>();
    boss->id = "4";
    boss->blood = 900;
    // Nobody has wounded the boss yet, so no monsters are listed. The next start must give back
    // the 900 blood that EndChallenge reports in between.
    FactionSession::StartChallenge([](const auto& raid) { EXPECT_TRUE(raid->monsters.empty()); }, {});
    FactionSession::EndChallenge({boss}, true, false, 700, kIgnore, {});
    FactionSession::StartChallenge([](const auto& raid) { EXPECT_EQ(raid->monsters[0]->blood, 900); }, {});
    Succeed();
    // The 700 passed to EndChallenge comes back as gold on top of the 25'000.
    EXPECT_EQ(pair(Held("gold"), Held("chest2")), pair(25'700, 1));

    ShopSession::challenge("h1001", [](const auto& duel) {
        EXPECT_EQ(tuple(duel->first->maxHp, duel->first->skill->id, duel->second->name), tuple(1980, 4, "Hua Xiong"));
    });
    ShopSession::endchallenge(DuelResult::DuelResultWin, kIgnore);
    // He wagers once a day.
    ShopSession::challenge("h1001", kIgnore);
    ShopSession::endchallenge(DuelResult::DuelResultWin, kIgnore);
    std::vector<int> skills;
    RoleSession::getDuelStrategyConfig([&](const auto& list) {
        for (const auto& skill : list) skills.push_back(skill->id);
    });
    Succeed();
    // Two duels are won but only one pays: 25'700 + 1000. A second wager would make it 27'700.
    EXPECT_EQ(Held("gold"), 26'700);
    EXPECT_THAT(skills, testing::UnorderedElementsAre(-1, -2, -3, 2));
}

// Moves times in the save far ahead, as if the clock had since been set back. The server must not
// wait for them to come round.
TEST_F(Fights, NothingLiesAheadOnceTheClockHasBeenSetBack) {
    const std::string save = folder.Path("player.json");
    const std::string lastWin = R"("timedStagesWonAt":[[1,)", opening = R"("openedAt":)";
    RestartServer({"--save", save});
    LoadPlayer();
    // The win puts an entry for raid 1 into the save. Without it the replacement below would find
    // nothing to change.
    PvESession::TimePvEChallenge("f0", 1, kIgnore);
    Send(&GameSession::timePvE, "endChallenge", 2);
    Succeed();

    // A 9 in front of the digits moves a time into the future: 1700 would become 91700.
    const std::string early = ReplaceAll(File::ReadAllText(save), lastWin, lastWin + "9");
    File::WriteAllText(save, ReplaceAll(early, opening, opening + "9"));
    RestartServer({"--save", save});
    LoadPlayer();
    const auto& player = data::GameDataManager::Instance();
    EXPECT_LE(player.serverOpenTime, player.serverTime());
    // Right after a win the raid would normally rest, but a win dated in the future must not keep
    // it closed.
    PvESession::TimePvEChallenge("f0", 1, kIgnore);
    Succeed();
}

// Each attack pays 3 med3, so three make 9. The fourth is refused at its start, and one more on
// the next day makes 12.
TEST_F(Fights, TheDungeonPaysForThreeAttacksADay) {
    const int held = Held("med3");
    const auto attack = [] {
        FactionSession::StartChallenge(kIgnore, {});
        FactionSession::EndChallenge({}, false, false, 0, kIgnore, {});
    };
    for (int count = 0; count < 3; ++count) attack();
    Succeed();
    EXPECT_EQ(Held("med3"), held + 9);
    FactionSession::StartChallenge(kIgnore, {});
    ExpectRefusal("again tomorrow");

    Probe("beginDay");
    attack();
    Succeed();
    EXPECT_EQ(Held("med3"), held + 12);
}

}  // namespace
}  // namespace tarvex::rpc
