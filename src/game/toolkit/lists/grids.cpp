/*
 * Lays out list nodes in plain grids or hands them to a scroll pane that asks for them cell by
 * cell. For a pane, `AfterInit` first takes it over from any earlier list and connects the enter
 * and exit handlers; then `Update` builds the nodes and sizes the pane's grid from the first one.
 * The paged grid adds a cell after the last item that asks for more, and the horizontal list
 * tracks its first column in view to drive two navigation buttons.
 */
#include "game/toolkit/lists/grids.h"

#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::ui {
namespace {

/// A handler that calls a method for as long as the view lives.
template <class View>
auto CallWhileAlive(View* view, void (View::*method)()) {
    return [weak = WeakTo(view), method](const auto&) {
        if (const Ref<View> alive = weak.Lock()) ((*alive).*method)();
    };
}

}  // namespace

void ColumnView::SetColumnNum(int columns) {
    // The layout code divides by the column count, so zero must never be stored.
    if (columns < 1) throw ArgumentException("A grid needs at least one column");
    columns_ = columns;
}

void GridView::ShowChild(const Ref<DisplayNode>& item, int index) {
    const Size2D size = item->Bounds()->Size();
    // The padding stands before the first cell as well as between cells. With 3 columns, nodes of
    // 100 by 50 and padding 10, index 4 is column 1, row 1: x = 1 * 110 + 10 = 120 and y = 1 * 60
    // + 10 = 70.
    item->SetX(static_cast<float>(index % ColumnNum()) * (size.width + ItemPaddingX) + ItemPaddingX);
    item->SetY(static_cast<float>(index / ColumnNum()) * (size.height + ItemPaddingY) + ItemPaddingY);
    Container()->AddChild(item);
}

void RowView::UpdateList() {
    // As many columns as items makes one row. An empty list still needs 1, or `SetColumnNum` would
    // throw.
    SetColumnNum(std::max(ItemCount(), 1));
    GridView::UpdateList();
}

// ---- PaneView ----

Ref<UIScrollPan> PaneView::Pane() const {
    return As<UIScrollPan>(Container());
}

bool PaneView::TakePane(Scrolls direction, bool elastic) {
    const Ref<UIScrollPan> pane = Pane();
    if (!pane) {
        const Ref<UICompment> given = As<UICompment>(Container());
        const std::string kind = given ? given->GetType().Name() + " \"" + given->EditName() + "\"" : "missing";
        EngineLog::Warning(
            WithScriptLine("VxUIScrollList :: The container of the list must be a UEScrollPan. It is " + kind));
        return false;
    }
    // A script may make a new list at each refresh.
    pane->OnTakenOver.RemoveAll(this);
    // This list's own handler was removed just above, so taking the same pane again does not make
    // the list evict itself. The call lets an earlier list disconnect and drop its nodes before
    // the new handlers go on.
    pane->OnTakenOver();
    pane->OnTakenOver.Clear();
    // The pane is captured as a bare pointer because it owns this handler; a strong reference
    // would make it hold itself.
    pane->OnTakenOver.Add(this, [weak = WeakTo(this), taken = pane.get()] {
        const Ref<PaneView> view = weak.Lock();
        if (!view) return;
        taken->OnChildEnterBounds.RemoveAll(view.get());
        taken->OnChildExitBounds.RemoveAll(view.get());
        // It may have moved on to another pane.
        if (view->Pane().get() == taken) view->LeaveContainer();
    });

    pane->SetEnableScrollH(direction == Scrolls::Horizontally);
    pane->SetEnableScrollV(direction == Scrolls::Vertically);
    pane->SetEnableElasticity(elastic);
    pane->SetLocation(pane->X() + ItemPaddingX, pane->Y() + ItemPaddingY);

    pane->OnChildEnterBounds.RemoveAll(this);
    pane->OnChildEnterBounds.Add(this, [weak = WeakTo(this)](int gx, int gy, Ref<DisplayNode>& node) {
        // `node` is the answer to the pane, passed by reference. Once the adapter has been
        // released it is left as it came.
        if (const Ref<PaneView> view = weak.Lock(); view && view->Adapter()) node = view->ChildEnter(gx, gy);
    });
    pane->OnChildExitBounds.RemoveAll(this);
    pane->OnChildExitBounds.Add(this, [weak = WeakTo(this)](int gx, int gy, const Ref<DisplayNode>& node) {
        if (const Ref<PaneView> view = weak.Lock()) view->ChildExit(gx, gy, node);
    });
    return true;
}

