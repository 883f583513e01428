/*
 * Spells are cast in a small scene and stepped tick by tick, with the outcome read from positions,
 * health points and logged events. Design fills in the basics of one shared template and Cast
 * hands it straight to the scene, so a test must finish its changes to the template before it
 * casts. The two tests on multiplying spells build their own templates and go through
 * unitLaunchSpell.
 */
#include "zone/sim/instance_spell.h"

#include "support/log_capture.h"
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/combat_events.h"
#include "zone/sim/kinds/instance_summon.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

using enum SpellTemplate::MotionType;

constexpr int kSpell = 20;

/// The caster stands at (50, 50) and faces along x.
class Spells : public UnitTest {
protected:
    SpellTemplate& Design(SpellTemplate::MotionType motion) {
        spell.MType = motion;
        spell.LifeTimeMS = 1000;
        spell.MSpeedSEC = 10;
        Fill(spell.HitOnExplosionKeyFrame).Attack = Blow(10);
        return spell;
    }

    InstanceSpell& Cast(int targetID = 0, std::optional<Vector2> point = {}, int chainLevel = 0) {
        return Require(Scene().AddSpell(RefTo(&spell), launch, caster, caster, targetID, point, caster.X(), caster.Y(),
                                        0, chainLevel, nullptr));
    }

    SpellTemplate& spell = content.Spell(kSpell);
    Ref<LaunchSpell> launch = MakeRef<LaunchSpell>();
    InstanceUnit& caster = Puppet();
};

TEST_F(Spells, StartAtTheLaunchRadiusAndMoveByTheirType) {
    // Spells that leave the caster start 2 away from it, and half a second at speed 10 adds 5.
    // Straight goes from 52 to 57, Missile from (50, 52) towards the enemy to (50, 57), and Cannon
    // from 48 towards the point at x = 10, so to 43. AOE stays on the caster and grows by those 5
    // instead, from 1 to 6.
    const struct {
        SpellTemplate::MotionType motion;
        Vector2 after500MS;
    } cases[] = {{Immovability, {52, 50}}, {Straight, {57, 50}},      {Missile, {50, 57}},      {Cannon, {43, 50}},
                 {Binding, {50, 50}},      {BindingTarget, {50, 80}}, {SelectTarget, {50, 80}}, {AOE, {50, 50}}};
    launch->FromUnitBody = false;
    launch->LaunchSpellRadius = 2;
    const auto& enemy = Puppet(2, 50, 80);
    for (const auto& c : cases) {
        Design(c.motion);
        const auto& cast = Cast(enemy.ID(), Vector2(10, 50));
        Run(500);
        EXPECT_LT(cast.Pos().DistanceTo(c.after500MS), 0.001f) << static_cast<int>(c.motion);
        EXPECT_EQ(cast.BodyHitSize(), c.motion == AOE ? 6 : 1);
    }
}

TEST_F(Spells, FireTheirFramesOnTimeAndDoNotAgeWhilePaused) {
    Design(Immovability).BodySize = 5;
    Append(spell.KeyFrames).FrameMS = 500;
    spell.KeyFrames[0]->Attack = Blow(10);
    const auto& enemy = Puppet(2, 54, 50);
    auto& cast = Cast();
    // Five ticks of 100 ms bring the age to 500, but the frame fires in the tick that begins at
    // that age. The paused ticks add nothing, so the next one deals the blow. After ten counted
    // ticks the spell is still there; the eleventh removes it.
    Tick(5);
    cast.Pause(true);
    Tick(20);
    EXPECT_EQ(enemy.CurrentHP(), 100);
    cast.Pause(false);
    Tick();
    EXPECT_EQ(enemy.CurrentHP(), 90);
    Tick(4);
    EXPECT_TRUE(cast.Enable());
    Tick();
    EXPECT_FALSE(cast.Enable());
}

TEST_F(Spells, AreasStrikeOncePeriodicallyOrExplode) {
    // Without an interval the area strikes once. An interval of 500 in a life of 1000 gives three
    // strikes of 1, both ends included. With HitOnExplosion the blow of 10 replaces the interval
    // strikes and is not added to them.
    const struct {
        int intervalMS;
        bool explodes;
        int damage;
    } cases[] = {{0, false, 1}, {500, false, 3}, {500, true, 10}};
    Design(Immovability).BodySize = 5;
    Fill(spell.HitIntervalKeyFrame).Attack = Blow(1);
    auto& enemy = Puppet(2, 54, 50);
    for (const auto& c : cases) {
        spell.HitIntervalMS = c.intervalMS;
        spell.HitOnExplosion = c.explodes;
        enemy.SetCurrentHP(100);
        Cast();
        Run(2000);
        EXPECT_EQ(enemy.CurrentHP(), 100 - c.damage);
    }
    EXPECT_EQ(caster.CurrentHP(), 100);
}

