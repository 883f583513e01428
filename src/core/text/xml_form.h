#pragma once

#include <string_view>

#include "core/reflection/member.h"

/// What the writer and the reader of the XML form agree on.
namespace tarvex::xml_form {

inline constexpr std::string_view kType = "type";
inline constexpr std::string_view kElementType = "element_type";
inline constexpr std::string_view kKeyType = "key_type";
inline constexpr std::string_view kValueType = "value_type";
inline constexpr std::string_view kRank = "rank";
inline constexpr std::string_view kRanges = "ranges";
inline constexpr std::string_view kPropertyPrefix = "property.";

/// Marks a class that the code holds by value, but that the form writes field by field like any object.
struct WrittenAsObject {};

/// A small value such as a vector or a colour. The form has no way to write one.
inline bool IsStructure(const Type& type) {
    return type.Kind() == TypeKind::Class && type.GetShape().isPlain && !type.FindMark<WrittenAsObject>();
}

/// A plain pointer does not count: nothing would own the object that was read for it.
inline bool HoldsData(const Member& member) {
    if (member.IsStatic() || member.GetDeclared()->holding == Holding::Pointer) return false;
    const TypeKind kind = member.ValueType()->Kind();
    return kind != TypeKind::Function && kind != TypeKind::Event;
}

inline bool IsDataField(const Member& member) {
    return member.IsField() && HoldsData(member);
}

}  // namespace tarvex::xml_form
