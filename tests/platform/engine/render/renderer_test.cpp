/*
 * Puts quads, solids and sprites before a camera that shows one unit as one pixel, and checks
 * pixels of whole frames, with y counted from the bottom. Tests change a renderer, its entity or
 * its material between calls of Frame, so a later frame must follow the change. Some also look at
 * the GPU counters or the log for what a picture cannot show.
 */
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/light.h"
#include "platform/engine/render/mesh.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/render/sprite_renderer.h"
#include "scene_parts.h"

namespace tarvex::engine {
namespace {

class Renderers : public DrawingTest {
protected:
    Renderers() { AddPixelCamera(); }
};

TEST_F(Renderers, ShowATextureUprightAndMirrorItWithTheirEntity) {
    MeshRenderer& quad = AddQuad({50, 50, 0}, 40, {});
    quad.SharedMaterial()->SetMainTexture(FourColors());
    EXPECT_EQ(BoundsOf(Frame(), kRed), (PixelRect{30, 50, 20, 20}));

    quad.GetEntity().SetLocalScale({-40, 40, 40});
    EXPECT_EQ(BoundsOf(Frame(), kRed), (PixelRect{50, 50, 20, 20}));

    // Half a turn shows the back of the mirrored quad. Turned and mirrored, it has red on the left
    // again, once a shader draws backs too.
    quad.GetEntity().SetAngles({0, 180, 0});
    EXPECT_EQ(BoundsOf(Frame(), kRed), PixelRect{}) << "a solid surface has no back";
    quad.SharedMaterial()->SetShaderName("iPhone/SimpleTransparent");
    EXPECT_EQ(BoundsOf(Frame(), kRed), (PixelRect{30, 50, 20, 20}));
}

TEST_F(Renderers, BlendFromFarToNearUnlessTheSortingOrderSaysOtherwise) {
    AddQuad({50, 50, 1}, 40, {1, 0, 0, 0.5f}, shaders::kBlended);
    MeshRenderer& far = AddQuad({50, 50, 2}, 40, {0, 1, 0, 0.5f}, shaders::kBlended);
    AddQuad({50, 50, 3}, 40, {0, 0, 1});
    AddQuad({35, 35, 0}, 4, {});
    // Blue under half green is (0, 0.5, 0.5), and half red over that is (0.5, 0.25, 0.25).
    EXPECT_THAT(Frame().At(50, 50), IsColor(0x804040FF));

    // A higher order is drawn later, so green now goes over red although it lies farther away.
    far.SortingOrder = 1;
    const Picture screen = Frame();
    EXPECT_THAT(screen.At(50, 50), IsColor(0x408040FF));
    EXPECT_EQ(screen.At(35, 35), kWhite) << "a solid thing in front hides them all";
}

TEST_F(Renderers, KeepTheirOwnMaterialsToThemselvesAlsoWhenCloned) {
    MeshRenderer& first = AddQuad({20, 50, 0}, 10, {1, 0, 0});
    // Each clone is made before the next change of colour and must keep the colour of its moment:
    // red here, then green from the first quad's own material.
    first.GetEntity().Clone().SetPosition({50, 50, 0});
    first.OwnMaterial()->SetMainColor({0, 1, 0});
    first.GetEntity().Clone().SetPosition({80, 50, 0});
    first.OwnMaterial()->SetMainColor({0, 0, 1});

    const Picture screen = Frame();
    EXPECT_EQ(screen.At(20, 50), kBlue);
    EXPECT_EQ(screen.At(50, 50), kRed);
    EXPECT_EQ(screen.At(80, 50), kGreen);
}

TEST_F(Renderers, LightEachShapeFromOutside) {
    Entity& sun = Entity::Create("Sun");
    auto& light = sun.Add<Light>();
    light.Sun = {1, 0, 0};
    light.Sky = light.Ground = {0, 0, 0.5f};
    // The centre of pixel 50 is at 50.5, so the sample hits the middle of the shape. The negative
    // scale mirrors it, and its normals must still point outwards.
    MeshRenderer& solid = AddQuad({50.5f, 50.5f, 0}, 60, {}, shaders::kLit);
    solid.GetEntity().SetLocalScale({-60, 60, 60});

    const std::pair<Primitive, uint32_t> cases[] = {{Primitive::Quad, 0xFF0080FF},
                                                    {Primitive::Cube, 0xFF0080FF},
                                                    {Primitive::Sphere, 0xFF0080FF},
                                                    {Primitive::Cylinder, 0xFF0080FF},
                                                    {Primitive::Cone, 0xE40080FF}};  // cos(atan(1/2)) = 0.894
    for (const auto& [shape, expected] : cases) {
        solid.SetShape(shape);
        EXPECT_THAT(Frame().At(50, 50), IsColor(expected)) << static_cast<int>(shape);
    }
    solid.SetShape(Primitive::Cube);
    // The sun now meets the cube's face at 60 degrees, and cos 60 = 0.5 gives red 0x80.
    sun.SetAngles({0, 60, 0});
    EXPECT_THAT(Frame().At(50, 50), IsColor(0x800080FF));
}

TEST_F(Renderers, SendAMeshOnceAndSkipItOutOfSight) {
    MeshRenderer& quad = AddQuad({50, 50, 0}, 500, {});
    AddQuad({200, 50, 0}, 10, {});
    quad.SharedMaterial()->SetMainTexture(FourColors());
    GpuCounters& counters = Gpu::Current().Counters();
    for (int i = 0; i < 3; ++i) Frame();
    // One draw for each of three frames: the quad at x = 200 is outside the picture and costs
    // none.
    EXPECT_EQ(counters.drawCalls, 3);
    EXPECT_EQ(counters.meshUploads, 1);
    EXPECT_EQ(counters.textureUploads, 1);

    Geometry tiny = quad.GetMesh()->Shape();
    for (Vertex& vertex : tiny.vertices) vertex.position /= 50;
    quad.GetMesh()->SetGeometry(tiny);
    EXPECT_EQ(BoundsOf(Frame(), kRed), (PixelRect{45, 50, 5, 5}));
    // The quad's vertices are numbered 0 to 3, so 4 points past the end.
    tiny.indices.back() = 4;
    EXPECT_THROW(quad.GetMesh()->SetGeometry(tiny), OutOfRangeException);
}

TEST_F(Renderers, PlaceASpriteByItsRegionAndPivot) {
    Entity& entity = Entity::Create("Sprite");
    entity.SetPosition({10, 20, 0});
    auto& sprite = entity.Add<SpriteRenderer>();
    sprite.Image = FourColors();
    // The region is the right half, green above white. At 0.1 pixels per unit its 1 x 2 pixels
    // cover 10 x 20 units, and the pivot in the middle of the left edge makes y run from 10 to 30.
    sprite.Region = {0.5f, 0, 0.5f, 1};
    sprite.Pivot = {0, 0.5f};
    sprite.PixelsPerUnit = 0.1f;
    sprite.Tint = {0, 1, 1};

    const Picture screen = Frame();
    EXPECT_EQ(BoundsOf(screen, kGreen), (PixelRect{10, 20, 10, 10}));
    EXPECT_EQ(BoundsOf(screen, 0x00FFFFFF), (PixelRect{10, 10, 10, 10}));
}

TEST_F(Renderers, ShadeAsEachBuiltinShaderPromises) {
    auto& light = Entity::Create("Sun").Add<Light>();
    light.Sun = {1, 1, 1};
    light.Sky = light.Ground = {0, 0, 0};
    AddQuad({50, 50, 1}, 100, {0, 0, 1});
    Material& material = *AddQuad({50, 50, 0}, 100, {}).SharedMaterial();
    material.SetMainTexture(MakeRef<Texture>(Picture(1, 1, 0xFF000066)));
    material.SetTexture("_MaskTex", MakeRef<Texture>(Picture(1, 1, 0x333333FF)));
    material.SetTexture("layer0", MakeRef<Texture>(Picture(1, 1, kGreen)));

    // The texture's alpha 0x66 is 0.4, so Blended gives red 0.4 * 255 = 0x66 and blue 0.6 * 255 =
    // 0x99. The masked shaders blend with the mask's 0.2 instead, and the grey ones turn red into
    // 0.299 of full light.
    const std::pair<const char*, uint32_t> cases[] = {
        {"Unlit", kRed},
        {"Cutout", kBlue},
        {"Blended", 0x660099FF},
        {"Additive", 0x6600FFFF},
        {"Terrain", kGreen},
        {"iPhone/VxUI_Image", 0x660099FF},
        {"iPhone/VxUI_ImageGray", 0x1E1EB7FF},
        {"iPhone/VxUI_ImageMask", 0x3300CCFF},
        {"iPhone/VxUI_ImageMaskGray", 0x0F0FDBFF},
        {"iPhone/VxUI_Shape", kWhite},
    };
    for (const auto& [shader, expected] : cases) {
        material.SetShaderName(shader);
        EXPECT_THAT(Frame().At(50, 50), IsColor(expected)) << shader;
    }
    for (const ShaderSource& source : BuiltinShaders()) {
        material.SetShaderName(source.name);
        Frame();
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(Renderers, GoOnAfterOneWhoseShaderIsBroken) {
    Shader::Add({"Broken", "vec4 Shade() { return nonsense; }"});
    AddQuad({20, 50, 0}, 10, {}, "Broken");
    AddQuad({80, 50, 0}, 10, {1, 0, 0});
    // Neither adding the broken shader nor giving it to a quad throws; the frame goes on to the
    // next renderer.
    EXPECT_EQ(Frame().At(80, 50), kRed);
    EXPECT_TRUE(log.Contains("The shader Broken does not compile"));
    EXPECT_THROW(Material("Unknown"), ArgumentException);
    log.Clear();
}

}  // namespace
}  // namespace tarvex::engine
