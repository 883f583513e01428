#pragma once

#include <functional>
#include <map>

#include "server/game/world.h"

namespace tarvex::server {

using ServantFactory = std::function<std::shared_ptr<Ice::Object>(World& world)>;

/// By facet of the role; the role itself has the empty one.
inline std::map<std::string, ServantFactory>& Services() {
    static std::map<std::string, ServantFactory> services;
    return services;
}

/// The base of a servant that implements a generated interface.
template <class Interface>
class Servant : public Interface {
public:
    explicit Servant(World& world) : world_(world) {}

protected:
    /// Calls of the protocol end in one of these, which few need.
    using Call = const Ice::Current&;

    World& world_;
};

/// A constant of this type, in any file of the program, makes a servant serve a facet.
template <class Implementation>
struct Service {
    explicit Service(const char* facet) {
        Services()[facet] = [](World& world) { return std::make_shared<Implementation>(world); };
    }
};

}  // namespace tarvex::server
