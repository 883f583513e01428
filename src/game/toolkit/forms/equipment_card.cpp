#include "game/toolkit/forms/equipment_card.h"

#include "game/data/items/equips_item_data.h"
#include "game/data/player/hero_data.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

void EquipmentCard::Open(DisplayNode& page, const Ref<UICompment>& formRoot, const Ref<data::HeroData>& wearer,
                         const Ref<data::EquipsItemData>& piece, int slot, bool slidesIn) {
    Close();
    const Script script = Script::Module("script.State.StateEquip.EquipInfoUI");
    const Value opened = script.Call("new", formRoot, wearer, piece, slot, RefTo(&page));
    const auto tree = script.Call("Show", opened).As<Ref<DisplayNode>>();
    page.AddChild(tree);
    module = script;
    card = opened;
    tree_ = tree;
    script.Call("smooth", opened, slidesIn);
}

bool EquipmentCard::IsOpen() const {
    const Value flag = card ? card.Get("uiOpen") : Value();
    return module && (flag.IsNull() || flag.Boolean());
}

bool EquipmentCard::Close() {
    const bool wasOpen = IsOpen();
    const Script script = std::exchange(module, {}), closing = std::exchange(card, {});
    const Ref<DisplayNode> tree = std::exchange(tree_, {}).Lock();
    const int before = leaving_++;
    if (wasOpen) script.Call("close", closing.Table());
    // One that has left at once has reported, or never will.
    if (!tree || !tree->Parent()) leaving_ = before;
    return wasOpen;
}

bool EquipmentCard::OnKeyUp(engine::Key key) {
    if (!module) return false;
    const Script script = module;
    if (IsOpen()) script.Call("OnKeyUp", card.Table(), static_cast<int>(key));
    if (!IsOpen()) Close();
    return true;
}

void EquipmentCard::OnReport() {
    if (leaving_ > 0) {
        --leaving_;
    } else {
        module = card = {};
        tree_ = {};
    }
}

}  // namespace tarvex::ui
