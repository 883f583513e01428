/*
 * Ties C++ types to run-time types at compile time, in both directions. For each supported type a
 * specialization of `detail::Traits` tells how it is declared, wrapped, referred to in place and
 * unwrapped, and a class without a specialization of its own is described as a plain class.
 * Containers, functions and events add static tables of type-erased functions, through which code
 * that doesn't know the C++ type can work on them. `Convert` must run before `Unwrap`, because
 * unwrapping casts addresses without a check; `Value::As` does both in that order.
 */
#pragma once

// Between C++ values and `Value`: `TypeOf<T>()`, `ToValue(x)` and `value.As<T>()`. These types are understood:
//
//   bool, integers, char16_t, float, double, enumerations, std::string (also string_view and const char*)
//   any class, as T, T&, T*, Ref<T> or Weak<T>, and for reading std::unique_ptr<T>
//   std::optional<T>, std::vector<T>, Array<T>, Array2D<T>, std::array<T, N>, HashMap<K, V>
//   std::function<R(A...)>, Multicast<A...>, Value (anything), and Arguments (the rest of a call)
//
// An `Object` is passed as its most derived class and never copied; if no `Ref` owns it, it is watched. Other classes
// are copied, except through a pointer or a mutable reference. Nothing can tell when those die, so derive from `Object`
// whatever scripts keep by pointer.

#include <array>
#include <functional>
#include <optional>
#include <type_traits>

#include "core/reflection/array.h"
#include "core/reflection/type.h"
#include "core/util/hash_map.h"
#include "core/util/multicast.h"

