#pragma once

#include <string_view>
#include <vector>

#include "core/reflection/convert.h"
#include "core/reflection/descriptors.h"

namespace tarvex {

/// Orders classes by full name.
struct TypeComparer {
    bool operator()(const Type* a, const Type* b) const { return a->FullName() < b->FullName(); }
};

/// Finds and creates the classes that have been described so far.
class ReflectionUtil {
public:
    /// Ignores letter case; null for an unknown name. Knows the built-in types and the array types in use as well.
    static const Type* GetType(std::string_view fullName);
    /// Throws where `GetType` gives null.
    static const Type& RequireType(std::string_view fullName);
    /// In the order in which they were described.
    static std::vector<const Type*> AllTypes();

    static Value CreateInstance(const Type& type, std::initializer_list<Value> arguments = {});

    /// Throws for an unknown name, and for a class that is no T.
    template <class T>
    static Ref<T> CreateInterface(std::string_view fullName) {
        return CreateInterface<T>(RequireType(fullName));
    }
    template <class T>
    static Ref<T> CreateInterface(const Type& type) {
        return type.Create().As<Ref<T>>();
    }

    /// Every class that is a `superType`, itself included, by full name.
    static std::vector<const Type*> GetSubTypes(const Type& superType);
    /// The concrete ones among them.
    static std::vector<const Type*> GetNoneVirtualSubTypes(const Type& superType);
    /// The concrete ones that have a `DescAttribute`, by its text.
    static std::vector<TypeDescAttribute> GetNoneVirtualSubDescTypes(const Type& superType);
};

}  // namespace tarvex
