/*
 * Follows buffs from being applied to their end: frames, stacking, priorities, death, and the
 * things a buff lends its unit. A formula object installed by the fixture records the begin,
 * period and end hooks, while the event log shows what clients are told. The two differ on
 * purpose: a buff that is applied again ends one record and begins another, yet sends no stop
 * event until the buff is really gone.
 */
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/combat_events.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr int kBuff = 7;

// Stands in for the game formula. Comparing `begun` with the size of `ended` tells how many
// records are still open.
struct BuffWitness : SimpleFormula {
    void OnBuffBegin(InstanceUnit&, BuffState&, InstanceUnit*) override { ++begun; }
    void OnBuffUpdate(InstanceUnit&, BuffState&, int time) override { periods.push_back(time); }
    void OnBuffEnd(InstanceUnit&, BuffState& buff) override { ended.push_back(buff.ID()); }

    int begun = 0;
    std::vector<int> periods;
    std::vector<int> ended;
};

class UnitBuffs : public UnitTest {
protected:
    // The base class receives the formula before `rules` is initialised, so the cast below finds
    // the witness already in place. A different formula would make the reference cast throw.
    UnitBuffs() : UnitTest(MakeRef<BuffWitness>()) {}

    BuffTemplate& Buff(int id = kBuff) {
        // Set on every call, so a test that wants another life time must assign it after its last
        // use of this helper for that id.
        content.Buff(id).LifeTimeMS = 1000;
        return content.Buff(id);
    }

    BuffWitness& rules = dynamic_cast<BuffWitness&>(*TemplateManager::Formula());
};

TEST_F(UnitBuffs, PlaysItsFramesAndPeriodsThenExpires) {
    Buff().HitIntervalMS = 400;
    Fill(Buff().HitKeyFrame).Attack = Blow(1);
    Append(Buff().KeyFrames).Attack = Blow(10);
    Fill(Buff().EndKeyFrame).Attack = Blow(20);
    auto& unit = Puppet();
    unit.AddBuff(kBuff);
    Run(900);
    EXPECT_TRUE(unit.GetBuffByID(kBuff));
    Tick();
    EXPECT_FALSE(unit.GetBuffByID(kBuff));

    Run(1000);
    // The key frame comes before the first hit. Hits fall at 0, 400 and 800 ms, the next would be
    // at 1200 and past the life of 1000, and the end frame closes the row. OnBuffUpdate receives
    // the number of the period, not its time.
    EXPECT_THAT(Each<UnitHitEvent>(&UnitHitEvent::hp), ElementsAre(10, 1, 1, 1, 20));
    EXPECT_THAT(rules.periods, ElementsAre(0, 1, 2));
    EXPECT_THAT(Events<UnitStopBuffEvent>(), SizeIs(1));
}

TEST_F(UnitBuffs, StacksUpToItsLimitAndNeverBelowZero) {
    const struct {
        std::uint8_t maxOverlay;
        std::vector<int> levels;
    } cases[] = {{3, {0, 1, 2, 2}}, {1, {0, 0, 0, 0}}, {0, {0, 0, 0, 0}}};
    auto& unit = Puppet();
    for (const auto& c : cases) {
        Buff().MaxOverlay = c.maxOverlay;
        log.events.clear();
        rules.ended.clear();
        unit.AddBuff(kBuff);
        Tick();
        for (int again = 0; again < 3; ++again) unit.AddBuff(kBuff);
        // Outlasts the life time, so the next case starts with a unit that has no buff left.
        Run(2000);
        EXPECT_EQ(Each<UnitLaunchBuffEvent>(&UnitLaunchBuffEvent::overlayLevel), c.levels);
        // Three records end by being replaced and the fourth by running out, but only the last end
        // sends a stop event. With a limit of 3 the levels are 0, 1, 2 and then 2 again.
        EXPECT_THAT(rules.ended, SizeIs(4));
        EXPECT_THAT(Events<UnitStopBuffEvent>(), SizeIs(1));
    }
}

