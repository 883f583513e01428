/*
 * Keeps the account and server lists that a login brought, in one shared object. The login form
 * fills it through SetData, which replaces all but the tag and raises no event, while Clear
 * empties it and then raises OnSessionClear. The name and show-id lookups both go through
 * GetServer, so they agree on which server an id means.
 */
#include "game/shell/login/login_session.h"

#include "core/reflection/describe_fields.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "game/data/lists.h"

namespace tarvex::game {

void LoginSession::Describe() {
    using T = LoginSession;
    TARVEX_WITH_FIELDS((Class<T>("LoginSession")), T, Account, Tag, AccountMeta, LoginSessionID, LastLoginedServers,
                       ServerList, OnSessionClear)
        .StaticProperty("Instance", &T::Instance)
        .Property("ServerCount", &T::ServerCount)
        .Method("SetData", &T::SetData)
        .Method("Clear", &T::Clear)
        .Method("GetServer", &T::GetServer)
        .Method("GetServerName", &T::GetServerName)
        .Method("GetServerShowID", &T::GetServerShowID);
}

LoginSession& LoginSession::Instance() {
    return Singleton<LoginSession>::Get();
}

void LoginSession::SetData(std::string account, std::string accountMeta, std::string sessionID, ServerInfos serverList,
                           ServerInfos lastLogined) {
    Account = std::move(account);
    AccountMeta = std::move(accountMeta);
    LoginSessionID = std::move(sessionID);
    ServerList = std::move(serverList);
    LastLoginedServers = std::move(lastLogined);
}

void LoginSession::Clear() {
    // The empty braces leave both lists as none, not as empty lists, which is how the login form
    // tells that nobody is logged in. The event follows, so its handlers find the session already
    // empty.
    SetData({}, {}, {}, {}, {});
    OnSessionClear();
}

int LoginSession::ServerCount() const {
    return ServerList ? Count(*ServerList) : 0;
}

Ref<rpc::ServerInfo> LoginSession::GetServer(int id) const {
    if (!ServerList) return {};
    // The search dereferences entries until one matches, so the list must hold no null reference.
    return data::FirstThat(*ServerList, [id](const auto& server) { return server->ID == id; });
}

std::string LoginSession::GetServerName(int id) const {
    const auto server = GetServer(id);
    return server ? server->Name : "";
}

int LoginSession::GetServerShowID(int id) const {
    const auto server = GetServer(id);
    return server ? server->showId : 1;
}

}  // namespace tarvex::game
