/*
 * Registers the types of the item screens and makes the forms that other features open. The Make
 * functions return new objects as their base types, so callers need not know the concrete classes.
 */
#include "game/features/items/items.h"

#include "game/features/items/bag/bag_view_ui.h"
#include "game/features/items/equipment/equip_genghuan_list.h"
#include "game/features/items/equipment/equipment.h"
#include "game/features/items/small_forms.h"

namespace tarvex::game {

void RegisterItems() {
    DescribeEquipViewUI();
    DescribeStrengthening();
    DescribeReforging();
    DescribeEquipDetails();
    DescribeSuitPanel();
    DescribeRecruitEquipInfoUI();
    EquipGengHuanList::Describe();
}

Ref<ui::VxUIFormBase> MakeBag() {
    return MakeRef<BagViewUI>();
}

Ref<ui::VxUIFormBase> MakeMerchant() {
    return MakeRef<ShopViewUI>();
}

Ref<ui::SlidingPanel> MakeEquipChooseList(bool putOn, std::function<void()> onClose, std::function<void()> onSuccess,
                                          protocol::EquipType kind, const Ref<data::HeroData>& hero,
                                          bool isBlankClick) {
    // Turns a plain action into a click handler that drops the sender. An empty action gives an
    // empty handler, since a wrapper around it would look set and throw when called.
    const auto withoutSender = [](std::function<void()> action) -> ClickHandler {
        if (!action) return {};
        return [action = std::move(action)](const Ref<ui::DisplayNode>&) { action(); };
    };
    return MakeRef<EquipGengHuanList>(putOn, withoutSender(std::move(onClose)), withoutSender(std::move(onSuccess)),
                                      kind, hero, isBlankClick);
}

}  // namespace tarvex::game
