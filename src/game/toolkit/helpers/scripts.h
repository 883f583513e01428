#pragma once

#include <string>
#include <vector>

#include "core/reflection/convert.h"
#include "platform/lua/lua_values.h"

// Short ways to call the game's scripts, with any arguments that scripts can take. Each gives the first result. A
// missing module or function throws, as does an error in the script. Frame thread only.
namespace tarvex::ui {

template <class... Args>
std::vector<Value> ScriptArgs(const Args&... args) {
    [[maybe_unused]] const auto convert = []<class T>(const T& arg) {
        if constexpr (std::is_constructible_v<Value, const T&>) {
            return Value(arg);
        } else {
            return ToValue(arg);
        }
    };
    return {convert(args)...};
}

/// A table of the scripts: a module, a global, or one that a call has given.
class Script {
public:
    using Name = const std::string&;

    /// `require(module)`
    static Script Module(Name module);
    /// By a dotted path: "DataManager.pillage".
    static Script Global(Name path);

    /// Empty unless the value is a table.
    Script(const Value& table = {}) : table_(lua::AsTable(table)) {}

    explicit operator bool() const { return table_ != nullptr; }
    const Ref<lua::LuaTable>& Table() const { return table_; }
    Value Get(Name field) const { return table_->Get(field); }
    void Set(Name field, const Value& value) const { table_->Set(field, value); }

    /// `table.function(args...)`
    template <class... Args>
    Value Call(Name function, const Args&... args) const {
        return table_->CallFunction(function, ScriptArgs(args...));
    }
    /// `table:method(args...)`
    template <class... Args>
    Value CallMethod(Name method, const Args&... args) const {
        return table_->CallMethod(method, ScriptArgs(args...));
    }
    /// The same, but null without the table or the method, and an error is only logged.
    template <class... Args>
    Value Notify(Name method, const Args&... args) const {
        return NotifyWith(method, ScriptArgs(args...));
    }
    /// `class.new():method(args...)`. A method that the new instance lacks is the class's own.
    template <class... Args>
    Value CallOnNew(Name method, const Args&... args) const {
        return CallOnNewWith(method, ScriptArgs(args...));
    }
    /// The same with all of `args` in one array.
    template <class... Args>
    Value CallOnNewWithList(Name method, const Args&... args) const {
        return CallOnNew(method, AsArray(ScriptArgs(args...)));
    }

private:
    static Value AsArray(const std::vector<Value>& values);
    Value CallOnNewWith(Name method, const std::vector<Value>& args) const;
    Value NotifyWith(Name method, const std::vector<Value>& args) const;

    Ref<lua::LuaTable> table_;
};

}  // namespace tarvex::ui
