/*
 * Exercises the tree of display nodes: its order, its two walks for updating and drawing, and the
 * life of its nodes. Probes write a note when updated and paint one square when drawn, so the log
 * shows the first walk and the painted lines the second. Many tests change the tree from inside a
 * walk, where disposal has to wait although a removed node may already have left the picture.
 * Static switches of DisplayNode outlast a test, so those that set one restore it on leaving.
 */
#include "core/util/scope_exit.h"
#include "support/log_capture.h"
#include "support/throws.h"
#include "support/ui/ui_test.h"

namespace tarvex::ui {
namespace {

using test::ErrorOf;

/// Draws a unit square and runs a callback from each pass.
struct Probe : UICompment {
    // Both callbacks start as empty lambdas, since calling an unset std::function would throw.
    std::function<void()> onUpdate = [] {};
    std::function<void()> onDraw = [] {};

    void Update(float) override { onUpdate(); }
    void Draw(Graphics& g) override {
        g.fillRect(0, 0, 1, 1);
        onDraw();
    }
};

class DisplayTree : public UITest {
protected:
    // Tests that replace onUpdate lose this note, so such a probe is missing from their expected
    // logs.
    Ref<Probe> AddProbe(const std::string& name, float x, const Ref<DisplayNode>& parent = {}) {
        auto probe = Add<Probe>(name, {x, 0, 10, 10}, parent);
        probe->onUpdate = Note(name);
        return probe;
    }

    static std::string Names(const Ref<DisplayNode>& parent) {
        std::string names;
        for (const auto& child : parent->GetChildren()) names += child->Name();
        return names;
    }

