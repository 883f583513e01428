/*
 * Times the painting of an unchanged tree at two sizes and counts what a repeated paint allocates.
 * Both trees are built before the timing, and they are painted through a recording driver and
 * graphics with recording turned off.
 */
#include "support/bench.h"
#include "support/ui/recording_driver.h"
#include "ui/core/components/ui_image_box.h"
#include "ui/core/components/ui_label.h"
#include "ui/core/display/display_stage.h"

namespace tarvex::ui {
namespace {

/// Rows of four nodes: a panel, a nine-slice icon, and a label with its text.
Ref<DisplayStage> MakeList(int nodes) {
    const auto stage = MakeRef<DisplayStage>();
    const auto atlas = MakeRef<FakeImage>("atlas", 64, 64);
    for (int i = 0; i < nodes / 4; ++i) {
        const auto icon = MakeRef<UIImageBox>();
        icon->Layout()->SetImage(atlas, SkinStyle::IMAGE_STYLE_ALL_9, 8);
        icon->setSize(40, 40);
        const auto label = MakeRef<UILabel>();
        label->SetText("Guan Yu");
        const auto row = MakeRef<UICanvas>();
        // Rows lie one icon height apart, so they do not overlap: row 999 of the larger list
        // starts at 39,960.
        row->SetY(static_cast<float>(i) * 40);
        row->AddChild(icon);
        row->AddChild(label);
        stage->AddChild(row);
    }
    return stage;
}

}  // namespace

TARVEX_BENCH(Paint) {
    RecordingDriver driver;
    RecordingGraphics g;
    g.recording = false;
    const auto small = MakeList(2000);
    const auto large = MakeList(4000);
    const auto paintLarge = [&] { large->Visit(g); };
    // Twice the nodes should take about twice the time, and the target leaves 15 % above that.
    bench::Report("ui: painting 4,000 nodes / 2,000", bench::Ratio(paintLarge, [&] { small->Visit(g); }), 2.3);
    // Comes after the ratio, whose many paints have already done any work that only a first paint
    // needs.
    bench::Report("ui: allocations when painting an unchanged tree", bench::Allocations(paintLarge), 0);
}

}  // namespace tarvex::ui
