#pragma once

#include <game_session.h>

#include "core/log/engine_log.h"
#include "core/util/clock.h"
#include "server/login/tokens.h"

namespace tarvex::server {

namespace wire = com::Tarvex::Protocol;

/// All that the services share: the one player, and the way to their client. Only one operation runs at a time.
struct World {
    explicit World(Tokens& tokens) : tokens(tokens) {
        player.id = kAccount;
        player.supportId = kAccount;
        player.name = "Liu Bei";
        player.level = 1;
        player.extend = "{}";
    }

    /// Hands `send` the client's servant "role", or a facet of it, and waits until the client has the push:
    /// `world.Push([&](auto& client) { client.heroChange(hero); })`. A client that has gone is only logged.
    template <class Callback = wire::RoleCallbackPrx, class Send>
    void Push(Send send, const std::string& facet = {}) const {
        if (roleCallback) CatchAndLog("Pushing", [&] { send(*Ice::uncheckedCast<Callback>(roleCallback, facet)); });
    }

    Tokens& tokens;
    const DateTime openedAt = Clock::Now();
    wire::RoleView player{};

    // Of the client that logged in last.
    std::shared_ptr<wire::GameSessionCallbackPrx> gameCallback;
    std::shared_ptr<wire::RoleCallbackPrx> roleCallback;
};

}  // namespace tarvex::server
