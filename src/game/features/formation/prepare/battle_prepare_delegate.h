#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/lua/lua_event.h"

namespace tarvex::data {
class Formation;
}

namespace tarvex::game {

/// Carries the chosen army from the screen before a battle to whoever opened that screen. The opener sets a handler,
/// the screen confirms, and `Clear` ends the errand. Frame thread only.
class BattlePrepareDelegate final : public Object {
public:
    using Army = const Ref<data::Formation>&;
    using DelegateBtnClick = std::function<void(Army army)>;

    static BattlePrepareDelegate& Instance();
    static void Describe();

    void AddLuaEvent(const Ref<Callable>& luaFun);
    /// Tells the native handler, then the scripts'.
    void Confirm(Army army) const;
    /// Drops the handlers, but not the selected army.
    void Clear();

    // The device remembers an army's index under a key of the opener's choice.
    /// The first army for a new key; empty for an index that no army can have.
    Ref<data::Formation> GetLastSelectedFormation(const std::string& key) const;
    void RecordLastFormation(const std::string& key, Army val) const;

    /// The army that the screen opens on.
    Ref<data::Formation> CurrSelectedFormation;
    DelegateBtnClick OnConfirm;
    /// Empty after `Clear`.
    Ref<app::LuaEvent> OnConfirmLua = MakeRef<app::LuaEvent>();

private:
    std::vector<app::LuaEvent::DelegateCallback> callbackLst_;
};

}  // namespace tarvex::game
