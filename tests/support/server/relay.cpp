/*
 * Passes bytes between clients and a local port, and can delay, stall or cut them on request. One
 * thread owns the connections and handles them in short turns around `poll`. Other threads only
 * set atomic flags and, where they need the effect, wait until the thread has acted on them. A
 * connection is two neighbouring entries, the client's end and then the target's, and both are
 * closed together.
 */
#include "support/server/relay.h"

#include <utility>
#include <vector>

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include "core/util/error.h"

namespace tarvex::test {

namespace {

// Also bounds how long a cut or a stop goes unnoticed while the sockets are quiet.
constexpr int kPollMS = 5;
/// In place of a socket: it is never ready, and swallows what is forwarded to it.
constexpr int kNowhere = -1;

sockaddr_in Loopback(int port) {
    return {
        .sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
}

int NewSocket() {
    const int created = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(created, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    return created;
}

void Close(int socket, bool byReset) {
    // Lingering for zero seconds makes `close` send a reset instead of an orderly end.
    const linger atOnce{.l_onoff = 1, .l_linger = 0};
    if (byReset) setsockopt(socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    close(socket);
}

/// False once the sender has hung up.
bool Forward(int from, int to) {
    char buffer[4096];
    const ssize_t size = recv(from, buffer, sizeof buffer, 0);
    // `MSG_NOSIGNAL` turns writing to a closed connection into an error, where SIGPIPE would end
    // the test program.
    return size > 0 && (to == kNowhere || send(to, buffer, static_cast<size_t>(size), MSG_NOSIGNAL) == size);
}

}  // namespace

Relay::Relay(int targetPort) : targetPort_(targetPort), listener_(NewSocket()) {
    sockaddr_in address = Loopback(0);
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener_, any, size) || listen(listener_, SOMAXCONN) || getsockname(listener_, any, &size)) {
        throw IOException("The relay cannot listen");
    }
    port_ = ntohs(address.sin_port);
    // Started last, since the thread uses the listener at once.
    thread_ = std::jthread([this](std::stop_token stop) { Run(stop); });
}

Relay::~Relay() {
    Cut();
    // Assigning an empty thread asks the old one to stop and joins it. Only then may the listener
    // that it polls be closed.
    thread_ = {};
    close(listener_);
}

void Relay::Cut(bool byReset) {
    // Set before `cutting_`, because the thread reads the two in the opposite order.
    resetting_ = byReset;
    cutting_ = true;
    cutting_.wait(true);
}

void Relay::SetStalled(bool stalled) {
    stalled_ = stalled;
    // The count changes at the start of a turn. Once it has, the turn that may still have seen the
    // old value is over.
    turns_.wait(turns_);
}

void Relay::Run(std::stop_token stop) {
    // The listener, and then both ends of each connection.
    std::vector<pollfd> sockets = {{listener_, POLLIN, 0}};
    while (!stop.stop_requested()) {
        ++turns_;
        turns_.notify_all();
        const bool isStalled = stalled_;
        // While stalled, `poll` looks at the listener alone, and results left from the last turn
        // would pass for new data.
        for (pollfd& each : sockets) each.revents = 0;
        poll(sockets.data(), isStalled ? 1 : sockets.size(), kPollMS);
        const bool cut = cutting_;
        for (auto ends = sockets.begin() + 1; ends != sockets.end();) {
            if (ends[1].revents) std::this_thread::sleep_for(delay_.load());
            // Counts the times that a target's end was ready, over all connections, not whole
            // messages. With a `lastAnswer_` of 2, the third is dropped: that end is closed and
            // replaced, while the client stays connected and hears nothing more.
            if (ends[1].revents && ++answers_ > lastAnswer_) close(std::exchange(ends[1], {kNowhere, 0, 0}).fd);
            const auto flows = [&](int from) {
                return !ends[from].revents || Forward(ends[from].fd, ends[1 - from].fd);
            };
            if (!cut && flows(0) && flows(1)) {
                ends += 2;
                continue;
            }
            Close(ends[0].fd, cut && resetting_);
            Close(ends[1].fd, cut && resetting_);
            // `erase` returns the pair that follows, so the loop needs no step of its own.
            ends = sockets.erase(ends, ends + 2);
        }
        if (cut) {
            // Cleared only after the connections are closed, so `Cut` returns when they are gone.
            cutting_ = false;
            cutting_.notify_all();
        } else if (sockets[0].revents) {
            const sockaddr_in target = Loopback(targetPort_);
            // Added after the loop, since growing the vector would invalidate its iterator. The
            // client's end must come first.
            sockets.push_back({accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC), POLLIN, 0});
            sockets.push_back({NewSocket(), POLLIN, 0});
            // A failure shows as a hang-up at the next poll.
            (void)connect(sockets.back().fd, reinterpret_cast<const sockaddr*>(&target), sizeof target);
        }
    }
}

}  // namespace tarvex::test
