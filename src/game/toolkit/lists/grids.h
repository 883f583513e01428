#pragma once

#include "game/toolkit/lists/vx_ui_collection.h"

// The layouts that make one node for each item.
namespace tarvex::ui {

class UIScrollPan;

/// A layout that fills its rows from the left.
class ColumnView : public CollectionView {
public:
    int ColumnNum() const { return columns_; }
    /// Throws below 1.
    void SetColumnNum(int columns);

protected:
    explicit ColumnView(int columns) : columns_(columns) {}

private:
    int columns_;
};

/// Places the nodes in any container, with the item gap also left of and above the first.
class GridView : public ColumnView {
public:
    GridView() : ColumnView(kDefaultColumns) {}

protected:
    void ShowChild(const Ref<DisplayNode>& item, int index) override;

private:
    static constexpr int kDefaultColumns = 5;
};

class RowView : public GridView {
protected:
    void UpdateList() override;
};

/// `View`, kept to one column.
template <class View>
class SingleColumn : public View {
protected:
    void UpdateList() override {
        this->SetColumnNum(1);
        View::UpdateList();
    }
};

/// A layout whose container is a scroll pane, which asks for the nodes of the cells in view. All cells have the size
/// of the first node, and the item gap only shifts the pane.
class PaneView : public ColumnView {
public:
    void RemoveAll() { ClearDispose(); }

protected:
    enum class Scrolls { Horizontally, Vertically };

    PaneView() : ColumnView(1) {}

    /// Empty when the container is something else.
    Ref<UIScrollPan> Pane() const;
    /// Takes the pane over from the list that filled it. False, with a line in the log, when the container is none.
    bool TakePane(Scrolls direction, bool elastic);
    /// Gives the pane `cells` cells of the size of `sample`, or empties it without one.
    void InitScollPan(const Ref<DisplayNode>& sample, int cells);
    int IndexOfCell(int gx, int gy) const { return gx + gy * ColumnNum(); }

    void UpdateList() override;
    virtual int CellCount() const { return ItemCount(); }
    virtual Ref<DisplayNode> ChildEnter(int gx, int gy) { return GetNodeAt(IndexOfCell(gx, gy)); }
    virtual void ChildExit(int /*gx*/, int /*gy*/, const Ref<DisplayNode>& /*node*/) {}
};

class ScrollGridView : public PaneView {
public:
    void SetEnableElasticity(bool enable);
    /// Glides to the item's row.
    void ShowAtSclTarget(int globalIndex);
    /// The last node for an index past the end.
    Ref<DisplayNode> getTargetNode(int globalIndex) const;

protected:
    void AfterInit() override;

private:
    bool elastic_ = true;
};

/// A scroll grid that ends in a cell which asks for more, and that returns to that cell's place when more has come.
class PageGridView : public ScrollGridView {
public:
    /// Raised as a touch begins on that cell.
    Multicast<> OnMoreButtonClick;
    bool HasMore = false;

    void Dispose(bool dispose) override;

protected:
    void AfterInit() override;
    void UpdateList() override;
    void Release() override;
    int CellCount() const override { return ItemCount() + (HasMore ? 1 : 0); }
    Ref<DisplayNode> ChildEnter(int gx, int gy) override;

private:
    void DropMoreButton();

    Ref<DisplayNode> moreButton_;
    int lastColumn_ = 0;
    int lastRow_ = 0;
};

/// One row that scrolls sideways, by the finger or by two buttons.
class HScrollListView : public PaneView {
public:
    /// Takes over the buttons' clicks. Each moves the row by `navStepNum` items.
    void InitNav(const Ref<DisplayNode>& navLeft, const Ref<DisplayNode>& navRight, int navStepNum, bool hideWhenEdge);
    /// Shows the buttons that lead somewhere. The list does so whenever it stops scrolling.
    void UpdateNav();
    void NavLeft();
    void NavRight();
    /// The first item in view; -1 before there is one.
    int CurrBeginIndex() const { return beginIndex_; }

protected:
    void AfterInit() override;
    void UpdateList() override;
    Ref<DisplayNode> ChildEnter(int gx, int gy) override;
    void ChildExit(int gx, int gy, const Ref<DisplayNode>& node) override;

private:
    Ref<DisplayNode> leftButton_, rightButton_;
    int step_ = 1;
    bool hideAtEdges_ = false;
    int beginIndex_ = -1;
};

template <class T>
using VxUIGrid = VxUICollection<T, GridView>;
template <class T>
using VxUIHList = VxUICollection<T, RowView>;
template <class T>
using VxUIVList = VxUICollection<T, SingleColumn<GridView>>;
template <class T>
using VxUIVScrollGrid = VxUICollection<T, ScrollGridView>;
template <class T>
using VxUIVScrollList = VxUICollection<T, SingleColumn<ScrollGridView>>;
template <class T>
using VxUIVPageGrid = VxUICollection<T, PageGridView>;
template <class T>
using VxUIVPageList = VxUICollection<T, SingleColumn<PageGridView>>;
template <class T>
using VxUIHScrollList = VxUICollection<T, HScrollListView>;

}  // namespace tarvex::ui
