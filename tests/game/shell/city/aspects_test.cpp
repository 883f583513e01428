// The road into the city on screens of other shapes than the design's 16:9.
#include "game/toolkit/scene/movie_texture_ctrl.h"
#include "game/toolkit/scene/views_3d.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/render/camera.h"
#include "platform/widgets/layout.h"
#include "support/client/client_test.h"

namespace tarvex::test {
namespace {

// One screen shape with the scale and field of view that are expected on it. Only the width and
// height go into the client's settings.
struct Shape {
    const char* name;
    int width, height;
    /// Pixels to a design unit.
    float scale;
    float fieldOfView;
};

// GoogleTest finds this by the type of its argument, and PrintToStringParamName turns the output
// into the test's name. Names must therefore differ and hold only letters, digits and underscores.
void PrintTo(const Shape& shape, std::ostream* out) {
    *out << shape.name;
}

class Aspects : public ClientTest, public testing::WithParamInterface<Shape> {
protected:
    Aspects() : ClientTest(/*newRole=*/true) {}

    void Look(const std::string& screen) {
        Settle();
        Shot(fmt::format("{}-{}", GetParam().name, screen));
    }

    /// How high one unit of a hero's model shows on his card.
    static float PixelsOfAHero() {
        const auto hero = MakeRef<ui::UEHero3D>();
        const engine::Camera& view = Require(hero->camera.Get());
        const engine::Vec3 feet = view.GetEntity().Position();
        // Two points one unit apart are projected, and their distance on the screen is the height.
        // It must be measured before Dispose(), since the camera belongs to the hero.
        const float height = glm::distance(view.WorldToScreen(feet), view.WorldToScreen(feet + engine::kUp));
        hero->Dispose();
        return height;
    }
};

TEST_P(Aspects, TheHudKeepsToTheCornersAndEverythingCanBeTouched) {
    const Shape& shape = GetParam();
    Start(fmt::format(R"("OpenCustomSplash": 0, "ScreenWidth": {}, "ScreenHeight": {},)", shape.width, shape.height));
    ReachLogin();
    Look("login");
    Tap("btn_agree");
    Tap("btn_jinru");
    WaitForScreen("StateMainMenu");
    Look("naming");
    Tap("btn_queding");
    WaitFor("the name", [&] { return TextOf("lbl_name") == "Xuande"; });
    RunFrames(20);  // The activities slide in, and the city glides to the tavern.
    Look("city");
    EXPECT_EQ(engine::Camera::Main()->FieldOfView, shape.fieldOfView);
    // At a scale of 0.75 a unit has to show about 125.25 pixels high, give or take one.
    EXPECT_NEAR(PixelsOfAHero(), 167 * shape.scale, 1) << "A hero fits his card";

    // A corner is a fraction of the screen, counted from the bottom left, and fromCorner is an
    // offset from it in design units.
    const struct {
        const char* name;
        engine::Vec2 corner, fromCorner;
    } anchors[] = {{"btn_touxiang", {0, 1}, {60, -58}},
                   {"cav_yuanbao", {1, 1}, {-112, -32}},
                   {"btn_suo_new", {1, 1}, {-88, -90}},
                   {"ui_main_caidan", {1, 0}, {-310, 52}}};
    for (const auto& [name, corner, fromCorner] : anchors) {
        // For btn_touxiang on 960 by 720 the corner is (0, 720) and the scaled offset (45, -43.5),
        // so it is expected at (45, 676.5).
        const engine::Vec2 expected = corner * engine::Vec2(shape.width, shape.height) + fromCorner * shape.scale;
        EXPECT_LT(glm::distance(PixelOf(*Find(name)), expected), 1) << name;
    }

    TapAt(PixelOfBuilding("jiuguan"));
    WaitForScreen("StateTavern");
    Look("tavern");
    Tap("btn_guanbi");
    WaitForScreen("StateMainMenu");

    // Units per pixel are the inverse of pixels per unit, so the product has to be 1.
    EXPECT_FLOAT_EQ(ui::WidgetLayer::UIRoot()->UnitsPerPixel() * shape.scale, 1) << "A battle's controls have its size";
    TapAt(PixelOfBuilding("shikongzhanyi"));
    Tap("btn_go3");
    Look("movie");
    const engine::PixelRect movie = ui::MovieTextureCtrl::Get()->PixelViewport();
    const engine::Vec2 middle(movie.x + movie.width / 2, movie.y + movie.height / 2);
    EXPECT_LT(glm::distance(middle, PixelOf(*Find("cav_screen"))), 2);
}

// One shape is narrower than 16:9 and the other wider, but both have the scale 0.75. Differences
// between them thus come from the shape alone.
INSTANTIATE_TEST_SUITE_P(, Aspects,
                         testing::Values(Shape{"4x3", 960, 720, 0.75f, 30}, Shape{"21x9", 1260, 540, 0.75f, 25}),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace tarvex::test
