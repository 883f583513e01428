/*
 * Measures what the interface costs in a frame: draw calls for images of one atlas, uploads for a
 * screen that did not change, and instructions for unchanged rows. Each benchmark makes a Screen
 * first, which opens the window and starts the UI system, and then adds its nodes, which reach
 * that system through a static call. The nodes cost nothing in the figures until the loop steps. A
 * figure is therefore the growth of a GPU counter across one Step, or the instructions of a Step
 * after a few unmeasured ones.
 */
#include "core/log/engine_log.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/window/window.h"
#include "support/bench.h"
#include "ui/core/components/ui_image_box.h"
#include "ui/core/components/ui_label.h"
#include "ui/core/components/ui_text_box.h"
#include "ui/core/graphics/image.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/register.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

/// Puts the node in its cell of a grid that is 50 cells wide.
void Place(const Ref<UICompment>& node, int index) {
    node->setSize(24, 16);
    // The products are taken in whole numbers before the cast. Index 51 gives column 1 and row 1,
    // so x = 25 and y = 17, which leaves a gap of one unit around a node of 24 x 16.
    node->SetLocation(static_cast<float>(index % 50 * 25), static_cast<float>(index / 50 * 17));
    VxUISystem::AddToUILayer(node);
}

void AddTiles(int count) {
    const Ref<Image> atlas = KilnDriver::KilnInstance().createRGBImage(64, 64);
    for (int i = 0; i < count; ++i) {
        const auto box = MakeRef<UIImageBox>();
        // Four tiles of 16 pixels lie side by side in the atlas: i = 6 starts at 6 % 4 * 16 = 32.
        // The images differ in tile and style but share one texture, which is what lets them be
        // drawn together.
        const Rectangle2D tile(static_cast<float>(i % 4 * 16), 0, 16, 16);
        box->Layout()->SetImage(atlas, i % 2 ? SkinStyle::IMAGE_STYLE_ALL_9 : SkinStyle::IMAGE_STYLE_BACK_4, 4, tile);
        Place(box, i);
    }
}

/// Each with a nine-slice icon and a text of its own.
void AddRows(int count) {
    const Ref<Image> atlas = KilnDriver::KilnInstance().createRGBImage(64, 64);
    for (int i = 0; i < count; ++i) {
        const auto icon = MakeRef<UIImageBox>();
        icon->Layout()->SetImage(atlas, SkinStyle::IMAGE_STYLE_ALL_9, 4);
        icon->setSize(16, 16);
        const auto label = MakeRef<UILabel>();
        label->SetText("关羽 " + std::to_string(i));
        const auto row = MakeRef<UICanvas>();
        row->AddChild(icon);
        row->AddChild(label);
        Place(row, i);
    }
}

void AddTexts(int count) {
    for (int i = 0; i < count; ++i) {
        const auto label = MakeRef<UILabel>();
        // The number makes each label's text different, while the story below has the same text
        // each time.
        label->SetText("关羽 " + std::to_string(i));
        Place(label, i);
        const auto story = MakeRef<UITextBoxHtml>();
        story->SetHtmlText(R"(<f size="14" color="FFFFFFFF">Guan <b color="FFD34141">云长</b></f>)");
        Place(story, i);
    }
}

/// An empty interface in a window of its own.
class Screen {
public:
    explicit Screen(int width = 1280, int height = 720)
        : window_(loop, {.width = width, .height = height, .offscreen = true}) {
        EngineLog::SetEcho(false);
        RegisterUIRenderTypes();
        VxUISystem::Start(engine::Entity::Create("Camera").Add<engine::Camera>().GetEntity());
    }

    // Has to stay above window_: members are built in the order of their declaration and the
    // window takes the loop. It is also destroyed after the window.
    engine::Engine loop;

private:
    engine::Window window_;
};

}  // namespace

TARVEX_BENCH(Screen) {
    Screen screen;
    // The counters run on from frame to frame, so a frame's share is the difference around Step.
    // The second read goes through the same reference and so needs the live counters, not a copy.
    const auto inOneFrame = [&](int64_t engine::GpuCounters::* counter) {
        const engine::GpuCounters& counters = engine::Gpu::Current().Counters();
        const int64_t before = counters.*counter;
        screen.loop.Step();
        return static_cast<double>(counters.*counter - before);
    };

    AddTiles(2000);
    bench::Report("ui: draw calls for 2,000 images of one atlas", inOneFrame(&engine::GpuCounters::drawCalls), 10);
    // Every text that is rasterised and drawn is also an upload.
    AddTexts(100);
    // This frame uploads the texts just added. Without it, the next report would count those first
    // uploads instead of those of an unchanged screen.
    screen.loop.Step();
    bench::Report("ui: texts and images uploaded for an unchanged screen",
                  inOneFrame(&engine::GpuCounters::textureUploads), 0);
}

TARVEX_COUNTING_BENCH(UnchangedRows) {
    // The driver draws in software, which takes callgrind very long.
    Screen screen(256, 144);
    AddRows(500);
    // The new rows do their first-time work in these frames, which are left out of the count.
    for (int i = 0; i < 3; ++i) screen.loop.Step();
    bench::Report("ui: instructions a frame of 500 unchanged rows of an icon and a text",
                  bench::Instructions([&] { screen.loop.Step(); }), 2'000'000);
}

}  // namespace tarvex::ui
