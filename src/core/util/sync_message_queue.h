#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

namespace tarvex {

/// A first-in first-out queue that any thread fills and its owner drains, usually once a frame.
template <class T>
class SyncMessageQueue {
public:
    void Enqueue(T item) {
        const std::lock_guard lock(mutex_);
        queue_.push_back(std::move(item));
    }

    /// Leaves `item` alone when the queue is empty.
    bool TryDequeue(T& item) {
        std::optional<T> oldest = TakeOldest();
        if (oldest) item = std::move(*oldest);
        return oldest.has_value();
    }

    /// Runs without the lock and until the queue is empty, so items that arrive meanwhile are served too.
    /// When `action` throws, the later items stay queued.
    template <class Action>
    void ProcessMessages(Action&& action) {
        while (std::optional<T> item = TakeOldest()) action(*item);
    }

private:
    std::optional<T> TakeOldest() {
        const std::lock_guard lock(mutex_);
        if (queue_.empty()) return std::nullopt;
        std::optional<T> oldest(std::in_place, std::move(queue_.front()));
        queue_.pop_front();
        return oldest;
    }

    std::mutex mutex_;
    std::deque<T> queue_;
};

}  // namespace tarvex
