/*
 * Puts units into the basic states (walking, spawning, stunned, dying, picking, being hit) and
 * checks how long each lasts and what may interrupt it. An order such as kill() or moveTo() is
 * given between ticks and its state starts on the next one, so an expected count like 1 + 4 begins
 * with that starting tick. TicksUntilIn() runs the arena until a unit is in the named state and
 * returns the ticks taken. Times in the templates are set before the unit is placed.
 */
#include "zone/sim/states/basic_states.h"

#include "support/zone/arena_fixture.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/states/motions.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {
namespace {

using BasicStates = test::ArenaTest;

TEST_F(BasicStates, AWalkEndsOnArrivalOrAtABody) {
    auto& walker = Actor(20, 20);
    walker.moveTo(30, 20);
    ASSERT_GT(TicksUntilIn<StateIdle>(walker), 10);
    EXPECT_EQ(walker.Pos(), Vector2(30, 20));

    Actor(36, 20);
    walker.moveTo(50, 20);
    ASSERT_GT(TicksUntilIn<StateIdle>(walker), 0);
    // The other body stands at 36, so the walk ends about 2.5 units short of its centre instead of
    // pushing on to 50.
    EXPECT_NEAR(walker.X(), 33.5, 0.6);
}

TEST_F(BasicStates, AWalkThatGetsNowhereIsGivenUpAfterElevenSteps) {
    auto& walker = Actor(20, 20);
    walker.SetMoveSpeed(0.01f);
    walker.moveTo(30, 20);
    // One tick starts the walk, then eleven steps without real progress end it; otherwise a
    // blocked or very slow unit would keep walking.
    EXPECT_EQ(TicksUntilIn<StateIdle>(walker), 1 + 11);
}

TEST_F(BasicStates, ASpawnRefusesOrdersAndActivatesOneTickAfterItsTime) {
    content.Unit(kActor).SpawnTimeMS = 300;
    auto& unit = Actor(20, 20);
    EXPECT_FALSE(unit.changeState(MakeRef<StateMove>(unit, 30, 20)));
    // 300 ms is three ticks, and the unit becomes active on the one after.
    EXPECT_EQ(TicksUntil([&] { return unit.IntersectObj(); }), 4);
    EXPECT_TRUE(unit.IsInState<StateIdle>());
}

TEST_F(BasicStates, AStunHoldsOffOrdersButNotDeath) {
    auto& unit = Actor(20, 20);
    unit.SetStunTimeMS(500);
    Tick();
    unit.moveTo(30, 20);
    EXPECT_EQ(TicksUntilIn<StateIdle>(unit), 5);
    // The order given during the stun is dropped, not postponed: the unit is idle afterwards and
    // has not moved.
    EXPECT_EQ(unit.X(), 20);

    unit.SetStunTimeMS(5000);
    Tick();
    unit.kill();
    EXPECT_EQ(TicksUntilIn<StateDead>(unit), 1);
}

TEST_F(BasicStates, ABodyIsRemovedOneTickAfterItsTime) {
    content.Unit(kActor).DeadTimeMS = 300;
    auto& unit = Actor(20, 20);
    unit.kill();
    // One tick to enter the dead state, three for the 300 ms, and one more for the removal.
    EXPECT_EQ(TicksUntil([&] { return !unit.Enable(); }), 1 + 4);
}

TEST_F(BasicStates, AUnitWithARebirthTimeComesBackAndCastsItsDeathSpellOnlyOnce) {
    // The spell outlives the whole test, so a second cast would still be in the scene and make the
    // count at the end 2.
    content.Spell(5).LifeTimeMS = 60'000;
    content.Spell(5).MType = SpellTemplate::MotionType::Immovability;
    content.Unit(kActor).RebirthTimeMS = 300;
    test::Fill(content.Unit(kActor).DeadLaunchSpell).SpellID = 5;
    auto& unit = Actor(20, 20);
    for (int life = 0; life < 2; ++life) {
        unit.kill();
        // As with a removal, 1 + 4 ticks pass, and one more brings the unit back.
        EXPECT_EQ(TicksUntil([&] { return !unit.IsDead(); }), 1 + 4 + 1);
    }
    Run(1000);
    EXPECT_TRUE(unit.Enable());
    EXPECT_EQ(Events<UnitRebirthEvent>().size(), 2);
    EXPECT_EQ(Scene().selectObjs<InstanceSpell>([](auto*) { return true; }).size(), 1);
}

TEST_F(BasicStates, TwoRequestsInOneDeathGiveOneRebirth) {
    // Keeps the body in the scene, so that the rebirth comes from the requests and not too late
    // for them.
    content.Unit(kActor).DeadTimeMS = 60'000;
    auto& unit = Actor(20, 20);
    unit.kill();
    unit.rebirth();
    unit.rebirth();
    Run(1000);
    EXPECT_EQ(Events<UnitRebirthEvent>().size(), 1);
}

TEST_F(BasicStates, OnlyAPickThatRunsItsTimeCallsBack) {
    auto& picker = Actor(20, 20);
    auto& thing = Actor(30, 20);
    int picked = 0;
    const auto startPick = [&] {
        picker.pickObject(thing, 300, [&](auto&, auto&) { ++picked; });
        // Two ticks put the pick under way but leave the 300 ms unfinished, so the cases can still
        // interrupt it.
        Tick(2);
    };

    startPick();
    picker.moveTo(20, 21);
    Run(1000);
    EXPECT_EQ(picked, 0);

    startPick();
    Run(1000);
    EXPECT_EQ(picked, 1);

    startPick();
    thing.removeFromParent();
    Run(1000);
    EXPECT_EQ(picked, 1);
    // A stop event is sent however the pick ends: by a move, by running its time, or by losing its
    // object.
    EXPECT_EQ(Events<UnitStopPickObjectEvent>().size(), 3);
}

class DamageState : public test::ArenaTest {
protected:
    DamageState() { content.Unit(kActor).DamageTimeMS = 200; }

