/*
 * Drives scroll panes with simulated touches, direct calls and painted frames, then compares
 * offsets, view ports and logged events with exact values. A fixture template owns one 300x200
 * pane, and three fixtures fill it with plain content, stacked records or a grid that asks for its
 * cells. Glides need frames to advance, so tests paint between starting one and checking it.
 * Reading a log empties it, so a comparison covers what happened since the previous read.
 */
#include <fmt/format.h>

#include "support/ui/ui_test.h"
#include "ui/core/scroll/ui_dynamic_scroll_pan.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::ui {
namespace {

using enum UIScrollBase::ScrollPosition;

template <class Pane>
class PaneTest : public UITest {
protected:
    PaneTest() {
        pane->SetBorderSize(0);
        pane->SetEnableScrollV(true);
    }

    // The container moves against the view: -40 means that the view has gone 40 down.
    float Offset() const { return pane->GetmContainer()->Y(); }
    void Settle() { Paint(12); }

    const Ref<Pane> pane = Add<Pane>("pane", {300, 200});
};

// Content of 1000 in a view of 200 leaves 800 to scroll, so the offset rests between 0 and -800.
class ScrollPane : public PaneTest<UIScrollBase> {
protected:
    ScrollPane() {
        pane->SetContentWidth(0);
        pane->SetContentHeight(1000);
        pane->Initialize();
        pane->OnStart.Add(Note("start"));
        pane->OnStop.Add(Note("stop"));
    }
};

TEST_F(ScrollPane, ClipsAndTakesTouchesInsideItsBorder) {
    pane->SetBorderSize(5);
    Add("row", {0, 0, 400, 10}, pane)->Layout()->SetStyle(SkinStyle::COLOR);
    Add("far", {500, 500, 20, 30}, pane);
    EXPECT_EQ(Paint(), Lines{"fillRect 00000000 0,0 400x10 clip=5,5 295x195"});
    EXPECT_FALSE(Press(350, 6));
    // The size joins the widest and the tallest child and ignores where they lie: 400 from the
    // row, 30 from the other.
    EXPECT_EQ(pane->GetContentsRealSize(), Rectangle2D(0, 0, 400, 30));
}

TEST_F(ScrollPane, TakesADragOverFromAChildAndGlidesOn) {
    Watch(Add("row", {300, 1000}, pane));
    Press(50, 190);
    for (const float y : {180, 170, 160, 150, 140}) Hold(50, y);
    // The first step of 10 only starts the drag, so 50 of finger travel moves the content by 40.
    EXPECT_EQ(Offset(), -40);
    Release(50, 140);
    EXPECT_FALSE(pane->EnableChildren());
    Settle();
    EXPECT_EQ(Offset(), -140);
    // The row hears that the touch left it, but gets neither an end nor a click.
    EXPECT_EQ(TakeLog(), (Lines{"row.begin", "start", "row.out", "stop"}));

    Tap(50, 50);
    EXPECT_EQ(TakeLog(), (Lines{"row.begin", "row.end", "row.click"}));
}

TEST_F(ScrollPane, GlidesOnAtWhateverUpdateAFlickEnds) {
    for (int updates = 2; updates < 10; ++updates) {
        pane->Initialize();
        Press(50, 190);
        for (int i = 1; i <= updates; ++i) Hold(50, static_cast<float>(190 - 10 * i));
        Release(50, static_cast<float>(190 - 10 * updates));
        EXPECT_TRUE(pane->IsAutoScrolling()) << updates;
    }
    Press(50, 190);
    Hold(50, 150);
    // Six nearly still updates cancel the speed of the quick step before them.
    for (int rest = 0; rest < 6; ++rest) Hold(50, 149.5f);
    Release(50, 149.5f);
    EXPECT_FALSE(pane->IsAutoScrolling());
}

TEST_F(ScrollPane, ReleasesWhenTheFingerLeavesAndStopsWhenTouched) {
    Press(50, 190);
    for (const float y : {180, 100}) Hold(50, y);
    // At x 350 the finger is outside the 300 wide pane, which counts as a release.
    Hold(350, 100);
    EXPECT_TRUE(pane->IsAutoScrolling());
    Release(350, 100);
    Paint();
    const float caught = Offset();
    Tap(50, 50);
    Settle();
    EXPECT_LT(caught, -80);
    EXPECT_EQ(Offset(), caught);
}

TEST_F(ScrollPane, KeepsTheFingerThatCaughtItUntilTheRelease) {
    Watch(Add("row", {300, 1000}, pane));
    Watch(pane);
    pane->StartScroll(0, -30);
    Paint();
    // The press that stops a glide belongs to the pane, so its end must arrive there even after
    // the finger has come to rest.
    Press(50, 190);
    for (const float y : {180, 178, 177, 177, 177, 177, 177}) Hold(50, y);
    TakeLog();
    Release(50, 177);
    EXPECT_THAT(TakeLog(), testing::Contains("pane.end"));
}

TEST_F(ScrollPane, GlidesLongerTheFartherWithinLimits) {
    driver.frameTime = 0.07f;
    // At 0.07 s a frame these last 0.35, 0.56 and 1.05 s: a release 25 times as strong takes three
    // times as long.
    const std::pair<float, int> glides[] = {{-1, 5}, {-5, 8}, {-25, 15}};
    for (const auto& [release, expectedFrames] : glides) {
        pane->StartScroll(0, release);
        int frames = 0;
        for (; pane->IsAutoScrolling(); ++frames) Paint();
        EXPECT_EQ(frames, expectedFrames);
    }
}

TEST_F(ScrollPane, OvershootsItsEndsOnlyWhenElastic) {
    for (const bool elastic : {true, false}) {
        pane->SetEnableElasticity(elastic);
        pane->Initialize();
        // A pull of 7 beyond the top shows when elastic and is cut to 0 otherwise. Both kinds
        // settle at 200 - 1000 = -800.
        pane->OffsetViewPort(7, 7);
        EXPECT_EQ(Offset(), elastic ? 7 : 0);
        pane->StartScroll(0, -500);
        Paint(7);
        EXPECT_EQ(Offset() < -800, elastic);
        Settle();
        EXPECT_EQ(Offset(), -800);
    }
    TakeLog();
    EXPECT_FALSE(pane->StartScroll(5, -5));
    EXPECT_EQ(TakeLog(), Lines{});
}

// The answer names the side where content waits. No frame is painted in between, so it must count
// the glide's target.
TEST_F(ScrollPane, SaysWhereMoreContentLies) {
    EXPECT_EQ(pane->GetScrollPosition(), eBottom);
    pane->StartScroll(0, -10);
    EXPECT_EQ(pane->GetScrollPosition(), eMiddle);
    pane->StartScroll(0, -500);
    EXPECT_EQ(pane->GetScrollPosition(), eTop);
    pane->SetEnableScrollH(true);
    EXPECT_EQ(pane->GetScrollPosition(), eNone);
}

TEST_F(ScrollPane, FinishesAGlideStartedFromItsStopEvent) {
    pane->OnStop.Add(this, [this](const Ref<UIScrollBase>& sender) {
        // Unsubscribing first keeps the second glide's own stop from starting a third. The first
        // ends before a frame moves it, so the final -100 comes from the second alone.
        sender->OnStop.RemoveAll(this);
        sender->StartScroll(0, -10);
    });
    pane->StartScroll(0, -30);
    pane->StopScroll();
    Settle();
    EXPECT_EQ(Offset(), -100);
    EXPECT_TRUE(pane->EnableChildren());
}

TEST_F(ScrollPane, MayBeDisposedAsAGlideStarts) {
    pane->OnStart.Add([](const Ref<UIScrollBase>& sender) { sender->RemoveFromParent(true); });
    Press(50, 190);
    Hold(50, 100);
    Release(50, 100);
    EXPECT_TRUE(pane->IsDispose());
}

class RecordPane : public PaneTest<UIDynamicScrollPan> {
protected:
    RecordPane() { pane->SetGap(4); }
    Ref<UICompment> AddRecord(float height) { return Add("record", {50, height}, pane); }
};

TEST_F(RecordPane, FollowsTheNewestRecordAndDropsTheOldest) {
    pane->SetCacheRecordNum(2);
    const auto first = AddRecord(20);
    const auto second = AddRecord(30);
    // The gap also goes above the first record: 4 + 20 + 4 = 28, and the content ends at 28 + 30 =
    // 58.
    EXPECT_EQ(second->Y(), 28);
    EXPECT_EQ(pane->ContentHeight(), 58);
    const auto third = AddRecord(200);
    EXPECT_TRUE(first->IsDispose());
    EXPECT_EQ(second->Y(), 4);
    // With the oldest gone, 4 + 30 + 4 = 38 and the content is 238 high, so a view of 200 shows
    // its end at -38.
    EXPECT_EQ(third->Y(), 38);
    EXPECT_EQ(Offset(), -38);

    pane->ClearRecord();
    EXPECT_TRUE(third->IsDispose());
    EXPECT_EQ(AddRecord(10)->Y() + Offset(), 4);
}

TEST_F(RecordPane, NeitherANewRecordNorANewListGlidesAway) {
    const auto glide = [this](float way) {
        pane->StartScroll(0, way);
        Paint();
        EXPECT_TRUE(pane->IsAutoScrolling());
    };
    AddRecord(500);
    glide(10);
    const auto newest = AddRecord(96);
    Settle();
    // The record spans 508 to 604, so following it needs an offset of -404, and the glide toward
    // older records must not pull the view away.
    EXPECT_EQ(newest->Y() + Offset(), 104);

    glide(10);
    pane->ClearRecord();
    const auto first = AddRecord(10);
    EXPECT_FALSE(pane->StartScroll(0, -10));
    Settle();
    EXPECT_EQ(first->Y() + Offset(), 4);
}

TEST_F(RecordPane, StacksFromTheLeft) {
    pane->SetEnableScrollV(false);
    pane->SetEnableScrollH(true);
    pane->SetDirection(UIDynamicScrollPan_Direction::eAddToLeft);
    pane->SetCacheRecordNum(2);
    const auto first = AddRecord(1);
    const auto second = AddRecord(1);
    EXPECT_EQ(AddRecord(1)->X(), 4);
    // Records are 50 wide, so the newest at 4 pushes the previous one to 4 + 50 + 4 = 58.
    EXPECT_EQ(second->X(), 58);
    EXPECT_TRUE(first->IsDispose());
}

// Cells of 150x100 in ten rows and two columns put four in view. Events are written column first,
// so +01 is column 0, row 1. The handlers come before the initialization because that call already
// asks for cells.
class GridPane : public PaneTest<UIScrollPan> {
protected:
    GridPane() {
        pane->OnChildEnterBounds.Add([this](int gx, int gy, Ref<DisplayNode>& node) {
            events += fmt::format("+{}{} ", gx, gy);
            node = MakeRef<DisplayNode>();
        });
        pane->OnChildExitBounds.Add([this](int gx, int gy, const Ref<DisplayNode>& node) {
            events += fmt::format("-{}{} ", gx, gy);
            EXPECT_FALSE(node->Parent() || node->IsDispose());
        });
        pane->Initialize(150, 100, 10, 2);
    }