void PaneView::InitScollPan(const Ref<DisplayNode>& sample, int cells) {
    const Ref<UIScrollPan> pane = Pane();
    pane->ClearGrid(false);
    if (!sample) return pane->InitRowsAndColumns(0, 0);
    const Size2D size = sample->Bounds()->Size();
    // The rows are rounded up: 10 cells in 4 columns give (10 - 1) / 4 + 1 = 3. Every cell gets
    // the sample's size.
    pane->Initialize(size.width, size.height, (cells - 1) / ColumnNum() + 1, ColumnNum());
}

void PaneView::UpdateList() {
    // Without a scroll pane there is nothing to lay out, and the existing nodes stay.
    if (!Pane()) return;
    Clear();
    // All nodes are made before the pane is set up, as the first one supplies the cell size.
    for (int i = 0; i < ItemCount(); ++i) ShowItem(AppendNode(), i);
    InitScollPan(GetNodeAt(0), CellCount());
    UpateChildrenEvent();
}

// ---- ScrollGridView ----

void ScrollGridView::AfterInit() {
    if (TakePane(Scrolls::Vertically, elastic_)) Update();
}

void ScrollGridView::SetEnableElasticity(bool enable) {
    // Remembered as well as applied, so that a call before the pane is attached takes effect in
    // `AfterInit`.
    elastic_ = enable;
    if (const Ref<UIScrollPan> pane = Pane()) pane->SetEnableElasticity(enable);
}

void ScrollGridView::ShowAtSclTarget(int globalIndex) {
    // Scrolls to the row alone: with 4 columns, item 10 is reached at column 0, row 2.
    Pane()->ShowAt(0, globalIndex / ColumnNum(), true);
}

Ref<DisplayNode> ScrollGridView::getTargetNode(int globalIndex) const {
    // An index past the end gives the last node. In an empty list the minimum is -1, for which
    // `GetNodeAt` returns empty.
    return GetNodeAt(std::min(globalIndex, Count(GetAllChildren()) - 1));
}

// ---- PageGridView ----

void PageGridView::AfterInit() {
    if (TakePane(Scrolls::Vertically, true)) Update();
}

void PageGridView::UpdateList() {
    // Read first: in a short list the new cell is in view at once, and a jump to it would hide all the items.
    const int column = lastColumn_, row = lastRow_;
    ScrollGridView::UpdateList();
    const Ref<UIScrollPan> pane = Pane();
    // The old place of the extra cell now belongs to the first item of the new page. With 25 items
    // in 4 columns it was column 1, row 6, which is index 25. Before such a cell has been seen
    // both values are 0 and the pane is not moved.
    if (pane && (column > 0 || row > 0)) pane->ShowAt(column, row, false);
}

void PageGridView::Dispose(bool dispose) {
    // The button is not among the list's nodes, so the base class would leave it behind.
    DropMoreButton();
    ScrollGridView::Dispose(dispose);
}

void PageGridView::Release() {
    OnMoreButtonClick.Clear();
    ScrollGridView::Release();
}

void PageGridView::DropMoreButton() {
    const Ref<DisplayNode> button = std::exchange(moreButton_, {});
    if (!button) return;
    button->RemoveFromParent(true);
    button->Dispose();
}

