#include "game/toolkit/forms/player_level_up_ui.h"

#include <algorithm>
#include <array>

#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/toolkit_events.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::ui {
namespace {

using app::LuaSupport;
using engine::Key;
using Table = PlayerLevelUpUI::Table;

constexpr Point2D kLevelPulseScale{1.02f, 1.05f};

/// In the key of a native dialog, it follows the class's name.
constexpr char kHandlerSeparator = '-';

struct KeyHandler {
    std::string_view name;
    bool (*isSelfOpening)();
    void (*OnSelfKeyUp)(Key);
};

constexpr std::array kKeyHandlers = {
    KeyHandler{"ComfirmPop", &ComfirmPop::isSelfOpening, &ComfirmPop::OnSelfKeyUp},
    KeyHandler{"ComfirmPopSpecial", &ComfirmPopSpecial::isSelfOpening, &ComfirmPopSpecial::OnSelfKeyUp},
};

bool IsOpen(const Table& window) {
    return window->Get("uiOpen").Boolean();
}

struct Registry {
    int mOldLevel = 0;
    int mNewLevel = 0;
    Table guideUI;
    Table playerUI;
    HashMap<std::string, Table> luaUIList;
    /// The keys of scripts' windows and of native dialogs, the topmost last.
    std::vector<std::string> luaKeyList;
    HashMap<std::string, Table> luaMainUIList;
    HashMap<std::string, Ref<ActionBase>> actionUIList;

    /// Removes its first occurrence from the list, and its table if it has one.
    void Forget(const std::string& key) {
        luaUIList.Remove(key);
        if (const auto first = std::ranges::find(luaKeyList, key); first != luaKeyList.end()) luaKeyList.erase(first);
    }

    void DropStaleTables() {
        if (guideUI && guideUI->IsGone()) guideUI = {};
        // A popup that a touch has closed must not swallow the next back key.
        if (playerUI && (playerUI->IsGone() || !IsOpen(playerUI))) playerUI = {};
        for (const std::string& key : luaUIList.Keys()) {
            if (luaUIList.Get(key)->IsGone()) Forget(key);
        }
        for (const std::string& key : luaMainUIList.Keys()) {
            if (luaMainUIList.Get(key)->IsGone()) luaMainUIList.Remove(key);
        }
    }
};

Registry& Windows() {
    Registry& registry = Singleton<Registry>::Get();
    registry.DropStaleTables();
    return registry;
}

/// False when the window has no such function. It is taken by value because the call may unregister it.
bool CallIfPresent(Table window, const std::string& method, const std::vector<Value>& arguments = {}) {
    if (!window->GetFunction(method)) return false;
    window->CallMethod(method, arguments);
    return true;
}

bool SendKey(const Table& window, Key keyNum) {
    return CallIfPresent(window, "OnKeyUp", {static_cast<int>(keyNum)});
}

const Table& Checked(const Table& window) {
    if (!window) throw ArgumentException("A window is registered by its table");
    return window;
}

}  // namespace

void PlayerLevelUpUI::Describe() {
    using T = PlayerLevelUpUI;
    Class<T>("PlayerLevelUpUI")
        .StaticMethod("ShowGuide", &T::ShowGuide)
        .StaticMethod("ShowLevelUp", &T::ShowLevelUp)
        .StaticMethod("updateSelectImg", &T::updateSelectImg)
        .StaticMethod("showHelpUI", &T::showHelpUI);
}

// ---- Windows ----

void PlayerLevelUpUI::setUITarget(const Table& luafunc, Name luakey) {
    Registry& windows = Windows();
    if (windows.luaUIList.ContainsKey(luakey)) windows.Forget(luakey);
    windows.luaUIList.Put(luakey, Checked(luafunc));
    windows.luaKeyList.push_back(luakey);
}

void PlayerLevelUpUI::setUITarget_CS(Name cskey) {
    Debuger::Log("globalUi add Key:" + cskey);
    Windows().luaKeyList.push_back(cskey);
}

void PlayerLevelUpUI::closeUITarget(Name luaKey) {
    const Table window = Windows().luaUIList.Get(luaKey);
    if (!window) return;
    // Forgotten first, since its "Close" may well come back here.
    Windows().Forget(luaKey);
    CallIfPresent(window, "Close");
}

void PlayerLevelUpUI::setMainUITarget(const Table& luafunc, Name luakey) {
    Windows().luaMainUIList.Put(luakey, Checked(luafunc));
}

void PlayerLevelUpUI::removeMainUITarget(Name luaKey) {
    Windows().luaMainUIList.Remove(luaKey);
}

Table PlayerLevelUpUI::getMainUITarget(Name luakey) {
    return Windows().luaMainUIList.Get(luakey);
}

// ---- Keys ----

bool PlayerLevelUpUI::checkGlobalUIDown(Key /*keyNum*/) {
    const Registry& windows = Windows();
    return windows.guideUI || windows.playerUI || !windows.luaKeyList.empty();
}

bool PlayerLevelUpUI::checkGlobalUIUp(Key keyNum) {
    const Registry& windows = Windows();
    if (windows.guideUI) return OnKeyUp_guideUI(keyNum);
    if (windows.playerUI) return OnKeyUp_playerUI(keyNum);
    if (windows.luaKeyList.empty()) return false;
    const std::string key = windows.luaKeyList.back();
    const bool isNative = key.find(kHandlerSeparator) != std::string::npos;
    return isNative ? OnKeyUp_GlobalUI_CS(key, keyNum) : OnKeyUp_GlobalUI(key, keyNum);
}

