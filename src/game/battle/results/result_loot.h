#pragma once

#include <vector>

#include "core/util/ref.h"

namespace tarvex::protocol {
struct ItemView;
}

namespace tarvex::battle {

/// What a battle has brought, as its result shows it.
struct ResultLoot {
    using Items = std::vector<Ref<protocol::ItemView>>;

    /// Whether the entries of one kind of item share an icon.
    enum class Repeats { Apart, Merged };

    /// Reads the server's list up to its first empty entry, and leaves out what the tables lack. The entries are
    /// copied.
    ResultLoot(const Items& items, Repeats repeats);

    // For the tutorial, which points at the first icon. The last such drop comes first.
    void sortFormationBuffItems();
    /// Helmets, that is.
    void sortEquipItems();

    int exp = 0;
    int gold = 0;
    /// One for each icon. Pieces of equipment and formation buffs come one by one.
    Items list_items;
};

}  // namespace tarvex::battle
