/*
 * Builds widgets from JSON, renders them and measures where a colour appears, either as the
 * rectangle around the matching pixels or as one sampled pixel. The expected figures rest on a
 * window of 200 x 200 whose centre, pixel (100, 100), is the origin of the widgets, with y counted
 * upwards. A box without a size is 100 x 100, hence the recurring rectangle {50, 50, 100, 100}.
 * Widgets are changed between frames, so the expectations within a test build on each other and
 * their order matters.
 */
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/texture.h"
#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"
#include "platform/widgets/text_controls.h"
#include "support/throws.h"
#include "support/widgets/widget_fixture.h"

namespace tarvex::widgets {
namespace {

using namespace test;
using engine::PixelRect;
using WidgetDrawing = WidgetTest;

TEST_F(WidgetDrawing, OrdersByPanelThenDepthAndCascadesAlphaAndClips) {
    // The half-transparent white box has the lowest depth, yet it is drawn over the blue one
    // because its panel's depth counts first. White at alpha 0.5 over blue gives 0x8080FF. The
    // child is turned by 30 degrees but still covers the panel's region of 20 x 10, so the clipped
    // area stays an upright rectangle.
    Entity& top = Add(R"({"children": [
        {"name": "Front", "components": [
            {"type": "Widgets.Panel", "Depth": 1, "Alpha": 0.5, "Clips": true, "Region": [0, 0, 20, 10]}],
         "children": [{"rotation": [0, 0, 30], "components": [{"type": "Widgets.ColorBox", "Depth": -5}]}]},
        {"components": [{"type": "Widgets.ColorBox", "Tint": "#0000FF", "Depth": 9}]},
        {"components": [{"type": "Widgets.ColorBox", "Tint": "#FF0000", "Depth": 8, "Width": 120}]}]})");
    // Red is 120 wide and one depth below, so blue shows its full width of 100 only if it is drawn
    // later.
    EXPECT_EQ(BoundsOf(Frame(), IsColor(kBlue)), (PixelRect{50, 50, 100, 100}));
    EXPECT_EQ(BoundsOf(Frame(), IsColor(0x8080FFFF)), (PixelRect{100, 100, 20, 10}));

    // The alpha of a parent multiplies into its descendants, through the panel too, so zero leaves
    // nothing but black.
    top.Add<ColorBox>().SetAlpha(0);
    EXPECT_EQ(BoundsOf(Frame(), testing::Not(kBlack)), PixelRect{});
}

TEST_F(WidgetDrawing, FillsInEachDirection) {
    auto& box = AddWith<ColorBox>(R"({"type": "Widgets.ColorBox", "FillAmount": 0.25})");
    // A quarter of 100 is 25, measured from the side where the fill begins. The clockwise quarter
    // starts at twelve o'clock and covers the upper right quadrant.
    const std::pair<Fill, PixelRect> cases[] = {{Fill::Rightward, {50, 50, 25, 100}},
                                                {Fill::Leftward, {125, 50, 25, 100}},
                                                {Fill::Upward, {50, 50, 100, 25}},
                                                {Fill::Downward, {50, 125, 100, 25}},
                                                {Fill::Clockwise, {100, 100, 50, 50}}};
    for (const auto& [mode, shown] : cases) {
        box.FillMode = mode;
        EXPECT_EQ(BoundsOf(Frame(), kWhite), shown) << static_cast<int>(mode);
    }
    // The mode is still Clockwise from the last case. 0.625 of a turn is 225 degrees: the point
    // (-10, -40) lies at about 194 degrees and is filled, (-40, -10) at about 256 and is not.
    box.FillAmount = 0.625f;
    EXPECT_EQ(PixelAt(-10, -40), kWhite);
    EXPECT_EQ(PixelAt(-40, -10), kBlack);
}

TEST_F(WidgetDrawing, StretchesSpritesInsideTheirBorderAndFlipsThroughThem) {
    auto& sprite = AddWith<Sprite>(R"({"type": "Widgets.Sprite", "Sheet": "skin", "SpriteName": "frame",
                                      "Pivot": "BottomLeft", "Width": 60, "Height": 40})");
    EXPECT_EQ(BoundsOf(Frame(), testing::Not(kBlack)), (PixelRect{100, 100, 60, 40}));
    // The left edge keeps the red of the border, while 10 units further in the stretched green
    // middle has begun.
    EXPECT_THAT(PixelAt(0, 20), IsColor(kRed));
    EXPECT_THAT(PixelAt(10, 20), IsColor(kGreen));

    auto& flipbook = sprite.GetEntity().Add<Flipbook>();
    flipbook.SetPrefix("walk");
    // Each picture lasts 0.5 s, so 0.6 s lies past the first change and 1.1 s in all past the
    // second. FitContent then swaps the stretched 60 x 40 for the picture's own 8 x 8.
    flipbook.FramesPerSecond = 2;
    RunSeconds(0.6f);
    sprite.FitContent();
    EXPECT_EQ(BoundsOf(Frame(), IsColor(kGreen)), (PixelRect{100, 100, 8, 8}));
    RunSeconds(0.5f);
    EXPECT_EQ(sprite.SpriteName, "walk1");

    Ship("torn.atlas", R"({"texture": "sheet", "sprites": {"far": {"region": [30, 0, 8, 8]}}})");
    EXPECT_THAT(ErrorOf([] { engine::Resources::Instance().Load<Atlas>("torn"); }), testing::HasSubstr("torn.atlas"));
}

