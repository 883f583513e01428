#pragma once

#include <string>

#include "core/reflection/fields_map.h"

namespace tarvex::zone {

/// The members of units, items, their templates and the scene that rules may read by name: every described one that
/// yields a number, a text or a truth value. Any thread may look them up.
class GameFields {
public:
    /// `baseType` is one of those five classes exactly. False, 0 or none for anything that cannot be read as a `T`.
    template <class T>
    static T GetValue(const Value& owner, const Type& baseType, const std::string& fieldName) {
        const FieldsMap* fields = Manager().GetFields(baseType, TypeOf<T>());
        return fields ? fields->GetValue<T>(owner, fieldName) : T();
    }

    static const FieldManager& Manager();
};

}  // namespace tarvex::zone
