/*
 * Builds scenes from edited content and checks what comes of them: placed units and items, flags,
 * paths, variables, regions, spawners and transporters. Scene() builds the scene when first used,
 * so a test describes what is to be placed before it calls Scene() or a helper that does. Regions
 * and spawners then work as ticks pass, and the tests compare counts, positions or collected
 * callbacks. Spawner() and Camp() concern the same region: the first describes its spawner before
 * the build, the second reaches the running one afterwards.
 */
#include <gmock/gmock.h>

#include "core/reflection/convert.h"
#include "support/log_capture.h"
#include "support/zone/zone_fixture.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/scene_script_factory.h"
#include "zone/sim/scene/spawn_triggers.h"
#include "zone/sim/scene/zone_region.h"

namespace tarvex::test {
namespace {

using namespace zone;
using testing::ElementsAre;
using testing::SizeIs;
using testing::ThrowsMessage;

class SceneFile : public ZoneTest {
protected:
    // Template 1 must exist in each test because Spawner() refers to it.
    SceneFile() { content.Unit(1); }

    // A flag of this name must exist, as the result is dereferenced. If it is not a region, the
    // cast to a reference throws std::bad_cast.
    ZoneRegion& Region(const std::string& name) { return dynamic_cast<ZoneRegion&>(*Scene().getFlag(name)); }

