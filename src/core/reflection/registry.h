#pragma once

#include <memory>
#include <shared_mutex>
#include <typeindex>
#include <unordered_map>

#include "core/reflection/convert.h"
#include "core/reflection/member.h"

namespace tarvex::detail {

/// Owns every `Type` and `Member` of the process. Internal to this folder; any thread may call it.
class Registry {
public:
    /// Never destroyed: other statics hold values, and so types, until the very end.
    static Registry& Instance();

    Type& Intern(const std::type_info& native, const Shape& shape);
    /// Enters a finished description under its name and takes over its members.
    void Publish(Type& type, std::vector<std::unique_ptr<Member>> members);

    const Type* Find(std::string_view fullName);
    /// In the order of their descriptions.
    std::vector<const Type*> Described();
    const Type& MostDerived(const Object& object);

private:
    Registry();
    void AddBuiltIn(const std::type_info& native, const Shape& shape, const char* fullName);
    const Type* FindArray(std::string_view fullName);

    std::shared_mutex mutex_;
    std::vector<std::unique_ptr<Type>> types_;
    std::vector<std::unique_ptr<Member>> members_;
    std::vector<const Type*> described_;
    std::unordered_map<std::type_index, Type*> byNative_;
    /// By name in lower case.
    std::unordered_map<std::string, const Type*> byName_;
    std::unordered_map<const std::type_info*, const Type*> mostDerived_;
};

/// The type of a number, a text or `Value`. Inline, because every value that crosses to a script asks for one.
template <class T>
inline const Type& BuiltIn() {
    static const Type& type = Intern(typeid(T), {TypeKind::Any});
    return type;
}

}  // namespace tarvex::detail
