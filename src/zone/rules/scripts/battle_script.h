#pragma once

#include <initializer_list>
#include <span>
#include <string>

#include "core/reflection/value.h"

namespace tarvex::app {
class ILuaState;
}

namespace tarvex::battle {

/// A battle script as the rules call it: loaded by name through the process's `LuaFactory`, and false when it cannot
/// be. All scripts share one state, so a function is found whichever of them defined it.
class BattleScript {
public:
    BattleScript() = default;
    explicit BattleScript(const std::string& name);
    /// The script of a skill, trigger or scripted buff.
    explicit BattleScript(int id) : BattleScript(std::to_string(id)) {}

    explicit operator bool() const { return state_ != nullptr; }
    bool Has(const std::string& function) const;
    /// The first result, or null. Throws when the script or the function is missing, or when it fails.
    Value Call(const std::string& function, Arguments arguments) const;
    Value Call(const std::string& function, std::initializer_list<Value> arguments = {}) const {
        return Call(function, Arguments(arguments.begin(), arguments.size()));
    }

    /// A script's number, truncated. Throws for anything else.
    static int Truncate(const Value& number);
    /// Fills `{0}` placeholders with a script's values.
    static std::string Format(const std::string& pattern, Arguments arguments);

private:
    Ref<app::ILuaState> state_;
};

}  // namespace tarvex::battle
