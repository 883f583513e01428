/*
 * Checks how a single unit behaves in the zone: its skill queue, buffs, summons, choice of
 * targets, movement, charges, transformations and duels. The tests change the shared templates
 * first and then make heroes from them, because a unit takes its values from the template as it is
 * made. They then give orders to the unit directly or start a fight, and let ticks pass. What
 * happened is read from the unit itself or from the recorded events, which several tests clear
 * beforehand to leave out those of the setting up.
 */
#include "core/util/random.h"
#include "support/battle/battle_fixture.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/rules/scripts/tvx_lua_skill_data.h"
#include "zone/rules/unit/stage_states.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;
using enum TarvexSkillType;

// Supplies the two partners that many tests need. Dummy() is a target with its own template, so
// that its huge HP does not touch the heroes. Summoner() and Summon() work as a pair: the first
// leaves a standing order with the hero, the second asks the field for summons, which that order
// then shapes.
class BattleUnit : public test::BattleTest {
protected:
    /// An enemy that stands still and outlasts the test.
    TarvexUnit& Dummy(float x = 16) {
        Attributes(kDummy).HP = 1'000'000;
        // Without a normal attack it does not strike back, so the other unit's HP and rage stay
        // predictable.
        HeroInfo(kDummy).BaseSkillID = nullptr;
        TarvexUnit& dummy = Hero(1, x, 10, kDummy);
        // This second also passes for heroes that were made before the call.
        Run(1000);  // until it has been seen
        return dummy;
    }

    /// A hero who keeps at most that many summons.
    TarvexUnit& Summoner(int maxCount, bool diesTogether) {
        // A long life keeps the summons from expiring in the middle of a test.
        HeroInfo(kSummon).LifeTimeMS = 60'000;
        TarvexUnit& hero = Hero(0);
        const auto order = hero.CreateTVXLuaSkillData();
        order->interceptType = TVXLuaSkillData::InterceptType::eTrySummonUnit;
        // A clone, so that the order does not share the template with the content.
        order->targetInfo = HeroInfo(kSummon).Clone();
        order->maxCount = maxCount;
        order->isTogetherDead = diesTogether;
        hero.SetTVXLuaSkillData(order);
        return hero;
    }
    TarvexUnit::Units Summon(TarvexUnit& hero, int count) {
        // The order stays with the hero, so it applies to each of these requests and also to those
        // of a later call.
        for (int i = 0; i < count; ++i) Field().unitSummonUnit(hero, zone::SummonUnit(kSummon));
        Tick();
        // The whole list after one tick, including summons from earlier calls that are still
        // there.
        return hero.GetSummonList();
    }

    static constexpr int kSummon = 2, kDummy = 8;
};

TEST_F(BattleUnit, BuildsItsQueueFromTheTextsAndForgetsAwakeningAtRebirth) {
    for (const int id : {21, 22, 23}) GiveSkill(id, SmallSkill);
    GiveSkill(24, SmallSkill).awakeReplaceSkillID = 21;
    GiveSkill(25, BigSkill).IsAlwaysActive = true;
    Attributes().LaunchSkillActive = "21,,x, 22 ,21";
    Attributes().LaunchSkillQueue = "21,23,22";
    auto& hero = Hero(0);
    // Empty and unreadable entries are dropped, blanks are trimmed and the repeated 21 is kept.
    // The always active big skill 25 and the awakening skill 24 are appended, though the text does
    // not name them.
    EXPECT_THAT(*hero.launchSkillActive, ElementsAre(21, 22, 21, 25, 24));
    // In "21,23,22" the 21 is replaced by its awakened form 24, and 23 falls out because it is not
    // among the active skills.
    EXPECT_THAT(hero.launchSkillQueue, ElementsAre(24, 22));
    EXPECT_TRUE(hero.IsBigSkill(25));
    hero.ResetSkillQueue();
    // A reset takes the awakening back, but 23 is still left out.
    EXPECT_THAT(hero.launchSkillQueue, ElementsAre(21, 22));
}

