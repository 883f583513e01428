/*
 * Pairs classes and members with the `DescAttribute` found on them, for labels and menus. A
 * `Catgorys` is filled once by its constructor and only read afterwards. Its list of names and its
 * map are filled together, so a name in one is a key in the other. Member access goes through
 * `DataField` and swallows standard exceptions.
 */
#include "core/reflection/descriptors.h"

#include <unordered_map>

#include "core/reflection/reflection_util.h"

namespace tarvex {

std::string TypeDescAttribute::GetDescText(const Type& type) {
    const auto* desc = type.FindMark<DescAttribute>();
    return desc ? desc->Desc : "";
}

std::string TypeDescAttribute::GetCatgoryName(const Type& type) {
    const auto* desc = type.FindMark<DescAttribute>();
    return desc ? desc->Category : "";
}

MemberDescAttribute::MemberDescAttribute(const Member& member, std::string name, bool isMethod)
    : DataField(&member), Desc(member.FindMark<DescAttribute>()), name_(std::move(name)), isMethod_(isMethod) {}

// For a property `Health` this gives `get_Health`, marked as a method, so `SetValue` returns at
// once and `ToString` writes parentheses after the name.
MemberDescAttribute MemberDescAttribute::ReaderOf(const Member& property) {
    MemberDescAttribute reader(property, "get_" + property.Name(), true);
    reader.Desc = nullptr;
    return reader;
}

Value MemberDescAttribute::GetValue(const Value& owner) const {
    try {
        return DataField->Get(owner);
    } catch (const std::exception&) {
        return {};
    }
}

void MemberDescAttribute::SetValue(const Value& owner, const Value& value) const {
    if (isMethod_) return;
    try {
        DataField->Set(owner, value);
    } catch (const std::exception&) {
        // Designers' data names the member and the value; a mismatch must not stop the scene.
    }
}

std::string MemberDescAttribute::ToDescString() const {
    return Desc ? "[" + Desc->Desc + "]" : "";
}

std::string MemberDescAttribute::ToString() const {
    return name_ + (isMethod_ ? "() " : " ") + ToDescString();
}

Catgorys::Catgorys(const Type& baseType) : baseType_(&baseType) {
    for (const Type* type : ReflectionUtil::GetNoneVirtualSubTypes(baseType)) {
        const TypeDescAttribute descriptor(*type);
        if (!descriptor.Desc) continue;
        const std::string& name = descriptor.Desc->Category;
        // Must look before the next line, which creates the entry; otherwise the name would never
        // be recorded.
        if (!catgorysMap_.Find(name)) catgorysName_.push_back(name);
        catgorysMap_[name].push_back(descriptor);
    }
}

const Catgorys& Catgorys::GetCatgory(const Type& baseType) {
    // References to elements of an `unordered_map` survive rehashing, so those handed out stay
    // good as more base classes are added.
    static std::unordered_map<const Type*, Catgorys> byBaseType;
    return byBaseType.try_emplace(&baseType, baseType).first->second;
}

const std::vector<TypeDescAttribute>* Catgorys::GetCatgoryTypes(const std::string& name) const {
    return catgorysMap_.Find(name);
}

// A class without a description is looked for under the empty category and is not found there,
// since the constructor skipped it.
const TypeDescAttribute* Catgorys::GetTypeDescAttribute(const Type& type) const {
    const auto* category = GetCatgoryTypes(TypeDescAttribute::GetCatgoryName(type));
    if (!category) return nullptr;
    for (const TypeDescAttribute& descriptor : *category) {
        if (descriptor.DataType == &type) return &descriptor;
    }
    return nullptr;
}

}  // namespace tarvex
