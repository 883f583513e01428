/*
 * Drives a scroll view with taps, drags and the wheel, and checks the visible part of its rows by
 * their colours. The view is centred in the window and covers x from 50 to 150 and y from 70 to
 * 130, so two rows of 30 fit and a third waits below. Rows are appended by the fixture, which also
 * collects the names of clicked rows in one string.
 */
#include "platform/widgets/scroll_view.h"

#include "platform/engine/input/input_focus.h"
#include "platform/widgets/buttons.h"
#include "platform/widgets/widget_camera.h"
#include "support/widgets/widget_fixture.h"

namespace tarvex::widgets {
namespace {

using namespace test;
using enum engine::PointerEvent::Kind;

class ScrollingRows : public WidgetTest {
protected:
    /// 30 high, in a view of 100 x 60.
    Element& AddRow(const std::string& name, const std::string& tint) {
        // Braces are doubled because fmt::format would take single ones for placeholders.
        Entity& row = Add(fmt::format(R"({{"name": "{}", "components": [
            {{"type": "Widgets.ColorBox", "Pivot": "TopLeft", "Height": 30, "Tint": "{}"}},
            {{"type": "Widgets.HitArea"}}, {{"type": "Widgets.Button"}}]}})",
                                      name, tint));
        // The name is captured by value, as the handler outlives this call.
        row.Get<Button>()->Clicked.Add([this, name] { clicked += name; });
        view.Append(*row.Get<Element>());
        return *row.Get<Element>();
    }

    ScrollView& view = AddWith<ScrollView>(R"({"type": "Widgets.Area", "Width": 100, "Height": 60},
        {"type": "Widgets.HitArea"}, {"type": "Widgets.ScrollView"})");
    std::string clicked;
};

TEST_F(ScrollingRows, FollowTheFingerAndTheWheel) {
    AddRow("a", "#FF0000");
    const Element& second = AddRow("b", "#00FF00");
    AddRow("c", "#0000FF");
    EXPECT_EQ(BoundsOf(Frame(), kRed), (engine::PixelRect{50, 100, 100, 30}));
    // 15 below the centre is y = 85, inside the second row, which covers 70 to 100.
    Tap({0, -15});
    EXPECT_EQ(clicked, "b");

    // A drag scrolls, and is no click although the row moves along.
    Point(Down, {0, -15});
    // The finger moves up by 20 and the rows follow. Blue goes from 40-70 to 60-90, of which the
    // view shows 70 to 90. The content is 90 high in a view of 60, so 10 of the 30 units of travel
    // remain for the wheel.
    Point(Move, {0, 5});
    Point(Up, {0, 5});
    EXPECT_EQ(clicked, "b");
    EXPECT_EQ(BoundsOf(Frame(), kBlue), (engine::PixelRect{50, 70, 100, 20}));
    EXPECT_FALSE(view.IsAtEnd());
    engine::Input::Post(engine::ScrollEvent{-1});
    RunFrames(2);
    EXPECT_TRUE(view.IsAtEnd());
    EXPECT_FALSE(Entity::Find("a")) << "out of view";

    // The remaining two rows just fill the view, so green must be back at the top.
    view.RemoveFirst(1);
    EXPECT_EQ(BoundsOf(Frame(), kGreen), (engine::PixelRect{50, 100, 100, 30}));
    EXPECT_EQ(second.Width, 100);
    view.Clear();
    EXPECT_EQ(BoundsOf(Frame(), kGreen).width, 0);
}

TEST_F(ScrollingRows, OfAToolTakeThePressFromTheGame) {
    WidgetCamera& camera = *WidgetCamera::Seeing(view.GetEntity());
    for (const bool forTools : {false, true}) {
        camera.SetEnabled(false);
        camera.ForTools = forTools;
        camera.SetEnabled(true);
        // The first point lies on the view and the second outside it. Focus is decided by the
        // press: moving to (-90, -90), off the view, must not change it while the button is down.
        for (const auto& [at, isOnTool] : {std::pair(Vec2(0, 0), forTools), {Vec2(90, 90), false}}) {
            Point(Down, at);
            Point(Move, {-90, -90});
            EXPECT_EQ(engine::InputFocus::IsOnTool(), isOnTool);
            Point(Up, {-90, -90});
        }
    }
    // The release takes effect with the next frame.
    RunFrames();
    EXPECT_FALSE(engine::InputFocus::IsOnTool());
}

}  // namespace
}  // namespace tarvex::widgets
