/*
 * Sets up a widget scene for a test: a root, an orthographic camera and a small sprite sheet with
 * its atlas, both written to a temporary folder that serves as the resource folder. Tests then add
 * prefabs under the root, post input and read pixels back. Posting is followed at once by running
 * frames, so the input has been through them when the call returns.
 */
#include "support/widgets/widget_fixture.h"

#include "platform/engine/assets/resources.h"
#include "platform/widgets/register.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::test {

using namespace engine;

WidgetTest::WidgetTest(int width, int height) : DrawingTest(width, height), root(&Entity::Create("UI Root")) {
    widgets::RegisterWidgetTypes();
    root->SetLayer(kLayer);
    root->Add<widgets::Root>().SetDesignHeight(height);
    auto& camera = widgets::AddChild(*root, "Camera").Add<Camera>();
    camera.Orthographic = true;
    camera.OrthographicSize = 1;
    camera.Near = -10;
    camera.Far = 10;
    camera.LayerMask = 1 << kLayer;
    camera.GetEntity().Add<widgets::WidgetCamera>();

    Picture sheet(32, 8, kRed);
    sheet.Paste(Picture(8, 8, kGreen), {0, 0, 8, 8}, 8, 0);
    sheet.Paste(Picture(8, 8, kBlue), {0, 0, 8, 8}, 16, 0);
    // The cell of "frame" starts at x = 24, so a 4 x 4 patch at (26, 2) leaves 2 red pixels on
    // every side, matching the atlas border.
    sheet.Paste(Picture(4, 4, kGreen), {0, 0, 4, 4}, 26, 2);
    Ship("sheet.png", AsText(sheet.EncodePng()));
    Ship("skin.atlas", R"({"texture": "sheet", "sprites": {
        "red": {"region": [0, 0, 8, 8]}, "green": {"region": [8, 0, 8, 8]}, "blue": {"region": [16, 0, 8, 8]},
        "walk1": {"region": [0, 0, 8, 8]}, "walk2": {"region": [8, 0, 8, 8]},
        "frame": {"region": [24, 0, 8, 8], "border": [2, 2, 2, 2]}}})");
}

void WidgetTest::Ship(const std::string& path, std::string_view content) {
    disk.Write(path, content);
    Resources::Instance().SetFolder(disk.Path());
}

Entity& WidgetTest::Add(const std::string& prefab) {
    Entity& instance = PrefabOf(prefab)->Instantiate(root);
    // The camera's mask lets through kLayer alone, so the children must change layer too.
    instance.SetLayerOfTree(kLayer);
    return instance;
}

void WidgetTest::Point(PointerEvent::Kind kind, Vec2 at) {
    // Moves the origin from the centre to the corner: on a 200 x 200 screen, (0, 0) becomes (100,
    // 100).
    Input::Post(PointerEvent{kind, at + Screen::Size() / 2.0f});
    RunFrames();
}

void WidgetTest::Tap(Vec2 at) {
    Point(PointerEvent::Kind::Down, at);
    Point(PointerEvent::Kind::Up, at);
}

void WidgetTest::Type(const std::string& text) {
    Input::Post(TextEvent{text});
    RunFrames();
}

uint32_t WidgetTest::PixelAt(int x, int y) {
    return Frame().At(x + Screen::Width() / 2, y + Screen::Height() / 2);
}

}  // namespace tarvex::test
