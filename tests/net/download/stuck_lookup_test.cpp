#include <semaphore>
#include <thread>

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include "net/download/http/connection.h"
#include "platform/engine/services/web_request.h"

namespace {

constexpr std::string_view kStuckHost = "stuck.invalid";
std::binary_semaphore lookupBegan(0);

}  // namespace

/// Takes the C library's place in this program: a lookup of the stuck host never returns.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    if (host && host == kStuckHost) {
        lookupBegan.release();
        for (;;) pause();
    }
    return reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"))(host, service, hints, found);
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

}  // namespace
}  // namespace tarvex::net
