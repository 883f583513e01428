#include "core/util/singleton.h"

#include <mutex>
#include <vector>

namespace tarvex {
namespace {

using ResetFunction = void (*)();

struct PendingResets {
    std::mutex mutex;
    std::vector<ResetFunction> functions;
};

PendingResets& Pending() {
    static auto* pending = new PendingResets();
    return *pending;
}

ResetFunction TakeNewest() {
    auto& pending = Pending();
    const std::lock_guard lock(pending.mutex);
    if (pending.functions.empty()) return nullptr;
    const ResetFunction newest = pending.functions.back();
    pending.functions.pop_back();
    return newest;
}

}  // namespace

void OnResetSingletons(ResetFunction reset) {
    auto& pending = Pending();
    const std::lock_guard lock(pending.mutex);
    std::erase(pending.functions, reset);
    pending.functions.push_back(reset);
}

void ResetSingletons() {
    // One at a time: a destructor may bring another instance back to life, which then goes too.
    while (const ResetFunction reset = TakeNewest()) reset();
}

}  // namespace tarvex