namespace tarvex {

namespace detail {
// Strips references and const, so that a parameter spelled `const std::string&` finds the traits
// of `std::string`.
template <class T>
using TraitsOf = Traits<std::remove_cvref_t<T>>;
}

/// The type behind any spelling: the same for `T`, `const T&`, `T*`, `Ref<T>` and `std::optional<T>`.
template <class T>
const Type& TypeOf() {
    return detail::TraitsOf<T>::GetType();
}

template <class T>
Value ToValue(T&& value) {
    // `std::decay_t` turns a string literal, which is a char array, into `const char*`. Forwarding
    // lets a temporary be moved into the value instead of copied.
    return detail::Traits<std::decay_t<T>>::Wrap(std::forward<T>(value));
}

namespace detail {

// `Traits<T>` has:
//   kHolding, GetType()    the declared type
//   Wrap(x)                a value that is safe to keep
//   Refer(x, holder)       a value that refers to x in place, where that differs from Wrap
//   Unwrap(value)          the reverse, for a value that has been through `Convert`

const Type& Intern(const std::type_info& native, const Shape& shape);
// Integers are told apart by size and sign alone, so two C++ types that agree in both, such as
// `long` and `long long` on some platforms, share one `Type`.
const Type& IntegerType(size_t size, bool isSigned);

// Keeps the address of `GetType` rather than its result. That makes it a compile-time constant,
// and a type is only interned when somebody asks for it.
template <class T>
inline constexpr Declared kDeclared = {&TraitsOf<T>::GetType, TraitsOf<T>::kHolding};
// A pointer, so that a function without a result can have null here.
template <class T>
inline constexpr const Declared* kResult = &kDeclared<T>;
template <>
inline constexpr const Declared* kResult<void> = nullptr;
// One longer than the list, which may be empty.
template <class... A>
inline constexpr Declared kParameters[] = {kDeclared<A>..., {}};

template <class T>
inline constexpr bool kIsObject = std::is_base_of_v<Object, T>;
// Decides whether a value may be copied out and whether a setter exists.
template <class T>
inline constexpr bool kCopyable = std::is_copy_constructible_v<T>;
// The standard trait says yes for a vector of any element type, even `std::unique_ptr`, and the
// copy then fails to compile. The answer has to come from the element.
template <class T>
inline constexpr bool kCopyable<std::vector<T>> = kCopyable<T>;
// The map is judged by its items in the same way; its keys are not asked about.
template <class K, class V>
inline constexpr bool kCopyable<HashMap<K, V>> = kCopyable<V>;
// Counted as not copyable, so an event is passed by its address and gets no setter.
template <class... A>
inline constexpr bool kCopyable<Multicast<A...>> = false;

// Remembers T for a value that holds only a `void*`, so that the right destructor runs.
template <class T>
void Destroy(void* instance) {
    delete static_cast<T*>(instance);
}

// Takes ownership of an instance made with `new`. An `Object` is handed over without a type or
// deleter, while other classes must bring both along.
template <class T>
Value Adopt(T* instance) {
    if constexpr (kIsObject<T>)
        return Value::Adopt(instance);
    else
        return Value::Adopt(TypeOf<T>(), instance, &Destroy<T>);
}

template <class T>
Value CreateEmpty() {
    // The parentheses matter: they set the elements of a `std::array<int, 3>` to zero instead of
    // leaving them undefined.
    return Adopt(new T());
}

// Reads a stored field or element. With a holder, types that have `Refer` are referred to where
// they lie; without one, or for types such as numbers that lack `Refer`, the result comes from
// `Wrap`.
template <class T>
Value Load(void* address, const Value* holder) {
    T& stored = *static_cast<T*>(address);
    if constexpr (requires { Traits<T>::Refer(stored, *holder); }) {
        if (holder) return Traits<T>::Refer(stored, *holder);
    }
    return Traits<T>::Wrap(stored);
}

// The value must have been converted to T's declared type before, as nothing is checked here.
template <class T>
void Store(void* address, const Value& value) {
    *static_cast<T*>(address) = Traits<T>::Unwrap(value);
}

// Null tells the caller that the place is read-only. The branch is taken at compile time, because
// `Store<T>` would not even compile for a type that cannot be assigned.
template <class T>
constexpr auto StoreOrNull() -> void (*)(void*, const Value&) {
    if constexpr (kCopyable<T> && std::is_copy_assignable_v<T>)
        return &Store<T>;
    else
        return nullptr;
}

template <class T>
inline constexpr Storage kStorage = {kDeclared<T>, &Load<T>, StoreOrNull<T>()};

// Returns exactly what `Unwrap` returns, so a parameter taken by reference is bound to the
// instance inside the value and not to a copy. Only a parameter that holds the rest of the call
// looks at `rest`.
template <class A>
decltype(auto) Argument(const Value& value, Arguments rest) {
    if constexpr (TraitsOf<A>::kHolding == Holding::Rest)
        return Arguments(rest);
    else
        return TraitsOf<A>::Unwrap(value);
}

/// A mutable reference or a pointer that a method returns is taken to lead into the instance it was called on.
template <class R>
Value WrapResult(R&& result, const Value& self) {
    using T = std::remove_cvref_t<R>;
    // R is deduced as `T&` only for a mutable reference, so a method returning `const T&` falls
    // through to the last branch and is wrapped like any other result. So is an `int&`, because
    // numbers lack `kByReference`.
    if constexpr (std::is_pointer_v<T> && std::is_class_v<std::remove_pointer_t<T>>)
        return Traits<T>::Wrap(result, self);
    else if constexpr (std::is_same_v<R, T&> && requires { Traits<T>::kByReference; })
        return Traits<T*>::Wrap(&result, self);
    else
        return Traits<T>::Wrap(std::forward<R>(result));
}

struct HeldDirectly {
    static constexpr Holding kHolding = Holding::Direct;
};

/// Shared by everything that lies at an address: classes, containers and events.
template <class T>
struct InstanceTraits : HeldDirectly {
    // Only its presence counts: `WrapResult` looks for it to learn whether a reference can be
    // passed on as an address.
    static constexpr bool kByReference = true;

    // An `Object`, or anything that cannot be copied, is passed by address, and the value does not
    // own it. Everything else is copied to the heap, and the value owns the copy.
    static Value Wrap(const T& instance) {
        if constexpr (kIsObject<T> || !kCopyable<T>)
            return Traits<const T*>::Wrap(&instance);
        else
            return Adopt(new T(instance));
    }
    // A temporary is about to go, so it is moved into an instance that the value owns, even if it
    // is an `Object`.
    static Value Wrap(T&& instance) { return Adopt(new T(std::move(instance))); }
    static Value Refer(T& instance, const Value& holder) { return Value::Inside(holder, TypeOf<T>(), &instance); }
    // Needs a value with an address. For a target held directly `Convert` sees to that: it refuses
    // null for a class and replaces it with an empty instance for a list or map.
    static T& Unwrap(const Value& value) { return *static_cast<T*>(value.Address()); }
};

template <class T>
struct Traits : InstanceTraits<T> {
    // This is the fallback for types without a specialization, so unsupported ones such as unions
    // end up here and get a readable message.
    static_assert(std::is_class_v<T>, "This type cannot be described");

