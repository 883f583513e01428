// What fails in a zone, in its scripts above all, costs only itself.

#include "core/reflection/convert.h"
#include "support/log_capture.h"
#include "support/run_script.h"
#include "support/zone/probe.h"
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/combat_events.h"
#include "zone/sim/states/basic_states.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::HasSubstr;
using testing::SizeIs;

class ZoneFailures : public UnitTest {
protected:
    ZoneFailures() { lua_.BindClasses(); }

    // Gives back what the chunk returns or, if it fails, the text of its error, so the tests can
    // match either as a string.
    std::string Lua(const std::string& chunk) { return test::RunScript(lua_, chunk); }

    LogCapture errors;
    // Declared after the capture, so it is destroyed first and the capture outlives it.
    lua::LuaState lua_;
};

TEST_F(ZoneFailures, AScriptsHandlerCostsNeitherItsUnitNorTheOthersNorTheTick) {
    content.Unit(kPuppet).MoveSpeedSEC = 10;
    for (const char* event : {"OnUpdate", "OnActivated", "OnStateChanged", "OnDamage", "OnDead"}) {
        SCOPED_TRACE(event);
        errors.Clear();
        log.events.clear();
        // Each event gets a fresh scene: once the old one is dropped, the next call of Scene()
        // builds another. The OnInit hook is added before anything else is done with it, so that
        // its one run is counted.
        scene = nullptr;
        int inits = 0;
        Scene().OnInit.Add([&](auto&) { ++inits; });
        PuppetInfo();
        auto &victim = Spawn(kPuppet, 1, 20, 20), &other = Spawn(kPuppet, 2, 40, 20);
        lua_.Set("unit", &victim);
        Lua(std::string("unit.") + event + ":Add(function() error('no " + event + "') end)");
        Tick();
        victim.moveTo(30, 20);
        other.moveTo(50, 20);
        Run(500);
        // The hook strikes again on each later update of the other unit, yet only one death may be
        // announced.
        other.OnUpdate.Add([&](auto&) { Hit(victim, other, Blow(1000)); });
        Run(500);

        EXPECT_EQ(inits, 1);
        // One tick of 100 ms and two runs of 500: the error cost the zone no time.
        EXPECT_EQ(Scene().PassTimeMS(), 1100);
        EXPECT_GT(victim.X(), 20);
        EXPECT_GT(other.X(), 40);
        EXPECT_THAT(Events<UnitDeadEvent>(), SizeIs(1));
        EXPECT_THAT(errors.Errors(), testing::Contains(HasSubstr(std::string(":1: no ") + event)));
        EXPECT_LE(errors.Errors().size(), 2u) << "the second says how often";
    }
}

// Throws on starting or on each update. As it is itself a StateIdle, a check for plain idleness
// must also rule out Fragile.
class Fragile : public StateIdle {
public:
    Fragile(InstanceUnit& unit, bool failsAtOnce) : StateIdle(unit), failsAtOnce_(failsAtOnce) {}

private:
    void onStart() override {
        if (failsAtOnce_) throw Exception("no start");
    }
    void onUpdate() override { throw Exception("no update"); }

    bool failsAtOnce_;
};

TEST_F(ZoneFailures, AFailingStateGivesWayToIdlenessOrdersAndDeath) {
    auto& unit = Puppet();
    unit.changeState(MakeRef<Fragile>(unit, /*failsAtOnce=*/true));
    Tick(2);
    EXPECT_TRUE(unit.IsInState<StateIdle>() && !unit.IsInState<Fragile>());
    // After a failed start the state must not be updated even once.
    EXPECT_FALSE(errors.Contains("no update"));

    unit.moveTo(90, 50);
    Tick();
    unit.changeState(MakeRef<Fragile>(unit, /*failsAtOnce=*/false));
    // A failing update does not end the state: three ticks later it is still the current one.
    Tick(3);
    EXPECT_TRUE(unit.IsInState<Fragile>());
    unit.moveTo(90, 50);
    Tick();
    EXPECT_TRUE(unit.IsInState<StateMove>()) << "it still takes orders";

    unit.changeState(MakeRef<Fragile>(unit, /*failsAtOnce=*/false));
    Tick(2);
    unit.kill();
    Tick(3);
    EXPECT_TRUE(unit.IsInState<StateDead>());
    EXPECT_THAT(Events<UnitDeadEvent>(), SizeIs(1));
}

TEST_F(ZoneFailures, AStateThatIsNotTheUnitsOwnIsRefusedAtOnce) {
    lua_.Set("unit", &Puppet());
    lua_.Set("other", &Puppet(2, 60, 50));
    for (const char* call : {"unit:queueState(nil)", "unit:changeState(nil)"}) EXPECT_NE(Lua(call), "") << call;
    for (const char* call : {"unit:queueState(other.CurrentState)", "unit:changeState(other.CurrentState)"}) {
        EXPECT_THAT(Lua(call), HasSubstr("State is not Owner unit")) << call;
    }
    // Had a foreign state been queued after all, these steps would give it time to fail and be
    // logged.
    Run(500);
    EXPECT_THAT(errors.Errors(), SizeIs(0));
}

TEST_F(ZoneFailures, ASceneThatAScriptHangsOnItselfStillDies) {
    content.Region("camp", 20, 20, 10, 10);
    lua_.Set("unit", &Puppet());
    lua_.Set("scene", &Scene());
    EXPECT_EQ(Lua(R"(
        scene:set_attribute('home', scene)
        unit:set_attribute('home', scene)
        scene:get_edit_flag('camp'):set_attribute('home', scene)
        scene:AddEnvironmentVar('home', scene, false)
        unit:SetEnvironmentVar('home', scene, false)
        unit:set_attribute('name', 'Liu')
        return unit:get_attribute('name') .. tostring(unit:get_attribute('home') == scene))"),
              "Liutrue");
    // The weak reference is taken while the scene lives. Lua's globals are cleared and collected
    // first, then the fixture lets go, so that only the five references stored above could still
    // keep the scene alive.
    const Weak<EditorScene> dying = scene;
    Lua("unit, scene = nil collectgarbage()");
    scene = nullptr;
    EXPECT_TRUE(dying.expired());
}

using ZoneSteps = ProbeTest;

TEST_F(ZoneSteps, AFailingObjectCostsItsOwnStepAndIsCounted) {
    const LogCapture errors;
    int steps = 0;
    Add(10, 10).act = [] { throw Exception("broken"); };
    Add(20, 10).act = [&] { ++steps; };
    Tick(3);
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(Scene().Tick(), 3);
    EXPECT_EQ(Scene().ErrorCount(), 3);
    // Three failures are counted, but the repeated message is logged only once.
    EXPECT_THAT(errors.Errors(), testing::ElementsAre(HasSubstr("broken")));
}

}  // namespace

}  // namespace tarvex::zone
