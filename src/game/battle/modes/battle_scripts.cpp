/*
 * Calls Lua functions by name, either in the game's state or in the battle's ClientBattle module,
 * and gives null when a call fails.
 */
#include "game/battle/modes/battle_scripts.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "zone/rules/scripts/battle_script.h"

namespace tarvex::battle {
namespace {

// An empty name hides the sprite, so a failed script costs only the frame.
std::string TextOrEmpty(const Value& value) {
    return value.IsNull() ? "" : value.ToString();
}

}  // namespace

Value CallGameScript(const std::string& function, const std::vector<Value>& args) {
    Value result;
    CatchAndLog(function, [&] { result = app::TarvexLuaEngine::Lua()->GetFunction(function)->Invoke(args); });
    return result;
}

Value CallClientBattle(const std::string& function, const std::vector<Value>& args) {
    Value result;
    CatchAndLog(function, [&] {
        const BattleScript script("ClientBattle");
        // A missing module or function is tested for, not caught, so it gives null without an
        // error in the log.
        if (script && script.Has(function)) result = script.Call(function, args);
    });
    return result;
}

std::string VipQualityName(int vip) {
    return TextOrEmpty(CallGameScript("GetVIPQualityName", {vip}));
}

std::string VipQualityAdvanceName(int vip) {
    return TextOrEmpty(CallGameScript("GetVIPQualityAdvancePlusName", {vip}));
}

}  // namespace tarvex::battle
