#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <vector>

#include "core/io/ip_util.h"
#include "core/io/net_message.h"
#include "core/io/net_package_codec.h"
#include "core/util/multicast.h"

namespace tarvex::net {

class INetSession;

/// A session could not be opened, or lost its connection.
class NetException : public IOException {
public:
    using IOException::IOException;
};

/// Hears what happens to a session, on the session's own threads. By default it ignores everything.
class INetSessionListener {
public:
    virtual ~INetSessionListener() = default;

    virtual void sessionOpened(INetSession&) {}
    virtual void sessionClosed(INetSession&) {}
    virtual void messageReceived(INetSession&, const Ref<Object>& /*message*/) {}
    virtual void messageSent(INetSession&, const Ref<Object>& /*message*/) {}
    virtual void onError(INetSession&, const std::exception& /*error*/) {}
};

/// A `Multicast` for any thread. Handlers run without its lock, so one may still be running when its removal returns:
/// let it share what it uses.
template <class... Args>
class SessionEvent {
public:
    using Handler = typename Multicast<INetSession&, Args...>::Handler;

    void Add(const void* owner, Handler handler) {
        const std::lock_guard lock(mutex_);
        handlers_.Add(owner, std::move(handler));
    }

    void RemoveAll(const void* owner) {
        const std::lock_guard lock(mutex_);
        handlers_.RemoveAll(owner);
    }

    void operator()(INetSession& session, Args... args) const {
        for (const Handler& handler : Snapshot()) handler(session, args...);
    }

private:
    std::vector<Handler> Snapshot() const {
        std::vector<Handler> snapshot;
        const std::lock_guard lock(mutex_);
        handlers_.ForEach([&](const Handler& handler) { snapshot.push_back(handler); });
        return snapshot;
    }

    mutable std::mutex mutex_;
    Multicast<INetSession&, Args...> handlers_;
};

/// Exchanges whole messages with one server. It lives in a `Ref`, and any thread may call it.
/// Of each notification the listener hears first, then the event's handlers.
class INetSession : public Object {
public:
    virtual std::string URL() const = 0;
    virtual IPEndPoint RemoteAddress() const = 0;
    virtual bool IsConnected() const = 0;

    // These add up over every `Open`.
    virtual std::int64_t TotalSentBytes() const = 0;
    virtual std::int64_t TotalRecvBytes() const = 0;
    virtual std::int64_t TotalSentPackages() const = 0;
    virtual std::int64_t TotalRecvPackages() const = 0;

    /// Connects to "host:port". False when that fails, which is also reported as an error, and when the session has
    /// not been closed since the last attempt to connect.
    virtual bool Open(const std::string& url, Ref<INetPackageCodec> codec, Ref<INetSessionListener> listener) = 0;
    /// Drops whatever is not sent yet. False when there was nothing to close.
    virtual bool Close() = 0;
    /// Returns at once, and drops the message when the session is closed. Do not change the message afterwards.
    virtual void Send(Ref<Object> message) = 0;

    void SendResponse(const Ref<IMessage>& response, std::int32_t requestMessageID) {
        response->SetMessageID(requestMessageID);
        Send(response);
    }

    SessionEvent<> OnSessionOpened;
    SessionEvent<> OnSessionClosed;
    SessionEvent<const Ref<Object>&> OnMessageReceived;
    SessionEvent<const Ref<Object>&> OnMessageSent;
    SessionEvent<const std::exception&> OnError;
};

}  // namespace tarvex::net
