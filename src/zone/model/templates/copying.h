#pragma once

#include <vector>

#include "core/util/ref.h"
#include "core/util/stack_room.h"

// The two steps of a `Clone`: copy every field, then give the copy its own nested records.

namespace tarvex::zone {

/// A new object with the same field values, still sharing what its `Ref`s point to. It is constructed like any
/// other first, so copying moves the serial-number counter just as reading does.
template <class T>
Ref<T> CopyOf(const T& source) {
    auto copy = MakeRef<T>();
    *copy = source;
    return copy;
}

/// Replaces records by clones of themselves; null stays null.
template <class T>
void Unshare(Ref<T>& record) {
    RequireStackRoom();  // A script can make a record hold itself.
    if (record) record = record->Clone();
}

template <class T>
void Unshare(std::vector<Ref<T>>& records) {
    for (auto& record : records) Unshare(record);
}

template <class... Fields>
    requires(sizeof...(Fields) > 1)
void Unshare(Fields&... fields) {
    (Unshare(fields), ...);
}

}  // namespace tarvex::zone
