/*
 * Routes key releases to the topmost of the windows that scripts and native dialogs have
 * registered, as long as no level-up window is open. One list of keys gives the order, the newest
 * last; a script's key also leads to its table, while the text of a native key leads to a class
 * with static handlers. The functions reach this state through one accessor, which first drops the
 * tables that are gone. The tables of main forms are kept apart and hear no keys.
 */
#include "game/toolkit/forms/global_windows.h"

#include <algorithm>
#include <array>

#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/level_up.h"
#include "game/toolkit/forms/script_windows.h"

namespace tarvex::ui {
namespace {

using engine::Key;
using Table = GlobalWindows::Table;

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

struct Registry {
    HashMap<std::string, Table> luaUIList;
    /// The keys of scripts' windows and of native dialogs, the topmost last.
    std::vector<std::string> luaKeyList;
    HashMap<std::string, Table> luaMainUIList;

    /// Removes its first occurrence from the list, and its table if it has one.
    void Forget(const std::string& key) {
        luaUIList.Remove(key);
        if (const auto first = std::ranges::find(luaKeyList, key); first != luaKeyList.end()) luaKeyList.erase(first);
    }

    // Native dialogs have a key in the list but no table, so this leaves them alone.
    void DropStaleTables() {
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

const Table& Checked(const Table& window) {
    if (!window) throw ArgumentException("A window is registered by its table");
    return window;
}

bool SendToScript(const std::string& key, Key keyNum) {
    const Table window = Windows().luaUIList.Get(key);
    if (!window) return false;
    const bool taken = IsWindowOpen(window) && SendKey(window, keyNum);
    // The handler may have registered another window under the same key.
    if (!IsWindowOpen(window) && Windows().luaUIList.Get(key) == window) Windows().Forget(key);
    return taken;
}

bool SendToDialog(const std::string& key, Key keyNum) {
    // From "ComfirmPop-7" this takes "ComfirmPop". The name has to match in full, so
    // "ComfirmPopSpecial-7" finds its own entry and not the shorter one.
    const std::string_view name = std::string_view(key).substr(0, key.find(kHandlerSeparator));
    const auto handler = std::ranges::find(kKeyHandlers, name, &KeyHandler::name);
    if (handler == kKeyHandlers.end()) return false;
    const bool taken = handler->isSelfOpening();
    if (taken) handler->OnSelfKeyUp(keyNum);
    // Asked again after the key, since the handler may have closed the dialog.
    if (!handler->isSelfOpening()) Windows().Forget(key);
    return taken;
}

}  // namespace

void GlobalWindows::setUITarget(const Table& luafunc, Name luakey) {
    Registry& windows = Windows();
    // Registering a script's key again moves it to the top: with A and B listed, adding A gives B,
    // A.
    if (windows.luaUIList.ContainsKey(luakey)) windows.Forget(luakey);
    windows.luaUIList.Put(luakey, Checked(luafunc));
    windows.luaKeyList.push_back(luakey);
}

void GlobalWindows::setUITarget_CS(Name cskey) {
    Debuger::Log("globalUi add Key:" + cskey);
    Windows().luaKeyList.push_back(cskey);
}

void GlobalWindows::closeUITarget(Name luaKey) {
    const Table window = Windows().luaUIList.Get(luaKey);
    // A native dialog's key has no table, so it stays registered here.
    if (!window) return;
    // Forgotten first, since its "Close" may well come back here.
    Windows().Forget(luaKey);
    CallIfPresent(window, "Close");
}

void GlobalWindows::setMainUITarget(const Table& luafunc, Name luakey) {
    Windows().luaMainUIList.Put(luakey, Checked(luafunc));
}

void GlobalWindows::removeMainUITarget(Name luaKey) {
    Windows().luaMainUIList.Remove(luaKey);
}

Table GlobalWindows::getMainUITarget(Name luakey) {
    return Windows().luaMainUIList.Get(luakey);
}

bool GlobalWindows::checkGlobalUIDown(Key /*keyNum*/) {
    return LevelUp::IsOpen() || !Windows().luaKeyList.empty();
}

bool GlobalWindows::checkGlobalUIUp(Key keyNum) {
    // While a level-up window is open its answer is final, so a release that it refuses reaches no
    // registered window.
    if (LevelUp::IsOpen()) return LevelUp::OnKeyUp(keyNum);
    const Registry& windows = Windows();
    if (windows.luaKeyList.empty()) return false;
    // Copied, because a handler may register or close windows and so change the list while the key
    // is still needed.
    const std::string key = windows.luaKeyList.back();
    const bool isNative = key.find(kHandlerSeparator) != std::string::npos;
    return isNative ? SendToDialog(key, keyNum) : SendToScript(key, keyNum);
}

}  // namespace tarvex::ui
