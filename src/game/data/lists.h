#pragma once

#include <algorithm>
#include <vector>

#include "core/util/numbers.h"
#include "platform/engine/services/chance.h"

// Queries over the lists of shared entries that the player's data is made of. Where nothing fits, the answer is empty.

namespace tarvex::data {

template <class Entry, class Test>
Entry FirstThat(const std::vector<Entry>& list, Test test) {
    const auto found = std::ranges::find_if(list, test);
    return found == list.end() ? Entry() : *found;
}

template <class Entry, class Test>
std::vector<Entry> AllThat(const std::vector<Entry>& list, Test test) {
    std::vector<Entry> found;
    std::ranges::copy_if(list, std::back_inserter(found), test);
    return found;
}

template <class Entry>
bool Holds(const std::vector<Entry>& list, const Entry& entry) {
    return std::ranges::find(list, entry) != list.end();
}

template <class Entry>
void AddOnce(std::vector<Entry>& list, const Entry& entry) {
    if (!Holds(list, entry)) list.push_back(entry);
}

// These draw from the screens' generator, never from a battle's.

template <class Entry>
Entry AnyOf(const std::vector<Entry>& list) {
    return list.empty() ? Entry() : list[engine::Chance::Range(0, Count(list))];
}

/// Also removes it.
template <class Entry>
Entry TakeAnyOf(std::vector<Entry>& list) {
    if (list.empty()) return {};
    const auto drawn = list.begin() + engine::Chance::Range(0, Count(list));
    Entry entry = std::move(*drawn);
    list.erase(drawn);
    return entry;
}

}  // namespace tarvex::data
