#pragma once

#include <optional>

namespace tarvex::engine {

/// Whether trying to connect makes sense. Frame thread only.
class Network {
public:
    /// True while a network interface other than loopback is up.
    static bool IsReachable();
    /// Dictates the answer, as for a server on this machine; nothing goes back to asking the system.
    static void ForceReachable(std::optional<bool> reachable);
};

}  // namespace tarvex::engine
