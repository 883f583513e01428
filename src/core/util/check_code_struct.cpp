/*
 * Collects, once in the constructor, the fields and properties whose type is among the declared
 * ones, and prints them on request. The nodes hold plain pointers, so the described types and
 * members must outlive the report.
 */
#include "core/util/check_code_struct.h"

#include <algorithm>

#include <fmt/core.h>

#include "core/reflection/member.h"
#include "core/reflection/reflection_util.h"

namespace tarvex {

const Type& CheckCodeStruct::CodeStructNode::MemberType() const {
    return *Member->ValueType();
}

CheckCodeStruct::CheckCodeStruct(const Type& baseType, std::vector<const Type*> declears)
    : baseType_(&baseType), declaredTypes_(std::move(declears)) {
    for (const Type* owner : ReflectionUtil::GetSubTypes(baseType)) {
        // Going through the members once per kind puts an owner's fields before its properties.
        for (const MemberKind kind : {MemberKind::Field, MemberKind::Property}) {
            for (const Member* member : owner->Members()) {
                if (member->Kind() == kind && IsDeclaredType(*member->ValueType())) nodes_.push_back({owner, member});
            }
        }
    }
}

bool CheckCodeStruct::IsDeclaredType(const Type& type) const {
    // A type derived from a declared one matches too. With no declared types nothing matches, and
    // the report is empty.
    return std::ranges::any_of(declaredTypes_, [&](const Type* declared) { return type.IsA(*declared); });
}

std::string CheckCodeStruct::GenInfo() const {
    std::string info;
    for (const CodeStructNode& node : nodes_) {
        info +=
            fmt::format("{}\n\t{} : {}\n", node.OwnerType->FullName(), node.Member->Name(), node.MemberType().Name());
    }
    return info;
}

}  // namespace tarvex