TEST_F(BattleUnit, ABigSkillPushesTheQueuedOneAsideAndFreezesTheOthers) {
    GiveSkill(21, SmallSkill);
    GiveSkill(30, BigSkill).BuilletTime = 3000;
    Attributes().MP = 1000;
    auto& hero = Hero(0, 14);
    auto& enemy = Dummy();
    hero.SetBulletTimeEnable(true);
    Fight();
    Run(1000);
    // The queued skill must be current before the big one comes in. Otherwise finding it again
    // further down would prove nothing.
    EXPECT_EQ(hero.currentSkill->ID, 21);
    ASSERT_TRUE(hero.LaunchBigSkill());
    ASSERT_TRUE(RunUntil([&] { return hero.IsBigSkillFeature(); }));
    EXPECT_EQ(hero.CurrentMP(), 0);
    Field().FeatureStart(hero.ID());
    EXPECT_FALSE(hero.IsPaused());
    // The start of the feature pauses the others but not the unit that it belongs to.
    EXPECT_TRUE(enemy.IsPaused());
    ASSERT_TRUE(RunUntil([&] { return !hero.IsBigSkillFeature(); }, 1000));
    EXPECT_EQ(hero.currentSkill->ID, 21);
    Field().FeatureOver();
    EXPECT_FALSE(enemy.IsPaused());
}

TEST_F(BattleUnit, ACloseUpEndsWithItsSkillWhateverTheUnitTurnsInto) {
    GiveSkill(21, SmallSkill);
    GiveSkill(30, BigSkill).BuilletTime = 3000;
    MakeBuff(5, TarvexBuffType::eNONE);
    content.Buff(5).UnitChangeSkills = true;
    // The hit itself gives the attacker a buff that exchanges its skills, so the big skill is no
    // longer among them while its close-up is still running.
    Script(30, "function OH_30(_, attacker) attacker.mUnit:AddBuff(5) end");
    auto& hero = Hero(0, 14);
    Dummy();
    hero.SetBulletTimeEnable(true);
    Fight();
    // The first round changes nothing further; the second also switches off automatic launching
    // during the close-up.
    const std::function<void()> changes[] = {[] {}, [&] { hero.SetAutoLaunchSkill(false); }};
    for (const auto& change : changes) {
        hero.SetCurrentMP(1000);
        ASSERT_TRUE(RunUntil([&] { return hero.LaunchBigSkill(); }, 3000));
        ASSERT_TRUE(RunUntil([&] { return hero.IsBigSkillFeature(); }, 1000));
        change();
        EXPECT_TRUE(RunUntil([&] { return !hero.IsBigSkillFeature(); }, 1000));
        // Gives the hero its own skills back, or the second round could not launch the big one.
        hero.RemoveBuff(5);
    }
}

TEST_F(BattleUnit, LaunchesOncePerIntervalAndGainsRageForEach) {
    auto& hero = Hero(0, 14);
    Dummy();
    Fight();
    Run(5500);  // at once, and after each two seconds of guarding
    // Launches at about 0, 2 and 4 seconds fit into the 5.5, each worth 80 rage: 240.
    EXPECT_EQ(hero.CurrentMP(), 3 * 80);
}

// A taunted unit is bound to its normal attack. Having none, it must not fall back on skill 21.
TEST_F(BattleUnit, TauntedWithoutANormalSkillItLaunchesNothing) {
    HeroInfo().BaseSkillID = nullptr;
    GiveSkill(21, SmallSkill);
    MakeBuff(5, TarvexBuffType::eSCOFF);
    auto& hero = Hero(0, 14);
    auto& enemy = Dummy();
    ASSERT_TRUE(hero.AddUnitDebuff(enemy.GetVirtual(), 5, 0, 0));
    Fight();
    Run(3000);
    EXPECT_EQ(enemy.CurrentHP(), enemy.MaxHP());
}

