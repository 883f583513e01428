#pragma once

#include <algorithm>
#include <cstdint>
#include <mutex>
#include <utility>

// Small holders that any thread may use. Each locks itself and never calls out while it holds the lock.

namespace tarvex {

/// Holds one value; comparisons use its `==`.
template <class T>
class AtomicReference {
public:
    explicit AtomicReference(T value = T()) : value_(std::move(value)) {}

    T Value() const {
        const std::lock_guard lock(mutex_);
        return value_;
    }
    void SetValue(T value) { GetAndSet(std::move(value)); }

    T GetAndSet(T value) {
        return Locked([&](T& held) { return std::exchange(held, std::move(value)); });
    }

    bool CompareAndSet(const T& expect, T update) {
        return Locked([&](T& held) {
            if (!(held == expect)) return false;
            std::swap(held, update);  // The old value dies outside the lock.
            return true;
        });
    }

protected:
    template <class Change>
    auto Locked(Change change) {
        const std::lock_guard lock(mutex_);
        return change(value_);
    }

private:
    mutable std::mutex mutex_;
    T value_;
};

/// A counter. Integers wrap around.
template <class T>
class AtomicNumber : public AtomicReference<T> {
public:
    using AtomicReference<T>::AtomicReference;

    T GetAndAdd(T delta) {
        return this->Locked([delta](T& held) { return std::exchange(held, held + delta); });
    }
    T AddAndGet(T delta) { return GetAndAdd(delta) + delta; }
    T GetAndIncrement() { return GetAndAdd(1); }
    T GetAndDecrement() { return GetAndAdd(static_cast<T>(-1)); }
    T IncrementAndGet() { return AddAndGet(1); }
    T DecrementAndGet() { return AddAndGet(static_cast<T>(-1)); }
};

using AtomicInteger = AtomicNumber<std::int32_t>;
using AtomicUInt = AtomicNumber<std::uint32_t>;
using AtomicFloat = AtomicNumber<float>;

/// Hands out identifiers from 1 upwards.
class IDGenerator : private AtomicUInt {
public:
    IDGenerator() = default;

    std::uint32_t NextID() { return IncrementAndGet(); }

    /// Notes an identifier read from data, so that no later one collides with it. Returns it.
    std::uint32_t Regist(std::uint32_t id) {
        Locked([id](std::uint32_t& indexer) { indexer = std::max(indexer, id); });
        return id;
    }
};

}  // namespace tarvex
