/*
 * Plays a sample game through the client's session classes and checks what the player then holds,
 * how a hero's properties add up, which toasts appear and what the save file contains. The tests
 * send requests, call Succeed() or Settle(), and read the result from the stores behind Game() or
 * from fixture helpers such as Held(), Hero() and Role(). Where a refusal is expected, the toasts
 * are taken out of host and compared. Order matters within a test, since later figures build on
 * the gold, items, levels and places that earlier calls left behind.
 */
#include "core/io/file.h"
#include "core/text/strings.h"
#include "core/util/clock.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/table_literal.h"
#include "game/session/services/equip_session.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/hero_session.h"
#include "game/session/services/item_session.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/role_session.h"
#include "game/session/services/trade_sessions.h"
#include "support/program.h"
#include "world_test.h"

namespace tarvex::rpc {
namespace {

using protocol::HeroState;
using std::pair;
using std::tuple;
using test::kIgnore;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

data::GameDataManager& Game() {
    return data::GameDataManager::Instance();
}

// The position is a plain number cast to the enum, so a test can also send one that is out of
// range, such as 12, and expect the refusal.
void Place(const std::string& army, int position, const std::string& hero) {
    FormationSession::UpdateHeroPos(army, static_cast<data::Constants::HeroPositionType>(position), hero, kIgnore, {});
}

// The first buff gains the level and the second is used up for it. Both are looked up in the
// client's store at the moment of the call, so the player must be loaded by then.
void FeedBuff(const std::string& id, const std::string& food) {
    const auto& store = *Game().formationData;
    FormationSession::LevelUp(store.GetFormationBuff(id), {store.GetFormationBuff(food)}, kIgnore);
}

using Growth = test::WorldTest;

TEST_F(Growth, EachStepCostsItsPriceRaisesPowerAndOutlastsTheServer) {
    RestartServer({"--save", folder.Path("player.json")});
    LoadPlayer();
    FightStage(103, 4);
    // The coins are the 25000 that a new player starts with and the 3000 that stage 103 pays.
    EXPECT_EQ(tuple(Held("gold"), Held("exp1"), Held("med1"), Hero(1001).exp), tuple(28'000, 18, 64, 120));

    // A step that names no item keeps the defaults med1 and 0, so the loop then checks that it
    // left med1 alone. Strengthening e1 costs 20 times the level reached: going from 1 to 20 takes
    // 20 * (2 + ... + 20) = 20 * 209 = 4180 coins, written as 210 - 1 because level 1 is not paid
    // for.
    const struct {
        const char* name;
        std::function<void()> send;
        int gold;
        const char* item = "med1";
        int items = 0;
    } steps[] = {
        {"level", [] { ItemSession::useItem(IdOf("exp1"), 2, "h1001", kIgnore); }, 0, "exp1", 2},
        {"advance", [] { HeroSession::heroColorUp("h1001", kIgnore); }, 1000, "med3", 10},
        {"star", [] { HeroSession::heroStarUp("h1004", kIgnore); }, 2000, "s1004", 20},
        {"skill", [] { HeroSession::heroSkillLevelUp("h1001", 100102, 2, kIgnore); }, 240 + 360},
        {"equip", [] { HeroSession::SetHeroEquip("h1004", IdOf("jade_ring"), kIgnore); }, 0},
        {"strengthen", [] { EquipSession::levelup("e2", kIgnore); }, 60},
        {"reforge", [] { EquipSession::rebuild("e2", kIgnore); }, 0, "ref", 3},
        {"strengthen fully", [] { EquipSession::levelupAuto("e1", kIgnore); }, 20 * (210 - 1)},
        {"attendant", [] { HeroSession::setHeroAttendant("h1001", 0, "h1005", kIgnore); }, 0},
        {"feed the buff", [] { FeedBuff("b1", "b3"); }, 500, "wedge", 1},
        {"change the buff", [] { FormationSession::UpdateFormationBuff("f0", "b2", kIgnore); }, 0},
        {"recruit", [] { HeroSession::SummonHero(1006, kIgnore), Place("f0", 3, "h1006"); }, 3000, "s1006", 30},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.name);
        // The holdings are read afresh before every step and only differences are compared, so a
        // price can change in one row without upsetting the rows after it. Power must rise
        // strictly, even for the steps that cost nothing.
        const int gold = Held("gold"), items = Held(step.item), power = Power();
        step.send();
        Succeed();
        EXPECT_EQ(pair(gold - Held("gold"), items - Held(step.item)), pair(step.gold, step.items));
        EXPECT_GT(Power(), power);
    }
    // The recruit took the last 30 souls. An item that is used up leaves the bag altogether and
    // does not stay there with a count of zero.
    EXPECT_EQ(IdOf("s1006"), "none");
    EXPECT_EQ(Game().formationData->FormationFight, Power());

    // The snapshot and the opening time are taken before the restart, because LoadPlayer() then
    // fills the same client stores again. They can match afterwards only if the server has read
    // its state back.
    const std::string played = Snapshot();
    const DateTime openedAt = Game().serverOpenTime;
    RestartServer();
    LoadPlayer();
    EXPECT_EQ(Snapshot(), played);
    EXPECT_EQ(Game().serverOpenTime, openedAt);
    EXPECT_EQ(Game().pveData->GetStar({}, 103), 5);
}

TEST_F(Growth, PropertiesAddUpFromAllTheirSources) {
    // Guan Yu's own are those of his row and nine levels at three stars. He has a helm and a sword, the relations to
    // Zhang Fei and to that sword, and the Wedge's 2% in the centre.
    EXPECT_EQ(Property(1001, "hp"), pair(1200 + 9 * 70, 150));
    // Property() gives a pair: the hero's own value, then what other sources add. His own power is
    // 150 + 63 = 213, and 2% of that is 4.26, which counts as 4.
    EXPECT_EQ(Property(1001, "power"), pair(150 + 9 * 7, 20 + 20 + 10 + 4));

    HeroSession::SetHeroEquip("h1001", "e3", kIgnore);
    HeroSession::setHeroAttendant("h1001", 0, "h1004", kIgnore);
    Succeed();
    // The helm's 150 is joined by 80 from e3, 300 for the suit and 15% of the attendant's 850 +
    // 210 = 1060, which is 159. The sum is 689.
    EXPECT_EQ(Property(1001, "hp").second, 150 + 80 + 300 + (850 + 6 * 35) * 15 / 100)
        << "A suit, and the special attendant";
    EXPECT_EQ(Game().equipData->GetItemById("e3")->heroID, 1001);
    EXPECT_EQ(Hero(1004).state, HeroState::Attendant);
    EXPECT_EQ(Game().formationData->GetDefaultFormation()->TotalHeroNum(), 3);

    HeroSession::resetAttendant("h1001", 0, kIgnore);
    HeroSession::removeHeroEquip("h1001", "e2", kIgnore);
    // The id of the composed blade is not known beforehand. It is read from the reply, a table
    // literal, and the blade is put on from within that callback.
    const auto wear = [](const std::string& reply) {
        HeroSession::SetHeroEquip("h1001", data::TableLiteral::Parse(reply)->GetText("itemId"), kIgnore);
    };
    PillageSession::Compose("dragon_blade", wear, kIgnore);
    // Sending h1002 to the other army takes him out of f0, which ends his relation with h1001.
    Place("f1", 4, "h1002");
    Succeed();
    // With e2 off, its 150 and the suit's 300 are gone and the 80 of e3 remains. After the reset
    // the share of the 1060 is a tenth, 106 where it was 159, so the sum is 186.
    EXPECT_EQ(Property(1001, "hp").second, 80 + (850 + 6 * 35) / 10);
    EXPECT_EQ(Property(1001, "power").second, 60 + 4) << "The brother has left, and the blade is for a higher level";
    const int gold = Held("gold");
    HeroSession::activeHeroRelation("h1001", 201, 3, kIgnore);
    Succeed();
    EXPECT_EQ(Held("gold"), gold - 2000);
    EXPECT_EQ(Property(1001, "power").second, 60 + 4 + 35);

    // The breakthrough shows in the first number of the pair: the 300 hp become the hero's own and
    // are not counted among what others add. Health is therefore read after SetHero(), which
    // changes it too, and before heroColorUp().
    SetHero(1001, 40, 3, 10);
    Grant("tdan");
    const int health = Property(1001, "hp").first;
    HeroSession::heroColorUp("h1001", kIgnore);
    Succeed();
    EXPECT_EQ(tuple(Hero(1001).breakLevel, Hero(1001).qColor, Property(1001, "hp").first), tuple(1, 4, health + 300));
}

TEST_F(Growth, AHeroHasOnePlaceAndTheFieldHoldsFive) {
    SetHero(1006, 1);
    Place("f0", 3, "h1005");
    Place("f0", 9, "h1006");
    Place("f0", 5, "h1001");
    FormationSession::SetMasterSkill("f0", 2, 1, kIgnore);
    Succeed();
    // A move has to empty what it leaves: nobody may remain at position 4 and no master skill in
    // slot 0.
    const auto army = Game().formationData->GetDefaultFormation();
    EXPECT_FALSE(army->GetFormationPos(4) || army->GetMasterSkillByPos(0));
    EXPECT_EQ(Hero(1006).state, HeroState::InTheSupport);

    // Position 4 is free, yet h1006 would be the sixth on the field, so he is turned away.
    // Position 5 is open to him further down because h1001 goes to the support in exchange and the
    // field still holds five.
    Place("f0", 4, "h1006");
    Settle();
    // Taking the toasts with std::exchange also empties the list, so a later check does not meet
    // them again.
    EXPECT_THAT(std::exchange(host->toasts, {}), ElementsAre("At most 5 heroes can take the field."));
    log.Clear();
    Place("f0", 5, "h1006");
    FormationSession::UpdateFormationBuff("f1", "b1", kIgnore);
    Succeed();
    EXPECT_EQ(Hero(1001).state, HeroState::InTheSupport) << "The two change places";
    // Giving b1 to f1 took it from f0, for a buff serves one army at a time.
    EXPECT_FALSE(army->currFormationBuff);

    // Clearing an army that is already empty still announces a change, hence two pushes for two
    // calls.
    int pushes = 0;
    Game().formationData->OnFormationChange.Add([&](auto, bool) { ++pushes; });
    for (int i = 0; i < 2; ++i) FormationSession::ClearFormation("f0", kIgnore, {});
    Succeed();
    EXPECT_EQ(tuple(pushes, army->TotalHeroNum(), Power()), tuple(2, 0, 0));
    // The handler holds a reference to the local counter, while the data manager outlives this
    // test. Left in place, it would write to a dead variable at the next change.
    Game().formationData->OnFormationChange = {};
}

TEST_F(Growth, ChestsSalesAndPurchasesPayWhatTheTablesSay) {
    // The purse is looked up inside the callback, once the chest has been opened, and not when the
    // request is sent.
    ItemSession::useChestItem(IdOf("chest1"), 1, [](const auto& gained) {
        EXPECT_EQ(gained.size(), 3u);
        ItemSession::useItem(IdOf("purse"), 1, "", kIgnore);
    });
    ItemSession::sale(IdOf("iron"), 8, kIgnore, {});
    HeroSession::awardRecommendFormationAward(1, kIgnore);
    HeroSession::buyHeroSkillPoint(kIgnore);
    HeroSession::getHeroSkillView([](const auto& pool) { EXPECT_GE(pool->heroSkillPoint, 20); });
    HeroSession::getRecommendFormations(
        [](const auto& chests) { EXPECT_EQ(pair(chests[0]->second, chests[1]->second), pair(2, 0)); });
    Succeed();
    EXPECT_EQ(tuple(Held("gold"), Held("rmby"), Held("exp1"), Held("iron_sword")),
              tuple(25'000 + 2000 + 8 * 300, 290, 12 + 3 + 5, 2));

    // The sword's levels 2 and 3 cost 40 and 60, the helm's 60 and 90.
    Grant("gold", 200 - Held("gold"));
    // The cheapest next level is bought for as long as the coins last. From 200 go 40 for the
    // sword, then 60 and 60 for its next level and the helm's first, which leaves 40. The next
    // prices, 80 and 90, are out of reach, so the helm stands at 2 and the sword at 3.
    EquipSession::levelupAll(
        "h1001", [](const auto& pieces) { EXPECT_EQ(pair(pieces[0]->level, pieces[1]->level), pair(2, 3)); });
    // A negative grant takes the whole stack away, so the purchase below has to create the item
    // anew and not just add to it. The coins stay at 40, so it is not paid for in gold.
    Grant("med1", -Held("med1"));
    EXPECT_EQ(IdOf("med1"), "none");
    PvESession::BuyMilitaryOrder(kIgnore);
    Succeed();
    EXPECT_EQ(pair(Held("gold"), Held("med1")), pair(40, 60));
}

TEST_F(Growth, TheLordLevelsByHimselfUntilFortyAndKeepsHisLooks) {
    SetLevel(38);
    // The first two amounts carry him through levels 38 and 39. At 40 he keeps 2120, the 2000
    // granted and 120 he had before, although 2000 would be enough to rise: from there on he needs
    // RoleSession::LevelUp().
    Grant("exp", 1900 + 1950 + 2000);
    EXPECT_EQ(tuple(Role().level, Role().exp), tuple(40, 2120));
    RoleSession::LevelUp(kIgnore);
    WinStages(203);
    RoleSession::setHeadImage("male002", kIgnore);
    RoleSession::setHeadBorder("frame_jade", kIgnore);
    RoleSession::Rename("Xuande", kIgnore);
    RoleSession::GetSalary(kIgnore);
    RoleSession::readActivityAnnounce(2, kIgnore);
    Succeed();
    EXPECT_EQ(Lua("return DataManager.extendData.extraHeadBorder[2]").ToString(), "frame_jade");

    // Loading again shows what the server has stored and not what the client remembers of its own
    // requests.
    LoadPlayer();
    EXPECT_EQ(tuple(Role().name, Role().headImg, Role().level, Role().yuanbao, Role().remainSalaryTimes),
              tuple("Xuande", "male002~frame_jade", 41, 300 - 50 + 20, 0));
    EXPECT_EQ(pair(Role().activities[0]->read, Role().activities[1]->read), pair(false, true));

    SetLevel(40);
    // Grant() adds to what is held, so an exact amount is reached by granting the difference. A
    // scroll is worth 100: after ten he has 1950 of 2000, the eleventh brings 2050, and the other
    // 19 are not used.
    Grant("exp", 950 - Role().exp);
    Grant("scroll", 30 - Held("scroll"));
    ItemSession::useItem(IdOf("scroll"), 30, "", kIgnore);
    Succeed();
    EXPECT_EQ(tuple(Role().level, Role().exp, Held("scroll")), tuple(40, 2050, 30 - 11)) << "He rises by hand";
    ItemSession::useItem(IdOf("scroll"), 1, "", kIgnore);
    Settle();
    EXPECT_THAT(std::exchange(host->toasts, {}), ElementsAre(HasSubstr("Level up first")));
    Grant("scroll", 2 - Held("scroll"));

    SetLevel(59);
    // At level 60 his experience stops at 3000, so the surplus is cut off and the last 100 add
    // nothing.
    Grant("exp", 5000);
    RoleSession::LevelUp(kIgnore);
    Grant("exp", 100);
    EXPECT_EQ(tuple(Role().level, Role().exp, data::CurrentRole().GetLevelupNeedExp()), tuple(60, 3000, 3000))
        << "His bar is full, and there is nothing more to gain";
    ItemSession::useItem(IdOf("scroll"), 2, "", kIgnore);
    Settle();
    EXPECT_THAT(std::exchange(host->toasts, {}), ElementsAre("You have reached the highest level."));
    EXPECT_EQ(Held("scroll"), 2) << "An edict would be wasted on him";
    log.Clear();
    const auto expectNoExp = [](const auto& battle) {
        for (const auto& item : battle->items) EXPECT_NE(item->templateId, "exp") << "It was promised in vain";
    };
    PvESession::StartChallenge({}, "f0", 101, expectNoExp, {});
    Succeed();
}

TEST_F(Growth, ARefusalSaysWhyAndChangesNothing) {
    FightStage(101, 3);
    // With 30 coins left the shortfalls below follow from the prices: 3000 - 30 = 2970 for the
    // recruit, 970 for the advance, 470 for the buff, and 10 for the cheapest strengthening at 40.
    Grant("gold", 30 - Held("gold"));
    SetHero(1003, 19);
    Grant("exp1", 10);
    Place("f1", 9, "h1005");  // A reserve, who cannot fight alone.
    const int pills = Held("exp1");
    ItemSession::useItem(IdOf("exp1"), 5, "h1003", kIgnore);
    Settle();
    EXPECT_EQ(Held("exp1"), pills - 2) << "He can rise no more";
    // Taken once the setup is done. From here on nothing may change, so a single case that gets
    // through, or takes something before it fails and does not give it back, shows in the
    // comparison at the end.
    const std::string before = Snapshot();
    const pair<std::function<void()>, const char*> cases[] = {
        {[] { HeroSession::heroStarUp("h9", kIgnore); }, "That hero does not serve you."},
        {[] { HeroSession::SummonHero(9, kIgnore); }, "There is no such hero."},
        {[] { HeroSession::SummonHero(1001, kIgnore); }, "Guan Yu serves you already."},
        // These have taken souls, pills or a buff by the time that they miss the gold.
        {[] { HeroSession::SummonHero(1006, kIgnore); }, "Coins: you need 2970 more."},
        {[] { HeroSession::heroColorUp("h1001", kIgnore); }, "Coins: you need 970 more."},
        {[] { FeedBuff("b1", "b3"); }, "Coins: you need 470 more."},
        {[] { FeedBuff("b3", "b1"); }, "That is in use."},
        {[] { FeedBuff("b3", "b3"); }, "itself"},
        {[] { HeroSession::heroColorUp("h1005", kIgnore); }, "must reach level 8"},
        {[] { HeroSession::heroSkillLevelUp("h1001", 100102, 0, kIgnore); }, "Choose at least one."},
        {[] { HeroSession::heroSkillLevelUp("h1002", 100204, 1, kIgnore); }, "not learnt"},
        {[] { HeroSession::SetHeroEquip("h1001", "b2", kIgnore); }, "Crane Wing cannot be used for that."},
        {[] { HeroSession::removeHeroEquip("h1001", "e3", kIgnore); }, "does not wear"},
        {[] { HeroSession::setHeroAttendant("h1001", 1, "h1005", kIgnore); }, "must reach level 20"},
        {[] { HeroSession::setHeroAttendant("h1001", 2, "h1005", kIgnore); }, "no such post"},
        {[] { HeroSession::activeHeroRelation("h1001", 201, 4, kIgnore); }, "You do not have"},
        {[] { HeroSession::awardRecommendFormationAward(2, kIgnore); }, "Gather 5"},
        {[] { ItemSession::sale(IdOf("iron"), -1, kIgnore, {}); }, "Choose at least one."},
        {[] { ItemSession::sale(IdOf("iron"), 9, kIgnore, {}); }, "You do not have so many."},
        {[] { ItemSession::sale("e1", 1, kIgnore, {}); }, "That is in use."},
        {[] { ItemSession::useItem(IdOf("exp1"), 5, "h1003", kIgnore); }, "can learn no more"},
        {[] { ItemSession::useChestItem(IdOf("iron"), 1, kIgnore); }, "Scrap Iron is no chest."},
        {[] { EquipSession::levelupAll("h1001", kIgnore); }, "Coins: you need 10 more."},
        {[] { Place("f0", 11, "h1005"); }, "opens at level 15"},
        {[] { Place("f0", 12, "h1005"); }, "no such position"},
        {[] { FormationSession::SetMasterSkill("f0", 1, 3, kIgnore); }, "takes 15 campaign stars"},
        {[] { PvESession::StartChallenge({}, "f0", 201, kIgnore, {}); }, "Win the stages before"},
        {[] { PvESession::StartChallenge({}, "f1", 103, kIgnore, {}); }, "nobody on the field"},
        {[] { PvESession::StopChallenge(kIgnore); }, "No such battle"},
        {[] { PvESession::levyCopy(101, kIgnore); }, "You do not occupy"},
        {[&] { Send(&GameSession::copy, "sweep", 101, 1); }, "Win all the stars"},
        {[&] { Send(&GameSession::copy, "receiveChapterReward", 1, 2); }, "takes more stars"},
        {[] { RoleSession::setHeadBorder("frame_jade", kIgnore); }, "not earned"},
        {[] { RoleSession::LevelUp(kIgnore); }, "more experience"},
        {[] { RoleSession::Rename("Liu Bei", kIgnore); }, "your name already"},
    };
    for (const auto& [send, reason] : cases) {
        send();
        Settle();
        // There must be exactly one toast for a request, and it has to contain the reason.
        EXPECT_THAT(std::exchange(host->toasts, {}), ElementsAre(HasSubstr(reason)));
    }
    // The reload replaces the client's view with the server's, which is the one that has to be
    // unchanged.
    LoadPlayer();
    EXPECT_EQ(Snapshot(), before);
    log.Clear();
}

TEST_F(Growth, ASaveFileThatIsDamagedOrInUseStopsTheServerAndIsLeftAlone) {
    const std::string path = folder.Path("a new folder/player.json"), other = folder.Path("other.json");
    // Starts a second server as a process of its own. It must fail with a single line that names
    // the file and the reason, and the file must keep its bytes.
    const auto expectRefusal = [](const std::string& file, const std::string& reason) {
        const std::string before = File::ReadAllText(file);
        const test::ProgramResult run = test::RunProgram("tarvex-server", {"--save", file});
        EXPECT_NE(run.status, 0);
        EXPECT_THAT(SplitLines(run.out + run.err), ElementsAre(AllOf(HasSubstr(file), HasSubstr(reason))));
        EXPECT_EQ(File::ReadAllText(file), before);
    };
    RestartServer({"--save", path});
    LoadPlayer();
    Grant("gold");
    const std::string whole = File::ReadAllText(path);
    expectRefusal(path, "Another server");

    // A file cut in half and an empty one are both damaged. The empty one must not be taken for a
    // new game. They go to another path because the running server still holds the first.
    for (const std::string& damaged : {whole.substr(0, whole.size() / 2), std::string()}) {
        File::WriteAllText(other, damaged);
        expectRefusal(other, "damaged");
    }
    const test::ProgramResult run = test::RunProgram("tarvex-server", {"--save", folder.Path("a new folder")});
    EXPECT_THAT(run.err, HasSubstr("it is a folder")) << "It may be whole";
}

TEST_F(Growth, ABattleWonWhileTheDiskIsFullIsPaidOnceThereIsRoom) {
    const std::string path = folder.Path("player.json");
    RestartServer({"--save", path});
    LoadPlayer();
    PvESession::StartChallenge({}, "f0", 103, kIgnore, {});
    Succeed();
    int stars = 0;
    const int gold = Held("gold");
    // A folder that is not empty now bears the name player.json.new, which makes saving fail until
    // it is removed. The battle was started before this, while saving still worked.
    std::filesystem::create_directories(path + ".new/in/the/way");
    // This would cost 60 coins. The final sum is exactly 3000 above the starting one, so the
    // failed request must not keep them.
    EquipSession::levelup("e2", kIgnore);
    Settle();
    EXPECT_THAT(std::exchange(host->toasts, {}), ElementsAre("The game could not be saved."));
    PvESession::calculateStar(4, 1, 10, 20, [&](int given) { stars = given; });
    RunUntil([&] { return host->OpenDialog() != nullptr; });

    std::filesystem::remove_all(path + ".new");
    // Agreeing to the dialog sends the result of the battle again, now that there is room. The
    // reward must arrive once, although it was asked for twice.
    host->Answer(true);
    RunUntil([&] { return stars > 0; });
    PvESession::StopChallenge(kIgnore);
    Succeed();
    EXPECT_EQ(Held("gold"), gold + 3000);
    log.Clear();
}

TEST_F(Growth, ANewLordStartsOverAndIsKeptWhileTheOldOneIsSetAside) {
    const std::string path = folder.Path("player.json");
    RestartServer({"--save", path});
    LoadPlayer();
    Grant("gold");
    const std::string before = File::ReadAllText(path), id = Role().id;
    // Waits until the clock shows a later second, so that the two lords are not made within the
    // same one.
    RunUntil([second = Clock::Now().UnixSeconds()] { return Clock::Now().UnixSeconds() > second; });

    RestartServer({"--new-role"});
    LoadPlayer();
    EXPECT_NE(Role().id, id) << "The client would not tell him the stories that it has told the old one";
    Grant("gold", 5);
    EXPECT_EQ(pair(Role().name, Held("gold")), pair(std::string(), 25'005));
    EXPECT_THAT(File::ReadAllText(path), HasSubstr("25005"));
    // The old save must be set aside byte for byte, while the new lord is written under the usual
    // name.
    EXPECT_EQ(File::ReadAllText(path + ".old"), before);
}

}  // namespace
}  // namespace tarvex::rpc
