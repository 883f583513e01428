#pragma once

#include <string>

#include "core/util/ref.h"

namespace tarvex::data {
class DropItemInfo;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::protocol {
struct AttendantView;
}

namespace tarvex::game {

/// One of a hero's two places for an attendant, as it is at the moment: make another for each look at it.
struct AttendantSlot {
    static constexpr int kCount = 2;

    /// What it costs to draw another special attendant.
    struct Cost {
        /// Empty when the server names none that the tables know.
        Ref<data::DropItemInfo> item;
        int count = 0;

        int getHasNum() const;
        /// The markup of `text` in the colour of the item's quality.
        std::string InItsColour(const std::string& text) const;
    };

    AttendantSlot(const data::HeroData& host, int slotIndex);

    /// The name of this slot's control of that kind.
    std::string Control(const char* prefix) const { return prefix + std::to_string(index + 1); }
    Cost ResetCost() const;

    int index;
    /// Never empty: a slot of which the server says nothing is free.
    Ref<protocol::AttendantView> view;
    /// Empty while the slot is free, or names a hero whom the player lacks.
    Ref<data::HeroData> attendant;
    /// The host's level at which it opens.
    int openLevel;
    bool isOpen;
};

}  // namespace tarvex::game