TEST_F(BattleUnit, ScalesTheLifeTimeOfBuffs) {
    MakeBuff(5, TarvexBuffType::eNONE).IsChangeLifetime = true;
    auto& hero = Hero(0);
    // The rate counts in ten-thousandths: 3000 * 15000 / 10000 = 4500. Half of 1 ms would round
    // down to nothing, so it stays at 1. A rate of 0 changes nothing. 131072 * 20000 is about 2.6
    // billion and does not fit into 32 signed bits, so the product needs a wider type. A given
    // time of 0 means the template's own, here 10000.
    const struct {
        std::int16_t rate;
        int given, expected;
    } cases[] = {{15000, 3000, 4500}, {5000, 1, 1}, {0, 3000, 3000}, {20000, 131072, 262144}, {10000, 0, 10000}};
    for (const auto& c : cases) {
        hero.GetVirtual()->mMirrorProp->ChangeBuffLifetime = c.rate;
        ASSERT_TRUE(hero.AddUnitBuff(nullptr, 5, c.given, 0));
        EXPECT_EQ(hero.GetBuffByID(5)->LifeTimeMS(), c.expected);
    }
}

TEST_F(BattleUnit, RefusesAnUnknownBuffAndNamesIt) {
    auto& hero = Hero(0);
    EXPECT_FALSE(hero.AddUnitBuff(nullptr, 71, 0, 0));
    // The delayed form refuses at once, and not when the 500 ms are over.
    EXPECT_FALSE(hero.AddDelayUnitBuff(nullptr, 72, 0, 0, /*delayTime=*/500));
    for (const char* id : {"ID=71", "ID=72"}) EXPECT_THAT(Logged(), HasSubstr(id));
}

TEST_F(BattleUnit, ASummonDiesInItsTenthTick) {
    HeroInfo().LifeTimeMS = 1000;
    auto& summon = Hero(0);
    // The limit is checked from both sides: the summon still lives after these eight ticks and is
    // dead after one more.
    Tick(8);
    EXPECT_FALSE(summon.IsDead());
    Tick();
    EXPECT_TRUE(summon.IsDead());
}

TEST_F(BattleUnit, ASeriesOfSummonsDiesTogether) {
    auto& hero = Summoner(3, /*diesTogether=*/true);
    const auto summons = Summon(hero, 3);
    ASSERT_THAT(summons, SizeIs(3));
    // Killing the middle one shows that the death spreads to both sides of the series.
    summons[1]->kill();
    Tick();
    EXPECT_TRUE(summons[0]->IsDead() && summons[2]->IsDead());
}

TEST_F(BattleUnit, ASeriesOutlivesAPauseInOneSummonsLifeButNotADeath) {
    HeroInfo(kSummon).SpawnTimeMS = 500;
    auto& hero = Summoner(3, /*diesTogether=*/true);
    const auto areDead = [](const TarvexUnit::Units& units) {
        return std::ranges::all_of(units, [](const TarvexUnit* unit) { return unit->IsDead(); });
    };

    const auto first = Summon(hero, 3);
    ASSERT_THAT(first, SizeIs(3)) << "although they are still spawning";
    Run(1000);
    // A summon that is merely hidden for a while does not count as lost, so the series stays
    // whole.
    first[0]->SetInvisibleTimeMS(200);
    Run(500);
    EXPECT_THAT(hero.GetSummonList(), SizeIs(3));
    // Now one is hidden while another is killed. The death must still reach all three.
    first[1]->SetInvisibleTimeMS(200);
    first[2]->kill();
    Tick();
    EXPECT_TRUE(areDead(first));

    const auto second = Summon(hero, 3);
    for (TarvexUnit* summon : second) {
        // These handlers order a replacement in the middle of KillAllSummonUnit. It must kill
        // those that were there at its start and leave the newcomers, who have no such handler and
        // so die for good with their hero.
        summon->OnDead.Add([&](auto&...) { Field().unitSummonUnit(hero, zone::SummonUnit(kSummon)); });
    }
    hero.KillAllSummonUnit();
    EXPECT_TRUE(areDead(second));
    const auto third = hero.GetSummonList();
    EXPECT_THAT(third, SizeIs(3)) << "each death has brought a new one";
    hero.Kill(false);
    EXPECT_TRUE(areDead(third));
}

