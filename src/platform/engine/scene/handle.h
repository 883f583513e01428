#pragma once

#include <concepts>
#include <memory>

#include "core/reflection/value.h"

namespace tarvex::engine {

/// How an entity or component is remembered from one frame to the next. The scene owns both, so a handle keeps nothing
/// alive: once its target is destroyed it tests false, equals null and throws when used.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    template <std::derived_from<T> U>
    Handle(U* target) : target_(target) {
        if (target) object_ = target->weak_from_this();
    }
    template <std::derived_from<T> U>
    Handle(U& target) : Handle(&target) {}
    template <std::derived_from<T> U>
    Handle(const Handle<U>& other) : Handle(other.Get()) {}

    /// Null once the target is destroyed.
    T* Get() const {
        const auto object = object_.lock();
        return object && !object->IsGone() ? target_ : nullptr;
    }

    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &Require(Get()); }
    T& operator*() const { return Require(Get()); }
    bool operator==(const Handle& other) const { return Get() == other.Get(); }

private:
    T* target_ = nullptr;
    std::weak_ptr<const Object> object_;
};

}  // namespace tarvex::engine

/// Descriptions treat a handle as a pointer.
template <class T>
struct tarvex::detail::Traits<tarvex::engine::Handle<T>> : Traits<T*> {
    static Value Wrap(const engine::Handle<T>& handle) { return Traits<T*>::Wrap(handle.Get()); }
};