TEST_F(WidgetDrawing, CutsAnImageByItsMask) {
    auto& box = AddWith<ImageBox>(R"({"type": "Widgets.ImageBox", "Image": "sheet", "Region": [0.5, 0, 0.25, 1]})");
    engine::Picture mask(32, 8, kBlack);
    // The white half covers rows 4 to 7, which are the upper ones, so the image shows above the
    // centre and is hidden below it.
    mask.Paste(engine::Picture(32, 4, kWhite), {0, 0, 32, 4}, 0, 4);
    box.Mask = MakeRef<engine::Texture>(mask);
    EXPECT_THAT(PixelAt(0, 25), IsColor(kBlue));
    EXPECT_THAT(PixelAt(0, -25), IsColor(kBlack));
    box.OwnMaterial()->SetShaderName("iPhone/VxUI_ImageMaskGray");
    EXPECT_THAT(PixelAt(0, 25), testing::Not(testing::AnyOf(IsColor(kBlue), IsColor(kBlack))));
}

TEST_F(WidgetDrawing, ColoursTextByMarkupAndDrawsPictureGlyphs) {
    Ship("hits.font", R"({"size": 8, "atlas": "skin", "glyphs": {"1": "blue"}})");
    auto& label = AddWith<Label>(R"({"type": "Widgets.Label", "Text": "[FF0000]关[00FF00]羽[-]", "FontSize": 40})");
    // Markup takes no room: two characters of 40 make 80. Centred on x = 100, the first must end
    // by 100 and the second begin there.
    EXPECT_EQ(label.PrintedSize().x, 80) << "two full-width characters";
    const PixelRect red = BoundsOf(Frame(), IsColor(kRed)), green = BoundsOf(Frame(), IsColor(kGreen));
    EXPECT_GT(red.width, 28);
    EXPECT_LE(red.x + red.width, 100);
    EXPECT_GE(green.x, 100);

    label.Effect = TextEffect::FullOutline;
    label.EffectColor = {0, 0, 1};
    EXPECT_LT(BoundsOf(Frame(), IsColor(kBlue)).x, red.x);

    // The outline goes first, since its blue would be counted along with the blue of the picture
    // glyphs.
    label.Effect = TextEffect::None;
    label.Typeface = engine::Resources::Instance().Load<Font>("hits");
    label.Text = "11";
    const PixelRect digits = BoundsOf(Frame(), IsColor(kBlue));
    EXPECT_NEAR(digits.width, 80, 6);
    EXPECT_NEAR(digits.height, 40, 2);
}

TEST_F(WidgetDrawing, WrapsAndScrollsText) {
    auto& list = AddWith<TextList>(R"({"type": "Widgets.TextList", "Display": "", "MaxParagraphs": 3},
        {"type": "Widgets.Label", "FontSize": 20, "Width": 65, "Height": 55, "MultiLine": true})");
    Label& label = *list.Display;
    // At size 20, a width of 65 holds three full-width characters (60) and not a fourth (80). A
    // line broken at a space loses the space, and colour codes count for nothing.
    EXPECT_EQ(label.Wrapped("one [FF0000]two[-]\nsix"), "one\n[FF0000]two[-]\nsix");
    EXPECT_EQ(label.Wrapped("三国演义，好"), "三国演\n义，好");
    EXPECT_EQ(label.FittingEnd("三国演义"), "国演义");

    // Three paragraphs are kept, so "a" is dropped. The rest fills four lines, and a height of 55
    // shows two of them (40, not 60): the last two at first, and the first two once scrolling by
    // 50 has stopped at the top.
    for (const char* paragraph : {"a", "b", "c", "三国演义"}) list.Add(paragraph);
    RunFrames();
    EXPECT_EQ(label.Text, "三国演\n义");
    list.Scroll(50);
    RunFrames();
    EXPECT_EQ(label.Text, "b\nc");
}

TEST_F(WidgetDrawing, KeepsItsDesignHeightAndAnchorsOnAnotherScreen) {
    Add(R"({"components": [{"type": "Widgets.Anchor", "Side": "TopRight", "Offset": [-10, 0]},
                           {"type": "Widgets.ColorBox", "Pivot": "TopRight", "Width": 20, "Height": 20}]})");
    int resizes = 0;
    Root::ScreenResized().Add([&] { ++resizes; });
    // The design height stays 200, so 100 pixels make two units per pixel. The box of 20 becomes
    // 10 pixels and the offset of 10 becomes 5: x = 300 - 5 - 10 = 285, y = 100 - 10 = 90.
    window.Resize(300, 100);
    RunFrames(2);
    EXPECT_EQ(BoundsOf(Frame(), kWhite), (PixelRect{285, 90, 10, 10}));
    EXPECT_EQ(root->Get<Root>()->UnitsPerPixel(), 2);
    // Two frames ran, but the event is raised per change of size and not per frame.
    EXPECT_EQ(resizes, 1);
}

}  // namespace
}  // namespace tarvex::widgets
