/*
 * Gives the typed value families their shared behaviour: boxing a result, reading a variable back
 * as a given type, and supplying a default expression. One list of families drives the lookups,
 * the defaults and the registration, so these agree on names and order. Describe puts on each
 * family the mark that GetBaseValueType later looks for, and therefore has to run before that
 * lookup.
 */
#include "zone/triggers/rule_values.h"

#include "core/reflection/descriptors.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/item_template.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/scene/instance_flag.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone {

using namespace rules;

template <class T>
Value AbstractValue<T>::GetValueAs(IEditorValueAdapter& api) const {
    return ToValue(GetValue(api));
}

template <class T>
T AbstractValue<T>::FromVariable(const Value& value) {
    if constexpr (std::is_pointer_v<T>) {
        return dynamic_cast<T>(value.ToObject());
    } else {
        constexpr bool isNumber = std::same_as<T, int> || std::same_as<T, float>;
        // A null value has no type to ask for; the null pointer matches no descriptor and leads to
        // `T()`.
        const Type* type = value.IsNull() ? nullptr : &value.GetType();
        return type == &TypeOf<T>() || (isNumber && type == &TypeOf<double>()) ? value.As<T>() : T();
    }
}

template <class T>
Ref<AbstractValue<T>> AbstractValue<T>::MakeDefault() {
    if constexpr (std::is_pointer_v<T>) {
        return MakeRef<Nothing<T>>();
    } else if constexpr (std::same_as<T, RulePoint>) {
        return MakeRef<PointLiteral>();
    } else if constexpr (std::same_as<T, Ref<ItemTemplate>>) {
        return MakeRef<ItemTemplateByID>();
    } else if constexpr (std::same_as<T, Ref<BuffTemplate>>) {
        return nullptr;
    } else {
        return MakeRef<Literal<T>>();
    }
}

// The member bodies exist only in this source file, so a family without a line here would fail to
// link elsewhere.
template class AbstractValue<RuleText>;
template class AbstractValue<int>;
template class AbstractValue<float>;
template class AbstractValue<bool>;
template class AbstractValue<InstanceUnit*>;
template class AbstractValue<InstanceItem*>;
template class AbstractValue<InstanceFlag*>;
template class AbstractValue<RulePoint>;
template class AbstractValue<Ref<ItemTemplate>>;
template class AbstractValue<Ref<BuffTemplate>>;

namespace {

/// Calls `visit.operator()<Family>(name, description)` for each.
template <class Visit>
void ForEachFamily(Visit visit) {
    visit.template operator()<StringValue>("StringValue", "字符串");
    visit.template operator()<IntegerValue>("IntegerValue", "整形");
    visit.template operator()<RealValue>("RealValue", "小数点型");
    visit.template operator()<BooleanValue>("BooleanValue", "布尔型");
    visit.template operator()<UnitValue>("UnitValue", "单位");
    visit.template operator()<ItemValue>("ItemValue", "场景物品");
    visit.template operator()<FlagValue>("FlagValue", "Flag");
    visit.template operator()<PositionValue>("PositionValue", "地图坐标");
    visit.template operator()<ItemTemplateValue>("ItemTemplateValue", "物品模板");
    visit.template operator()<BuffTemplateValue>("BuffTemplateValue", "BUFF模板");
}

}  // namespace

// The list is built on the first call and lives as long as the program, which keeps the returned
// span valid.
std::span<const TypeDescAttribute> AbstractValueTypeMap::DescTypes() {
    static const auto types = [] {
        std::vector<TypeDescAttribute> all;
        ForEachFamily([&]<class Family>(const char*, const char*) { all.emplace_back(TypeOf<Family>()); });
        return all;
    }();
    return types;
}

const TypeDescAttribute* AbstractValueTypeMap::GetBaseValueType(const Type& type) {
    return type.FindMark<TypeDescAttribute>();
}

// Only the exact family matches; a class derived from one gets null.
Ref<IEditorValue> AbstractValueTypeMap::MakeDefault(const Type& type) {
    Ref<IEditorValue> value;
    ForEachFamily([&]<class Family>(const char*, const char*) {
        if (&type == &TypeOf<Family>()) value = Family::MakeDefault();
    });
    return value;
}

void AbstractValueTypeMap::Describe() {
    ForEachFamily([]<class Family>(const char* name, const char* description) {
        Class<Family, IEditorValue> family(FullName(name));
        family.Desc(description).Mark(TypeDescAttribute(TypeOf<Family>()));
    });
}

}  // namespace tarvex::zone
