#pragma once

#include <deque>

#include "ui/core/display/display_node.h"

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::ui {

class CellPool;
class UIScrollPan;

/// The base of the cells that a `CellPool` reuses.
class CellNode : public DisplayNode {
public:
    /// The list index that it shows at present.
    int index = 0;
    Weak<CellPool> container;
    /// A script's side of the cell; may be empty.
    Ref<lua::LuaTable> luaObj;

    /// The part whose click counts as a click on the cell.
    const Ref<DisplayNode>& clickableNode() const { return clickable_; }
    void SetClickableNode(const Ref<DisplayNode>& node);
    void OnClick(const Ref<DisplayNode>& /*sender*/) { OnTouchClick(Self()); }

    /// Selects the cell whatever the flag says: the pool's index -1 unselects.
    void SetSelected(bool selected);
    bool IsSelected() const;
    /// Shows or hides the selection mark. This one asks the script.
    virtual void OnSelected(bool selected);

    ~CellNode() override;
    void Dispose() override;

private:
    Ref<DisplayNode> clickable_;
    std::vector<Weak<DisplayNode>> listenedTo_;
};

/// Keeps the cells that have left a grid pane's view for those that enter it, and the selection, which it holds by list
/// index so that it outlasts the cells. The pane owns the cells in view, the pool the free ones. A pool serves one
/// class of cell. Make it with `MakeRef`. Frame thread only.
class CellPool : public Object {
public:
    explicit CellPool(const Ref<UIScrollPan>& pane);
    CellPool(const CellPool&) = delete;
    ~CellPool() override;

    /// The cell for a list index, for the pane's `OnChildEnterBounds` handler to fill.
    template <class T>
    Ref<T> Get(int index) {
        Ref<T> cell = Cast<T>(Get(index));
        if (!cell) cell = MakeRef<T>();
        Assign(*cell, index);
        return cell;
    }
    /// The oldest free cell as it is, if there is one.
    Ref<CellNode> Get(int index);
    /// Also drops the cell's click handlers.
    void Release(const Ref<CellNode>& cell);
    /// Disposes the free cells.
    void Dispose();

    /// -1 for none.
    int selectedIndex() const { return selectedIndex_; }
    void SetSelectedIndex(int index);
    /// Empty unless it is in view.
    Ref<CellNode> GetCellAt(int index) const;

    int IndexOfRowColumn(int row, int column) const;
    void GetRowColumn(int index, int& row, int& column) const;
    /// The rows from that of the index to the end.
    int getMaxRowDiff(int index) const;

private:
    void Assign(CellNode& cell, int index);

    Ref<UIScrollPan> pane_;
    std::deque<Ref<CellNode>> free_;
    int selectedIndex_ = -1;
};

}  // namespace tarvex::ui
