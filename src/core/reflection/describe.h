#pragma once

// Describes a class, once, for the XML form, type ids, rule fields, database rows and scripts.
//
//     // hero.h: includes only core/reflection/object.h
//     class Hero : public Unit, public IExternalizable {   // Unit derives from Object; a plain record need not
//     public:
//         static void Describe();
//         ...
//     };
//
//     // hero.cpp
//     void Hero::Describe() {
//         using T = Hero;
//         Enum<Rank>("Game.Hero+Rank", {{"Common", Rank::Common}, {"Elite", Rank::Elite}});
//         Class<T, Unit, IExternalizable>("Game.Hero")      // the base class first, then interfaces
//             .TypeId(0x4002).Desc("A hero", "Units")       // before any member, marks go to the class
//             .Constructor<int, std::string>()              // the one without arguments is found by itself
//             .Field("Level", &T::Level).Desc("Its level")  // after a member, they go to that member
//             .Field("Skills", &T::Skills).Mark(TemplateId{})
//             .Field("OnDeath", &T::OnDeath)                // events and std::function callbacks are fields too
//             .Property("Alpha", &T::Alpha, &T::SetAlpha)
//             .Property("IsDead", &T::IsDead)
//             .WriteOnly("Caption", &T::SetCaption)
//             .Method("Heal", &T::Heal).Defaults(1, true)   // values of the last parameters
//             .Method("MoveTo", Overload<float, float>(&T::MoveTo))
//             .Method("MoveTo", [](T& self, Unit* target) { self.MoveTo(target->X(), target->Y()); })
//             .StaticField("Count", &T::Count).Constant("MaxLevel", 60)
//             .StaticProperty("Instance", &T::Instance)
//             .StaticMethod("Find", &T::Find)
//             .Operator("<", [](const T& a, const T& b) { return a.Level < b.Level; });
//     }
//
//     // register.cpp of the folder
//     void RegisterGameTypes() { Hero::Describe(); ... }
//
// Describing a class again does nothing, and classes may be described in any order. `Describe` is only a convention:
// a family of small classes shares one free function, and a set of free functions hangs on an empty struct.
// convert.h lists the types that members may have.

#include <cstring>
#include <initializer_list>
#include <type_traits>
#include <utility>

#include "core/reflection/attributes.h"
#include "core/reflection/convert.h"
#include "core/reflection/member.h"

namespace tarvex {

namespace detail {

/// Calls an `F` that takes `A...`. `Self` is the described class, or void for a static function.
template <class Self, class F, class R, class Positions, class... A>
struct Thunk;

template <class Self, class F, class R, size_t... I, class... A>
struct Thunk<Self, F, R, std::index_sequence<I...>, A...> {
    static Value Run(const Invoker& invoker, [[maybe_unused]] const Value& self, [[maybe_unused]] void* instance,
                     [[maybe_unused]] const Value* arguments, [[maybe_unused]] Arguments rest) {
        F target;
        std::memcpy(&target, invoker.target, sizeof target);
        const auto call = [&]() -> R {
            if constexpr (std::is_void_v<Self>)
                return target(Argument<A>(arguments[I], rest)...);
            else if constexpr (std::is_member_function_pointer_v<F>)
                return (static_cast<Self*>(instance)->*target)(Argument<A>(arguments[I], rest)...);
            else
                return target(*static_cast<Self*>(instance), Argument<A>(arguments[I], rest)...);
        };
        if constexpr (std::is_void_v<R>) {
            call();
            return {};
        } else {
            return WrapResult<R>(call(), self);
        }
    }
};

Invoker MakeInvoker(const Invoker& signature, const void* target, size_t size);

template <class Self, class F, class R, class... A>
inline constexpr Invoker kSignature = {&Thunk<Self, F, R, std::index_sequence_for<A...>, A...>::Run, kParameters<A...>,
                                       sizeof...(A), kResult<R>};

template <class Self, class F>
struct Signature;

template <class Self, class R, class C, class... A, bool N>
struct Signature<Self, R (C::*)(A...) noexcept(N)> {
    static constexpr const Invoker& value = kSignature<Self, R (C::*)(A...), R, A...>;
};
template <class Self, class R, class C, class... A, bool N>
struct Signature<Self, R (C::*)(A...) const noexcept(N)> {
    static constexpr const Invoker& value = kSignature<Self, R (C::*)(A...) const, R, A...>;
};
template <class Self, class R, class S, class... A, bool N>
    requires(!std::is_void_v<Self>)
struct Signature<Self, R (*)(S, A...) noexcept(N)> {
    static constexpr const Invoker& value = kSignature<Self, R (*)(S, A...), R, A...>;
};
template <class R, class... A, bool N>
struct Signature<void, R (*)(A...) noexcept(N)> {
    static constexpr const Invoker& value = kSignature<void, R (*)(A...), R, A...>;
};

template <class Self, class F>
Invoker Erase(F function) {
    if constexpr (std::is_class_v<F>)
        return Erase<Self>(+function);  // A lambda, which may not capture.
    else
        return MakeInvoker(Signature<Self, F>::value, &function, sizeof function);
}

template <class T, class... A>
Value Construct(A... arguments) {
    return Adopt(new T(std::forward<A>(arguments)...));
}

template <class T, class Base>
void* Upcast(void* instance) {
    return static_cast<Base*>(static_cast<T*>(instance));
}

/// The part of `Class` that does not depend on the class, kept out of line so that descriptions compile quickly.
class ClassBuilder {
public:
    ClassBuilder(const Type& type, std::string_view fullName);
    ClassBuilder(const ClassBuilder&) = delete;
    ClassBuilder& operator=(const ClassBuilder&) = delete;
    ~ClassBuilder();

