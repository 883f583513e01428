#pragma once

// The bag, the smithy and the equipment lists.
// The shell and the neighbours include only this header.

#include <cstdint>
#include <functional>

#include "core/util/ref.h"

namespace tarvex::data {
class HeroData;
}  // namespace tarvex::data
namespace tarvex::protocol {
enum class EquipType : int32_t;
}
namespace tarvex::ui {
class SlidingPanel;
class VxUIFormBase;
}  // namespace tarvex::ui

namespace tarvex::game {

void RegisterItems();

// The forms of three screens, not yet shown.
Ref<ui::VxUIFormBase> MakeBag();
Ref<ui::VxUIFormBase> MakeEquipmentBag();
Ref<ui::VxUIFormBase> MakeMerchant();

/// The list from which the player picks a piece for one slot of a hero; the caller adds it to its page. `putOn` gives
/// it a title, and tabs at its side. With `isBlankClick` a tap beside it closes it. Both handlers are optional.
Ref<ui::SlidingPanel> MakeEquipChooseList(bool putOn, std::function<void()> onClose, std::function<void()> onSuccess,
                                          protocol::EquipType kind, const Ref<data::HeroData>& hero, bool isBlankClick);

}  // namespace tarvex::game
