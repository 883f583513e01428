/*
 * Asks for shapes in the world and checks where the next frame shows red, first from C++ and at
 * the end from Lua. The fixture hangs the camera straight above the ground, so world x and z can
 * be read as pixels. Each Drawn() renders a frame, so a request has to come before the call that
 * is to see it.
 */
#include "game/devtools/battle/gl_gizmos.h"

#include "platform/engine/register.h"
#include "platform/lua/lua_state.h"
#include "support/drawing/drawing_fixture.h"

namespace tarvex::game {
namespace {

using engine::Color;
using engine::Entity;
using engine::PixelRect;
using engine::Vec3;
using test::kBlack, test::kRed;

/// Seen from above: the point (x, any, z) is the pixel (x, z).
class Shapes : public test::DrawingTest {
protected:
    Shapes() {
        Entity& eye = camera.GetEntity();
        eye.SetTag(std::string(engine::Camera::kMainTag));
        eye.SetPosition({50, 100, 50});
        eye.SetAngles({90, 0, 0});
        place.SetPosition({50, 0, 50});
    }

    /// Where the next frame shows red.
    PixelRect Drawn() { return test::BoundsOf(Frame(), test::IsColor(kRed, 100)); }

    static constexpr Color kInRed{1, 0, 0};
    engine::Camera& camera = AddPixelCamera();
    Entity& place = Entity::Create("place");
};

// Each number may be off by one pixel, since an edge can be rounded either way.
MATCHER_P4(Covers, x, y, width, height, "") {
    const auto isNear = [](int a, int b) { return std::abs(a - b) <= 1; };
    *result_listener << testing::PrintToString(std::array{arg.x, arg.y, arg.width, arg.height});
    return isNear(arg.x, x) && isNear(arg.y, y) && isNear(arg.width, width) && isNear(arg.height, height);
}

TEST_F(Shapes, AreDrawnOnceWhereTheyAreAskedFor) {
    GLGizmos::DrawLine({10, 0, 20}, {30, 5, 20}, kInRed);
    EXPECT_THAT(Drawn(), Covers(10, 20, 20, 1));
    // A further frame without a new request shows no red: a shape lasts for one frame.
    EXPECT_THAT(Drawn(), Covers(0, 0, 0, 0));

    GLGizmos::DrawSphere({50, 0, 50}, 20, kInRed);
    EXPECT_THAT(Drawn(), Covers(30, 30, 40, 40));
    GLGizmos::DrawCube(&place, {20, 40, 10}, kInRed);
    EXPECT_THAT(Drawn(), Covers(40, 30, 20, 40));

    // At 0 degrees a sliver 4 pixels wide remains, 180 takes half of the circle's box, and 1e30
    // must end with the same box as 360.
    const struct {
        float degrees;
        PixelRect area;
    } arcs[] = {{0, {46, 50, 4, 20}}, {180, {30, 50, 40, 20}}, {360, {30, 30, 40, 40}}, {1e30f, {30, 30, 40, 40}}};
    for (const auto& [degrees, area] : arcs) {
        SCOPED_TRACE(degrees);
        GLGizmos::DrawArc(&place, 20, degrees, kInRed);
        EXPECT_THAT(Drawn(), Covers(area.x, area.y, area.width, area.height));
    }

    GLGizmos::DrawArc(&place, 20, 90, kInRed);
    GLGizmos::DrawCube(&place, Vec3(20), kInRed);
    // The place goes after the requests but before their frame, so neither shape may show.
    place.Destroy();
    EXPECT_THAT(Drawn(), Covers(0, 0, 0, 0));
}

TEST_F(Shapes, DoNotWaitForACameraThatIsOff) {
    GLGizmos::DrawLine({10, 0, 20}, {30, 0, 20}, kInRed);
    // The line is still waiting here. Neither it nor the spheres asked for below may turn up once
    // the camera is on again.
    camera.SetEnabled(false);
    for (int i = 0; i < 3; ++i) {
        GLGizmos::DrawSphere({50, 0, 50}, 20, kInRed);
        RunFrames();
    }
    RunFrames();
    camera.SetEnabled(true);
    EXPECT_THAT(Drawn(), Covers(0, 0, 0, 0));

    camera.GetEntity().Destroy();
    RunFrames();
    GLGizmos::DrawSphere({50, 0, 50}, 20, kInRed);
    EXPECT_EQ(GLGizmos::GetInstance(), nullptr);
}

TEST_F(Shapes, CanBeAskedForByScripts) {
    engine::RegisterEngine();
    GLGizmos::Describe();
    lua::LuaState lua;
    lua.BindClasses();
    lua.Set("place", &place);
    lua.DoString(R"(local red, Vec3 = Engine.Color(1, 0, 0, 1), Engine.Vec3
        GLGizmos.DrawDirectLine(Vec3(10, 0, 50), Vec3(90, 0, 50), red, red)
        GLGizmos.DrawDirectLine(Vec3(10, 0, 50), Vec3(10, 0, 50), red, red)
        GLGizmos.DrawArc(place, 20, 180, red)
        GLGizmos.DrawArc(nil, 20, 180, red))");
    // The line gives the width, from 10 to 90, and the half circle the height, from 50 to 70.
    EXPECT_THAT(Drawn(), Covers(10, 50, 80, 20));
}

}  // namespace
}  // namespace tarvex::game
