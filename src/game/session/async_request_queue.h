#pragma once

#include <deque>
#include <string>
#include <vector>

#include "platform/engine/scene/component.h"

namespace tarvex::rpc {

class AsyncTask;

/// All calls that have not ended: those that wait until the session is loaded, or at least the scripts of its login are
/// loading, and those under way. The steps of a task may use the queue while it is being walked. Frame thread only.
class AsyncRequestQueue final : public engine::Component {
public:
    void Enqueue(const Ref<AsyncTask>& task);
    void RunTask(const Ref<AsyncTask>& task);
    /// Runs those that wait, in order. One that cannot be prepared is logged and does not hold up the others.
    void DequeueAndRun();

    /// Whether the player can do without every call that waits.
    bool CanDrop() const;
    bool HasWaitingTasks() const { return !_queuedTask.empty(); }
    /// Nothing waits, and nothing has run since the last frame.
    bool IsIdle() const { return _queuedTask.empty() && _runningTask.empty(); }

    /// Fails those that wait with a `TaskCanceledException`.
    void cancelQueuedTasks();
    /// Fails those that wait, but for what may be sent twice, as if the connection had broken only now.
    void LoseUnrepeatableTasks();
    /// Those under way have lost their connection: each fails, or waits to be repeated.
    void LoseRunningTasks();
    /// Ends all, waiting or running, without their steps.
    void Clear();

private:
    void OnUpdate() override;

    /// Empty when none waits.
    Ref<AsyncTask> Dequeue();

    std::deque<Ref<AsyncTask>> _queuedTask;
    std::vector<Ref<AsyncTask>> _runningTask;
};

}  // namespace tarvex::rpc
