#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace tarvex {

/// Names one subscription to a `Multicast`. The default value names none.
enum class Subscription : std::uint64_t {};

/// The part of `Multicast` that does not depend on the arguments.
class MulticastBase {
public:
    MulticastBase() = default;
    /// Handlers belong to the object they subscribed to: a copy starts without any, and assigning changes nothing.
    MulticastBase(const MulticastBase&) {}
    MulticastBase& operator=(const MulticastBase&) { return *this; }
    ~MulticastBase() { Clear(); }

    /// False when the subscription is not, or no longer, one of this event's.
    bool Remove(Subscription subscription);
    /// Removes the newest handler that was added with this owner.
    bool RemoveLast(const void* owner);
    /// Removes every handler that was added with this owner.
    void RemoveAll(const void* owner);
    void Clear();

    bool Has(const void* owner) const;
    int Count() const { return slots_ ? static_cast<int>(slots_->size()) : 0; }
    explicit operator bool() const { return slots_ != nullptr; }

protected:
    struct Slot {
        Subscription subscription{};
        const void* owner = nullptr;
        bool removed = false;
    };
    using Slots = std::vector<std::shared_ptr<Slot>>;

    Subscription Append(std::shared_ptr<Slot> slot, const void* owner);

    /// Null without handlers. Replaced rather than changed while a firing holds it.
    std::shared_ptr<Slots> slots_;

private:
    bool RemoveNewest(const std::function<bool(const Slot&)>& matches);
    Slots& Unshared();
};

/// An event. Handlers run in order of subscription, and may subscribe, unsubscribe or destroy the event while it fires:
/// a handler added meanwhile waits for the next firing, and one removed meanwhile is not called. An exception ends the
/// firing and reaches the caller. Firing does not allocate. For one thread at a time.
///
/// Handlers that have an answer give it through a reference argument: `Multicast<Unit*, bool&>`.
template <class... Args>
class Multicast : public MulticastBase {
public:
    using Handler = std::function<void(Args...)>;

    /// An empty handler is ignored.
    Subscription Add(Handler handler) { return Add(nullptr, std::move(handler)); }

    /// `owner` is only a key for removal; the handler must not outlive what it captures.
    Subscription Add(const void* owner, Handler handler) {
        if (!handler) return {};
        auto slot = std::make_shared<HandlerSlot>();
        slot->handler = std::move(handler);
        return Append(std::move(slot), owner);
    }

    /// Makes `handler` the only one.
    Subscription Set(Handler handler) {
        Clear();
        return Add(std::move(handler));
    }

    void operator()(Args... args) const {
        if (!slots_) return;
        ForEach([&](const Handler& handler) { handler(args...); });
    }

    /// Fires by handing each handler to `call`, for callers that catch each handler's errors.
    template <class Call>
    void ForEach(Call&& call) const {
        const std::shared_ptr<Slots> slots = slots_;
        if (!slots) return;
        for (const auto& slot : *slots) {
            if (!slot->removed) call(static_cast<const HandlerSlot&>(*slot).handler);
        }
    }

private:
    struct HandlerSlot : Slot {
        Handler handler;
    };
};

}  // namespace tarvex