TEST_F(BattleUnit, SummonsWhatItsScriptChoseAlsoWhileItIsHidden) {
    auto& hero = Summoner(1, /*diesTogether=*/false);
    hero.SetInvisibleTimeMS(1000);
    Field().unitSummonUnit(hero, zone::SummonUnit(kHero));
    // The field was asked for a kHero, but the standing order decides what appears. testing::Field
    // is written in full because the fixture has a Field() of its own.
    EXPECT_THAT(hero.GetSummonList(), ElementsAre(testing::Field(&TarvexUnit::isSummon, true)));
}

TEST_F(BattleUnit, SummonsWhoseDeathsBringNewOnesDoNotMultiply) {
    auto& hero = Summoner(1, /*diesTogether=*/false);
    int summoned = 0;
    const auto summon = [&] {
        ++summoned;
        Field().unitSummonUnit(hero, zone::SummonUnit(kSummon));
    };
    Field().OnUnitDead.Add([&](auto&...) { summon(); });
    for (int i = 0; i < 10; ++i) summon();
    // Counting from zero, order i finds i summons. Their deaths bring i new ones and the order
    // adds its own, which leaves i + 1. The deaths add up to 0 + 1 + ... + 9 = 45. If an order
    // also killed the newcomers, it would not come to an end.
    EXPECT_EQ(summoned, 10 + 45) << "each order replaces those that are there, and adds one";
}

TEST_F(BattleUnit, GetsItsOpeningRageAlthoughItsTemplateIsCopied) {
    Attributes().ExtraData1 = 3, Attributes().ExtraData2 = 250.9f;
    // The fraction of 250.9 is cut off, not rounded.
    EXPECT_EQ(Hero(0).CurrentMP(), 250);
}

TEST_F(BattleUnit, RecordsEachChangeAndThenTheValueAtTheEndOfTheTick) {
    auto& hero = Hero(0);
    log.events.clear();
    for (const int change : {5, 6}) {
        hero.GetVirtual()->mMirrorProp->DodgeRate += change;
        hero.SendValidateUniquePropertyEvent(BaseProperty::DodgeRate, change);
    }
    hero.QueueTVXMPChangeEvent(0);
    hero.QueueTVXMPChangeEvent(-4);
    Tick(2);
    std::vector<int> recorded;
    for (const auto& record : Events<TVXValidatePropertyEvent>()) recorded.push_back(record->DodgeRate);
    // The two changes are recorded as 5 and 6 when they are made. The tick then adds a single
    // record with the value reached, 11.
    EXPECT_THAT(recorded, ElementsAre(5, 6, 11));
    // The queued change of 0 is dropped, so one event is left.
    ASSERT_THAT(Events<zone::ScriptCommandEvent>(), SizeIs(1));
    EXPECT_EQ(Events<zone::ScriptCommandEvent>()[0]->message, "3,1,-4");
}

TEST_F(BattleUnit, InFearItBacksAwayButStaysInside) {
    auto& hero = Hero(0, 8.2f);
    // Must come before the order, which draws from it. The generator is shared by the units, so a
    // second one here could use up the values. Of a range of 2, 0.95 gives the 1.9, and 8.2 - 1.9
    // = 6.3 would lie outside the field.
    TarvexUnit::SharedRandom().Script({0.95, 0.9, 0});  // 1.9 straight back
    hero.ChangeToFear(300, 4, 2, 0.001f);
    Tick(2);
    EXPECT_NEAR(hero.X(), 7, 0.001);
    Tick();
    EXPECT_GT(hero.X(), 7) << "its goal lies just inside the edge";
    EXPECT_FALSE(hero.IsInFearState());
}

