#pragma once

#include <utility>
#include <vector>

#include "core/util/ref.h"

namespace tarvex {
class Random;
}

namespace tarvex::zone {

class DropItem;
class DropItemList;
class InstanceZone;
class ItemTemplate;

/// Rolls the drop lists of one unit. Each list keeps the order that its last roll shuffled it into.
class DropItemGenerator {
public:
    using Dropped = std::pair<Ref<ItemTemplate>, Ref<DropItem>>;

    explicit DropItemGenerator(const std::vector<Ref<DropItemList>>& drops);

    /// Rolls each list once, and gives one pair for every item that falls. Unknown templates drop nothing.
    std::vector<Dropped> Drop(const InstanceZone& zone, Random& random);

private:
    using DropList = std::vector<Ref<DropItem>>;

    /// At most one entry. Draws once for each entry and once more.
    static Ref<DropItem> DropOnce(DropList& items, Random& random);

    std::vector<DropList> drops_;
};

}  // namespace tarvex::zone