    std::string TakeEvents() { return std::exchange(events, {}); }

    std::string events;
};

TEST_F(GridPane, HoldsNodesOnlyForTheCellsInView) {
    EXPECT_EQ(TakeEvents(), "+00 +01 +10 +11 ");
    // At 2 the third row shows by a sliver and is not asked for yet. At 100 the view ends where
    // row 3 begins, so that row stays out.
    const std::pair<float, const char*> steps[] = {
        {2, ""}, {30, "+02 +12 "}, {100, "-00 -10 "}, {500, "-01 -02 +05 +06 -11 -12 +15 +16 "}};
    for (const auto& [y, expected] : steps) {
        pane->ShowTo({0, y}, false);
        EXPECT_EQ(TakeEvents(), expected) << y;
    }
    // GetGridAt takes the row first, while the index has the column first.
    EXPECT_EQ(pane->GetChildIndexInView(pane->GetGridAt(6, 1)), Point2D(1, 6));
    EXPECT_FALSE(pane->GetGridAt(10, 0));

    pane->ClearGrid(true);
    EXPECT_EQ(TakeEvents(), "-05 -15 -06 -16 +00 +01 +10 +11 ");
    EXPECT_EQ(pane->GetmContainer()->NumChildren(), 4);
}

TEST_F(GridPane, JumpsPastItsEndButGlidesOnlyUpToIt) {
    pane->ShowAt(5, 20, false);
    // A jump is limited to the last row, whose top is 9 * 100 = 900; a glide stops where the
    // content ends, at 1000 - 200 = 800.
    EXPECT_EQ(pane->GetViewPort(), Rectangle2D(0, 900, 300, 200));
    pane->ShowAt(5, 20, true);
    Settle();
    EXPECT_EQ(pane->GetViewPort(), Rectangle2D(0, 800, 300, 200));
    EXPECT_TRUE(pane->GetGridAt(8, 0));
}

TEST_F(GridPane, StaysWhereItIsPutWhileItGlides) {
    pane->OnStop.Add(Note("stop"));
    const auto glide = [this] {
        pane->ShowAt(0, 8, true);
        Paint();
    };
    glide();
    // The jump has to end the running glide, or later frames would carry the view on to row 8.
    pane->ShowAt(0, 3, false);
    Settle();
    EXPECT_EQ(pane->GetViewPort().y, 300);
    EXPECT_TRUE(pane->GetGridAt(3, 0));

    glide();
    pane->ClearGrid(false);
    pane->Initialize(150, 100, 3, 2);
    Settle();
    EXPECT_EQ(pane->GetViewPort().y, 0);
    EXPECT_TRUE(pane->GetGridAt(0, 0));
    EXPECT_EQ(TakeLog(), (Lines{"stop", "stop"}));
}

TEST_F(GridPane, AsksForNothingOnceItIsClearedInAGlide) {
    pane->ShowAt(0, 8, true);
    Paint();
    pane->ClearGrid(false);
    TakeEvents();
    Settle();
    EXPECT_EQ(TakeEvents(), "");
}

TEST_F(GridPane, MayBeSentElsewhereByACellThatComesIntoViewInAGlide) {
    pane->OnChildEnterBounds.Add([this](int, int gy, Ref<DisplayNode>&) {
        // Row 9 appears as the first glide nears 800, so the target changes in the middle of the
        // pane's own update.
        if (gy == 9) pane->ShowAt(0, 2, true);
    });
    pane->ShowAt(0, 8, true);
    Paint(30);
    EXPECT_EQ(pane->GetViewPort().y, 200);
    EXPECT_TRUE(pane->GetGridAt(2, 0));
}

TEST_F(GridPane, MovesTheRemainingNodesUpWhenLinesAreRemoved) {
    const auto node = pane->GetGridAt(1, 1);
    TakeEvents();
    // This range and the next reach outside the ten rows. The three calls together cost only the
    // top row: its nodes leave, row 1 moves up and the row after it is asked for.
    pane->RemoveRows(8, 3);
    pane->RemoveRows(-1, 1);
    pane->SetRows(9, false);
    EXPECT_EQ(TakeEvents(), "-00 -10 +01 +11 ");
    pane->RemoveColumns(0, 1);
    EXPECT_EQ(TakeEvents(), "-00 -01 ");
    // The same node has moved from row 1, column 1 to the origin instead of being replaced.
    EXPECT_EQ(pane->GetGridAt(0, 0), node);
    EXPECT_EQ(node->GetGlobalPoint(), Point2D(0, 0));
    EXPECT_EQ(pane->ContentHeight(), 900);
}

TEST_F(GridPane, TurnsAPageOnALongSwipeAndSnapsBackOnAShortOne) {
    pane->SetEnableScrollV(false);
    pane->SetEnableScrollH(true);
    pane->SetEnablePage(true);
    pane->ClearGrid(false);
    pane->Initialize(100, 200, 1, 12);
    // A page is 300 / 100 = 3 columns, and the current page is given as its first column. Moves of
    // 40 turn it, moves of 10 fall back.
    const std::pair<float, int> swipes[] = {{-40, 3}, {-10, 3}, {-40, 6}, {10, 6}, {40, 3}};
    for (const auto& [distance, column] : swipes) {
        Press(150, 50);
        Hold(150, 70);
        Hold(150 + distance, 70);
        Release(150 + distance, 70);
        Settle();
        EXPECT_EQ(pane->GetCurrentPage(), column) << distance;
        EXPECT_NEAR(pane->GetViewPort().x, column * 100, 0.01);
    }
}

TEST_F(GridPane, LetsGoOfTheFingerThatIsLiftedWhileAPageTurns) {
    pane->SetEnablePage(true);
    Press(50, 190);
    for (const float y : {180, 170}) Hold(50, y);
    pane->ShowAt(0, 4, true);
    Paint();
    Release(50, 170);
    Settle();
    // This press is outside the pane; a finger still held from before would drag the view away
    // from 400.
    Press(400, 50);
    Paint();
    EXPECT_EQ(pane->GetViewPort().y, 400);
}

TEST_F(GridPane, MayBeDisposedWhileItFillsItsView) {
    pane->OnChildEnterBounds.Add([this](int, int, Ref<DisplayNode>&) { pane->RemoveFromParent(true); });
    TakeEvents();
    pane->ShowAt(0, 1, false);
    // Column 0 is served first: row 0 leaves, row 2 enters, and the handler then disposes the
    // pane, so column 1 hears nothing.
    EXPECT_EQ(TakeEvents(), "-00 +02 ");
}

}  // namespace
}  // namespace tarvex::ui
