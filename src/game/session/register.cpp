/*
 * Describes the types of the RPC layer to the reflection system in one pass: first those of the
 * app, the protocol and the game data, then the session itself and its services. A new service
 * needs its own Describe call here before scripts can use it.
 */
#include "game/session/register.h"

#include "app/register.h"
#include "game/data/login_scope.h"
#include "game/data/register.h"
#include "game/protocol/register.h"
#include "game/session/game_session.h"
#include "game/session/services/hero_session.h"
#include "game/session/services/item_session.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/pvp_session.h"
#include "game/session/services/rival_sessions.h"
#include "game/session/services/role_session.h"
#include "game/session/services/trade_sessions.h"

namespace tarvex::rpc {

void RegisterRpcTypes() {
    app::RegisterAppTypes();
    protocol::RegisterProtocolTypes();
    data::RegisterDataTypes();
    ServerInfo::Describe();
    GameSession::Describe();
    // The session is looked up when the function runs, not here, so registering the types doesn't
    // touch it.
    data::ResetAtLogin([] { GameSession::Instance().disconnect(); });

    AuctionSession::Describe();
    ChatSession::Describe();
    CrossBattleSessionExt::Describe();
    FactionSession::Describe();
    HeroSession::Describe();
    ItemSession::Describe();
    MonthBattleSession::Describe();
    NorthBattleSession::Describe();
    PillageSession::Describe();
    ShopSession::Describe();
    PvESession::Describe();
    PvPSession::Describe();
    RoleSession::Describe();
}

}  // namespace tarvex::rpc
