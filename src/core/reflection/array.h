#pragma once

#include <cstddef>
#include <vector>

#include "core/util/error.h"

namespace tarvex {

/// A vector that data files and scripts know as an array rather than a list. The two differ only in how they are
/// stored and named.
template <class T>
class Array : public std::vector<T> {
public:
    using std::vector<T>::vector;
    Array() = default;
    Array(std::vector<T> items) : std::vector<T>(std::move(items)) {}
};

/// A rectangular array, stored row by row: the second index varies fastest.
template <class T>
class Array2D {
public:
    using value_type = T;

    Array2D() = default;
    Array2D(int rows, int columns, const T& fill = T()) : rows_(rows), columns_(columns) {
        if (rows < 0 || columns < 0) throw ArgumentException("An array cannot have a negative length");
        cells_.assign(static_cast<size_t>(rows) * static_cast<size_t>(columns), fill);
    }

    int Rows() const { return rows_; }
    int Columns() const { return columns_; }
    bool Contains(int row, int column) const { return row >= 0 && row < rows_ && column >= 0 && column < columns_; }

    /// Throws outside the array.
    decltype(auto) At(int row, int column) { return cells_[Position(row, column)]; }
    decltype(auto) At(int row, int column) const { return cells_[Position(row, column)]; }

    // The cells as one sequence.
    size_t size() const { return cells_.size(); }
    decltype(auto) operator[](size_t position) { return cells_[position]; }
    decltype(auto) operator[](size_t position) const { return cells_[position]; }
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }

    bool operator==(const Array2D&) const = default;

private:
    size_t Position(int row, int column) const {
        if (!Contains(row, column)) throw OutOfRangeException("Index was outside the bounds of the array");
        return static_cast<size_t>(row) * static_cast<size_t>(columns_) + static_cast<size_t>(column);
    }

    int rows_ = 0;
    int columns_ = 0;
    std::vector<T> cells_;
};

}  // namespace tarvex
