#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

namespace tarvex {

/// The attributes attached to one class or member. Any copyable struct can be one, so each folder defines its own.
class Marks {
public:
    template <class A>
    void Add(A mark) {
        Add(typeid(A), new A(std::move(mark)), [](void* owned) { delete static_cast<A*>(owned); });
    }

    /// The first mark of exactly that kind, or null.
    template <class A>
    const A* Find() const {
        return static_cast<const A*>(Find(typeid(A)));
    }
    const void* Find(const std::type_info& kind) const;

private:
    struct Entry {
        const std::type_info* kind;
        std::shared_ptr<void> mark;
    };

    void Add(const std::type_info& kind, void* mark, void (*destroy)(void*));

    std::vector<Entry> entries_;
};

}  // namespace tarvex
