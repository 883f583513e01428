/*
 * Sends touches through the stage and checks which nodes hear of them, in which order. Two nodes
 * lie side by side, each logging its events, and the tests press, hold and release across them.
 * The order of the log matters, since it shows how begin, move, long touch, end, click and out
 * follow from one another. Several tests start a second touch to prove that the first left no
 * state behind.
 */
#include "core/util/error.h"
#include "support/ui/ui_test.h"

namespace tarvex::ui {
namespace {

class Touches : public UITest {
protected:
    Touches() {
        Watch(a);
        Watch(b);
    }

    Ref<DisplayNode> NodeAt(float x, float y) { return stage->PushEvent({x, y}, true); }

    const Ref<UICompment> a = Add("a", {0, 0, 100, 100});
    const Ref<UICompment> b = Add("b", {100, 0, 100, 100});
};

TEST_F(Touches, HitTheTopmostNodeThatCanBeSeen) {
    const auto child = Add("child", {150, 0, 10, 10}, a);
    // The child reaches out of its parent to 150, where the later sibling covers it. Once that is
    // hidden the child is hit, so a parent's bounds do not limit its children.
    EXPECT_EQ(NodeAt(155, 5), b);
    b->SetVisible(false);
    EXPECT_EQ(NodeAt(155, 5), child);
    EXPECT_EQ(child->GetTouchPoint(), Point2D(5, 5));

    a->SetTouchStopHere(true);
    // A node that stops touches takes even a point far outside its own area.
    EXPECT_EQ(NodeAt(900, 900), a);
    a->SetTouchPassHere(true);
    EXPECT_FALSE(NodeAt(5, 5));
    EXPECT_EQ(NodeAt(155, 5), child);
    a->SetEnableChildren(false);
    EXPECT_FALSE(NodeAt(155, 5));
}

TEST_F(Touches, ClickEvenADisabledNodeAndEndOnTheStageToo) {
    Watch(stage);
    // A disabled look does not stop clicks, while switching enable off below makes the node
    // invisible to touches, which then fall to the stage.
    a->SetDisable(true);
    Tap(5, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "a.end", "DisplayStage.end", "a.click"}));

    a->SetEnable(false);
    EXPECT_FALSE(Press(5, 5));
    Release(5, 5);
    // The second release has no press to match and adds nothing to the log.
    Release(5, 5);
    EXPECT_EQ(TakeLog(), (Lines{"DisplayStage.begin", "DisplayStage.end", "DisplayStage.click"}));
}

TEST_F(Touches, ClickOnlyWhenTheyEndWhereTheyBegan) {
    Press(50, 5);
    Hold(150, 5);
    Release(150, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "b.move", "b.end", "a.out", "b.out"}));

    Press(50, 5);
    Hold(150, 5);
    Hold(50, 5);
    Release(50, 5);
    // Only the node under the press and the release counts for the click, so the detour over the
    // neighbour does no harm.
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "b.move", "a.move", "b.out", "a.end", "a.click", "a.out"}));
}

TEST_F(Touches, HeldStillRaiseOneLongTouchAndStillClick) {
    a->SetLongTouchTime(0.25f);
    Press(10, 5);
    // Steps of 8 are still taken as a finger at rest, so the long touch may follow once it stays
    // put.
    for (const float x : {10, 18, 26}) Hold(x, 5);
    EXPECT_EQ(TakeLog(), Lines{"a.begin"});
    for (int i = 0; i < 10; ++i) Hold(26, 5);
    Release(26, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.long", "a.end", "a.click"}));

    Press(10, 5);
    // A single step of 9 is already too far for a long touch.
    for (int i = 0; i < 10; ++i) Hold(19, 5);
    EXPECT_THAT(TakeLog(), testing::Not(testing::Contains("a.long")));
}

TEST_F(Touches, AreNotLongBecauseTheFrameBeforeWas) {
    a->SetLongTouchTime(0.2f);
    Press(10, 5);
    driver.frameTime = 0.3f;
    // This frame alone lasts 0.3 s, more than the 0.2 s needed, but its length must not be
    // credited to a touch that has only just begun.
    Hold(10, 5);
    driver.frameTime = 0.02f;
    Hold(10, 5);
    Release(10, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "a.end", "a.click"}));
}

TEST_F(Touches, ClickNothingWhenTheyAreTakenAway) {
    Press(10, 5);
    stage->CancelTouch();
    Release(10, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "a.out"}));
}

