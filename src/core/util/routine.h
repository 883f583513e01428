#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace tarvex {

struct RoutineTask;

/// A point in the frame at which a host steps its routines. Whoever drives the host numbers further phases.
using RoutinePhase = int;
inline constexpr RoutinePhase kDefaultRoutinePhase = 0;

/// A procedure that waits between frames. It does nothing until a `RoutineHost` starts it or another routine awaits it.
///
///     Routine Download(Ref<Request> request) {
///         co_await NextStep();
///         co_await WaitUntil([&] { return request->IsDone(); });
///         co_await Unpack(request);  // runs at once; its failure surfaces here
///     }
///
/// Take parameters by value, and never make a routine of a capturing lambda: references and captures are gone after
/// the first wait. A lambda written inside a `co_await` captures by reference: the routine's locals outlive the wait,
/// and g++ 12 destroys copies made there twice. A stopped routine has its locals destroyed, so clean up in destructors.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        RoutineTask* task = nullptr;
        std::coroutine_handle<promise_type> caller;
        std::exception_ptr failure;
    };
    using Frame = std::coroutine_handle<promise_type>;

    /// A routine with nothing to do.
    Routine() = default;
    Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
    Routine& operator=(Routine other) noexcept {
        std::swap(frame_, other.frame_);
        return *this;
    }
    ~Routine() {
        if (frame_) frame_.destroy();
    }

    bool await_ready() const { return !frame_ || frame_.done(); }
    void await_suspend(Frame caller);
    void await_resume() const;

private:
    friend struct RoutineTask;

    explicit Routine(Frame frame) : frame_(frame) {}

    Frame frame_;
};

/// What a routine waits for: the first later step of `phase` at which `ready` holds (an empty one always does).
/// New kinds of wait are functions that return one of these.
class [[nodiscard]] Wait {
public:
    explicit Wait(std::function<bool()> ready = {}, RoutinePhase phase = kDefaultRoutinePhase)
        : ready_(std::move(ready)), phase_(phase) {}

    bool await_ready() const { return false; }
    void await_suspend(Routine::Frame routine);
    void await_resume() const {}

private:
    friend struct RoutineTask;

    std::function<bool()> ready_;
    RoutinePhase phase_;
};

inline Wait NextStep(RoutinePhase phase = kDefaultRoutinePhase) {
    return Wait({}, phase);
}

/// Tests `ready` at every step from the next on, so it always waits at least one.
inline Wait WaitUntil(std::function<bool()> ready) {
    return Wait(std::move(ready));
}

/// Refers to a started routine without keeping it alive. Another routine may `co_await` it to wait for its end.
class RoutineHandle {
public:
    RoutineHandle() = default;

    /// False once the routine has ended, failed or been stopped.
    bool IsRunning() const;
    /// Harmless when it is not running. A routine that stops itself goes on to its next wait.
    void Stop() const;

    bool await_ready() const { return !IsRunning(); }
    void await_suspend(Routine::Frame routine) const;
    void await_resume() const {}

private:
    friend class RoutineHost;

    explicit RoutineHandle(std::weak_ptr<RoutineTask> task) : task_(std::move(task)) {}

    std::weak_ptr<RoutineTask> task_;
};

/// Owns routines and steps them in the order they were started; they die with it. A failure ends its routine and is
/// logged. A routine may start and stop routines, itself included, and may destroy the host. One thread only.
class RoutineHost {
public:
    RoutineHost() = default;
    ~RoutineHost() { StopAll(); }
    RoutineHost(const RoutineHost&) = delete;
    RoutineHost& operator=(const RoutineHost&) = delete;

    /// Runs the routine up to its first wait, at once.
    RoutineHandle Start(Routine routine);
    /// Resumes, once each, the routines whose wait is over. Those started meanwhile wait for the next call.
    void Step(RoutinePhase phase = kDefaultRoutinePhase);
    void StopAll();
    bool IsEmpty() const;

private:
    struct Tasks;

    std::shared_ptr<Tasks> tasks_;  // Made by the first start: most hosts never run a routine.
};

}  // namespace tarvex
