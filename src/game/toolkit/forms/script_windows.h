#pragma once

#include <string>
#include <vector>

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

bool IsWindowOpen(const Ref<lua::LuaTable>& window);
/// False when the window has no such function. It is taken by value because the call may unregister it.
bool CallIfPresent(Ref<lua::LuaTable> window, const std::string& method, const std::vector<Value>& arguments = {});
/// Whether the window listens to keys.
bool SendKey(const Ref<lua::LuaTable>& window, engine::Key keyNum);

}  // namespace tarvex::ui