TEST_F(UnitBuffs, ACategoryGoesToAnEqualOrHigherPriority) {
    for (const auto& [id, priority] : {std::pair{1, 3}, {2, 2}, {3, 3}}) {
        Buff(id).ExclusiveCatgory = 5;
        Buff(id).ExclusivePriority = priority;
    }
    auto& unit = Puppet();
    unit.AddBuff(1);
    Tick();
    // Priority 2 loses against the 3 already present. The next buff also has 3, which is enough to
    // push the first one out.
    EXPECT_FALSE(unit.addBuff(2, &unit));
    EXPECT_TRUE(unit.addBuff(3, &unit));
    EXPECT_THAT(rules.ended, ElementsAre(1));
}

TEST_F(UnitBuffs, DeathLeavesPassiveAndEquipmentBuffs) {
    PuppetInfo().DeadTimeMS = 5000;
    Buff(1);
    Buff(2).IsPassive = true;
    // A buff without a life time is refused unless it comes from equipment.
    content.Buff(3).LifeTimeMS = 0;
    auto& unit = Puppet();
    unit.AddBuff(1);
    unit.AddBuff(2);
    EXPECT_FALSE(unit.addBuff(3, &unit));
    EXPECT_TRUE(unit.addBuff(3, &unit, /*equip=*/true));
    Tick();
    unit.kill();
    EXPECT_THAT(rules.ended, ElementsAre(1));
    Run(2000);
    // The passive buff survived the death but runs out after its 1000 ms as usual, while the
    // equipment buff has no end of its own.
    EXPECT_THAT(rules.ended, ElementsAre(1, 2));
}

TEST_F(UnitBuffs, EndsOnceWhenItsOwnHitKills) {
    Buff(1).HitIntervalMS = Buff(2).HitIntervalMS = 100;
    // The hit takes all 100 HP while the unit is still working through its buffs. Death then ends
    // both, and neither the dying buff nor the one after it may still reach its period hook.
    Fill(Buff(1).HitKeyFrame).Attack = Blow(100);
    auto& unit = Puppet();
    unit.AddBuff(1);
    unit.AddBuff(2);
    Tick(2);
    EXPECT_THAT(rules.ended, ElementsAre(1, 2));
    EXPECT_THAT(rules.periods, IsEmpty());
    EXPECT_THAT(Events<UnitStopBuffEvent>(), SizeIs(2));
}

TEST_F(UnitBuffs, RemovingByIdEndsTheRecordThatWasJustAppliedAgain) {
    Buff();
    auto& unit = Puppet();
    unit.AddBuff(kBuff);
    Tick();
    unit.AddBuff(kBuff);
    // The first record already ended when it was replaced, so this ends the second. The repeated
    // call finds nothing and must not end anything twice.
    unit.removeBuff(kBuff);
    unit.removeBuff(kBuff);
    EXPECT_FALSE(unit.GetBuffByID(kBuff));
    EXPECT_THAT(rules.ended, SizeIs(2));
    Run(2000);
    EXPECT_THAT(rules.ended, SizeIs(2));
}

TEST_F(UnitBuffs, ABuffWhoseEndAppliesItAgainLivesOnAsOneRecord) {
    // The end frame uses an item that applies this same buff twice, so new records appear while
    // the old one is being ended.
    Fill(Fill(Buff().EndKeyFrame).Item, 4);
    Append(content.Item(4).UseBuffs, kBuff);
    Append(content.Item(4).UseBuffs, kBuff);
    auto& unit = Puppet();
    unit.AddBuff(kBuff);
    Run(1500);
    EXPECT_TRUE(unit.GetBuffByID(kBuff));
    // One record more begun than ended means that exactly one is open. The buff never left the
    // unit, so no stop event is due.
    EXPECT_THAT(rules.ended, SizeIs(rules.begun - 1));
    EXPECT_THAT(Events<UnitStopBuffEvent>(), IsEmpty());
}

TEST_F(UnitBuffs, LendsSkillsATriggerAndConditionsWhileItLasts) {
    content.Strike(10, 1);
    content.Strike(11, 1);
    content.Trigger(3);
    PuppetInfo().BaseSkillID->SkillID = 10;
    Buff().UnitChangeSkills = Buff().MakeStun = Buff().IsInvincible = true;
    Fill(Buff().UnitBaseSkillID, 11);
    Fill(Buff().UnitTrigger, 3);
    auto& unit = Puppet();
    unit.AddBuff(kBuff);
    // The first 500 ms leave the buff running, the second bring it to its end at 1000.
    for (const bool lasts : {true, false}) {
        Run(500);
        EXPECT_EQ(unit.DefaultSkill()->ID, lasts ? 11 : 10);
        EXPECT_EQ(unit.IsBuffChangeSkills(), lasts);
        EXPECT_EQ(unit.containsTrigger(3), lasts);
        EXPECT_EQ(unit.IsStun(), lasts);
        EXPECT_EQ(unit.IsInvincible(), lasts);
    }
}

