/*
 * Runs actions on two threads, each serving its own queue ordered by due time. Execute feeds the
 * worker; the Schedule calls feed the timer. Each action is wrapped in a WorkTask, which is also
 * the Future the caller gets, so its flags are atomic. A TaskThread takes a task out under its
 * lock, runs it without the lock, and puts a repeating one back.
 */
#include "core/util/executor.h"

#include <atomic>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/text/format.h"
#include "core/util/atomics.h"

namespace tarvex {
namespace {

using Moment = std::chrono::steady_clock::time_point;

Moment Now() {
    return std::chrono::steady_clock::now();
}

std::uint32_t NextWorkerId() {
    static IDGenerator ids;
    return ids.NextID();
}

}  // namespace

class SingleThreadExecutor::WorkTask final : public Future {
public:
    WorkTask(Action action, Duration period) : action_(std::move(action)), period_(period) {}

    void Cancel() override { cancelled_ = true; }
    bool IsCancelled() const override { return cancelled_; }
    bool IsDone() const override { return done_; }

    Duration Period() const { return period_; }
    bool Repeats() const { return period_ > Duration::zero(); }

    void Run(Logger& log) {
        if (cancelled_) return;
        try {
            action_();
            // Reached only when the action returns, so a task that threw is not done.
            done_ = !Repeats();
        } catch (const std::exception& failure) {
            log.Error(failure.what(), failure);
        }
    }

private:
    const Action action_;
    const Duration period_;
    std::atomic<bool> cancelled_ = false;
    std::atomic<bool> done_ = false;
};

/// A thread that runs tasks as they fall due; those due together run in the order they came.
class SingleThreadExecutor::TaskThread {
public:
    explicit TaskThread(Logger& log) : log_(log), thread_([this] { Serve(); }) {}

    // Equal due times keep their order of insertion in a multimap. After shutdown the caller still
    // gets its task, already cancelled.
    Ref<WorkTask> Add(Ref<WorkTask> task, Moment due) {
        const std::lock_guard lock(mutex_);
        if (shutdown_) {
            task->Cancel();
        } else {
            queue_.emplace(due, task);
            changed_.notify_one();
        }
        return task;
    }

    void Shutdown() {
        const std::lock_guard lock(mutex_);
        shutdown_ = true;
        for (const auto& [due, task] : queue_) task->Cancel();
        changed_.notify_one();
    }

    void Join() { thread_.join(); }

private:
    using Queue = std::multimap<Moment, Ref<WorkTask>>;

    void Serve() {
        while (const Queue::node_type next = TakeDue()) {
            const Ref<WorkTask>& task = next.mapped();
            CatchAndLog(log_.Name(), [&] { task->Run(log_); });
            // The next due time counts from the planned one, not from now, so the rate does not
            // drift. With a period of 100 ms, a run of 250 ms is followed at once by the runs due
            // at 100 and 200. After shutdown, Add cancels the task instead.
            if (task->Repeats() && !task->IsCancelled()) Add(task, next.key() + task->Period());
        }
    }

    /// Waits for a task; gives none after shutdown.
    Queue::node_type TakeDue() {
        std::unique_lock lock(mutex_);
        while (!shutdown_) {
            if (queue_.empty()) {
                changed_.wait(lock);
            } else if (const Moment due = queue_.begin()->first; due > Now()) {
                // Waits on a copy of the due time, as the queue may change meanwhile. Each wake-up
                // goes round the loop again, since an earlier task may have come.
                changed_.wait_until(lock, due);
            } else {
                return queue_.extract(queue_.begin());
            }
        }
        return {};
    }

    Logger& log_;
    std::mutex mutex_;
    std::condition_variable changed_;
    Queue queue_;
    bool shutdown_ = false;
    // Must stay the last member: the thread starts in the constructor and at once uses the lock,
    // queue and flag declared above it.
    std::thread thread_;
};

SingleThreadExecutor::SingleThreadExecutor()
    : log_(LoggerFactory::GetLogger(FormatText("SingleThreadExecutor[{0}]", NextWorkerId()))),
      worker_(std::make_unique<TaskThread>(*log_)),
      timer_(std::make_unique<TaskThread>(*log_)) {}

SingleThreadExecutor::~SingleThreadExecutor() {
    // Both threads are told to stop before either is joined, so the timer starts nothing more
    // while the worker finishes.
    worker_->Shutdown();
    timer_->Shutdown();
    worker_->Join();
    timer_->Join();
}

Ref<Future> SingleThreadExecutor::Execute(Action action) {
    // All actions share one due time, the clock's epoch, so they run in order of arrival.
    return worker_->Add(MakeRef<WorkTask>(std::move(action), Duration::zero()), Moment());
}

Ref<Future> SingleThreadExecutor::Schedule(Action action, Duration delay) {
    return ScheduleAtFixedRate(std::move(action), delay, Duration::zero());
}

Ref<Future> SingleThreadExecutor::ScheduleAtFixedRate(Action action, Duration initial, Duration period) {
    return timer_->Add(MakeRef<WorkTask>(std::move(action), period), Now() + initial);
}

void SingleThreadExecutor::Shutdown() {
    worker_->Shutdown();
}

}  // namespace tarvex
