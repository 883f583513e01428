#include "core/reflection/reflection_util.h"

#include <algorithm>

#include "core/reflection/registry.h"

namespace tarvex {

const Type* ReflectionUtil::GetType(std::string_view fullName) {
    return detail::Registry::Instance().Find(fullName);
}

std::vector<const Type*> ReflectionUtil::AllTypes() {
    return detail::Registry::Instance().Described();
}

const Type& ReflectionUtil::RequireType(std::string_view fullName) {
    const Type* type = GetType(fullName);
    if (!type) throw ArgumentException("There is no class named " + std::string(fullName));
    return *type;
}

Value ReflectionUtil::CreateInstance(const Type& type, std::initializer_list<Value> arguments) {
    return type.Create(Arguments(arguments.begin(), arguments.size()));
}

std::vector<const Type*> ReflectionUtil::GetSubTypes(const Type& superType) {
    std::vector<const Type*> types = AllTypes();
    std::erase_if(types, [&](const Type* type) { return type->Kind() != TypeKind::Class || !type->IsA(superType); });
    std::ranges::stable_sort(types, TypeComparer());
    return types;
}

std::vector<const Type*> ReflectionUtil::GetNoneVirtualSubTypes(const Type& superType) {
    std::vector<const Type*> types = GetSubTypes(superType);
    std::erase_if(types, [](const Type* type) { return type->IsAbstract(); });
    return types;
}

std::vector<TypeDescAttribute> ReflectionUtil::GetNoneVirtualSubDescTypes(const Type& superType) {
    std::vector<TypeDescAttribute> described;
    for (const Type* type : GetNoneVirtualSubTypes(superType)) {
        if (type->FindMark<DescAttribute>()) described.emplace_back(*type);
    }
    std::ranges::stable_sort(described, [](const auto& a, const auto& b) { return a.CompareTo(b) < 0; });
    return described;
}

std::vector<const Type*> ListAttribute::ElementTypes() const {
    std::vector<const Type*> types;
    for (const Type* allowed : allowed_) {
        for (const Type* type :
             allowed->IsAbstract() ? ReflectionUtil::GetNoneVirtualSubTypes(*allowed) : std::vector{allowed}) {
            if (std::ranges::find(types, type) == types.end()) types.push_back(type);
        }
    }
    return types;
}

}  // namespace tarvex
