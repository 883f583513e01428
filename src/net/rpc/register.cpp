/*
 * Describes the types of the application, the protocol and the data, in that order, and then the
 * server info and the sessions, so that one call makes them known to reflection.
 */
#include "net/rpc/register.h"

#include "app/register.h"
#include "data/register.h"
#include "net/rpc/protocol/register.h"
#include "net/rpc/services/hero_session.h"
#include "net/rpc/services/item_session.h"
#include "net/rpc/services/pve_session.h"
#include "net/rpc/services/pvp_session.h"
#include "net/rpc/services/rival_sessions.h"
#include "net/rpc/services/role_session.h"
#include "net/rpc/services/trade_sessions.h"
#include "net/rpc/session/game_session.h"

namespace tarvex::rpc {

void RegisterRpcTypes() {
    app::RegisterAppTypes();
    protocol::RegisterProtocolTypes();
    data::RegisterDataTypes();
    ServerInfo::Describe();
    GameSession::Describe();

    // Adding a session here does not add it to `SessionServices::InitServices`, which keeps a list
    // of its own.
    AuctionSession::Describe();
    ChatSession::Describe();
    CrossBattleSessionExt::Describe();
    FactionSession::Describe();
    HeroSession::Describe();
    ItemSession::Describe();
    MonthBattleSession::Describe();
    NorthBattleSession::Describe();
    PillageSession::Describe();
    PvESession::Describe();
    PvPSession::Describe();
    RoleSession::Describe();
}

}  // namespace tarvex::rpc
