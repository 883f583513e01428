#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/util/ref.h"
#include "core/util/stack_room.h"

namespace tarvex::zone {

/// The texts of the items with a separator between them. A null item shows as nothing.
template <class T>
std::string JoinTexts(const std::vector<Ref<T>>& items, std::string_view separator) {
    RequireStackRoom();
    std::string text;
    for (const auto& item : items) {
        if (&item != &items.front()) text += separator;
        if (item) text += item->ToString();
    }
    return text;
}

}  // namespace tarvex::zone
