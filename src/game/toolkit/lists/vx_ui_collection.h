#pragma once

#include <algorithm>
#include <list>

#include "game/toolkit/lists/collection_view.h"

namespace tarvex::ui {

/// What a screen gives a list: how to make an item's node, fill it and show that it is selected.
template <class T>
class VxUICollectionAdapter : public ItemNodeAdapter {
public:
    virtual void ParseData(const Ref<DisplayNode>& /*item*/, const T& /*data*/, int /*dataIndex*/) {}
    /// Negative when `item1` comes first.
    virtual int Compare(const T& /*item1*/, const T& /*item2*/) { return 0; }
};

/// A list of items of type `T`, shown through an adapter in the layout `View`; grids.h and recycling_grids.h name the
/// combinations. Every change of the data builds all nodes anew.
///
///     const auto grid = MakeRef<VxUIVCoolScrollGrid<Ref<HeroData>>>();
///     grid->SetColumnNum(2);
///     grid->VisibleItemNum = 8;
///     grid->OnItemClick.Add(...);
///     grid->Init(heroes, MakeRef<HeroAdapter>(), pane);
template <class T, class View = CollectionView>
class VxUICollection : public View {
public:
    /// (item node, item, data index)
    using ItemEventHandler = Multicast<const Ref<DisplayNode>&, const T&, int>;

    /// Raised after the selection has had its turn, even when that refused the touch.
    ItemEventHandler OnItemClick;
    ItemEventHandler OnItemTouchBegin, OnItemTouchStop, OnItemTouchOut, OnItemTouchMove, OnItemLongTouch;
    ItemEventHandler OnItemSelect, OnItemUnSelect;

    void Init(std::vector<T> data, Ref<VxUICollectionAdapter<T>> adapter, const Ref<DisplayNode>& container) {
        items_ = std::move(data);
        this->Attach(std::move(adapter), container);
    }

    // The items
    const std::vector<T>& GetAll() const { return items_; }
    /// Changes show at the next `Update`.
    std::vector<T>& GetAll() { return items_; }
    /// The type's default outside the data.
    T Get(int dataIndex) const { return this->HasItem(dataIndex) ? items_[dataIndex] : T(); }
    /// -1 when no item equals it.
    int GetIndex(const T& data) const {
        const auto found = std::ranges::find(items_, data);
        return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
    }
    void Add(const T& item) { AddRange({item}); }
    void AddRange(std::vector<T> items) {
        items_.insert(items_.end(), items.begin(), items.end());
        this->Update();
    }
    /// The selected indexes do not follow the items that move up.
    void Remove(const T& item) {
        if (Erase(item)) this->Update();
    }
    void RemoveSelected() {
        for (const T& item : GetSelectedItems()) Erase(item);
        this->clearAllSelectedItems();
        this->Update();
    }
    void ResetData(std::vector<T> data) {
        items_ = std::move(data);
        this->clearAllSelectedItems();
        this->Update();
    }

    // The selection by item
    std::vector<T> GetSelectedItems() const {
        std::vector<T> items;
        for (const int index : this->SelectedIndexes()) {
            if (this->HasItem(index)) items.push_back(items_[index]);
        }
        return items;
    }
    /// The item that was selected before is not told.
    void SelectItem(const T& data) { SelectMulti({data}, true); }
    /// Stops, without showing the new selection, at the first item that the list lacks.
    void SelectMulti(const std::vector<T>& items, bool triggerEvent) {
        for (const T& item : items) {
            const int index = GetIndex(item);
            if (index < 0) return;
            this->UpdateSelectWithoutUpdate(index);
        }
        this->UpdateSelectState(triggerEvent);
    }
    void UnSelectItem(const T& data) { this->UnSelect(GetIndex(data)); }

    /// Jumps to an item, in the layouts that can.
    void ShowAt(const T& data)
        requires requires(View& view) { view.ShowAtIndex(0); }
    {
        this->ShowAtIndex(GetIndex(data));
    }

protected:
    using ItemEvent = typename View::ItemEvent;

    int ItemCount() const override { return Count(items_); }

    void SortItems() override {
        // A merge sort stays within the data even when a script's comparison contradicts itself.
        std::list<T> sorted(items_.begin(), items_.end());
        sorted.sort([adapter = TypedAdapter()](const T& a, const T& b) { return adapter->Compare(a, b) < 0; });
        items_.assign(sorted.begin(), sorted.end());
    }

    void FillNode(const Ref<DisplayNode>& node, int dataIndex) override {
        TypedAdapter()->ParseData(node, Get(dataIndex), dataIndex);
    }

    void Raise(ItemEvent event, const Ref<DisplayNode>& node, int dataIndex) override {
        (this->*kEvents[static_cast<int>(event)])(node, Get(dataIndex), dataIndex);
    }

    void Release() override {
        for (const auto event : kEvents) (this->*event).Clear();
        View::Release();
    }

private:
    /// In the order of `ItemEvent`.
    static constexpr ItemEventHandler VxUICollection::* kEvents[] = {
        &VxUICollection::OnItemClick,    &VxUICollection::OnItemTouchBegin, &VxUICollection::OnItemTouchStop,
        &VxUICollection::OnItemTouchOut, &VxUICollection::OnItemTouchMove,  &VxUICollection::OnItemLongTouch,
        &VxUICollection::OnItemSelect,   &VxUICollection::OnItemUnSelect};

    Ref<VxUICollectionAdapter<T>> TypedAdapter() const {
        return std::static_pointer_cast<VxUICollectionAdapter<T>>(this->Adapter());
    }

    bool Erase(const T& item) {
        const int index = GetIndex(item);
        if (index >= 0) items_.erase(items_.begin() + index);
        return index >= 0;
    }

    std::vector<T> items_;
};

}  // namespace tarvex::ui