TEST_F(Spells, ALimitAppliesToThoseInTheFanAndMayDrawAUnitTwice) {
    Design(Immovability).BodySize = 10;
    spell.BodyShape = SpellTemplate::Shape::Fan;
    spell.FanAngle = 2;
    spell.HitOnExplosion = true;
    // The limit equals the number of enemies in the fan. Applied before the one behind was
    // dropped, it could leave the unit ahead without its hit.
    spell.MaxAffectUnit = 2;
    const auto& behind = Puppet(2, 45, 50);
    const auto& ahead = Puppet(2, 53, 50);
    Puppet(2, 56, 50);
    Cast();
    Tick();
    EXPECT_EQ(behind.CurrentHP(), 100);
    EXPECT_EQ(ahead.CurrentHP(), 90);

    Puppet(2, 59, 50);
    log.events.clear();
    Cast();
    // Three enemies now compete for two hits, so units are drawn at random with repeats allowed: 1
    // and 1 pick the same one twice. The script is set after Cast, just before the tick that
    // strikes.
    Scene().RandomN().Script({1, 1});
    Tick();
    const auto victims = Each<UnitHitEvent>(&UnitHitEvent::object_id);
    ASSERT_THAT(victims, SizeIs(2));
    EXPECT_EQ(victims[0], victims[1]);
}

TEST_F(Spells, AShellPassesUnitsAndExplodesWhereItLands) {
    Design(Cannon);
    const auto& passed = Puppet(2, 53, 50);
    const auto& struck = Puppet(2, 58, 50);
    Cast(0, Vector2(58, 50));
    Run(2000);
    EXPECT_EQ(passed.CurrentHP(), 100);
    EXPECT_EQ(struck.CurrentHP(), 90);
}

TEST_F(Spells, AMissileThatHitsInItsLastTickIsRemovedOnce) {
    // With no life left the missile expires in the same tick in which it hits, so there are two
    // causes for its removal but there must be one announcement.
    Design(Missile).LifeTimeMS = 0;
    const auto& enemy = Puppet(2, 52.5f, 50);
    int removals = 0;
    Cast(enemy.ID()).OnObjectRemoved.Add([&](InstanceZoneObject&) { ++removals; });
    Tick(3);
    EXPECT_EQ(enemy.CurrentHP(), 90);
    EXPECT_EQ(removals, 1);
}

TEST_F(Spells, ASeekerWaitsAndThenLocksOnItsChoice) {
    Design(SeekerMissile).SeekingCooldownMS = 300;
    spell.SeekingRange = 20;
    // Both lie within the range of 20, at about 7.6 and 15.3 from the caster, so the choice alone
    // decides between them.
    auto& near = Puppet(2, 53, 57);
    auto& far = Puppet(2, 53, 35);
    using enum SpellTemplate::SeekingExpect;
    for (const auto& [choice, expected] : {std::pair{Nearest, &near}, {Farthest, &far}}) {
        spell.SeekingExpectTarget = choice;
        const auto& cast = Cast();
        Tick(3);
        EXPECT_EQ(cast.Target(), nullptr);
        Tick();
        EXPECT_EQ(cast.Target(), expected);
    }
    EXPECT_THAT(Events<SpellLockTargetEvent>(), SizeIs(2));
}

TEST_F(Spells, AChainJumpsToAnotherUnitUntilItsLevelIsSpent) {
    Design(SeekerMissile).SeekingCooldownMS = 0;
    spell.SeekingTurningAngleSEC = 0;
    spell.SeekingExpectTarget = SpellTemplate::SeekingExpect::Nearest;
    // The explosion launches the same spell again. Level 2 allows two jumps after the first hit,
    // and a jump skips the unit just struck but not earlier ones, which brings the chain back to
    // the first.
    Fill(spell.HitOnExplosionKeyFrame->Spell).SpellID = kSpell;
    const int first = Puppet(2, 55, 50).ID();
    const int second = Puppet(2, 60, 50).ID();
    Cast(0, {}, /*chainLevel=*/2);
    Run(5000);
    EXPECT_THAT(Each<UnitHitEvent>(&UnitHitEvent::object_id), ElementsAre(first, second, first));
}

