#pragma once

#include "core/util/hash_map.h"

namespace tarvex::data {

/// Puts an entry so that a walk meets it last. A plain `Put` would take the place of the one it replaces, or fill a
/// gap.
template <class K, class V>
void PutLast(HashMap<K, V>& map, K key, V value) {
    HashMap<K, V> ordered;
    for (const auto& [otherKey, otherValue] : map) {
        if (otherKey != key) ordered.Add(otherKey, otherValue);
    }
    ordered.Add(std::move(key), std::move(value));
    map.swap(ordered);
}

}  // namespace tarvex::data
