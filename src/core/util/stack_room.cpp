#include "core/util/stack_room.h"

#include <algorithm>
#include <cstdint>

#include <pthread.h>

#include "core/util/error.h"

namespace tarvex {

namespace {

/// No sound call chain comes near this, and a stack without a limit would otherwise take all memory.
constexpr size_t kMostBytesUsed = 2 << 20;

/// The stack grows down. Half of a small one is kept for what runs between two checks, and for the error itself.
uintptr_t LowestAllowedAddress() {
    pthread_attr_t attributes;
    if (pthread_getattr_np(pthread_self(), &attributes) != 0) return 0;
    void* bottom = nullptr;
    size_t size = 0;
    pthread_attr_getstack(&attributes, &bottom, &size);
    pthread_attr_destroy(&attributes);
    return reinterpret_cast<uintptr_t>(bottom) + size - std::min(size / 2, kMostBytesUsed);
}

}  // namespace

void RequireStackRoom() {
    thread_local const uintptr_t lowest = LowestAllowedAddress();
    if (reinterpret_cast<uintptr_t>(__builtin_frame_address(0)) < lowest)
        throw InvalidOperationException("stack overflow: something contains or calls itself without end");
}

}  // namespace tarvex
