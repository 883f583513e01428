#include "ui/core/scroll/ui_scroll_pan.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/util/numbers.h"

namespace tarvex::ui {
namespace {

/// An offset or a swipe up to this long counts as none.
constexpr float kSlack = 2;

float CellIndex(float position, float cellSize) {
    return std::max(std::trunc(DivideOrZero(position, cellSize)), 0.0f);
}

float CellsShown(float start, float length, float cellSize) {
    const bool straddles = std::fmod(start, cellSize) > kSlack;
    return std::ceil(DivideOrZero(length, cellSize)) + (straddles ? 1.0f : 0.0f);
}

/// The first cell of the page that holds `cell`, or of the next page after a swipe towards the start.
int PageStart(float cell, float viewSize, float cellSize, float swipe) {
    const int cellsPerPage = CeilToInt(viewSize / (cellSize + kSlack));
    return cellsPerPage * (DivideOrZero(ToInt(cell), cellsPerPage) + (swipe < -kSlack ? 1 : 0));
}

}  // namespace

void UIScrollPan::Dispose() {
    const Ref<DisplayNode> keepAlive = Self();
    nodes_.clear();
    rows_ = columns_ = 0;
    OnChildEnterBounds.Clear();
    OnChildExitBounds.Clear();
    OnTakenOver.Clear();
    UIScrollBase::Dispose();
}

// ---- The grid ----

void UIScrollPan::Initialize() {
    UIScrollBase::Initialize();
    shownCells_ = {};
}

void UIScrollPan::Initialize(float unitWidth, float unitHeight, int rows, int columns) {
    cellSize_ = {unitWidth, unitHeight};
    InitRowsAndColumns(rows, columns);
}

void UIScrollPan::InitRowsAndColumns(int rows, int columns) {
    rows_ = std::max(rows, 0);
    columns_ = std::max(columns, 0);
    nodes_.clear();
    ResetViewPort();
}

void UIScrollPan::AddRows(int rows) {
    rows_ += std::max(rows, 0);
    ResetViewPort();
}

void UIScrollPan::AddColumns(int columns) {
    columns_ += std::max(columns, 0);
    ResetViewPort();
}

void UIScrollPan::RemoveRows(int startRow, int count) {
    RemoveLines(&Cell::row, rows_, startRow, count);
}

void UIScrollPan::RemoveColumns(int startColumn, int count) {
    RemoveLines(&Cell::column, columns_, startColumn, count);
}

void UIScrollPan::RemoveLines(int Cell::* line, int& lineCount, int start, int count) {
    StopScroll();
    if (start < 0 || count < 0 || count > lineCount - start) return;
    lineCount -= count;
    Nodes removed;
    for (const auto& [cell, node] : std::exchange(nodes_, {})) {
        Cell moved = cell;
        if (cell.*line >= start + count) {
            moved.*line -= count;
            Place(moved, node);
        } else {
            (cell.*line >= start ? removed : nodes_).emplace(cell, node);
        }
    }
    for (const auto& [cell, node] : removed) ChildExitBounds(cell, node);
    ResetViewPort();
}

void UIScrollPan::SetRows(int rows, bool reset) {
    StopScroll();
    if (rows > rows_) AddRows(rows - rows_);
    if (rows < rows_) RemoveRows(0, rows_ - rows);
    if (reset) ClearGrid(true);
}

void UIScrollPan::SetColumns(int columns, bool reset) {
    StopScroll();
    if (columns > columns_) AddColumns(columns - columns_);
    if (columns < columns_) RemoveColumns(0, columns_ - columns);
    if (reset) ClearGrid(true);
}

void UIScrollPan::ClearGrid(bool refresh) {
    StopScroll();  // It would ask for the cells again.
    for (const auto& [cell, node] : std::exchange(nodes_, {})) ChildExitBounds(cell, node);
    if (refresh) ResetViewPort();
}

Ref<DisplayNode> UIScrollPan::GetGridAt(int row, int column) const {
    const auto found = nodes_.find({row, column});
    return found == nodes_.end() ? Ref<DisplayNode>() : found->second;
}

void UIScrollPan::ChildEnterBounds(Cell cell) {
    Ref<DisplayNode> node;
    try {
        OnChildEnterBounds(cell.column, cell.row, node);
    } catch (...) {
        LogFailure("A cell");
        return;
    }
    if (!node || IsDispose()) return;
    GetmContainer()->AddChild(node);
    Place(cell, node);
}

void UIScrollPan::ChildExitBounds(Cell cell, const Ref<DisplayNode>& node) {
    GetmContainer()->RemoveChild(node, false);
    OnChildExitBounds(cell.column, cell.row, node);
}

void UIScrollPan::Place(Cell cell, const Ref<DisplayNode>& node) {
    node->SetX(static_cast<float>(cell.column) * cellSize_.width);
    node->SetY(static_cast<float>(cell.row) * cellSize_.height);
    nodes_[cell] = node;
}

// ---- The view ----

Rectangle2D UIScrollPan::GetViewPort() const {
    return {-ContentOffset().x, -ContentOffset().y, ScrollRect()->width, ScrollRect()->height};
}

void UIScrollPan::ResetViewPort() {
    if (IsDispose()) return;
    if (!ScrollRect()) SetBorderSize(BorderSize());  // A script has given it no more than a size.
    SetContentSize({std::max(ScrollRect()->width, cellSize_.width * static_cast<float>(columns_)),
                    std::max(ScrollRect()->height, cellSize_.height * static_cast<float>(rows_))});
    Initialize();
    UpdateScrollView();
}

void UIScrollPan::UpdateScrollView() {
    if (IsDispose()) return;
    const Rectangle2D shown = ConvertToGrid(GetViewPort());
    const Rectangle2D scan = shown.createUnion(std::exchange(shownCells_, shown));
    // The handlers may change the grid, so its size is read afresh at each step.
    for (int gx = ToInt(scan.x); gx < columns_ && gx <= ToInt(scan.Right()); ++gx) {
        for (int gy = ToInt(scan.y); gy < rows_ && gy <= ToInt(scan.Bottom()); ++gy) {
            const Cell cell{.row = gy, .column = gx};
            if (shown.contains(static_cast<float>(gx), static_cast<float>(gy))) {
                if (!nodes_.contains(cell)) ChildEnterBounds(cell);
            } else if (const auto entry = nodes_.extract(cell)) {
                ChildExitBounds(cell, entry.mapped());
            }
        }
    }
}

Rectangle2D UIScrollPan::ConvertToGrid(const Rectangle2D& area) const {
    return {CellIndex(area.x + 1, cellSize_.width), CellIndex(area.y + 1, cellSize_.height),
            CellsShown(area.x, area.width, cellSize_.width), CellsShown(area.y, area.height, cellSize_.height)};
}

Point2D UIScrollPan::ConvertToGridPoint(const Point2D& point) const {
    const float column = CellIndex(point.x, cellSize_.width);
    const float row = CellIndex(point.y, cellSize_.height);
    return {ToInt(column) < columns_ ? column : -1, ToInt(row) < rows_ ? row : -1};
}

Point2D UIScrollPan::CellAtOrigin(float shiftX, float shiftY) const {
    return ConvertToGridPoint({kSlack - ContentOffset().x + shiftX, kSlack - ContentOffset().y + shiftY});
}

int UIScrollPan::GetRowIndexInView() const {
    return ToInt(CellAtOrigin().y);
}

int UIScrollPan::GetColumnsIndexInView() const {
    return ToInt(CellAtOrigin().x);
}

int UIScrollPan::GetCurrentPage() const {
    if (!EnablePage()) return 0;
    return EnableScrollH() ? GetColumnsIndexInView() : GetRowIndexInView();
}

Point2D UIScrollPan::GetChildIndexInView(const Ref<DisplayNode>& node) const {
    const Point2D cell = ConvertToGridPoint({node->X(), node->Y()});
    return cell.x < 0 || cell.y < 0 ? Point2D(-1, -1) : cell;
}

// ---- Moving the view ----

void UIScrollPan::ShowAt(int gx, int gy, bool glide) {
    const auto inside = [](int index, int count) {
        return static_cast<float>(std::max(std::min(index, count - 1), 0));
    };
    ShowTo({inside(gx, columns_) * cellSize_.width, inside(gy, rows_) * cellSize_.height}, glide);
}

void UIScrollPan::ShowTo(const Point2D& target, bool glide) {
    if (glide) {
        StopScroll();
        ScrollTo(target.x, target.y);
    } else {
        SetViewPortXY(target.x, target.y);
    }
}

bool UIScrollPan::ScrollTo(float x, float y) {
    return StartScroll(DivideOrZero(-(ContentOffset().x + x), AutoElasticityValue()),
                       DivideOrZero(-(ContentOffset().y + y), AutoElasticityValue()));
}

void UIScrollPan::SetViewPortXY(float x, float y) {
    EndGlide();
    if (EnableScrollH()) GetmContainer()->SetX(-x);
    if (EnableScrollV()) GetmContainer()->SetY(-y);
    OnScrolling();
    OnScrollFinish();
}

void UIScrollPan::StartScrollAsPageView(float dx, float dy) {
    if (Point2D(dx, dy).Length() > static_cast<float>(pageSwipe_)) {
        const Point2D cell = CellAtOrigin();
        ShowAt(PageStart(cell.x, ScrollRect()->width, cellSize_.width, dx),
               PageStart(cell.y, ScrollRect()->height, cellSize_.height, dy), true);
    } else {
        const Point2D cell = CellAtOrigin(std::abs(dx), std::abs(dy));
        ShowAt(ToInt(cell.x), ToInt(cell.y), true);
    }
}

void UIScrollPan::TouchEnd(const VxTouch& touch) {
    if (IsTurningPage()) {
        ForgetTouch();
    } else {
        UIScrollBase::TouchEnd(touch);
    }
}

void UIScrollPan::OnScrollFinish() {
    UpdateScrollView();
    UIScrollBase::OnScrollFinish();
}

}  // namespace tarvex::ui