    /// Of unit 1, in the region "camp".
    SpawnUnitAbilityData& Spawner(int intervalMS, int onceCount) {
        auto& ability = ZoneContent::Ability<SpawnUnitAbilityData>(content.Region("camp", 60, 60, 40, 40));
        ability.UnitTemplatesID = {1};
        ability.IntervalMS = intervalMS;
        ability.OnceCount = onceCount;
        return ability;
    }
    AbstractSpawnTrigger& Camp() { return *Region("camp").GetSpawnTriggers().at(0); }
    void KillAll() {
        Tick();
        for (auto* unit : Scene().GetAllUnits()) unit->kill();
    }
};

// An editor value that needs nothing from the adapter and gives the same int each time it is
// asked.
struct Number : IEditorValue {
    explicit Number(int number) : number(number) {}
    Value GetValueAs(IEditorValueAdapter&) const override { return number; }
    int number;
};

TEST_F(SceneFile, PlacesUnitsWithTheirLevelsAttributesAndPauseAndSkipsUnknownTemplates) {
    // Has to exist before the first Scene() call, since the errors are logged during the build.
    const LogCapture errors;
    content.Scene()->Name = "Hulao";
    content.Scene()->DefaultUnitLevel = 5;
    // Blanks are trimmed and whatever follows a second '=' is dropped, so the first entry gives
    // speed "3". An entry without '=' makes no attribute.
    content.Scene()->Attributes = {" speed = 3 =4", "junk"};
    content.PlaceUnit("a", 1, 10, 10).Enable = false;
    content.PlaceUnit("b", 1, 20, 10).UnitLevel = 7;
    content.PlaceUnit("ghost", 99, 30, 10);
    content.PlaceItem("ghost", 99, 30, 10);
    content.Item(2);
    content.PlaceItem("coin", 2, 40, 10);
    // A null entry is skipped silently: the log below holds just the two ghosts, the item's before
    // the unit's.
    content.Scene()->Units.push_back(nullptr);
    Spawner(100, 1);

    EXPECT_THAT(Scene().GetAllUnits(), SizeIs(2));
    EXPECT_THAT(errors.Errors(), ElementsAre("\"ghost\" in scene Hulao(1): There is no ItemTemplate 99",
                                             "\"ghost\" in scene Hulao(1): There is no UnitInfo 99"));
    EXPECT_EQ(Scene().GetAllUnitsCount(), 3);
    EXPECT_EQ(Scene().GetEditUnit("a")->Level(), 5);
    EXPECT_TRUE(Scene().GetEditUnit("a")->IsPaused());
    EXPECT_EQ(Scene().GetEditUnit("b")->Level(), 7);
    EXPECT_EQ(Scene().GetAttribute("speed").Text(), "3");
    EXPECT_FALSE(Scene().IsAttribute("junk"));
    Tick();
    EXPECT_EQ(Scene().LastAddedUnit()->Level(), 5);
    // The two units and the coin took IDs 1 to 3 and the skipped ghosts took none, so the spawned
    // unit gets 4.
    EXPECT_EQ(Scene().LastAddedUnit()->ID(), 4);
}

TEST_F(SceneFile, TellsItsScriptBinderOfEachThingInTheOrderOfBuilding) {
    struct Binder : ISceneScriptFactory {
        void BindBegin(EditorScene&) override { bound += "begin "; }
        void BindZone(EditorScene&) override { bound += "zone"; }
        void BindUnit(InstanceUnit& unit) override { bound += unit.Name() + " "; }
        void BindFlag(InstanceFlag& flag) override { bound += flag.Name() + " "; }
        void BindRegion(ZoneRegion& region) override { bound += region.Name() + " "; }
        void BindRegionSpawner(ZoneRegion&, AbstractSpawnTrigger&) override { bound += "spawner "; }
        std::string bound;
    };
    content.PlaceUnit("unit", 1, 10, 10);
    content.Decoration("gate", 30, 30, 2, 2);
    content.Point("point", 1, 1);
    Spawner(100, 1);
    const auto binder = MakeRef<Binder>();
    // The content was added in another order than the one expected, so the build sets the order:
    // region, point, decoration, unit, spawner, and the zone last. No tick runs, so the calls all
    // come from Create().
    EditorScene::Create(content.Templates(), log, content.Scene(), binder, spaceDiv);
    EXPECT_EQ(binder->bound, "begin camp point gate unit spawner zone");
}

TEST_F(SceneFile, RefusesBrokenLinksAndRepeatedNames) {
    content.Region("yard", 10, 10, 2, 2);
    // "yard" exists here, but as a region, which cannot be the next point of a path.
    content.Point("a", 1, 1, {"yard"});
    EXPECT_THAT([&] { Scene(); }, ThrowsMessage<Exception>("can not find next point : a -> yard"));
    // This point would mend the link but takes a name the region already has. The failed build
    // does not stick: the next Scene() call builds again from the changed content.
    content.Point("yard", 1, 1);
    EXPECT_THAT([&] { Scene(); }, ThrowsMessage<Exception>("Already Have Flag : yard"));
}

TEST_F(SceneFile, GuardsWalkTheirPathAndALoopedPathHasATail) {
    content.Point("a", 20, 10, {"b"});
    content.Point("b", 20, 30, {"c"});
    content.Point("c", 40, 30, {"b"});
    content.PlaceUnit("guard", 1, 10, 10).StartPointName = "a";

    // The links run a, b, c and back to b. The tail is the last point before one repeats, so the
    // search ends at c instead of circling.
    EXPECT_EQ(dynamic_cast<ZoneWayPoint&>(*Scene().getFlag("a")).GetTail().Name(), "c");
    // Points a and b both lie at X 20, so passing 35 means the guard is on its way from b to c.
    EXPECT_TRUE(RunUntil([&] { return Scene().GetEditUnit("guard")->X() > 35; }));
}

TEST_F(SceneFile, VariablesKeepTheirTypeAndSyncUnlessGivenTheSameTextAgain) {
    auto& single = Append(content.Scene()->EnvironmentVars);
    single.Key = "Score";
    single.SyncToClient = true;
    single.Value = Ref<IEditorValue>(MakeRef<Number>(4));
    auto& array = Append(content.Scene()->EnvironmentVars);
    array.Key = "Wave";
    // The null element keeps its place, so 6 is found under "Wave[1]" and not "Wave[0]".
    array.Value = ToValue(Array<Ref<IEditorValue>>{nullptr, MakeRef<Number>(6)});

    EXPECT_EQ(Scene().GetEnvironmentVarAs<int>("Score"), 4);
    // Reading needs the stored type: the int 4 is not converted to a float, and a mismatch gives
    // that type's zero or null.
    EXPECT_EQ(Scene().GetEnvironmentVarAs<float>("Score"), 0);
    EXPECT_EQ(Scene().GetEnvironmentVarAs<InstanceUnit*>("Score"), nullptr);
    EXPECT_EQ(Scene().GetEnvironmentVarAs<int>("Wave[1]"), 6);

    // The first "4" synced below is the starting value. Setting 4 again is sent once more, while
    // the second "won" is held back because it repeats the same text.
    for (const Value& value : {Value(4), Value("won"), Value("won"), Value("lost")})
        Scene().SetEnvironmentVar("Score", value);
    // "Wave[1]" exists already, so adding it sends nothing even with syncing asked for. Setting a
    // variable that does not exist does not create it.
    Scene().AddEnvironmentVar("Wave[1]", 7, true);
    Scene().SetEnvironmentVar("Unknown", 1);
    Tick();

    std::vector<std::string> synced;
    for (const auto& event : Events<SyncEnvironmentVarEvent>()) synced.push_back(event->Value.ToString());
    EXPECT_THAT(synced, ElementsAre("4", "4", "won", "lost"));
    EXPECT_EQ(Scene().GetEnvironmentVarAs<int>("Unknown"), 0);
}

TEST_F(SceneFile, ARegionReportsEachCrossingOnceAndNothingWhileDisabled) {
    // Position is the centre and the sizes are full lengths, so the area spans X 8 to 12 and Y 9
    // to 11. The unit at (12, 11) is on the corner and counts as inside; the one at X 7.99 does
    // not.
    content.Region("yard", 10, 10, 4, 2);
    auto& unit = Spawn(1, 1, 12, 11);
    Spawn(1, 1, 7.99f, 9);
    std::string seen;
    Region("yard").OnUnitEnter.Add([&](auto&, InstanceUnit& who) { seen += "+" + std::to_string(who.ID()); });
    Region("yard").OnUnitLeave.Add([&](auto&, InstanceUnit& who) { seen += "-" + std::to_string(who.ID()); });
    Run(3000);
    EXPECT_THAT(Region("yard").getObjectsInRegion<InstanceUnit>(), ElementsAre(&unit));

    // The region keeps its list of who is inside while disabled. The unit leaves unnoticed, and
    // its departure is reported once the region is enabled again.
    Region("yard").SetEnable(false);
    unit.Pause(true);
    unit.setPos(50, 50, false);
    Run(3000);
    EXPECT_EQ(seen, "+1");

    Region("yard").SetEnable(true);
    Run(3000);
    EXPECT_EQ(seen, "+1-1");
}

TEST_F(SceneFile, ASpawnerWaitsForItsDeadStopsAtItsTotalAndReportsTheLastDeath) {
    auto& ability = Spawner(5000, 3);
    ability.StartTimeDelayMS = 1000;
    ability.TotalLimit = 5;
    ability.WithoutAlive = true;
    int over = 0;
    Region("camp").OnSpawnOver.Add([&](auto&) { ++over; });

    // The delay and the first interval add up: 1000 + 5000 puts the first wave at 6000 ms, so
    // nothing is there at 5900. The wave due at 11000 is held back by the three still alive.
    Run(5900);
    EXPECT_EQ(Camp().TotalSpawnCount(), 0);
    Run(10'000);
    EXPECT_EQ(Camp().TotalSpawnCount(), 3);

    KillAll();
    // Of the total of 5 only 2 are left for this wave. Spawning is then over, but OnSpawnOver
    // waits until the last unit has died.
    Run(5000);
    EXPECT_EQ(Camp().AliveCount(), 2);
    EXPECT_TRUE(Region("camp").IsSpawnOver());
    EXPECT_FALSE(Region("camp").IsSpawnNoneAlive());
    EXPECT_EQ(over, 0);

    KillAll();
    Run(10'000);
    EXPECT_TRUE(Region("camp").IsSpawnNoneAlive());
    EXPECT_EQ(over, 1);
}

TEST_F(SceneFile, ASpawnerTakesTemplatesInTurnUnderItsAliveLimitAndRestsWithItsRegion) {
    auto& ability = Spawner(1000, 4);
    ability.AliveLimit = 3;
    // A second template that takes its turns but yields nothing at 0 percent. Four turns alternate
    // between the two and give 2 units; after the rest, turn five gives the third, which meets the
    // alive limit and stops the count at 5.
    auto& never = Append(ability.UnitTemplates);
    never.UnitTemplateID = 1;
    never.Percent = 0;

    Run(1000);
    EXPECT_EQ(Camp().AliveCount(), 2);
    EXPECT_EQ(Camp().SpawnIndexer(), 4);

    Scene().setFlag("camp", false);
    Run(5000);
    EXPECT_EQ(Camp().AliveCount(), 2);

    Scene().setFlag("camp", true);
    Run(5000);
    EXPECT_EQ(Camp().AliveCount(), 3);
    EXPECT_EQ(Camp().SpawnIndexer(), 5);
}

TEST_F(SceneFile, SpawnedGuardsWalkTheStartPathAndOnAlongARunPath) {
    content.Point("gate", 100, 60);
    auto& ability = Spawner(100, 1);
    ability.TotalLimit = 1;
    ability.StartPointName = "gate";
    const Vector2 further[] = {{100, 100}, {20, 100}};
    // Added before the first tick because the guard is spawned in that tick.
    dynamic_cast<SpawnUnitTrigger&>(Camp()).addRunPath(further);
    Tick();
    const InstanceUnit& guard = Require(Scene().LastAddedUnit());
    for (const Vector2 point : {Vector2(100, 60), further[0], further[1]}) {
        EXPECT_TRUE(RunUntil([&] { return guard.Pos().DistanceTo(point) < 2; })) << point.x << ", " << point.y;
    }
}

TEST_F(SceneFile, ASpawnedItemHoldsUpTheNextWaveUntilItLeaves) {
    content.Item(4);
    auto& ability = ZoneContent::Ability<SpawnItemAbilityData>(content.Region("camp", 60, 60, 40, 40));
    // Item 99 has no template and takes no turn: the first turn already yields item 4, so the
    // indexer stands at 1.
    for (const int id : {99, 4}) Append(ability.ItemTemplates).ItemTemplateID = id;
    ability.IntervalMS = 100;
    ability.OnceCount = 1;
    ability.WithoutAlive = true;
    ability.UnitTag = "loot";
    Run(1000);
    EXPECT_EQ(Camp().SpawnIndexer(), 1);
    const InstanceItem& item = Require(Scene().LastCreatedInstanceItem());
    EXPECT_EQ(item.UnitTag(), "loot");

    Scene().removeObject(item.ID());
    Run(1000);
    EXPECT_EQ(Camp().TotalSpawnCount(), 2);
}

TEST_F(SceneFile, AnObjectRemovedAsItIsAddedDoesNotHoldUpItsSpawner) {
    Spawner(100, 1).WithoutAlive = true;
    // If a unit removed this early still counted as alive, the spawner would stop at 1. Three
    // ticks giving three spawns show that it is let go.
    Scene().OnUnitAdded.Add([](auto&, InstanceUnit& unit) { unit.removeFromParent(); });
    Tick(3);
    EXPECT_EQ(Camp().TotalSpawnCount(), 3);
}

TEST_F(SceneFile, FacingTransportersMoveAnAcceptedUnitOnce) {
    content.Unit(2, 0, UnitInfo::UnitType::TYPE_PLAYER);
    for (const auto& [name, x, next] : {std::tuple("west", 10.0f, "east"), std::tuple("east", 100.0f, "west")}) {
        auto& gate = ZoneContent::Ability<UnitTransportAbilityData>(content.Region(name, x, 10, 12, 12));
        gate.NextPosition = next;
        gate.AcceptForce = 2;
    }
    // All three units stand in the west area, which spans 4 to 16 on both axes. One has the wrong
    // force and one the right force but template 1, so only this one may travel.
    auto& accepted = Spawn(2, 2, 10, 10);
    auto& otherForce = Spawn(2, 1, 10, 14);
    auto& monster = Spawn(1, 2, 10, 6);

    Tick();
    // The unit arrives inside the east area, whose gate leads back west. It must stay there for 30
    // ticks and not bounce between the two.
    for (int i = 0; i < 30; ++i, Tick()) ASSERT_EQ(accepted.X(), 100);
    EXPECT_EQ(otherForce.X(), 10);
    EXPECT_EQ(monster.X(), 10);
}

}  // namespace
}  // namespace tarvex::test
