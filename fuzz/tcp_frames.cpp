// A battle server sends the input and hangs up.
#include <future>

#include "net/tcp/net_session.h"
#include "support/tcp_peer.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/template_manager.h"

using namespace tarvex;
using namespace tarvex::zone;

namespace {

struct Listener final : net::INetSessionListener {
    // Releases the test, which waits on this promise. A promise can be set once, so a second call
    // would throw.
    void sessionClosed(net::INetSession&) override { closed.set_value(); }

    std::promise<void> closed;
};

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>());
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const TemplateManager templates;
    static const auto codec = MakeRef<BattleCodec>(templates);
    static test::TcpPeer server;
    const auto session = MakeRef<net::NetSession>();
    const auto listener = MakeRef<Listener>();
    // A failure to reach the local peer has nothing to do with the input, so it stops the run
    // instead of passing unnoticed.
    if (!session->Open(server.Url(), codec, listener)) std::abort();
    server.Accept();
    try {
        server.Write({data, size});
    } catch (const IOException&) {
        // The session has hung up already.
    }
    server.HangUp();
    // Gives the session time to work through the input, which an early Close could cut short. The
    // wait has no limit, so a session that never reports its end shows up as a hang.
    listener->closed.get_future().wait();
    session->Close();
    return 0;
}
