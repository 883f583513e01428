/*
 * Compares a remote call made through the client's own Ice layer with the same call through a
 * generated proxy. Both sides log in to one local server through its router, ask the session for
 * the role, and send the same text to the role's probe facet. The generated call blocks by itself.
 * The own client sends an asynchronous request and keeps updating its session until the reply has
 * been read.
 */
#include <thread>

#include <Glacier2/Router.h>
#include <Ice/Ice.h>
#include <game_session.h>
#include <probe.h>

#include "net/ice/basic_stream.h"
#include "net/ice/ice_dll.h"
#include "net/ice/object_prx.h"
#include "net/ice/output_stream.h"
#include "support/bench.h"
#include "support/server/local_server.h"

namespace {

namespace wire = com::Tarvex::Protocol;
namespace client = tarvex::Ice;
namespace IceDll = tarvex::IceDll;
using tarvex::test::LocalServer;

constexpr const char* kText = "Guan Yu";

/// The client's own streams and proxies on a session of the library, pumped without waiting for frames.
class OwnClient final : public client::InvocationListener, public std::enable_shared_from_this<OwnClient> {
public:
    ~OwnClient() { IceDll::Session_disconnect(session_, true); }

    void LogIn(const std::string& router, const LocalServer::Credentials& credentials) {
        // Static because the callback that sets it captures nothing and so cannot reach a local
        // variable or the object. It keeps its value, so it serves a single login.
        static IceHandle connected = 0;
        IceDll::Session_setCallbacks(
            session_, [](IceHandle proxy, int64_t, IceHandle) { connected = proxy; },
            [](IceHandle, IceHandle) { std::abort(); }, nullptr, nullptr, 0);
        IceDll::Session_setProperty(session_, "Ice.Default.Router", router.c_str());
        IceDll::Session_connect(session_, credentials.account.c_str(), credentials.token.c_str());
        while (!connected) IceDll::Session_update(session_);
        // The first reply gives the role, and its probe facet becomes the target of Echo. Call
        // returns after the reply has been read, so the proxy is ready when LogIn ends.
        Call(client::ObjectPrx(connected), "getRole", nullptr,
             [this](client::BasicStream& reply) { probe_ = client::ObjectPrx(reply.readProxy()).ice_facet("probe"); });
    }

    void Echo() {
        // The text is thrown away but still decoded, as the generated proxy decodes its result
        // too.
        Call(*probe_, "echo", kText, [](client::BasicStream& reply) { reply.readString(); });
    }

private:
    // Handles one call at a time, because the pending reader also serves as the sign that a reply
    // is due.
    void Call(const client::ObjectPrx& target, const char* operation, const char* argument,
              client::ResponseCallback read) {
        client::OutputStream request(IceDll::OutStream_create(session_));
        // The encapsulation is written even without an argument, in which case it stays empty.
        request.startEncapsulation();
        if (argument) request.Put(argument);
        request.endEncapsulation();
        // Stored before the request goes out, so that the reply finds its reader.
        read_ = std::move(read);
        // The weak pointer is empty unless a shared_ptr owns this object, which is why the
        // benchmark creates the client with make_shared.
        target.beginInvoke(operation, request, std::weak_ptr<InvocationListener>(weak_from_this()));
        // On a busy machine, a loop that never yields starves the very thread that it waits for.
        for (; read_; std::this_thread::yield()) IceDll::Session_update(session_);
    }

    void onSend(bool) override {}
    // Without a reply the reader would stay set, and Call would loop forever.
    void onException(IceHandle) override { std::abort(); }
    void onResponse(bool, IceHandle stream) override {
        client::BasicStream reply(stream);
        // Emptying the member ends the loop in Call. The reader is moved out first, so it still
        // exists while it runs.
        std::exchange(read_, nullptr)(reply);
    }

    const IceHandle session_ = IceDll::Session_create();
    // Null until LogIn has run, so Echo may be called only after it.
    tarvex::Ref<client::ObjectPrx> probe_;
    client::ResponseCallback read_;
};

}  // namespace

TARVEX_BENCH(RoundTrip) {
    const LocalServer server;
    const LocalServer::Credentials credentials = server.LogIn();
    const std::string router = fmt::format("Glacier2/router:tcp -h 127.0.0.1 -p {} -t 15000 -z", server.RouterPort());

    const auto own = std::make_shared<OwnClient>();
    own->LogIn(router, credentials);

    const Ice::CommunicatorHolder runtime(Ice::initialize());
    // The router's own proxy is made before the router becomes the default, so it is not routed
    // through itself. Proxies made afterwards are.
    const auto gate = Ice::uncheckedCast<Glacier2::RouterPrx>(runtime->stringToProxy(router));
    runtime->setDefaultRouter(gate);
    const auto session =
        Ice::uncheckedCast<wire::GameSessionPrx>(gate->createSession(credentials.account, credentials.token));
    const auto probe = Ice::uncheckedCast<wire::ProbePrx>(session->getRole(), "probe");

    tarvex::bench::Report("rpc: round trip / generated proxy's",
                          tarvex::bench::Ratio([&] { own->Echo(); }, [&] { probe->echo(kText); }), 1.5);
}
