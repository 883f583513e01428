#include "core/util/routine.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "core/log/engine_log.h"

namespace tarvex {

/// A started routine, with the chain of routines that it is awaiting.
struct RoutineTask {
    explicit RoutineTask(Routine routine) : root(std::move(routine)), innermost(root.frame_), ended(!innermost) {
        if (innermost) innermost.promise().task = this;
    }

    void Step(RoutinePhase phase) {
        if (ended || busy || (wait && wait->phase_ != phase)) return;
        busy = true;
        const bool succeeded = CatchAndLog("Routine", [this] {
            if (!wait || !wait->ready_ || wait->ready_()) RunToNextWait();
        });
        busy = false;
        if (ended || !succeeded) Stop();
    }

    void Stop() {
        ended = true;
        if (busy) return;  // Its frames are in use; Step comes back here.
        wait.reset();
        // Moved out first, because the destructor of a local may stop this task again.
        const Routine frames = std::move(root);
    }

    // Calls and returns pass through this loop, so a long run of them does not deepen the stack.
    void RunToNextWait() {
        wait.reset();
        while (!wait && !ended) {
            const Routine::Frame frame = innermost;
            frame.resume();
            if (!frame.done()) continue;
            innermost = frame.promise().caller;
            if (!innermost) {
                ended = true;
                root.await_resume();
            }
        }
    }

    Routine root;
    Routine::Frame innermost;
    std::optional<Wait> wait;
    bool ended;
    bool busy = false;
};

void Routine::await_suspend(Frame caller) {
    promise_type& promise = frame_.promise();
    promise.caller = caller;
    promise.task = caller.promise().task;
    promise.task->innermost = frame_;
}

void Routine::await_resume() const {
    if (frame_ && frame_.promise().failure) std::rethrow_exception(frame_.promise().failure);
}

void Wait::await_suspend(Routine::Frame routine) {
    routine.promise().task->wait = *this;
}

bool RoutineHandle::IsRunning() const {
    const auto task = task_.lock();
    return task && !task->ended;
}

void RoutineHandle::Stop() const {
    if (const auto task = task_.lock()) task->Stop();
}

void RoutineHandle::await_suspend(Routine::Frame routine) const {
    WaitUntil([handle = *this] { return !handle.IsRunning(); }).await_suspend(routine);
}

/// Shared with each walk in progress, since a routine may destroy the host under it.
struct RoutineHost::Tasks {
    template <class Visit>
    void Walk(Visit visit) {
        ++walks;
        for (std::size_t i = 0, count = list.size(); i < count; ++i) visit(*list[i]);
        if (--walks == 0) std::erase_if(list, [](const auto& task) { return task->ended; });
    }

    std::vector<std::shared_ptr<RoutineTask>> list;
    int walks = 0;
};

RoutineHandle RoutineHost::Start(Routine routine) {
    if (!tasks_) tasks_ = std::make_shared<Tasks>();
    const auto task = std::make_shared<RoutineTask>(std::move(routine));
    tasks_->list.push_back(task);
    task->Step(kDefaultRoutinePhase);
    return RoutineHandle(task);
}

void RoutineHost::Step(RoutinePhase phase) {
    if (const auto tasks = tasks_) tasks->Walk([phase](RoutineTask& task) { task.Step(phase); });
}

void RoutineHost::StopAll() {
    if (const auto tasks = tasks_) tasks->Walk([](RoutineTask& task) { task.Stop(); });
}

bool RoutineHost::IsEmpty() const {
    return !tasks_ || std::ranges::all_of(tasks_->list, [](const auto& task) { return task->ended; });
}

}  // namespace tarvex