TEST_F(UnitBuffs, ALentTriggerStaysWithWhoeverElseHoldsIt) {
    for (const int trigger : {3, 4}) {
        content.Trigger(trigger);
        // Buffs 13 and 23 lend trigger 3, and 14 and 24 lend trigger 4. The unit also owns trigger
        // 3 through its template.
        for (const int buff : {10, 20}) Fill(Buff(buff + trigger).UnitTrigger, trigger);
    }
    Append(PuppetInfo().Triggers, 3);
    auto& unit = Puppet();
    Tick();
    for (const int buff : {13, 14, 23, 24}) unit.AddBuff(buff);
    const auto heldAfter = [&](int buff) {
        unit.removeBuff(buff);
        return std::pair(unit.containsTrigger(3), unit.containsTrigger(4));
    };
    EXPECT_EQ(heldAfter(13), std::pair(true, true));
    EXPECT_EQ(heldAfter(14), std::pair(true, true));
    // The last lender of trigger 4 is gone, so the trigger goes too. Trigger 3 stays even after
    // both of its lenders, because the unit itself holds it.
    EXPECT_EQ(heldAfter(24), std::pair(true, false));
    EXPECT_EQ(heldAfter(23), std::pair(true, false));
}

TEST_F(UnitBuffs, AnEarlyEndTakesItsOwnConditionsOnly) {
    for (const int id : {1, 2}) {
        Buff(id).MakeStun = Buff(id).IsInvisible = Buff(id).IsInvincible = true;
        // Has to come last, since Buff() puts the life time back to 1000 each time it is called.
        Buff(id).LifeTimeMS = id * 10'000;
    }
    auto& unit = Puppet();
    // Builds a matcher from the unit's present flags, so it must be called anew for each check.
    // The constant lists take the place of the tested value.
    const auto isAffected = [&] { return ElementsAre(unit.IsStun(), !unit.IsVisible(), unit.IsInvincible()); };
    const std::vector none(3, false), all(3, true);
    unit.AddBuff(1);
    unit.AddBuff(2);
    // Removes the longer of the two, so the conditions must now rest on the first.
    unit.removeBuff(2);
    Tick();
    EXPECT_THAT(all, isAffected());

    // These times belong to the unit and not to a buff: clearing the buffs leaves them, and they
    // end 500 ms after being set.
    unit.SetStunTimeMS(500);
    unit.SetInvisibleTimeMS(500);
    unit.SetInvincibleTimeMS(500);
    unit.clearBuffs();
    Run(400);
    EXPECT_THAT(all, isAffected());
    Run(100);
    EXPECT_THAT(none, isAffected());

    Buff(3).LifeTimeMS = 1000;
    Buff(3).MakeStun = Buff(3).IsInvisible = Buff(3).IsInvincible = true;
    for (const int change : {+1000, -800}) {
        unit.AddBuff(3);
        // The conditions must follow the changed life time. With -800 the buff lasts 200 ms, so
        // they hold at 100 and are gone at 300; with +1000 they hold at 1900 and are gone at 2100.
        unit.GetBuffByID(3)->AddLifeTimeMS(change);
        Run(1000 + change - 100);
        EXPECT_THAT(all, isAffected()) << change;
        Run(200);
        EXPECT_THAT(none, isAffected()) << change;
    }

    unit.addBuff(3, nullptr, /*equip=*/true);
    Run(2000);
    EXPECT_THAT(all, isAffected()) << "it never runs out";
    unit.removeBuff(3);
    EXPECT_THAT(none, isAffected());
    Tick(2);
    EXPECT_EQ(unit.CurrentActionStatus(), UnitActionStatus::Idle);
}

}  // namespace

}  // namespace tarvex::zone
