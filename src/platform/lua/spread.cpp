/*
 * Unpacks a lone table or sequence into its elements, and otherwise hands the arguments back as
 * they came.
 */
#include "platform/lua/spread.h"

#include "core/reflection/convert.h"
#include "platform/lua/lua_values.h"

namespace tarvex::lua {

std::vector<Value> Spread(Arguments arguments) {
    std::vector<Value> values(arguments.begin(), arguments.end());
    if (values.size() != 1 || values[0].IsNull()) return values;
    if (const Ref<LuaTable> table = AsTable(values[0])) {
        std::vector<Value> items = table->Items();
        // Equal counts mean that no entry lies outside the list.
        return items.size() == table->Entries().size() ? items : values;
    }
    return values[0].GetType().IsSequence() ? values[0].As<std::vector<Value>>() : values;
}

}  // namespace tarvex::lua
