/*
 * Takes one call from its request to its end. `beginInvoke` builds the request and hands it to the
 * library, whose news comes back through `onSend`, `onResponse` and `onException`. The latter two
 * settle `status`, run the caller's steps inside `RunStep` and finish in `EndUnlessRetried`, which
 * destroys the entity of a completed call and keeps that of one started or queued again. An answer
 * that finds the call no longer under way is dropped.
 */
#include "game/session/async_task.h"

#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/convert.h"
#include "game/session/game_session.h"
#include "net/ice/unmanaged_exception.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::rpc {

namespace {

constexpr const char* kTaskKey = "action";

}  // namespace

// A call belongs to the login that was loading scripts when the task was made, however late it
// runs. Once that login has let go of the text, `FailLogin` returns false.
AsyncTask::AsyncTask() : loginFailure_(GameSession::Instance().loginFailure) {}

Routine AsyncTask::RunNow(Ref<AsyncTask> task) {
    // Otherwise `Lose` could put the task into the queue, which is held back during a login, and
    // the loop below would go on waiting for it.
    task->repeat = Repeat::Never;
    GameSession::Instance()._requestQueue->RunTask(task);
    while (!task->IsCompleted()) co_await NextStep();
}

Ref<AsyncTask> AsyncTask::Of(const Ice::Exception& failure) {
    const Value task = failure.Data.Get(kTaskKey);
    return task.IsNull() || task.IsGone() ? nullptr : RefTo(dynamic_cast<AsyncTask*>(task.ToObject()));
}

void AsyncTask::beginInvoke() {
    asyncResult = 0;
    if (GameSession::Instance().state() == GameSession::State::Disconnected) {
        return throwException(MakeRef<Ice::ConnectionLostException>());
    }
    status = Status::Begin;
    try {
        const Request request = MakeRequest();
        request.stream->endEncapsulation();
        // Shares ownership with the task but points at its listener base, so the task can outlive
        // its entity for as long as the library holds the listener.
        const std::shared_ptr<InvocationListener> listener(shared_from_this(), static_cast<InvocationListener*>(this));
        asyncResult = request.proxy->beginInvoke(operation, *request.stream, listener);
    } catch (...) {
        Abandon();
        throw;
    }
    if (!asyncResult) {
        EngineLog::Warning("invalid async result");
        return throwException(MakeRef<Ice::UnknownException>());
    }
    StopIndicator();
    if (flags & TASK_FLAG_SHOWLOADING) loading_ = SessionHost::Instance().StartWaitIndicator();
}

AsyncTask::Request AsyncTask::MakeRequest() {
    const Ref<Ice::OutputStream> stream = GameSession::Instance().createOutStream();
    return {prepare(*stream), stream};
}

AsyncTask::Request AsyncTaskLua::MakeRequest() {
    const auto params = action->Invoke({}).As<Ref<TaskParams>>();
    operation = params->operation;
    GetEntity().SetName(operation);
    return {params->proxy, params->stream};
}

// Skips `Report`, so the failure carries no task: an `UnknownException` that reaches the session
// from here becomes a toast, not an offer to try again.
void AsyncTask::throwException(const Ref<Ice::Exception>& ex) {
    status = Status::Exception;
    StopIndicator();
    RunStep([&] { Tell(ex, reportsAllFailures); });
    EndUnlessRetried();
}

void AsyncTask::Abandon() {
    status = Status::Exception;
    EndUnlessRetried();
}

void AsyncTask::onSend(bool) {
    // A notice that comes after the end must not put a completed call under way again.
    if (status == Status::Begin) status = Status::Sended;
}

void AsyncTask::onResponse(bool ok, IceHandle stream) {
    if (!IsUnderWay()) return;
    Ice::BasicStream reply(stream);
    RunStep([&] { ok ? TakeResults(reply) : TakeRefusal(reply); });
    EndUnlessRetried();
}

void AsyncTask::TakeRefusal(Ice::BasicStream& reply) {
    // Example: with `Repeat::Always`, a first sending is lost after it left, and the second is
    // refused. The first may have done the work, so the refusal counts as a success if the caller
    // gave this step.
    const bool wasDoneBefore = mayHaveArrived_ && eventDoneBefore;
    status = wasDoneBefore ? Status::Response : Status::Exception;
    wasDoneBefore ? eventDoneBefore() : Report(Ice::UserException::ReadFrom(reply));
}

