/*
 * Hands the army chosen on one screen to the handlers that its opener registered on a shared
 * instance, first the native one and then the Lua ones. The handlers are set, `Confirm` calls
 * them, and `Clear` detaches them so that the next use starts with none. Separately from this, an
 * army's index is kept in the preferences under a caller's key, for a later visit to read back.
 */
#include "game/features/formation/prepare/battle_prepare_delegate.h"

#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/reflection/describe_members.h"
#include "core/text/format.h"
#include "core/util/singleton.h"
#include "game/features/formation/army.h"
#include "platform/engine/services/preferences.h"

namespace tarvex::game {

using data::Formation;

BattlePrepareDelegate& BattlePrepareDelegate::Instance() {
    return Singleton<BattlePrepareDelegate>::Get();
}

void BattlePrepareDelegate::AddLuaEvent(const Ref<Callable>& luaFun) {
    // `Clear` leaves no event behind, so the first script handler after it needs a new one.
    if (!OnConfirmLua) OnConfirmLua = MakeRef<app::LuaEvent>();
    callbackLst_.push_back(OnConfirmLua->Add(luaFun));
}

void BattlePrepareDelegate::Confirm(Army army) const {
    // Copies, since a handler may call `Clear`.
    if (const DelegateBtnClick onConfirm = OnConfirm) onConfirm(army);
    if (const Ref<app::LuaEvent> event = OnConfirmLua) event->Raise({army});
}

void BattlePrepareDelegate::Clear() {
    OnConfirm = nullptr;
    // Both members are emptied before the callbacks are taken off. The event is public and a
    // script may still hold it, so dropping our reference alone would leave the callbacks
    // attached.
    const Ref<app::LuaEvent> event = std::exchange(OnConfirmLua, nullptr);
    for (const auto& callback : std::exchange(callbackLst_, {})) {
        if (event) event->Remove(callback);
    }
}

Ref<Formation> BattlePrepareDelegate::GetLastSelectedFormation(const std::string& key) const {
    const int index = engine::Preferences::GetInt(key);
    if (index < Formation::ARMY_TYPE_1 || index > Formation::ARMY_TYPE_3) return {};
    return data::CurrentFormations().GetFormationByIndex(index);
}

void BattlePrepareDelegate::RecordLastFormation(const std::string& key, Army val) const {
    if (!val) return;
    Debuger::Log(FormatText("Record key val:{0};val:{1}", key, val->index));
    // An empty key stores nothing, though the line above still logs the call.
    if (!key.empty()) engine::Preferences::SetInt(key, val->index);
}

void BattlePrepareDelegate::Describe() {
    using T = BattlePrepareDelegate;
    TARVEX_WITH_FIELDS(Class<T>("BattlePrepareDelegate"), T, CurrSelectedFormation, OnConfirm, OnConfirmLua)
    TARVEX_METHODS(T, AddLuaEvent, Clear, GetLastSelectedFormation, RecordLastFormation)
        .StaticProperty("Instance", &T::Instance);
}

}  // namespace tarvex::game
