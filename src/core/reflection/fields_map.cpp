/*
 * Picks out the members of a class whose values have an accepted type and indexes them by name.
 * The constructor gathers fields, then properties with their readers, then methods. `Add` puts a
 * copy of each into both the map for lookup and the list, which is sorted last. `FieldManager`
 * keeps finished maps under the class and then the value type.
 */
#include "core/reflection/fields_map.h"

#include <algorithm>

#include "core/reflection/describe.h"

namespace tarvex {

namespace {

const Member& ObjectToString() {
    Class<Object>("Tarvex.Object").Abstract().Method("ToString", &Object::ToString);
    return TypeOf<Object>().GetMember("ToString");
}

}  // namespace

FieldsMap::FieldsMap(const Type& objType, const Type& fieldType, std::vector<const Type*> compatibilityTypes)
    : objectType_(&objType), compatibilityTypes_(std::move(compatibilityTypes)) {
    // `FieldType` reads the front, so the main type has to stand before the others.
    compatibilityTypes_.insert(compatibilityTypes_.begin(), &fieldType);

    for (const Member* field : Matching(MemberKind::Field)) Add(MemberDescAttribute(*field));
    for (const Member* property : Matching(MemberKind::Property)) {
        Add(MemberDescAttribute(*property));
        if (property->CanRead()) Add(MemberDescAttribute::ReaderOf(*property));
    }
    for (const Member* method : Matching(MemberKind::Method)) Add(MemberDescAttribute(*method));
    // Steps in only where text is accepted and the class gave no fitting `ToString` itself.
    if (std::ranges::count(compatibilityTypes_, &TypeOf<std::string>()) && !GetFieldDesc("ToString"))
        Add(MemberDescAttribute(ObjectToString()));

    std::ranges::stable_sort(listFields_, {}, &MemberDescAttribute::Name);
}

// A member that a derived class describes again hides the inherited one.
std::vector<const Member*> FieldsMap::Matching(MemberKind kind) const {
    std::vector<const Member*> matching;
    for (const Member* member : objectType_->Members()) {
        const bool fits = member->Kind() == kind && member->Parameters().empty() &&
                          std::ranges::count(compatibilityTypes_, member->ValueType());
        // The first of a name wins, so `Members` has to list derived classes before their bases.
        // Only fitting members are compared: a derived one of an unaccepted type hides nothing.
        if (fits && !std::ranges::count(matching, member->Name(), &Member::Name)) matching.push_back(member);
    }
    return matching;
}

void FieldsMap::Add(const MemberDescAttribute& member) {
    fieldmap_.Put(member.Name(), member);
    listFields_.push_back(member);
}

void FieldsMap::SetValue(const Value& owner, const std::string& fieldName, const Value& value) const {
    if (const MemberDescAttribute* member = GetFieldDesc(fieldName)) member->SetValue(owner, value);
}

void FieldManager::AddFieldsMap(FieldsMap map) {
    // Read before the move, which may leave `compatibilityTypes_` empty and `FieldType` without a
    // front element.
    const Type* fieldType = &map.FieldType();
    allMaps_[&map.ObjectType()].Put(fieldType, std::move(map));
}

const FieldsMap* FieldManager::GetFields(const Type& objectType, const Type& fieldType) const {
    const auto* maps = allMaps_.Find(&objectType);
    return maps ? maps->Find(&fieldType) : nullptr;
}

}  // namespace tarvex
