#pragma once

#include <compare>
#include <map>

#include "ui/core/scroll/ui_scroll_base.h"

namespace tarvex::ui {

/// A pane whose content is a grid of equal cells, and which holds a node only for the cells in view. `gx` is a column
/// and `gy` a row. Changing the grid's size goes back to its start.
class UIScrollPan : public UIScrollBase {
public:
    /// Asks for the node of an empty cell in view: (gx, gy, node). The last handler's answer counts; without one, or
    /// after an error, the cell is asked for again at the next view update.
    Multicast<int, int, Ref<DisplayNode>&> OnChildEnterBounds;
    /// Hands back the node of a cell that has left: (gx, gy, node). The node is out of the tree but not disposed.
    Multicast<int, int, const Ref<DisplayNode>&> OnChildExitBounds;
    /// Tells whoever fills the cells that another takes over.
    Multicast<> OnTakenOver;

    // The grid

    void Initialize() override;
    void Initialize(float unitWidth, float unitHeight, int rows, int columns);
    /// Forgets the old cells but leaves their nodes in the container: call `ClearGrid` first.
    void InitRowsAndColumns(int rows, int columns);
    int GetRows() const { return rows_; }
    int GetColumns() const { return columns_; }
    const Size2D& CellSize() const { return cellSize_; }
    void AddRows(int rows);
    void AddColumns(int columns);
    /// A range that reaches outside the grid removes nothing.
    void RemoveRows(int startRow, int count);
    void RemoveColumns(int startColumn, int count);
    /// These shrink from the top and from the left. `reset` also clears the grid.
    void SetRows(int rows, bool reset);
    void SetColumns(int columns, bool reset);
    /// Hands back every node. `refresh` then asks for those in view again.
    void ClearGrid(bool refresh);
    Ref<DisplayNode> GetGridAt(int row, int column) const;

    // The view

    /// In content coordinates.
    Rectangle2D GetViewPort() const;
    /// Fits the content to the grid, goes back to its start and updates the view.
    void ResetViewPort();
    /// Hands back the nodes that have left the view and asks for those that have entered it, column by column.
    void UpdateScrollView();
    /// The first column and row that an area of the content shows, and how many of each.
    Rectangle2D ConvertToGrid(const Rectangle2D& area) const;
    /// The column and row at a point of the content; either is -1 past the grid's end.
    Point2D ConvertToGridPoint(const Point2D& point) const;
    int GetRowIndexInView() const;
    int GetColumnsIndexInView() const;
    /// In page mode the first column or row in view, otherwise 0.
    int GetCurrentPage() const;
    /// The cell at the node's position, or (-1, -1).
    Point2D GetChildIndexInView(const Ref<DisplayNode>& node) const;

    /// These bring a cell or a point to the view's origin. A glide stops at the content's end; a jump does not.
    void ShowAt(int gx, int gy, bool glide);
    void ShowTo(const Point2D& target, bool glide);
    bool ScrollTo(float x, float y);
    void SetViewPortXY(float x, float y);

    /// In page mode, a swipe longer than this turns the page.
    int PageBeginScrollValue() const { return pageSwipe_; }
    void SetPageBeginScrollValue(int distance) { pageSwipe_ = distance; }

    void TouchEnd(const VxTouch& touch) override;
    void OnScrolling() override { UpdateScrollView(); }
    void OnScrollFinish() override;
    void Dispose() override;

protected:
    void StartScrollAsPageView(float dx, float dy) override;

private:
    struct Cell {
        int row;
        int column;
        auto operator<=>(const Cell&) const = default;
    };
    using Nodes = std::map<Cell, Ref<DisplayNode>>;

    void ChildEnterBounds(Cell cell);
    void ChildExitBounds(Cell cell, const Ref<DisplayNode>& node);
    void Place(Cell cell, const Ref<DisplayNode>& node);
    void RemoveLines(int Cell::* line, int& lineCount, int start, int count);
    Point2D CellAtOrigin(float shiftX = 0, float shiftY = 0) const;

    Nodes nodes_;
    int rows_ = 0;
    int columns_ = 0;
    Size2D cellSize_{1, 1};
    Rectangle2D shownCells_;  ///< As of the last view update.
    int pageSwipe_ = 20;
};

}  // namespace tarvex::ui
