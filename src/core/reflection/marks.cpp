/*
 * Keeps marks of unrelated types in one list, each owned with its own destroyer, and finds them by
 * comparing `type_info` in the order added.
 */
#include "core/reflection/marks.h"

namespace tarvex {

void Marks::Add(const std::type_info& kind, void* mark, void (*destroy)(void*)) {
    entries_.push_back({&kind, std::shared_ptr<void>(mark, destroy)});
}

const void* Marks::Find(const std::type_info& kind) const {
    for (const Entry& entry : entries_) {
        if (*entry.kind == kind) return entry.mark.get();
    }
    return nullptr;
}

}  // namespace tarvex
