/*
 * Opens the lists to scripts in both directions. Going in, `DescribeLuaLists` registers the two
 * script lists and their base, and small lambdas translate the script's arguments first: an item
 * passes through `Known`, so that a bare value finds the pair that holds it. Going out, the list
 * asks its adapter for nodes, content, order and looks, and the adapter forwards the question to
 * the script's table. A method that the table lacks answers null, and what null then means differs
 * by operation.
 */
#include "game/toolkit/lists/lua_lists.h"

#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"

namespace tarvex::ui {
namespace {

// Null and values of other types come back as an empty reference, so a script that makes no node
// gives the list none, rather than a failed cast.
Ref<DisplayNode> AsNode(const Value& value) {
    return value.To<DisplayNode>() ? value.As<Ref<DisplayNode>>() : nullptr;
}

// Null is settled before the type is asked for. It counts as no number, so `Select` and `UnSelect`
// treat it as an item.
bool IsNumber(const Value& value) {
    if (value.IsNull()) return false;
    const TypeKind kind = value.GetType().Kind();
    return kind == TypeKind::Integer || kind == TypeKind::Real;
}

// Holds what does not depend on the item type. Both script lists name `CollectionView` as their
// base, so these members are described just once.
void DescribeView() {
    using T = CollectionView;
    Class<T>("VxUICollection")
        .Field("ItemPaddingX", &T::ItemPaddingX)
        .Field("ItemPaddingY", &T::ItemPaddingY)
        .Field("IsSelectable", &T::IsSelectable)
        .Field("IsSortable", &T::IsSortable)
        .Field("IsToggleable", &T::IsToggleable)
        .Field("IsMultiSelect", &T::IsMultiSelect)
        .Field("VisibleItemNum", &T::VisibleItemNum)
        .WriteOnly("LongTouchTime", &T::SetLongTouchTime)
        .Method("Update", &T::Update)
        .Method("GetAllChildren", [](T& self) { return Live(self.GetAllChildren()); })
        .Method("GetNodeAt", &T::GetNodeAt)
        .Method("VisibleToGlobal", &T::VisibleToGlobal)
        .Method("GlobalToVisible", &T::GlobalToVisible)
        .Method("isItemVisible", &T::isItemVisible)
        .Method("Dispose", &T::Dispose)
        .Method("Clear", &T::Clear)
        .Method("ClearDispose", &T::ClearDispose)
        .Method("isSelect", &T::isSelect)
        .Method("UpdateSelect", &T::UpdateSelect)
        .Method("UpdateSelectWithoutUpdate", &T::UpdateSelectWithoutUpdate)
        .Method("UpdateSelectState", &T::UpdateSelectState)
        .Method("clearAllSelectedItems", &T::clearAllSelectedItems);
}

// A template because the events and item methods belong to the concrete list, whose type differs.
// A member added here reaches both script lists.
template <class T>
void DescribeItems(Class<T, CollectionView>& list) {
    list.Field("OnItemClick", &T::OnItemClick)
        .Field("OnItemTouchBegin", &T::OnItemTouchBegin)
        .Field("OnItemTouchStop", &T::OnItemTouchStop)
        .Field("OnItemTouchOut", &T::OnItemTouchOut)
        .Field("OnItemTouchMove", &T::OnItemTouchMove)
        .Field("OnItemLongTouch", &T::OnItemLongTouch)
        .Field("OnItemSelect", &T::OnItemSelect)
        .Field("OnItemUnSelect", &T::OnItemUnSelect)
        .Property("ColumnNum", &T::ColumnNum, &T::SetColumnNum)
        .Method("InitGrid", &T::InitGrid)
        .Method("InitGridLua", &T::InitGridLua)
        .Method("ResetData", &T::ResetData)
        .Method("UpdateList", &T::UpdateList)
        .Method("UpateChildrenEvent", [](T& self) { self.UpateChildrenEvent(); })
        .Method("GetAll", [](T& self) -> std::vector<Value>& { return self.GetAll(); })
        .Method("Get", &T::Get)
        .Method("GetIndex", [](T& self, const Value& item) { return self.GetIndex(self.Known(item)); })
        // A native list is so many items, while a table is one.
        .Method("Add",
                [](T& self, const Value& added) {
                    if (added.IsNull()) return;
                    if (!added.GetType().IsSequence()) return self.Add(added);
                    self.AddRange(app::GridLuaHelper::ParseDataFromCSharp(added));
                })
        .Method("Remove", [](T& self, const Value& item) { self.Remove(self.Known(item)); })
        .Method("RemoveSelected", &T::RemoveSelected)
        .Method("GetSelectedItems", &T::GetSelectedItems)
        .Method("SelectMulti",
                [](T& self, std::vector<Value> items, bool triggerEvent) {
                    // The script may pass bare values while the list holds pairs, and the
                    // selection must work on the list's own entries.
                    for (Value& item : items) item = self.Known(item);
                    self.SelectMulti(items, triggerEvent);
                })
        // For these two, a number is an index and anything else an item.
        .Method("Select",
                [](T& self, const Value& which) {
                    // In a list of the numbers 10, 20 and 30, `Select(2)` therefore picks the item
                    // at index 2, which is 30, while `Select(30)` is taken as index 30.
                    if (IsNumber(which)) return self.Select(ToInt(which.Real()));
                    self.SelectItem(self.Known(which));
                })
        .Method("UnSelect", [](T& self, const Value& which) {
            if (IsNumber(which)) return self.UnSelect(ToInt(which.Real()));
            self.UnSelectItem(self.Known(which));
        });
}

}  // namespace

// Looks the method up anew on each call, so a function that the script sets later is found too.
Value VxUICollectionAdapterLua::Call(const char* method, std::initializer_list<Value> arguments) const {
    return table_->GetFunction(method) ? table_->CallMethod(method, {arguments.begin(), arguments.size()}) : Value();
}

Ref<DisplayNode> VxUICollectionAdapterLua::CreateItem() {
    return AsNode(Call("CreateItem"));
}

void VxUICollectionAdapterLua::ParseData(const Ref<DisplayNode>& item, const Value& data, int dataIndex) {
    Call("ParseData", {item, data, dataIndex});
}

int VxUICollectionAdapterLua::Compare(const Value& item1, const Value& item2) {
    const Value order = Call("Compare", {item1, item2});
    // A missing `Compare`, or one that answers nil, gives null and gets past this check; a string
    // or a table does not.
    if (!order.IsNull() && !IsNumber(order)) throw InvalidCastException("A list's Compare must return a number");
    return ToInt(order.Real());
}

// With no answer, the whole item takes the touches. An answer that is not a node gives an empty
// reference and does not fall back to the item.
Ref<DisplayNode> VxUICollectionAdapterLua::GetClickableNode(const Ref<DisplayNode>& item) {
    const Value clickable = Call("GetClickableNode", {item});
    return clickable.IsNull() ? item : AsNode(clickable);
}

// An error in the script ends in the log, so the caller can carry on with its selection. Making,
// filling and comparing items have no such guard here.
void VxUICollectionAdapterLua::OnSelect(const Ref<DisplayNode>& item, int index) {
    CatchAndLog("A list's OnSelect", [&] { Call("OnSelect", {item, index}); });
}

void VxUICollectionAdapterLua::OnUnSelect(const Ref<DisplayNode>& item, int index) {
    CatchAndLog("A list's OnUnSelect", [&] { Call("OnUnSelect", {item, index}); });
}

Ref<DisplayNode> VxUICollectionAdapterLua::CreateMoreButton(Ref<DisplayNode>& /*clickableNode*/) {
    return AsNode(Call("CreateMoreButton"));
}

std::vector<Value> NativeItems(const Value& data) {
    // Null is let through without a line in the log. A wrong type is reported, yet still handed to
    // the conversion below.
    if (!data.IsNull() && !data.GetType().IsSequence() && data.GetType().Kind() != TypeKind::Map)
        LogMistake("InitGrid takes a list or map of the game's own, and InitGridLua a table");
    return app::GridLuaHelper::ParseDataFromCSharp(data);
}

void DescribeLuaLists() {
    DescribeView();
    Class<VxUIGridLua, CollectionView> grid("VxUIGridLua");
    DescribeItems(grid);

    using T = VxUIVScrollGridLua;
    Class<T, CollectionView> scrollGrid("VxUIVScrollGridLua");
    DescribeItems(scrollGrid);
    scrollGrid.Method("ShowAt", [](T& self, const Value& item) { self.ShowAt(self.Known(item)); })
        .Method("RemoveAll", &T::RemoveAll)
        .Method("UpdateSelectOnScroll", &T::UpdateSelectOnScroll)
        .Method("ResetDataLua", &T::ResetDataLua);
}

}  // namespace tarvex::ui
