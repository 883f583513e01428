#pragma once

#include <optional>
#include <span>
#include <string>

#include "zone/model/geometry/vector2.h"
#include "zone/model/scene/rule_bases.h"

namespace tarvex {
class TypeDescAttribute;
}

namespace tarvex::zone {

class BuffTemplate;
class InstanceFlag;
class InstanceItem;
class InstanceUnit;
class ItemTemplate;

/// Rules tell no text from the empty text.
using RuleText = std::optional<std::string>;
/// Shared, because a rule that offsets the point of a variable moves the variable.
using RulePoint = Ref<Vector2>;

/// An expression that yields a `T`, worked out anew from the live zone on every call. There are ten such families.
template <class T>
class AbstractValue : public IEditorValue {
public:
    using Family = AbstractValue;
    using Result = T;

    virtual T GetValue(IEditorValueAdapter& api) const = 0;
    tarvex::Value GetValueAs(IEditorValueAdapter& api) const final;

    /// What a variable holds if that is exactly a `T`; otherwise false, 0 or none. An integer does not count as a real
    /// number, nor the other way round, but a script's number is a double and counts as both.
    static T FromVariable(const tarvex::Value& value);
    /// What a new field of this family holds: "", 10, 20.0, true, the origin, or nothing. Null for buff templates.
    static Ref<AbstractValue> MakeDefault();
};

using StringValue = AbstractValue<RuleText>;
using IntegerValue = AbstractValue<int>;
using RealValue = AbstractValue<float>;
using BooleanValue = AbstractValue<bool>;
using UnitValue = AbstractValue<InstanceUnit*>;
using ItemValue = AbstractValue<InstanceItem*>;
using FlagValue = AbstractValue<InstanceFlag*>;
using PositionValue = AbstractValue<RulePoint>;
using ItemTemplateValue = AbstractValue<Ref<ItemTemplate>>;
using BuffTemplateValue = AbstractValue<Ref<BuffTemplate>>;

/// The ten families, for code that has only a `Type`.
class AbstractValueTypeMap {
public:
    static std::span<const TypeDescAttribute> DescTypes();
    /// The family of a kind of value; null for any other class.
    static const TypeDescAttribute* GetBaseValueType(const Type& type);
    /// Null unless `type` is a family that has a default.
    static Ref<IEditorValue> MakeDefault(const Type& type);

    static void Describe();
};

}  // namespace tarvex::zone
