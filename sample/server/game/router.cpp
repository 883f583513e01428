/*
 * Starts glacier2router as a child process in front of the given verifier and session manager, and
 * waits until it reports that clients can connect. The port is looked for first and then passed on
 * the command line, which leaves a gap in which it can be lost. A router that ends before it is
 * ready is therefore started again on a new port, until the attempts run out.
 */
#include "server/game/router.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "core/util/error.h"
#include "core/util/scope_exit.h"
#include "server/login/web_service.h"

namespace tarvex::server {

namespace {

/// Somebody else may take a free port before the router does.
constexpr int kAttempts = 5;
constexpr int kSessionTimeoutSeconds = 60;

int FreePort() {
    const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const ScopeExit closeProbe([probe] { close(probe); });
    // The port stays zero, which makes bind pick a free one, and getsockname then reads it back
    // into the same address.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(probe, any, size) != 0 || getsockname(probe, any, &size) != 0) throw IOException("No port is free");
    return ntohs(address.sin_port);
}

}  // namespace

Router::Router(const std::string& verifier, const std::string& sessionManager) {
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        port_ = FreePort();
        // Ends the process of the attempt before, if there was one, and then starts the next.
        process_.emplace(std::vector<std::string>{
            "glacier2router",
            fmt::format("--Glacier2.Client.Endpoints=tcp -h {} -p {}", kLoopback, port_),
            fmt::format("--Glacier2.Server.Endpoints=tcp -h {}", kLoopback),
            fmt::format("--Glacier2.SessionTimeout={}", kSessionTimeoutSeconds),
            "--Glacier2.PermissionsVerifier=" + verifier,
            "--Glacier2.SessionManager=" + sessionManager,
            "--Glacier2.Client.Buffered=0",
            "--Glacier2.Server.Buffered=0",
            "--Ice.MessageSizeMax=0",
            "--Ice.Warn.Dispatch=0",
            "--Ice.PrintAdapterReady=1",
        });
        // Ice.PrintAdapterReady makes the router print the awaited line. If its output ends
        // without it, the next attempt begins.
        while (const std::optional<std::string> line = process_->ReadLine()) {
            if (*line == "Glacier2.Client ready") return;
        }
    }
    throw IOException("glacier2router does not start");
}

}  // namespace tarvex::server
