/*
 * Shows long lists with a small ring of nodes that move from item to item. When a cell comes into
 * view, the pane asks `ChildEnter` for a node; `ClaimSlot` finds the cell's slot and records its
 * new item in `shown_`, from which selection looks and index lookups are then answered. The ring
 * must therefore be sized before the pane is laid out. One layout makes its nodes at once, while
 * the other lets placeholders stand in and swaps them for real nodes step by step.
 */
#include "game/toolkit/lists/recycling_grids.h"

#include <fmt/format.h>

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::ui {

// ---- RingView ----

int RingView::VisibleToGlobal(int visibleIndex) const {
    return visibleIndex >= 0 && visibleIndex < RingSize() ? shown_[visibleIndex] : -1;
}

// In a ring of 20, item 47 belongs to slot 7. An empty ring returns the index as it is, which also
// avoids a division by zero.
int RingView::GlobalToVisible(int globalIndex) const {
    return shown_.empty() ? globalIndex : globalIndex % RingSize();
}

void RingView::ResetRing() {
    Clear();
    // The ring never outgrows the data: with `VisibleItemNum` at 35 and 10 items, it has 10 slots.
    // Each holds -1 until a cell claims it.
    shown_.assign(std::clamp(VisibleItemNum, 0, ItemCount()), -1);
}

// Callers must have checked that there is a pane. A view 300 high with cells of 100 needs 3 + 1
// rows, so 12 slots in 3 columns, or fewer if there are fewer items.
void RingView::InitRingPane(const Ref<DisplayNode>& sample) {
    InitScollPan(sample, ItemCount());
    const UIScrollPan& pane = *Pane();
    // Halfway between two steps, a part of one more row shows.
    const int rows = CeilToInt(DivideOrZero(pane.GetViewPort().height, pane.CellSize().height)) + 1;
    if (RingSize() >= std::min(rows * ColumnNum(), ItemCount())) return;
    LogMistake(
        fmt::format("The list in \"{}\" has blank rows: its VisibleItemNum is {}, but {} items fit into the view",
                    pane.EditName(), VisibleItemNum - SpareItems(), (rows - 1) * ColumnNum()));
}

int RingView::ClaimSlot(int gx, int gy) {
    const int index = IndexOfCell(gx, gy);
    // The last row may have cells beyond the last item, and these claim nothing.
    if (!HasItem(index) || shown_.empty()) return -1;
    const int slot = GlobalToVisible(index);
    shown_[slot] = index;
    return slot;
}

// In a ring of 20, items 5 and 25 share slot 5. If item 5 has already claimed it when 25 leaves,
// the node is added to the pane again for item 5.
void RingView::ChildExit(int gx, int gy, const Ref<DisplayNode>& node) {
    // In a long step towards the top, a cell that enters takes its node before the cell that had it leaves.
    const int heir = VisibleToGlobal(GlobalToVisible(IndexOfCell(gx, gy)));
    const Ref<UIScrollPan> pane = Pane();
    if (pane && heir >= 0 && pane->GetGridAt(heir / ColumnNum(), heir % ColumnNum()) == node) pane->AddChild(node);
}

void RingView::UpdateSelectOnScroll(int visibleIndex) {
    const Ref<DisplayNode> node = GetNodeAt(visibleIndex);
    const int index = VisibleToGlobal(visibleIndex);
    if (!node || index < 0) return;
    if (isSelect(index)) {
        Adapter()->OnSelect(node, index);
    } else {
        Adapter()->OnUnSelect(node, index);
    }
}

// ---- CoolScrollGridView ----

void CoolScrollGridView::AfterInit() {
    // Must come before `Update`, which sizes the ring by this number. With 5 columns, 15 becomes
    // 35.
    VisibleItemNum += SpareItems();
    if (const Ref<UIScrollPan> pane = Pane()) {
        pane->OnChildEnterBounds.Clear();
        pane->OnChildExitBounds.Clear();
    }
    if (TakePane(Scrolls::Vertically, true)) Update();
}

void CoolScrollGridView::UpdateList() {
    if (!Pane()) return;
    ResetRing();
    // The nodes must exist before the pane is laid out, since `ChildEnter` hands out existing ones
    // and makes none.
    for (int slot = 0; slot < RingSize(); ++slot) AppendNode();
    InitRingPane(GetNodeAt(0));
    UpateChildrenEvent();
}

Ref<DisplayNode> CoolScrollGridView::ChildEnter(int gx, int gy) {
    const int slot = ClaimSlot(gx, gy);
    const Ref<DisplayNode> node = GetNodeAt(slot);
    if (!node) return {};
    UpdateSelectOnScroll(slot);
    ShowItem(node, IndexOfCell(gx, gy));
    return node;
}

void CoolScrollGridView::ShowAtIndex(int index) {
    const Ref<UIScrollPan> pane = Pane();
    if (!pane || !HasItem(index)) return;
    const int inView = VisibleItemNum - SpareItems();
    // Aims one item ahead, so index 50 of 100 with 12 in view gives 49. Index 95 would run past
    // the end and gives 101 - 12 = 89. Index 0 is held at 0.
    const int first = std::max(inView + index > ItemCount() ? ItemCount() + 1 - inView : index - 1, 0);
    pane->ClearGrid(false);
    pane->ShowAt(first % ColumnNum(), first / ColumnNum(), false);
}

// ---- AsyncScrollGridView ----

void AsyncScrollGridView::AfterInit() {
    VisibleItemNum += SpareItems();
    try {
        if (const Ref<UIScrollPan> pane = Pane()) pane->OnChildEnterBounds.Clear();
        if (TakePane(Scrolls::Vertically, false)) Update();
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

void AsyncScrollGridView::UpdateList() {
    try {
        if (Pane()) UpdateListAsyc();
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

void AsyncScrollGridView::UpdateListAsyc() {
    ResetRing();
    // This node is made just to measure a cell and is then disposed of. The placeholders take its
    // size, so the pane can be laid out before a real node exists.
    const Ref<DisplayNode> sample = CreateNode();
    const Size2D size = sample->Bounds()->Size();
    sample->Dispose();
    for (int slot = 0; slot < RingSize(); ++slot) {
        placeholders_.push_back(MakeRef<DisplayNode>());
        placeholders_.back()->SetBounds(MakeRef<Rectangle2D>(size.width, size.height));
    }
    InitRingPane(placeholders_.empty() ? nullptr : placeholders_.front());
    Require(app::KilnSingleton::Instance()).StartRoutine(CreateNodes(WeakTo(this), build_));
}

Routine AsyncScrollGridView::CreateNodes(Weak<AsyncScrollGridView> weak, int build) {
    const auto step = [&] {
        // The strong reference ends with each step, so the waiting routine does not keep the list
        // alive. A changed `build_` ends the routine as well.
        const Ref<AsyncScrollGridView> view = weak.Lock();
        return view && view->build_ == build && view->CreateNextNode();
    };
    while (step()) co_await NextStep();
}

bool AsyncScrollGridView::CreateNextNode() {
    // The number of nodes made so far is the progress. With 3 slots, three steps make nodes, and a
    // fourth connects their touches and ends the routine.
    const int slot = Count(GetAllChildren());
    const int slots = Count(placeholders_);
    if (slot >= slots) {
        UpateChildrenEvent();
        return false;
    }
    const Ref<DisplayNode> placeholder = placeholders_[slot];
    const Ref<DisplayNode> node = AppendNode();
    node->SetX(placeholder->X());
    node->SetY(placeholder->Y());
    if (const Ref<DisplayNode> parent = placeholder->Parent()) {
        parent->AddChild(node);
        parent->RemoveChild(placeholder, true);
    }
    // The player may have scrolled the slot on to a later item by now.
    ShowItem(node, std::max(VisibleToGlobal(slot), slot));
    if (slot == 0) FirstNodeMade(node);
    if (slot == slots - 1) OnAllChildEnterBounds();
    return true;
}

Ref<DisplayNode> AsyncScrollGridView::ChildEnter(int gx, int gy) {
    const int slot = ClaimSlot(gx, gy);
    // The slot is claimed even if a placeholder is all it has, so `CreateNextNode` later fills the
    // real node with the right item.
    if (slot < 0 || slot >= Count(placeholders_)) return {};
    const Ref<DisplayNode> node = GetNodeAt(slot);
    if (!node) return placeholders_[slot];
    ShowItem(node, IndexOfCell(gx, gy));
    UpdateSelectOnScroll(slot);
    return node;
}

void AsyncScrollGridView::Dispose(bool dispose) {
    // A routine still under way sees the new number at its next step and stops before it makes
    // another node.
    ++build_;
    for (const Ref<DisplayNode>& placeholder : std::exchange(placeholders_, {})) placeholder->RemoveFromParent(true);
    RingView::Dispose(dispose);
}

void AsyncScrollGridView::Release() {
    OnAllChildEnterBounds.Clear();
    RingView::Release();
}

}  // namespace tarvex::ui
