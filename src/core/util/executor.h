#pragma once

#include <chrono>
#include <functional>
#include <memory>

#include "core/util/ref.h"

namespace tarvex {

class Logger;

/// A task handed to an `Executor`. Any thread may use it.
class Future {
public:
    virtual ~Future() = default;

    /// Keeps the task from running again; a run in progress is not interrupted.
    virtual void Cancel() = 0;
    virtual bool IsCancelled() const = 0;
    /// Whether it has run to its end. A repeating task is never done.
    virtual bool IsDone() const = 0;
};

/// Runs actions away from the calling thread. Delays are real time.
class Executor {
public:
    using Action = std::function<void()>;
    using Duration = std::chrono::milliseconds;

    virtual ~Executor() = default;

    virtual Ref<Future> Execute(Action action) = 0;
    virtual Ref<Future> Schedule(Action action, Duration delay) = 0;
    virtual Ref<Future> ScheduleAtFixedRate(Action action, Duration initial, Duration period) = 0;
};

/// Executes actions in order on one worker thread. Scheduled ones have a second thread, so they never wait for the
/// worker. Failures are logged. Destroying it cancels everything and waits for the actions in progress, so an action
/// must not do that.
class SingleThreadExecutor final : public Executor {
public:
    SingleThreadExecutor();
    ~SingleThreadExecutor() override;

    Ref<Future> Execute(Action action) override;
    Ref<Future> Schedule(Action action, Duration delay) override;
    /// A period that is not positive runs the action once.
    Ref<Future> ScheduleAtFixedRate(Action action, Duration initial, Duration period) override;

    /// Ends the worker and cancels what is, or later gets, queued for it. Scheduled tasks go on.
    void Shutdown();

private:
    class WorkTask;
    class TaskThread;

    std::unique_ptr<Logger> log_;
    std::unique_ptr<TaskThread> worker_;
    std::unique_ptr<TaskThread> timer_;
};

}  // namespace tarvex
