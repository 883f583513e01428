/*
 * Plays one configurable skill, number 20, and checks the timing of its actions, whom it hits,
 * what may interrupt it and how it ends. The constructor lists the skill for the actor template,
 * so each test only describes the actions, places the units and calls Start(). Start() already
 * spends the first tick of the skill, which the counts that follow leave out. Later changes to the
 * template reach launches made after them, so one caster can be used for several variants.
 */
#include "zone/sim/states/state_skill.h"

#include <gmock/gmock.h>

#include "support/zone/arena_fixture.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {
namespace {

using test::Fill;
using testing::ElementsAre;

class SkillPlay : public test::ArenaTest {
protected:
    static constexpr int kSkill = 20;

    SkillPlay() { test::Append(content.Unit(kActor).Skills, kSkill); }

    SkillTemplate& Skill() { return content.Skill(kSkill); }
    // Needs an action in the queue, so content.Action() or content.Strike() comes first.
    UnitActionData& LastAction() { return *Skill().ActionQueue.back(); }

    /// Launches the skill and runs the tick in which it starts.
    Ref<StateSkill> Start(InstanceUnit& caster, const LaunchSkillParam& param = {}) {
        auto state = caster.launchSkill(kSkill, param);
        Tick();
        return state;
    }
};

TEST_F(SkillPlay, FiresEachFrameOnTimeAndTakesATickBetweenActions) {
    content.Action(kSkill, 0, 300);
    content.Strike(kSkill, 1, 0, 300);
    auto& late = test::Append(LastAction().KeyFrames);
    late.FrameMS = 150;
    late.Attack = Blow(10);
    auto& caster = Actor(20, 20);
    auto& target = Actor(23, 20, 2);

    Start(caster, {.TargetUnitID = target.ID(), .LaunchSkillMessageID = 7});
    std::vector<int> lost;
    while (caster.IsInState<StateSkill>()) {
        Tick();
        lost.push_back(1000 - target.CurrentHP());
    }
    // The empty first action fills three more ticks. The second starts on a tick of its own, where
    // frame 0 takes 1 HP. The frame at 150 ms is due only at the 200 ms tick, where 10 more are
    // lost.
    EXPECT_THAT(lost, ElementsAre(0, 0, 0, 1, 1, 11, 11));
    EXPECT_EQ(Events<UnitLaunchSkillEvent>().at(0)->MessageID(), 7);
    EXPECT_EQ(Events<PlayerSkillStopEvent>().at(0)->MessageID(), 7);
}

TEST_F(SkillPlay, ActionSpeedScalesEachTickAndTruncates) {
    content.Action(kSkill, 0, 33);
    Skill().ActionSpeedRate = 0.5f;
    const auto state = Start(Actor(20, 20));
    Tick(2, 33);  // 16 ms each
    // Two ticks make 32 of the 33 ms, and the third makes 48. Kept as fractions, 2 * 16.5 would
    // already have reached 33.
    EXPECT_FALSE(state->IsDone());
    Tick(1, 33);
    EXPECT_TRUE(state->IsDone());
}

TEST_F(SkillPlay, WithoutActionsItGoesIdle) {
    auto& caster = Actor(20, 20);
    Skill();
    // The template is first touched after the caster was built, so its skills are set up again
    // here.
    caster.ResetSkills();
    // The single-action case runs twice so that a launch following an earlier one is covered as
    // well.
    for (const bool single : {false, true, true}) {
        Skill().IsSingleAction = single;
        ASSERT_TRUE(Start(caster));
        EXPECT_EQ(TicksUntilIn<StateIdle>(caster), 1);
    }
}

TEST_F(SkillPlay, ItsFlagsDecideWhatInterruptsIt) {
    content.Action(kSkill, 0, 1000);
    auto& caster = Actor(20, 20);
    const auto running = Start(caster);
    // Asks the running state whether it would let another state in, first with the flag off and
    // then with it on. Only onBlock() is called, so nothing is really interrupted and the same
    // state serves for all the questions. The flag is cleared afterwards to keep the questions
    // independent.
    const auto admits = [&](bool StateSkill::* flag, State&& other) {
        const bool before = running->onBlock(other);
        (*running).*flag = true;
        const bool after = running->onBlock(other);
        (*running).*flag = false;
        return std::pair(before, after);
    };
    const auto strike = [&] { return StateSkill(caster, caster.getSkillState(kStrike), {}, 1); };

    EXPECT_EQ(admits(&StateSkill::IsCancelable, StateMove(caster, 0, 0)), std::pair(false, true));
    EXPECT_EQ(admits(&StateSkill::IsNoneBlock, StateDamage(caster, {}, caster)), std::pair(true, false));
    // The flag that keeps out damage does not keep out a stun.
    EXPECT_EQ(admits(&StateSkill::IsNoneBlock, StateStun(caster)), std::pair(true, true));
    EXPECT_EQ(admits(&StateSkill::IsCancelable, strike()), std::pair(false, false));
    EXPECT_EQ(admits(&StateSkill::IsCancelableBySkill, strike()), std::pair(false, true));
    // Comes last because it changes the strike for good: with the higher priority it gets in
    // without a flag.
    content.Skill(kStrike).ActionPriority = 1;
    EXPECT_EQ(admits(&StateSkill::IsCancelableBySkill, strike()), std::pair(true, true));
}

TEST_F(SkillPlay, AFanHitsTheEnemiesInFrontAndASingleAttackOnlyATargetInReach) {
    content.Strike(kSkill, 5).AttackAngle = 1;
    auto& caster = Actor(20, 20);
    auto& ahead = Actor(23, 20, 2);
    auto& behind = Actor(17, 20, 2);
    auto& far = Actor(30, 20, 2);
    Start(caster);
    Run(500);
    // An angle of 0 makes it a single attack on the given target. That target is 10 away and out
    // of reach, and the unit ahead, though near, must not be hit in its place: it stays at 995.
    Skill().AttackAngle = 0;
    Start(caster, {.TargetUnitID = far.ID()});
    Run(500);
    EXPECT_THAT((std::vector{ahead.CurrentHP(), behind.CurrentHP(), far.CurrentHP()}), ElementsAre(995, 1000, 1000));
}

TEST_F(SkillPlay, AChargePassesThroughAndStrikesEachUnitOnce) {
    Fill(content.Action(kSkill, 0, 1500).Move).KeepTimeMS = 1200;
    LastAction().IsNoneTouch = true;
    LastAction().BodyHit = Blow(5);
    LastAction().BodyHitSize = 2;
    auto& caster = Actor(20, 20);
    auto& first = Actor(25, 20, 2);
    auto& second = Actor(29, 20, 2);
    Start(caster);
    Run(2000);
    // 1200 ms of moving gives 13 steps of one unit, from 20 to 33, past both enemies at 25 and 29.
    // Neither is shoved aside, and each loses 5 once although the caster overlaps it for several
    // ticks.
    EXPECT_NEAR(caster.X(), 33, 0.001);
    EXPECT_EQ(first.Pos(), Vector2(25, 20));
    EXPECT_THAT((std::vector{first.CurrentHP(), second.CurrentHP()}), ElementsAre(995, 995));
}

TEST_F(SkillPlay, ADashEndsWhereItsUnitDiesButALeapComesDown) {
    StartMove& dash = Fill(content.Action(kSkill, 0, 1500).Move);
    dash.KeepTimeMS = 1200;
    for (const float rise : {0, 5}) {
        dash.ZSpeedSEC = rise;
        auto& caster = Actor(20, 20);
        Start(caster);
        Run(300);
        caster.kill();
        Tick();
        // Read a tick after the kill, once death has taken effect. Without a rise the body must
        // stay here; with one it is still in the air and drifts on while it falls.
        const float fellAt = caster.X();
        EXPECT_GT(fellAt, 20);
        Run(300);
        EXPECT_EQ(caster.X() > fellAt, rise > 0);
    }
}

TEST_F(SkillPlay, ABodyHitCanMoveOnToTheNextActionOrEndTheSkill) {
    for (int i = 0; i < 2; ++i) {
        // The actions last a minute each, so within this test only a body hit can end them.
        content.Action(kSkill, 0, 60'000);
        LastAction().BodyHit = Blow(5);
        LastAction().BodyHitSize = 2;
        LastAction().BodyHitNextAction = true;
    }
    auto& caster = Actor(20, 20);
    Actor(22.5f, 20, 2);
    const auto state = Start(caster);
    Run(500);
    // The enemy at 22.5 moved the skill on to the second action but, once struck, does not end
    // that one too, though it is still close.
    EXPECT_EQ(state->CurrentActionIndex(), 1);

    // A new enemy is needed for the second hit. No action follows, so the skill ends, and only one
    // action change is reported.
    Actor(17.5f, 20, 2);
    Run(200);
    EXPECT_TRUE(caster.IsInState<StateIdle>());
    EXPECT_EQ(Events<UnitSkillActionChangeEvent>().size(), 1);
}

TEST_F(SkillPlay, AutoFocusFindsANewTargetForTheNextAction) {
    // Exactly the target's full HP, so it is dead before the second action looks for someone to
    // hit.
    content.Strike(kSkill, 1000);
    content.Strike(kSkill, 7);
    auto& caster = Actor(20, 20);
    auto& ahead = Actor(23, 20, 2);
    auto& beside = Actor(20, 23, 2);
    Start(caster, {.TargetUnitID = ahead.ID(), .AutoFocusNearTarget = true});
    Run(1000);
    EXPECT_TRUE(ahead.IsDead());
    EXPECT_EQ(beside.CurrentHP(), 993);
    // A quarter turn, from the dead target along X to the new one along Y.
    EXPECT_NEAR(caster.Direction(), 1.5708, 0.001);
}

}  // namespace
}  // namespace tarvex::zone
