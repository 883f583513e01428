/*
 * Compares the time of scrolling a grid of 10,000 items with that of a grid of 100, to show
 * whether a frame costs more in a longer list. Both grids have the same columns, view and cell
 * size and make the same number of steps, so only the length differs. The adapter makes the labels
 * and fills them from the item's index.
 */
#include "core/text/number_text.h"
#include "game/toolkit/lists/recycling_grids.h"
#include "support/bench.h"
#include "support/ui/recording_driver.h"
#include "ui/core/components/ui_label.h"
#include "ui/core/display/display_stage.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::ui {
namespace {

constexpr int kColumns = 4;
constexpr int kRowsInView = 5;
constexpr float kCellSize = 88;

struct Labels : VxUICollectionAdapter<int> {
    Ref<DisplayNode> CreateItem() override {
        const auto label = MakeRef<UILabel>();
        label->setSize(kCellSize, kCellSize);
        return label;
    }
    void ParseData(const Ref<DisplayNode>& item, const int& /*data*/, int index) override {
        Cast<UILabel>(item)->SetText(NumberText(index, "D5"));
    }
};

/// A grid that scrolls down and up through its last rows.
class ScrollingGrid {
public:
    // The row at the top of the view when the grid is at its end: 10,000 / 4 - 5 = 2495, and 100 /
    // 4 - 5 = 20.
    explicit ScrollingGrid(int items) : lastRow_(items / kColumns - kRowsInView) {
        pane_->setSize(kColumns * kCellSize, kRowsInView * kCellSize);
        pane_->SetBorderSize(0);
        stage_->AddChild(pane_);
        const auto grid = MakeRef<VxUIVCoolScrollGrid<int>>();
        grid->SetColumnNum(kColumns);
        grid->VisibleItemNum = kColumns * kRowsInView;
        // The items are all zero, which does no harm because the labels show the index.
        grid->Init(std::vector<int>(items), MakeRef<Labels>(), pane_);
    }
    ~ScrollingGrid() { stage_->Dispose(); }

    void Sweep(Graphics& g) {
        // Just what the grid of 100 has above its last view, so it goes from row 0 to 20 and back
        // to 1. A shorter grid would get negative rows.
        constexpr int kRows = 20;
        for (int frame = -kRows; frame < kRows; ++frame) {
            pane_->ShowAt(0, lastRow_ - std::abs(frame), false);
            stage_->Visit(g);
        }
    }

private:
    Ref<DisplayStage> stage_ = MakeRef<DisplayStage>();
    Ref<UIScrollPan> pane_ = MakeRef<UIScrollPan>();
    int lastRow_;
};

}  // namespace

TARVEX_BENCH(RecyclingGrid) {
    RecordingDriver driver;
    RecordingGraphics g;
    g.recording = false;
    ScrollingGrid large(10'000), small(100);
    bench::Report("toolkit: a frame of scrolling 10,000 items / 100",
                  bench::Ratio([&] { large.Sweep(g); }, [&] { small.Sweep(g); }), 1.2);
}

}  // namespace tarvex::ui
