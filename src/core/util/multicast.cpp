/*
 * Keeps an event's handlers in a list that is copied on write. A firing shares ownership of the
 * list, so a change made meanwhile goes into a fresh copy from `Unshared`. Both lists point to the
 * same slots, which is how the `removed` flag reaches a firing that still walks the old one.
 */
#include "core/util/multicast.h"

#include <algorithm>
#include <atomic>

namespace tarvex {

Subscription MulticastBase::Append(std::shared_ptr<Slot> slot, const void* owner) {
    // Unique in the process, so that a token handed to the wrong event removes nothing.
    static std::atomic<std::uint64_t> lastSubscription = 0;
    slot->subscription = Subscription{++lastSubscription};
    slot->owner = owner;
    return Unshared().emplace_back(std::move(slot))->subscription;
}

bool MulticastBase::Remove(Subscription subscription) {
    return RemoveNewest([subscription](const Slot& slot) { return slot.subscription == subscription; });
}

bool MulticastBase::RemoveLast(const void* owner) {
    return RemoveNewest([owner](const Slot& slot) { return slot.owner == owner; });
}

void MulticastBase::RemoveAll(const void* owner) {
    // Searches afresh each time, since destroying a handler may change the list.
    while (RemoveLast(owner)) {
    }
}

void MulticastBase::Clear() {
    // Detached first, so a destructor that calls back finds the event empty.
    const std::shared_ptr<Slots> slots = std::exchange(slots_, nullptr);
    if (!slots) return;
    for (const auto& slot : *slots) slot->removed = true;
}

bool MulticastBase::Has(const void* owner) const {
    return slots_ && std::ranges::any_of(*slots_, [owner](const auto& slot) { return slot->owner == owner; });
}

bool MulticastBase::RemoveNewest(const std::function<bool(const Slot&)>& matches) {
    for (int i = Count() - 1; i >= 0; --i) {
        if (!matches(*(*slots_)[i])) continue;
        // Released last: what the handler captured may use this event from its destructor.
        const std::shared_ptr<Slot> slot = (*slots_)[i];
        slot->removed = true;
        Slots& slots = Unshared();
        slots.erase(slots.begin() + i);
        // `operator bool` tests only the pointer, so an empty list must become null.
        if (slots.empty()) slots_.reset();
        return true;
    }
    return false;
}

MulticastBase::Slots& MulticastBase::Unshared() {
    if (!slots_) {
        slots_ = std::make_shared<Slots>();
    } else if (slots_.use_count() > 1) {
        // Copies the pointers, not the handlers; order and indices stay the same, as
        // `RemoveNewest` needs.
        slots_ = std::make_shared<Slots>(*slots_);
    }
    return *slots_;
}

}  // namespace tarvex
