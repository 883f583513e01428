#pragma once

#include <game_session.h>

#include "core/log/engine_log.h"
#include "core/util/clock.h"
#include "server/game/sample_player.h"
#include "server/login/tokens.h"

namespace tarvex::server {

/// All that the services share: the one player, and the way to their client. Only one operation runs at a time.
struct World {
    World(Tokens& tokens, bool newRole) : tokens(tokens), player(SamplePlayer(newRole)) {}

    /// Hands `send` the client's servant "role", or a facet of it, and waits until the client has the push:
    /// `world.Push([&](auto& client) { client.heroChange(hero); })`. A client that has gone is only logged.
    template <class Callback = wire::RoleCallbackPrx, class Send>
    void Push(Send send, const std::string& facet = {}) const {
        if (roleCallback) CatchAndLog("Pushing", [&] { send(*Ice::uncheckedCast<Callback>(roleCallback, facet)); });
    }

    void PushProperty(const std::string& code, int value) const {
        Push([&](auto& client) { client.rolePropertyChange({code, value}); });
    }

    /// Refuses the operation, with nothing changed, when the player has too few.
    void ChargeIngots(int price) {
        if (player.yuanbao < price) throw wire::NotEnoughYuanBaoException(price - player.yuanbao);
        PushProperty("rmby", player.yuanbao -= price);
    }

    Tokens& tokens;
    const DateTime openedAt = Clock::Now();
    wire::RoleView player;

    // For tests: what to say instead of the time or the role, and who serves a facet instead of its service.
    std::string falseTime;
    bool isRoleHidden = false;
    std::map<std::string, std::shared_ptr<Ice::Object>> standIns;

    // Of the client that logged in last.
    std::shared_ptr<wire::GameSessionCallbackPrx> gameCallback;
    std::shared_ptr<wire::RoleCallbackPrx> roleCallback;
};

}  // namespace tarvex::server
