/*
 * Recycles the cells of a scroll pane and keeps track of the selected list index. A cell that
 * leaves the pane's bounds is released into the free queue, and `Get` hands it out again for
 * another index, where `Assign` rebinds it and sets its mark. Since the selection is an index and
 * not a cell, a selected item can scroll away and still be marked when it returns.
 */
#include "game/toolkit/lists/cell_pool.h"

#include "core/util/numbers.h"
#include "platform/lua/lua_values.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::ui {

// ---- CellNode ----

CellNode::~CellNode() {
    // The handlers capture a bare `this`, so they must come off every node that was ever given,
    // not just the present one. The references are weak because a node may be gone before the
    // cell.
    for (const Weak<DisplayNode>& weak : listenedTo_) {
        if (const Ref<DisplayNode> node = weak.Lock()) node->OnTouchClick.RemoveAll(this);
    }
}

void CellNode::Dispose() {
    luaObj = {};
    clickable_ = {};
    DisplayNode::Dispose();
}

void CellNode::SetClickableNode(const Ref<DisplayNode>& node) {
    // Constructors call this, when there is no `Weak` to the cell yet: the destructor takes the handler off instead.
    node->OnTouchClick.Add(this, [this](const Ref<DisplayNode>& sender) { OnClick(sender); });
    listenedTo_.push_back(node);
    clickable_ = node;
}

// Works only on a cell that a living pool has assigned, as `container` is used without a check.
void CellNode::SetSelected(bool /*selected*/) {
    container.Lock()->SetSelectedIndex(index);
}

bool CellNode::IsSelected() const {
    return container.Lock()->selectedIndex() == index;
}

void CellNode::OnSelected(bool selected) {
    // The local reference keeps the table alive during the call, even if the script disposes the
    // cell and so empties `luaObj`.
    const Ref<lua::LuaTable> script = luaObj;
    const Value flag = selected;
    if (script && script->GetFunction("OnSelected")) script->CallMethod("OnSelected", {&flag, 1});
}

// ---- CellPool ----

CellPool::CellPool(const Ref<UIScrollPan>& pane) : pane_(pane) {
    pane_->OnChildExitBounds.Add(this, [this](int, int, const Ref<DisplayNode>& node) {
        // Children of the pane that are not cells are left alone.
        if (const Ref<CellNode> cell = As<CellNode>(node)) Release(cell);
    });
}

CellPool::~CellPool() {
    pane_->OnChildExitBounds.RemoveAll(this);
}

Ref<CellNode> CellPool::Get(int /*index*/) {
    if (free_.empty()) return {};
    Ref<CellNode> cell = std::move(free_.front());
    free_.pop_front();
    return cell;
}

void CellPool::Assign(CellNode& cell, int index) {
    // Container and index are set before `OnSelected`, so an override can already ask
    // `IsSelected`. The call is made for false as well, because a reused cell may still carry the
    // mark of its former item.
    cell.container = WeakTo(this);
    cell.index = index;
    cell.OnSelected(index == selectedIndex_);
}

void CellPool::Release(const Ref<CellNode>& cell) {
    // Otherwise a click on the reused cell would also run the handlers added for its former item.
    cell->OnTouchClick.Clear();
    if (!cell->IsDispose()) free_.push_back(cell);
}

void CellPool::Dispose() {
    // The queue is emptied before the first cell is disposed, so nothing that disposal sets off
    // can change the deque being walked. Cells in view are not touched.
    for (const Ref<CellNode>& cell : std::exchange(free_, {})) cell->Dispose();
}

void CellPool::SetSelectedIndex(int index) {
    if (index == selectedIndex_) return;
    // An item out of view has no cell to tell; `Assign` gives it the right mark when it comes
    // back. With index -1 the old cell is unmarked and no other is marked.
    if (const Ref<CellNode> cell = GetCellAt(selectedIndex_)) cell->OnSelected(false);
    selectedIndex_ = index;
    if (const Ref<CellNode> cell = GetCellAt(index)) cell->OnSelected(true);
}

Ref<CellNode> CellPool::GetCellAt(int index) const {
    // Without this check, -1 in a pane of 4 columns would divide to row 0 and ask for column -1.
    if (index < 0) return {};
    int row = 0, column = 0;
    GetRowColumn(index, row, column);
    return As<CellNode>(pane_->GetGridAt(row, column));
}

int CellPool::IndexOfRowColumn(int row, int column) const {
    return column + row * pane_->GetColumns();
}

void CellPool::GetRowColumn(int index, int& row, int& column) const {
    // With 4 columns, index 10 gives row 2 and column 10 - 2 * 4 = 2.
    row = DivideOrZero(index, pane_->GetColumns());
    column = index - row * pane_->GetColumns();
}

int CellPool::getMaxRowDiff(int index) const {
    // The index's own row counts: with 5 rows of 4 columns, index 10 lies in row 2 and the result
    // is 3.
    return pane_->GetRows() - DivideOrZero(index, pane_->GetColumns());
}

}  // namespace tarvex::ui