    void AddBase(const Type& base, void* (*upcast)(void*));
    void AddEnumerator(const char* name, int64_t value);
    void AddField(const char* name, const Storage& storage, ptrdiff_t offset, bool isConst);
    void AddStaticField(const char* name, const Storage& storage, const void* address, bool isConst);
    void AddConstant(const char* name, const Declared& declared, Value value);
    void AddProperty(const char* name, bool isStatic, const Invoker& getter, const Invoker& setter);
    void AddMethod(const char* name, bool isStatic, const Invoker& call);
    void AddConstructor(const Invoker& call);
    void SetDefaultConstructor(Value (*create)());
    void SetAbstract();
    void SetReadOnly();
    void SetDefaults(std::initializer_list<Value> values);
    void SetTypeId(int32_t id);
    void AddDesc(const char* desc, const char* category, bool editable);
    /// Those of the last member, or of the class while it has none.
    Marks& CurrentMarks();

private:
    Member& Add(const char* name, MemberKind kind, bool isStatic, const Declared* declared);
    Member& Last();

    Type* type_;
    /// Takes a repeated description, which is then thrown away.
    std::unique_ptr<Type> scratch_;
    std::vector<std::unique_ptr<Member>> members_;
};

}  // namespace detail

/// Describes the class `T`; the top of this file shows how.
template <class T, class... Bases>
class Class {
public:
    explicit Class(std::string_view fullName) : builder_(TypeOf<T>(), fullName) {
        (builder_.AddBase(TypeOf<Bases>(), &detail::Upcast<T, Bases>), ...);
        if constexpr (std::is_default_constructible_v<T>) builder_.SetDefaultConstructor(&detail::Construct<T>);
    }

    /// For a class that C++ could create but data files and scripts may not.
    Class& Abstract() { return builder_.SetAbstract(), *this; }

    template <class... A>
    Class& Constructor() {
        return builder_.AddConstructor(detail::Erase<void>(&detail::Construct<T, A...>)), *this;
    }

    /// A function that stands in for a constructor. The class is then no longer created by its default constructor.
    template <class F>
    Class& Factory(F create) {
        builder_.SetDefaultConstructor(nullptr);
        return builder_.AddConstructor(detail::Erase<void>(create)), *this;
    }

