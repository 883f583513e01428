#pragma once

#include <utility>

#include "core/util/atomics.h"

namespace tarvex {

/// Holds a state, usually an enumeration, and tells whether a change took place. For one thread.
template <class T>
class State {
public:
    explicit State(T value = T()) : value_(value) {}

    T Value() const { return value_; }
    /// False when it is in that state already.
    bool ChangeState(T value) { return std::exchange(value_, value) != value; }
    /// Changes only from the state `expect`.
    bool CompareChangeState(T expect, T value) {
        if (value_ != expect) return false;
        value_ = value;
        return true;
    }

private:
    T value_;
};

/// A `State` that any thread may use.
template <class T>
class AtomicState {
public:
    explicit AtomicState(T value = T()) : value_(value) {}

    T Value() const { return value_.Value(); }
    bool ChangeState(T value) { return value_.GetAndSet(value) != value; }
    bool CompareChangeState(T expect, T value) { return value_.CompareAndSet(expect, value); }

private:
    AtomicReference<T> value_;
};

}  // namespace tarvex
