/*
 * Runs one script-made card over a page: Open closes the previous one, builds the new one through
 * the script module and starts a watch that checks each frame whether it is still open. The trees
 * of closed cards wait in leaving_ until they are gone, detached or hidden, which helps OnReport
 * to tell whose end is being reported.
 */
#include "game/toolkit/forms/equipment_card.h"

#include "game/data/items/equips_item_data.h"
#include "game/data/player/hero_data.h"
#include "game/toolkit/forms/child_window.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

void EquipmentCard::Open(DisplayNode& page, const Ref<UICompment>& formRoot, const Ref<data::HeroData>& wearer,
                         const Ref<data::EquipsItemData>& piece, int slot, bool slidesIn, const Action& onClosed) {
    Close();
    watch_.Restart();
    watch_.Every(0, [this, onClosed] {
        std::erase_if(leaving_, [](const Weak<DisplayNode>& left) {
            const Ref<DisplayNode> old = left.Lock();
            return !old || !old->Parent() || !old->Visible();
        });
        if (card && SaysItIsOpen(card).value_or(false)) flagCounts_ = true;
        if (IsOpen()) return;
        // All is cleared and the watch ended before onClosed runs, since that may open the next
        // card, which needs the watch.
        Forget();
        watch_.End();
        onClosed();
    });
    const Script script = Script::Module("script.State.StateEquip.EquipInfoUI");
    const Value opened = script.Call("new", formRoot, wearer, piece, slot, RefTo(&page));
    const auto tree = script.Call("Show", opened).As<Ref<DisplayNode>>();
    page.AddChild(tree);
    // The second half of a double tap is known by the window that the first has closed.
    if (tree) tree->uiOpen = true;
    module = script;
    card = opened;
    tree_ = tree;
    // A script may show the same tree each time.
    std::erase_if(leaving_, [&](const Weak<DisplayNode>& left) { return left.Lock() == tree; });
    script.Call("smooth", opened, slidesIn);
}

bool EquipmentCard::IsOpen() const {
    const Ref<DisplayNode> tree = tree_.Lock();
    if (!module || !card || (tree && !tree->Parent())) return false;
    // A flag of false counts only after flagCounts_ is set; before that a tree on the page is
    // enough. Without a flag the tree alone decides.
    return SaysItIsOpen(card).value_or(tree != nullptr) || (tree && !flagCounts_);
}

bool EquipmentCard::Close() {
    const bool wasOpen = IsOpen();
    // Copied because Forget empties both members before the script is called.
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
    // While an older card is still leaving, the report may be its own, so the current card is kept
    // and the watch decides.
    if (leaving_.empty()) Forget();
}

void EquipmentCard::Forget() {
    module = card = {};
    if (tree_.Lock()) leaving_.push_back(std::exchange(tree_, {}));
    flagCounts_ = false;
}

}  // namespace tarvex::ui
