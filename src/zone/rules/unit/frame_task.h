#pragma once

#include <functional>
#include <list>

namespace tarvex::battle {

/// Runs a callback after every so many updates, `repeatCount` times in all.
class FrameTask {
public:
    FrameTask(int intervalFrameCount, int repeatCount, std::function<void()> callback)
        : intervalFrameCount_(intervalFrameCount), repeatCount_(repeatCount), callback_(std::move(callback)) {}

    bool IsOver() const { return repeatTimes_ > 0 && repeatTimes_ >= repeatCount_; }

    void Update() {
        if (isPause || IsOver() || ++passFrameCount_ < intervalFrameCount_) return;
        passFrameCount_ = 0;
        if (repeatCount_ < 1) return;
        callback_();
        ++repeatTimes_;
    }

    bool isPause = false;

private:
    int intervalFrameCount_;
    int repeatCount_;
    std::function<void()> callback_;
    int repeatTimes_ = 0;
    int passFrameCount_ = 0;
};

/// What a unit has to do some ticks from now. Tasks that are due together run in the order in which they were added.
/// Zone thread only.
class FrameTaskQueue {
public:
    /// Runs once, in that update from now. An update that is under way counts as the first.
    void AddFrameTask(int intervalFrameCount, std::function<void()> callback) {
        tasks_.emplace_back(intervalFrameCount, 1, std::move(callback));
    }

    void Update() {
        for (auto task = tasks_.begin(); task != tasks_.end();) {
            task->Update();
            task = task->IsOver() ? tasks_.erase(task) : std::next(task);
        }
    }

private:
    std::list<FrameTask> tasks_;  // a list, because a running task may add another
};

}  // namespace tarvex::battle
