/*
 * Builds a list's nodes, wires their touches and keeps the selection as data indexes. `Attach`
 * binds the adapter and container and ends in `Update`, which by default creates, fills and places
 * one node per item. A touch comes back with its slot, is turned into a data index, changes the
 * selection if it is a click, and is then raised as an event. Adapters and handlers may rebuild,
 * shorten or release the list in the middle of this, so the code holds references to itself, walks
 * copies and checks indexes again after such calls.
 */
#include "game/toolkit/lists/collection_view.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "core/text/number_text.h"

namespace tarvex::ui {

void CollectionView::Attach(Ref<ItemNodeAdapter> adapter, const Ref<DisplayNode>& container) {
    // Taken before the earlier container lets go, since its handler may hold the last reference to
    // the list. The same strong capture below makes the new container an owner.
    const Ref<CollectionView> self = RefTo(this);
    if (const Ref<DisplayNode> earlier = Container()) earlier->OnDisposed.RemoveAll(this);
    adapter_ = std::move(adapter);
    container_ = container;
    if (container) container->OnDisposed.Add(this, [self] { self->Release(); });
    AfterInit();
}

void CollectionView::Release() {
    Clear();
    adapter_ = {};
    container_ = {};
}

void CollectionView::LeaveContainer() {
    // Removing the handler destroys the reference it captured, which may be the last one.
    const Ref<CollectionView> keepAlive = RefTo(this);
    if (const Ref<DisplayNode> container = Container()) container->OnDisposed.RemoveAll(this);
    Clear();
    container_ = {};
}

// ---- The nodes ----

void CollectionView::Update() {
    if (!adapter_) return;
    const Ref<CollectionView> keepAlive = RefTo(this);
    if (IsSortable) {
        SortItems();
        // Sorting moves the items, so the stored indexes would now point at different ones.
        selected_.clear();
    }
    UpdateList();
}

void CollectionView::UpdateList() {
    Clear();
    for (int i = 0; i < ItemCount(); ++i) {
        const Ref<DisplayNode> node = AppendNode();
        // Filled before it is placed, so `ShowChild` sees the size that the node has with its
        // content. Touches are wired after the loop, when all the slots exist.
        ShowItem(node, i);
        ShowChild(node, i);
    }
    UpateChildrenEvent();
}

Ref<DisplayNode> CollectionView::CreateNode() const {
    Ref<DisplayNode> node = Adapter()->CreateItem();
    if (!node) throw NullReferenceException("The list's adapter made no item node");
    return node;
}

Ref<DisplayNode> CollectionView::AppendNode() {
    Ref<DisplayNode> node = CreateNode();
    nodes_.push_back(node);
    return node;
}

void CollectionView::ShowItem(const Ref<DisplayNode>& node, int dataIndex) {
    // A recycled node may have failed for an earlier item.
    if (std::erase(failed_, node) > 0) node->SetVisible(true);
    // One bad item is logged and hidden, and the rest of the list is still built.
    if (CatchAndLog("A list's item", [&] { FillNode(node, dataIndex); })) return;
    node->SetVisible(false);
    failed_.push_back(node);
}

Ref<DisplayNode> CollectionView::GetNodeAt(int index) const {
    return index >= 0 && index < Count(nodes_) ? nodes_[index] : nullptr;
}

Ref<DisplayNode> CollectionView::NodeShowing(int globalIndex) const {
    const int slot = GlobalToVisible(globalIndex);
    // Mapping there and back tells whether the slot shows this very item. If item 7 maps to slot 2
    // while that slot shows item 2, the answer is empty.
    return VisibleToGlobal(slot) == globalIndex ? GetNodeAt(slot) : nullptr;
}

void CollectionView::SetLongTouchTime(float seconds) {
    for (const Ref<DisplayNode>& node : nodes_) node->SetLongTouchTime(seconds);
}

void CollectionView::Dispose(bool dispose) {
    failed_.clear();
    // The member is emptied first, so code that runs during the removal finds an empty list and
    // not half-disposed nodes. With `dispose` false the nodes live on for others who hold them,
    // but the list forgets them.
    for (const Ref<DisplayNode>& node : std::exchange(nodes_, {})) {
        node->RemoveFromParent(dispose);
        if (dispose) node->Dispose();
    }
}

void CollectionView::ClearDispose() {
    failed_.clear();
    for (const Ref<DisplayNode>& node : std::exchange(nodes_, {})) node->Dispose();
}

// ---- Touches ----

void CollectionView::UpateChildrenEvent() {
    static constexpr std::pair<DisplayNode::TouchHandler DisplayNode::*, ItemEvent> kTouches[] = {
        {&DisplayNode::OnTouchClick, ItemEvent::Click},    {&DisplayNode::OnTouchBegin, ItemEvent::TouchBegin},
        {&DisplayNode::OnTouchEnd, ItemEvent::TouchStop},  {&DisplayNode::OnTouchOut, ItemEvent::TouchOut},
        {&DisplayNode::OnTouchMove, ItemEvent::TouchMove}, {&DisplayNode::OnLongTouch, ItemEvent::LongTouch}};
    for (int slot = 0; slot < Count(nodes_); ++slot) {
        const Ref<DisplayNode> clickable = Adapter()->GetClickableNode(GetNodeAt(slot));
        if (!clickable) continue;
        for (const auto& [handlers, event] : kTouches) {
            ((*clickable).*handlers).Set([weak = WeakTo(this), event = event, slot](const Ref<DisplayNode>&) {
                if (const Ref<CollectionView> view = weak.Lock()) view->OnItemTouch(event, slot);
            });
        }
    }
}

void CollectionView::OnItemTouch(ItemEvent event, int slot) {
    const Ref<DisplayNode> node = GetNodeAt(slot);
    if (!node) return;
    // The selection changes before the click is raised, so click handlers see the new state. The
    // index is worked out and checked afterwards, as a selection handler may have shortened the
    // data.
    if (event == ItemEvent::Click) UpdateSelect(slot);
    if (const int index = VisibleToGlobal(slot); HasItem(index)) Raise(event, node, index);
}

// ---- The selection ----

bool CollectionView::isSelect(int itemIndex) const {
    return std::ranges::find(selected_, itemIndex) != selected_.end();
}

void CollectionView::UpdateSelect(int visibleIndex) {
    if (const Ref<DisplayNode> node = GetNodeAt(visibleIndex)) SelectStep(VisibleToGlobal(visibleIndex), node);
}

void CollectionView::Select(int dataIndex) {
    SelectStep(dataIndex, NodeShowing(dataIndex));
}

void CollectionView::SelectStep(int index, const Ref<DisplayNode>& node) {
    // In a list that is not selectable, only an item already selected gets past this.
    if (!HasItem(index) || (!IsSelectable && !isSelect(index))) return;
    const Ref<CollectionView> keepAlive = RefTo(this);
    if (IsToggleable && isSelect(index)) {
        // Erased before the announcement, so handlers already find it unselected.
        std::erase(selected_, index);
        return Announce(ItemEvent::UnSelect, node, index);
    }
    if (!IsMultiSelect) {
        // Walks a copy because handlers may change the selection. With item 2 selected, choosing 5
        // announces UnSelect 2 and then Select 5; choosing 2 again without toggling announces
        // UnSelect 2 and Select 2.
        for (const int earlier : std::vector(selected_)) {
            Announce(ItemEvent::UnSelect, GetNodeAt(GlobalToVisible(earlier)), earlier);
        }
        selected_.clear();
    }
    if (!HasItem(index)) return;  // A handler has shortened the data.
    // With multiple selection the item may be in already. It is not added twice, but Select is
    // announced again.
    if (!isSelect(index)) selected_.push_back(index);
    Announce(ItemEvent::Select, NodeShowing(index), index);
}

void CollectionView::Announce(ItemEvent change, const Ref<DisplayNode>& node, int index, bool triggerEvent) {
    // The adapter is told first, and only if there is a node to restyle; the event goes out even
    // without one. The local reference keeps the adapter alive if its own call releases the list.
    if (const Ref<ItemNodeAdapter> adapter = adapter_; adapter && node && HasItem(index)) {
        if (change == ItemEvent::Select) {
            adapter->OnSelect(node, index);
        } else {
            adapter->OnUnSelect(node, index);
        }
    }
    if (triggerEvent && HasItem(index)) Raise(change, node, index);
}

void CollectionView::UnSelect(int dataIndex) {
    if (!HasItem(dataIndex)) return;
    std::erase(selected_, dataIndex);
    // The adapter restores the node's look even if the item was not selected.
    Announce(ItemEvent::UnSelect, NodeShowing(dataIndex), dataIndex, false);
}

void CollectionView::UpdateSelectWithoutUpdate(int globalIndex) {
    if (!HasItem(globalIndex)) return EngineLog::Error("outside " + NumberText(globalIndex));
    const bool wasSelected = isSelect(globalIndex);
    if (!wasSelected && !IsSelectable) {
        return EngineLog::Error("!mSelectable remove " + NumberText(globalIndex));
    }
    // Follows the rules of `SelectStep` on the stored indexes alone. With 2 selected, passing 5
    // leaves just 5 in single mode and 2, 5 in multiple mode; passing 2 with toggling on leaves
    // none.
    if (IsToggleable && wasSelected) {
        std::erase(selected_, globalIndex);
    } else if (!IsMultiSelect) {
        selected_.assign(1, globalIndex);
    } else if (!wasSelected) {
        selected_.push_back(globalIndex);
    }
}

void CollectionView::UpdateSelectState(bool triggerEvent) {
    const Ref<CollectionView> keepAlive = RefTo(this);
    for (const int index : std::vector(selected_)) {
        // Selected items that no node shows are passed over, without an event.
        if (const Ref<DisplayNode> node = NodeShowing(index)) Announce(ItemEvent::Select, node, index, triggerEvent);
    }
}

}  // namespace tarvex::ui
