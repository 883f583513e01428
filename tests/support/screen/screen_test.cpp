/*
 * Starts the UI in an offscreen window and lets a test act as the player. The constructor
 * registers the UI's types, installs the host and mounts the sample's packages before the camera
 * and the UI system start. Gestures come down to `Point`, which converts design units to engine
 * pixels, posts an event and runs frames so that the UI handles it before the next one. Pictures
 * are read back through the same conversion, so a test uses one set of coordinates for touching
 * and looking.
 */
#include "support/screen/screen_test.h"

#include "core/io/package/mpq_file_system.h"
#include "core/util/numbers.h"
#include "support/sample/sample_file.h"
#include "ui/core/text/word_wrap.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/register.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::test {
namespace {

using Kind = engine::PointerEvent::Kind;
using ui::Point2D;

/// From the bottom-left corner, as the engine counts.
engine::Vec2 ToPixels(const Point2D& at) {
    // Global points count y downwards and the engine counts it upwards: in a window 720 high, a
    // global y of 100 becomes 620.
    const Point2D global = ui::UIStage::Instance().GetUILayer()->LocalToGlobal(at).value();
    return {global.x, engine::Screen::Size().y - global.y};
}

}  // namespace

ScreenTest::ScreenTest(int width, int height) : window(loop, {.width = width, .height = height, .offscreen = true}) {
    ui::RegisterUIRenderTypes();
    app::AppHost::Install(MakeRef<ui::UIAppHost>());
    const auto packages = MakeRef<MPQFileSystem>();
    packages->init(SampleFile("download/mpq"));
    ui::KilnDriver::AddFileSystem(packages);

    engine::Entity& entity = engine::Entity::Create("UI camera");
    entity.KeepAcrossScenes();
    camera = entity.Add<engine::Camera>();
    ui::VxUISystem::Start(entity);
    ui::WordWrap::Instance().atSpaces = true;
    LoadTheRestFrom(ui::KilnDriver::KilnInstance());
}

void ScreenTest::TearDown() {
    // The picture has to be taken while the UI still stands, before the base class takes things
    // down.
    SaveScreenIfAsked();
    AppTest::TearDown();
}

Ref<ui::UICompment> ScreenTest::Show(const std::string& name) {
    auto tree = ui::TarvexUIEditor::Instance().CreateFromFile("/ui_edit/xml/tarvex/" + name + ".gui.xml");
    ui::VxUISystem::AddToUILayer(tree);
    RunFrames();
    return tree;
}

void ScreenTest::Point(Kind kind, const Point2D& at) {
    // Remembered so that `Release` lifts the finger where it last was.
    finger_ = at;
    engine::Input::Post(engine::PointerEvent{kind, ToPixels(at)});
    RunFrames();
}

void ScreenTest::Press(const Point2D& at) {
    Point(Kind::Down, at);
}

void ScreenTest::MoveTo(const Point2D& at) {
    Point(Kind::Move, at);
}

void ScreenTest::Release() {
    Point(Kind::Up, finger_);
}

void ScreenTest::Tap(const Point2D& at) {
    Press(at);
    Release();
}

// With 5 frames, the finger goes down at `from`, moves to 0.2, 0.4, 0.6 and 0.8 of the way and
// lifts at `to`. With 1 frame there is no move between.
void ScreenTest::Drag(const Point2D& from, const Point2D& to, int frames) {
    Press(from);
    for (int frame = 1; frame < frames; ++frame) {
        const float share = static_cast<float>(frame) / static_cast<float>(frames);
        MoveTo({std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)});
    }
    Point(Kind::Up, to);
}

void ScreenTest::Type(const std::string& text) {
    for (std::string_view rest = text; !rest.empty(); RunFrames()) {
        // The length of the plain text before the next key. Without a key, `find_first_of` gives
        // npos and the minimum takes all the rest.
        const size_t length = std::min(rest.find_first_of("\n\b"), rest.size());
        if (length > 0) {
            engine::Input::Post(engine::TextEvent{std::string(rest.substr(0, length))});
        } else {
            engine::Input::PostKeyStroke(rest[0] == '\n' ? engine::Key::Return : engine::Key::Backspace);
            // A key stroke gets a second run of frames, besides the one in the loop's step.
            RunFrames();
        }
        // A length of 0 means that a key was handled, and its one character must still be removed.
        // "ab\n" is thus posted as the text "ab" and then the return key.
        rest.remove_prefix(std::max<size_t>(length, 1));
    }
}

engine::Picture ScreenTest::Frame() {
    RunFrames();
    return engine::Screen::Capture();
}

// Bounds are in the node's own space, so the centre goes through global space to the UI layer's,
// which the gestures expect.
Point2D ScreenTest::CentreOf(const Ref<ui::DisplayNode>& node) {
    const ui::Rectangle2D bounds = *node->Bounds();
    const Point2D global =
        node->LocalToGlobal(Point2D(bounds.x + bounds.width / 2, bounds.y + bounds.height / 2)).value();
    return ui::UIStage::Instance().GetUILayer()->GlobalToLocal(global).value();
}

uint32_t ScreenTest::ColorAt(const engine::Picture& screen, const Point2D& at) {
    const engine::Vec2 pixel = ToPixels(at);
    // A point on the edge between two rows belongs to the row below it on the screen. In a window
    // 720 high, a global y of 100 becomes 620 and reads row 619, counted from the bottom.
    return screen.At(FloorToInt(pixel.x), CeilToInt(pixel.y) - 1);
}

}  // namespace tarvex::test