TEST_F(BattleUnit, ChoosesTargetsAmongThoseItHasSeen) {
    // By distance from self the enemies are near (4), middle (7) and far (10). They are made in
    // another order, so that a choice by place in the list would show.
    auto &self = Hero(0, 10), &ally = Hero(0, 11), &far = Hero(1, 20), &near = Hero(1, 14), &middle = Hero(1, 17);
    Run(1000);
    TarvexHateSystem& hate = *self.mHateSystem;
    near.SetCurrentMP(1000), far.SetCurrentMP(700), middle.SetCurrentMP(300);
    self.SetCurrentHP(150);
    EXPECT_EQ(hate.GetHated(), &near);
    EXPECT_EQ(hate.GetFarestUnit(true), &far);
    EXPECT_EQ(hate.GetAppointIndexUnit(true, 1), &middle);
    // Indices count from 0 by distance. One that lies beyond the end falls back to the closest
    // enemy.
    EXPECT_EQ(hate.GetAppointIndexUnit(true, 5), &near);
    // Near has 1000 but is passed over, so far with its 700 comes first.
    EXPECT_EQ(hate.GetMP1STUnit(true), &far);
    EXPECT_EQ(hate.GetMPLastUnit(true), &middle);
    EXPECT_EQ(hate.GetWeakestUnit(false), &self);

    near.kill();
    hate.FreshHateList();
    // The refresh must drop the dead target and not merely stop choosing it.
    EXPECT_EQ(hate.targetInsUnit, nullptr);
    // Under this buff the sides change places: asking for enemies now yields the ally, and asking
    // for friends yields the enemy.
    self.GetVirtual()->hasNOCONTROLBuff = true;
    EXPECT_EQ(hate.GetWeakestUnit(true), &ally);
    EXPECT_EQ(hate.GetClosestUnit(false), &middle);
}

TEST_F(BattleUnit, SeesAgainWhoWasAwayForAMoment) {
    auto& enemy = Dummy();
    auto &self = Hero(0, 14, 10, kDummy), &ally = Hero(0, 12, 10, kDummy);
    Run(1000);
    self.ChangeToGuardState();
    Tick();
    int entries = 0;
    self.OnRescueEnter.Add([&](auto&) { ++entries; });
    // It looks around once a second, at any time within the pause.
    for (int round = 0; round < 10; ++round) {
        for (TarvexUnit* unit : {&ally, &enemy}) {
            // The rounds alternate between the two ways of being away, as both take a unit out of
            // the lists.
            round % 2 == 0 ? unit->SetInvisibleTimeMS(200) : unit->SetInvincibleTimeMS(200);
        }
        Tick();
        EXPECT_THAT(self.GetEnemyList(), SizeIs(0));
        EXPECT_THAT(self.GetAllianceList(), SizeIs(0));
        // 200 ms of absence and the full second between two looks: by then the unit must have been
        // seen again.
        Run(1200);
        EXPECT_THAT(self.GetEnemyList(), ElementsAre(&enemy)) << round;
        EXPECT_THAT(self.GetAllianceList(), ElementsAre(&ally)) << round;
    }
    EXPECT_LE(entries, 2 * 3) << "only those who were away as it looked";

    int listedAgain = 0;
    for (int round = 0; round < 10; ++round) {
        enemy.SetInvisibleTimeMS(200);
        Run(100);
        self.mHateSystem->RemoveEnemyUnit(&enemy);
        Run(1200);
        // Puts the enemy back by hand, so that the next round starts with it on the list again.
        if (self.GetEnemyList().empty()) {
            self.mHateSystem->AddEnemyUnit(enemy);
        } else {
            ++listedAgain;
        }
    }
    // It comes back by itself only if a look falls into the short absence and notices the return.
    // With 200 ms in a second that is rare, and at most 3 rounds in 10 are allowed.
    EXPECT_LE(listedAgain, 3) << "whom a script has removed comes back only by entering the view";
}

