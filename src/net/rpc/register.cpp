#include "net/rpc/register.h"

#include "app/register.h"
#include "net/rpc/protocol/register.h"
#include "net/rpc/session/game_session.h"

namespace tarvex::rpc {

void RegisterRpcTypes() {
    app::RegisterAppTypes();
    protocol::RegisterProtocolTypes();
    ServerInfo::Describe();
    GameSession::Describe();
}

}  // namespace tarvex::rpc
