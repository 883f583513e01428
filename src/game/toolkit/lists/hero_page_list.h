#pragma once

#include "game/toolkit/lists/vx_ui_collection.h"

namespace tarvex::ui {

/// Shows a long list a page at a time, in one row of nodes that every page reuses. The row runs from right to left, so
/// the *next* page lies towards the start of the data and the *last* page towards its end. Make it with `MakeRef`, and
/// `Show` it before anything else. Frame thread only.
template <class T>
class HeroPageList : public Object {
public:
    Multicast<const Ref<DisplayNode>&, const T&> OnItemTouchBegin, OnItemClick;
    /// With the data index.
    Multicast<const Ref<DisplayNode>&, const T&, int> OnItemLongClick;
    /// The gap between nodes.
    float XPadding = 0;
    /// Only stored.
    float YPadding = 0;

    HeroPageList(const Ref<DisplayNode>& parent, std::vector<T> data, Ref<VxUICollectionAdapter<T>> adapter,
                 int pageSize)
        : container_(parent), items_(std::move(data)), adapter_(std::move(adapter)), pageSize_(pageSize) {
        if (pageSize < 1) throw ArgumentException("A page needs room for an item");
    }

    /// Makes the nodes anew and shows the first items.
    void Show() {
        Dispose();
        for (int slot = 0; slot < pageSize_; ++slot) nodes_.push_back(adapter_->CreateItem());
        MoveTo(0);
    }

    void ShowIndex(int startIndex) {
        for (const Ref<DisplayNode>& node : nodes_) node->RemoveFromParent(false);
        for (int i = startIndex; i < PageEnd(startIndex); ++i) ShowItem(i);
    }

    bool HasNextPage() const { return position_ >= 1 && position_ < Count(items_); }
    bool HasLastPage() const { return position_ + pageSize_ < Count(items_); }

    void ShowNextPage() {
        if (position_ > 0) MoveTo(position_ - pageSize_);
    }

    void ShowLastPage() {
        if (HasLastPage()) MoveTo(position_ + pageSize_);
    }

    /// Stays on the page if that still has an item.
    void Refresh(std::vector<T> data) {
        items_ = std::move(data);
        MoveTo(position_ < Count(items_) ? position_ : Count(items_) - pageSize_);
    }

    /// Empty for an item that is not on the page.
    Ref<DisplayNode> GetDisplayNode(int index) const {
        return index >= position_ && index < PageEnd(position_) ? NodeOf(index) : nullptr;
    }

    /// Gives every other node of the page the unselected look.
    void ResetNodeStates(const Ref<DisplayNode>& currNode) {
        for (int i = position_; i < PageEnd(position_); ++i) {
            if (NodeOf(i) != currNode) adapter_->OnUnSelect(NodeOf(i), i);
        }
    }

    void Dispose() {
        for (const Ref<DisplayNode>& node : std::exchange(nodes_, {})) {
            node->RemoveFromParent(true);
            node->Dispose();
        }
    }

private:
    int PageEnd(int start) const { return std::min(Count(items_), start + pageSize_); }
    Ref<DisplayNode> NodeOf(int index) const { return At(nodes_, index % pageSize_); }

    void MoveTo(int position) {
        position_ = std::max(position, 0);
        ShowIndex(position_);
    }

    void ShowItem(int index) {
        const Ref<DisplayNode> node = NodeOf(index);
        adapter_->OnUnSelect(node, index);
        adapter_->ParseData(node, T(At(items_, index)), index);
        node->SetX(static_cast<float>(pageSize_ - 1 - index % pageSize_) * (node->Bounds()->width + XPadding));
        node->SetY(0);
        container_.Lock()->AddChild(node);

        const Ref<DisplayNode> clickable = adapter_->GetClickableNode(node);
        clickable->OnTouchBegin.Set(Forward(&HeroPageList::OnItemTouchBegin, index));
        clickable->OnTouchClick.Set(Forward(&HeroPageList::OnItemClick, index));
        clickable->OnLongTouch.Set(Forward(&HeroPageList::OnItemLongClick, index, index));
    }

    /// A touch handler that raises `event` with the node and the item, as they are then, and `more`.
    template <class Event, class... More>
    auto Forward(Event HeroPageList::* event, int index, More... more) {
        return [weak = WeakTo(this), event, index, more...](const Ref<DisplayNode>&) {
            const Ref<HeroPageList> list = weak.Lock();
            if (!list || index >= Count(list->items_)) return;
            ((*list).*event)(list->NodeOf(index), T(list->items_[index]), more...);
        };
    }

    Weak<DisplayNode> container_;
    std::vector<T> items_;
    Ref<VxUICollectionAdapter<T>> adapter_;
    int pageSize_;
    int position_ = 0;  ///< The data index at which the page starts.
    std::vector<Ref<DisplayNode>> nodes_;
};

}  // namespace tarvex::ui
