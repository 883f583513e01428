/*
 * Checks the easing curves by number and then runs timed actions on a node, frame by frame. The
 * fixture makes a painted frame last a quarter of a second, so Paint(n) moves the actions on by n
 * quarters. Finish callbacks write notes to a log, and TakeLog hands over what has gathered since
 * it was last called. The tests thus compare where the node stands with which callbacks have run,
 * for actions that end, fail, are replaced, are removed or lose their node.
 */
#include "support/log_capture.h"
#include "support/throws.h"
#include "support/ui/ui_test.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::ui {
namespace {

// The row is the curve's number, so rows can't be reordered. Row 1 is a cube: 0.25 cubed is
// 0.015625 and 0.75 cubed is 0.421875. Some curves overshoot below 0 or above 1 on the way, but
// all must start at 0 and end at 1.
TEST(Transitions, FollowTheirCurves) {
    // At 0.25 and at 0.75, by curve number.
    const double expected[][2] = {{0.25, 0.75},          {0.015625, 0.421875},  {0.578125, 0.984375},
                                  {0.0625, 0.5625},      {0.4375, 0.9375},      {-0.064137, 0.182590},
                                  {0.817410, 1.064137},  {-0.043849, 1.043849}, {0.543849, 0.456151},
                                  {-0.005524, 0.088388}, {0.911612, 1.005524},  {-0.007813, 1.007813},
                                  {0.507813, 0.492188},  {0.027344, 0.527344},  {0.472656, 0.972656},
                                  {0.117188, 0.882813},  {0.382813, 0.617188},  {0.25, 0.75}};
    for (int curve = 0; curve < std::ssize(expected); ++curve) {
        SCOPED_TRACE(curve);
        EXPECT_NEAR(Transitions::GetTransitionValue(curve, 0), 0, 1e-6);
        EXPECT_NEAR(Transitions::GetTransitionValue(curve, 0.25f), expected[curve][0], 1e-5);
        EXPECT_NEAR(Transitions::GetTransitionValue(curve, 0.75f), expected[curve][1], 1e-5);
        EXPECT_NEAR(Transitions::GetTransitionValue(curve, 1), 1, 1e-6);
    }
}

class Actions : public UITest {
protected:
    Actions() { driver.frameTime = 0.25f; }

    Ref<MoveAction> MoveTo(float x, float seconds, const std::string& note) {
        const auto move = MakeRef<MoveAction>();
        move->SetTargetX(x);
        move->SetDuration(seconds);
        move->ActionFinishCallBack.Add(Note(note));
        return move;
    }

    const Ref<UICompment> node = Add("node", {0, 0, 200, 100});
};

TEST_F(Actions, LandExactlyOnTheTargetAndCallBackOnce) {
    node->AddAction(MoveTo(100, 0.625f, "done"));
    // The move lasts two and a half frames. After two, 0.5 of 0.625 seconds have passed, which is
    // 80 of 100. The next frame passes the end at 0.75 seconds and must still stop at exactly 100;
    // the two after it must not call back again.
    Paint(2);
    EXPECT_FLOAT_EQ(node->X(), 80);
    EXPECT_EQ(TakeLog(), Lines{});
    Paint(3);
    EXPECT_EQ(node->X(), 100);
    EXPECT_EQ(TakeLog(), Lines{"done"});
    EXPECT_FALSE(node->HasAction("MoveAction"));
}

// A throwing action is ended on its first failure, finish callback included. That is why three
// frames leave a single error in the log, and the move beside it still finishes.
TEST_F(Actions, EndWhenTheyFail) {
    struct Faulty : DelayAction {
        std::string GetActionType() const override { return "Faulty"; }
        void onUpdate(ActionNode&, float) override { throw Exception("not a gauge"); }
    };
    const test::LogCapture log;
    const auto faulty = MakeRef<Faulty>();
    faulty->ActionFinishCallBack.Add(Note("over"));
    node->AddAction(faulty);
    node->AddAction(MoveTo(100, 0.25f, "done"));
    Paint(3);
    EXPECT_EQ(TakeLog(), (Lines{"over", "done"}));
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::HasSubstr("Faulty of the")));
}