TEST_F(BattleUnit, ChangesLaneAtFullSpeedBeforeItClosesIn) {
    HeroInfo().MoveSpeedSEC = 10;
    auto& hero = Hero(0, 9, 7.2f);
    Dummy(20);
    Fight();
    ASSERT_TRUE(RunUntil([&] { return hero.Y() != 7.2f; }));
    // X is unchanged, so the unit has not started to approach the enemy while changing lanes.
    EXPECT_NEAR(hero.X(), 9, 0.001);
    // At 10 a second, a tick of 100 ms moves it by 1, from 7.2 to 8.2.
    EXPECT_NEAR(hero.Y(), 8.2f, 0.001) << "a whole step, though the lane begins at 7.5";
}

TEST_F(BattleUnit, TurnsAgainWhenItsChangeOfLaneIsBrokenOff) {
    HeroInfo().BaseSkillID = nullptr;
    GiveSkill(21, SmallSkill);
    auto& coward = Hero(1, 20, 5);
    Hero(0, 10, 15);
    Run(1000);
    Fight();
    // Makes sure that the change of lane is really under way before it is broken off.
    ASSERT_TRUE(RunUntil([&] { return coward.Y() > 5; }));
    coward.ChangeToBackEscapeState();
    Tick(2);
    EXPECT_EQ(coward.Direction(), coward.GetForceBackDirection());
}

TEST_F(BattleUnit, ItsFirstLaunchAloneTakesTheOpeningBuff) {
    MakeBuff(163, TarvexBuffType::eNONE);
    auto& hero = Hero(0, 14);
    auto& enemy = Dummy();
    // The first launch takes buff 163 away. It is then added anew, and the second launch leaves it
    // alone.
    for (const bool stays : {false, true}) {
        ASSERT_TRUE(hero.AddUnitBuff(nullptr, 163, 0, 0));
        hero.LaunchSkill(kNormalAttack, enemy.ID(), enemy.X(), enemy.Y());
        EXPECT_EQ(hero.GetBuffByID(163) != nullptr, stays);
    }
}

TEST_F(BattleUnit, AChargeStopsShortOfItsTargetAndGivesWayToNoOrder) {
    auto& hero = Hero(0, 8);
    auto& enemy = Dummy(20);
    hero.ChangeToAttackTarget(&enemy, /*speed=*/30);
    Tick(2);
    // At a speed of 30 one step is 3, and of the two ticks only the second moves the unit: 8 + 3 =
    // 11.
    EXPECT_NEAR(hero.X(), 11, 0.001);
    // The order to wait is ignored during the charge, which ends where it would have ended without
    // it.
    hero.ChangeToWaitState();
    ASSERT_TRUE(RunUntil([&] { return !hero.IsInStateAttackTarget(); }, 1000));
    EXPECT_TRUE(hero.IsInState<TarvexUnit::StateGuard>());
    // The charge stops 1.5 before the target at 20.
    EXPECT_NEAR(hero.X(), 18.5f, hero.BodyBlockSize());
    EXPECT_EQ(hero.AttackXDiff, 0);
}

TEST_F(BattleUnit, AChargeThatLeadsPastTheEdgeOfTheFieldEndsThere) {
    const float edge = Field().InsideLeftX();
    auto& hero = Hero(0, edge + 8);
    auto& enemy = Dummy(edge);
    Field().SetSceneFightStart(true);
    hero.ChangeToAttackTarget(&enemy, /*speed=*/30);
    Tick(2);
    ASSERT_TRUE(hero.IsInStateAttackTarget());
    float leftmost = hero.X();
    const auto isOver = [&] {
        // Notes the position at each check, so that leaving the field for a moment is caught even
        // if the unit ends up in the right place.
        leftmost = std::min(leftmost, hero.X());
        return !hero.IsInStateAttackTarget();
    };
    ASSERT_TRUE(RunUntil(isOver, 1000));
    EXPECT_GE(leftmost, edge);
    EXPECT_NEAR(hero.X(), edge, hero.BodyBlockSize());
}

