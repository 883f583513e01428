#pragma once

#include <array>

#include "game/data/items/equips_item_data.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::ui {
class UICompment;
class UIImageBox;
class VxUIIcon88;
}  // namespace tarvex::ui

// A hero's six equipment slots, numbered as in `HeroData::equips`.
namespace tarvex::game {

inline constexpr int kSlotCount = data::kEquipSlots, kSlotsPerRow = 3;
/// For a treasure, or for a horse if the hero rides.
inline constexpr int kLastSlot = kSlotCount - 1;
/// Head, clothes and decoration above weapon, shoes and the last slot.
inline constexpr std::array<int, kSlotCount> kSlotsInReadingOrder = {0, 2, 1, 4, 3, 5};

bool Rides(const data::HeroData& hero);
/// What is no slot counts as the head's.
protocol::EquipType getETByPos(const data::HeroData& hero, int slot);
/// Whether the bag has a piece for it that nobody wears.
bool HasFreePieceFor(const data::HeroData& hero, int slot);
/// Whether the hero wears every piece of a suit to which this one belongs.
bool CompletesSuit(const data::HeroData& hero, const data::EquipsItemData& piece);

/// How far the role's level lets a piece be strengthened.
int StrengthCap();
/// The gold that takes all that the hero wears to that level.
int64_t StrengtheningCost(const data::HeroData& hero, int cap);

/// Shows a piece with its level, and the mark of one that can be strengthened further, in the size of `slot`.
void ShowPiece(ui::VxUIIcon88& icon, const Ref<data::EquipsItemData>& piece, const ui::UICompment& slot);
/// Gives an image the animation of that name from the folder of effects.
void LoadSprite(ui::UIImageBox& image, const std::string& name);

}  // namespace tarvex::game
