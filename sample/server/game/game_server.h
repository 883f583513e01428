#pragma once

#include <string>

#include "server/game/world.h"

namespace tarvex::server {

/// The objects behind the router, served on one thread for as long as this lives.
class GameServer {
public:
    GameServer(Tokens& tokens, const World::Settings& settings);

    /// The proxies, as texts, at which the router checks a token and opens a session.
    const std::string& Verifier() const { return verifier_; }
    const std::string& SessionManager() const { return sessionManager_; }

private:
    World world_;
    Ice::CommunicatorHolder runtime_;
    std::string verifier_;
    std::string sessionManager_;
};

}  // namespace tarvex::server
