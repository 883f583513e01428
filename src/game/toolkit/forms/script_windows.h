#pragma once

#include <string>

#include "game/toolkit/forms/child_window.h"

// The windows that the game's scripts draw: what native code opens of them, and how it talks to one through its table.
// Frame thread only.
namespace tarvex::ui {

/// The help for the layout file `res`.
ChildWindow showHelpUI(const std::string& res);
/// `items` is a list of `ItemView`.
Ref<lua::LuaTable> showChestInfo(const Value& items);
/// The statistics of a battle. Both are lists of `TarvexUnitDimic`.
Ref<lua::LuaTable> showBattleCal(const Value& ourUnitDimicList, const Value& enemyUnitDimicList);

/// Main forms keep their tables here, for code that calls them by name. Those of a closed Lua state are gone.
void SetMainForm(const std::string& name, const Ref<lua::LuaTable>& form);
void RemoveMainForm(const std::string& name);
Ref<lua::LuaTable> MainForm(const std::string& name);

}  // namespace tarvex::ui
