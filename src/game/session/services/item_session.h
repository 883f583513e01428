#pragma once

#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// Using and selling items. The replies leave the inventory alone: it follows the role's pushes.
class ItemSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);
    /// Makes a new `GameDataManager::itemData` from the role.
    static Routine Load(GameSession& gameSession, InitExceptionCallback expCallback);

    static void useItem(const std::string& id, int count, const std::string& parameter,
                        protocol::Callback_Item_useItem successCallback);
    /// The callback is optional.
    static void useItemForLua(const std::string& id, int count, const std::string& parameter,
                              std::function<void()> successCallback);
    /// The result is what the chests held.
    static void useChestItem(const std::string& id, int count, protocol::Callback_Item_useChestItem successCallback);
    /// `expCallback` is never called.
    static void sale(const std::string& id, int count, protocol::Callback_Item_sale successCallback,
                     const Ice::ExceptionCallback& expCallback);
};

}  // namespace tarvex::rpc
