/*
 * Runs the Ice objects behind a Glacier2 router: one checks tokens, one opens sessions, and one
 * answers for the role. The router is given the first two as proxy texts, a session hands out the
 * role's proxy, and a call on that proxy goes by its facet to a service. Sessions and services
 * share one world by reference. The server declares the world before the Ice runtime, so the
 * runtime is destroyed first and no servant outlives the state it refers to.
 */
#include "server/game/game_server.h"

#include <Glacier2/PermissionsVerifier.h>

#include "server/game/service.h"
#include "server/login/web_service.h"

namespace tarvex::server {

namespace {

constexpr const char* kRoleCategory = "role";

class VerifierI final : public Glacier2::PermissionsVerifier {
public:
    explicit VerifierI(Tokens& tokens) : tokens_(tokens) {}

    bool checkPermissions(std::string account, std::string token, std::string& reason,
                          const Ice::Current&) const override {
        // Another account name ends the check before the token is looked at.
        if (account == kAccount && tokens_.LogIn(token)) return true;
        reason = "The login service did not give out this token, or a newer login has ended it";
        return false;
    }

private:
    Tokens& tokens_;
};

class SessionI final : public wire::GameSession {
public:
    explicit SessionI(World& world) : world_(world) {}

    void setCallback(std::shared_ptr<wire::GameSessionCallbackPrx> callback, const Ice::Current&) override {
        // Only the last client gets the pushes, so a former one would go on with a player who is no longer true. Nobody
        // waits for it, since it may well be gone.
        if (const auto former = std::exchange(world_.gameCallback, std::move(callback)))
            former->closeAsync("You have logged in elsewhere.");
    }

    std::shared_ptr<wire::RolePrx> getRole(const Ice::Current& call) override {
        // No servant is registered under this identity: the default servant of the category
        // answers, so every session reaches the same role. The unchecked cast asks nothing of the
        // object, so no further call is made from within this one.
        return Ice::uncheckedCast<wire::RolePrx>(call.adapter->createProxy({kAccount, kRoleCategory}));
    }

    // The id is the one under which `create` added this session, so the adapter lets go of the
    // right servant.
    void destroy(const Ice::Current& call) override { call.adapter->remove(call.id); }

private:
    World& world_;
};

class SessionManagerI final : public Glacier2::SessionManager {
public:
    explicit SessionManagerI(World& world) : world_(world) {}

    std::shared_ptr<Glacier2::SessionPrx> create(std::string, std::shared_ptr<Glacier2::SessionControlPrx>,
                                                 const Ice::Current& call) override {
        return Ice::uncheckedCast<Glacier2::SessionPrx>(call.adapter->addWithUUID(std::make_shared<SessionI>(world_)));
    }

private:
    World& world_;
};

/// The role: passes each call to the service of its facet, and tells the player when there is none for it.
class RoleFacets final : public Ice::DispatchInterceptor {
public:
    explicit RoleFacets(World& world) : world_(world) {
        for (const auto& [facet, create] : Services()) servants_[facet] = create(world);
    }

    bool dispatch(Ice::Request& request) override {
        const Ice::Current& call = request.getCurrent();
        // An entry in standIns takes precedence over the service of the same facet. It is looked
        // up on each call, so a change there counts from the next call on.
        const auto& servants = world_.standIns.contains(call.facet) ? world_.standIns : servants_;
        const auto found = servants.find(call.facet);
        if (found == servants.end()) RefuseUnknown(call);
        try {
            return found->second->ice_dispatch(request);
        } catch (const Ice::OperationNotExistException&) {
            // The facet has a servant, but not this operation, and the player gets the same answer
            // as for an unknown facet. RefuseUnknown does not return, so no result is missing
            // here.
            RefuseUnknown(call);
        }
    }

private:
    [[noreturn]] static void RefuseUnknown(const Ice::Current& call) {
        Refuse("The local server does not offer " + call.operation + ".");
    }

    const World& world_;
    std::map<std::string, std::shared_ptr<Ice::Object>> servants_;
};

Ice::InitializationData RuntimeSettings() {
    Ice::InitializationData settings;
    settings.properties = Ice::createProperties();
    // One thread at most means one call at a time. setCallback counts on this when it swaps the
    // callback without a lock.
    settings.properties->setProperty("Ice.ThreadPool.Server.SizeMax", "1");
    // The probe fails on purpose.
    settings.properties->setProperty("Ice.Warn.Dispatch", "0");
    // Uploaded battles can be large.
    settings.properties->setProperty("Ice.MessageSizeMax", "0");
    // A push holds up every other call.
    settings.properties->setProperty("Ice.Default.InvocationTimeout", "30000");
    return settings;
}

}  // namespace

GameServer::GameServer(Tokens& tokens, const World::Settings& settings)
    : world_(tokens, settings), runtime_(RuntimeSettings()) {
    // No port is given, so the system picks one, and the proxy texts taken below carry it to the
    // router.
    const auto adapter = runtime_->createObjectAdapterWithEndpoints("Game", fmt::format("tcp -h {}", kLoopback));
    verifier_ = adapter->addWithUUID(std::make_shared<VerifierI>(tokens))->ice_toString();
    sessionManager_ = adapter->addWithUUID(std::make_shared<SessionManagerI>(world_))->ice_toString();
    adapter->addDefaultServant(std::make_shared<RoleFacets>(world_), kRoleCategory);
    // Comes last, so that no call arrives before the servants are in place.
    adapter->activate();
}

}  // namespace tarvex::server
