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

/// A constant of this type, in any file of the program, makes a `Servant(World&)` serve a facet.
template <class Servant>
struct Service {
    explicit Service(const char* facet) {
        Services()[facet] = [](World& world) { return std::make_shared<Servant>(world); };
    }
};

}  // namespace tarvex::server
