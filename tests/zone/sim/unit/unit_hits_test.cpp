/*
 * Covers what a blow does to a unit and what follows: knock-down, death, drops, rebirth,
 * statistics and triggers. Death can be reached from a hit, a direct HP change, a hook or a
 * script-like kill, and may have to wait for the current state, so many tests end in
 * ExpectOneDeath, which checks that it is counted and announced once. The second fixture adds
 * triggers to the puppets' shared template before spawning them.
 */
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class UnitHits : public UnitTest {
protected:
    // Keeps a body in place far longer than the tests run, so its state can still be read after
    // the 2000 ms of ExpectOneDeath.
    UnitHits() { PuppetInfo().DeadTimeMS = 60'000; }

    static Ref<AttackProp> KnockDown(int attack) {
        auto blow = Blow(attack);
        blow->MaskDamage = blow->MaskKnockDown = true;
        blow->KnockOutTimeMS = 500;
        return blow;
    }

    void ExpectOneDeath(const InstanceUnit& unit, const InstanceUnit& killer) {
        // Time has to pass first, because a falling or spawning unit enters StateDead late. It
        // also gives a second death the chance to show up.
        Run(2000);
        EXPECT_EQ(unit.DeadCount(), 1);
        EXPECT_THAT(Each<UnitDeadEvent>(&UnitDeadEvent::attacker_id), ElementsAre(killer.ID()));
        EXPECT_TRUE(unit.CurrentState()->Is<StateDead>());
    }
};

TEST_F(UnitHits, AHeavierOrSteadfastUnitIsHurtButNotThrown) {
    const struct {
        // All three blows cost 30 HP. Only the throw is prevented, either by weight 2 or by the
        // 500 ms set on the unit.
        int weight;
        int noneBlockMS;
        bool thrown;
    } cases[] = {{1, 0, true}, {2, 0, false}, {1, 500, false}};
    auto& attacker = Puppet(2, 10, 10);
    for (const auto& c : cases) {
        PuppetInfo().Weight = c.weight;
        auto& unit = Puppet();
        unit.SetNoneBlockTimeMS(c.noneBlockMS);
        Hit(unit, attacker, KnockDown(30));
        Tick();
        EXPECT_EQ(unit.CurrentHP(), 70);
        EXPECT_EQ(unit.CurrentState()->Is<StateDamage>(), c.thrown);
        // The log is not cleared between cases, so the last event is the one of this blow.
        EXPECT_EQ(Events<UnitHitEvent>().back()->HasKnockOut(), c.thrown);
    }
}

TEST_F(UnitHits, ACrushingKillDropsItemsPaysTheKillerAndStillAppliesItsBuff) {
    PuppetInfo().DropMoney = 50;
    PuppetInfo().IsElite = true;
    content.Item(4).FileName = "chest";
    Append(Append(PuppetInfo().DropItemsSet).DropItems, 4, 100.0f).DropCount = 2;
    // Must exceed the 2000 ms of ExpectOneDeath, or the buff would have run out before it is
    // looked for.
    content.Buff(7).LifeTimeMS = 5000;
    auto& killer = Puppet(2, 10, 10);
    auto& unit = Puppet();
    const auto blow = KnockDown(150);
    // Needed for the Crushed flag of the death event checked below.
    blow->CrushPercent = 100;
    Fill(blow->Buff, 7);
    Hit(unit, killer, blow);

    ExpectOneDeath(unit, killer);
    EXPECT_TRUE(Events<UnitDeadEvent>()[0]->Crushed);
    EXPECT_THAT(Events<AddEffectEvent>(), SizeIs(1));
    EXPECT_THAT(Events<AddItemEvent>(), SizeIs(2));
    // The dropped items take the force of the killer, not that of the victim.
    EXPECT_EQ(Scene().LastCreatedInstanceItem()->Force(), 2);
    EXPECT_TRUE(unit.GetBuffByID(7));
    EXPECT_EQ(killer.CurrentMoney(), 50);
    EXPECT_EQ(killer.Statistic.TotalTakeMoney(), 50);
    EXPECT_THAT(killer.Statistic.KilledEllitMonsters(), ElementsAre(kPuppet));
}

TEST_F(UnitHits, AKnockedDownBodyFallsBeforeItLiesDead) {
    auto& killer = Puppet(2, 10, 10);
    auto& unit = Puppet();
    Hit(unit, killer, KnockDown(100));
    Run(400);
    // The unit has no HP left but is still falling. A second fatal blow must add neither a hit
    // event nor another death.
    Hit(unit, killer, KnockDown(100));
    Run(400);
    // 800 ms after the fatal blow the fall is still playing, and StateDead has to wait for it.
    EXPECT_TRUE(unit.CurrentState()->Is<StateDamage>());
    ExpectOneDeath(unit, killer);
    EXPECT_THAT(Events<UnitHitEvent>(), SizeIs(1));
}

TEST_F(UnitHits, ALossWithoutAHitRunsNoDamageHookAndAUnitWithoutAKillerPaysItself) {
    PuppetInfo().DropMoney = 50;
    auto& unit = Puppet();
    // Fails the test as soon as the scene's damage hook runs, since ReduceHP is a loss and not a
    // hit.
    Scene().OnUnitDamage.Add([](auto&&...) { ADD_FAILURE(); });
    unit.ReduceHP(100, nullptr);
    // Without an attacker the unit is named as its own killer, and so the 50 money goes to itself.
    ExpectOneDeath(unit, unit);
    EXPECT_EQ(unit.CurrentMoney(), 50);
}

TEST_F(UnitHits, AReelingUnitCountsAsStateDeadAndIsNotStunnedOutOfIt) {
    auto& unit = Puppet();
    Hit(unit, unit, KnockDown(1));
    // True with 99 HP left: the answer goes by the state of the unit, not by its HP.
    EXPECT_TRUE(unit.IsStateDead());
    unit.SetStunTimeMS(200);
    Tick();
    EXPECT_TRUE(unit.IsInState<StateDamage>());
}

TEST_F(UnitHits, DiesOnceWhileItsStateRefusesDeath) {
    // The HP reach 0 during the spawn, which does not let the unit die yet. The spawn ends within
    // the run, and the death must then come once.
    PuppetInfo().SpawnTimeMS = 1000;
    auto& unit = Puppet();
    unit.SetCurrentHP(0);
    ExpectOneDeath(unit, unit);
}

TEST_F(UnitHits, DiesOnceWhenADamageHookKillsIt) {
    auto& attacker = Puppet(2, 10, 10);
    auto& unit = Puppet();
    // The unit dies inside the handling of the hit, which must not go on to kill it again. The
    // death is credited to the unit, because kill() got there before the blow of 1 could.
    unit.OnDamage.Add([](InstanceUnit& self, InstanceUnit*, int, AttackSource&) { self.kill(); });
    Hit(unit, attacker, KnockDown(1));
    ExpectOneDeath(unit, unit);
}

TEST_F(UnitHits, DiesOnceOfADirectChangeWhileReeling) {
    auto& unit = Puppet();
    Hit(unit, Puppet(2, 10, 10), KnockDown(1));
    Tick();
    // The loss has no source, so the death counts for the unit itself and not for the one that
    // knocked it down.
    unit.AddHP(-1000);
    ExpectOneDeath(unit, unit);
}

TEST_F(UnitHits, IsRebornWithFullHPAndCanDieAgain) {
    PuppetInfo().RebirthTimeMS = 500;
    auto& unit = Puppet();
    unit.SetCurrentMP(30);
    // The log keeps growing, so the event counts equal the number of deaths so far. MP stays at
    // 30, as rebirth refills HP alone.
    for (const int deaths : {1, 2}) {
        unit.kill();
        EXPECT_FALSE(unit.IntersectObj());
        Run(2000);
        EXPECT_THAT(Events<UnitDeadEvent>(), SizeIs(deaths));
        EXPECT_THAT(Events<UnitRebirthEvent>(), SizeIs(deaths));
        EXPECT_EQ(unit.CurrentHP(), 100);
        EXPECT_EQ(unit.CurrentMP(), 30);
        EXPECT_TRUE(unit.IntersectObj());
    }
}

TEST_F(UnitHits, StatisticsCountHitsOnlyAndTellPlayersFromMonsters) {
    content.Unit(2).UType = UnitInfo::UnitType::TYPE_PLAYER;
    PuppetInfo(3).LifeTimeMS = 9000;
    auto& player = Spawn(2, 1, 10, 10);
    auto& shortLived = Puppet(1, 20, 20, 3);
    auto& unit = Puppet(2);
    Hit(player, unit, Blow(30));
    Hit(player, unit, Blow(-20));
    // Takes 10 percent of 100 without a hit. HP goes 100, 70, 90, 80, but the damage statistics
    // see just the blows of 30 and 80, hence 110.
    player.AddHP_Pct(-10, &unit);
    EXPECT_EQ(player.CurrentHP(), 80);
    Hit(player, unit, Blow(80));
    Hit(shortLived, unit, Blow(100));

    EXPECT_EQ(player.Statistic.SelfDamage(), 110);
    EXPECT_EQ(unit.Statistic.PlayerDamage(), 110);
    EXPECT_EQ(unit.Statistic.PlayerHealingPerSecond(), 20);
    EXPECT_EQ(unit.Statistic.KillPlayerCount(), 1);
    EXPECT_EQ(unit.Statistic.GetKillUnitCount(UnitInfo::UnitType::TYPE_PLAYER), 1);

    UnitStatistic summoner;
    // The summoner takes over the damage done to monsters, but not the 110 done to the player.
    summoner.AddSummonStatistic(unit.Statistic);
    EXPECT_EQ(summoner.KillUnitCount(), 1);
    EXPECT_EQ(summoner.MonsterDamage(), 100);
    EXPECT_EQ(summoner.PlayerDamage(), 0);
}

class UnitTriggers : public UnitTest {
protected:
    /// Gives the puppets a trigger with one condition, which shows an effect.
    template <class Condition>
    Condition& Reflex(int id) {
        // The content keeps the condition alive, so the returned reference stays valid for the
        // caller to set its limits. The tests call this before Puppet(), because the trigger is
        // added to the template.
        const auto condition = MakeRef<Condition>();
        content.Trigger(id).Triggers.push_back(condition);
        Fill(content.Trigger(id).DoEffect);
        Append(PuppetInfo().Triggers, id);
        return *condition;
    }
};

TEST_F(UnitTriggers, FireOnTheirOwnSideOfAHitAndThenCoolDown) {
    // Both puppets carry both triggers. Which one may fire depends on whether the unit is struck
    // or strikes.
    Reflex<OnDamageHpChanged>(1).ExpectHP = 95;
    Reflex<OnAttackTrigger>(2).Percent = 100;
    content.Trigger(1).CoolDownTimeMS = 1000;
    auto& attacker = Puppet(2, 10, 10);
    auto& unit = Puppet();
    const auto whoReacts = [&](int attack) {
        log.events.clear();
        Hit(unit, attacker, Blow(attack));
        Tick();
        return Each<UnitEffectEvent>(&UnitEffectEvent::object_id);
    };
    // An attack of 0 wakes neither side. The next blow leaves exactly 95 HP, which is not yet
    // below the limit, so just the attacker reacts. At 94 the victim does, while the attacker's
    // trigger is cooling down.
    EXPECT_THAT(whoReacts(0), IsEmpty());
    EXPECT_THAT(whoReacts(5), ElementsAre(attacker.ID()));
    EXPECT_THAT(whoReacts(1), ElementsAre(unit.ID()));
    Run(900);
    // One tick and 900 ms after the victim's reaction its trigger is still cooling. One tick later
    // it is ready again.
    EXPECT_THAT(whoReacts(1), IsEmpty());
    EXPECT_THAT(whoReacts(1), ElementsAre(unit.ID()));
}

TEST_F(UnitTriggers, AddingOneAnswersFalseAndKeepsASingleRecord) {
    content.Trigger(3);
    auto& unit = Puppet();
    // False is no sign of failure here, as the trigger is held afterwards. One removal is enough
    // after two additions.
    EXPECT_FALSE(unit.addTrigger(3));
    EXPECT_FALSE(unit.addTrigger(3));
    EXPECT_TRUE(unit.containsTrigger(3));
    unit.removeTrigger(3);
    EXPECT_FALSE(unit.containsTrigger(3));
}

TEST_F(UnitTriggers, OneThatIsRemovedDuringTheHitStaysSilent) {
    Reflex<OnDamageHpChanged>(1).ExpectHP = 100;
    Reflex<OnDamageHpChanged>(2).ExpectHP = 100;
    Fill(content.Trigger(1).DoBuff, 7);
    content.Buff(7).LifeTimeMS = 1000;
    auto& unit = Puppet();
    // The first trigger gives the buff, and this hook then clears the list while the hit is still
    // going through it. The second trigger would also match at 99 HP, but it is gone and must show
    // no effect.
    unit.OnGotBuff.Add([](InstanceUnit& self, BuffState&) { self.clearTriggers(); });
    Hit(unit, unit, Blow(1));
    Tick();
    EXPECT_THAT(Events<UnitEffectEvent>(), SizeIs(1));
}

}  // namespace

}  // namespace tarvex::zone
