#pragma once

#include <functional>
#include <optional>
#include <string>

#include "net/ice/basic_stream.h"
#include "net/ice/exceptions.h"
#include "net/ice/object_prx.h"
#include "net/ice/output_stream.h"
#include "platform/engine/scene/component.h"

namespace tarvex::rpc {

class Overlay;

/// One call to the game server, on an entity of its own below the session's. It ends once: answered, refused or lost
/// with its connection. Only what may be repeated goes back into the queue instead, and then no step runs. At its end
/// it destroys its entity; whoever holds its `Ref` can still read the status.
///
///     const auto task = GameSession::CreateAsyncTask("rename", AsyncTask::kDefaultFlags);
///     task->prepare = [name](Ice::OutputStream& out) { out.Put(name); return GameSession::Instance().role; };
///     task->eventResponse = [done](Ice::BasicStream&) { done(); };
///     GameSession::Instance().queueAsyncTask(task);
///
/// Until a login's scripts load, the queue would hold it back: `co_await AsyncTask::RunNow(task)` instead.
class AsyncTask : public engine::Component, private Ice::InvocationListener {
public:
    enum class Status { Init, Queued, Begin, Sended, Response, Exception };

    /// When a call whose answer was lost is sent again. One that has left may have been carried out.
    enum class Repeat { Never, IfItNeverLeft, Always };

    /// Writes the arguments and names the target. It runs again after a reconnection, so it must not keep a proxy.
    using PrepareAction = std::function<Ref<Ice::ObjectPrx>(Ice::OutputStream& stream)>;

    static constexpr int32_t TASK_FLAG_SHOWLOADING = 1;
    /// Giving up on this call means logging in again.
    static constexpr int32_t TASK_FLAG_NODROP = 2;
    static constexpr int32_t kDefaultFlags = TASK_FLAG_SHOWLOADING | TASK_FLAG_NODROP;

    AsyncTask();

    /// Starts the task past the queue and waits until it is completed.
    static Routine RunNow(Ref<AsyncTask> task);
    /// The task that a failure came from, if it lives.
    static Ref<AsyncTask> Of(const Ice::Exception& failure);

    bool IsCompleted() const { return status == Status::Response || status == Status::Exception; }
    bool IsUnderWay() const { return status == Status::Begin || status == Status::Sended; }

    /// A failure to prepare ends the task and is thrown on. Any other failure to start goes to `throwException`.
    void beginInvoke();
    /// Ends the task with a failure that only its own failure step hears of.
    void throwException(const Ref<Ice::Exception>& ex);
    /// Ends a call that is under way and can no longer be answered, or has it repeated. `hasLeft` if in doubt.
    void Lose(const Ref<Ice::Exception>& failure, bool hasLeft = true);
    /// Ends the task as failed without running any step.
    void Abandon();
    /// The login during which this call was made ends for this reason, unless its scripts finish without the answer.
    /// False when there is no such login.
    bool FailLogin(const std::string& reason) const;
    /// Runs a part of this call. Its failure is logged. That, or a script's mistake in it, fails the login.
    void RunStep(const std::function<void()>& step);

    Status status = Status::Init;
    std::string operation;
    /// 0 unless the library has started the call.
    IceHandle asyncResult = 0;
    PrepareAction prepare;
    Ice::ResponseCallback eventResponse;
    /// Without one, failures go to `GameSession::onSessionException`, or end the login whose scripts made this call.
    Ice::ExceptionCallback eventException;
    /// The session hears of each failure first, and also of a call that was cancelled or never sent.
    bool reportsAllFailures = false;
    Repeat repeat = Repeat::IfItNeverLeft;
    /// For what the server does only once: runs when it refuses the repeated call, since the first had then arrived.
    std::function<void()> eventDoneBefore;
    /// When the queue last ran it, in real seconds.
    float startTime = 0;
    int32_t flags = kDefaultFlags;

protected:
    struct Request {
        Ref<Ice::ObjectPrx> proxy;
        Ref<Ice::OutputStream> stream;
    };

    /// With the arguments written and the encapsulation still open.
    virtual Request MakeRequest();

private:
    void onSend(bool async) override;
    void onResponse(bool ok, IceHandle stream) override;
    void onException(IceHandle exp) override;
    void OnDestroy() override;

    void TakeResults(Ice::BasicStream& reply);
    void TakeRefusal(Ice::BasicStream& reply);
    void Report(const Ref<Ice::Exception>& failure);
    void Tell(const Ref<Ice::Exception>& failure, bool isForSession);
    void StopIndicator();
    void EndUnlessRetried();

    /// That of the login during which it was made.
    const Weak<std::optional<std::string>> loginFailure_;
    Ref<Overlay> loading_;
    bool mayHaveArrived_ = false;
};

/// A call whose request a script builds.
class AsyncTaskLua final : public AsyncTask {
public:
    struct TaskParams final : Object {
        std::string operation;
        Ref<Ice::ObjectPrx> proxy;
        Ref<Ice::OutputStream> stream;
    };

    /// Called each time that the task runs; returns what `GameSession::Invoke` gives.
    Ref<Callable> action;

private:
    Request MakeRequest() override;
};

}  // namespace tarvex::rpc