    static constexpr Shape MakeShape() {
        Shape shape{.kind = TypeKind::Class,
                    .isAbstract = std::is_abstract_v<T>,
                    .isPlain = std::is_trivially_copyable_v<T> && std::is_copy_constructible_v<T>};
        // A `dynamic_cast` needs a polymorphic class. The instance arrives as `void*` and must
        // first be cast to T, because its `Object` part may lie at another address; either cast
        // gives null when the instance has no such part.
        if constexpr (std::is_polymorphic_v<T>) {
            shape.toObject = [](void* instance) { return dynamic_cast<Object*>(static_cast<T*>(instance)); };
            shape.fromObject = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
        }
        return shape;
    }

    static const Type& GetType() {
        // Interned on the first call and kept from then on. Conversions compare types by address,
        // so a C++ type must always lead to the same `Type`.
        static const Type& type = Intern(typeid(T), MakeShape());
        return type;
    }
};

// An untyped value goes in and out unchanged, so a function that declares `Value` sees what the
// caller passed, null included.
template <>
struct Traits<Value> : HeldDirectly {
    static const Type& GetType();
    static Value Wrap(const Value& value) { return value; }
    static const Value& Unwrap(const Value& value) { return value; }
};

template <>
struct Traits<std::nullptr_t> : Traits<Value> {};

// Has neither `Wrap` nor `Unwrap`, since it stands for many values and not one. `Argument`
// recognizes it by its holding and passes the remaining arguments instead.
template <>
struct Traits<Arguments> {
    static constexpr Holding kHolding = Holding::Rest;
    static const Type& GetType() { return Traits<Value>::GetType(); }
};

// ---- Numbers and texts ----

template <>
struct Traits<bool> : HeldDirectly {
    static const Type& GetType();
    static Value Wrap(bool value) { return value; }
    static bool Unwrap(const Value& value) { return value.Boolean(); }
};

// `bool` is integral too, but its full specialization above takes precedence.
template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
struct Traits<T> : HeldDirectly {
    static const Type& GetType() {
        if constexpr (std::is_enum_v<T>) {
            // Each enumeration has a type of its own, with the size and sign of its underlying
            // integer.
            static const Type& type =
                Intern(typeid(T), {TypeKind::Enumeration, sizeof(T), std::is_signed_v<std::underlying_type_t<T>>});
            return type;
        } else if constexpr (std::is_same_v<T, char16_t>) {
            // Interned under its own identity and not through `IntegerType`, which keeps it apart
            // from `uint16_t`, an integer of the same size and sign.
            static const Type& type = Intern(typeid(T), {TypeKind::Integer, sizeof(T)});
            return type;
        } else {
            static const Type& type = IntegerType(sizeof(T), std::is_signed_v<T>);
            return type;
        }
    }
    // Everything travels as `int64_t`. A `uint64_t` above the signed range turns negative on the
    // way, and the cast in `Unwrap` turns the same bits back: the largest one travels as -1.
    static Value Wrap(T value) { return Value::Integer(GetType(), static_cast<int64_t>(value)); }
    static T Unwrap(const Value& value) { return static_cast<T>(value.Integer()); }
};

template <>
struct Traits<float> : HeldDirectly {
    static const Type& GetType();
    static Value Wrap(float value) { return value; }
    static float Unwrap(const Value& value) { return static_cast<float>(value.Real()); }
};

template <>
struct Traits<double> : HeldDirectly {
    static const Type& GetType();
    static Value Wrap(double value) { return value; }
    static double Unwrap(const Value& value) { return value.Real(); }
};

template <>
struct Traits<std::string> : HeldDirectly {
    static const Type& GetType();
    static Value Wrap(std::string text) { return Value(std::move(text)); }
    static Value Refer(std::string& text, const Value& holder) { return Value::Inside(holder, GetType(), &text); }
    static const std::string& Unwrap(const Value& value) { return value.Text(); }
};

template <>
struct Traits<std::string_view> : Traits<std::string> {
    // Copies the characters, because the view may not outlast the call while the value may be
    // kept.
    static Value Wrap(std::string_view text) { return Value(std::string(text)); }
};

template <>
struct Traits<const char*> : Traits<std::string> {
    static Value Wrap(const char* text) { return Value(text); }
    // The pointer leads into the text of the value and is good only as long as that text is.
    static const char* Unwrap(const Value& value) { return value.Text().c_str(); }
};

// ---- Ways to hold something ----

template <class T>
struct Traits<std::optional<T>> {
    static constexpr Holding kHolding = Holding::Optional;
    static const Type& GetType() { return TypeOf<T>(); }
    static Value Wrap(std::optional<T> value) { return value ? Traits<T>::Wrap(std::move(*value)) : Value(); }
    // An empty optional has nothing to refer to and gives null. Otherwise the content itself is
    // loaded, so a script never meets the optional as a thing of its own.
    static Value Refer(std::optional<T>& value, const Value& holder) {
        return value ? Load<T>(&*value, &holder) : Value();
    }
    static std::optional<T> Unwrap(const Value& value) {
        // Null must be caught here, because the `Unwrap` of many types would follow its address.
        if (value.IsNull()) return std::nullopt;
        return std::optional<T>(Traits<T>::Unwrap(value));
    }
};

template <>
struct Traits<std::nullopt_t> {
    // Enough for `ToValue(std::nullopt)`. There is no declared type, so it cannot serve as a
    // parameter or field.
    static Value Wrap(std::nullopt_t) { return {}; }
};

/// The instance as its most derived class. `owner` is null for a plain pointer.
Value WrapInstance(const Type& type, const void* instance, std::shared_ptr<const void> owner, const Value& holder);

template <class T>
struct Traits<T*> {
    static constexpr Holding kHolding = Holding::Pointer;
    static const Type& GetType() { return TypeOf<T>(); }
    // The empty owner says that the value does not keep the instance alive. A holder is given when
    // the pointer leads into another instance.
    static Value Wrap(T* instance, const Value& holder = {}) { return WrapInstance(GetType(), instance, {}, holder); }
    static T* Unwrap(const Value& value) { return static_cast<T*>(value.Address()); }
};

// Can be read but not assigned: there is no `Unwrap`, and as the pointer cannot be copied,
// `StoreOrNull` gives no setter.
template <class T>
struct Traits<std::unique_ptr<T>> {
    static constexpr Holding kHolding = Holding::Pointer;
    static const Type& GetType() { return TypeOf<T>(); }
    // The `unique_ptr` stays the owner, so this is no more than a plain pointer to its instance.
    static Value Wrap(const std::unique_ptr<T>& instance) { return Traits<T*>::Wrap(instance.get()); }
    // From a temporary the ownership moves into a shared pointer, which the value then holds.
    static Value Wrap(std::unique_ptr<T>&& instance) {
        return Traits<Ref<T>>::Wrap(std::shared_ptr<T>(std::move(instance)));
    }
};

template <class T>
struct Traits<Ref<T>> {
    static constexpr Holding kHolding = Holding::Shared;
    static const Type& GetType() { return TypeOf<T>(); }
    static Value Wrap(const Ref<T>& instance) { return WrapInstance(GetType(), instance.get(), instance, {}); }
    static Ref<T> Unwrap(const Value& value) {
        if (value.IsNull()) return {};
        // Shares the count of the existing owner but points at the T part of the instance, whose
        // address may differ from the one the owner was made with. A new count would delete the
        // instance twice.
        return std::shared_ptr<T>(value.Owner(), static_cast<T*>(value.Address()));
    }
};

template <class T>
struct Traits<Weak<T>> : Traits<Ref<T>> {
    // Once the instance is gone, `Lock` gives an empty reference and so the value is null.
    static Value Wrap(const Weak<T>& instance) { return Traits<Ref<T>>::Wrap(instance.Lock()); }
};

// ---- Containers ----

template <class C, TypeKind kKind, int kRank = 1>
struct SequenceTraits : InstanceTraits<C> {
    using Item = typename C::value_type;

