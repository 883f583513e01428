#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/util/multicast.h"
#include "game/session/server_info.h"

namespace tarvex::game {

/// None where the login service named no such list.
using ServerInfos = std::optional<std::vector<Ref<rpc::ServerInfo>>>;

/// Who is logged in to the login service, and the servers that it offered. Nothing is saved. Frame thread only.
class LoginSession final : public Object {
public:
    /// The user name that the player sees.
    std::string Account;
    /// What followed "#" in the address document.
    std::optional<std::string> Tag;
    /// The service's id of the account, which is the game session's user id.
    std::string AccountMeta;
    std::string LoginSessionID;
    ServerInfos LastLoginedServers;
    /// None while nobody is logged in.
    ServerInfos ServerList;
    using EventSessionClear = Multicast<>;
    EventSessionClear OnSessionClear;

    static void Describe();
    static LoginSession& Instance();

    void SetData(std::string account, std::string accountMeta, std::string sessionID, ServerInfos serverList,
                 ServerInfos lastLogined);
    /// Forgets all but the tag.
    void Clear();

    int ServerCount() const;
    // The first server of that id. Without one: nothing, an empty text, and 1.
    Ref<rpc::ServerInfo> GetServer(int id) const;
    std::string GetServerName(int id) const;
    int GetServerShowID(int id) const;
};

}  // namespace tarvex::game
