/*
 * Keeps one int per cell in a single row-major vector: zero is free, and any other value sets the
 * cell's flag. The drawn form delegates to the sized one and then marks the walls through
 * setValue.
 */
#pragma once

#include <string_view>
#include <vector>

#include "zone/model/paths/manhattan_map.h"

namespace tarvex::test {

/// A walk grid of square cells for path finders.
class WalkGrid final : public zone::ManhattanMap {
public:
    WalkGrid(int columns, int rows, float cellSize)
        : columns_(columns), rows_(rows), cellSize_(cellSize), values_(static_cast<size_t>(columns) * rows) {}

    /// Drawn row by row, with '#' for a blocking cell.
    WalkGrid(const std::vector<std::string_view>& rows, float cellSize)
        : WalkGrid(static_cast<int>(rows.front().size()), static_cast<int>(rows.size()), cellSize) {
        // The first string sets the width, so there must be at least one, and no later one may be
        // shorter, since string_view's [] checks no bounds. Row 0 is by = 0.
        for (int by = 0; by < rows_; ++by) {
            for (int bx = 0; bx < columns_; ++bx) setValue(bx, by, rows[by][bx] == '#');
        }
    }

    int XCount() const override { return columns_; }
    int YCount() const override { return rows_; }
    float CellW() const override { return cellSize_; }
    float CellH() const override { return cellSize_; }
    bool getFlag(int bx, int by) const override { return getValue(bx, by) != 0; }
    int getValue(int bx, int by) const override { return values_.at(by * columns_ + bx); }
    void setValue(int bx, int by, int value) override { values_.at(by * columns_ + bx) = value; }

private:
    int columns_;
    int rows_;
    float cellSize_;
    std::vector<int> values_;
};

}  // namespace tarvex::test
