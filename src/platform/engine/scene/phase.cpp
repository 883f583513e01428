#include "platform/engine/scene/phase.h"

#include <utility>

#include "core/util/scope_exit.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
namespace {

/// A long list does not fit in the cache, so each component is fetched this many turns before its own.
constexpr size_t kLookAhead = 12;

}  // namespace

void PhaseList::Add(Component& component) {
    int& slot = SlotOf(component);
    if (slot != kAbsent) return;
    // A list that is never run, such as that of the panels without a window, must not grow for ever.
    if (!isRunning_ && gaps_ > members_.size() / 2) CloseGaps();
    slot = static_cast<int>(members_.size());
    members_.push_back(&component);
}

void PhaseList::Remove(Component& component) {
    const int slot = std::exchange(SlotOf(component), kAbsent);
    if (slot == kAbsent) return;
    members_[slot] = nullptr;
    ++gaps_;
}

void PhaseList::Run() {
    if (isRunning_) return;
    if (gaps_ > 0) CloseGaps();
    isRunning_ = true;
    ScopeExit done([this] { isRunning_ = false; });
    for (size_t i = 0, count = members_.size(); i < count; ++i) {
        if (i + kLookAhead < count) __builtin_prefetch(members_[i + kLookAhead]);
        if (members_[i]) members_[i]->Run(phase_);
    }
}

int& PhaseList::SlotOf(Component& component) const {
    return component.slots_[static_cast<size_t>(phase_)];
}

void PhaseList::CloseGaps() {
    std::erase(members_, nullptr);
    gaps_ = 0;
    for (size_t i = 0; i < members_.size(); ++i) SlotOf(*members_[i]) = static_cast<int>(i);
}

}  // namespace tarvex::engine
