#pragma once

#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// Improving and smelting equipment. The replies are for the screen that asked: the store follows the role's pushes.
class EquipSession {
public:
    static bool InitSession(GameSession& gameSession);
    /// Makes a new `GameDataManager::equipData` from the role.
    static Routine Load(GameSession& gameSession, InitExceptionCallback expCallback);

    static void levelup(const std::string& id, protocol::Callback_Equip_levelup cb);
    static void levelupAuto(const std::string& id, protocol::Callback_Equip_levelupAuto cb);
    /// All that a hero wears: `id` is the hero's.
    static void levelupAll(const std::string& id, protocol::Callback_Equip_levelupAll cb);
    /// Uses up the pieces in `idArray`. The store's listeners hear of the result before the caller.
    static void starUp(const std::string& id, const std::vector<std::string>& idArray,
                       protocol::Callback_Equip_starUp cb);
    static void rebuild(const std::string& id, protocol::Callback_Equip_rebuild cb);
    static void smelt(const std::string& id, protocol::Callback_Equip_smelt cb);
};

}  // namespace tarvex::rpc
