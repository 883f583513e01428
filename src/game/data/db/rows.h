#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/hash_map.h"

// The rows of the design tables, and the few ways in which their managers arrange them. A row is shared: it outlives
// its manager for as long as a screen, a script or the player's data holds it.

namespace tarvex::data {

template <class T>
using Rows = std::vector<Ref<T>>;
template <class K, class T>
using RowMap = HashMap<K, Ref<T>>;

/// What a key does that is in the map already.
enum class OnRepeat { KeepLast, KeepFirst, Fail };

template <class K, class T>
void IndexInto(RowMap<K, T>& map, const Rows<T>& rows, K T::* key, OnRepeat repeat = OnRepeat::KeepLast) {
    for (const Ref<T>& row : rows) {
        if (repeat == OnRepeat::Fail) {
            map.Add((*row).*key, row);
        } else if (repeat == OnRepeat::KeepLast || !map.ContainsKey((*row).*key)) {
            map.Put((*row).*key, row);
        }
    }
}

template <class K, class T>
RowMap<K, T> IndexBy(const Rows<T>& rows, K T::* key, OnRepeat repeat = OnRepeat::KeepLast) {
    RowMap<K, T> map;
    IndexInto(map, rows, key, repeat);
    return map;
}

template <class K, class T>
HashMap<K, Rows<T>> GroupBy(const Rows<T>& rows, K T::* key) {
    HashMap<K, Rows<T>> groups;
    for (const Ref<T>& row : rows) groups[(*row).*key].push_back(row);
    return groups;
}

template <class T, class K>
Rows<T> Where(const Rows<T>& rows, K T::* column, const K& value) {
    Rows<T> found;
    for (const Ref<T>& row : rows) {
        if ((*row).*column == value) found.push_back(row);
    }
    return found;
}

/// Empty when there is none.
template <class T, class K>
Ref<T> FirstWhere(const Rows<T>& rows, K T::* column, const K& value) {
    const auto found = std::ranges::find_if(rows, [&](const Ref<T>& row) { return (*row).*column == value; });
    return found == rows.end() ? Ref<T>() : *found;
}

/// For the lookups whose callers, scripts above all, expect none rather than an empty result.
template <class Container>
std::optional<Container> NoneIfEmpty(Container rows) {
    if (rows.empty()) return std::nullopt;
    return rows;
}

/// For numbered columns, and names that a number from a table chooses.
template <class Container>
typename Container::value_type ElementOr(const Container& items, int index,
                                         typename Container::value_type fallback = {}) {
    return index >= 0 && index < std::ssize(items) ? items[static_cast<size_t>(index)] : fallback;
}

/// Many columns hold a list as "[a,b]".
inline std::string WithoutBrackets(std::string text) {
    std::erase_if(text, [](char c) { return c == '[' || c == ']'; });
    return text;
}

}  // namespace tarvex::data