    static Ref<AttackProp> Push(float speed, int timeMS) {
        const auto blow = Blow(1, /*staggers=*/true);
        // Fill() supplies the HitMove object, so it has to come before the next line uses the
        // pointer.
        test::Fill(blow->HitMove).SpeedSEC = speed;
        blow->HitMove->KeepTimeMS = timeMS;
        return blow;
    }
};

TEST_F(DamageState, PushesAwayFromTheAttackerAndThenReels) {
    auto& attacker = Actor(20, 20, 2);
    auto& victim = Actor(20, 24);
    Hit(attacker, victim, Push(10, 300));
    Tick();
    EXPECT_FALSE(victim.changeState(MakeRef<StateMove>(victim, 0, 0)));

    // The push moves one unit per tick and lasts one tick beyond its 300 ms: four ticks, from Y 24
    // to 28. The reeling takes 200 ms and a tick, which makes 3. The event carries the sum, 300 +
    // 200.
    EXPECT_EQ(TicksUntilIn<StateIdle>(victim), 4 + 3);
    EXPECT_NEAR(victim.X(), 20, 0.001);
    EXPECT_NEAR(victim.Y(), 28, 0.001);
    EXPECT_EQ(Events<UnitDamageEvent>().at(0)->DamageTimeMS, 500);
}

TEST_F(DamageState, EachVictimOfOneAttackKeepsItsOwnOutcome) {
    Kind(2, UnitType::TYPE_MANUAL).Weight = 99;
    auto& attacker = Actor(20, 20, 2);
    auto& light = Actor(24, 20);
    auto& heavy = Enter(2, 1, 16, 20);

    // One source serves both victims on purpose: the push granted to the light unit must not carry
    // over to the heavy one hit after it.
    AttackSource source(*attacker.getSkillState(kStrike), Push(10, 300));
    light.doHitAttack(attacker, source);
    heavy.doHitAttack(attacker, source);
    Run(1000);
    EXPECT_NEAR(light.X(), 28, 0.001);
    EXPECT_EQ(heavy.X(), 16);
}

TEST_F(DamageState, ALandingBlowFallsOnceWhenTheFlightEnds) {
    auto& attacker = Actor(20, 20, 2);
    auto& victim = Actor(24, 20);
    const auto blow = Blow(1, /*staggers=*/true);
    blow->MaskHitFly = true;
    blow->FlyFallenDownAttack = Blow(50);
    Hit(attacker, victim, blow);

    Run(1000);
    EXPECT_GT(victim.Z(), 4);
    // Only the first blow of 1 has counted so far. The 50 of the landing blow follow when the unit
    // is back on the ground: 999 - 50 = 949.
    EXPECT_EQ(victim.CurrentHP(), 999);
    ASSERT_GT(TicksUntilIn<StateIdle>(victim), 0);
    EXPECT_EQ(victim.Z(), 0);
    EXPECT_EQ(victim.CurrentHP(), 949);
}

TEST_F(DamageState, OutlastsItsTimeWhileTheUnitIsStunned) {
    auto& attacker = Actor(20, 20, 2);
    auto& victim = Actor(24, 20);
    Hit(attacker, victim, Blow(1, /*staggers=*/true));
    victim.SetStunTimeMS(1000);
    // The damage time of 200 ms is long past here; the stun alone keeps the state going, and it
    // ends a tick after the stun.
    Run(1000);
    EXPECT_TRUE(victim.IsInState<StateDamage>());
    EXPECT_EQ(TicksUntilIn<StateIdle>(victim), 1);
}

TEST_F(DamageState, OnlyACounterSkillBreaksOut) {
    auto& attacker = Actor(20, 20, 2);
    auto& victim = Actor(24, 20);
    Hit(attacker, victim, Push(10, 1000));
    Tick();
    EXPECT_FALSE(victim.launchSkill(kStrike, {}));
    content.Skill(kStrike).IsCounter = true;
    EXPECT_TRUE(victim.launchSkill(kStrike, {}));
}

using Motions = test::ArenaTest;

TEST_F(Motions, AFlightStopsRisingAtItsLimit) {
    auto& unit = Actor(20, 20);
    const auto flight = unit.StartFly(/*speedZ=*/10, /*zlimit=*/1.5f);
    float peak = 0;
    ASSERT_TRUE(RunUntil([&] { return peak = std::max(peak, unit.Z()), flight->IsEnd(); }));
    // The limit is compared with the height reached, not the height to come. After the first tick
    // the unit is at 1, below 1.5, so it rises once more by 0.902 and ends above the limit.
    EXPECT_NEAR(peak, 1 + 0.902, 0.001);
}

TEST_F(Motions, APushSpinsAndGathersSpeed) {
    auto& unit = Actor(20, 20);
    unit.StartHitMove(/*factorPCT=*/0, /*direction=*/0, /*rotateSpeedSEC=*/1, /*expectlTimeMS=*/100,
                      /*moveSpeedSEC=*/10, /*moveSpeedAdd=*/20, /*moveSpeedAcc=*/50, /*moveZSpeed=*/0, /*zlimit=*/0);
    Run(1000);
    // A time of 100 ms gives two steps. The first is 10 * 0.1 = 1. Then the gain grows from 20 to
    // 25 and the speed by 2.5 to 12.5, so the second is 1.25. Two turns of 0.1 give the direction.
    EXPECT_NEAR(unit.X(), 20 + 1 + 1.25, 0.001);
    EXPECT_NEAR(unit.Direction(), 0.2, 0.001);
}

}  // namespace
}  // namespace tarvex::zone
