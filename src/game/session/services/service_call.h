#pragma once

#include <functional>
#include <string>

#include "game/session/game_session.h"

namespace tarvex::rpc {

/// One request of a service stub: to whom, which operation, and its arguments in wire order. The parameter of the
/// handler says what to read from the reply.
///
///     ServiceCall(&GameSession::hero, "summonHero", tmpID).Send(onSuc);
///
/// Unless told otherwise it shows the wait indicator, is never dropped, and leaves failures to the session. When its
/// answer is lost with the connection, that is a failure too: the server may have carried it out. Frame thread only.
class [[nodiscard]] ServiceCall {
public:
    /// A field rather than its proxy: a call that waits across a reconnection goes to the new one.
    using Facet = Ref<Ice::ObjectPrx> GameSession::*;

    template <class... Values>
    ServiceCall(Facet facet, std::string operation, Values... arguments)
        : facet_(facet),
          operation_(std::move(operation)),
          write_([arguments...](Ice::OutputStream& request) { request.Put(arguments...); }) {}

    ServiceCall& WithFlags(int32_t flags);
    /// It only reads, or changes nothing the second time: it is sent again if its answer is lost.
    ServiceCall& Repeatable();
    /// The server does this once, and refuses a second time: it is sent again if its answer is lost, and a refusal then
    /// means that the first one had arrived. `ifDone` stands in for the answer.
    ServiceCall& Once(std::function<void()> ifDone);
    /// The session hears of no failure; only this step does.
    ServiceCall& OnFailure(Ice::ExceptionCallback step);
    /// The session hears also of a call that was cancelled or never sent. After it, so does `next`, if there is one.
    ServiceCall& ReportingAllFailures(Ice::ExceptionCallback next = {});

    /// Queues the call. An empty handler is an error, logged when the reply comes: see `Optional`.
    template <class Handler>
    void Send(Handler handler) {
        Queue(Reading(std::function(std::move(handler))));
    }
    /// The same, leaving the reply unread.
    void Send() { Queue({}); }

    /// For a step of the login: goes past the queue and waits for the reply. Whatever goes wrong, in the handler too,
    /// is thrown, and the login reports its message.
    template <class Handler>
    Routine Await(Handler handler) const {
        return RunAtLogin(*this, Reading(std::function(std::move(handler))));
    }

private:
    template <class... Result>
    static Ice::ResponseCallback Reading(std::function<void(Result...)> handler) {
        static_assert(sizeof...(Result) <= 1, "An operation has at most one result");
        return [handler = std::move(handler)]([[maybe_unused]] Ice::BasicStream& reply) {
            if (!handler) throw ArgumentException("Nobody was named to take the reply");
            handler(reply.Read<std::remove_cvref_t<Result>>()...);
        };
    }

    static Routine RunAtLogin(ServiceCall call, Ice::ResponseCallback response);
    void Queue(Ice::ResponseCallback response);
    AsyncTask::PrepareAction Preparation() const;

    Facet facet_;
    std::string operation_;
    std::function<void(Ice::OutputStream&)> write_;
    int32_t flags_ = AsyncTask::kDefaultFlags;
    Ice::ExceptionCallback onFailure_;
    bool reportsAllFailures_ = false;
    AsyncTask::Repeat repeat_ = AsyncTask::Repeat::IfItNeverLeft;
    std::function<void()> ifDone_;
};

/// For a handler that the caller may leave out.
template <class... Result>
std::function<void(Result...)> Optional(std::function<void(Result...)> handler) {
    if (handler) return handler;
    return [](Result...) {};
}

/// Sends one of the client's servants, for the server to push to.
struct ServantProxy {
    void WriteTo(Ice::OutputStream& request) const { request.writeProxy(handle); }

    IceHandle handle;
};

}  // namespace tarvex::rpc
