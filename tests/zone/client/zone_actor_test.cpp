/*
 * Checks how the actor divides movement and skills between its own prediction and the zone's word,
 * depending on the sync mode. A test enters with a mode, gives joystick or skill input, steps the
 * layer and plays the zone by delivering positions and replies. It then compares the actor's place
 * and the actions sent. Templates, maps and key frames are changed before Enter, which creates the
 * layer from them.
 */
#include "mirror_fixture.h"
#include "zone/client/mirror/skill_prediction.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"

namespace tarvex::zone {
namespace {

using enum SyncMode;
using enum UnitActionStatus;
using testing::SizeIs;

/// The actor is unit 1 at (20, 20), and walks 0.5 a step. Its skill 10 lasts three steps.
class ZoneActorTest : public MirrorTest {
protected:
    ZoneActorTest() { content.Unit(1, /*baseSkill=*/10, UnitInfo::UnitType::TYPE_PLAYER); }

    // The mode is set before the lock arrives, so the actor starts out in it.
    ZoneActor& Enter(SyncMode mode) {
        Layer().ActorSyncMode = mode;
        Deliver(Lock(1, 20, 20));
        return *layer->Actor();
    }

    // Asks for the skill, then answers as the zone would. The answer carries the message ID of its
    // request, so that request must be the last action in sent. adjust can turn the answer into a
    // refusal.
    void Launch(const std::function<void(UnitLaunchSkillResponse&)>& adjust = [](auto&) {}) {
        layer->Actor()->SendUnitLaunchSkill(10);
        const auto response = MakeRef<UnitLaunchSkillResponse>(1, content.Skill(10), 0, 1.0f, false, std::nullopt, 0);
        response->SetMessageID(sent.back()->MessageID());
        adjust(*response);
        Deliver(response);
    }