// With no distance to cover, the charge must end by itself and not move the hero.
TEST_F(BattleUnit, AChargeAtItselfIsOverAtOnce) {
    auto& hero = Hero(0, 14);
    hero.ChangeToAttackTarget(&hero, /*speed=*/30);
    Run(500);
    EXPECT_FALSE(hero.IsInStateAttackTarget());
    EXPECT_EQ(hero.X(), 14);
}

TEST_F(BattleUnit, AStunInAChargeHoldsTheUnitFromItsEndOn) {
    auto& hero = Hero(0, 8);
    auto& enemy = Dummy(20);
    Fight();
    hero.ChangeToAttackTarget(&enemy, /*speed=*/30);
    Tick(2);
    hero.SetStunTimeMS(3000);
    // The stun comes during the charge but counts from its end, so after 2900 ms the hero has
    // arrived and is still held. In the following second it is released and strikes.
    Run(2900);
    EXPECT_NEAR(hero.X(), 18.5f, hero.BodyBlockSize());
    EXPECT_EQ(hero.CurrentActionStatus(), zone::UnitActionStatus::Stun);
    EXPECT_EQ(enemy.CurrentHP(), enemy.MaxHP());
    Run(1000);
    EXPECT_LT(enemy.CurrentHP(), enemy.MaxHP());
}

TEST_F(BattleUnit, KilledInAChargeItFallsWhereItIs) {
    auto& enemy = Dummy(20);
    for (const bool isStunned : {false, true}) {
        // Leaves out the events of the first round, so that exactly one death is counted in each.
        log.events.clear();
        auto& hero = Hero(0, 8);
        hero.ChangeToAttackTarget(&enemy, /*speed=*/30);
        Tick(2);
        if (isStunned) hero.SetStunTimeMS(1000);
        Tick();
        const auto fellAt = hero.Pos();
        // Two steps of 3 have been made by the third tick: 8 + 6 = 14.
        EXPECT_NEAR(fellAt.x, 14, 0.001) << "a stun waits for the charge's end";
        hero.Kill(false);
        Run(1000);
        // The rest of the charge must not carry the dead unit on, and the remaining way is
        // cleared.
        EXPECT_EQ(hero.Pos(), fellAt);
        EXPECT_EQ(hero.AttackXDiff, 0);
        EXPECT_THAT(Events<zone::UnitDeadEvent>(), SizeIs(1));
        EXPECT_THAT(Events<TVXStatisticEvent>(), SizeIs(1));
    }
    EXPECT_EQ(enemy.CurrentHP(), enemy.MaxHP());
}

TEST_F(BattleUnit, TransformedItUsesTheNewSkillsThatItHasEarned) {
    constexpr int kBeast = 2;
    GiveSkill(21, SmallSkill);
    // BearControlSkillID names the hero's skill that has to be there for the new one to be used.
    // The hero has 21, so 41 counts as earned. It lacks 22, so 42 does not. 43 asks for nothing.
    GiveSkill(41, SmallSkill, kBeast).BearControlSkillID = 21;
    GiveSkill(42, SmallSkill, kBeast).BearControlSkillID = 22;
    GiveSkill(43, SmallSkill, kBeast);
    GiveSkill(44, PassiveSkill, kBeast);
    Script(44, "function PST_44() roared = true end");
    MakeBuff(5, TarvexBuffType::eNONE);
    content.Buff(5).UnitChangeSkills = true;
    content.Buff(5).UnitSkills = HeroInfo(kBeast).Skills;
    Attributes().LaunchSkillQueue = "21,10";
    Attributes().MakeAvatarSkillQueue = "43,42,41,43";
    auto& hero = Hero(0);

    ASSERT_TRUE(hero.AddUnitBuff(nullptr, 5, 0, 0));
    // "43,42,41,43" without the 42. The repeated 43 stays.
    EXPECT_THAT(hero.launchSkillQueue, ElementsAre(43, 41, 43));
    // The passive of the new form runs as the buff is added, without a fight having started.
    EXPECT_EQ(Global("roared"), "true");
    hero.RemoveBuff(5);
    EXPECT_THAT(hero.launchSkillQueue, ElementsAre(21, kNormalAttack));
}