TEST_F(Touches, MoveAlsoWhenTheFingerCreeps) {
    Press(10, 5);
    for (const float x : {10, 16, 22, 28, 30}) Hold(x, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "a.long"}));
    // At 30 the finger is 20 from where it began and has not moved yet; from 31 on every step is a
    // move, although it is only 1 long.
    for (const float x : {31, 32}) Hold(x, 5);
    EXPECT_EQ(TakeLog(), (Lines{"a.move", "a.move"}));
}

TEST_F(Touches, StillCountAsEndedWhenAHandlerFails) {
    a->SetLongTouchTime(0);
    Press(10, 5);
    for (int i = 0; i < 2; ++i) Hold(10, 5);
    const Subscription faulty = a->OnTouchClick.Add([](const auto&) { throw Exception("sold out"); });
    EXPECT_THROW(Release(10, 5), Exception);
    a->OnTouchClick.Remove(faulty);
    TakeLog();
    Press(10, 5);
    for (int i = 0; i < 2; ++i) Hold(10, 5);
    // A second long touch proves that the failed release still cleared the first touch's state.
    EXPECT_EQ(TakeLog(), (Lines{"a.begin", "a.long"}));
}

TEST_F(Touches, ForgetTheNodeThatTheyLastMovedOverEvenIfItsHandlerFails) {
    const Subscription faulty = a->OnTouchClick.Add([](const auto&) { throw Exception("sold out"); });
    Press(10, 5);
    Hold(90, 5);
    EXPECT_THROW(Release(90, 5), Exception);
    a->OnTouchClick.Remove(faulty);
    TakeLog();
    Press(110, 5);
    Hold(190, 5);
    // No a.out may appear here: the node last moved over must be forgotten despite the exception.
    EXPECT_EQ(TakeLog(), (Lines{"b.begin", "b.move"}));
}

TEST_F(Touches, PopUpToTheParentExceptLongOnes) {
    const auto child = Add("child", {0, 0, 10, 10}, a);
    child->SetPopUp(true);
    child->OnTouchBegin.Add(Note("child.begin"));
    Tap(5, 5);
    child->LongTouch({});
    // The child handles the begin itself, so that stays with it. The end and the click, for which
    // it has no handler, go up to the parent; a long touch does not.
    EXPECT_EQ(TakeLog(), (Lines{"child.begin", "a.end", "a.click"}));
}

TEST_F(Touches, SurviveAHandlerThatDisposesItsOwnNode) {
    for (const auto event : {&DisplayNode::OnTouchBegin, &DisplayNode::OnLongTouch, &DisplayNode::OnTouchMove,
                             &DisplayNode::OnTouchEnd, &DisplayNode::OnTouchClick}) {
        // A weak reference keeps the test from holding the node, so the final check shows that
        // nothing else holds it either.
        const Weak<UICompment> doomed = Add("doomed", {0, 200, 100, 100});
        ((*doomed.Lock()).*event).Add([](const Ref<DisplayNode>& node) { node->RemoveFromParent(true); });
        Press(5, 205);
        Hold(5, 205);
        Hold(50, 205);
        Release(50, 205);
        EXPECT_FALSE(doomed.Lock());
    }
}

TEST_F(Touches, EndTextEntryWhenTheNextOneBegins) {
    struct Entry : UICompment {
        bool TakesTextEntry() const override { return true; }
    };
    Watch(Add<Entry>("entry", {0, 200, 10, 10}));
    Tap(5, 205);
    TakeLog();
    Press(5, 5);
    // An entry stays active after its tap, and hears that it is left before the next node hears
    // its begin.
    EXPECT_EQ(TakeLog(), (Lines{"entry.out", "a.begin"}));
}

TEST_F(Touches, CanBeSwallowedByTheStage) {
    struct Filter : DisplayStage {
        bool OutputResponseNode(const Ref<DisplayNode>&, TouchType type, const VxTouch& touch) override {
            EXPECT_EQ(touch.GetLocalePoint(), Point2D(5, 5));
            // True swallows the event: the begin never reaches the node, yet the end and the click
            // do.
            return type == TouchType::eTouchBegin;
        }
    };
    const auto filter = MakeRef<Filter>();
    filter->AddChild(b);
    filter->SendTouchEvent({105, 5, TouchEvent::TouchEnum::eTouchBegin});
    filter->SendTouchEvent({105, 5, TouchEvent::TouchEnum::eTouchEnd});
    EXPECT_EQ(TakeLog(), (Lines{"b.end", "b.click"}));
}

}  // namespace
}  // namespace tarvex::ui