    // Dimension 0 is the rows and 1 the columns; with one rank the dimension is ignored.
    // `SequenceView` has checked the range before it calls any of these functions.
    static size_t Length(const void* sequence, [[maybe_unused]] int dimension) {
        const C& items = *static_cast<const C*>(sequence);
        if constexpr (kRank == 2)
            return static_cast<size_t>(dimension == 0 ? items.Rows() : items.Columns());
        else
            return items.size();
    }
    static Value Get(void* sequence, size_t position, [[maybe_unused]] const Value* holder) {
        C& items = *static_cast<C*>(sequence);
        if constexpr (std::is_same_v<Item, bool>)  // Packed into bits, which have no address.
            return static_cast<bool>(items[position]);
        else
            return Load<Item>(&items[position], holder);
    }
    static void Set(void* sequence, size_t position, const Value& item) {
        (*static_cast<C*>(sequence))[position] = Traits<Item>::Unwrap(item);
    }
    // Reads as many lengths as there are ranks. One dimension keeps the items that still fit,
    // while a two-dimensional array is replaced by a new one and loses its cells.
    static void Resize(void* sequence, const int* lengths) {
        if constexpr (kRank == 2)
            *static_cast<C*>(sequence) = C(lengths[0], lengths[1]);
        else
            static_cast<C*>(sequence)->resize(static_cast<size_t>(lengths[0]));
    }