    static std::string Square(int x) { return "fillRect FFFFFFFF " + std::to_string(x) + ",0 1x1"; }
};

TEST_F(DisplayTree, ReordersAndRemovesChildren) {
    for (const char* name : {"a", "b", "c", "d", "e"}) AddProbe(name, 0);
    const auto a = stage->GetChildAt(0);
    // Adding a child again moves it to the end. From "bcdea", a goes to 1 and gives "bacde", the
    // swap of the ends gives "eacdb", and c is taken out.
    stage->AddChild(a);
    EXPECT_EQ(Names(stage), "bcdea");
    stage->AddChildAt(a, 1);
    stage->SwapChildrenAt(0, 4);
    stage->RemoveChild("c", false);
    EXPECT_EQ(Names(stage), "eadb");
    Paint();
    EXPECT_EQ(TakeLog(), (Lines{"e", "a", "d", "b"}));

    // An end beyond the last child is cut to the children there are.
    stage->RemoveChildren(1, 99, true);
    EXPECT_EQ(Names(stage), "e");
    EXPECT_TRUE(a->IsDispose());
    EXPECT_FALSE(a->Parent());
}

TEST_F(DisplayTree, RefusesMisuseAndStaysAsItWas) {
    const auto parent = AddProbe("p", 0);
    const auto child = AddProbe("c", 0, parent);
    EXPECT_THAT(ErrorOf([&] { child->AddChild(parent); }), testing::StartsWith("An object cannot be added as a child"));
    // The loop was refused before the parent was taken from its old place, so a failed call leaves
    // the tree whole.
    EXPECT_EQ(parent->Parent(), stage);
    EXPECT_EQ(ErrorOf([&] { parent->GetChildAt(1); }), "Invalid child index");
    EXPECT_EQ(ErrorOf([&] { parent->RemoveChildAt(-1, true); }), "RemoveChild Error :: mChildren Out of Bounds");
    // The second node is a grandchild of the stage, and swapping takes direct children.
    EXPECT_EQ(ErrorOf([&] { stage->SwapChildren(parent, child); }), "Not a child of this container");
}

TEST_F(DisplayTree, RemovesAllChildrenEvenWhenOneWasDisposedInPlace) {
    AddProbe("a", 0)->Dispose();
    const auto b = AddProbe("b", 0);
    stage->RemoveAllChildren(true);
    EXPECT_EQ(stage->NumChildren(), 0);
    EXPECT_TRUE(b->IsDispose());
}

TEST_F(DisplayTree, FindsDirectAndLaterChildrenFirst) {
    const auto first = AddProbe("x", 0);
    const auto second = AddProbe("x", 0);
    const auto last = AddProbe("y", 0);
    AddProbe("x", 0, last);
    AddProbe("deep", 0, first);
    const auto deep = AddProbe("deep", 0, second);
    // Three nodes bear this name. The direct children win over the nested one, and of these the
    // later. "deep" below likewise comes from the later of two parents.
    EXPECT_EQ(stage->FindChildByName("x"), second);
    EXPECT_EQ(stage->FindChildByName("deep"), deep);
    EXPECT_FALSE(stage->FindChildByName("z"));
}

TEST_F(DisplayTree, AppliesChangesMadeDuringAnUpdateWhenTheWalkEnds) {
    const auto a = AddProbe("a", 1);
    const auto b = AddProbe("b", 2);
    a->onUpdate = [&] {
        // Runs again in the next frame, when the changes have been made, and must not repeat them.
        if (b->IsDispose()) return;
        b->RemoveFromParent(true);
        AddProbe("c", 3);
        EXPECT_FALSE(b->IsDispose());
    };
    // The removed b is still updated in this walk but no longer drawn. The new c is drawn at once,
    // yet gets its first update a frame later.
    EXPECT_EQ(Paint(), (Lines{Square(1), Square(3)}));
    EXPECT_EQ(TakeLog(), Lines{"b"});
    Paint();
    EXPECT_EQ(TakeLog(), Lines{"c"});
}

TEST_F(DisplayTree, SkipsANodeRemovedWhileDrawingAndDisposesItInTheNextUpdate) {
    const auto a = AddProbe("a", 1);
    const auto b = AddProbe("b", 2);
    a->onDraw = [&] { b->RemoveFromParent(true); };
    EXPECT_EQ(Paint(), Lines{Square(1)});
    // Gone from the picture at once, but the node itself is kept until an update walk can dispose
    // it.
    EXPECT_FALSE(b->IsDispose());
    Paint();
    EXPECT_TRUE(b->IsDispose());
}

TEST_F(DisplayTree, DisposingInMidWalkSparesChildrenThatLeftAndTakesThoseThatCame) {
    // Runs the same changes from the update pass and from the drawing pass.
    for (const auto pass : {&Probe::onUpdate, &Probe::onDraw}) {
        const auto parent = AddProbe("parent", 0);
        const auto trigger = AddProbe("trigger", 0, parent);
        const auto moved = AddProbe("moved", 7, parent);
        const auto dropped = AddProbe("dropped", 0, parent);
        Ref<Probe> added;
        (*trigger).*pass = [&] {
            stage->AddChild(moved);
            dropped->RemoveFromParent(true);
            added = AddProbe("added", 0, parent);
            // By now "moved" belongs to the stage and must survive, while "added" came in time to
            // go down with the parent, before its first update.
            parent->Dispose();
        };
        EXPECT_EQ(Paint(3), Lines{Square(7)});
        EXPECT_TRUE(dropped->IsDispose());
        EXPECT_TRUE(added->IsDispose());
        EXPECT_THAT(TakeLog(), testing::Not(testing::Contains("added")));
        // Clears the survivor away, or its square would turn up in the second round.
        stage->RemoveAllChildren(true);
    }
}

TEST_F(DisplayTree, LosesOnlyTheStepThatFails) {
    const test::LogCapture log;
    const auto faulty = AddProbe("faulty", 10);
    AddProbe("child", 3, faulty);
    AddProbe("other", 5);
    faulty->onUpdate = [] { throw Exception("no rows"); };
    faulty->onDraw = [&] {
        // The two guards restore transform and clip as the exception unwinds. Alpha and blend have
        // no guard here, so the drawing walk has to reset them, or the next squares would show
        // them.
        const SavedTransform moved(graphics);
        const SavedClip clipped(graphics);
        graphics.translate(50, 50);
        graphics.SetClip({1, 1});
        graphics.setAlpha(0.5f);
        graphics.setBlend(Blend::BLEND_MODE_GRAY);
        throw Exception("no skin");
    };
    // The failing node's own square, its child at 10 + 3 and its sibling are all drawn. Three
    // frames leave one error for each failing pass, not three.
    EXPECT_EQ(Paint(3), (Lines{Square(10), Square(13), Square(5)}));
    EXPECT_EQ(TakeLog(), (Lines{"child", "other", "child", "other", "child", "other"}));
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::EndsWith("\"faulty\": no rows"),
                                                   testing::EndsWith("\"faulty\": no skin")));
}

