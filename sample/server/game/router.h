#pragma once

#include <optional>
#include <string>

#include "server/process/child_process.h"

namespace tarvex::server {

/// A `glacier2router` process on a free port. It ends with this object, or with the thread that made it.
class Router {
public:
    /// Returns once the router takes connections. The two are proxies, as texts.
    Router(const std::string& verifier, const std::string& sessionManager);

    int Port() const { return port_; }
    pid_t Pid() const { return process_->Pid(); }

private:
    int port_ = 0;
    std::optional<ChildProcess> process_;
};

}  // namespace tarvex::server
