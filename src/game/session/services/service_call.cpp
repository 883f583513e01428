/*
 * Turns the settings gathered on a ServiceCall into an AsyncTask, which goes one of two ways. Send
 * leads to Queue, which hands over the flags, the failure step and the repeat rule. Await leads to
 * RunAtLogin, which takes only the operation, its arguments and the reader, so the other settings
 * have no effect there.
 */
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

ServiceCall& ServiceCall::WithFlags(int32_t flags) {
    flags_ = flags;
    return *this;
}

ServiceCall& ServiceCall::Repeatable() {
    repeat_ = AsyncTask::Repeat::Always;
    return *this;
}

ServiceCall& ServiceCall::Once(std::function<void()> ifDone) {
    ifDone_ = std::move(ifDone);
    return Repeatable();
}

ServiceCall& ServiceCall::OnFailure(Ice::ExceptionCallback step) {
    onFailure_ = std::move(step);
    return *this;
}

// Replaces a step given to OnFailure before, and clears it if `next` is empty.
ServiceCall& ServiceCall::ReportingAllFailures(Ice::ExceptionCallback next) {
    reportsAllFailures_ = true;
    return OnFailure(std::move(next));
}

AsyncTask::PrepareAction ServiceCall::Preparation() const {
    // Copies both members, since the task may run after this ServiceCall, often a temporary, is
    // gone.
    return [facet = facet_, write = write_](Ice::OutputStream& request) {
        write(request);
        return GameSession::Instance().*facet;
    };
}

void ServiceCall::Queue(Ice::ResponseCallback response) {
    const Ref<AsyncTask> task = GameSession::CreateAsyncTask(operation_, flags_);
    task->prepare = Preparation();
    task->eventResponse = std::move(response);
    task->eventException = onFailure_;
    task->reportsAllFailures = reportsAllFailures_;
    task->repeat = repeat_;
    task->eventDoneBefore = ifDone_;
    GameSession::Instance().queueAsyncTask(task);
}

Routine ServiceCall::RunAtLogin(ServiceCall call, Ice::ResponseCallback response) {
    // Shared, because the task outlives a login that is stopped.
    const auto problem = MakeRef<std::optional<std::string>>();
    const auto task = GameSession::CreateLoginTask(call.operation_, [problem](const auto& tips) { *problem = tips; });
    task->prepare = call.Preparation();
    task->eventResponse = [problem, response](Ice::BasicStream& reply) {
        try {
            response(reply);
        } catch (const std::exception& error) {
            // For a reply that cannot be read, the failure step then has a better text.
            *problem = error.what();
            // Swallowed here, the error would not reach the task, and the login could go on
            // without its data.
            throw;
        }
    };
    co_await AsyncTask::RunNow(task);
    if (task->status == AsyncTask::Status::Exception) throw LoadFailure(*problem);
}

}  // namespace tarvex::rpc
