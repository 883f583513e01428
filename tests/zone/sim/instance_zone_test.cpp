/*
 * The zone itself is tested here: the order of steps within a tick, its object table, its events
 * and its handling of actions. A typical test hands the zone some work, runs a tick and compares
 * the log of sent events or a list filled by hooks. Much of what is pinned down is timing, since
 * work given to the zone between ticks is largely carried out in the next one.
 */
#include <gmock/gmock.h>

#include "core/reflection/convert.h"
#include "support/zone/probe.h"
#include "support/zone/zone_fixture.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/quest_adapter.h"

namespace tarvex::test {
namespace {

using namespace zone;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

using Zone = ProbeTest;

TEST_F(Zone, RunsTheStepsOfATickInOrderAndAdvancesTimeLast) {
    std::vector<std::string> steps;
    const auto note = [&](const char* step) { steps.push_back(step + ("@" + std::to_string(Scene().PassTimeMS()))); };
    Add(10, 10).act = [&] { note("object"); };
    Scene().AddTimeDelayMS(600, [&](TimeTaskMS&) { note("timer"); });
    Scene().OnPostEvent.Add([&](auto&, Event& e) {
        if (dynamic_cast<SyncPosEvent*>(&e)) note("flush");
    });
    Scene().OnUpdate.Add([&](auto&) { note("update"); });
    // The inner task is queued while the outer one runs and is still expected within the same
    // tick. OnInit is hooked up last and yet comes first.
    Scene().queueTask([&](InstanceZone& zone) { zone.queueTask([&](auto&) { note("task"); }); });
    Scene().OnInit.Add([&](auto&) { note("init"); });

    // The timer of 600 ms falls due in this 600 ms tick but still reads 0, because the clock moves
    // after everything else. The second tick ends at 1300 ms, which counts as 1 whole second.
    Tick(1, 600);
    Tick(1, 700);

    EXPECT_THAT(steps, ElementsAre("init@0", "task@0", "object@0", "update@0", "flush@0", "timer@0", "object@600",
                                   "update@600", "flush@600"));
    EXPECT_EQ(Scene().PassTimeMS(), 1300);
    EXPECT_EQ(Scene().PassTimeSEC(), 1);
}

TEST_F(Zone, AnErrorEndsTheTickAndKeepsItsEventsForTheNext) {
    Scene().SendScriptCommand("kept");
    Scene().queueTask([](auto&) { throw Exception("broken"); });
    EXPECT_THROW(Tick(), Exception);
    EXPECT_EQ(Scene().Tick(), 0);
    EXPECT_THAT(log.events, IsEmpty());

    // The failed task is not run again, so this tick gets through and sends the event that the
    // broken one left behind.
    Tick();
    EXPECT_THAT(Events<ScriptCommandEvent>(), SizeIs(1));
}

TEST_F(Zone, RefusesSpaceCellsSmallerThanTerrainCells) {
    EXPECT_THROW(InstanceZone(content.Templates(), log, content.Scene()->ZoneData(), 7), ArgumentException);
    EXPECT_EQ(InstanceZone(content.Templates(), log, content.Scene()->ZoneData(), 8).SpaceXCount(), 16);
}

TEST_F(Zone, ChangesItsObjectTableOnlyAtTheStartOfATickAndReusesFreedSlotsOneRefreshLater) {
    const auto ids = [&] {
        std::vector<int> found;
        for (const auto* object : Scene().allObjs()) found.push_back(object->ID());
        return found;
    };
    Add(10, 10);
    Add(20, 10);
    Tick();
    Scene().removeObject(1);
    Probe& third = Add(30, 10);
    // The table still shows the old state, though getObject already finds the new object.
    EXPECT_THAT(ids(), ElementsAre(1, 2));
    EXPECT_EQ(Scene().getObject(3), &third);

    Tick();
    EXPECT_THAT(ids(), ElementsAre(2, 3));
    EXPECT_EQ(Scene().getObject(1), nullptr);

    Add(40, 10);
    Tick();
    // Object 3 did not get the slot of object 1, which was freed in that very refresh. Object 4
    // gets it one refresh later and so comes first: the order of the table is not the order of
    // IDs.
    EXPECT_THAT(ids(), ElementsAre(4, 2, 3));
}

TEST_F(Zone, AnnouncesARemovalOnceHoweverOftenItIsAsked) {
    content.Unit(1);
    auto& unit = Spawn(1, 1, 10, 10);
    Tick();
    int hooks = 0;
    // Asks for the removal again from inside the removal, on top of the two calls below.
    unit.OnObjectRemoved.Add([&](auto&) { Scene().removeObject(unit.ID()); });
    Scene().OnUnitRemoved.Add([&](auto&...) { ++hooks; });

    Scene().removeObject(unit.ID());
    Scene().removeObject(unit.ID());
    Tick();

    EXPECT_EQ(hooks, 1);
    EXPECT_THAT(Events<RemoveObjectEvent>(), SizeIs(1));
    EXPECT_EQ(Scene().LastRemovedUnit(), &unit);
    EXPECT_EQ(unit.CurrentSpaceCellNode(), nullptr);
}

TEST_F(Zone, ItsObjectsDieWithItEvenInACycleAndAHandleThatOutlivesItFindsOut) {
    const int before = InstanceZoneObject::ActiveObjectCount();
    Probe& a = Add(10, 10);
    Probe& b = Add(20, 10);
    a.SetAttribute("friend", &b);
    b.SetAttribute("friend", &a);
    const Value handle(&a);

    scene.reset();

    EXPECT_TRUE(handle.IsGone());
    // The handle keeps a counted although it is gone. That b is no longer counted shows that the
    // references between the two were broken when the zone went.
    EXPECT_EQ(InstanceZoneObject::ActiveObjectCount(), before + 1);
}

TEST_F(Zone, ReportsOnlyWhatMovedOrTurnedAndHeightsOnlyWhenAsked) {
    Probe& walker = Add(10, 10);
    Probe& turner = Add(20, 10);
    Probe& jumper = Add(30, 10);
    const auto reported = [&] {
        Tick();
        std::vector<int> ids;
        for (const auto& pos : Events<SyncPosEvent>().back()->units) ids.push_back(pos.ID);
        return ids;
    };
    // A tick in which nothing moved still sends a position event, with an empty list, and the call
    // to back() depends on that. SetSyncPos(false) below stops even the empty ones.
    EXPECT_THAT(reported(), IsEmpty());
    EXPECT_EQ(Scene().GetNearSyncPosEvent(10, 10, 5), nullptr);

    walker.setPos(11, 12, true);
    turner.SetDirection(1);
    jumper.SetZ(1);
    EXPECT_THAT(reported(), ElementsAre(1, 2));
    EXPECT_EQ(Scene().GetNearSyncPosEvent(10, 10, 5)->units.at(0).Y, 12);

    Scene().SetIsSyncZ(true);
    jumper.SetZ(2);
    EXPECT_THAT(reported(), ElementsAre(3));

    log.events.clear();
    Scene().SetSyncPos(false);
    Tick();
    EXPECT_THAT(log.events, IsEmpty());
}

TEST_F(Zone, RoutesActionsToTheSenderFirstDropsStraysAndAnswersPings) {
    content.Unit(1);
    auto& first = Spawn(1, 1, 10, 10);
    auto& second = Spawn(1, 1, 20, 10);
    std::vector<int> handledBy;
    Scene().OnHandleObjectAction.Add([&](InstanceZoneObject& unit, auto&) { handledBy.push_back(unit.ID()); });
    const auto push = [&](int id, InstanceZoneObject* sender) {
        const auto action = MakeRef<UnitMoveAction>();
        action->object_id = id;
        action->sender = WeakTo(sender);
        Scene().pushAction(action);
    };
    push(first.ID(), nullptr);
    // The sender wins over the object id: this action names first but is handled by second. The
    // next one has no sender and an ID that matches nothing, so it is dropped.
    push(first.ID(), &second);
    push(99, nullptr);
    const auto ping = MakeRef<Ping>();
    ping->DayOfMS = 1234;
    Scene().pushAction(ping);

    Tick();

    EXPECT_THAT(handledBy, ElementsAre(first.ID(), second.ID()));
    EXPECT_EQ(Events<Pong>().at(0)->ClientTimeDayOfMS, 1234u);
}

TEST_F(Zone, FlushesWhatTheGameOverHookQueuesInTheSameTick) {
    Scene().OnGameOver.Add(
        [&](auto&, GameOverEvent& over) { Scene().DoClientScript("won" + std::to_string(over.WinForce)); });
    // One tick has to send both events: if the script waited for the next, the last one logged
    // would not be the script.
    Scene().GameOver(2, "done");
    Tick();
    EXPECT_EQ(As<DoScriptEvent>(log.events.back())->ScriptFileName, "won2");
}

TEST_F(Zone, SnapshotListsTheOtherUnitsAndTheClosedDecorations) {
    content.Unit(1);
    content.Decoration("open", 10, 10, 2, 2);
    content.Decoration("shut", 20, 10, 2, 2).Enable = false;
    auto& viewer = Spawn(1, 1, 10, 10);
    auto& other = Spawn(1, 1, 20, 10);

    const auto snapshot = Scene().GetSyncUnitsEvent(&viewer);

    ASSERT_THAT(snapshot->Units, SizeIs(1));
    EXPECT_EQ(snapshot->Units[0]->ObjectID, other.ID());
    EXPECT_THAT(*snapshot->ClosedDecorations, ElementsAre("shut"));
}

TEST_F(Zone, RelaysQuestAnswersToTheirPlayerInTheNextTick) {
    content.Unit(1, 0, UnitInfo::UnitType::TYPE_PLAYER);
    auto& player = Spawn<InstancePlayer>(1, 1, 10, 10, "liu");
    Tick();
    std::vector<std::string> accepted;
    Scene().OnQuestAccepted.Add([&](auto&, const std::string& quest) { accepted.push_back(quest); });

    // Both answers are held until the next tick, where the one for an unknown player is dropped
    // without reaching the hook.
    Scene().QuestAdapter().OnQuestAcceptedHandler("liu", "oath");
    Scene().QuestAdapter().OnQuestAcceptedHandler("nobody", "lost");
    EXPECT_FALSE(player.IsQuestAccepted("oath"));
    Tick();

    EXPECT_TRUE(player.IsQuestAccepted("oath"));
    EXPECT_THAT(accepted, ElementsAre("oath"));
}

}  // namespace
}  // namespace tarvex::test
