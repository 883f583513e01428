#pragma once

#include <string>
#include <vector>

#include "core/reflection/attributes.h"
#include "core/reflection/member.h"
#include "core/util/hash_map.h"

namespace tarvex {

/// A class with the description that editors show for it.
class TypeDescAttribute {
public:
    explicit TypeDescAttribute(const Type& type) : DataType(&type), Desc(type.FindMark<DescAttribute>()) {}

    /// These give the empty text for a class without a description.
    static std::string GetDescText(const Type& type);
    static std::string GetCatgoryName(const Type& type);

    std::string ToString() const { return GetDescText(*DataType); }
    int CompareTo(const TypeDescAttribute& other) const { return ToString().compare(other.ToString()); }

    const Type* DataType;
    /// The class's own or its nearest base class's; may be null.
    const DescAttribute* Desc;
};

/// A field, property or parameterless method with its description. Reading and writing never fail.
class MemberDescAttribute {
public:
    explicit MemberDescAttribute(const Member& member)
        : MemberDescAttribute(member, member.Name(), member.IsMethod()) {}
    /// A property under the name of its reader method.
    static MemberDescAttribute ReaderOf(const Member& property);

    const std::string& Name() const { return name_; }
    /// Null when reading fails.
    Value GetValue(const Value& owner) const;
    /// Leaves the member as it is when writing fails.
    void SetValue(const Value& owner, const Value& value) const;

    std::string ToDescString() const;
    std::string ToString() const;
    int CompareTo(const MemberDescAttribute& other) const { return name_.compare(other.name_); }

    const Member* DataField;
    const DescAttribute* Desc;

private:
    MemberDescAttribute(const Member& member, std::string name, bool isMethod);

    std::string name_;
    bool isMethod_;
};

/// The described, concrete subclasses of one base class, grouped by their categories for an editor's menu.
class Catgorys {
public:
    explicit Catgorys(const Type& baseType);

    /// Made on the first request and kept. For one thread only.
    static const Catgorys& GetCatgory(const Type& baseType);

    const Type& BaseType() const { return *baseType_; }
    /// In the order first met, going through the classes by full name.
    const std::vector<std::string>& CatgoryNames() const { return catgorysName_; }
    const std::vector<TypeDescAttribute>* GetCatgoryTypes(const std::string& name) const;
    const TypeDescAttribute* GetTypeDescAttribute(const Type& type) const;

private:
    const Type* baseType_;
    HashMap<std::string, std::vector<TypeDescAttribute>> catgorysMap_;
    std::vector<std::string> catgorysName_;
};

}  // namespace tarvex
