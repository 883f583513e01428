#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <vector>

#include "core/reflection/type.h"

namespace tarvex {

namespace detail {

/// A function or member function with its signature erased.
struct Invoker {
    /// Takes one converted argument for each parameter; `rest` are those that `Arguments` gathers.
    using Thunk = Value (*)(const Invoker& invoker, const Value& self, void* instance, const Value* arguments,
                            Arguments rest);

    Thunk thunk = nullptr;
    const Declared* parameters = nullptr;
    size_t parameterCount = 0;
    /// Null for no result.
    const Declared* result = nullptr;
    /// The bytes of the pointer to call.
    void* target[2] = {};
};

}  // namespace detail

enum class MemberKind : uint8_t { Field, Property, Method, Constructor };

/// One field, property, constructor or overload of a method of a described class. Lives as long as the process.
/// `owner` is the instance to work on, and is ignored for static members.
class Member {
public:
    const std::string& Name() const { return name_; }
    MemberKind Kind() const { return kind_; }
    bool IsField() const { return kind_ == MemberKind::Field; }
    bool IsProperty() const { return kind_ == MemberKind::Property; }
    bool IsMethod() const { return kind_ == MemberKind::Method; }
    bool IsStatic() const { return isStatic_; }
    const Type& DeclaringType() const { return *declaringType_; }

    /// The type of a field or property, or the result of a method; null for a method without one.
    const Type* ValueType() const { return declared_ ? &declared_->type() : nullptr; }
    /// The same, with how it is held.
    const Declared* GetDeclared() const { return declared_; }
    std::span<const Declared> Parameters() const;

    template <class A>
    const A* FindMark() const {
        return marks_.Find<A>();
    }

    /// A method without parameters is readable too.
    bool CanRead() const;
    bool CanWrite() const;

    /// Safe to keep. Containers, events and larger records in a field come by reference and keep their owner alive;
    /// texts, optionals and plain records come as copies.
    Value Get(const Value& owner) const;
    /// Like `Get`, but copies nothing out of a field, so the result is only good until the field is next assigned.
    Value View(const Value& owner) const;
    /// Converts the value first.
    void Set(const Value& owner, const Value& value) const;
    /// Calls a method or constructor, converting the arguments and filling in defaults.
    Value Invoke(const Value& owner, Arguments arguments) const;

    /// The overload that the arguments fit best, the earliest among equals; null when none fits.
    static const Member* Choose(std::span<const Member* const> overloads, Arguments arguments);
    /// Invokes the overload that `Choose` gives, or throws an error that lists the arguments' types.
    static Value InvokeBest(std::span<const Member* const> overloads, const Value& owner, Arguments arguments);

private:
    friend class detail::ClassBuilder;

    std::string QualifiedName() const;
    void* InstanceOf(const Value& owner) const;
    void* FieldAddress(const Value& owner) const;
    bool TakesRest() const;
    bool AcceptsCount(size_t count) const;
    std::optional<int> Cost(Arguments arguments) const;
    Value ConvertArgument(const Value& argument, const Declared& declared, size_t position) const;

    std::string name_;
    MemberKind kind_ = MemberKind::Field;
    bool isStatic_ = false;
    bool isReadOnly_ = false;
    const Type* declaringType_ = nullptr;
    const Declared* declared_ = nullptr;
    Marks marks_;

    const Storage* storage_ = nullptr;
    ptrdiff_t offset_ = 0;
    void* staticAddress_ = nullptr;

    /// The method, the constructor or a property's getter.
    detail::Invoker call_;
    detail::Invoker setter_;
    /// For the last parameters. A constant keeps its value here.
    std::vector<Value> defaults_;
};

}  // namespace tarvex
