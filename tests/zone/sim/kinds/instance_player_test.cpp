/*
 * Commands to a player unit go in as action messages through the zone's queue, and the tests check
 * the state, position, inventory or messages that come of them. Send addresses an action to the
 * player and runs one tick, so a command also costs a tick of time, which counts in the distances
 * below. The quest test needs no messages and calls the player directly.
 */
#include "zone/sim/kinds/instance_player.h"

#include <gmock/gmock.h>

#include "support/zone/arena_fixture.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {
namespace {

class PlayerControl : public test::ArenaTest {
protected:
    static constexpr int kPlayer = 2;

    void SetUp() override {
        Kind(kPlayer, UnitType::TYPE_PLAYER);
        player = &Enter<InstancePlayer>(kPlayer, 1, 20, 20, "me");
    }

    /// Sends an action of the player and runs the tick that handles it.
    void Send(const Ref<ObjectAction>& action) {
        action->object_id = player->ID();
        Scene().pushAction(action);
        Tick();
    }

    template <class Action, class... Args>
    void Send(Args... args) {
        // The leading 0 fills the place of the object id, which the overload above then sets to
        // the player's ID.
        Send(MakeRef<Action>(0, args...));
    }

    void Steer(std::int8_t dx, std::int8_t dy) {
        const auto axis = MakeRef<UnitAxisAction>();
        axis->dx8 = dx;
        axis->dy8 = dy;
        Send(axis);
    }

    void Launch(int skillID) { Send<UnitLaunchSkillAction>(skillID, false, 0, std::nullopt); }