    static constexpr SequenceOps MakeOps() {
        SequenceOps ops{kDeclared<Item>, kRank, &Length, &Get, nullptr, nullptr};
        // Elements that cannot be copied leave both entries null, so such a sequence can be read
        // but not changed through a view.
        if constexpr (kCopyable<Item> && std::is_copy_assignable_v<Item>) {
            ops.set = &Set;
            // Having a `tuple_size` marks a `std::array`, whose length is fixed. Elements must
            // also have a default, as growing creates new ones.
            if constexpr (std::is_default_constructible_v<Item> && !requires { std::tuple_size<C>::value; })
                ops.resize = &Resize;
        }
        return ops;
    }

    static const Type& GetType() {
        // Static, because the interned type keeps a pointer to the table for good.
        static constexpr SequenceOps ops = MakeOps();
        static const Type& type = Intern(typeid(C), {.kind = kKind, .create = &CreateEmpty<C>, .sequence = &ops});
        return type;
    }
};

template <class T>
struct Traits<std::vector<T>> : SequenceTraits<std::vector<T>, TypeKind::List> {};
// Bytes count as an array although they lie in a plain vector. This is also the one sequence that
// `Convert` accepts a text for.
template <>
struct Traits<std::vector<uint8_t>> : SequenceTraits<std::vector<uint8_t>, TypeKind::Array> {};
template <class T>
struct Traits<Array<T>> : SequenceTraits<Array<T>, TypeKind::Array> {};
template <class T>
struct Traits<Array2D<T>> : SequenceTraits<Array2D<T>, TypeKind::Array, 2> {};
template <class T, size_t N>
struct Traits<std::array<T, N>> : SequenceTraits<std::array<T, N>, TypeKind::Array> {};

template <class K, class V>
struct Traits<HashMap<K, V>> : InstanceTraits<HashMap<K, V>> {
    using Map = HashMap<K, V>;

    static size_t Count(const void* map) { return static_cast<const Map*>(map)->size(); }
    static void Keys(const void* map, std::vector<Value>& keys) {
        for (const auto& [key, item] : *static_cast<const Map*>(map)) keys.push_back(Traits<K>::Wrap(key));
    }
    // Leaves `found` alone when the key is absent. The result is what distinguishes that from an
    // item that is itself null.
    static bool Get(void* map, const Value& key, const Value* holder, Value& found) {
        V* item = static_cast<Map*>(map)->Find(Traits<K>::Unwrap(key));
        if (item) found = Load<V>(item, holder);
        return item != nullptr;
    }
    static void Set(void* map, const Value& key, const Value& item) {
        static_cast<Map*>(map)->Put(Traits<K>::Unwrap(key), Traits<V>::Unwrap(item));
    }
    // A null pointer asks for every entry to go, which is how `MapView::Clear` uses it.
    static void Remove(void* map, const Value* key) {
        if (key)
            static_cast<Map*>(map)->Remove(Traits<K>::Unwrap(*key));
        else
            static_cast<Map*>(map)->Clear();
    }

    static constexpr MapOps MakeOps() {
        MapOps ops{kDeclared<K>, kDeclared<V>, &Count, &Keys, &Get, nullptr, &Remove};
        // Without copyable items there is no setter, but entries can still be read and removed.
        if constexpr (kCopyable<V>) ops.set = &Set;
        return ops;
    }

    static const Type& GetType() {
        static constexpr MapOps ops = MakeOps();
        static const Type& type =
            Intern(typeid(Map), {.kind = TypeKind::Map, .create = &CreateEmpty<Map>, .map = &ops});
        return type;
    }
};

// ---- Callbacks and events ----

// These hold the callable for the length of the call: a handler may well replace itself.
Value InvokeCallable(Ref<Callable> callable, std::initializer_list<Value> arguments);
/// For a handler without a result: an error in it is logged and goes no further.
void NotifyCallable(Ref<Callable> callable, std::initializer_list<Value> arguments);

/// Lets C++ call a `Callable`. One that returns nothing gives the default of R.
template <class R, class... A>
struct CallableAdapter {
    Ref<Callable> callable;

