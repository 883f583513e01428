#pragma once

#include <utility>

namespace tarvex {

/// Runs an action when the scope ends, also by an exception: `ScopeExit done([&] { walking_ = false; });`
template <class Action>
class [[nodiscard]] ScopeExit {
public:
    explicit ScopeExit(Action action) : action_(std::move(action)) {}
    ScopeExit(const ScopeExit&) = delete;
    ScopeExit& operator=(const ScopeExit&) = delete;
    ~ScopeExit() { action_(); }

private:
    Action action_;
};

}  // namespace tarvex
