/*
 * Matches replies to requests by `MessageID` and gives up on those that take too long. `Start`
 * files a request in `WaitingRequests` and sends it; from then on the session's messages and the
 * timer compete for it. Both take it out under one mutex, so only one of them ends it. A reply
 * that comes after the timeout finds nothing and is dropped.
 */
#include "net/tcp/net_client.h"

namespace tarvex::net {

namespace {

constexpr Executor::Duration kCheckPeriod{1000};
constexpr const char* kRequestLog = "NetClient.Request";

}  // namespace

/// The session's listener, which may outlive the client. Whoever takes a request out ends it, without the lock.
class NetClient::WaitingRequests final : public INetSessionListener {
public:
    void Add(const Ref<Request>& request) {
        const std::lock_guard lock(mutex_);
        requests_.Add(request->MessageID, request);
    }

    std::vector<Ref<Request>> TakeExpired(std::int64_t now) {
        std::vector<Ref<Request>> expired;
        const std::lock_guard lock(mutex_);
        for (const Ref<Request>& request : requests_.Values()) {
            // The end time itself is still in time: with an `EndTime` of 5000 the request stays at
            // 5000 and is taken at 5001.
            if (request->EndTime < now) expired.push_back(requests_.RemoveByKey(request->MessageID));
        }
        return expired;
    }

    void Clear() {
        // Declared before the lock, so it is destroyed after the unlock, and the requests are let
        // go without the mutex held. `Clear` calls neither the reply handler nor the timeout
        // handler.
        HashMap<std::int32_t, Ref<Request>> forgotten;
        const std::lock_guard lock(mutex_);
        forgotten.swap(requests_);
    }

    void sessionClosed(INetSession&) override { Clear(); }

    void messageReceived(INetSession&, const Ref<Object>& data) override {
        const auto message = As<IMessage>(data);
        if (!message) return;
        if (const Ref<Request> request = Take(message->MessageID())) request->onRecivedMessage(message, kRequestLog);
    }

private:
    Ref<Request> Take(std::int32_t messageID) {
        const std::lock_guard lock(mutex_);
        return requests_.RemoveByKey(messageID);
    }

    std::mutex mutex_;
    HashMap<std::int32_t, Ref<Request>> requests_;
};

// The timer's task holds a bare `this`, so `Dispose` must cancel it before the client goes.
NetClient::NetClient(Ref<INetSession> session, Ref<INetPackageCodec> codec)
    : session_(std::move(session)),
      codec_(std::move(codec)),
      waiting_(MakeRef<WaitingRequests>()),
      checkTimer_(executor_.ScheduleAtFixedRate([this] { check_request_timeout(); }, kCheckPeriod, kCheckPeriod)) {}

NetClient::~NetClient() {
    Dispose();
}

bool NetClient::Connect(const std::string& url) {
    return session_->Open(url, codec_, waiting_);
}

void NetClient::Dispose() {
    // Comes first, so that the timer is told to stop before the rest is taken down. The destructor
    // runs this too, so a client disposed by hand passes here twice.
    checkTimer_->Cancel();
    waiting_->Clear();
    session_->Close();
}

Ref<NetClient::Request> NetClient::SendRequest(Ref<IMessage> message, OnResponseHandler handler,
                                               OnRequestTimeoutHandler timeout, int timeOutMS) {
    auto request = MakeRef<Request>(std::move(message), std::move(handler), std::move(timeout), timeOutMS);
    Start(request);
    return request;
}

void NetClient::Start(const Ref<Request>& request) {
    // Filed before it is sent, since the reply may arrive before `Send` returns.
    waiting_->Add(request);
    session_->Send(request->RequestMessage);
}

void NetClient::check_request_timeout() {
    for (const Ref<Request>& request : waiting_->TakeExpired(CUtils::CurrentTimeMS())) request->onTimeout(kRequestLog);
}

}  // namespace tarvex::net
