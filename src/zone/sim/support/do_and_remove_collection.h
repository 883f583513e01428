#pragma once

#include <algorithm>
#include <ranges>
#include <vector>

namespace tarvex::zone::DoAndRemoveCollection {

/// Calls `test` once for every element, then removes by value those for which it returned true, so `test` sees the
/// whole collection throughout. Lists are walked from last to first, sets in their own order. Allocates only when
/// there is something to remove.
template <class Collection, class DoAndTest>
void UpdateAndRemove(Collection& list, DoAndTest test) {
    std::vector<typename Collection::value_type> done;
    const auto walk = [&](auto&& elements) {
        for (auto& element : elements) {
            if (test(element)) done.push_back(element);
        }
    };
    if constexpr (requires { list.back(); }) {
        walk(std::views::reverse(list));
    } else {
        walk(list);
    }
    for (const auto& element : done) {
        if (const auto found = std::ranges::find(list, element); found != list.end()) list.erase(found);
    }
}

}  // namespace tarvex::zone::DoAndRemoveCollection