    // A reference into the content, through which a test gives the key frame at 0 ms a dash or
    // makes it cancelable.
    UnitActionData::KeyFrame& frame = content.Action(10, /*frameMS=*/0, /*totalMS=*/300);
};

TEST_F(ZoneActorTest, WhenTheZoneMovesItItOnlyRepeatsTheJoystick) {
    ZoneActor& actor = Enter(ForceByServer);
    actor.SendUnitAxis(0, -3);
    Step(2);
    // One action goes out for each step although the stick has not moved. The -3 is cut to full
    // deflection and sent as -100.
    ASSERT_THAT(Sent<UnitAxisAction>(), SizeIs(2));
    EXPECT_EQ(Sent<UnitAxisAction>()[0]->dy8, -100);
    EXPECT_THAT(actor, IsAt(20, 20));

    layer->ActorSyncMode = PreMoveByClient_SkillByServer;
    Step(2);
    // Entering has sent the first mode, and the change adds one action for two steps, not one for
    // each.
    ASSERT_THAT(Sent<UnitSetSyncModeAction>(), SizeIs(2));
    EXPECT_EQ(Sent<UnitSetSyncModeAction>()[1]->Mode, PreMoveByClient_SkillByServer);
}

TEST_F(ZoneActorTest, WalksAheadOfAMovingZoneAndSnapsBackWhenThatStops) {
    ZoneActor& actor = Enter(PreMoveByClient_SkillByServer);
    actor.SendUnitAxis(1, 0);
    SyncPos(1, Move, 20, 20);
    Step(2);
    // Two steps have taken the actor to 21. The zone's lagging 20.2 does not pull it back while
    // the state is Move, but the Stun below does.
    SyncPos(1, Move, 20.2f, 20);
    EXPECT_THAT(actor, IsAt(21, 20));
    SyncPos(1, Stun, 20.4f, 20);
    EXPECT_THAT(actor, IsAt(20.4f, 20));
}

TEST_F(ZoneActorTest, MovesItselfUpToAnObstacleAndReportsOnlyChanges) {
    ZoneActor& actor = Enter(MoveByClient_PreSkillByClient);
    AddUnit(2, 23.2f, 20);
    actor.SendUnitAxis(1, 0);
    // Five free steps would end at 22.5, but unit 2 stops the actor at 21. Only the two steps that
    // moved it are reported.
    Step(5);
    EXPECT_THAT(actor, IsAt(21, 20));
    EXPECT_THAT(Sent<UnitUpdatePosAction>(), SizeIs(2));

    // In this mode an Idle position from the zone is ignored, while the Damage one further down
    // overrides the actor's own.
    SyncPos(1, Idle, 3, 3);
    EXPECT_THAT(actor, IsAt(21, 20));
    actor.SendUnitAxis(0, 0);
    Step();
    EXPECT_EQ(Sent<UnitUpdatePosAction>().back()->st, Idle);
    SyncPos(1, Damage, 3, 3);
    EXPECT_THAT(actor, IsAt(3, 3));
}

TEST_F(ZoneActorTest, InGuardModeItIgnoresInputAndFocusesTheNearestEnemy) {
    ZoneActor& actor = Enter(ForceByServer);
    AddUnit(2, 30, 20, /*force=*/1);
    actor.SendUnitMove(1, 1);
    actor.SendUnitGuard(true);
    actor.SendUnitLaunchSkill(10);
    // Eleven steps make 1100 ms, in which the focus goes out twice and not with each step.
    Step(11);
    EXPECT_THAT(Sent<UnitMoveAction>(), SizeIs(0));
    EXPECT_THAT(Sent<UnitLaunchSkillAction>(), SizeIs(0));
    EXPECT_THAT(Sent<UnitFocuseTargetAction>(), SizeIs(2));
    EXPECT_EQ(actor.TargetUnitID(), 2);
}

TEST_F(ZoneActorTest, PlaysAnAcceptedSkillWithItsDashAndIgnoresRefusedOnes) {
    StartMove& dash = test::Fill(frame.Move);
    // A speed of 10 kept for 100 ms moves the actor by 1, from 20 to 21.
    dash.SpeedSEC = 10;
    dash.KeepTimeMS = 100;
    ZoneActor& actor = Enter(MoveByClient_PreSkillByClient);
    Launch();
    const auto playing = actor.CurrentSkillAction();
    ASSERT_TRUE(playing);

    // Neither a failed launch nor one with an action index that does not fit may replace the
    // running skill. The position that the zone sends during the skill is ignored as well.
    Launch([](auto& response) { response.SetIsLaunchFailed(true); });
    Launch([](auto& response) { response.action_index = 5; });
    SyncPos(1, Skill, 0, 0);
    Step(2);
    EXPECT_EQ(actor.CurrentSkillAction(), playing);
    EXPECT_THAT(actor, IsAt(21, 20));
    // The third step completes the 300 ms and ends the skill.
    Step();
    EXPECT_FALSE(actor.CurrentSkillAction());
}

TEST_F(ZoneActorTest, TheJoystickCancelsASkillOnceAKeyFrameAllowsIt) {
    test::Fill(frame.ChangeStatus).IsCancelable = true;
    ZoneActor& actor = Enter(MoveByClient_PreSkillByClient);
    Launch();
    actor.SendUnitAxis(0, 1);
    Step();
    // The first step plays the key frame that allows cancelling. The second lets the waiting
    // joystick act on it, and only then is the axis sent and the actor turned to pi / 2.
    EXPECT_TRUE(actor.CurrentSkillAction());
    Step();
    EXPECT_FALSE(actor.CurrentSkillAction());
    EXPECT_THAT(Sent<UnitAxisAction>(), SizeIs(1));
    EXPECT_NEAR(actor.Direction(), 1.5708, 0.001);
}

TEST_F(ZoneActorTest, AutoFocusPrefersTheFanThenTheFrontThenTheNearest) {
    SkillTemplate& skill = content.Skill(10);
    skill.AttackRange = 10;
    skill.AttackAngle = 0.5f;
    ZoneActor& actor = Enter(MoveByClient_PreSkillByClient);
    // Each newcomer beats those already there. Units 2 and 3 are behind the actor, at distances of
    // 6 and 3. Unit 4 is farther, about 7.2, but in front. Unit 5 is the farthest at 9, yet
    // straight ahead and inside the fan, so no turn is needed.
    const struct {
        int id;
        float x, y;
        bool needsTurn;
    } arrivals[] = {{2, 14, 20, true}, {3, 17, 20, true}, {4, 24, 26, true}, {5, 29, 20, false}};
    for (const auto& enemy : arrivals) {
        AddUnit(enemy.id, enemy.x, enemy.y, /*force=*/1);
        bool needsTurn = false;
        EXPECT_EQ(actor.PreGetSkillAttackableFirstTarget(skill, needsTurn)->ObjectID(), enemy.id);
        EXPECT_EQ(needsTurn, enemy.needsTurn);
    }
}

TEST_F(ZoneActorTest, APredictedStepSlidesAlongWalls) {
    // Cells are 7 wide, so the "#" covers x from 21 to 28 and y from 14 to 21, right beside the
    // actor.
    content.Map({"....", "....", "...#", "...."}, 7);
    ZoneActor& actor = Enter(MoveByClient_PreSkillByClient);
    // The target is 5 away, 4 in x and -3 in y. A speed of 50 for 50 ms gives a step of 2.5, or 2
    // in x and -1.5 in y. The wall blocks x, and y alone goes on to 18.5. The result does not tell
    // whether the actor moved: it is false here, and true for the last call, which leaves it in
    // place.
    EXPECT_FALSE(actor.PreMoveTo(24, 17, 50, kStepMS - 50));
    EXPECT_THAT(actor, IsAt(20, 18.5f));
    EXPECT_FALSE(actor.PreMoveTo(20.1f, 18.4f, 5, kStepMS));
    EXPECT_TRUE(actor.PreMoveTo(0, 0.1f, kStepMS)) << "slower than the least step";
    EXPECT_THAT(actor, IsAt(20, 18.5f));
}

}  // namespace
}  // namespace tarvex::zone
