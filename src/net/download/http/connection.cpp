#include "net/download/http/connection.h"

#include <array>
#include <condition_variable>
#include <cstring>
#include <system_error>
#include <thread>

#include <netdb.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include "core/util/scope_exit.h"

namespace tarvex::net {
namespace {

constexpr std::size_t kReadAhead = 4096;
/// How long an address may keep the next one of the same host waiting.
constexpr int kHeadStartMS = 250;

class Descriptor {
public:
    explicit Descriptor(int number) : number_(number) {
        if (number < 0) throw SocketException(errno);
    }
    Descriptor(Descriptor&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
    Descriptor& operator=(Descriptor&& other) noexcept { return std::swap(number_, other.number_), *this; }
    ~Descriptor() {
        if (number_ >= 0) close(number_);
    }

    operator int() const { return number_; }

private:
    int number_;
};

/// Waits for sockets until it is told to stop, from whichever thread.
class Waiter {
public:
    explicit Waiter(std::stop_token stop)
        : stopped_(eventfd(0, EFD_CLOEXEC)), onStop_(std::move(stop), [this] { eventfd_write(stopped_, 1); }) {}

    /// Gives the first that is ready, or none once the time is up.
    std::optional<std::size_t> Await(short event, std::span<const Descriptor> sockets, int timeoutMS) const {
        std::vector<pollfd> watched{{stopped_, POLLIN, 0}};
        for (const Descriptor& each : sockets) watched.push_back({each, event, 0});
        if (TEMP_FAILURE_RETRY(poll(watched.data(), watched.size(), timeoutMS > 0 ? timeoutMS : -1)) < 0) {
            throw SocketException(errno);
        }
        if (watched[0].revents != 0) throw SocketException(ECANCELED);
        for (std::size_t i = 0; i < sockets.size(); ++i) {
            if (watched[i + 1].revents != 0) return i;
        }
        return std::nullopt;
    }

private:
    const Descriptor stopped_;
    const std::stop_callback<std::function<void()>> onStop_;
};

/// A TCP connection. It reads a little ahead, so that taking a head byte by byte costs no call each.
class SocketStream final : public Stream {
public:
    SocketStream(Descriptor connected, int timeoutMS, std::stop_token stop)
        : socket_(std::move(connected)), timeoutMS_(timeoutMS), waiter_(std::move(stop)) {}

    std::size_t Read(std::span<std::uint8_t> buffer) override {
        if (unread_.empty()) {
            if (buffer.size() >= ahead_.size()) return Receive(buffer);
            unread_ = ByteView(ahead_).first(Receive(ahead_));
        }
        const std::size_t count = std::min(buffer.size(), unread_.size());
        std::copy_n(unread_.begin(), count, buffer.begin());
        unread_ = unread_.subspan(count);
        return count;
    }

    void Write(ByteView bytes) override {
        while (!bytes.empty()) {
            bytes = bytes.subspan(
                Transfer(POLLOUT, [&] { return send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }));
        }
    }

private:
    std::size_t Receive(std::span<std::uint8_t> buffer) {
        return Transfer(POLLIN, [&] { return recv(socket_, buffer.data(), buffer.size(), 0); });
    }

    template <class Call>
    std::size_t Transfer(short event, Call call) {
        while (true) {
            Await(event);
            if (const ssize_t count = call(); count >= 0) return static_cast<std::size_t>(count);
            if (errno != EAGAIN && errno != EINTR) throw SocketException(errno);
        }
    }

    void Await(short event) const {
        if (!waiter_.Await(event, {&socket_, 1}, timeoutMS_)) throw SocketException(ETIMEDOUT);
    }

    const Descriptor socket_;
    const int timeoutMS_;
    const Waiter waiter_;
    std::array<std::uint8_t, kReadAhead> ahead_;
    ByteView unread_;
};

using Addresses = std::shared_ptr<const addrinfo>;

/// A name lookup cannot be cut short, so it runs on a thread of its own, which a stop leaves behind.
Addresses LookUp(const std::string& host, int port, const std::stop_token& stop) {
    struct Answer {
        std::mutex mutex;
        std::condition_variable_any arrived;
        std::optional<int> error;
        Addresses addresses;
    };
    const auto answer = std::make_shared<Answer>();
    std::thread([answer, host, service = std::to_string(port)] {
        const addrinfo hints{.ai_socktype = SOCK_STREAM};
        addrinfo* found = nullptr;
        const int error = getaddrinfo(host.c_str(), service.c_str(), &hints, &found);
        const std::lock_guard lock(answer->mutex);
        if (error == 0) answer->addresses.reset(found, &freeaddrinfo);
        answer->error = error;
        answer->arrived.notify_one();
    }).detach();

    std::unique_lock lock(answer->mutex);
    if (!answer->arrived.wait(lock, stop, [&] { return answer->error.has_value(); })) throw SocketException(ECANCELED);
    if (!answer->addresses) throw IOException(host + ": " + gai_strerror(*answer->error));
    return std::move(answer->addresses);
}

Descriptor BeginToConnect(const addrinfo& address) {
    Descriptor attempt(socket(address.ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    if (connect(attempt, address.ai_addr, address.ai_addrlen) != 0 && errno != EINPROGRESS) {
        throw SocketException(errno);
    }
    return attempt;
}

/// 0 if it has connected.
int ErrorOf(const Descriptor& attempt) {
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(attempt, SOL_SOCKET, SO_ERROR, &error, &size);
    return error;
}

/// Takes whichever of the host's addresses answers first. Each is tried as soon as the one before has failed or had its
/// head start: in many a network, those of IPv6 lead nowhere.
std::unique_ptr<Stream> ConnectSocket(const std::string& host, int port, int timeoutMS, const std::stop_token& stop) {
    const Addresses addresses = LookUp(host, port, stop);
    const Waiter waiter(stop);
    std::vector<Descriptor> attempts;
    int error = 0;
    for (const addrinfo* next = addresses.get(); next || !attempts.empty();) {
        try {
            if (next) attempts.push_back(BeginToConnect(*std::exchange(next, next->ai_next)));
        } catch (const SocketException& failure) {
            error = failure.ErrorCode();
            continue;
        }
        const std::optional<std::size_t> ready = waiter.Await(POLLOUT, attempts, next ? kHeadStartMS : timeoutMS);
        if (!ready && !next) throw SocketException(ETIMEDOUT);
        if (!ready) continue;
        Descriptor attempt = std::move(attempts[*ready]);
        attempts.erase(attempts.begin() + static_cast<std::ptrdiff_t>(*ready));
        error = ErrorOf(attempt);
        if (error == 0) return std::make_unique<SocketStream>(std::move(attempt), timeoutMS, stop);
    }
    throw SocketException(error);
}

}  // namespace

SocketException::SocketException(int errorCode)
    : IOException(std::system_category().message(errorCode)), errorCode_(errorCode) {}

std::string SocketException::ErrorName() const {
    const char* name = strerrorname_np(errorCode_);
    return name ? name : "";
}

std::unique_ptr<Stream> OpenConnection(const Uri& url, int timeoutMS, const TlsSettings& tls, std::stop_token stop) {
    if (url.Scheme != "http" && url.Scheme != "https") throw ArgumentException("url must start with HTTP or HTTPS.");
    const std::string host = url.Host.starts_with('[') ? url.Host.substr(1, url.Host.size() - 2) : url.Host;
    std::unique_ptr<Stream> socket = ConnectSocket(host, url.Port, timeoutMS, stop);
    return url.Scheme == "https" ? StartTls(std::move(socket), host, tls) : std::move(socket);
}

}  // namespace tarvex::net
