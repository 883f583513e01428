#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "core/reflection/object.h"
#include "platform/engine/time.h"

namespace tarvex::engine {

/// Work that ends in a later frame. Poll it, or let a routine wait for it (waits.h). Frame thread only.
class Request : public Object {
public:
    virtual bool IsDone() = 0;
    /// Why it failed; nothing while it runs and after a success.
    const std::optional<std::string>& Error() const { return error_; }

protected:
    void Fail(std::string error) { error_ = std::move(error); }

private:
    std::optional<std::string> error_;
};

/// A load that is put off until it is polled in a later frame.
template <class T>
class Deferred final : public Request {
public:
    explicit Deferred(std::function<Ref<T>()> load) : load_(std::move(load)) {}

    bool IsDone() override {
        if (load_ && Time::FrameCount() != firstFrame_) Finish();
        return !load_;
    }

    /// Does the work now if it is still to do. Empty after a failure.
    const Ref<T>& Result() {
        if (load_) Finish();
        return result_;
    }

private:
    void Finish() {
        try {
            result_ = std::exchange(load_, nullptr)();
        } catch (const std::exception& error) {
            Fail(error.what());
        }
    }

    std::function<Ref<T>()> load_;
    Ref<T> result_;
    int64_t firstFrame_ = Time::FrameCount();
};

}  // namespace tarvex::engine
