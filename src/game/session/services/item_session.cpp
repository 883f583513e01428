/*
 * Sends the use and sale of items to the role's "item" facet and builds the inventory store at
 * login. InitSession sets that facet, which FormationSession::LevelUp uses too, so it must run
 * before either makes a call. Replies go to the caller's callback and are not written to the
 * store.
 */
#include "game/session/services/item_session.h"

#include "core/reflection/describe.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

using namespace protocol;

bool ItemSession::InitSession(GameSession& gameSession) {
    gameSession.item = gameSession.role->ice_facet("item");
    return true;
}

// Nothing is carried over from a former store. The new one is handed to the manager only after
// LoadConfig has filled it.
Routine ItemSession::Load(GameSession&, InitExceptionCallback) {
    const auto store = MakeRef<data::ItemData>();
    store->LoadConfig();
    data::GameDataManager::Instance().itemData = store;
    co_await NextStep();
}

void ItemSession::useItem(const std::string& id, int count, const std::string& parameter,
                          Callback_Item_useItem successCallback) {
    ServiceCall(&GameSession::item, "useItem", id, count, parameter).Send(successCallback);
}

void ItemSession::useItemForLua(const std::string& id, int count, const std::string& parameter,
                                std::function<void()> successCallback) {
    // Optional allows for an empty callback here, because useItem passes its own on to Send as it
    // is.
    useItem(id, count, parameter, Optional(successCallback));
}

void ItemSession::useChestItem(const std::string& id, int count, Callback_Item_useChestItem successCallback) {
    ServiceCall(&GameSession::item, "useChestItem", id, count).Send(successCallback);
}

void ItemSession::sale(const std::string& id, int count, Callback_Item_sale successCallback,
                       const Ice::ExceptionCallback& /*expCallback*/) {
    ServiceCall(&GameSession::item, "sale", id, count).Send(successCallback);
}

void ItemSession::Describe() {
    using T = ItemSession;
    // Scripts get only the four requests; InitSession and Load are not described and stay with the
    // C++ side.
    Class<T>("ItemSession")
        .Abstract()
        .StaticMethod("useItem", &T::useItem)
        .StaticMethod("useItemForLua", &T::useItemForLua)
        .StaticMethod("useChestItem", &T::useChestItem)
        .StaticMethod("sale", &T::sale);
}

}  // namespace tarvex::rpc
