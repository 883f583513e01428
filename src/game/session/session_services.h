#pragma once

#include <optional>

#include "core/util/error.h"
#include "game/session/session_host.h"

namespace tarvex::rpc {

/// Ends a load whose request has failed. The failure has been logged, and `tips` is for the player; a request that
/// was cut off with its connection has none.
struct LoadFailure : Exception {
    explicit LoadFailure(std::optional<std::string> tips) : Exception(tips.value_or("")), tips(std::move(tips)) {}

    std::optional<std::string> tips;
};

/// The service stubs, as the session uses them at each login and reconnection. Only tests replace the game's own, which
/// services/services.cpp lists. Frame thread only.
class SessionServices {
public:
    /// Loads one part of the player's data, and reports a failure through the callback or by throwing.
    using Load = std::function<Routine(GameSession& session, InitExceptionCallback expCallback)>;

    virtual ~SessionServices() = default;

    static SessionServices& Instance() { return Singleton<SessionServices>::Get(); }
    static void Install(Ref<SessionServices> services) { Singleton<SessionServices>::Set(std::move(services)); }

    /// Lets every stub take its facet of the role and register its servants.
    virtual void InitServices(GameSession& session);
    /// In the order in which they run, the role's first.
    virtual std::vector<Load> Loads();
    /// Asked after each load. Without a role, the login silently goes no further.
    virtual bool HasRole() const;
    virtual void BuyVitality();
};

}  // namespace tarvex::rpc