void AsyncTask::TakeResults(Ice::BasicStream& reply) {
    try {
        if (eventResponse) eventResponse(reply);
        status = Status::Response;
    } catch (const Ice::Exception& failure) {
        status = Status::Exception;
        Report(failure.Clone());
    } catch (...) {
        // `RunStep` catches a `std::exception`, and with the status still under way
        // `EndUnlessRetried` would leave the entity standing.
        status = Status::Exception;
        throw;
    }
}

void AsyncTask::onException(IceHandle exp) {
    EngineLog::Warning("onException " + operation);
    if (!IsUnderWay()) return;
    const Ref<Ice::Exception> failure = Ice::UnmanagedException::ConvertException(exp);
    if (failure->Is<Ice::LocalException>()) return Lose(failure, status == Status::Sended);
    status = Status::Exception;
    RunStep([&] { Report(failure); });
    EndUnlessRetried();
}

void AsyncTask::Lose(const Ref<Ice::Exception>& failure, bool hasLeft) {
    GameSession& session = GameSession::Instance();
    // With `IfItNeverLeft`, a call lost at `Begin` is queued again, while one lost at `Sended` is
    // reported as failed.
    const bool repeats = repeat == Repeat::Always || (repeat == Repeat::IfItNeverLeft && !hasLeft);
    mayHaveArrived_ |= hasLeft;
    if (hasLeft && repeat == Repeat::IfItNeverLeft) session.reconnector.ExpectNewData();
    status = Status::Exception;
    if (repeats) session._requestQueue->Enqueue(RefTo(this));
    RunStep([&] { repeats ? session.onSessionException(failure) : Report(failure); });
    EndUnlessRetried();
}

void AsyncTask::Report(const Ref<Ice::Exception>& failure) {
    failure->Data.Put(kTaskKey, Value(this));
    Tell(failure, reportsAllFailures || !eventException);
}

void AsyncTask::Tell(const Ref<Ice::Exception>& failure, bool isForSession) {
    GameSession& session = GameSession::Instance();
    // A copy, since the session's reaction may destroy the task, and `OnDestroy` empties the
    // member.
    const Ice::ExceptionCallback step = eventException;
    const std::string tips = session.GetExceptionTips(failure);
    if (!step && FailLogin(tips)) {
        // The login may well succeed without this answer, but not without its link.
        const bool isRefused = !failure->Is<Ice::LocalException>();
        if (isRefused && session.reconnector.IsReconnecting()) session.reconnector.ReportRefusal(tips);
        return session.LogFailure(failure);
    }
    if (isForSession) session.onSessionException(failure);
    // The player may have been asked whether to try it again.
    if (step && status != Status::Queued) step(failure);
}

void AsyncTask::RunStep(const std::function<void()>& step) {
    const bool isForLogin = loginFailure_.Lock() != nullptr;
    // Emptied so that a text found afterwards must come from this step. If it held "a" and the
    // step leaves it empty, "a" is put back; if the step leaves "b", the login fails with "b".
    const std::string former = isForLogin ? std::exchange(LastScriptError(), {}) : "";
    try {
        step();
    } catch (const std::exception& error) {
        LogCurrentException(operation);
        FailLogin(error.what());
    }
    if (!isForLogin) return;
    if (LastScriptError().empty()) {
        LastScriptError() = former;  // The login may still have to tell it.
    } else {
        FailLogin(LastScriptError());
    }
}

bool AsyncTask::FailLogin(const std::string& reason) const {
    const Ref<std::optional<std::string>> failure = loginFailure_.Lock();
    if (failure) *failure = reason;
    return failure != nullptr;
}

void AsyncTask::StopIndicator() {
    if (const Ref<Overlay> loading = std::exchange(loading_, nullptr)) loading->Close();
}

void AsyncTask::EndUnlessRetried() {
    if (IsUnderWay()) return;
    StopIndicator();
    if (IsCompleted() && !IsEnding()) GetEntity().Destroy();
}

void AsyncTask::OnDestroy() {
    // Whoever waits in `RunNow` holds the task past its entity and would wait for ever on a status
    // that is not completed.
    if (!IsCompleted()) status = Status::Exception;
    StopIndicator();
    // The steps may well hold the task.
    prepare = nullptr;
    eventResponse = nullptr;
    eventException = nullptr;
    eventDoneBefore = nullptr;
}

}  // namespace tarvex::rpc
