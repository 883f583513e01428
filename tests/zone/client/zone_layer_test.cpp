/*
 * Feeds messages to a client-side layer and checks what comes out: the events it raises, the
 * objects it holds and the answers its lookups give. The handlers that Watch installs write to one
 * list, so the order of callbacks can be compared as plain text. Messages wait until the layer is
 * stepped, which is why several tests queue one with ProcessMessage and let a later delivery carry
 * it along. Time comes from the steps, except for requests, whose limits run against a clock set
 * by hand.
 */
#include "core/reflection/reflection_util.h"
#include "core/util/clock.h"
#include "mirror_fixture.h"
#include "zone/client/mirror/zone_spell.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/unit_actions.h"

namespace tarvex::zone {
namespace {

using testing::ElementsAre;

class ZoneLayerTest : public MirrorTest {
protected:
    // Steps before subscribing, so what that first step raises stays out of the list.
    void Watch() {
        Step();
        const auto id = [](const auto& object) { return std::to_string(object->ObjectID()); };
        // The handlers outlive this call, so id is copied into them and not referenced.
        layer->ObjectEnter.Add([=, this](auto&, auto& object) { heard.push_back("enter " + id(object)); });
        layer->ObjectLeave.Add([=, this](auto&, auto& object) { heard.push_back("leave " + id(object)); });
        layer->ActorAdded.Add([=, this](auto&, auto& actor) { heard.push_back("actor " + id(actor)); });
        layer->GameOver.Add([this](auto&, bool won) { heard.push_back(won ? "won" : "lost"); });
        layer->MessageReceived.Add([this](auto&, auto&) { heard.push_back("message"); });
    }
    // Empties the list as it returns it, so a comparison covers just what happened since the one
    // before.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    std::vector<std::string> heard;
};

// A pack is opened in place, a nested one too, and is not reported itself. The null entry and the
// stun for the unknown unit 99 leave no trace.
TEST_F(ZoneLayerTest, TurnsMessagesIntoEventsInOrder) {
    Watch();
    const auto inner = MakeRef<PackEvent>();
    inner->events = {MakeRef<AddUnitEvent>(Sync(8, 1, 1)), nullptr, MakeRef<UnitStunEvent>(99)};
    const auto outer = MakeRef<PackEvent>();
    outer->events = {MakeRef<AddUnitEvent>(Sync(7, 1, 1)), inner};
    layer->ProcessMessage(outer);
    layer->Update(0);
    // After an update of no length both units are held already, yet their events wait for the next
    // step.
    EXPECT_EQ(layer->ObjectsCount(), 2);
    EXPECT_THAT(Heard(), ElementsAre());
    Step();
    EXPECT_THAT(Heard(), ElementsAre("enter 7", "message", "enter 8", "message"));

    // The rows share one layer and build on each other. Adding 7 again or using the unknown
    // template 404 raises no enter. The same GameOverEvent means lost while there is no actor and
    // won after Lock has replaced unit 7 by an actor. The response is not passed on as a message.
    const struct {
        Ref<IMessage> message;
        std::vector<std::string> events;
    } cases[] = {
        {MakeRef<AddUnitEvent>(Sync(7, 5, 5)), {"message"}},
        {MakeRef<AddUnitEvent>(Sync(9, 5, 5, 0, /*templateID=*/404)), {"message"}},
        {MakeRef<RemoveObjectEvent>(99), {"message"}},
        {MakeRef<RemoveObjectEvent>(8), {"leave 8", "message"}},
        {MakeRef<GameOverEvent>(0, ""), {"lost", "message"}},
        {Lock(7, 2, 2), {"leave 7", "enter 7", "actor 7", "message"}},
        {MakeRef<GameOverEvent>(0, ""), {"won", "message"}},
        {MakeRef<UnitLaunchSkillResponse>(7), {}},
    };
    for (const auto& c : cases) {
        Deliver(c.message);
        EXPECT_EQ(Heard(), c.events) << c.message->ToString();
    }
}

// The message with the unknown scene 404 is queued ahead of the unit, so the entry of 7 shows that
// the layer carries on after the failure.
TEST_F(ZoneLayerTest, AFailureCostsOnlyTheMessageAtHand) {
    Watch();
    layer->ProcessMessage(MakeRef<ClientEnterScene>(404, "v"));
    Deliver<AddUnitEvent>(Sync(7, 1, 1));
    EXPECT_TRUE(log.Contains("Can not load scene data : 404"));
    Step();
    EXPECT_THAT(Heard(), ElementsAre("enter 7", "message"));
    EXPECT_THROW(layer->LoadSceneData(content.Scene()), InvalidOperationException);
}

// Builds an event of each type that reflection lists, with its fields at their defaults, so a new
// event class in that list is tested without a change here.
TEST_F(ZoneLayerTest, SurvivesEventsThatHoldNothing) {
    Deliver(Lock(1, 20, 20));
    AddUnit(2, 30, 20);
    for (const Type* type : ReflectionUtil::GetNoneVirtualSubTypes(TypeOf<Event>())) {
        for (const int id : {1, 2}) {
            SCOPED_TRACE(type->FullName());
            const auto event = Cast<Event>(RefTo(type->Create().ToObject()));
            // Id 1 is the actor and 2 a plain unit, which takes object events to both kinds of
            // receiver.
            if (const auto ofObject = As<ObjectEvent>(event)) ofObject->object_id = id;
            Deliver(event);
            Step();
        }
    }
    EXPECT_EQ(layer->ObjectsCount(), 2);
}

// The handler delivers, and so steps the layer, from inside a step. Its removal of 7 lines up
// behind unit 8, which was waiting already: 8 enters first, and no message is heard twice.
TEST_F(ZoneLayerTest, AHandlerMayStepItAgainAndRemovedObjectsOutliveIt) {
    Watch();
    // A reference of its own keeps the unit alive after the layer has let it go.
    const Ref<ZoneUnit> unit = RefTo(&AddUnit(7, 3, 4));
    Heard();
    unit->OnDoEvent.Add([&](auto&) { Deliver<RemoveObjectEvent>(7); });
    layer->ProcessMessage(MakeRef<UnitStunEvent>(7));
    Deliver<AddUnitEvent>(Sync(8, 1, 1));
    EXPECT_THAT(Heard(), ElementsAre("message", "enter 8", "message", "leave 7", "message"));

    // With the layer gone the unit still knows its position, but Parent has nothing to return and
    // throws.
    layer = nullptr;
    EXPECT_THAT(*unit, IsAt(3, 4));
    EXPECT_THROW(unit->Parent(), NullReferenceException);
}

// Both requests have a limit of 500 ms. The first is answered at exactly 500, which is still in
// time, and its second answer is ignored. At 501 the other one is too late, but that is noticed by
// a sweep that has not come after 19 steps and has after two more. Its answer after that is
// ignored as well.
TEST_F(ZoneLayerTest, ARequestEndsOnceByItsResponseOrAtTheFirstSweepAfterItsTime) {
    ManualClock clock;
    const auto ask = [&](const Ref<ActorRequest>& message) {
        // The answer handler throws after noting the answer, to show that a failing handler does
        // not upset the layer.
        return Layer().SendRequest(
            message, [&](auto&) { heard.push_back("answered"), throw Exception("clumsy"); },
            [&](auto&) { heard.push_back("late"); }, 500);
    };
    const auto answer = [&](int id) {
        const auto response = MakeRef<UnitLaunchSkillResponse>();
        response->SetMessageID(id);
        Deliver(response);
    };
    const auto first = ask(MakeRef<UnitLaunchSkillAction>());
    const auto second = ask(MakeRef<UnitLaunchSkillAction>());
    // A message that already waits for its answer is refused before it is sent, so the count stays
    // at 2.
    EXPECT_THROW(ask(first->RequestMessage), ArgumentException);
    EXPECT_EQ(sent.size(), 2u);

    clock.Advance(std::chrono::milliseconds(500));
    answer(first->MessageID);
    answer(first->MessageID);
    clock.Advance(std::chrono::milliseconds(1));
    Step(19);
    EXPECT_THAT(Heard(), ElementsAre("answered"));
    Step(2);
    answer(second->MessageID);
    EXPECT_THAT(Heard(), ElementsAre("late"));
}

// Cells are 10 wide, so the way from x 5 to 25 leads through the middle cell, the one gap between
// the walls. The gate lies on that cell and on a wall cell next to it: enabling it must block the
// gap, and disabling it must free the gap but leave the wall.
TEST_F(ZoneLayerTest, AGateBlocksItsCellsWhileItIsEnabled) {
    content.Map({".#.", "...", ".#."}, 10);
    DecorationData& gate = content.Decoration("gate", 15, 12, 8, 8);
    gate.Blockable = true;
    gate.Enable = false;
    EXPECT_TRUE(Layer().FindPath(5, 15, 25, 15));

    Deliver<DecorationChangedEvent>("gate", true);
    EXPECT_TRUE(layer->TouchMap(15, 15));
    EXPECT_FALSE(layer->FindPath(5, 15, 25, 15));

    const auto sync = MakeRef<SyncUnitsEvent>(0);
    // The unknown name comes first, to show that it does not keep the next one from being handled.
    sync->ClosedDecorations = {"no such gate", "gate"};
    Deliver(sync);
    EXPECT_FALSE(layer->TouchMap(15, 15));
    EXPECT_TRUE(layer->TouchMap(15, 5)) << "the wall beneath the gate is back";
    EXPECT_FALSE(layer->TouchMap(0, 0));
    // The map spans 0 to 30 with the upper edge excluded. Cutting -0.5 down to an integer would
    // give 0, the open cell just tested, so a negative position needs care of its own.
    for (const float outside : {-0.5f, 30.0f, NAN}) EXPECT_TRUE(layer->TouchMap(outside, 0));
}

// For the actor at (20, 20) the nearest target is 4: 2 is neutral, 3 is dead, and 5 is just as far
// away, at 4, but was added later. GetNearUnit does take the neutral one. Item 6 lies right under
// the actor but has force 1, so 7 is picked at a distance of 2.
TEST_F(ZoneLayerTest, FindsTargetsItemsAndObstacles) {
    content.Unit(2).UType = UnitInfo::UnitType::TYPE_NEUTRALITY;
    content.Item(5).Pickable = true;
    Deliver(Lock(1, 20, 20));
    AddUnit(2, 21, 20, 1, /*templateID=*/2);
    AddUnit(3, 20, 22, 1);
    AddUnit(4, 24, 20, 1);
    AddUnit(5, 16, 20, 1);
    SyncPos(3, UnitActionStatus::Dead, 20, 22);
    Deliver<AddItemEvent>(6, /*force=*/1, 5, 20, 20);
    Deliver<AddItemEvent>(7, /*force=*/0, 5, 22, 20);

    const ZoneActor& actor = *layer->Actor();
    EXPECT_EQ(layer->GetNearTarget(actor)->ObjectID(), 4);
    EXPECT_EQ(layer->GetNearUnit(20, 20, 1)->ObjectID(), 2);
    EXPECT_EQ(layer->GetNearPickableItem(actor)->ObjectID(), 7);
    // The dead unit 3 is one away from this point and is no obstacle.
    EXPECT_FALSE(layer->TouchUnit(actor, 20, 23, 0.5f));
    EXPECT_EQ(layer->TouchUnit(actor, 14, 20, 1)->ObjectID(), 5);
}

// MSpeedSEC 10 over a step of 100 ms gives the step of 1. The missile has 4 to go and 2 to sink,
// so it loses 2 / 4 = 0.5 of height. The cannon is halfway to (10, 12) and at half its height.
// Without a target the seeker flies on the way it faces.
TEST_F(ZoneLayerTest, AClientFliesSpellsByTheirKindOfMotion) {
    using enum SpellTemplate::MotionType;
    // From (10, 10) at height 2, facing +y, for one step of 1. The sender is at (0, 0), the target at (14, 10).
    const struct {
        SpellTemplate::MotionType motion;
        int target;
        float x, y, z;
    } cases[] = {
        {Straight, 0, 10, 11, 2},      {Immovability, 0, 10, 10, 2}, {Missile, 2, 11, 10, 1.5f},
        {SeekerMissile, 0, 10, 11, 2}, {Binding, 0, 0, 0, 0},        {BindingTarget, 2, 14, 10, 0},
        {Cannon, 0, 10, 11, 1},
    };
    SpellTemplate& data = content.Spell(9);
    data.MSpeedSEC = 10;
    data.LifeTimeMS = 0;  // Must not be divided by.
    Layer().ActorSyncMode = SyncMode::MoveByClient_PreSkillByClient;
    AddUnit(1, 0, 0);
    AddUnit(2, 14, 10);
    for (const auto& c : cases) {
        data.MType = c.motion;
        Deliver<AddSpellEvent>(3, data, 1, 1, c.target, Vector2(10, 12), 10.0f, 10.0f, 1.5707964f, 2.0f);
        Step();
        EXPECT_THAT(*layer->GetObject(3), IsAt(c.x, c.y)) << static_cast<int>(c.motion);
        EXPECT_NEAR(layer->GetObject(3)->Z(), c.z, 0.001) << static_cast<int>(c.motion);
        // Frees id 3 for the next kind of motion.
        Deliver<RemoveObjectEvent>(3);
    }
}

}  // namespace
}  // namespace tarvex::zone
