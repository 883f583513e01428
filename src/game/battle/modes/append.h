/*
 * Joins lists by copying one's entries to the other's end.
 */
#pragma once

#include <vector>

namespace tarvex::battle {

// Both must be different vectors, since insert may not read from the vector it grows.
template <class Entry>
void Append(std::vector<Entry>& list, const std::vector<Entry>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

}  // namespace tarvex::battle
