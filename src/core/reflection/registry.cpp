#include "core/reflection/registry.h"

#include <bit>
#include <mutex>

#include "core/reflection/convert.h"
#include "core/text/strings.h"

namespace tarvex::detail {

Registry& Registry::Instance() {
    static Registry& instance = *new Registry();
    return instance;
}

Registry::Registry() {
    AddBuiltIn(typeid(Value), {TypeKind::Any}, "System.Object");
    AddBuiltIn(typeid(bool), {TypeKind::Boolean, 1}, "System.Boolean");
    AddBuiltIn(typeid(int8_t), {TypeKind::Integer, 1, true}, "System.SByte");
    AddBuiltIn(typeid(uint8_t), {TypeKind::Integer, 1, false}, "System.Byte");
    AddBuiltIn(typeid(int16_t), {TypeKind::Integer, 2, true}, "System.Int16");
    AddBuiltIn(typeid(uint16_t), {TypeKind::Integer, 2, false}, "System.UInt16");
    AddBuiltIn(typeid(int32_t), {TypeKind::Integer, 4, true}, "System.Int32");
    AddBuiltIn(typeid(uint32_t), {TypeKind::Integer, 4, false}, "System.UInt32");
    AddBuiltIn(typeid(int64_t), {TypeKind::Integer, 8, true}, "System.Int64");
    AddBuiltIn(typeid(uint64_t), {TypeKind::Integer, 8, false}, "System.UInt64");
    AddBuiltIn(typeid(char16_t), {TypeKind::Integer, 2, false}, "System.Char");
    AddBuiltIn(typeid(float), {TypeKind::Real, 4, true}, "System.Single");
    AddBuiltIn(typeid(double), {TypeKind::Real, 8, true}, "System.Double");
    AddBuiltIn(typeid(std::string), {TypeKind::Text}, "System.String");
}

void Registry::AddBuiltIn(const std::type_info& native, const Shape& shape, const char* fullName) {
    Type& type = Intern(native, shape);
    type.name_ = fullName;
    Publish(type, {});
}

Type& Registry::Intern(const std::type_info& native, const Shape& shape) {
    const std::unique_lock lock(mutex_);
    Type*& type = byNative_[native];
    if (!type) type = types_.emplace_back(new Type(native, shape)).get();
    return *type;
}

void Registry::Publish(Type& type, std::vector<std::unique_ptr<Member>> members) {
    const std::unique_lock lock(mutex_);
    std::move(members.begin(), members.end(), std::back_inserter(members_));
    type.described_ = true;
    for (const Type::BaseLink& base : type.bases_) byNative_.at(base.type->native_)->derived_.push_back(&type);
    type.IndexMembers();
    described_.push_back(&type);
    byName_.emplace(ToLower(type.name_), &type);
    mostDerived_.clear();
}

const Type* Registry::Find(std::string_view fullName) {
    if (fullName.ends_with(']')) return FindArray(fullName);
    const std::shared_lock lock(mutex_);
    const auto found = byName_.find(ToLower(fullName));
    return found == byName_.end() ? nullptr : found->second;
}

// Only the array types that some code uses exist. An array of another class counts as one of its base class.
const Type* Registry::FindArray(std::string_view fullName) {
    std::vector<const Type*> arrays;
    {
        const std::shared_lock lock(mutex_);
        for (const auto& type : types_) {
            if (type->Kind() == TypeKind::Array && type->shape_.sequence->resize) arrays.push_back(type.get());
        }
    }
    // Outside the lock, because naming an array may intern its element type.
    const std::string folded = ToLower(fullName);
    for (const Type* array : arrays) {
        if (ToLower(array->FullName()) == folded) return array;
    }
    constexpr std::string_view kSuffix = "[]";
    const Type* item =
        fullName.ends_with(kSuffix) ? Find(fullName.substr(0, fullName.size() - kSuffix.size())) : nullptr;
    return item && item->Base() ? FindArray(item->Base()->FullName().append(kSuffix)) : nullptr;
}

std::vector<const Type*> Registry::Described() {
    const std::shared_lock lock(mutex_);
    return described_;
}

const Type& Registry::MostDerived(const Object& object) {
    const std::type_info& native = typeid(object);
    {
        const std::shared_lock lock(mutex_);
        if (const auto known = mostDerived_.find(&native); known != mostDerived_.end()) return *known->second;
    }
    const Type* best = &TypeOf<Object>();
    const std::unique_lock lock(mutex_);
    if (const auto exact = byNative_.find(native); exact != byNative_.end() && exact->second->described_) {
        best = exact->second;
    } else {
        // Of the described classes that the object is, the one with the longest chain of bases; interfaces have none.
        int bestDepth = -1;
        for (const Type* type : described_) {
            if (!type->shape_.fromObject || !type->shape_.fromObject(const_cast<Object*>(&object))) continue;
            int depth = type->IsAbstract() ? 0 : 1;
            for (const Type* base = type->Base(); base; base = base->Base()) depth += 2;
            if (depth > bestDepth) best = type, bestDepth = depth;
        }
    }
    return *(mostDerived_[&native] = best);
}

const Type& Intern(const std::type_info& native, const Shape& shape) {
    return Registry::Instance().Intern(native, shape);
}

const Type& IntegerType(size_t size, bool isSigned) {
    static const Type* const types[2][4] = {
        {&BuiltIn<uint8_t>(), &BuiltIn<uint16_t>(), &BuiltIn<uint32_t>(), &BuiltIn<uint64_t>()},
        {&BuiltIn<int8_t>(), &BuiltIn<int16_t>(), &BuiltIn<int32_t>(), &BuiltIn<int64_t>()}};
    return *types[isSigned][std::countr_zero(size)];
}

const Type& Traits<Value>::GetType() {
    return BuiltIn<Value>();
}
const Type& Traits<bool>::GetType() {
    return BuiltIn<bool>();
}
const Type& Traits<float>::GetType() {
    return BuiltIn<float>();
}
const Type& Traits<double>::GetType() {
    return BuiltIn<double>();
}
const Type& Traits<std::string>::GetType() {
    return BuiltIn<std::string>();
}

}  // namespace tarvex::detail
