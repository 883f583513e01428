#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "core/util/error.h"

namespace tarvex {

/// A shared pointer to an object that callbacks, scripts or several owners hold. Using an empty one throws
/// `NullReferenceException`, so missing content never becomes undefined behaviour.
template <class T>
class Ref : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    Ref() = default;
    Ref(std::shared_ptr<T> pointer) noexcept : std::shared_ptr<T>(std::move(pointer)) {}

    T* operator->() const {
        T* pointer = this->get();
        if (!pointer) ThrowNullReference();
        return pointer;
    }
    std::add_lvalue_reference_t<T> operator*() const { return *operator->(); }
};

/// A link that does not keep its target alive: back links, and whatever may outlive the target.
template <class T>
class Weak : public std::weak_ptr<T> {
public:
    using std::weak_ptr<T>::weak_ptr;
    Weak() = default;
    Weak(std::weak_ptr<T> pointer) noexcept : std::weak_ptr<T>(std::move(pointer)) {}

    /// The target, or an empty `Ref` once it is gone.
    Ref<T> Lock() const noexcept { return this->lock(); }
};

template <class T, class... Args>
Ref<T> MakeRef(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

/// The same object as a `T`, or empty when it is none.
template <class T, class U>
Ref<T> As(const std::shared_ptr<U>& object) noexcept {
    return std::dynamic_pointer_cast<T>(object);
}

/// The same object as a `T`. Empty stays empty; an object of another class throws `InvalidCastException`.
template <class T, class U>
Ref<T> Cast(const std::shared_ptr<U>& object) {
    Ref<T> result = As<T>(object);
    if (object && !result) throw InvalidCastException("The object is not of the expected class");
    return result;
}

/// A `Ref` to an object that some `Ref` already owns, typically `this`. Not usable in constructors or destructors.
template <class T>
Ref<T> RefTo(T* object) {
    return object ? Ref<T>(object->shared_from_this(), object) : Ref<T>();
}

template <class T>
Weak<T> WeakTo(T* object) {
    return RefTo(object);
}

}  // namespace tarvex

template <class T>
struct std::hash<tarvex::Ref<T>> {
    std::size_t operator()(const tarvex::Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.get()); }
};
