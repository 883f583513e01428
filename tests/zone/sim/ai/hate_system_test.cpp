/*
 * Feeds hits, additions and deaths to hate systems and checks which unit they name as most hated.
 * Removals are gathered through a hook, so their order and number can be compared at the end.
 */
#include "zone/sim/ai/hate_system.h"

#include <gmock/gmock.h>

#include "support/zone/arena_fixture.h"

namespace tarvex::zone {
namespace {

using testing::ElementsAre;
using Hate = test::ArenaTest;

struct RecordingHate : SimpleHateSystem {
    using SimpleHateSystem::SimpleHateSystem;
    void onTargetRemoved(const HateInfo& target) override { removed.push_back(target.Unit); }
    std::vector<InstanceUnit*> removed;
};

TEST_F(Hate, TheMostHatedActiveUnitComesFirstAndEachLeaverIsReportedOnce) {
    RecordingHate hate(Actor(10, 10));
    InstanceUnit &a = Actor(20, 10), &b = Actor(30, 10), &c = Actor(40, 10), &d = Actor(50, 10);
    AttackSource source;
    hate.OnHitted(a, source, 10);
    hate.OnHitted(b, source, 12);
    EXPECT_EQ(hate.GetHated(), &b);
    hate.OnHitted(a, source, 5);
    hate.Add(c);
    hate.Add(d);
    // Adding a unit already listed keeps its hate: a stays at 10 + 5 = 15, ahead of b's 12.
    hate.Add(a);
    EXPECT_EQ(hate.GetHated(), &a);

    a.kill();
    c.kill();
    EXPECT_EQ(hate.GetHated(), &b);
    EXPECT_EQ(hate.Count(), 3);  // the dead behind the front stay

    hate.Reset();
    // After the reset a single point puts d before c, which shows in the order Clear reports them.
    hate.OnHitted(d, source, 1);
    hate.Remove(a);
    hate.Remove(b);
    hate.Clear();
    EXPECT_THAT(hate.removed, ElementsAre(&a, &b, &d, &c));
    EXPECT_EQ(hate.GetHated(), nullptr);
}

TEST_F(Hate, ByDistanceOnlyAWholeUnitNearerCounts) {
    SimpleDistanceHateSystem hate(Actor(20, 20));
    InstanceUnit &first = Actor(23.9f, 20), &second = Actor(20, 23.2f);
    hate.Add(first);
    hate.Add(second);
    EXPECT_EQ(hate.GetHated(), &first);
    // Now 2.8 against 3.9, a lead of 1.1; before it was only 0.7.
    second.transport(20, 22.8f);
    EXPECT_EQ(hate.GetHated(), &second);
}

}  // namespace
}  // namespace tarvex::zone