TEST_F(BattleUnit, CanActInEachOfTwoTransformationsAtOnceAndAfterThem) {
    GiveSkill(21, SmallSkill);
    Attributes().LaunchSkillQueue = Attributes().LaunchSkillActive = "21";
    for (const int form : {5, 6}) {
        GiveSkill(40 + form, SmallSkill, form);
        MakeBuff(form, TarvexBuffType::eNONE);
        content.Buff(form).UnitChangeSkills = true;
        content.Buff(form).UnitSkills = HeroInfo(form).Skills;
    }
    auto& hero = Hero(0);
    hero.ResetSkills();
    for (const int form : {5, 6}) {
        ASSERT_TRUE(hero.AddUnitBuff(nullptr, form, 0, 0));
        EXPECT_THAT(hero.launchSkillQueue, ElementsAre(40 + form));
    }
    for (const int form : {5, 6}) {
        hero.RemoveBuff(form);
        // Taking off the first buff already brings the hero's own queue back, although the second
        // is still on, and taking off the second leaves it so.
        EXPECT_THAT(hero.launchSkillQueue, ElementsAre(21));
    }
}

TEST_F(BattleUnit, StrikesAsSwiftlyInATransformationAndAfterIt) {
    MakeBuff(5, TarvexBuffType::eNONE);
    content.Buff(5).UnitChangeSkills = true;
    // The form brings a normal attack with the same ID but a template of its own, so the speed has
    // to be applied again when the skills are exchanged.
    content.Buff(5).UnitBaseSkillID = MakeRef<zone::LaunchSkill>(kNormalAttack);
    Attributes().LaunchSkillIntervalRate = 10'000;
    auto& hero = Hero(0);
    // Looks the state up anew at each call, since the exchange may have put another one in its
    // place.
    const auto speed = [&] { return hero.getSkillState(kNormalAttack)->ActionSpeed(); };
    // A rate of 10'000 adds the whole of the normal speed once more: 1 + 1 = 2.
    EXPECT_EQ(speed(), 2);
    hero.AddBuff(5);
    EXPECT_EQ(speed(), 2);
    hero.RemoveBuff(5);
    EXPECT_EQ(speed(), 2);
}

TEST_F(BattleUnit, TakesTheOutcomeOfADuel) {
    Attributes().rebirthTimes = 1, Attributes().rebirthTimeMS = 100;
    auto &winner = Hero(0), &loser = Hero(1);
    log.events.clear();
    winner.OnSoloAddMaxHP(50);
    winner.OnSoloOver(/*remainHP=*/120);
    loser.OnSoloReduceHP(80);
    loser.OnSoloOver(/*remainHP=*/0);
    Run(1000);

    EXPECT_EQ(winner.MaxHP(), 350);
    // The remaining 120 and the 100 make 220.
    EXPECT_EQ(winner.CurrentHP(), 220) << "with the 100 of a stage won";
    EXPECT_TRUE(loser.IsDead()) << "its rebirth is forfeit";
    std::vector<int> shown;
    for (const auto& event : Events<TVXModifyHPEvent>()) shown.push_back(event->hp);
    // The remaining HP of the winner is set without an event. The loser shows the 80 and then the
    // 220 that were left of its 300.
    EXPECT_THAT(shown, ElementsAre(50, 100, -80, -220));
}

}  // namespace
}  // namespace tarvex::battle
