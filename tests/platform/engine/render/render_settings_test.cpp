/*
 * Draws quads under fog or a light map, and compares single pixels with colours worked out by
 * hand. The fixture's light is white from sky and ground and black from the sun, so the way a
 * surface faces does not matter.
 */
#include "platform/engine/render/render_settings.h"

#include "platform/engine/render/light.h"
#include "platform/engine/render/light_mapped.h"
#include "platform/engine/render/mesh.h"
#include "scene_parts.h"

namespace tarvex::engine {
namespace {

/// Lit surfaces show just their own colour, until fog or a light map changes it.
class EvenLight : public DrawingTest {
protected:
    EvenLight() : camera(AddPixelCamera()) {
        auto& light = Entity::Create("Sun").Add<Light>();
        light.Sun = {0, 0, 0};
        light.Sky = light.Ground = {1, 1, 1};
    }

    Camera& camera;
    RenderSettings& settings = RenderSettings::Instance();
};

TEST_F(EvenLight, FogVeilsLitSurfacesByTheirDistance) {
    const Vec3 fiftyAhead = camera.GetEntity().Position() + Vec3(0, 0, 50);
    AddQuad(fiftyAhead, 10, {1, 0, 0}, shaders::kLit);
    AddQuad(fiftyAhead + Vec3(20, 0, 0), 10, {1, 0, 0}, shaders::kUnlit);

    const Color blue{0, 0, 1};
    // Linear fog from 25 to 125 leaves (125 - 50) / (125 - 25) = 0.75 of the red at distance 50. A
    // start of 60 is still out of reach, and 40 to 40 is wholly passed.
    const std::pair<Fog, uint32_t> cases[] = {
        {{true, blue, FogMode::Linear, 0, 25, 125}, 0xBF0040FF},  // 0.75 is left
        {{true, blue, FogMode::Linear, 0, 60, 125}, kRed},
        {{true, blue, FogMode::Linear, 0, 40, 40}, kBlue},
        {{true, blue, FogMode::Exponential, 0.01f}, 0x9B0064FF},         // e^-0.5 = 0.607
        {{true, blue, FogMode::ExponentialSquared, 0.01f}, 0xC70038FF},  // e^-0.25 = 0.779
        {{false, blue, FogMode::Exponential, 1}, kRed},
    };
    for (const auto& [fog, expected] : cases) {
        settings.fog = fog;
        const Picture screen = Frame();
        EXPECT_THAT(screen.At(50, 50), IsColor(expected));
        EXPECT_EQ(screen.At(70, 50), kRed);
    }
}

TEST_F(EvenLight, ALightMapScalesTheLightByTheSecondCoordinates) {
    MeshRenderer& quad = AddQuad({50, 50, 0}, 40, {0.25f, 0.25f, 0.25f}, shaders::kLit);
    auto& baked = quad.GetEntity().Add<LightMapped>();
    baked.Index = 1;
    const auto topLeft = [&] { return Frame().At(40, 60); };
    EXPECT_THAT(topLeft(), IsColor(0x404040FF)) << "the scene has no such map";

    // The point (40, 60) has u 0.25 and v 0.75, the red texel. 0.25 * 2 * 255 gives 0x80, so a
    // map's light counts double.
    settings.lightMaps = {{}, {FourColors()}};
    EXPECT_THAT(topLeft(), IsColor(0x800000FF)) << "without coordinates of its own";

    Geometry mirrored = quad.GetMesh()->Shape();
    for (const Vertex& vertex : mirrored.vertices) mirrored.lightMapUvs.push_back({1 - vertex.uv.x, vertex.uv.y});
    quad.SetMesh(MakeRef<Mesh>(mirrored));
    EXPECT_THAT(topLeft(), IsColor(0x008000FF));

    // Halving 0.75, 0.75 gives 0.375, 0.375, which is the blue texel at the bottom left.
    baked.Tiling = {0.5f, 0.5f, 0, 0};
    EXPECT_THAT(topLeft(), IsColor(0x000080FF));
}

}  // namespace
}  // namespace tarvex::engine
