#pragma once

#include <functional>

#include "core/reflection/value.h"

namespace tarvex::ui {

/// Calls back once, when its owner has advanced it by its total time. Times are milliseconds.
class TimeTask {
public:
    TimeTask(int totalTimeTask, std::function<void()> callback)
        : callback_(std::move(callback)), totalTimeMS_(totalTimeTask) {}
    TimeTask(int totalTimeTask, Value data, std::function<void(const Value&)> callback)
        : data_(std::move(data)), dataCallback_(std::move(callback)), totalTimeMS_(totalTimeTask) {}

    const Value& Data() const { return data_; }
    void SetData(Value data) { data_ = std::move(data); }
    int PassTimeMS() const { return passTimeMS_; }
    bool IsOver() const { return isMeet_; }

    /// Lets it fire again.
    void Reset() {
        passTimeMS_ = 0;
        isMeet_ = false;
    }

    // By a step, or to the time since the start. Both ignore a time of 0 or less, and are true for the call that fires.
    bool Update(int deltaTimeMS) { return deltaTimeMS > 0 && Pass(passTimeMS_ + deltaTimeMS); }
    bool Pass(int passTimeMS) {
        if (passTimeMS <= 0 || isMeet_) return false;
        passTimeMS_ = passTimeMS;
        isMeet_ = passTimeMS_ >= totalTimeMS_;
        if (!isMeet_) return false;
        // The callback may drop the task.
        const TimeTask fired = *this;
        if (fired.callback_) fired.callback_();
        if (fired.dataCallback_) fired.dataCallback_(fired.data_);
        return true;
    }

private:
    Value data_;
    std::function<void()> callback_;
    std::function<void(const Value&)> dataCallback_;
    int totalTimeMS_;
    int passTimeMS_ = 0;
    bool isMeet_ = false;
};

}  // namespace tarvex::ui
