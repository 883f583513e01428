/*
 * Finds script tables through the Lua engine and carries out the calls for which the templates
 * have gathered the arguments. `Module` and `Global` throw rather than give an empty `Script`.
 */
#include "game/toolkit/helpers/scripts.h"

#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/reflection/array.h"
#include "platform/lua/lua_state.h"

namespace tarvex::ui {
namespace {

Script RequireTable(const Value& value, const std::string& name) {
    Script script(value);
    if (!script) throw lua::LuaException("The scripts have no table " + name);
    return script;
}

}  // namespace

Script Script::Module(Name module) {
    return RequireTable(app::TarvexLuaEngine::Lua()->Require(module), module);
}

Script Script::Global(Name path) {
    return RequireTable(app::TarvexLuaEngine::Lua()->GetTable(path), path);
}

Value Script::AsArray(const std::vector<Value>& values) {
    return ToValue(Array<Value>(values));
}

Value Script::CallOnNewWith(Name method, const std::vector<Value>& args) const {
    // Unlike `NotifyWith`, this needs a table: an empty `Script` must not get here.
    return app::LuaSupport::CallOnNew(*table_, method, args);
}

Value Script::NotifyWith(Name method, const std::vector<Value>& args) const {
    Value result;
    // The local reference keeps the table alive even if the method destroys this `Script`.
    const Ref<lua::LuaTable> table = table_;
    // A missing method is skipped without a log entry; after an error the result is still null.
    if (table && table->GetFunction(method)) CatchAndLog(method, [&] { result = table->CallMethod(method, args); });
    return result;
}

}  // namespace tarvex::ui