    R operator()(A... arguments) const {
        // Without a result an error can be logged and the C++ caller goes on. With one there is
        // nothing to answer after a failure, so the exception reaches the caller.
        if constexpr (std::is_void_v<R>) {
            NotifyCallable(callable, {ToValue(std::forward<A>(arguments))...});
        } else {
            const Value result = InvokeCallable(callable, {ToValue(std::forward<A>(arguments))...});
            return result.IsNull() ? R() : result.template As<R>();
        }
    }
};

template <class R, class... A>
struct Traits<std::function<R(A...)>> : HeldDirectly {
    using Function = std::function<R(A...)>;

    static Value FromCallable(const Ref<Callable>& callable) {
        // A null callable becomes an empty function and not a null value, because `Unwrap` follows
        // the address.
        return Adopt(callable ? new Function(CallableAdapter<R, A...>{callable}) : new Function());
    }
    template <size_t... I>
    static Value Call(const Function& function, [[maybe_unused]] const Value* arguments, std::index_sequence<I...>) {
        // A parameter such as `std::string&` cannot bind to the const reference that `Unwrap`
        // gives. The type can still be described and held, and only a call through here throws.
        if constexpr (!std::is_invocable_v<Function, decltype(TraitsOf<A>::Unwrap(*arguments))...>)
            throw NotSupportedException("Only native code can call a callback that answers through a parameter");
        else if constexpr (std::is_void_v<R>)
            return function(TraitsOf<A>::Unwrap(arguments[I])...), Value();
        else
            return ToValue(function(TraitsOf<A>::Unwrap(arguments[I])...));
    }
    // Expects exactly one converted value for each parameter; `CallFunction` makes sure of it.
    static Value Invoke(const void* function, const Value* arguments) {
        return Call(*static_cast<const Function*>(function), arguments, std::index_sequence_for<A...>());
    }

    static const Type& GetType() {
        // The count leaves out the extra element at the end of `kParameters`.
        static constexpr FunctionOps ops{{kParameters<A...>, sizeof...(A)}, &FromCallable, &Invoke};
        static const Type& type = Intern(typeid(Function), {.kind = TypeKind::Function, .function = &ops});
        return type;
    }
    static Value Wrap(const Function& function) {
        // A function that only wraps a `Callable` gives back that callable, so a script gets its
        // own function again and wrappers don't pile up on each round trip.
        if (const auto* adapter = function.template target<CallableAdapter<R, A...>>()) return adapter->callable.get();
        return function ? Adopt(new Function(function)) : Value();
    }
    static const Function& Unwrap(const Value& value) { return *static_cast<Function*>(value.Address()); }
};

template <class... A>
struct Traits<Multicast<A...>> : InstanceTraits<Multicast<A...>> {
    using Event = Multicast<A...>;

    static void Add(void* event, const Ref<Callable>& handler) {
        // The address of the handler is the key under which `Remove` finds it again, and the
        // adapter's own reference keeps the handler alive while it is subscribed. As the adapter
        // returns nothing, an error in one handler is logged and does not keep the others from
        // running.
        static_cast<Event*>(event)->Add(handler.get(), CallableAdapter<void, A...>{handler});
    }
    static void Remove(void* event, const Callable* handler) {
        if (handler)
            static_cast<Event*>(event)->RemoveLast(handler);
        else
            static_cast<Event*>(event)->Clear();
    }

    static const Type& GetType() {
        static constexpr EventOps ops{&Add, &Remove};
        // No `create` is given, so an event exists only as part of something else and cannot be
        // made from a script's value.
        static const Type& type = Intern(typeid(Event), {.kind = TypeKind::Event, .event = &ops});
        return type;
    }
};

}  // namespace detail

template <class T>
T Value::As() const {
    // `Convert` returns a temporary that ends with this function, so a reference or view into it
    // must not get out.
    static_assert(!std::is_reference_v<T> && !std::is_same_v<T, std::string_view>, "The result would dangle");
    return detail::Traits<T>::Unwrap(Convert(*this, detail::kDeclared<T>));
}

// Converts nothing: it gives the address of the instance as a T, or null if it is not one, which
// makes it fit for testing what a value holds.
template <class T>
T* Value::To() const {
    return static_cast<T*>(AddressAs(TypeOf<T>()));
}

}  // namespace tarvex
