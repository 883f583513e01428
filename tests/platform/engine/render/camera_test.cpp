/*
 * Renders small scenes through cameras and compares pixels or counts calls, to check draw order,
 * clearing, viewports, coordinate conversion, render textures, image filters and calls to Render
 * from inside callbacks. The tests build entities, set the camera fields, then call Frame, which
 * runs the cameras and returns the screen as a Picture. In front of an unmoved pixel camera, world
 * units read as pixels from the bottom left corner of a picture 100 pixels wide and high.
 */
#include "platform/engine/input/collider.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/pointer_router.h"
#include "platform/engine/render/immediate.h"
#include "platform/engine/render/render_texture.h"
#include "scene_parts.h"

namespace tarvex::engine {
namespace {

class Cameras : public DrawingTest {};

void FillRect(float x, float y, float width, float height) {
    Immediate& immediate = Immediate::Instance();
    immediate.Begin(Topology::Quads);
    for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
        immediate.Add({x + corner.x * width, y + corner.y * height, 0}, corner);
    immediate.End();
}

// The material ends with this call while FillRect draws later, so what Apply sets must outlast
// both the material and the change of colour below.
void ApplyColor(Color color) {
    Material material("iPhone/VxUI_Shape");
    material.SetColor("_clrBase", color);
    Immediate::Instance().Apply(material);
    material.SetColor("_clrBase", {0, 0, 0, 0});  // Too late to matter.
}

TEST_F(Cameras, DrawInOrderEachWithItsLayersViewportAndClear) {
    Camera& front = AddPixelCamera();
    front.Order = 1;
    front.LayerMask = 1 << 5;
    front.Clear = CameraClear::Depth;
    Camera& back = AddPixelCamera();
    back.LayerMask = 1;
    back.Background = {0, 0, 1, 1};
    Camera& inset = AddPixelCamera();
    inset.Order = 2;
    inset.LayerMask = 0;
    inset.Background = {1, 1, 1, 1};
    inset.Viewport = {0.8f, 0.1f, 0.2f, 0.3f};
    AddQuad({50, 50, 0}, 40, {1, 0, 0});
    AddQuad({50, 50, 100}, 10, {0, 1, 0}).GetEntity().SetLayer(5);

    const Picture screen = Frame();
    EXPECT_EQ(BoundsOf(screen, kRed), (PixelRect{30, 30, 40, 40}));
    EXPECT_EQ(BoundsOf(screen, kGreen), (PixelRect{45, 45, 10, 10})) << "further away, but drawn after a depth clear";
    EXPECT_EQ(BoundsOf(screen, kWhite), (PixelRect{80, 10, 20, 30}));
    EXPECT_EQ(screen.At(0, 0), kBlue);

    // Without the depth clear, the red quad's depth at z = 0 stays and hides the green one at z =
    // 100.
    front.Clear = CameraClear::Nothing;
    EXPECT_EQ(Frame().At(50, 50), kRed);
}

TEST_F(Cameras, ConvertPointsAsTheyDrawThem) {
    window.Resize(200, 100);
    Entity& eye = Entity::Create("Eye");
    eye.SetPosition({1, 2, 3});
    eye.SetAngles({0, 90, 0});  // Looks along x; its right is -z.
    eye.SetLocalScale({2, -3, 4});
    auto& camera = eye.Add<Camera>();
    camera.FieldOfView = 90;
    camera.Viewport = {0.5f, 0, 0.5f, 1};
    const Vec3 point(11, 4, -2);
    AddQuad(point, 2, {1, 0, 0}).GetEntity().SetAngles({0, 90, 0});

    // Seen from the eye, whose scale must not count, the point is 10 ahead, 5 to the right and 2
    // up. At 90 degrees half the view is 10 there, so in the right half of the window x = 100 + 50
    // * (1 + 0.5) = 175 and y = 50 * (1 + 0.2) = 60. The quad's 2 units take 10 of 100 pixels.
    EXPECT_EQ(BoundsOf(Frame(), kRed), (PixelRect{170, 55, 10, 10}));
    EXPECT_LT(glm::distance(camera.WorldToScreen(point), {175, 60, 10}), 1e-3f);
    EXPECT_LT(glm::distance(camera.ScreenToWorld({175, 60, 10}), point), 1e-3f);
    const Ray ray = camera.RayThrough({175, 60});
    EXPECT_LT(glm::distance(ray.PointAt(glm::distance(ray.origin, point)), point), 1e-3f);
}

TEST_F(Cameras, RouteTapsIntoTheSceneThroughTheMainOne) {
    struct Target : Component, PointerListener {
        void OnPointerDown() override { ++presses; }
        int presses = 0;
    };
    // Comes first but lacks the tag, and its view is 500 units off, so a tap routed through it
    // would miss the box.
    AddPixelCamera().GetEntity().SetPosition({500, 0, -10});
    AddPixelCamera().GetEntity().SetTag(std::string(Camera::kMainTag));
    Entity& box = AddQuad({20, 70, 0}, 10, {}).GetEntity();
    box.Add<BoxCollider>();
    const auto& target = box.Add<Target>();

    // Misses, but would hit if y were taken from the top, as 100 - 30 = 70.
    Input::PostTap({20, 30});
    Input::PostTap({20, 70});
    RunFrames(4);
    EXPECT_EQ(target.presses, 1);
}

TEST_F(Cameras, DrawIntoATextureThatAnotherShows) {
    Camera& hidden = AddPixelCamera();
    // Must render before the camera that shows its texture, hence the lower order.
    hidden.Order = -1;
    hidden.LayerMask = 2;
    hidden.Background = {0, 0, 1, 1};
    hidden.Target = MakeRef<RenderTexture>(20, 20);
    AddQuad({25, 75, 0}, 50, {1, 0, 0}).GetEntity().SetLayer(1);
    AddPixelCamera().LayerMask = 1;
    AddQuad({70, 30, 0}, 20, {}).SharedMaterial()->SetMainTexture(hidden.Target);

    const Picture screen = Frame();
    // The red quad fills the upper left quarter of the hidden view, so it takes the upper left 10
    // pixels of the 20 pixel quad that starts at (60, 20).
    EXPECT_EQ(BoundsOf(screen, IsColor(kRed)), (PixelRect{60, 30, 10, 10}));
    EXPECT_EQ(BoundsOf(screen, IsColor(kBlue)), (PixelRect{60, 20, 20, 20}));
}

TEST_F(Cameras, RenderInTheMiddleOfImmediateDrawingAndLeaveItsStateAlone) {
    Camera& effect = AddPixelCamera();
    effect.SetEnabled(false);
    effect.Clear = CameraClear::Depth;
    effect.GetEntity().SetPosition(effect.GetEntity().Position() + Vec3(10, 0, 0));
    effect.GetEntity().Add<Painter>().postRender = [] { ApplyColor({}); };
    AddQuad({30, 50, 0}, 20, {0, 1, 0});
    Camera& main = AddPixelCamera();
    main.LayerMask = 0;
    main.GetEntity().Add<Painter>().postRender = [&] {
        ApplyColor({0, 0, 1});
        FillRect(0, 0, 100, 100);
        ApplyColor({1, 0, 0});
        // The nested Render has to ignore this viewport, yet leave it in place: FillRect then maps
        // x = 60 to 30 and is cut off at 50, which gives 20 pixels. Its red must also outlive the
        // colour that the effect's own step applies.
        Gpu::Current().SetViewport({0, 0, 50, 100});
        effect.Render();
        FillRect(60, 45, 500, 10);
    };

    const Picture screen = Frame();
    EXPECT_EQ(BoundsOf(screen, kGreen), (PixelRect{10, 40, 20, 20}));
    EXPECT_EQ(BoundsOf(screen, kRed), (PixelRect{30, 45, 20, 10}));
}

TEST_F(Cameras, SurviveBeingRenderedOrDestroyedInAPostRenderStep) {
    Camera& first = AddPixelCamera();
    Camera& second = AddPixelCamera();
    second.Background = {1, 0, 0};
    int steps = 0;
    first.GetEntity().Add<Painter>().postRender = [&] {
        ++steps;
        // Rendering again from its own step must not run that step again, or this would recurse
        // without end.
        first.Render();
        first.GetEntity().DestroyNow();
        second.GetEntity().DestroyNow();
    };
    EXPECT_EQ(Frame().At(0, 0), kBlack);
    EXPECT_EQ(steps, 1);
}

TEST_F(Cameras, GiveEveryPostRenderStepItsTurnWhenAnEarlierOneEnds) {
    Entity& eye = AddPixelCamera().GetEntity();
    auto& once = eye.Add<Painter>();
    // The painter goes away while the camera is still working through the steps, which must not
    // cost the next painter its turn.
    once.postRender = [&] { once.DestroyNow(); };
    int steps = 0;
    eye.Add<Painter>().postRender = [&] { ++steps; };
    Frame();
    EXPECT_EQ(steps, 1);
}

TEST_F(Cameras, DrawWithoutTheirLastStepsFromInsideAnImageFilter) {
    struct Again : Component, ImageFilter {
        void FilterImage(const Ref<RenderTexture>&, const Ref<RenderTexture>&) override {
            ++runs;
            // A Render from within a filter must skip the filters, or it would come back here
            // without end.
            GetEntity().Get<Camera>()->Render();
        }
        int runs = 0;
    };
    const auto& again = AddPixelCamera().GetEntity().Add<Again>();
    Frame();
    EXPECT_EQ(again.runs, 1);
}

TEST_F(Cameras, PassTheirPictureThroughImageFilters) {
    struct Blur : Component, ImageFilter {
        void FilterImage(const Ref<RenderTexture>& source, const Ref<RenderTexture>& target) override {
            Material material(shaders::kBlur);
            material.SetVector("taps01", {0, 0, 0, 0});
            // Three samples stay in place and the fourth reads 30 pixels to the right, so the quad
            // keeps 3/4 of its red (0xBF) and a copy with 1/4 (0x40) appears 30 pixels to the
            // left.
            material.SetVector("taps23", {0, 0, 30, 0});
            Gpu::Current().Blit(source, target, &material);
        }
    };
    auto& blur = AddPixelCamera().GetEntity().Add<Blur>();
    AddQuad({60, 20, 0}, 10, {1, 0, 0});

    const Picture screen = Frame();
    EXPECT_EQ(BoundsOf(screen, IsColor(0xBF0000FF)), (PixelRect{55, 15, 10, 10}));
    EXPECT_EQ(BoundsOf(screen, IsColor(0x400000FF)), (PixelRect{25, 15, 10, 10}));
    blur.SetEnabled(false);
    EXPECT_EQ(Frame().At(60, 20), kRed);
}

}  // namespace
}  // namespace tarvex::engine
