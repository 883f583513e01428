#pragma once

#include <string>

#include "server/process/child_process.h"
#include "support/server/own_port.h"

namespace tarvex::test {

/// A `tarvex-server` of one's own, with its router, for as long as this lives.
class LocalServer {
public:
    struct Credentials {
        std::string account;
        std::string token;
    };

    /// Returns once it is ready. `site` is the folder to serve as the update site; a new role has no name yet.
    explicit LocalServer(const std::string& site = {}, bool newRole = false);

    const std::string& LoginUrl() const { return loginUrl_; }
    const std::string& UpdateUrl() const { return updateUrl_; }
    int RouterPort() const { return routerPort_; }

    /// Goes through the login service as the login screen would.
    Credentials LogIn() const;
    /// The body of the reply to a GET or, with a form, a POST. Throws unless its status is 200.
    std::string Fetch(const std::string& path, const std::string& form = {}) const;

    bool RouterListens() const;
    /// Returns once nothing listens on the router's port.
    void KillRouter() const;
    /// Asks the server to end, as Ctrl-C does, and waits for that.
    void Interrupt();
    /// Replaces the server, running or not, with a new one at the same URLs. That knows none of the old tokens, and its
    /// router has another port. `options` join its command line from now on.
    void Restart(const std::vector<std::string>& options = {});

private:
    void Launch();

    /// Another test could take it while the server restarts.
    const OwnPort port_;
    std::vector<std::string> command_;
    std::optional<server::ChildProcess> process_;
    std::string loginUrl_;
    std::string updateUrl_;
    int routerPort_ = 0;
    int routerPid_ = 0;
};

}  // namespace tarvex::test
