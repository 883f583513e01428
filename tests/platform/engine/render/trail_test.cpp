/*
 * Moves an entity and measures the strip that its trail leaves, then waits until it is gone.
 */
#include "platform/engine/render/trail.h"

#include "scene_parts.h"

namespace tarvex::engine {
namespace {

using Trails = DrawingTest;

TEST_F(Trails, MarkTheWayThatWasLatelyComeAndThenVanish) {
    AddPixelCamera();
    Entity& entity = Entity::Create("Blade");
    auto& trail = entity.Add<Trail>();
    trail.Lifetime = 0.5f;
    trail.StartWidth = trail.EndWidth = 10;
    trail.EndColor = trail.StartColor;
    for (const int x : {10, 30, 50, 70, 90}) {
        entity.SetPosition({x, 50, 0});
        loop.Step(0.25f);
    }
    // The point at 50 is now 2 * 0.25 = 0.5 seconds old, just the lifetime, so the strip runs from
    // there to 90.
    const PixelRect shown = test::BoundsOf(Frame(), test::IsColor(test::kWhite));
    EXPECT_EQ(std::tuple(shown.x, shown.y, shown.width, shown.height), std::tuple(50, 45, 40, 10));

    RunSeconds(0.6f);
    EXPECT_EQ(test::BoundsOf(Frame(), test::IsColor(test::kWhite)).width, 0);
}

}  // namespace
}  // namespace tarvex::engine
