// The values that read a member by its name; `GameFields` says which there are.

#include "zone/sim/instance_item.h"
#include "zone/triggers/game_fields.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

// Whether a field is read from the object itself or from the template that its Info() returns.
enum class From { Instance, Template };

template <class T, From kFrom, class Owner>
T ReadField(const Owner* owner, const std::string& name) {
    // The template case calls ReadField once more with the Info() pointer, so Owner becomes the
    // template's type. A null object is caught here and a null Info() in the inner call; both give
    // T(), which is false, 0 or no text.
    if constexpr (kFrom == From::Template) {
        return owner ? ReadField<T, From::Instance>(owner->Info().get(), name) : T();
    } else {
        // The lookup gets the static type Owner, not the object's dynamic type.
        return owner ? GameFields::GetValue<T>(ToValue(owner), TypeOf<Owner>(), name) : T();
    }
}

template <class T>
struct ZoneField : AbstractValue<T> {
    // The zone is a reference, so its address is never null and the T() fallback is not reached
    // for it.
    std::string FieldName;
    TARVEX_RULE_FIELDS(FieldName)

    T GetValue(Context& api) const override { return ReadField<T, From::Instance>(&api.ZoneAPI(), FieldName); }
};

template <class T, From kFrom>
struct UnitField : AbstractValue<T> {
    std::string FieldName;
    Ref<UnitValue> Unit = NoUnit();
    // FieldName comes first, which is why the patterns below put the owner at {1} and the field at
    // {0}.
    TARVEX_RULE_FIELDS(FieldName, Unit)

    T GetValue(Context& api) const override { return ReadField<T, kFrom>(api.Eval(Unit), FieldName); }
};

template <class T, From kFrom>
struct ItemField : AbstractValue<T> {
    std::string FieldName;
    Ref<ItemValue> Item = NoItem();
    TARVEX_RULE_FIELDS(FieldName, Item)

    T GetValue(Context& api) const override { return ReadField<T, kFrom>(api.Eval(Item), FieldName); }
};

/// The names run from ZoneFieldBoolValue to ItemTemplateFieldStringValue.
template <class T>
void FieldKinds(const std::string& word, const std::string& typeText) {
    // For the word "Bool" this is "FieldBoolValue", and the five prefixes below make five kinds of
    // it. With four types that is twenty kinds.
    const std::string name = "Field" + word + "Value";
    // Joins owner and type, so "单位" with "int" gives "单位字段(int)". The string is a temporary that
    // is gone once its Kind call ends.
    const auto title = [&](const char* owner) { return owner + ("字段(" + typeText + ")"); };
    const char* own = "({1}).{0}";
    Kind<ZoneField<T>>("Zone" + name, title("场景").c_str(), "字段 - 场景", "(场景).{0}");
    Kind<UnitField<T, From::Instance>>("Unit" + name, title("单位").c_str(), "字段 - 单位", own);
    Kind<UnitField<T, From::Template>>("UnitTemplate" + name, title("单位模板").c_str(), "字段 - 单位",
                                       "({1}).模板.{0}");
    Kind<ItemField<T, From::Instance>>("Item" + name, title("物品").c_str(), "字段 - 物品", own);
    Kind<ItemField<T, From::Template>>("ItemTemplate" + name, title("物品模板").c_str(), "字段 - 物品", own);
}

}  // namespace

void DescribeFieldReaders() {
    FieldKinds<bool>("Bool", "bool");
    FieldKinds<int>("Integer", "int");
    FieldKinds<float>("Real", "float");
    FieldKinds<RuleText>("String", "string");
}

}  // namespace tarvex::zone::rules
