#include "game/toolkit/forms/equipment_card.h"

#include "game/data/items/equips_item_data.h"
#include "game/data/player/hero_data.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

void EquipmentCard::Open(DisplayNode& page, const Ref<UICompment>& formRoot, const Ref<data::HeroData>& wearer,
                         const Ref<data::EquipsItemData>& piece, int slot, bool slidesIn, const Action& onClosed) {
    Close();
    watch_.Restart();
    watch_.Every(0, [this, onClosed] {
        if (IsOpen()) return;
        Close();
        watch_.End();
        onClosed();
    });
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
    const Ref<DisplayNode> tree = tree_.Lock();
    if (!module || !card || (tree && !tree->Parent())) return false;
    const Value flag = card.Get("uiOpen");
    return flag.IsNull() ? tree != nullptr : flag.Boolean();
}

bool EquipmentCard::Close() {
    const bool wasOpen = IsOpen();
    const Script script = std::exchange(module, {}), closing = std::exchange(card, {});
    tree_ = {};
    if (wasOpen) script.Call("close", closing.Table());
    return wasOpen;
}

bool EquipmentCard::OnKeyUp(engine::Key key) const {
    if (!IsOpen()) return false;
    const Script script = module;
    script.Call("OnKeyUp", card.Table(), static_cast<int>(key));
    return true;
}

}  // namespace tarvex::ui
