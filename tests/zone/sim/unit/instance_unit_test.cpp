/*
 * Exercises one unit through its tick: field changes, regeneration, spawning, stun, state changes,
 * synced variables and the names scripts use. Puppet, Tick, Run, Events and Each come from the
 * shared fixture, where a test adjusts the template, spawns a puppet from it, advances time and
 * then reads the logged events or the unit itself.
 */
#include "core/reflection/convert.h"
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/sim/states/basic_states.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::SizeIs;

using UnitCore = UnitTest;
using Fields = UnitFieldChangedEvent;

/// Writes its steps into a shared diary.
class Errand : public State {
public:
    // The diary is held by reference and has to stay alive for as long as the state can still be
    // started or stopped.
    Errand(InstanceUnit& unit, std::string name, std::vector<std::string>& diary)
        : State(unit), name_(std::move(name)), diary_(diary) {}

    bool onBlock(State&) override { return givesWay; }

    // Open to the test, which turns a state that refuses to be replaced into a willing one halfway
    // through.
    bool givesWay = true;

private:
    void onStart() override { diary_.push_back("start " + name_); }
    void onUpdate() override {}
    void onStop() override { diary_.push_back("stop " + name_); }

    std::string name_;
    std::vector<std::string>& diary_;
};

TEST_F(UnitCore, ReportsAllChangesOfATickInOneEventEvenWhilePaused) {
    auto& unit = Puppet();
    unit.Pause(true);
    unit.AddHP(-30);
    // HP has dropped to 70 of 100, and doubling the maximum scales it to 140.
    unit.SetMaxHP(200);
    unit.SetCurrentMP(100);
    unit.AddMoveSpeedPct(50);
    unit.AddMoveSpeedPct(50);
    Tick(3);

    const int changed = Fields::MASK_HP | Fields::MASK_MAX_HP | Fields::MASK_SPEED;
    // Three ticks give just two events: one with the full mask, and one that gathers the changes.
    // The MP call leaves no bit in the mask.
    ASSERT_THAT(Each<Fields>(&Fields::mask), ElementsAre(Fields::MASK_ALL, changed));
    EXPECT_EQ(Events<Fields>()[1]->currentHP, 140);
    EXPECT_EQ(Events<Fields>()[1]->currentSpeed, 9);
}

TEST_F(UnitCore, RegeneratesOncePerPeriodButNotWhenDead) {
    PuppetInfo().RecoveryIntervalMS = 500;
    PuppetInfo().HealthRecoveryPoint = 7;
    // Longer than the second run, so the final 0 is read from a unit that still lies dead.
    PuppetInfo().DeadTimeMS = 5000;
    auto& unit = Puppet();
    unit.SetCurrentHP(10);
    Run(1000);
    // Two periods of 500 ms fit into the run: 10 + 2 * 7 = 24.
    EXPECT_EQ(unit.CurrentHP(), 24);

    unit.kill();
    // Setting HP does not bring a dead unit back, and regeneration must not build on it either.
    unit.SetCurrentHP(50);
    Run(1000);
    EXPECT_EQ(unit.CurrentHP(), 0);
}

TEST_F(UnitCore, IsUntouchableUntilItsSpawnIsOver) {
    PuppetInfo().SpawnTimeMS = 300;
    auto& unit = Puppet();
    int activations = 0;
    unit.OnActivated.Add([&](InstanceUnit&) { ++activations; });
    // The blow lands while the unit is still spawning, so its HP stays at 100.
    Hit(unit, unit, Blow(10));
    EXPECT_EQ(unit.CurrentHP(), 100);
    EXPECT_FALSE(unit.IntersectObj());

    Run(1000);
    EXPECT_EQ(activations, 1);
    EXPECT_TRUE(unit.IsActive());
    EXPECT_TRUE(unit.IntersectObj());
}

