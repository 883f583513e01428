#pragma once

// How battles call the game's scripts. A battle never stops for a script: a failure is logged and gives null.

#include <string>
#include <vector>

#include "core/reflection/value.h"

namespace tarvex::battle {

/// A global function of the game's Lua state.
Value CallGameScript(const std::string& function, const std::vector<Value>& args = {});
/// A function of the module "ClientBattle" in the battle's Lua state. The module and each function are optional.
Value CallClientBattle(const std::string& function, const std::vector<Value>& args = {});

// The sprites around the head of a lord of that VIP level.
std::string VipQualityName(int vip);
std::string VipQualityAdvanceName(int vip);

}  // namespace tarvex::battle