Ref<DisplayNode> PageGridView::ChildEnter(int gx, int gy) {
    // Items have indexes below `ItemCount()`, so the cell with exactly that index is the first one
    // after them.
    if (!HasMore || IndexOfCell(gx, gy) != ItemCount()) return ScrollGridView::ChildEnter(gx, gy);
    lastColumn_ = gx;
    lastRow_ = gy;
    // The cell may come into view repeatedly, and each time it gets a new button.
    DropMoreButton();
    Ref<DisplayNode> clickable;
    moreButton_ = Adapter()->CreateMoreButton(clickable);
    if (!moreButton_) {
        throw InvalidOperationException("the adapter of VxUIVPageGrid is not implement the CreateMoreButton method");
    }
    // An adapter that sets no clickable node gets a cell that is shown but raises nothing from
    // here.
    if (clickable) {
        clickable->OnTouchBegin.Add([weak = WeakTo(this)](const Ref<DisplayNode>&) {
            if (const Ref<PageGridView> view = weak.Lock()) view->OnMoreButtonClick();
        });
    }
    return moreButton_;
}

// ---- HScrollListView ----

void HScrollListView::AfterInit() {
    if (!TakePane(Scrolls::Horizontally, false)) return;
    Pane()->OnStop.Add(CallWhileAlive(this, &HScrollListView::UpdateNav));
    Update();
}

void HScrollListView::UpdateList() {
    // With a single row, the column `gx` is also the item's index, which the navigation below
    // relies on.
    SetColumnNum(std::max(ItemCount(), 1));
    PaneView::UpdateList();
}

Ref<DisplayNode> HScrollListView::ChildEnter(int gx, int gy) {
    // -1 means that no cell has entered yet; after that, a cell entering on the left lowers the
    // value.
    if (beginIndex_ == -1 || gx < beginIndex_) beginIndex_ = gx;
    return PaneView::ChildEnter(gx, gy);
}

void HScrollListView::ChildExit(int gx, int /*gy*/, const Ref<DisplayNode>& /*node*/) {
    // A cell that leaves on the right does not move the beginning.
    if (beginIndex_ < gx) return;
    // After a long step the cell that left is not followed by the next one.
    beginIndex_ = std::max(gx + 1, ToInt(Pane()->ConvertToGrid(Pane()->GetViewPort()).x));
}

void HScrollListView::InitNav(const Ref<DisplayNode>& navLeft, const Ref<DisplayNode>& navRight, int navStepNum,
                              bool hideWhenEdge) {
    // `Set` replaces the click handlers that the buttons had. They hold the list weakly, so
    // buttons that outlive it do nothing.
    navLeft->OnTouchClick.Set(CallWhileAlive(this, &HScrollListView::NavLeft));
    navRight->OnTouchClick.Set(CallWhileAlive(this, &HScrollListView::NavRight));
    leftButton_ = navLeft;
    rightButton_ = navRight;
    step_ = navStepNum;
    hideAtEdges_ = hideWhenEdge;
}

void HScrollListView::UpdateNav() {
    if (!leftButton_) return;
    // The last beginning that still leaves a full step of items. With 10 items and a step of 4 it
    // is 6: the left button hides at 0 and the right one from 6 on. With 4 items or fewer both
    // hide.
    const int lastBegin = ItemCount() - step_;
    leftButton_->SetVisible(!hideAtEdges_ || (lastBegin > 0 && beginIndex_ > 0));
    rightButton_->SetVisible(!hideAtEdges_ || (lastBegin > 0 && beginIndex_ < lastBegin));
}

void HScrollListView::NavLeft() {
    // From column 2 with a step of 4, this stops at 0 and not at -2.
    if (leftButton_) Pane()->ShowAt(std::max(beginIndex_ - step_, 0), 0, true);
}

void HScrollListView::NavRight() {
    // With 10 items and a step of 4, going on from 5 leads to 6 and not to 9, so that items 6 to 9
    // remain from there.
    if (rightButton_) Pane()->ShowAt(std::min(beginIndex_ + step_, ItemCount() - step_), 0, true);
}

}  // namespace tarvex::ui
