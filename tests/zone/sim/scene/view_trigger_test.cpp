/*
 * Checks which bodies each shape of view trigger reports, and when. Look() advances a tick, lets
 * the trigger look and hands back the changes as text, such as "+1-3" for 1 entering and 3
 * leaving, then clears them for the next look.
 */
#include "zone/sim/scene/view_trigger.h"

#include <gmock/gmock.h>

#include "support/zone/probe.h"

namespace tarvex::zone {
namespace {

/// Looks from (50, 50) at bodies of radius 1, and notes the ids of those that enter and leave.
class Views : public test::ProbeTest, private ViewTrigger::ViewTriggerListener {
protected:
    std::string Look(ViewTrigger& view) {
        Tick();
        view.setListener(this);
        view.onLookUpdate(Scene(), 50, 50);
        return std::exchange(changes_, "");
    }

private:
    void onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) override {
        changes_ += "+" + std::to_string(obj.ID());
    }
    void onObjectLeaveView(ViewTrigger&, InstanceZoneObject& obj) override {
        changes_ += "-" + std::to_string(obj.ID());
    }
    bool select(ViewTrigger&, InstanceZoneObject&) override { return true; }

    std::string changes_;
};

TEST_F(Views, EachShapeIncludesItsBoundary) {
    Add(53, 54);
    Add(56, 50);
    // Body 1 is exactly 5 away; body 2 is 6 away and touches the circle only with its radius of 1.
    // Body 3 lies 0.245 radians off the fan's axis, within half its angle of 0.5.
    Add(54, 49);
    ViewTriggerRoundCenter centres(Scene(), 5);
    ViewTriggerRoundBody bodies(Scene(), 5);
    ViewTriggerRectCenter rectangle(Scene(), 12, 1);
    ViewTriggerFanCenter fan(Scene(), 5, 0.5f);
    EXPECT_EQ(Look(centres), "+1+3");
    EXPECT_EQ(Look(bodies), "+1+2+3");
    EXPECT_EQ(Look(rectangle), "+2");
    EXPECT_EQ(Look(fan), "+3");

    fan.Direction = 1;
    EXPECT_EQ(Look(fan), "-3+1");
    bodies.SetEnable(false);
    EXPECT_EQ(Look(bodies), "-3-2-1");
}

TEST_F(Views, ACircleNoticesAMoveAtItsNextCheckButARemovalNearbyAtOnce) {
    auto& walker = Add(60, 50);
    ViewTriggerRoundCenter view(Scene(), 5);
    EXPECT_EQ(Look(view), "");
    walker.setPos(52, 50, false);
    // At 100 ms a tick, nine looks see nothing and the tenth finds the move.
    for (int ms = kTickMS; ms < 1000; ms += kTickMS) EXPECT_EQ(Look(view), "");
    EXPECT_EQ(Look(view), "+1");

    // Removes the walker during the next tick, so the look after it must report the loss without
    // waiting for the interval.
    Scene().OnUpdate.Add([&](InstanceZone& zone) { zone.removeObject(walker.ID()); });
    EXPECT_EQ(Look(view), "-1");
}

}  // namespace
}  // namespace tarvex::zone
