/*
 * Binds the role's "equip" facet to the session, builds the equipment store at login, and turns
 * each request about a piece into one remote call named after the server's operation. InitSession
 * must come before the requests, since they go out through the member it sets. starUp also passes
 * its reply to the store; the other replies go straight to the caller's callback.
 */
#include "game/session/services/equip_session.h"

#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

using namespace protocol;

bool EquipSession::InitSession(GameSession& gameSession) {
    gameSession.equip = gameSession.role->ice_facet("equip");
    return true;
}

Routine EquipSession::Load(GameSession&, InitExceptionCallback) {
    // This is a reference to the manager's own pointer, so the assignment further down replaces
    // the store for everyone who asks the manager.
    Ref<data::EquipData>& equips = data::GameDataManager::Instance().equipData;
    const auto store = MakeRef<data::EquipData>();
    if (equips) {
        // After a reconnection, a reply that is still to come may change its piece, and a hero's page may still lead
        // back to that slot.
        store->items = equips->items;
        store->equipClickIndex = equips->equipClickIndex;
    }
    store->LoadConfig();
    // Published only after LoadConfig, so the manager keeps the former store until the new one is
    // filled.
    equips = store;
    co_await NextStep();
}

void EquipSession::levelup(const std::string& id, Callback_Equip_levelup cb) {
    ServiceCall(&GameSession::equip, "levelup", id).Send(cb);
}

void EquipSession::levelupAuto(const std::string& id, Callback_Equip_levelupAuto cb) {
    ServiceCall(&GameSession::equip, "levelupAuto", id).Send(cb);
}

void EquipSession::levelupAll(const std::string& id, Callback_Equip_levelupAll cb) {
    ServiceCall(&GameSession::equip, "levelupAll", id).Send(cb);
}

void EquipSession::starUp(const std::string& id, const std::vector<std::string>& idArray, Callback_Equip_starUp cb) {
    ServiceCall(&GameSession::equip, "starUp", id, idArray).Send([cb](const Ref<ItemView>& item) {
        const auto view = MakeRef<data::EquipView>(item);
        // The store is looked up when the reply arrives, not when the call is sent, so a store
        // that Load has put in place meanwhile gets the change.
        data::CurrentEquips().ItemChanged(view);
        cb(view);
    });
}

void EquipSession::rebuild(const std::string& id, Callback_Equip_rebuild cb) {
    ServiceCall(&GameSession::equip, "rebuild", id).Send(cb);
}

void EquipSession::smelt(const std::string& id, Callback_Equip_smelt cb) {
    ServiceCall(&GameSession::equip, "smelt", id).Send(cb);
}

}  // namespace tarvex::rpc
