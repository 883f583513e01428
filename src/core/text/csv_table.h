#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace tarvex {

/// A grid of trimmed text cells. Double quotes protect commas and are dropped; they have no escape, and a line feed
/// ends the row even inside them. Rows may differ in length.
class CsvTable {
public:
    /// Replaces the cells. Any text is accepted, and gives at least one cell.
    void LoadFromText(std::string_view text);

    const std::vector<std::vector<std::string>>& Cells() const { return cells_; }
    int MaxRow() const { return static_cast<int>(cells_.size()); }
    int MaxColumn() const { return maxColumn_; }

    /// None outside the table.
    std::optional<std::string_view> GetCell(int column, int row) const;
    /// -1 outside the table.
    int GetColumnCount(int row) const;
    /// Also true outside the table.
    bool IsEmptyRow(int row) const;

private:
    std::vector<std::vector<std::string>> cells_;
    int maxColumn_ = 0;
};

}  // namespace tarvex
