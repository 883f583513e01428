#pragma once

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

// The lists that scripts make, with `InitGrid` for native data and `InitGridLua` for a table.
using VxUIGridLua = VxUIGrid<Value>;
using VxUIVScrollGridLua = VxUIVCoolScrollGrid<Value>;

void DescribeLuaLists();

}  // namespace tarvex::ui
