// One scene that uses the whole platform layer: a mesh, a skeleton and particles through a perspective camera, at 40
// pixels to a unit, and widgets through a second one.

#include "platform/engine/assets/resources.h"
#include "platform/engine/input/collider.h"
#include "platform/engine/input/input.h"
#include "platform/skeleton/skeleton.h"
#include "platform/widgets/buttons.h"
#include "platform/widgets/register.h"
#include "support/drawing/drawing_fixture.h"
#include "support/drawing/virtual_desktop.h"

namespace tarvex::engine {
namespace {

using namespace test;

// Colours are 0xRRGGBBAA, so shifting one right by 24 bits leaves its red part.
constexpr uint32_t kSky = 0x203050FF, kCrateTop = 0xF0C850FF, kCrateBottom = 0xA06428FF;
constexpr uint32_t kButtonFace = 0x0080FFFF, kYellow = 0xFFFF00FF;

// The component types are registered before the scene that uses them is loaded. The handler keeps
// a reference to clicks, which therefore has to live as long as the button can be clicked.
void OpenShowcase(Engine& loop, int& clicks) {
    skeleton::RegisterSkeletonTypes();
    widgets::RegisterWidgetTypes();
    Resources::Instance().SetFolder(SHOWCASE);
    loop.GetScene().Load("showcase");
    loop.Step();
    Require(Entity::Find("March")).Get<widgets::Button>()->Clicked.Add([&clicks] { ++clicks; });
}

// Cuts out an area so that the same colour elsewhere cannot widen the bounds found in it.
// Positions in the result count from the corner of the area, which is why the callers use the
// width alone.
Picture Part(const Picture& picture, const PixelRect& area) {
    Picture part(area.width, area.height);
    part.Paste(picture, area, 0, 0);
    return part;
}

class Showcase : public DrawingTest {
protected:
    Showcase() : DrawingTest(400, 200) { OpenShowcase(loop, clicks); }

    int clicks = 0;
};

TEST_F(Showcase, DrawsEverythingThroughTwoCamerasAndAnswersRaysAndTaps) {
    // The first frame shows the flag up; a second later the animation has taken its centre from
    // about (230, 176) to (180, 124).
    const PixelRect raisedFlag = BoundsOf(Frame(), IsColor(kRed));
    EXPECT_NEAR(raisedFlag.x + raisedFlag.width / 2, 230, 3);
    EXPECT_NEAR(raisedFlag.y + raisedFlag.height / 2, 176, 2);

    RunSeconds(1);
    const Picture screen = Frame();
    const PixelRect loweredFlag = BoundsOf(screen, IsColor(kRed));
    EXPECT_NEAR(loweredFlag.x + loweredFlag.width / 2, 180, 2) << "to the left, since the bearer is mirrored";
    EXPECT_NEAR(loweredFlag.y + loweredFlag.height / 2, 124, 2);

    EXPECT_THAT(screen.At(5, 5), IsColor(kSky));
    EXPECT_THAT(screen.At(60, 165), IsColor(kCrateTop));
    EXPECT_THAT(screen.At(60, 130), IsColor(kCrateBottom));
    // The sky has a red part of 0x20, so more than 0xC0 here must come from the particles.
    EXPECT_GT(screen.At(320, 110) >> 24, 0xC0u) << "the glow of the fountain";

    EXPECT_THAT(screen.At(306, 35), IsColor(kButtonFace));
    EXPECT_NEAR(BoundsOf(Part(screen, {95, 15, 95, 40}), IsColor(kWhite, 40)).width, 72, 6) << "the Latin name";
    EXPECT_NEAR(BoundsOf(Part(screen, {185, 15, 110, 40}), IsColor(kYellow, 20)).width, 86, 4) << "the Chinese name";

    // The pixel lies between the two crate samples above, at heights 130 and 165, so the ray has
    // to meet the crate.
    const std::optional<RayHit> hit = Raycast(Camera::Main()->RayThrough({60, 140}));
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->entity->Name(), "Crate");

    // The first tap falls on the Chinese name and the second on the button, so one click is
    // expected from the two.
    Input::PostTap({250, 35});
    Input::PostTap({340, 35});
    RunFrames(4);
    EXPECT_EQ(clicks, 1);
}

class ShowcaseWindow : public DesktopTest {
protected:
    ShowcaseWindow() : DesktopTest(1000, 400) { OpenShowcase(loop, clicks); }

    // Polls the desktop, because a window shows a resize or a new frame some time after it was
    // asked for.
    bool Shows(int x, int y, uint32_t color) {
        return Eventually([&] { return IsColor(color).Matches(desktop.PixelAt(x, y)); });
    }

    int clicks = 0;
};

TEST_F(ShowcaseWindow, FollowsAResizeAndTakesARealClick) {
    ResizeWindow(400, 200);
    // Desktop rows count from the bottom here: the window fills the upper 200 of 400 rows, so its
    // row 35 is row 235.
    EXPECT_TRUE(Shows(306, 200 + 35, kButtonFace));

    // Twice as high and more than twice as wide: the scene stays centred, and the bar stays in its corner.
    ResizeWindow(1000, 400);
    // At twice the scale the bar keeps its distance from the right edge: 306 was 94 from it, and
    // 1000 - 2 * 94 is 812. The crate keeps its distance from the middle: 500 + 2 * (60 - 200) is
    // 220.
    EXPECT_TRUE(Shows(812, 70, kButtonFace));
    EXPECT_TRUE(Shows(220, 330, kCrateTop));
    EXPECT_TRUE(Shows(460, 248, kRed));

    // The mouse counts rows from the top, so 330 is row 70 from the bottom, twice the 35 of the
    // tap in the smaller window.
    desktop.Do("mousemove 880 330 click 1");
    EXPECT_TRUE(Eventually([&] { return clicks == 1; }));
}

}  // namespace
}  // namespace tarvex::engine
