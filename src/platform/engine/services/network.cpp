/*
 * Tells whether a connection is worth trying, from a forced answer if one is set and otherwise
 * from the flags of the system's network interfaces.
 */
#include "platform/engine/services/network.h"

#include <ifaddrs.h>
#include <net/if.h>

#include "core/util/scope_exit.h"
#include "core/util/singleton.h"

namespace tarvex::engine {
namespace {

struct Override {
    std::optional<bool> reachable;
};

bool HasLiveInterface() {
    ifaddrs* interfaces = nullptr;
    // When the system will not tell, let the caller try.
    if (getifaddrs(&interfaces) != 0) return true;
    // The system allocates the list, and both returns below have to free it.
    ScopeExit release([interfaces] { freeifaddrs(interfaces); });
    for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
        // Loopback is left out because it usually runs on a machine without any network too.
        if ((each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK)) return true;
    }
    return false;
}

}  // namespace

bool Network::IsReachable() {
    const std::optional<bool> forced = Singleton<Override>::Get().reachable;
    return forced ? *forced : HasLiveInterface();
}

void Network::ForceReachable(std::optional<bool> reachable) {
    Singleton<Override>::Get().reachable = reachable;
}

}  // namespace tarvex::engine