    InstancePlayer* player = nullptr;
};

TEST_F(PlayerControl, WalksByStickUntilItIsReleased) {
    Steer(0, 100);
    // Steer has already run one tick, so the stick is held for five, at 1 unit each: 20 becomes
    // 25.
    Tick(4);
    Steer(0, 0);
    Run(1000);
    EXPECT_NEAR(player->Y(), 25, 0.001);
    EXPECT_TRUE(player->IsInState<StateIdle>());
}

TEST_F(PlayerControl, TheStickSteersAMoveableSkillAndEndsACancelableOne) {
    content.Skill(kStrike).IsMoveable = true;
    Launch(kStrike);
    Send<UnitFaceToAction>(2.0f);
    EXPECT_EQ(player->Direction(), 0);
    Steer(0, 100);
    EXPECT_TRUE(player->IsInState<StateSkill>());
    // The stick stays pushed, yet a full second brings 2 units and not the 10 of walking: the
    // movement ends with the skill.
    Run(1000);
    EXPECT_NEAR(player->Y(), 22, 0.001);
    EXPECT_NEAR(player->Direction(), 1.5708, 0.001);

    content.Skill(kStrike).ActionQueue[0]->IsCancelable = true;
    Launch(kStrike);
    Steer(100, 0);
    EXPECT_EQ(player->CurrentActionStatus(), UnitActionStatus::Move);
}

TEST_F(PlayerControl, EveryLaunchIsAnsweredWhileItLives) {
    Launch(kStrike);
    // An unknown skill still gets a failure response. The launch after the kill gets none, which
    // is why two are counted and not three.
    Launch(999);
    player->kill();
    Launch(kStrike);
    ASSERT_EQ(log.responses.size(), 2);
    EXPECT_EQ(Cast<UnitLaunchSkillResponse>(log.responses[0])->skill_id, kStrike);
    EXPECT_TRUE(Cast<UnitLaunchSkillResponse>(log.responses[1])->IsLaunchFailed());
}

TEST_F(PlayerControl, AReportedPositionCountsOnlyWhenTheClientMovesTheUnit) {
    const auto report = [&] { Send<UnitUpdatePosAction>(false, 30.0f, 31.0f, 1.0f, UnitActionStatus::Move); };
    report();
    EXPECT_EQ(player->Pos(), Vector2(20, 20));

    Send<UnitSetSyncModeAction>(SyncMode::MoveByClient_PreSkillByClient);
    EXPECT_FALSE(player->IsSkillControllableByServer());
    report();
    // In this mode the stick no longer moves the player: it stays at the reported place even after
    // being pushed for 500 ms.
    Steer(100, 0);
    Run(500);
    EXPECT_EQ(player->Pos(), Vector2(30, 31));
    EXPECT_EQ(player->CurrentActionStatus(), UnitActionStatus::Move);
}

TEST_F(PlayerControl, StrikesItsFocusOnceButWhenGuardingUntilItIsDead) {
    auto& rival = Enter<InstancePlayer>(kPlayer, 2, 35, 20, "rival");
    Send<UnitFocuseTargetAction>(rival.ID());
    Run(5000);
    EXPECT_EQ(rival.CurrentHP(), 90);

    // Guarding turns the single strike into a fight to the end: at 10 a blow the remaining 90 take
    // nine more.
    Send<UnitGuardAction>(true);
    Send<UnitFocuseTargetAction>(rival.ID());
    Run(8000);
    EXPECT_THAT(player->KilledPlayersID(), testing::ElementsAre("rival"));
    EXPECT_TRUE(player->IsInState<StateIdle>());
}

TEST_F(PlayerControl, SwitchingToGuardingDoesNotRestartARunningChase) {
    Send<UnitFocuseTargetAction>(Actor(40, 20, 2).ID());
    // The test takes a random draw as the sign of a new chase, so an unchanged count means that
    // the one under way was left alone.
    const auto draws = Scene().RandomN().DrawCount();
    Send<UnitGuardAction>(true);
    EXPECT_EQ(Scene().RandomN().DrawCount(), draws);
    EXPECT_TRUE(RunUntil([&] { return player->IsInState<StateSkill>(); }));
}

TEST_F(PlayerControl, PicksAnItemIntoItsBagAndUsesIt) {
    content.Item(9).Pickable = true;
    content.Item(9).GotOnUse = false;
    Send<UnitPickObjectAction>(player->ID());
    EXPECT_TRUE(player->IsInState<StateIdle>());
    Send<UnitPickObjectAction>(Scene().add_item(9, "herb", 1, 21, 20)->ID());
    ASSERT_TRUE(RunUntil([&] { return player->ContainsItemInInventory(9); }));

    Send<UnitUseItemAction>(/*index=*/7, /*count=*/1);
    // Nothing lies at index 7, so the request before this one has no effect. Asking for 5 at index
    // 0, where one herb lies, uses up that one.
    Send<UnitUseItemAction>(/*index=*/0, /*count=*/5);
    EXPECT_THAT(player->Statistic.UseItems(), testing::ElementsAre(9));
    EXPECT_FALSE(player->ContainsItemInInventory(9));
}

TEST_F(PlayerControl, ChatsOnlyAsAPlayerAndOnlyToKnownPlayers) {
    Enter<InstancePlayer>(kPlayer, 2, 35, 20, "friend");
    const struct {
        ChatMessageType to;
        WireText target;
        std::size_t events;
    } cases[] = {{ChatMessageType::PlayerToAll, {}, 1},          {ChatMessageType::PlayerToForce, {}, 1},
                 {ChatMessageType::PlayerToPlayer, "friend", 1}, {ChatMessageType::PlayerToPlayer, "nobody", 0},
                 {ChatMessageType::PlayerToPlayer, {}, 0},       {ChatMessageType::SystemToAll, {}, 0}};
    for (const auto& c : cases) {
        log.events.clear();
        const auto chat = MakeRef<ChatAction>();
        chat->To = c.to;
        chat->TargetPlayerUUID = c.target;
        Send(chat);
        ASSERT_EQ(Events<ChatEvent>().size(), c.events);
        for (const auto& event : Events<ChatEvent>()) {
            // The action itself names neither player nor force. Both are filled in from the unit
            // that sent it, and the force stays 0 unless the chat is meant for the force.
            EXPECT_EQ(event->FromPlayerUUID, "me");
            EXPECT_EQ(event->ToPlayerUUID, c.target);
            EXPECT_EQ(event->Force, c.to == ChatMessageType::PlayerToForce ? 1 : 0);
        }
    }
}

TEST_F(PlayerControl, AQuestKeepsItsAttributesUntilItEndsOrIsAcceptedAgain) {
    EXPECT_FALSE(player->QuestAccepted(""));
    // Status changes are refused for a quest that has not been accepted.
    EXPECT_FALSE(player->QuestStatusChanged("hunt", "wolves", "1"));
    player->QuestAccepted("hunt");
    player->QuestStatusChanged("hunt", "wolves", "3");
    EXPECT_EQ(player->GetQuestStatus("hunt", "wolves"), "3");
    // Accepting a running quest again starts it afresh and drops its attributes, so the 3 is gone.
    player->QuestAccepted("hunt");
    EXPECT_EQ(player->GetQuestStatus("hunt", "wolves"), std::nullopt);
    EXPECT_EQ(player->QuestCommitted("hunt")->State, QuestState::Commited);
    EXPECT_FALSE(player->IsQuestAccepted("hunt"));
}

}  // namespace
}  // namespace tarvex::zone
