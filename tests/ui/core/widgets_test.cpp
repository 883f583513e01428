/*
 * Exercises the simple widgets on a stage: lookup by name, clipping, labels, animated images and
 * gauges. Widgets are configured, painted, and compared with recorded drawing lines or logged
 * callbacks. Most expectations are plain arithmetic on the widget's size, so a changed size or
 * font changes the numbers. Some checks build on the state left by earlier ones in the same test,
 * so their order matters.
 */
#include "camp_project.h"
#include "support/throws.h"
#include "ui/core/components/ui_gauge.h"
#include "ui/core/components/ui_image_box.h"
#include "ui/core/components/ui_label.h"

namespace tarvex::ui {
namespace {

using Widgets = CampProjectTest;
using test::ErrorOf;

constexpr Anchor kCentre = Anchor::ANCHOR_HCENTER | Anchor::ANCHOR_VCENTER;

TEST_F(Widgets, AreFoundByLayoutNameThroughComponentsOnly) {
    const auto root = Add("root", {});
    Add("twin", {}, root);
    const auto later = Add<UILabel>("twin", {}, root);
    const auto deep = Add("deep", {}, later);
    Add("twin", {}, Add("last", {}, root));
    const auto plain = MakeRef<DisplayNode>();
    root->AddChild(plain);
    Add("hidden", {}, plain);

    // Of two siblings with the same name the later one wins, and both come before a namesake
    // deeper down. The search does not enter a plain display node, which is why the last child
    // stays hidden.
    EXPECT_EQ(root->GetUI<UILabel>("twin"), later);
    EXPECT_EQ(root->GetUI("deep"), deep);
    EXPECT_FALSE(root->GetUI("hidden"));
    EXPECT_THROW(root->GetUI<UIGauge>("twin"), InvalidCastException);
}

TEST_F(Widgets, CanvasClipsOnlyItsOwnChildren) {
    const auto canvasNode = Add<UICanvas>("canvas", {10, 20, 0, 0});
    canvasNode->SetScrollRect(MakeRef<Rectangle2D>(1, 1, 30, 40));
    Add("in", {5, 5}, canvasNode)->Layout()->SetStyle(SkinStyle::COLOR);
    Add("out", {5, 5})->Layout()->SetStyle(SkinStyle::COLOR);
    // The scroll rectangle is counted from the canvas, so 10 + 1 and 20 + 1 give the clip's
    // corner. The second line has no clip, so the canvas must have taken it back.
    EXPECT_EQ(Paint(), (Lines{"fillRect 00000000 10,20 5x5 clip=11,21 30x40", "fillRect 00000000 0,0 5x5"}));
}

TEST_F(Widgets, LabelPlacesItsTextAndRendersItOnlyOnChange) {
    const auto label = Add<UILabel>("label", {});
    label->SetText("赵云");
    label->setOffset(2, -3);
    label->SetTextAnchor(kCentre);
    label->setSize(200, 40);
    // Centring gives (200 - 12) / 2 = 94 and (40 - 12) / 2 = 14; the offset of 2 and -3 makes 96
    // and 11.
    EXPECT_EQ(Paint(), Lines{"\"赵云\" FFFFFFFF 96,11 12x12"});

    label->SetText("赵云");
    label->SetTextColor(0xFFFFFFFF);
    Paint();
    // Setting the text and colour that are already there must not cost another rendering.
    EXPECT_EQ(driver.textRenderings, 1);

    EXPECT_THROW(label->SetFontSize(0), Exception);
    label->SetFontSize(20);
    EXPECT_EQ(label->GetContentWidth(), 20);
    label->SetText("");
    EXPECT_EQ(label->GetContentWidth(), 0);
    EXPECT_FALSE(Press(5, 5));
}

TEST_F(Widgets, LabelWithAnImageFontShowsTileZeroForUnknownCharacters) {
    const auto label = Add<UILabel>("label", {100, 30});
    label->SetImageFont(project->GetAtlas("sheet"));
    label->SetTextAnchor(kCentre);
    label->SetText("1?万");
    // The tiles are 12 + 10 + 10 = 32 wide, so the line starts at (100 - 32) / 2 = 34. The
    // tallest, 20 high, sets the common top at (30 - 20) / 2 = 5.
    EXPECT_EQ(Paint(), (Lines{"sheet.png[10,0 12x18] 34,5 12x18", "sheet.png[0,0 10x16] 46,5 10x16",
                              "sheet.png[22,0 10x20] 56,5 10x20"}));
}

TEST_F(Widgets, ImageBoxCountsPassesAndLetsItsCallbackPlayAgain) {
    const auto box = Add<UIImageBox>("box", {});
    box->Layout()->InitFromSprite(SkinStyle::SPRITE, project->GetSpriteMeta("flag"), 0);
    // The callback starts a new animation while the old one is finishing, so that clean-up must
    // not wipe out the new passes or their callback.
    const auto playAgain = [&](const Ref<UIImageBox>& self) { self->PlayAnimate("wave", 2, Note("second")); };
    box->PlayAnimate(0, 2, playAgain, 1, Note("frame 1"));
    Paint(10);
    EXPECT_EQ(TakeLog(), (Lines{"frame 1", "frame 1"}));
    Paint(5);
    EXPECT_EQ(TakeLog(), Lines{"second"});
    EXPECT_EQ(box->Layout()->GetCurrentFrame(), 2);

    box->PlayAnimate(0, -1, Note("endless"));
    Paint(10);
    box->StopAnimate(false);
    // Neither way of stopping may raise the callback, and a count of -1 never reaches an end that
    // would.
    box->StopAnimate(true);
    EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(Widgets, GaugeFillsFromEachSideOrRoundADial) {
    using enum UIGauge::GAUGE_ORIENTATION;
    const auto gauge = Add<UIGauge>("gauge", {200, 20});
    const auto fill = MakeRef<UILayout>();
    fill->InitFromImage(SkinStyle::IMAGE_STYLE_BACK_4, MakeRef<FakeImage>("i", 200, 20), 0);
    gauge->SetPTLayer(fill);
    gauge->SetPercent(0.25f);
    const std::pair<UIGauge::GAUGE_ORIENTATION, std::string> fills[] = {{eLEFT_2_RIGHT, "0,0 50x20"},
                                                                        {eTOP_2_BOTTOM, "0,0 200x5"},
                                                                        {eBOTTOM_2_TOP, "0,15 200x5"},
                                                                        {eRIGHT_2_LEFT, "150,0 50x20"}};
    for (const auto& [orientation, area] : fills) {
        gauge->SetOrientation(orientation);
        // The image is as large as the gauge, so one area serves as source and target: the fill is
        // cut from the image and not squeezed. From the right, for example, 200 - 50 = 150.
        EXPECT_EQ(Paint(), Lines{"i[" + area + "] " + area});
    }

    EXPECT_EQ(ErrorOf([&] { gauge->SetPercent(1.0001f); }), "percent value out of range :[0,1] value  = 1.0001");
    EXPECT_EQ(ErrorOf([&] { gauge->SetText("x"); }), "Plz InitTextField befor you use it");
    gauge->InitTextField("25", 10, FontStyle::STYLE_PLAIN);
    gauge->SetTextAnchor(kCentre);
    gauge->SetGaugeType(UIGauge::GAUGE_TYPE::eCircle);
    // A quarter of the dial is 90 degrees. The rejected percentage above has therefore left 0.25
    // in place.
    EXPECT_EQ(Paint(), (Lines{"i(0 to -90) 0,0 200x20", "\"25\" FFFFFFFF 95,5 10x10"}));
}

}  // namespace
}  // namespace tarvex::ui