bool PlayerLevelUpUI::OnKeyUp_guideUI(Key keyNum) {
    if (!SendKey(Windows().guideUI, keyNum)) return false;
    if (Windows().guideUI) ShowLevelUp();
    return true;
}

bool PlayerLevelUpUI::OnKeyUp_playerUI(Key keyNum) {
    if (!SendKey(Windows().playerUI, keyNum)) return false;
    if (keyNum == Key::Escape) Windows().playerUI = {};
    return true;
}

bool PlayerLevelUpUI::OnKeyUp_GlobalUI(Name luakey, Key keyNum) {
    const Table window = Windows().luaUIList.Get(luakey);
    if (!window) return false;
    const bool taken = IsOpen(window) && SendKey(window, keyNum);
    // The handler may have registered another window under the same key.
    if (!IsOpen(window) && Windows().luaUIList.Get(luakey) == window) Windows().Forget(luakey);
    return taken;
}

bool PlayerLevelUpUI::OnKeyUp_GlobalUI_CS(Name luakey, Key keyNum) {
    const std::string_view name = std::string_view(luakey).substr(0, luakey.find(kHandlerSeparator));
    const auto handler = std::ranges::find(kKeyHandlers, name, &KeyHandler::name);
    if (handler == kKeyHandlers.end()) return false;
    const bool taken = handler->isSelfOpening();
    if (taken) handler->OnSelfKeyUp(keyNum);
    if (!handler->isSelfOpening()) Windows().Forget(luakey);
    return taken;
}

bool PlayerLevelUpUI::doubleCheckKeyUp(const Ref<DisplayNode>& targetUI, Key keyNum) {
    if (!targetUI || !targetUI->isOpening()) return false;
    targetUI->OnKeyUp(static_cast<int>(keyNum));
    return true;
}

// ---- Level-ups ----

void PlayerLevelUpUI::ShowGuide(int oldLevel, int newLevel) {
    Registry& windows = Windows();
    windows.mOldLevel = oldLevel;
    windows.mNewLevel = newLevel;
    if (windows.guideUI) {
        CallIfPresent(windows.guideUI, "UpdataUI", {oldLevel, newLevel});
    } else {
        windows.guideUI = lua::AsTable(
            LuaSupport::CallLuaClassStaticMethod("script.common.RoleLevelUpGuide", "Show", {oldLevel, newLevel}));
    }
    if (windows.guideUI && !windows.guideUI->Get("showSelf").Boolean()) ShowLevelUp();
    ToolkitEvents::Instance().LevelUpShown();
}

void PlayerLevelUpUI::ShowLevelUp() {
    Registry& windows = Windows();
    const Table guide = std::exchange(windows.guideUI, nullptr);

    if (!windows.playerUI && guide && guide->GetFunction("ShowLevelUp"))
        windows.playerUI = lua::AsTable(guide->CallMethod("ShowLevelUp"));
    if (!windows.playerUI) return;
    CallIfPresent(windows.playerUI, "ShowUpdate", {windows.mOldLevel, windows.mNewLevel});
    if (guide) CallIfPresent(guide, "Close");
}

// ---- The highlight of a list ----

void PlayerLevelUpUI::updateSelectImg(const Ref<UEImageBox>& img_select, Name UIName, const Ref<UEScrollPan>& targetScl,
                                      int ListCount, int viewSize, float itemWidth, float offsetX, float offsetY,
                                      int targetSelect, bool value) {
    auto& pulses = Windows().actionUIList;
    if (const Ref<ActionBase> last = pulses.Get(UIName)) img_select->RemoveAction(last, false);
    pulses.Remove(UIName);
    ScaleEvenly(*img_select, 1);
    img_select->SetVisible(value);
    if (!value) return;

    // The selection is the second row in view, but for the first row of the list and its last two.
    const int firstRow = std::max(0, targetSelect - 1);
    const bool isNearEnd = targetSelect >= ListCount - 2;
    const int rowsAboveView = ListCount <= viewSize ? 0 : isNearEnd ? ListCount - viewSize : firstRow;
    img_select->SetLocation(offsetX, static_cast<float>(targetSelect - rowsAboveView) * itemWidth + offsetY);

    pulses.Put(UIName, StartPulse(*img_select, kLevelPulseScale));
    targetScl->ShowAt(0, firstRow, true);
}

// ---- Windows of the scripts ----

void PlayerLevelUpUI::showHelpUI(Name res) {
    const Value window = LuaSupport::CallLuaClassMethod("script.common.HelpInfoUINew", "Show", Value(res));
    if (const Table table = lua::AsTable(window)) setUITarget(table, "HelpInfoUINew");
}

Table PlayerLevelUpUI::showChestInfo(const Value& items) {
    const std::string title = app::LangManager::GetMsg(app::LangMsgType::ROLE, "r_tip_10");
    return lua::AsTable(
        LuaSupport::CallLuaClassStaticMethod("script.common.ChestInfoUI", "ShowItemView", {title, items, true, true}));
}

Table PlayerLevelUpUI::showBattleCal(const Value& ourUnitDimicList, const Value& enemyUnitDimicList) {
    return lua::AsTable(LuaSupport::CallLuaClassStaticMethod("script.common.BattleCalc", "Show",
                                                             {ourUnitDimicList, enemyUnitDimicList}));
}

}  // namespace tarvex::ui
