/*
 * Connects the battle rules to Lua: a script is loaded by name, its functions are looked up on
 * each call, and their results are turned into integers or text. When there is no factory or the
 * load gives nothing, the state stays null; construction does not report this, `Has` then answers
 * false and `Call` throws.
 */
#include "zone/rules/scripts/battle_script.h"

#include "app/scripts/lua_factory.h"
#include "core/reflection/type.h"
#include "core/text/format.h"
#include "core/util/numbers.h"

namespace tarvex::battle {
namespace {

bool IsNumber(const Value& value) {
    // Tested before the type is asked for, so a script's nil counts as not a number.
    if (value.IsNull()) return false;
    const TypeKind kind = value.GetType().Kind();
    return kind == TypeKind::Real || kind == TypeKind::Integer;
}

}  // namespace

BattleScript::BattleScript(const std::string& name) {
    if (app::LuaFactory* factory = app::LuaFactory::Instance()) state_ = factory->Load(name);
}

bool BattleScript::Has(const std::string& function) const {
    return state_ && state_->GetFunction(function);
}

Value BattleScript::Call(const std::string& function, Arguments arguments) const {
    const Ref<app::ILuaFunction> target = state_ ? state_->GetFunction(function) : nullptr;
    if (!target) throw NullReferenceException("No battle script defines " + function);
    return target->Call(arguments);
}

int BattleScript::Truncate(const Value& number) {
    if (!IsNumber(number)) throw InvalidCastException("The script's result is not a number");
    return ToInt(number.Real());
}

std::string BattleScript::Format(const std::string& pattern, Arguments arguments) {
    std::vector<FormatArg> values;
    // Integers and reals both go in as reals, so a numeric format in the pattern applies to
    // either; other values go in as text.
    for (const Value& value : arguments)
        values.push_back(IsNumber(value) ? FormatArg(value.Real()) : FormatArg(value.ToString()));
    return FormatTextWith(pattern, values);
}

}  // namespace tarvex::battle
