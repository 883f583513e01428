/*
 * Opens windows written in Lua and keeps the tables of main forms under their names. The `show`
 * functions call a method of a script class and pass back what it returned, as a table where
 * callers need one. The main forms live in one shared map, which `MainForm` filters on reading.
 */
#include "game/toolkit/forms/script_windows.h"

#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "core/util/hash_map.h"
#include "core/util/singleton.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::ui {
namespace {

using app::LuaSupport;
using Table = Ref<lua::LuaTable>;
using MainForms = Singleton<HashMap<std::string, Table>>;

}  // namespace

ChildWindow showHelpUI(const std::string& res) {
    const Value window = LuaSupport::CallLuaClassMethod("script.common.HelpInfoUINew", "Show", Value(res));
    // Only a table is registered with the key windows. The caller gets the answer in either case.
    if (lua::AsTable(window)) KeyWindows::Add(window, KeyWindows::Rank::Global, "HelpInfoUINew");
    return window;
}

Table showChestInfo(const Value& items) {
    const std::string title = app::LangManager::GetMsg(app::LangMsgType::ROLE, "r_tip_10");
    return lua::AsTable(
        LuaSupport::CallLuaClassStaticMethod("script.common.ChestInfoUI", "ShowItemView", {title, items, true, true}));
}

Table showBattleCal(const Value& ourUnitDimicList, const Value& enemyUnitDimicList) {
    return lua::AsTable(LuaSupport::CallLuaClassStaticMethod("script.common.BattleCalc", "Show",
                                                             {ourUnitDimicList, enemyUnitDimicList}));
}

void SetMainForm(const std::string& name, const Table& form) {
    MainForms::Get().Put(name, form);
}

void RemoveMainForm(const std::string& name) {
    MainForms::Get().Remove(name);
}

Table MainForm(const std::string& name) {
    const Table form = MainForms::Get().Get(name);
    // A table whose Lua state has closed counts as no form at all. Its entry stays in the map
    // until it is replaced or removed.
    return form && !form->IsGone() ? form : nullptr;
}

}  // namespace tarvex::ui
