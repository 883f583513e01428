#pragma once

#include "app/lua/lua_support.h"
#include "core/reflection/containers.h"
#include "game/toolkit/lists/recycling_grids.h"
#include "platform/lua/lua_values.h"

namespace tarvex::ui {

/// An adapter whose operations are the methods of the same names in a script's table. Any of them may be missing.
class VxUICollectionAdapterLua final : public VxUICollectionAdapter<Value> {
public:
    explicit VxUICollectionAdapterLua(Ref<lua::LuaTable> table) : table_(std::move(table)) {}

    Ref<DisplayNode> CreateItem() override;
    void ParseData(const Ref<DisplayNode>& item, const Value& data, int dataIndex) override;
    /// Throws when the script answers with something other than a number.
    int Compare(const Value& item1, const Value& item2) override;
    Ref<DisplayNode> GetClickableNode(const Ref<DisplayNode>& item) override;
    void OnSelect(const Ref<DisplayNode>& item, int index) override;
    void OnUnSelect(const Ref<DisplayNode>& item, int index) override;
    /// Never names a clickable node.
    Ref<DisplayNode> CreateMoreButton(Ref<DisplayNode>& clickableNode) override;

private:
    Value Call(const char* method, std::initializer_list<Value> arguments = {}) const;

    Ref<lua::LuaTable> table_;
};

/// The items of a native list or map. Anything else has none, which the log tells.
std::vector<Value> NativeItems(const Value& data);

/// A list that a script makes. One that it fills from a table holds a `KeyValuePair` for each entry, and for each value
/// that is added later. Where such a list asks for an item, the item's value will do.
template <class List>
class LuaList final : public List {
public:
    using Adapter = Ref<lua::LuaTable>;
    using Node = Ref<DisplayNode>;

    void InitGrid(const Adapter& adapter, const Value& data, const Node& container) {
        holdsPairs_ = false;
        this->Init(NativeItems(data), MakeRef<VxUICollectionAdapterLua>(adapter), container);
    }
    void InitGridLua(const Adapter& adapter, const Ref<lua::LuaTable>& data, const Node& container) {
        holdsPairs_ = true;
        this->Init(app::GridLuaHelper::ParseDataFromLua(*data), MakeRef<VxUICollectionAdapterLua>(adapter), container);
    }
    void ResetDataLua(const Ref<lua::LuaTable>& data) {
        holdsPairs_ = true;
        this->ResetData(app::GridLuaHelper::ParseDataFromLua(*data));
    }

    /// The item that is or has this value; the value itself when there is none.
    Value Known(const Value& value) const {
        for (const Value& item : this->GetAll()) {
            const auto* pair = holdsPairs_ ? item.To<app::KeyValuePair>() : nullptr;
            if (Matches(pair ? pair->value : item, value)) return item;
        }
        return value;
    }

    void UpdateList() override {
        MakePairs();
        List::UpdateList();
    }
    using List::UpateChildrenEvent;

protected:
    void SortItems() override {
        MakePairs();
        List::SortItems();
    }

private:
    /// Of the values that have been added since, under the keys that they would have in a table.
    void MakePairs() {
        int key = 0;
        for (Value& item : this->GetAll()) {
            ++key;
            if (holdsPairs_ && !item.To<app::KeyValuePair>()) item = MakeRef<app::KeyValuePair>(key, item);
        }
    }

    bool holdsPairs_ = false;
};

using VxUIGridLua = LuaList<VxUIGrid<Value>>;
using VxUIVScrollGridLua = LuaList<VxUIVCoolScrollGrid<Value>>;

void DescribeLuaLists();

}  // namespace tarvex::ui
