/*
 * Drives the hypertext widgets through real frames: a text is set from C++ or Lua, frames run, and
 * the outcome is judged by drawn pixels, label positions or callbacks. The fixture builds a small
 * scene with the text inside a viewport panel. Pointer positions are measured from the screen's
 * centre, whereas rectangles found in a frame count pixels from its bottom left corner.
 */
#include "extension_fixture.h"
#include "platform/lua/lua_state.h"
#include "ui/widgets/hypertext/hyper_text_label.h"
#include "ui/widgets/hypertext/panel_control.h"

namespace tarvex::ui {
namespace {

using widgets::Label;

class HyperTexts : public ExtensionTest {
protected:
    HyperTexts() : ExtensionTest(300, 200) {}

    /// In a viewport at the screen's top left corner, which is (-150, 100).
    HyperTextLabel& AddText(const std::string& component) {
        Entity& top = Add(R"({"components": [{"type": "Widgets.Anchor", "Side": "TopLeft"}], "children": [
            {"name": "Viewport", "components": [{"type": "Widgets.Panel"}], "children": [
                {"name": "Text", "components": [{"hyperImageAtlas": "skin", )" +
                          component + "}]}]}]}");
        RunFrames(2);
        return *top.GetInTree<HyperTextLabel>();
    }

    // The entity's position is scaled by 100 to reach pointer units, then moved 4 right and 4 down
    // so that the point falls within the widget and not on its corner.
    static Vec2 Inside(const char* name) { return Vec2(Entity::Find(name)->Position()) * 100.0f + Vec2(4, -4); }
};

TEST_F(HyperTexts, DrawLinksAndImagesThatAScriptHears) {
    HyperTextLabel& text = AddText(R"("type": "WgtExtraHyperText", "fontSize": 24, "remainingWidth": 250,
        "dialogbox": [270, 150], "enabledHypertextColorOnHover": true, "hypertextColorOnHover": "#FFFF00")");
    lua::LuaState lua;
    lua.BindClasses();
    lua.DoString(R"(
        text = Engine.Entity.Find("Text"):Get("WgtExtraHyperText")
        heard = ""
        text.linkClickedCallbacks:Add(function() error("first fails") end)
        text.linkClickedCallbacks:Add(function(command) heard = heard .. command .. " " end)
        text.linkHoveredCallbacks:Add(function(command, over) heard = heard .. tostring(over) .. " " end)
        text:setText("Lord [[n#关云长f#00ff00l#hero]] has taken the pass\r\n[[i#red#ih#blue#ia#walk1#l#flag]]")
    )");
    const engine::PixelRect link = BoundsOf(Frame(), IsColor(kGreen));
    EXPECT_NEAR(link.width, 68, 4);
    // The line break gives two lines, and wrapping at a width of 250 gives the third.
    EXPECT_EQ(text.lineList().size(), 3u);

    // Half of the 300 by 200 screen is taken off to get from pixels to pointer units. The
    // remaining 5 on each axis keeps the tap inside the link's lower right corner.
    Tap({link.x + link.width - 155, link.y - 95});
    EXPECT_NEAR(BoundsOf(Frame(), IsColor(0xFFFF00FF)).x, link.x, 1);
    Hover(Inside("image4 2"));
    EXPECT_EQ(BoundsOf(Frame(), IsColor(kGreen)), link);
    EXPECT_NEAR(BoundsOf(Frame(), IsColor(kBlue)).width, 8, 1);
    Tap(Inside("image4 2"));
    // The link reports the pointer's arrival, the click and the departure. The image reports only
    // its click, so no second "true" appears.
    EXPECT_EQ(lua.DoString("return heard").Text(), "true hero false flag ");
    // The failing listener does not stop the one after it, and its error is logged once although
    // two clicks were made.
    EXPECT_EQ(log.Count("first fails"), 1);
    log.Clear();
}

// Three lines are set but two may stay, so the line with "a" goes. The colour tag stood in that
// line and still has to tint "b".
TEST_F(HyperTexts, DropOldLinesButKeepTheirColour) {
    HyperTextLabel& text = AddText(R"("type": "WgtExtraHyperText", "fontSize": 24, "maxLineNum": 2)");
    text.setText("[[c#FF0000]]a\r\nb\r\nc");
    const auto labels = text.GetEntity().GetAllInTree<Label>();
    ASSERT_EQ(labels.size(), 2u);
    const float height = text.lineList()[0].maxHeight;
    EXPECT_EQ(labels[0]->Tint, (engine::Color{1, 0, 0}));
    // Lines start 10 from the left and are 4 apart. With a height of 30 they would lie at -20 and
    // -54, and the total height would be 64.
    EXPECT_THAT(labels[0]->GetEntity().LocalPosition(), IsNear(10, 10 - height, 0));
    EXPECT_THAT(labels[1]->GetEntity().LocalPosition(), IsNear(10, 10 - 2 * height - 4, 0));
    EXPECT_EQ(text.totalHeight, 2 * height + 4);

    // The unknown image comes after a part that is fine. The failed call must leave neither that
    // part nor the earlier lines, which is counted once a frame has run.
    EXPECT_THROW(text.setText("x[[i#unknown#]]"), ArgumentException);
    RunFrames();
    EXPECT_EQ(text.GetEntity().ChildCount(), 0);
}

TEST_F(HyperTexts, LeaveNoOldLinkBehindWhenTextIsAppended) {
    HyperTextLabel& text = AddText(R"("type": "WgtExtraHyperText2", "maxLineNum": 1)");
    // The listener changes the text while the click that called it is still being handled. Only
    // one line is allowed, so the new text pushes the link out.
    text.linkClickedCallbacks.Add([&](const std::string& command) {
        heard.push_back(command);
        text.appendText("\r\nplain");
    });
    text.setText("[[n#linkl#old]]");
    RunFrames();
    // Taken before the first tap, because the link is gone afterwards. The second tap hits the
    // same spot and must not be heard.
    const Vec2 link = Inside("label0 0");
    Tap(link);
    Tap(link);
    EXPECT_THAT(heard, ElementsAre("old"));
    EXPECT_EQ(text.GetEntity().GetInTree<Label>()->Text, "plain");
}

TEST_F(HyperTexts, ScrollInsideTheirViewportOnceTheyOutgrowIt) {
    HyperTextLabel& text = AddText(R"("type": "WgtExtraHyperText", "dialogbox": [200, 100], "remainingWidth": 180,
        "sliderWidth": 10, "sliderHeight": 10, "sliderButtonAtlas": "skin", "sliderButtonName": "red",
        "sliderBackgroundName": "blue", "sliderButtonColor": "#FFFFFF", "fontColor": "#00FF00")");
    auto& viewport = *Entity::Find("Viewport")->Get<WgtExtraPanelControl>();
    EXPECT_FALSE(viewport.sliderV());
    std::string lines;
    for (int i = 0; i < 12; ++i) lines += "国 line\r\n";
    text.setText(lines);
    // No frame has run since the text outgrew the viewport, which has to cope with scrolling at
    // this point too.
    viewport.OnScroll(-1);
    RunFrames(2);
    ASSERT_TRUE(viewport.sliderV());
    EXPECT_FALSE(viewport.sliderH());
    // The viewport covers the top 110 of 200 rows, so a lit pixel below row 90 would mean that the
    // text is not clipped.
    EXPECT_GE(BoundsOf(Frame(), testing::Not(kBlack)).y, 90);

    Hover({-100, 50});
    engine::Input::Post(engine::ScrollEvent{-10});
    RunFrames(3);
    EXPECT_EQ(viewport.sliderV()->Value(), 0.5f);
    // At 0.5 the button sits in the middle of the track, which spans rows 90 to 200. The centre is
    // row 145, so a button 10 high starts at 140.
    EXPECT_EQ(BoundsOf(Frame(), IsColor(kRed)), (engine::PixelRect{210, 140, 10, 10}));
    // This is pixel (215, 92), in the slider's column at the foot of its track, so the text
    // scrolls to its end.
    Tap({65, -8});
    RunFrames(2);
    EXPECT_FLOAT_EQ(text.GetEntity().LocalPosition().y, text.totalHeight + 10 - 110);

    // Moving the anchor makes the viewport build its slider anew. The handle to the old one turns
    // false, so the slider has to be fetched again.
    const Handle<widgets::Slider> old = viewport.sliderV();
    viewport.GetEntity().GetInParents<widgets::Anchor>()->Side = widgets::Align::Center;
    RunFrames(2);
    EXPECT_FALSE(old);
    EXPECT_THAT(viewport.sliderV()->GetEntity().LocalPosition(), IsNear(-100, 60, 0));
}

}  // namespace
}  // namespace tarvex::ui
