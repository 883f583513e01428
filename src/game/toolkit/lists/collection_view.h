#pragma once

#include <vector>

#include "core/util/numbers.h"
#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// The part of an adapter that does not depend on the type of the items.
class ItemNodeAdapter : public Object {
public:
    virtual Ref<DisplayNode> CreateItem() { return {}; }
    /// The node that takes the item's touches; empty for an item that takes none.
    virtual Ref<DisplayNode> GetClickableNode(const Ref<DisplayNode>& item) { return item; }
    virtual void OnSelect(const Ref<DisplayNode>& /*item*/, int /*index*/) {}
    virtual void OnUnSelect(const Ref<DisplayNode>& /*item*/, int /*index*/) {}
    /// The cell that asks for another page.
    virtual Ref<DisplayNode> CreateMoreButton(Ref<DisplayNode>& /*clickableNode*/) { return {}; }
};

/// The nodes, the selection and the touches of a list. Subclasses place the nodes, and `VxUICollection` adds the items.
///
/// A *global* index is a position in the data, a *visible* one (a slot) a position among the nodes; they differ only
/// where nodes are recycled. Adapters and events always get the global one. Any of them may rebuild or dispose the
/// list. Make lists with `MakeRef`: the container keeps its list alive, and releases it when it is disposed.
/// Frame thread only.
class CollectionView : public Object {
public:
    // Set these before the list is filled.
    float ItemPaddingX = 0;
    float ItemPaddingY = 0;
    bool IsSelectable = true;
    /// Every update sorts the data with the adapter, and so drops the selection.
    bool IsSortable = false;
    /// Touching a selected item unselects it.
    bool IsToggleable = false;
    bool IsMultiSelect = false;
    /// How many items fit into the view of a recycling list.
    int VisibleItemNum = 0;

    /// Builds the nodes anew. It does not give the selected ones their look back: see `UpdateSelectState`.
    void Update();

    // The nodes
    const std::vector<Ref<DisplayNode>>& GetAllChildren() const { return nodes_; }
    /// By slot; empty outside the list.
    Ref<DisplayNode> GetNodeAt(int index) const;
    virtual int VisibleToGlobal(int visibleIndex) const { return visibleIndex; }
    virtual int GlobalToVisible(int globalIndex) const { return globalIndex; }
    bool isItemVisible(int globalIndex) const { return static_cast<bool>(NodeShowing(globalIndex)); }
    /// For the nodes that exist now.
    void SetLongTouchTime(float seconds);
    /// Takes the nodes out of their parents. The data and the selection stay.
    virtual void Dispose(bool dispose);
    void Clear() { Dispose(true); }
    /// Disposes the nodes where they are.
    void ClearDispose();

    // The selection. Indexes outside the data are ignored.
    bool isSelect(int itemIndex) const;
    /// What a touch on a slot does.
    void UpdateSelect(int visibleIndex);
    /// The same by data index. The event of an item that is out of view has no node.
    void Select(int dataIndex);
    /// Raises no event.
    void UnSelect(int dataIndex);
    /// These two tell neither the adapter nor the handlers.
    void UpdateSelectWithoutUpdate(int globalIndex);
    void clearAllSelectedItems() { selected_.clear(); }
    /// Gives the selected nodes their look.
    void UpdateSelectState(bool triggerEvent);

protected:
    enum class ItemEvent { Click, TouchBegin, TouchStop, TouchOut, TouchMove, LongTouch, Select, UnSelect };

    // The items
    virtual int ItemCount() const = 0;
    virtual void SortItems() = 0;
    virtual void FillNode(const Ref<DisplayNode>& node, int dataIndex) = 0;
    virtual void Raise(ItemEvent event, const Ref<DisplayNode>& node, int dataIndex) = 0;
    /// Drops the adapter and the handlers, which may well hold the list.
    virtual void Release();
    /// Lets go of the nodes and the container, so that only its owner keeps the list. `Init` may give it another.
    void LeaveContainer();

    // The layout
    virtual void AfterInit() { Update(); }
    virtual void UpdateList();
    virtual void ShowChild(const Ref<DisplayNode>& /*item*/, int /*index*/) {}

    void Attach(Ref<ItemNodeAdapter> adapter, const Ref<DisplayNode>& container);
    Ref<ItemNodeAdapter> Adapter() const { return adapter_; }
    Ref<DisplayNode> Container() const { return container_.Lock(); }
    bool HasItem(int dataIndex) const { return dataIndex >= 0 && dataIndex < ItemCount(); }
    /// In the order in which they were selected.
    const std::vector<int>& SelectedIndexes() const { return selected_; }
    /// Throws when the adapter makes none.
    Ref<DisplayNode> CreateNode() const;
    /// A new node in the next slot.
    Ref<DisplayNode> AppendNode();
    /// Fills the node. If that fails, the cell stays empty.
    void ShowItem(const Ref<DisplayNode>& node, int dataIndex);
    /// Replaces the touch handlers of every item.
    void UpateChildrenEvent();

private:
    Ref<DisplayNode> NodeShowing(int globalIndex) const;
    void SelectStep(int index, const Ref<DisplayNode>& node);
    void Announce(ItemEvent change, const Ref<DisplayNode>& node, int index, bool triggerEvent = true);
    void OnItemTouch(ItemEvent event, int slot);

    Ref<ItemNodeAdapter> adapter_;
    Weak<DisplayNode> container_;
    std::vector<Ref<DisplayNode>> nodes_;
    std::vector<Ref<DisplayNode>> failed_;  ///< Hidden until they show another item.
    std::vector<int> selected_;
};

}  // namespace tarvex::ui
