/*
 * Lets tests draw into an offscreen window and judge the result by its pixels. A test runs a
 * frame, captures the screen, and checks single colours or the bounds of all pixels that a colour
 * matcher accepts.
 */
#include "support/drawing/drawing_fixture.h"

#include <cstdlib>

#include <fmt/format.h>

#include "platform/engine/scene/entity.h"

namespace tarvex::test {
namespace {

constexpr float kCameraDistance = 500;

MATCHER_P2(IsNearColor, expected, tolerance, fmt::format("is {:08X} within {}", expected, tolerance)) {
    if (result_listener->IsInterested()) *result_listener << fmt::format("which is {:08X}", arg);
    // Channels are compared one by one, as signed numbers so that a difference can go either way.
    // Within 2, FD0200FF passes for FF0000FF, but FC0000FF does not.
    for (int shift = 0; shift < 32; shift += 8)
        if (std::abs(int(arg >> shift & 0xFF) - int(expected >> shift & 0xFF)) > tolerance) return false;
    return true;
}

}  // namespace

testing::Matcher<uint32_t> IsColor(uint32_t expected, int tolerance) {
    return IsNearColor(expected, tolerance);
}

engine::PixelRect BoundsOf(const engine::Picture& picture, const testing::Matcher<uint32_t>& color) {
    // Inverted limits, so that the first match sets both corners; a `high` still at -1 means that
    // nothing matched.
    glm::ivec2 low(INT_MAX), high(-1);
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            if (!color.Matches(picture.At(x, y))) continue;
            low = glm::min(low, {x, y});
            high = glm::max(high, {x, y});
        }
    }
    if (high.x < 0) return {};
    // Both corners are inside, hence the 1: a single match at (3, 4) gives a size of 1 by 1.
    return {low.x, low.y, high.x - low.x + 1, high.y - low.y + 1};
}

void SaveScreenIfAsked() {
    if (const char* folder = std::getenv("TARVEX_PICTURES")) {
        // Names of parameterized tests contain slashes, which would otherwise be taken for folders
        // in the path.
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        engine::Screen::SavePng(fmt::format("{}/{}.{}.png", folder, ReplaceAll(test.test_suite_name(), "/", "."),
                                            ReplaceAll(test.name(), "/", ".")));
    }
}

DrawingTest::DrawingTest(int width, int height) : window(loop, {.width = width, .height = height, .offscreen = true}) {}

void DrawingTest::TearDown() {
    SaveScreenIfAsked();
    EngineTest::TearDown();
}

engine::Picture DrawingTest::Frame() {
    RunFrames();
    return engine::Screen::Capture();
}

engine::Camera& DrawingTest::AddPixelCamera() {
    engine::Entity& entity = engine::Entity::Create("Camera");
    entity.SetPosition({engine::Screen::Size() / 2.0f, -kCameraDistance});
    auto& camera = entity.Add<engine::Camera>();
    camera.Orthographic = true;
    // Half the visible height: on a screen 100 high, the camera at y = 50 sees from 0 to 100.
    camera.OrthographicSize = engine::Screen::Size().y / 2;
    return camera;
}

}  // namespace tarvex::test