TEST_F(DisplayTree, HandsTransformAlphaAndGreyDownButNotSideways) {
    const auto parent = AddProbe("p", 10);
    parent->SetScaleX(2);
    parent->SetAlpha(0.5f);
    parent->SetDisable(true);
    AddProbe("c", 3, parent)->SetAlpha(0.5f);
    AddProbe("hidden", 0)->SetVisible(false);
    AddProbe("clear", 0)->SetAlpha(-1);
    AddProbe("plain", 5)->SetAlpha(1.5f);
    // The child stands at 10 + 3 * 2 with alpha 0.5 * 0.5. Grey comes down from the parent, but
    // the sibling shows none of this. An alpha below 0 hides a node, and one above 1 counts as 1.
    const Lines expected = {"fillRect FFFFFFFF 10,0 2x1 alpha=0.5 gray", "fillRect FFFFFFFF 16,0 2x1 alpha=0.25 gray",
                            Square(5)};
    EXPECT_EQ(Paint(), expected);
    // Children are updated before their parent, and nodes that aren't drawn are updated all the
    // same.
    EXPECT_EQ(TakeLog(), (Lines{"c", "p", "hidden", "clear", "plain"}));

    // Batching quads must give the very same picture.
    DisplayNode::UseQuadBatch = true;
    const ScopeExit restore([] { DisplayNode::UseQuadBatch = false; });
    EXPECT_EQ(Paint(), expected);
}

TEST_F(DisplayTree, ConvertsCoordinatesOnlyInsideATree) {
    auto parent = MakeRef<UICompment>();
    const auto child = Add("c", {5, 5, 1, 1}, parent);
    parent->SetLocation(100, 50);
    parent->SetScaleX(2);
    stage->AddChild(parent);
    // Across, 100 + 2 * (5 + 1) is 112 and the width doubles. Down, there is no scale: 50 + 5 + 1
    // is 56.
    EXPECT_EQ(child->LocalToGlobal(Rectangle2D(1, 1, 10, 10)), Rectangle2D(112, 56, 20, 10));
    EXPECT_EQ(child->GlobalToLocal(Point2D(112, 56)), Point2D(1, 1));
    EXPECT_EQ(child->GetGlobalPoint(), Point2D(110, 55));
    EXPECT_THAT(child->SceneGraphTreePath(), testing::ElementsAre(parent, child));

    parent->RemoveFromParent(false);
    // Drops the last handle to the parent. The child doesn't keep it alive, so Parent is empty
    // afterwards and there is no tree to convert through.
    parent = {};
    EXPECT_FALSE(child->Parent());
    EXPECT_FALSE(child->GlobalToLocal(Point2D()));
}

TEST_F(DisplayTree, ListsLiveNodesNewestFirst) {
    EXPECT_EQ(DisplayNode::DumpAllDisplayNodeList(), "UseReferenceCheck == false");
    DisplayNode::UseReferenceCheck = true;
    const ScopeExit restore([] { DisplayNode::UseReferenceCheck = false; });
    const int before = DisplayNode::GetDisplayNodeReferenceCount();
    AddProbe("a", 0);
    const auto b = AddProbe("b", 0);
    AddProbe("c", 0);
    // Destroyed at the end of this statement, so it is neither counted nor listed below.
    MakeRef<DisplayNode>("temporary");
    b->Dispose();
    b->Dispose();
    // The second Dispose of b must not count again: three added and one gone leaves two.
    EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), before + 2);
    EXPECT_EQ(DisplayNode::DumpAllDisplayNodeList(), "c\r\na\r\n");
}

}  // namespace
}  // namespace tarvex::ui
