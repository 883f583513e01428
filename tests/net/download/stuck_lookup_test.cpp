#include <semaphore>
#include <thread>

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include "core/text/strings.h"
#include "net/download/http/connection.h"
#include "platform/engine/services/web_request.h"
#include "support/tcp_peer.h"

namespace {

constexpr std::string_view kStuckHost = "stuck.invalid", kHostOfTwoAddresses = "two.invalid";
std::binary_semaphore lookupBegan(0);

}  // namespace

/// Takes the C library's place in this program: a lookup of the stuck host never returns, and the other has two
/// addresses.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    if (host && host == kStuckHost) {
        lookupBegan.release();
        for (;;) pause();
    }
    const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!host || host != kHostOfTwoAddresses) return lookUp(host, service, hints, found);
    const int error = lookUp("127.0.0.2", service, hints, found);
    return error ? error : lookUp("127.0.0.1", service, hints, &(*found)->ai_next);
}

namespace tarvex::net {
namespace {

TEST(AStuckNameLookup, HoldsUpNeitherAConnectionThatIsStoppedNorARequestThatIsDropped) {
    const std::string url = "http://" + std::string(kStuckHost) + "/";
    std::jthread connecting(
        [&](std::stop_token stop) { EXPECT_THROW(OpenConnection(Uri::Parse(url), 0, {}, stop), SocketException); });
    lookupBegan.acquire();
    connecting.request_stop();
    connecting.join();

    setenv("no_proxy", "*", 1);
    const Ref<engine::WebRequest> request = engine::WebRequest::Get(url);
    lookupBegan.acquire();
}

/// A listener that takes no more connections, as if nothing were there: they get no answer at all.
class DeadEnd {
public:
    explicit DeadEnd(int port) {
        const sockaddr_in address{AF_INET, htons(static_cast<uint16_t>(port)), {htonl(INADDR_LOOPBACK + 1)}, {}};
        const auto* raw = reinterpret_cast<const sockaddr*>(&address);
        if (bind(listener_, raw, sizeof address) != 0 || listen(listener_, 0) != 0 ||
            connect(last_, raw, sizeof address) != 0)
            throw IOException("The dead end cannot be set up");
    }
    DeadEnd(const DeadEnd&) = delete;
    ~DeadEnd() { close(last_), close(listener_); }

private:
    const int listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int last_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};

TEST(AHostOfTwoAddresses, IsReachedAtTheSecondWhileTheFirstIsSilent) {
    test::TcpPeer peer;
    const Uri url = Uri::Parse(ReplaceAll("http://" + peer.Url() + "/", "127.0.0.1", kHostOfTwoAddresses));
    const DeadEnd deadEnd(url.Port);
    std::jthread connecting(
        [&](std::stop_token stop) { EXPECT_NO_THROW(OpenConnection(url, 0, {}, stop)->Write(AsBytes("hello"))); });
    peer.Accept();  // Its patience ends long before that of the system.
    EXPECT_EQ(AsText(peer.Read(5)), "hello");
}

}  // namespace
}  // namespace tarvex::net