TEST_F(Actions, WithoutDurationNeverEnd) {
    node->AddAction(MoveTo(100, 0, "done"));
    Paint(2);
    // A duration of zero does not mean "at once": the node stays put and the action stays on it.
    EXPECT_EQ(node->X(), 0);
    EXPECT_TRUE(node->HasAction("MoveAction"));
}

TEST_F(Actions, EndSilentlyWhenReplacedOrDisposed) {
    const auto replaced = MoveTo(100, 1, "replaced");
    node->AddAction(replaced);
    node->AddAction(MoveTo(-100, 1, "disposed"));
    // The second move has already taken the place of the first, so removing the first calls
    // nothing, even with true. One frame of a one second move towards -100 then gives -25.
    node->RemoveAction(replaced, true);
    Paint();
    EXPECT_EQ(node->X(), -25);
    node->Dispose();
    EXPECT_EQ(TakeLog(), Lines{});
    EXPECT_THROW(node->AddAction(MoveTo(0, 1, "")), Exception);
    EXPECT_EQ(test::ErrorOf([&] { node->AddAction({}); }), "action can not be null");
}

TEST_F(Actions, StartedByAFinishCallbackKeepRunning) {
    for (const bool removedByType : {false, true}) {
        node->SetX(0);
        const auto first = MoveTo(0, 0.25f, "first");
        first->ActionFinishCallBack.Add([&](const Ref<ActionNode>& n) { n->AddAction(MoveTo(40, 0.5f, "second")); });
        node->AddAction(first);
        // Both ways to finish run the callback: running out of time, and removal by type with
        // true. The move added inside the callback must outlive the removal of the first. The cast
        // gives both branches the type void, as the conditional operator requires.
        removedByType ? node->RemoveAction("MoveAction", true) : void(Paint());
        EXPECT_EQ(node->X(), 0);
        Paint(2);
        EXPECT_EQ(node->X(), 40);
        EXPECT_EQ(TakeLog(), (Lines{"first", "second"}));
    }
}

TEST_F(Actions, MayDisposeTheirNodeWhenTheyFinish) {
    const auto delay = MakeRef<DelayAction>();
    delay->SetDuration(0.25f);
    delay->ActionFinishCallBack.Add([](const Ref<ActionNode>& n) { n->Dispose(); });
    node->AddAction(delay);
    // This would finish in the same frame as the delay, but by then the node is gone, so its
    // callback must stay silent.
    node->AddAction(MoveTo(1, 0.25f, "too late"));
    Paint();
    EXPECT_TRUE(node->IsDispose());
    EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(Actions, PulseAboutTheCentreAndBlinkUntilRemoved) {
    node->SetLocation(100, 100);
    const auto pulse = MakeRef<ScaleAction>();
    pulse->SetScaleX(1.5f);
    pulse->SetScaleY(1.5f);
    // The bounds let the node grow about its centre. At 1.5 the 200x100 node is 100 wider and 50
    // taller, so it moves by half of that, from 100,100 to 50,75.
    pulse->SetArchorSize(node->Bounds());
    pulse->SetDuration(0.5f);
    pulse->SetRepeatFlag(true);
    const auto blink = MakeRef<FadeAction>();
    // A target below zero acts as zero: half way the alpha is 0.5, where a fade to -3 would be at
    // -1.
    blink->SetTargetAlpha(-3);
    blink->SetDuration(0.5f);
    blink->SetRepeatFlag(true);
    node->AddAction(pulse);
    node->AddAction(blink);

    // Scale, x, y and alpha after each frame. Two frames lead out and two lead back, and the fifth
    // begins the next round.
    const std::array<float, 4> frames[] = {
        {1.25, 75, 87.5, 0.5}, {1.5, 50, 75, 0}, {1.25, 75, 87.5, 0.5}, {1, 100, 100, 1}, {1.25, 75, 87.5, 0.5}};
    for (const auto& expected : frames) {
        Paint();
        EXPECT_EQ((std::array{node->ScaleY(), node->X(), node->Y(), node->Alpha()}), expected);
    }
}

}  // namespace
}  // namespace tarvex::ui
