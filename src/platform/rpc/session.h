#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "platform/rpc/failure.h"
#include "platform/rpc/stream.h"

namespace Ice {
class ObjectPrx;
class Properties;
}  // namespace Ice

namespace tarvex::icemanager {

class Link;
class Mailbox;
using Proxy = Ice::ObjectPrx;

/// Where the runtime's log lines go, during an update.
inline IceLogger logger = nullptr;

/// One connection through a router, with its calls and servants. It belongs to the caller's thread: the runtime's
/// threads only post to its mailbox, which `Update` empties. session.cpp alone includes the runtime's headers.
class Session {
public:
    struct Callbacks {
        SessionOnConnected connected = nullptr;
        SessionOnConnectFailed connectFailed = nullptr;
        SessionOnDisconnected disconnected = nullptr;
        SessionOnRefreshFailed refreshFailed = nullptr;
        IceHandle user = 0;
    };
    struct Call {
        InvokeResponseCallback response;
        InvokeExceptionCallback exception;
        InvokeSendCallback sent;
        IceHandle user;
        /// Set by whichever thread writes out the end of the request.
        std::shared_ptr<std::atomic<bool>> hasLeft = {};
        std::function<void()> cancel = {};
    };
    struct Servant {
        ProxyDispatcher dispatcher;
        IceHandle user;
    };

    static IceHandle Create();
    Session();

    void SetCallbacks(const Callbacks& callbacks) { callbacks_ = callbacks; }
    void SetProperty(const std::string& key, const std::string& value);
    void LoadProperties(const std::string& path);
    void Init();
    void Connect(const std::string& account, const std::string& password);
    /// Takes leave of the router, and then reports that it is disconnected.
    void Leave();
    /// Hangs up and frees the session's handles, its own too.
    void Close();
    /// The caller keeps the session alive meanwhile: a callback may close it.
    void Update();

    IceHandle AddServant(const Servant& servant, const std::string& name);
    IceHandle AddServantFacet(const Servant& servant, const Proxy& base, const std::string& facet);

    IceHandle Facet(const Proxy& proxy, const std::string& facet);
    IceHandle ReadProxy(Stream& stream);
    void WriteProxy(Stream& stream, const std::shared_ptr<Proxy>& proxy);
    IceHandle BeginInvoke(Proxy& proxy, const std::string& operation, const Stream& request, Call call);

private:
    friend class Link;

    template <class Step>
    void SetUp(Step step);
    IceHandle HandleFor(const std::shared_ptr<Proxy>& proxy);
    IceHandle Serve(const Servant& servant, const std::shared_ptr<Proxy>& proxy);
    std::optional<Call> TakeCall(IceHandle id);
    void CancelCalls();
    void ReportSent(Call& call, bool synchronously);
    void Fail(Call call, const Failure& failure);
    void FailAllCalls(const Failure& failure);

    // What the mailbox delivers.
    void OnConnected(const std::shared_ptr<Proxy>& session, std::int64_t timeoutSeconds);
    void OnConnectFailed(const Failure& failure);
    void OnDisconnected();
    void OnRefreshFailed(const Failure& failure, std::int32_t seconds);
    void OnLinkLost();
    void OnSent(IceHandle id, bool synchronously);
    void OnReply(IceHandle id, bool ok, std::vector<std::uint8_t> results);
    void OnCallFailed(IceHandle id, const Failure& failure);
    void OnPush(const std::string& name, const std::string& facet, const std::string& operation,
                std::vector<std::uint8_t> arguments);

    IceHandle handle_ = 0;
    Callbacks callbacks_;
    std::shared_ptr<Ice::Properties> properties_;
    std::optional<Failure> setUpFailure_;
    std::shared_ptr<Mailbox> mailbox_;
    std::shared_ptr<Link> link_;
    bool connected_ = false;
    /// The runtime would quietly connect again, but the router no longer knows the session.
    bool linkLost_ = false;

    /// In the order they were started.
    std::map<IceHandle, Call> calls_;
    /// By name and facet.
    std::map<std::pair<std::string, std::string>, Servant> servants_;
    /// By their text, so that asking for the same proxy again and again costs no memory.
    std::map<std::string, IceHandle> proxies_;
};

}  // namespace tarvex::icemanager
