#pragma once

#include "core/io/pending_request.h"
#include "core/util/executor.h"
#include "net/tcp/session.h"

namespace tarvex::net {

/// Requests and replies over a session: the message that carries a request's MessageID completes it, and every other
/// message is dropped.
///
/// A request ends once: by its reply, on the session's read thread; by its time-out, on the client's timer thread; or
/// silently, when the session closes. Errors of the callbacks are logged. Any thread may call the client, but a
/// time-out callback must not destroy it.
class NetClient {
public:
    using Request = PendingRequest<IMessage, IMessage>;
    using OnResponseHandler = Request::Handler;
    using OnRequestTimeoutHandler = Request::Handler;

    /// A request whose messages are read as their own classes. A reply of another class throws when it is read.
    template <class RequestType, class ResponseType>
    class TRequest : public Request {
    public:
        using Handler = std::function<void(TRequest&)>;

        TRequest(Ref<RequestType> message, Handler handler, Handler timeout, int timeOutMS)
            : Request(std::move(message), Untyped(std::move(handler)), Untyped(std::move(timeout)), timeOutMS) {}

        Ref<RequestType> TRequestMessage() const { return Cast<RequestType>(RequestMessage); }
        Ref<ResponseType> TResponseMessage() const { return Cast<ResponseType>(ResponseMessage); }

    private:
        static OnResponseHandler Untyped(Handler handler) {
            if (!handler) return nullptr;
            return [handler = std::move(handler)](Request& request) { handler(static_cast<TRequest&>(request)); };
        }
    };

    NetClient(Ref<INetSession> session, Ref<INetPackageCodec> codec);
    ~NetClient();

    const Ref<INetSession>& Session() const { return session_; }
    const Ref<INetPackageCodec>& Codec() const { return codec_; }
    bool IsConnected() const { return session_->IsConnected(); }

    bool Connect(const std::string& url);
    /// Forgets the waiting requests and closes the session.
    void Dispose();

    void Send(Ref<Object> message) { session_->Send(std::move(message)); }
    void SendResponse(const Ref<IMessage>& response, std::int32_t requestMessageID) {
        session_->SendResponse(response, requestMessageID);
    }

    /// Throws, and sends nothing, while a request with the same MessageID waits.
    Ref<Request> SendRequest(Ref<IMessage> message, OnResponseHandler handler, OnRequestTimeoutHandler timeout,
                             int timeOutMS);

    template <class RequestType, class ResponseType, class Typed = TRequest<RequestType, ResponseType>>
    Ref<Typed> SendTRequest(Ref<RequestType> message, typename Typed::Handler handler, typename Typed::Handler timeout,
                            int timeOutMS) {
        auto request = MakeRef<Typed>(std::move(message), std::move(handler), std::move(timeout), timeOutMS);
        Start(request);
        return request;
    }

    /// Ends the requests whose time is up. The timer does this once a second.
    void check_request_timeout();

private:
    class WaitingRequests;

    void Start(const Ref<Request>& request);

    const Ref<INetSession> session_;
    const Ref<INetPackageCodec> codec_;
    const Ref<WaitingRequests> waiting_;
    SingleThreadExecutor executor_;  // after what its timer uses, so that it ends first
    const Ref<Future> checkTimer_;
};

}  // namespace tarvex::net
