/*
 * Checks which skills a unit reports, launches, continues or picks, and what a launch costs in
 * mana and time. Learn lists a skill on the shared puppet template and makes its content, and the
 * tests call it before Puppet places the unit. They then drive the unit through launchSkill and
 * its relatives, using Run and Tick to let stun, cool-down and combo windows pass.
 */
#include "core/reflection/convert.h"
#include "core/reflection/results.h"
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/player_events.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::SizeIs;

constexpr int kSkill = 10;

class UnitSkills : public UnitTest {
protected:
    SkillTemplate& Learn(int id) {
        Append(PuppetInfo().Skills, id);
        return content.Strike(id, /*attack=*/1);
    }
};

TEST_F(UnitSkills, LeavesOutUnknownAndRepeatedSkills) {
    Learn(11);
    Learn(kSkill);
    // No content is made for 99, so it drops out of the event; 10 leaves the list because it is
    // already the base skill.
    Append(PuppetInfo().Skills, 99);
    PuppetInfo().BaseSkillID->SkillID = kSkill;
    const auto event = Puppet().GetSkillEvent();
    EXPECT_EQ(event->baseSkill->ID, kSkill);
    ASSERT_THAT(*event->skills, SizeIs(1));
    EXPECT_EQ(event->skills->front()->ID, 11);
}

TEST_F(UnitSkills, PaysOnlyForLaunchesThatGoAhead) {
    Learn(kSkill).CostMP = 50;
    auto& unit = Puppet();
    unit.SetStunTimeMS(200);
    EXPECT_FALSE(unit.launchSkill(kSkill, {}));
    EXPECT_EQ(unit.CurrentMP(), 100);

    // Each 1000 ms pause outlasts the 200 ms stun. The 100 MP pay for two launches at 50 each, and
    // the third is refused.
    for (const bool affordable : {true, true, false}) {
        Run(1000);
        EXPECT_EQ(unit.launchSkill(kSkill, {}) != nullptr, affordable);
    }
    EXPECT_EQ(unit.CurrentMP(), 0);
}

TEST_F(UnitSkills, CastRateAndDecreasesShortenARunningCoolDown) {
    Learn(kSkill).CoolDownMS = 4000;
    auto& unit = Puppet();
    unit.launchSkill(kSkill, {});
    Run(500);
    // Halving the rate cuts the total from 4000 to 2000 and keeps the 500 already elapsed. The 25%
    // below is taken of the new total, which gives 500.
    unit.SetFastCastRate(0.5f);
    unit.DecreaseSkillCD_Pct(kSkill, 0.25f);
    unit.DecreaseAllSkillCD(300);
    unit.ClearSkillCD(99);
    Run(600);  // 500 + 500 + 300 + 600 of 2000
    EXPECT_FALSE(unit.tryLaunchSkill(kSkill));
    Tick();
    EXPECT_TRUE(unit.tryLaunchSkill(kSkill));
    EXPECT_THAT(Each<PlayerCDEvent>(&PlayerCDEvent::mask), ElementsAre(0b100, 0b011));
}

TEST_F(UnitSkills, AComboGoesOnOnlyWithinItsWindow) {
    auto& skill = Learn(kSkill);
    content.Action(kSkill);
    content.Action(kSkill);
    skill.IsSingleAction = true;
    skill.CoolDownMS = 500;
    auto& unit = Puppet();

    std::vector<int> played;
    // Three actions give indexes 0 to 2, then the combo wraps. After 1000 ms it has lapsed, so the
    // last launch plays 0 where 2 was due.
    for (const int pauseMS : {0, 800, 800, 800, 800, 1000}) {
        Run(pauseMS);
        ASSERT_TRUE(unit.launchSkill(kSkill, {}));
        played.push_back(unit.getSkillState(kSkill)->ActionIndex());
    }
    EXPECT_THAT(played, ElementsAre(0, 1, 2, 0, 1, 0));
}

TEST_F(UnitSkills, AComboWithoutActionsGoesIdle) {
    auto& skill = Learn(kSkill);
    skill.ActionQueue.clear();
    skill.IsSingleAction = skill.IsCoolDownWithAction = true;
    auto& unit = Puppet();
    for (int launch = 0; launch < 2; ++launch) {
        EXPECT_TRUE(unit.launchSkill(kSkill, {}));
        Run(300);
        EXPECT_EQ(unit.CurrentActionStatus(), UnitActionStatus::Idle);
    }
}

TEST_F(UnitSkills, ChoosesBackwardsFromOneDraw) {
    for (const int id : {10, 11, 12}) Learn(id);
    PuppetInfo().Skills[0]->AutoLaunch = false;
    auto& unit = Puppet();
    // A draw of 1 makes 10 the first choice. The launch passes over it, because its AutoLaunch is
    // off, and goes back round to 12, not on to 11.
    unit.RandomN().Script({1, 1});
    EXPECT_EQ(unit.getRandomLaunchableSkill()->ID(), 10);
    EXPECT_EQ(unit.launchRandomSkillForAll({})->SkillData()->ID, 12);

    auto& unskilled = Puppet(1, 10, 10, /*templateID=*/2);
    const auto draws = unit.RandomN().DrawCount();
    EXPECT_FALSE(unskilled.launchRandomSkillForAll({}));
    // A draw is spent even when there is no skill to choose from.
    EXPECT_EQ(unit.RandomN().DrawCount(), draws + 1);
}

TEST_F(UnitSkills, PrefersATargetInTheFanThenInFrontThenTheNearest) {
    auto& skill = Learn(kSkill);
    skill.AttackRange = 10;
    skill.AttackAngle = 0.5f;
    auto& unit = Puppet();
    Puppet(1, 53, 50);
    Puppet(2, 42, 50);

    const struct {
        float x, y;
        bool mustTurn;
    } everBetter[] = {{46, 47, true}, {53, 57, true}, {59, 50, false}};
    // Earlier enemies stay in the scene, so each row must beat all those before it: the first by
    // being nearer, the second by being in front, the third by needing no turn.
    for (const auto& c : everBetter) {
        auto& enemy = Puppet(2, c.x, c.y);
        // Starting from the opposite value proves that the call writes the flag.
        bool mustTurn = !c.mustTurn;
        EXPECT_EQ(unit.getSkillAttackableFirstTarget(skill, mustTurn), &enemy);
        EXPECT_EQ(mustTurn, c.mustTurn);
        const Value forScripts = Value(&unit).Call("getSkillAttackableFirstTarget", {&skill});
        EXPECT_THAT(forScripts.As<Results>().values, testing::ElementsAre(Value(&enemy), Value(c.mustTurn)));
    }
}

TEST_F(UnitSkills, ChainsOnlyFromACancelableSkill) {
    Learn(kSkill).CoolDownMS = 5000;
    Learn(11).AttackRange = 10;
    auto& unit = Puppet();
    auto& enemy = Puppet(2, 58, 50);
    const auto running = unit.launchSkill(kSkill, {});
    Tick();
    EXPECT_FALSE(unit.cancelCurrentSkillToTarget(enemy, false));
    // Skill 10 is still cooling down, so the chain falls to 11, which waits as the next state.
    running->IsCancelableBySkill = true;
    EXPECT_TRUE(unit.cancelCurrentSkillToTarget(enemy, false));
    EXPECT_EQ(Cast<StateSkill>(unit.NextState())->SkillData()->ID, 11);
}

}  // namespace

}  // namespace tarvex::zone
