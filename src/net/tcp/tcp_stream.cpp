#include "net/tcp/tcp_stream.h"

#include <system_error>

#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "core/util/error.h"
#include "core/util/scope_exit.h"

namespace tarvex::net {

namespace {

[[noreturn]] void ThrowSocketError(const std::string& operation) {
    const std::error_code error(errno, std::system_category());
    throw IOException(operation + " failed: " + error.message());
}

}  // namespace

TcpStream::TcpStream(IPEndPoint remote)
    : remote_(std::move(remote)),
      socket_(socket(remote_.IsIPv6() ? AF_INET6 : AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    if (socket_ < 0) ThrowSocketError("socket");
}

TcpStream::~TcpStream() {
    close(socket_);
}

void TcpStream::Connect() {
    addrinfo hints{};
    hints.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV;
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* address = nullptr;
    if (getaddrinfo(remote_.Address.c_str(), std::to_string(remote_.Port).c_str(), &hints, &address) != 0) {
        throw IOException("Not an address: " + remote_.ToString());
    }
    const ScopeExit release([&] { freeaddrinfo(address); });

    if (TEMP_FAILURE_RETRY(connect(socket_, address->ai_addr, address->ai_addrlen)) != 0) ThrowSocketError("connect");
    const int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);

    State expected = State::New;
    if (!state_.compare_exchange_strong(expected, State::Connected)) throw IOException("Closed while connecting");
}

bool TcpStream::Shutdown() {
    const State before = state_.exchange(State::Down);
    shutdown(socket_, SHUT_RDWR);
    return before == State::Connected;
}

std::size_t TcpStream::Read(std::span<std::uint8_t> buffer) {
    const ssize_t count = TEMP_FAILURE_RETRY(recv(socket_, buffer.data(), buffer.size(), 0));
    if (count < 0) ThrowSocketError("recv");
    return static_cast<std::size_t>(count);
}

void TcpStream::Write(ByteView bytes) {
    unsent_.insert(unsent_.end(), bytes.begin(), bytes.end());
}

void TcpStream::Flush() {
    const ScopeExit forget([this] { unsent_.clear(); });
    for (ByteView rest = unsent_; !rest.empty();) {
        const ssize_t count = TEMP_FAILURE_RETRY(send(socket_, rest.data(), rest.size(), MSG_NOSIGNAL));
        if (count < 0) ThrowSocketError("send");
        rest = rest.subspan(static_cast<std::size_t>(count));
    }
}

}  // namespace tarvex::net
