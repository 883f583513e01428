// Where the session meets its stubs.

#include "data/player/game_data_manager.h"
#include "data/player/role_data.h"
#include "net/rpc/services/equip_session.h"
#include "net/rpc/services/formation_session.h"
#include "net/rpc/services/hero_session.h"
#include "net/rpc/services/item_session.h"
#include "net/rpc/services/pve_session.h"
#include "net/rpc/services/pvp_session.h"
#include "net/rpc/services/rival_sessions.h"
#include "net/rpc/services/role_session.h"
#include "net/rpc/services/trade_sessions.h"
#include "net/rpc/session/session_services.h"

namespace tarvex::rpc {

void SessionServices::InitServices(GameSession& session) {
    // The entries must share one signature to stand in one list. They run in this order, and one
    // that throws keeps those after it from running.
    for (const auto init :
         {&RoleSession::InitSession, &PvESession::InitSession, &PvPSession::InitSession,
          &MonthBattleSession::InitSession, &FactionSession::InitSession, &PillageSession::InitSession,
          &ItemSession::InitSession, &EquipSession::InitSession, &ChatSession::InitSession,
          &FormationSession::InitSession, &ShopSession::InitSession, &NorthBattleSession::InitSession,
          &AuctionSession::InitSession, &HeroSession::InitSession, &EventsSession::InitSession}) {
        init(session);
    }
}

std::vector<SessionServices::Load> SessionServices::Loads() {
    // Only function pointers are returned; nothing is loaded here. These six services also stand
    // in the list of `InitServices`, which has fifteen.
    return {&RoleSession::Load,  &PvESession::Load,       &ItemSession::Load,
            &EquipSession::Load, &FormationSession::Load, &HeroSession::Load};
}

bool SessionServices::HasRole() const {
    const Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData;
    // The outer record is tested first, as the view is reached through it. A `roleData` without a
    // `roleView` does not count as a role.
    return role && role->roleView;
}

void SessionServices::BuyVitality() {
    // Lets a caller ask for vitality without knowing `PvESession`; both arguments are left empty.
    PvESession::ReqBuyVit({}, {});
}

}  // namespace tarvex::rpc
