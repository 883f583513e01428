// Where the session meets its stubs.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/session/services/equip_session.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/hero_session.h"
#include "game/session/services/item_session.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/pvp_session.h"
#include "game/session/services/rival_sessions.h"
#include "game/session/services/role_session.h"
#include "game/session/services/trade_sessions.h"
#include "game/session/session_services.h"

namespace tarvex::rpc {

// The session's role proxy must be set before this: stubs such as AuctionSession take their facets
// from it, and RoleSession::InitSession does not set it.
void SessionServices::InitServices(GameSession& session) {
    for (const auto init :
         {&RoleSession::InitSession, &PvESession::InitSession, &PvPSession::InitSession,
          &MonthBattleSession::InitSession, &FactionSession::InitSession, &PillageSession::InitSession,
          &ItemSession::InitSession, &EquipSession::InitSession, &ChatSession::InitSession,
          &FormationSession::InitSession, &ShopSession::InitSession, &NorthBattleSession::InitSession,
          &AuctionSession::InitSession, &HeroSession::InitSession, &EventsSession::InitSession}) {
        init(session);
    }
}

// RoleSession stands first because its load fetches the role's record, from which the stores are
// made.
std::vector<SessionServices::Load> SessionServices::Loads() {
    return {&RoleSession::Load,  &PvESession::Load,       &ItemSession::Load,
            &EquipSession::Load, &FormationSession::Load, &HeroSession::Load};
}

// Both are tested because roleData exists before its record does: RoleSession::Load needs the
// object and fills in roleView. On a reconnection TakeRole swaps the old record for the new one,
// so the answer stays true meanwhile.
bool SessionServices::HasRole() const {
    const Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData;
    return role && role->roleView;
}

void SessionServices::BuyVitality() {
    PvESession::ReqBuyVit({}, {});
}

}  // namespace tarvex::rpc