    template <class M, class C>
    Class& Field(const char* name, M C::* field) {
        static_assert(!std::is_function_v<M>, "Describe a function as a Property or a Method");
        // The platform's ABI stores a pointer to a data member as its offset.
        const auto offset = __builtin_bit_cast(ptrdiff_t, static_cast<M T::*>(field));
        return builder_.AddField(name, detail::kStorage<std::remove_const_t<M>>, offset, std::is_const_v<M>), *this;
    }

    template <class G>
    Class& Property(const char* name, G get) {
        return builder_.AddProperty(name, false, detail::Erase<T>(get), {}), *this;
    }
    template <class G, class S>
    Class& Property(const char* name, G get, S set) {
        return builder_.AddProperty(name, false, detail::Erase<T>(get), detail::Erase<T>(set)), *this;
    }
    template <class S>
    Class& WriteOnly(const char* name, S set) {
        return builder_.AddProperty(name, false, {}, detail::Erase<T>(set)), *this;
    }

    /// A member function, or a function whose first parameter is the instance. Repeat a name to overload it.
    template <class F>
    Class& Method(const char* name, F method) {
        return builder_.AddMethod(name, false, detail::Erase<T>(method)), *this;
    }

    template <class M>
    Class& StaticField(const char* name, M* variable) {
        return builder_.AddStaticField(name, detail::kStorage<std::remove_const_t<M>>, variable, std::is_const_v<M>),
               *this;
    }
    template <class M>
    Class& Constant(const char* name, M value) {
        return builder_.AddConstant(name, detail::kDeclared<M>, ToValue(std::move(value))), *this;
    }
    template <class G>
    Class& StaticProperty(const char* name, G get) {
        return builder_.AddProperty(name, true, detail::Erase<void>(get), {}), *this;
    }
    template <class G, class S>
    Class& StaticProperty(const char* name, G get, S set) {
        return builder_.AddProperty(name, true, detail::Erase<void>(get), detail::Erase<void>(set)), *this;
    }
    template <class F>
    Class& StaticMethod(const char* name, F function) {
        return builder_.AddMethod(name, true, detail::Erase<void>(function)), *this;
    }

    /// One of + - * / == < <=, as a function of all its operands: a static method named by the symbol.
    template <class F>
    Class& Operator(const char* symbol, F function) {
        return StaticMethod(symbol, function);
    }

    // These apply to the member described last; marks apply to the class while it has no member yet.
    Class& ReadOnly() { return builder_.SetReadOnly(), *this; }
    template <class... D>
    Class& Defaults(D... values) {
        return builder_.SetDefaults({ToValue(std::move(values))...}), *this;
    }
    template <class A>
    Class& Mark(A mark) {
        return builder_.CurrentMarks().Add(std::move(mark)), *this;
    }
    /// Short for marking with a `DescAttribute`.
    Class& Desc(const char* desc, const char* category = "", bool editable = true) {
        return builder_.AddDesc(desc, category, editable), *this;
    }
    /// Short for marking the class with a `MessageType`.
    Class& TypeId(int32_t id) { return builder_.SetTypeId(id), *this; }

private:
    detail::ClassBuilder builder_;
};

template <class E>
struct NamedEnumerator {
    const char* name;
    E value;
};

/// Describes the enumeration `E`.
template <class E>
void Enum(std::string_view fullName, std::initializer_list<NamedEnumerator<E>> enumerators) {
    detail::ClassBuilder builder(TypeOf<E>(), fullName);
    for (const auto& each : enumerators) builder.AddEnumerator(each.name, static_cast<int64_t>(each.value));
}

namespace detail {
template <class... A>
struct OverloadChooser {
    template <class R, class C>
    constexpr auto operator()(R (C::*method)(A...)) const {
        return method;
    }
    template <class R, class C>
    constexpr auto operator()(R (C::*method)(A...) const) const {
        return method;
    }
    template <class R>
    constexpr auto operator()(R (*function)(A...)) const {
        return function;
    }
};
}  // namespace detail

/// Picks one overload by its parameters: `Overload<int, const std::string&>(&T::Add)`.
template <class... A>
inline constexpr detail::OverloadChooser<A...> Overload;

}  // namespace tarvex
