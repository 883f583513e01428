/*
 * Keeps objects in the linked lists of their grid cells, and turns a point, circle or rectangle
 * into a block of cells to search. Adding or removing can mark the cell but not the grid, which
 * has to be marked separately before a change is reported.
 */
#include "zone/sim/space/space_division.h"

#include <algorithm>

#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "zone/sim/instance_zone_object.h"

namespace tarvex::zone {

void SpaceCellNode::Add(ObjectCellNode& node, bool nearchange) {
    nearChanged_ |= nearchange;
    node.cell_ = this;
    all_.Add(node);
    if (node.obj_.AsUnit()) units_.Add(node);
    ++count_;
}

// Call this on the cell that holds the node. AsUnit must answer as it did on entry, or the unit
// list and the full list disagree.
void SpaceCellNode::Remove(ObjectCellNode& node, bool nearchange) {
    nearChanged_ |= nearchange;
    all_.Remove(node);
    if (node.obj_.AsUnit()) units_.Remove(node);
    node.cell_ = nullptr;
    --count_;
}

SpaceDivision::SpaceDivision(int totalWidth, int totalHeight, int cellSize)
    : cellSize_(cellSize),
      xCount_(CMath::roundMod(totalWidth, cellSize)),
      yCount_(CMath::roundMod(totalHeight, cellSize)) {
    // The order must match the index cx * yCount_ + cy: with three rows, cell (2, 1) is at index
    // 7.
    for (int cx = 0; cx < xCount_; ++cx) {
        for (int cy = 0; cy < yCount_; ++cy) cells_.emplace_back(cx, cy);
    }
}

int SpaceDivision::IndexOf(float coordinate) const {
    return DivideOrZero(ToInt(coordinate), cellSize_);
}

SpaceDivision::Block SpaceDivision::Around(float x, float y) const {
    const int cx = IndexOf(x);
    const int cy = IndexOf(y);
    if (!Contains(cx, cy)) return {0, 0, -1, -1};
    return {cx - 1, cy - 1, cx + 1, cy + 1, true};
}

SpaceDivision::Block SpaceDivision::Around(float x, float y, float r) const {
    return r < static_cast<float>(cellSize_) ? Around(x, y) : Over(x - r, y - r, x + r, y + r);
}

SpaceDivision::Block SpaceDivision::Over(float x1, float y1, float x2, float y2) const {
    // With 10 columns of size 10, x from 25 to 47 covers columns 2 to 4 and gives 1 to 5 with the
    // margin. From 120 to 140 it gives 11 to 9, an empty range.
    const auto first = [&](float a, float b) { return std::max(IndexOf(std::min(a, b)), 1) - 1; };
    const auto last = [&](float a, float b, int count) { return std::min(IndexOf(std::max(a, b)), count - 2) + 1; };
    return {first(x1, x2), first(y1, y2), last(x1, x2, xCount_), last(y1, y2, yCount_)};
}

bool SpaceDivision::IsNearChanged(const Block& block) const {
    return nearChanged_ && AnyCell(block, [](const SpaceCellNode& cell) { return cell.IsNearChanged(); });
}

void SpaceDivision::clearSpaceNearChanges() {
    nearChanged_ = false;
    for (SpaceCellNode& cell : cells_) cell.Clear();
}

}  // namespace tarvex::zone
