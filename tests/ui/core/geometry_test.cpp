/*
 * Checks rectangle, point and colour arithmetic with small fixed numbers, then the placing of
 * images and text by their anchors. The geometry and colour cases need no fixture. The drawing
 * cases use the driver and graphics of UITest and compare the recorded draw calls as text.
 */
#include <numbers>

#include "support/ui/ui_test.h"
#include "ui/core/geometry/math_vector.h"

namespace tarvex::ui {
namespace {

TEST(Rectangle2D, HoldsItsLeftAndTopEdgesOnly) {
    const Rectangle2D box(10, 10);
    EXPECT_TRUE(box.contains(0, 0));
    EXPECT_FALSE(box.contains(10, 5));
    EXPECT_FALSE(box.contains(5, -0.1f));
    // Unlike contains, this static check counts the far corner 10,10 as inside.
    EXPECT_TRUE(Rectangle2D::IncludeRectPointWH(0, 0, 10, 10, 10, 10));
    // With a width of -3, a point far to the right still counts as inside; only y 6 is held
    // against 5 to 7.
    EXPECT_TRUE(Rectangle2D(5, 5, -3, 2).contains(100, 6));

    EXPECT_TRUE(box.contains(box));
    EXPECT_FALSE(box.contains({5, 5, 6, 1}));
    EXPECT_FALSE(box.contains({5, 5, 0, 5}));

    EXPECT_TRUE(box.floatersects({9, 9, 10, 10}));
    EXPECT_FALSE(box.floatersects({10, 0, 10, 10}));
    EXPECT_TRUE(Rectangle2D::IntersectRectWH(0, 0, 10, 10, 10, 0, 10, 10));
}

TEST(Rectangle2D, CombinesWithoutClamping) {
    // The width is min(10, 30) - max(0, 20) = -10, so a negative size shows that the two do not
    // meet.
    EXPECT_EQ(Rectangle2D(10, 10).floatersection({20, 0, 10, 10}), Rectangle2D(20, 0, -10, 10));
    EXPECT_EQ(Rectangle2D(10, 10).createUnion({50, 50, 0, 0}), Rectangle2D(50, 50));
    EXPECT_EQ(Rectangle2D(1.5f, 2, 3, 4).ToString(), "Rectangle[x=1.5,y=2,width=3,height=4]");
}

TEST(MathVector, StepsTowardsATargetAndSnapsOntoIt) {
    Point2D v;
    EXPECT_FALSE(MathVector::moveTo(v, 30, 40, 5));
    EXPECT_NEAR(Point2D::Distance(v, {3, 4}), 0, 1e-5);
    // The gaps left are 27 and 36, both under the step of 37, so the point lands on the target
    // although the straight way is 45.
    EXPECT_TRUE(MathVector::moveTo(v, 30, 40, 37));
    EXPECT_FALSE(MathVector::moveToX(v, 0, 10));
    EXPECT_EQ(v, Point2D(20, 40));

    MathVector::rotate(v, {10, 40}, std::numbers::pi_v<float> / 2);
    EXPECT_NEAR(Point2D::Distance(v, {10, 50}), 0, 1e-5);
}

TEST(Color, PacksRedIntoTheTopByte) {
    EXPECT_EQ(Color::toRGBA(0x80FF0000u), 0xFF000080u);
    // 0.5 * 255 = 127.5 is cut to 7F, not rounded up.
    EXPECT_EQ(Color::toRGBA(1.0f, 0.5f, 0.0f, 1.0f), 0xFF7F00FFu);
    EXPECT_EQ(Color::toRGBA(0x123456u, 0x1FF), 0x123456FFu);
    EXPECT_EQ(Color::toARGB(1, 2, 3, 4), 0x04010203u);
    EXPECT_THAT(Color::fromARGB(0x04010203), testing::ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(Color::fromRGBA(Color::COLOR_BLACK), testing::ElementsAre(95, 58, 49, 255)) << "outlines are brown";
}

using Drawing = UITest;

TEST_F(Drawing, PlacesImagesAndTextByTheirAnchors) {
    using enum Anchor;
    const auto image = MakeRef<FakeImage>("a", 20, 10);
    // HCENTER wins over RIGHT: x is 100 - 20 / 2 = 90, where RIGHT would give 80.
    graphics.drawImage(image, 100, 100, ANCHOR_HCENTER | ANCHOR_RIGHT | ANCHOR_BOTTOM);
    const auto text = driver.createTextLayer("abcd", 10, FontStyle::STYLE_PLAIN);
    graphics.drawTextLayer(*text, 100, 100, ANCHOR_RIGHT | ANCHOR_VCENTER);
    graphics.drawTextLayer(*text, 5, 5, 100, 50, ImageAnchor::C_B);
    EXPECT_EQ(graphics.Take(),
              (Lines{"a[0,0 20x10] 90,90 20x10", "\"abcd\" FFFFFFFF 80,95 20x10", "\"abcd\" FFFFFFFF 45,45 20x10"}));
}

TEST_F(Drawing, CountsAnImageUntilItIsDisposedOrDestroyed) {
    const int before = Image::GetImageReference();
    auto first = driver.createRGBImage(1, 1);
    auto second = driver.createRGBImage(1, 1);
    first->Dispose();
    // Neither a second Dispose nor the later destruction may lower the count again.
    first->Dispose();
    EXPECT_EQ(Image::GetImageReference(), before + 1);
    first = second = {};
    EXPECT_EQ(Image::GetImageReference(), before);
}

}  // namespace
}  // namespace tarvex::ui
