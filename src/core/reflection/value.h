#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/reflection/object.h"

namespace tarvex {

class Value;

/// As the last parameter of a described method, takes all remaining arguments.
using Arguments = std::span<const Value>;

namespace detail {
template <class T>
struct Traits;
}

/// Anything that a described member can hold, together with its type: null, a number, a text, an enumeration member,
/// or a reference to an object, record, container, callback or event. Copying a `Value` never copies what it refers to.
///
/// It holds what it refers to in one of three ways. It *owns* objects that live in a `Ref` and copies made for it. It
/// *watches* any other `Object`, and throws instead of touching one that has died. It merely *points* to the rest
/// (statics, and what lies `Inside` no holder), which must outlive it.
///
/// `ToValue` makes one from any C++ value and `As<T>()` goes back; both need convert.h.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value);
    Value(int32_t value);
    Value(int64_t value);
    Value(float value);
    Value(double value);
    Value(std::string text);
    Value(const char* text);
    /// The object as its most derived class.
    Value(const Object* object);
    Value(const void*) = delete;
    template <class T>
    Value(const Ref<T>& object) : Value(detail::Traits<Ref<T>>::Wrap(object)) {}

    /// A Boolean, integer or enumeration member of the given type.
    static Value Integer(const Type& type, int64_t bits);
    /// Owns a new object.
    static Value Adopt(Object* object);
    static Value Adopt(const Type& type, void* address, void (*destroy)(void*));
    static Value Shared(const Type& type, void* address, std::shared_ptr<const void> owner);
    /// Something stored inside `holder`, and valid exactly as long. A null holder vouches for nothing.
    static Value Inside(const Value& holder, const Type& type, void* address);

    bool IsNull() const { return type_ == nullptr; }
    explicit operator bool() const = delete;
    /// Whether this refers to an object that has died or says that it `IsGone`.
    bool IsGone() const { return HasAddress() && InstanceIsGone(); }
    /// The type at run time. Throws for null.
    const Type& GetType() const {
        if (!type_) ThrowNoType();
        return *type_;
    }

    /// Converts as `Convert` does; throws when that is impossible.
    template <class T>
    T As() const;
    /// The instance seen as a T; null when it is none.
    template <class T>
    T* To() const;
    /// Numbers of any type; false, 0 and 0.0 for everything else.
    bool Boolean() const { return Integer() != 0; }
    int64_t Integer() const { return hold_ == Hold::Integer ? integer_ : IntegerOfReal(); }
    double Real() const { return hold_ == Hold::Real ? real_ : RealOfInteger(); }
    /// Throws unless this is a text.
    const std::string& Text() const;

    /// Where the instance of `GetType()` lies; null for null and for numbers. Throws when it has died.
    void* Address() const {
        if (HasDied()) ThrowDied();
        return HasAddress() ? address_ : nullptr;
    }
    /// The address of the instance seen as `type`; null when it is no such thing.
    void* AddressAs(const Type& type) const;
    /// The same instance seen as one of its base classes; null when it is no such thing.
    Value CastTo(const Type& type) const;
    Object* ToObject() const;
    /// What keeps the instance alive. Throws when this does not own it.
    const std::shared_ptr<const void>& Owner() const;

    // Members by name. All throw for an unknown name.
    Value Get(std::string_view member) const;
    void Set(std::string_view member, const Value& value) const;
    Value Call(std::string_view method, std::initializer_list<Value> arguments = {}) const;

    /// Empty for null. Numbers and texts as they read, enumerators by name, objects by their `ToString`, and plain
    /// records by their type's name and fields.
    std::string ToString() const;

    /// Numbers and texts compare by type and content, everything else by identity.
    bool operator==(const Value& other) const;

private:
    /// `Tethered` is owned by a tether (lifetimes.h), which knows whether the instance may still be used.
    enum class Hold : uint8_t { Integer, Real, Owned, Tethered, Watched, Pointed };

    Value(const Type& type, Hold hold, void* address, std::shared_ptr<const void> keeper);
    [[noreturn]] static void ThrowNoType();
    [[noreturn]] void ThrowDied() const;
    int64_t IntegerOfReal() const;
    double RealOfInteger() const;
    bool InstanceIsGone() const;
    bool HasAddress() const { return hold_ >= Hold::Owned; }
    bool IsOwned() const { return hold_ == Hold::Owned || hold_ == Hold::Tethered; }
    bool HasDied() const { return hold_ == Hold::Watched && !*static_cast<const bool*>(keeper_.get()); }

    const Type* type_ = nullptr;
    Hold hold_ = Hold::Integer;
    union {
        int64_t integer_ = 0;
        double real_;
        void* address_;
    };
    /// The owner, or for a watched object its `alive_` flag.
    std::shared_ptr<const void> keeper_;
};

/// A function from outside C++. It converts to any `std::function` and can subscribe to any event.
class Callable : public Object {
public:
    virtual Value Invoke(Arguments arguments) = 0;
};

/// A table from outside C++. It converts to any list, array or map whose elements it fits.
class ForeignTable : public Object {
public:
    virtual std::vector<Value> Items() const = 0;
    virtual std::vector<std::pair<Value, Value>> Entries() const = 0;
};

}  // namespace tarvex
