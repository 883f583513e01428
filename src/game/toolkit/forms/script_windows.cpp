#include "game/toolkit/forms/script_windows.h"

#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "game/toolkit/forms/global_windows.h"

namespace tarvex::ui {
namespace {

using app::LuaSupport;
using Table = Ref<lua::LuaTable>;

}  // namespace

void showHelpUI(const std::string& res) {
    const Value window = LuaSupport::CallLuaClassMethod("script.common.HelpInfoUINew", "Show", Value(res));
    if (const Table table = lua::AsTable(window)) GlobalWindows::setUITarget(table, "HelpInfoUINew");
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

bool IsWindowOpen(const Table& window) {
    return window->Get("uiOpen").Boolean();
}

bool CallIfPresent(Table window, const std::string& method, const std::vector<Value>& arguments) {
    if (!window->GetFunction(method)) return false;
    window->CallMethod(method, arguments);
    return true;
}

bool SendKey(const Table& window, engine::Key keyNum) {
    return CallIfPresent(window, "OnKeyUp", {static_cast<int>(keyNum)});
}

}  // namespace tarvex::ui
