/*
 * Holds tasks in two lists: those waiting to be sent and those begun but not yet completed.
 * `Enqueue` moves a task to the first, `DequeueAndRun` begins the waiting ones through `RunTask`,
 * which enters them in the second, and `OnUpdate` removes the completed. The other methods end
 * tasks by cancelling, losing or abandoning them.
 */
#include "game/session/async_request_queue.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/session/async_task.h"
#include "platform/engine/time.h"

namespace tarvex::rpc {

void AsyncRequestQueue::Enqueue(const Ref<AsyncTask>& task) {
    // Sets the status and tests the old one in a single step, so a task that already waits is not
    // queued twice.
    if (std::exchange(task->status, AsyncTask::Status::Queued) == AsyncTask::Status::Queued) return;
    std::erase(_runningTask, task);
    _queuedTask.push_back(task);
    Debuger::Log(fmt::format("Enqueue {}", _queuedTask.size()));
}

Ref<AsyncTask> AsyncRequestQueue::Dequeue() {
    while (!_queuedTask.empty()) {
        const Ref<AsyncTask> task = std::move(_queuedTask.front());
        _queuedTask.pop_front();
        if (!task->IsGone()) return task;
    }
    return {};
}

void AsyncRequestQueue::RunTask(const Ref<AsyncTask>& task) {
    task->beginInvoke();
    // Without a result there is nothing to wait for, so the task is not tracked.
    if (!task->asyncResult) return;
    task->startTime = static_cast<float>(engine::Time::RealNow());
    if (std::ranges::find(_runningTask, task) == _runningTask.end()) _runningTask.push_back(task);
}

// The walks are counted, so that they end even if each failure step queues another task. They take the tasks out one by
// one, so that a step that logs out ends the others too.

void AsyncRequestQueue::DequeueAndRun() {
    Debuger::Log(fmt::format("DequeueAndRun {}", _queuedTask.size()));
    for (size_t count = _queuedTask.size(); count > 0; --count) {
        if (const Ref<AsyncTask> task = Dequeue()) task->RunStep([&] { RunTask(task); });
    }
}

void AsyncRequestQueue::cancelQueuedTasks() {
    for (size_t count = _queuedTask.size(); count > 0; --count) {
        if (const Ref<AsyncTask> task = Dequeue()) task->throwException(MakeRef<TaskCanceledException>());
    }
    Debuger::Log(fmt::format("cancelQueuedTasks {}", _queuedTask.size()));
}

void AsyncRequestQueue::LoseUnrepeatableTasks() {
    for (size_t count = _queuedTask.size(); count > 0; --count) {
        const Ref<AsyncTask> task = Dequeue();
        // `Dequeue` skips tasks that are gone, so an empty result means that the queue has run out
        // before the count.
        if (!task) return;
        if (task->repeat == AsyncTask::Repeat::Always) {
            // Put back directly, because `Dequeue` leaves the status at `Queued` and `Enqueue`
            // would return without adding it.
            _queuedTask.push_back(task);
        } else {
            task->throwException(MakeRef<Ice::ConnectionLostException>());
        }
    }
}

bool AsyncRequestQueue::CanDrop() const {
    return std::ranges::none_of(_queuedTask,
                                [](const auto& task) { return task->flags & AsyncTask::TASK_FLAG_NODROP; });
}

void AsyncRequestQueue::LoseRunningTasks() {
    // The second test guards `front()`: if the first of three tasks empties the list while being
    // lost, the count still stands at 2.
    for (size_t count = _runningTask.size(); count > 0 && !_runningTask.empty(); --count) {
        const Ref<AsyncTask> task = _runningTask.front();
        _runningTask.erase(_runningTask.begin());
        if (task->IsUnderWay()) task->Lose(MakeRef<Ice::ConnectionLostException>());
    }
}

void AsyncRequestQueue::Clear() {
    while (const Ref<AsyncTask> task = Dequeue()) task->Abandon();
    // The list is emptied before the walk, so a step that changes `_runningTask` cannot disturb
    // the loop.
    for (const Ref<AsyncTask>& task : std::exchange(_runningTask, {})) {
        if (task->IsUnderWay()) task->Abandon();
    }
    Debuger::Log("Clear 0");
}

void AsyncRequestQueue::OnUpdate() {
    std::erase_if(_runningTask, [](const auto& task) { return task->IsCompleted(); });
}

}  // namespace tarvex::rpc