TEST_F(Spells, ThatSetEachOtherOffMultiplyOnlySoFar) {
    constexpr int kCall = 31, kEcho = 32, kPlague = 33, kCurse = 5;
    const auto launchThree = [](Ref<LaunchSpell>& order, int spellID) {
        Fill(order).SpellID = spellID;
        order->PType = LaunchSpell::PosType::POS_TYPE_CYCLE;
        order->Count = 3;
    };
    for (const auto& [id, name] : {std::pair(kCall, "Call"), {kEcho, "Echo"}, {kPlague, "Plague"}}) {
        content.Spell(id).Name = name;
        content.Spell(id).LifeTimeMS = 1000;
    }
    for (const auto& [id, next] : {std::pair(kCall, kEcho), {kEcho, kCall}}) {
        content.Spell(id).HitIntervalMS = 5000;
        launchThree(Append(content.Spell(id).KeyFrames).Spell, next);
    }
    // This one does it through a buff, which each hit replaces.
    Fill(Fill(Fill(content.Spell(kPlague).HitIntervalKeyFrame).Attack).Buff).BuffID = kCurse;
    content.Buff(kCurse).LifeTimeMS = 100;
    launchThree(Fill(content.Buff(kCurse).EndKeyFrame).Spell, kPlague);
    Puppet(2, 50, 50);

    for (const auto& [first, names] : {std::pair(kCall, "31 (Call), 32 (Echo)"), {kPlague, "33 (Plague)"}}) {
        const LogCapture logged;
        Fill(launch).SpellID = first;
        Scene().unitLaunchSpell(caster, launch, 50, 50);
        Run(5000);
        // Unchecked, the loop would triple with each round. What must remain are the caster and
        // the puppet, with a single logged error that names the spells involved.
        EXPECT_EQ(Scene().allObjsCount(), 2) << names;
        EXPECT_THAT(logged.Errors(), ElementsAre(HasSubstr(names)));
    }
}

TEST_F(Spells, ThatSummonWhoeverCastsThemMultiplyOnlySoFar) {
    constexpr int kCall = 31, kPhoenix = 2, kWolf = 3, kHowl = 10;
    content.Spell(kCall).Name = "Call";
    content.Spell(kCall).LifeTimeMS = 100;
    auto& summon = Fill(Append(content.Spell(kCall).KeyFrames).Summon);
    summon.Count = 2;
    Fill(content.Unit(kPhoenix).DeadLaunchSpell).SpellID = kCall;
    content.Unit(kWolf, kHowl).GuardRange = 8;
    Fill(content.Action(kHowl, 100, 400).Spell).SpellID = kCall;
    // Gives the wolves an enemy within their guard range of 8. The phoenixes need none, as they
    // cast when they die at the end of their 1000 ms.
    Puppet(2, 52, 50);

    for (const auto& [unitID, name] : {std::pair(kPhoenix, "Phoenix"), {kWolf, "Wolf"}}) {
        const LogCapture logged;
        content.Unit(unitID).Name = name;
        content.Unit(unitID).LifeTimeMS = 1000;
        summon.UnitTemplateID = unitID;
        Fill(launch).SpellID = kCall;
        Scene().unitLaunchSpell(caster, launch, 50, 50);
        Run(15'000);
        EXPECT_EQ(Scene().allObjsCount(), 2) << name;
        EXPECT_THAT(logged.Errors(), ElementsAre(AllOf(HasSubstr("31 (Call)"), HasSubstr(name))));
    }
}

TEST_F(Spells, AnOrbitFollowsItsCasterAndGoesWithIt) {
    Design(Binding).IsBindingOrbit = true;
    // The distance of 3 expected below comes from this 30, so the field counts in tenths.
    spell.OrbitDistance = 30;
    spell.RotateSpeedSEC = 2;
    const auto& cast = Cast();
    caster.transport(20, 20);
    Tick(3);
    EXPECT_NEAR(cast.Pos().DistanceTo(caster.Pos()), 3, 0.001f);
    caster.removeFromParent();
    Tick();
    EXPECT_FALSE(cast.Enable());
}

TEST_F(Spells, ASummonDiesWithItsTimeOrWithItsSummoner) {
    content.Unit(2).LifeTimeMS = 1000;
    Fill(Append(Design(Immovability).KeyFrames).Summon, 2);
    Cast();
    Tick();
    auto& free = dynamic_cast<InstanceSummon&>(*Scene().LastAddedUnit());
    // This unit is added after free from the same template, so its own time cannot have run out
    // while free still lives. Its death has to come from the caster, passed here as its summoner.
    const auto* bound = Scene().AddUnit(*free.Info(), "", 1, 1, 10, 10, 0, &caster);
    caster.kill();
    Run(1000);
    EXPECT_TRUE(bound->IsDead());
    EXPECT_FALSE(free.IsDead());
    Tick();
    EXPECT_TRUE(free.IsDead());
}

}  // namespace

}  // namespace tarvex::zone
