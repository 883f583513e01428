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
        if (const Ref<DisplayNode> old = leaving_.Lock(); old && !(old->Parent() && old->Visible())) leaving_ = {};
        if (card && card.Get("uiOpen").Boolean()) flagCounts_ = true;
        if (IsOpen()) return;
        Forget();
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
    // A script may show the same tree each time.
    if (leaving_.Lock() == tree) leaving_ = {};
    script.Call("smooth", opened, slidesIn);
}

bool EquipmentCard::IsOpen() const {
    const Ref<DisplayNode> tree = tree_.Lock();
    if (!module || !card || (tree && !tree->Parent())) return false;
    const Value flag = card.Get("uiOpen");
    return flag.Boolean() || (tree && (flag.IsNull() || !flagCounts_));
}

bool EquipmentCard::Close() {
    const bool wasOpen = IsOpen();
    const Script script = module, closing = card;
    Forget();
    if (wasOpen) script.Call("close", closing.Table());
    return wasOpen;
}

bool EquipmentCard::OnKeyUp(engine::Key key) {
    if (!IsOpen()) return false;
    flagCounts_ = true;
    const Script script = module;
    script.Call("OnKeyUp", card.Table(), static_cast<int>(key));
    return true;
}

void EquipmentCard::OnReport() {
    if (!leaving_.Lock()) Forget();
}

void EquipmentCard::Forget() {
    module = card = {};
    if (tree_.Lock()) leaving_ = std::exchange(tree_, {});
    flagCounts_ = false;
}

}  // namespace tarvex::ui
