/*
 * Lets a test play the server over a real loopback socket, one connection at a time. The
 * constructor already listens, so a client can connect to Url() before the test calls Accept;
 * reads and writes need an accepted connection. Calls block the test's thread, and a failed
 * accept, send or receive throws an IOException.
 */
#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <thread>

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "core/util/bytes.h"
#include "core/util/error.h"

namespace tarvex::test {

/// Asks again and again, and returns whether `done` came true within a generous time.
[[nodiscard]] inline bool Eventually(const std::function<bool()>& done) {
    // At least 20 seconds in all, as each of the 20,000 sleeps lasts 1 ms or longer. The first
    // question comes before any sleep.
    for (int attempt = 0; attempt < 20'000; ++attempt) {
        if (done()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

/// The server's end of one connection on loopback, in plain sockets and driven by the test's own thread.
class TcpPeer {
public:
    TcpPeer() {
        // Port 0 lets the system pick a free one, which getsockname then writes back into the
        // address.
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        auto* raw = reinterpret_cast<sockaddr*>(&address);
        Check(bind(listener_, raw, size) == 0 && listen(listener_, 4) == 0 && getsockname(listener_, raw, &size) == 0);
        url_ = "127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        // Ends an accept that no client answers after 20 seconds, so the test fails instead of
        // hanging.
        const timeval patience{20, 0};
        setsockopt(listener_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    }
    TcpPeer(const TcpPeer&) = delete;
    ~TcpPeer() {
        HangUp();
        close(listener_);
    }

    const std::string& Url() const { return url_; }

    void Accept() {
        HangUp();
        Check((connection_ = accept(listener_, nullptr, nullptr)) >= 0);
        const int on = 1;
        setsockopt(connection_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    }
    void HangUp() {
        if (connection_ >= 0) close(connection_);
        // Makes a second call harmless, as Accept and the destructor both hang up first.
        connection_ = -1;
    }

    // Without MSG_NOSIGNAL, a client that has gone would end the whole process with SIGPIPE.
    void Write(ByteView bytes) { Check(send(connection_, bytes.data(), bytes.size(), MSG_NOSIGNAL) >= 0); }
    Bytes Read(std::size_t count) {
        Bytes bytes(count);
        // Waits for the full count; a client that hangs up earlier leaves it short, and this
        // throws.
        Check(recv(connection_, bytes.data(), count, MSG_WAITALL) == static_cast<ssize_t>(count));
        return bytes;
    }

    // Payloads of less than 64 KiB.
    void WriteFrame(ByteView payload) {
        // The length goes ahead in four bytes, lowest first: 300 becomes 2C 01 00 00, which
        // ReadFrame turns back into 44 + 256 * 1.
        Write(Bytes{static_cast<std::uint8_t>(payload.size()), static_cast<std::uint8_t>(payload.size() >> 8), 0, 0});
        Write(payload);
    }
    Bytes ReadFrame() {
        const Bytes length = Read(4);
        return Read(length[0] + 256u * length[1]);
    }

private:
    static void Check(bool ok) {
        if (!ok) throw IOException("The test peer's socket failed");
    }

    const int listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int connection_ = -1;
    std::string url_;
};

}  // namespace tarvex::test