TEST_F(UnitCore, AShorterStunDoesNotCutALongerOne) {
    auto& unit = Puppet();
    unit.SetStunTimeMS(1000);
    unit.SetStunTimeMS(200);
    // 900 ms is past the second stun but within the first, which ends at 1000.
    Run(900);
    EXPECT_EQ(unit.CurrentActionStatus(), UnitActionStatus::Stun);
    Run(200);
    EXPECT_EQ(unit.CurrentActionStatus(), UnitActionStatus::Idle);
}

TEST_F(UnitCore, StopsAReplacedPendingStateAndKeepsARefusedQueuedOne) {
    auto& unit = Puppet();
    std::vector<std::string> diary;
    const auto stubborn = MakeRef<Errand>(unit, "b", diary);
    stubborn->givesWay = false;
    EXPECT_TRUE(unit.changeState(MakeRef<Errand>(unit, "a", diary)));
    // No tick has run yet, so "a" is still pending. Being replaced stops it without a start, which
    // is why the diary begins with "stop a".
    EXPECT_TRUE(unit.changeState(stubborn));
    // Refused by "b". A refused state is neither started nor stopped, so "c" never reaches the
    // diary. The queued "d" is kept instead and gets its turn once "b" gives way.
    EXPECT_FALSE(unit.changeState(MakeRef<Errand>(unit, "c", diary)));
    unit.queueState(MakeRef<Errand>(unit, "d", diary));
    Tick(3);
    EXPECT_THAT(diary, ElementsAre("stop a", "start b"));

    stubborn->givesWay = true;
    Tick();
    EXPECT_THAT(diary, ElementsAre("stop a", "start b", "stop b", "start d"));
    // A state belongs to the unit it was built for, and handing it to another one throws.
    EXPECT_THROW(unit.changeState(MakeRef<StateIdle>(Puppet(1, 10, 10))), ArgumentException);
}

TEST_F(UnitCore, SyncsOnlyTheVariablesThatWereCreatedToSync) {
    auto& unit = Puppet();
    unit.SetEnvironmentVar("shown", 5, true);
    unit.SetEnvironmentVar("shown", 5, false);
    unit.SetEnvironmentVar("named", "Guan", true);
    unit.SetEnvironmentVar("named", "Guan", true);
    unit.SetEnvironmentVar("hidden", 1, false);
    // The sync flag counts when a variable is created. Passing true later changes the value to 2
    // but does not make "hidden" sync.
    unit.SetEnvironmentVar("hidden", 2, true);
    Tick();
    EXPECT_THAT(Events<PlayerSyncEnvironmentVarEvent>(), SizeIs(3));
    EXPECT_EQ(unit.GetEnvironmentVarAs<int>("hidden"), 2);
    // Reading the stored int as another type yields that type's zero instead of a conversion.
    EXPECT_EQ(unit.GetEnvironmentVarAs<float>("hidden"), 0);
}

TEST_F(UnitCore, AnswersToItsScriptNames) {
    content.Buff(7).LifeTimeMS = 1000;
    auto& unit = Puppet();
    // Names are looked up as strings at run time, so renaming a member breaks scripts without a
    // compile error. Both snake case and the C++ spelling are in use here.
    const Value script(&unit);
    EXPECT_EQ(script.Call("set_max_hp", {300}).As<int>(), 300);
    script.Call("add_hp", {-20});
    // The full 100 HP grew to 300 with the maximum, and 20 are taken off.
    EXPECT_EQ(script.Get("CurrentHP").As<int>(), 280);
    script.Call("add_buff", {7});
    EXPECT_EQ(script.Call("GetBuffByID", {7}).Get("LifeTimeMS").As<int>(), 1000);

    unit.RandomN().Script({4});
    EXPECT_EQ(script.Call("get_random").Call("Next", {10}).As<int>(), 4);
    script.Call("kill");
    EXPECT_TRUE(script.Call("is_dead").As<bool>());
    EXPECT_EQ(script.Get("Statistic").Get("DeadCount").As<int>(), 1);
}

}  // namespace

}  // namespace tarvex::zone
