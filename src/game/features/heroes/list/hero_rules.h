#pragma once

// Which heroes the lists show, in what order, and how the keys move among them.

#include <string>

#include "core/util/ref.h"
#include "platform/engine/input/key.h"

namespace tarvex::data {
class HeroData;
}  // namespace tarvex::data

namespace tarvex::game {

/// The first five are the tabs of the hero list, in their order; the last two those of its awakening list.
enum class HeroListKind { OnField, Attendants, Partners, IdleOrRecruitable, NotObtained, MayAwaken, Awakened };

bool IsOfKind(const data::HeroData& hero, HeroListKind kind);
/// The player does not own it, but has the soul stones.
bool IsRecruitable(const data::HeroData& hero);
int SoulsHeld(const data::HeroData& hero);
/// The item that is the hero's soul stone.
std::string SoulItemOf(const data::HeroData& hero);

/// The order of the hero list: heroes with a duty, those that can be recruited, idle ones, partners, and the rest.
bool PrecedesInList(const data::HeroData& a, const data::HeroData& b);
/// The order of the pill picker, where those that can be recruited lead and attendants follow the idle ones.
bool PrecedesInPicker(const data::HeroData& a, const data::HeroData& b);

inline constexpr int kHeroColumns = 2;
/// The position of the keys' focus while the tabs beside the grid have it.
inline constexpr int kFocusOnTabs = -1;

/// Where a key takes the focus from a position in a grid of `count` heroes.
int StepInHeroGrid(int position, engine::Key key, int count);
constexpr int RowsFor(int count, int columns) {
    return (count + columns - 1) / columns;
}

}  // namespace tarvex::game
