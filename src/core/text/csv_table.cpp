#include "core/text/csv_table.h"

#include <algorithm>

#include "core/text/strings.h"

namespace tarvex {

void CsvTable::LoadFromText(std::string_view text) {
    cells_.assign(1, {});
    maxColumn_ = 0;
    std::string cell;
    const auto endCell = [&] {
        cells_.back().emplace_back(Trim(cell));
        maxColumn_ = std::max(maxColumn_, static_cast<int>(cells_.back().size()));
        cell.clear();
    };

    bool quoted = false;
    for (const char c : text) {
        if (c == '"') {
            quoted = !quoted;
        } else if (c == '\n') {
            endCell();
            cells_.emplace_back();
        } else if (c == ',' && !quoted) {
            endCell();
        } else {
            cell += c;
        }
    }
    endCell();
}

std::optional<std::string_view> CsvTable::GetCell(int column, int row) const {
    if (column < 0 || column >= GetColumnCount(row)) return std::nullopt;
    return cells_[row][column];
}

int CsvTable::GetColumnCount(int row) const {
    return row >= 0 && row < MaxRow() ? static_cast<int>(cells_[row].size()) : -1;
}

bool CsvTable::IsEmptyRow(int row) const {
    return GetColumnCount(row) < 0 || std::ranges::all_of(cells_[row], &std::string::empty);
}

}  // namespace tarvex
