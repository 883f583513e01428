#include <probe.h>

#include "core/util/error.h"
#include "server/game/service.h"

namespace tarvex::server {

namespace {

class ProbeI final : public wire::Probe {
public:
    explicit ProbeI(World& world) : world_(world) {}

    std::string echo(std::string text, const Ice::Current&) override { return text; }

    void noteAsync(std::string text, std::function<void(const std::string&)> answer,
                   std::function<void(std::exception_ptr)>, const Ice::Current&) override {
        const bool hold = text.starts_with("hold") && std::ranges::count(notes_, text) == 0;
        notes_.push_back(text);
        if (!hold) answer(text);
    }

    wire::StringSeq notes(const Ice::Current&) override { return notes_; }

    void raise(std::string name, const Ice::Current&) override {
        if (name == "NoteException") throw wire::NoteException("不行");
        if (name == "NotEnoughMoneyException") throw wire::NotEnoughMoneyException(100);
        if (name == "NotEnoughYuanBaoException") throw wire::NotEnoughYuanBaoException(10);
        if (name == "NotEnoughException") throw wire::NotEnoughException(wire::CurrencyType::MilitaryOrder);
        if (name == "NoFactionException") throw wire::NoFactionException();
        if (name == "NoGroupException") throw wire::NoGroupException();
        if (name == "StrangeException") throw wire::StrangeException();
        throw Ice::UnknownException(__FILE__, __LINE__, name);
    }

    void pushTips(std::string facet, std::string text, const Ice::Current&) override {
        world_.Push([&](auto& client) { client.showTips(text); }, facet);
    }

    // The client hangs up on this, so there is no answer to wait for.
    void kick(std::string reason, const Ice::Current&) override {
        Require(world_.gameCallback.get()).closeAsync(reason);
    }

private:
    World& world_;
    wire::StringSeq notes_;
};

const Service<ProbeI> kProbe("probe");

}  // namespace

}  // namespace tarvex::server
