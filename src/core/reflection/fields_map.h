#pragma once

#include <string>
#include <vector>

#include "core/reflection/convert.h"
#include "core/reflection/descriptors.h"

namespace tarvex {

/// The members of one class that yield one type of value, by name: its fields, its properties (also under the name of
/// their reader, "get_" and the name) and its methods without parameters. Every class answers "ToString" with a text.
/// Built once, after the class has been described; then any thread may read it.
class FieldsMap {
public:
    FieldsMap(const Type& objType, const Type& fieldType, std::vector<const Type*> compatibilityTypes = {});

    const Type& ObjectType() const { return *objectType_; }
    const Type& FieldType() const { return *compatibilityTypes_.front(); }
    /// `FieldType` first.
    const std::vector<const Type*>& CompatibilityTypes() const { return compatibilityTypes_; }
    /// By name.
    const std::vector<MemberDescAttribute>& ListFields() const { return listFields_; }

    const MemberDescAttribute* GetFieldDesc(const std::string& fieldName) const { return fieldmap_.Find(fieldName); }
    /// Does nothing for an unknown name or a value that does not fit.
    void SetValue(const Value& owner, const std::string& fieldName, const Value& value) const;

    /// The member converted to T; the default of T for an unknown name, a null and a member that fails to be read.
    template <class T>
    T GetValue(const Value& owner, const std::string& fieldName) const {
        const MemberDescAttribute* member = GetFieldDesc(fieldName);
        const Value value = member ? member->GetValue(owner) : Value();
        return value.IsNull() ? T() : value.As<T>();
    }

private:
    void Add(const MemberDescAttribute& member);
    std::vector<const Member*> Matching(MemberKind kind) const;

    const Type* objectType_;
    std::vector<const Type*> compatibilityTypes_;
    std::vector<MemberDescAttribute> listFields_;
    HashMap<std::string, MemberDescAttribute> fieldmap_;
};

/// Field maps by class and type of value.
class FieldManager {
public:
    /// Replaces an earlier map of the same pair.
    void AddFieldsMap(FieldsMap map);
    /// Only for exactly that class. Good until the next `AddFieldsMap`.
    const FieldsMap* GetFields(const Type& objectType, const Type& fieldType) const;

private:
    HashMap<const Type*, HashMap<const Type*, FieldsMap>> allMaps_;
};

}  // namespace tarvex
