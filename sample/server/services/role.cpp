#include "server/game/service.h"

namespace tarvex::server {

namespace {

class RoleI final : public wire::Role {
public:
    explicit RoleI(World& world) : world_(world) {}

    std::string setRoleCallback(std::shared_ptr<wire::RoleCallbackPrx> callback, const Ice::Current&) override {
        world_.roleCallback = std::move(callback);
        return world_.tokens.Issue();
    }

    wire::StringSeq getServerOpenTime(const Ice::Current&) override {
        return {world_.openedAt.ToString(), Clock::Now().ToString()};
    }

    wire::RoleViewSeq getRoleViewList(const Ice::Current&) override { return {world_.player}; }

private:
    World& world_;
};

const Service<RoleI> kRole("");

}  // namespace

}  // namespace tarvex::server
