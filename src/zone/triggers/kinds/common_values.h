#pragma once

// The values that other kinds hold by default, and the patterns that several families share.

#include <functional>

#include "core/text/number_text.h"
#include "zone/model/template_manager.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/sim/scene/zone_region.h"
#include "zone/sim/scene/zone_way_point.h"
#include "zone/triggers/kinds/kind.h"

namespace tarvex::zone::rules {

template <class T>
inline constexpr auto kFreshLiteral = "";
template <>
inline constexpr auto kFreshLiteral<int> = 10;
template <>
inline constexpr auto kFreshLiteral<float> = 20.f;
template <>
inline constexpr auto kFreshLiteral<bool> = true;

template <class T>
struct Literal : AbstractValue<T> {
    T Value;
    TARVEX_RULE_FIELDS(Value)

    explicit Literal(T value = kFreshLiteral<T>) : Value(std::move(value)) {}
    T GetValue(Context&) const override { return Value; }
};

template <class T>
struct Nothing : AbstractValue<T> {
    T GetValue(Context&) const override { return T(); }
};

struct PointLiteral : PositionValue {
    float X = 0;
    float Y = 0;
    TARVEX_RULE_FIELDS(X, Y)

    RulePoint GetValue(Context&) const override { return MakeRef<Vector2>(X, Y); }
};

struct ItemTemplateByID : ItemTemplateValue {
    int ItemTemplateID = 0;
    TARVEX_RULE_FIELDS_MARKED(IDOf<ItemTemplate>(), ItemTemplateID)

    Ref<ItemTemplate> GetValue(Context& api) const override { return api.Templates().getItem(ItemTemplateID); }
};

/// The flag of that name, if it is a `Flag`.
template <class Flag>
struct EditorFlag : FlagValue {
    std::string EditorName;
    TARVEX_RULE_FIELDS(EditorName)

    InstanceFlag* GetValue(Context& api) const override {
        return EditorName.empty() ? nullptr : dynamic_cast<Flag*>(api.ZoneAPI().GetEditFlag(EditorName));
    }
};
using EditorRegion = EditorFlag<ZoneRegion>;
using EditorPoint = EditorFlag<ZoneWayPoint>;

// Defaults of fields.
inline Ref<IntegerValue> Integer(int value = kFreshLiteral<int>) {
    return MakeRef<Literal<int>>(value);
}
inline Ref<RealValue> Real(float value = kFreshLiteral<float>) {
    return MakeRef<Literal<float>>(value);
}
inline Ref<StringValue> Text(const char* value = "") {
    return MakeRef<Literal<RuleText>>(value);
}
inline Ref<BooleanValue> True() {
    return BooleanValue::MakeDefault();
}
inline Ref<UnitValue> NoUnit() {
    return UnitValue::MakeDefault();
}
inline Ref<ItemValue> NoItem() {
    return ItemValue::MakeDefault();
}
inline Ref<FlagValue> NoFlag() {
    return FlagValue::MakeDefault();
}
inline Ref<EditorRegion> UnnamedRegion() {
    return MakeRef<EditorRegion>();
}
inline Ref<PositionValue> Origin() {
    return PositionValue::MakeDefault();
}
/// "True equals true", for the designer to fill in.
Ref<BooleanValue> BlankComparison();
/// "No unit is alive", likewise.
Ref<BooleanValue> BlankAliveTest();

/// None unless the flag is a region.
inline ZoneRegion* EvalRegion(Context& api, const Ref<FlagValue>& flag) {
    return dynamic_cast<ZoneRegion*>(api.Eval(flag));
}

/// A force is the low byte of the number.
inline std::uint8_t EvalForce(Context& api, const Ref<IntegerValue>& force) {
    return static_cast<std::uint8_t>(api.Eval(force));
}

/// Null outside an event.
inline Runtime* RuntimeOf(Context& api) {
    return dynamic_cast<Runtime*>(&api);
}

// In the patterns below, `Read` is a member of the subject or a function of it.

template <class T, auto Read>
struct OfContext : AbstractValue<T> {
    T GetValue(Context& api) const override { return std::invoke(Read, api); }
};

template <class T, auto Read>
struct OfZone : AbstractValue<T> {
    T GetValue(Context& api) const override { return std::invoke(Read, api.ZoneAPI()); }
};

/// False, 0 or none without a unit.
template <class T, auto Read>
struct OfUnit : AbstractValue<T> {
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(Unit)

    T GetValue(Context& api) const override {
        InstanceUnit* unit = api.Eval(Unit);
        return unit ? T(std::invoke(Read, *unit)) : T();
    }
};

/// Attributes count only if they are texts, which then have to read as a `T`.
template <class T>
T AttributeAs(const GameObject& owner, const std::string& key) {
    const RuleText text = key.empty() ? RuleText() : StringValue::FromVariable(owner.GetAttribute(key));
    if constexpr (std::same_as<T, RuleText>) {
        return text;
    } else {
        return TryParse<T>(text.value_or("")).value_or(T());
    }
}

template <class T>
struct ZoneAttribute : AbstractValue<T> {
    std::string Key;
    TARVEX_RULE_FIELDS(Key)

    T GetValue(Context& api) const override { return AttributeAs<T>(api.ZoneAPI(), Key); }
};

template <class T>
struct UnitAttribute : AbstractValue<T> {
    Ref<UnitValue> Unit = NoUnit();
    std::string Key;
    TARVEX_RULE_FIELDS(Unit, Key)

    T GetValue(Context& api) const override {
        const InstanceUnit* unit = api.Eval(Unit);
        return unit ? AttributeAs<T>(*unit, Key) : T();
    }
};

template <class T>
void AttributeKinds(std::string_view zoneName, std::string_view unitName, const char* unitCategory = "单位") {
    Kind<ZoneAttribute<T>>(zoneName, "场景用户自定义属性", "场景", "场景键值[{0}]");
    Kind<UnitAttribute<T>>(unitName, "单位用户自定义属性", unitCategory, "单位({0})键值[{1}]");
}

}  // namespace tarvex::zone::rules
