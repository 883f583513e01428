/*
 * Supplies the values that yield a real number or a text: literals, conversions between the two,
 * attributes, names, and texts built from other texts. A missing text stays missing when a single
 * value returns it, but counts as empty once it is parsed or combined. The combining kinds share
 * `Composite`, which gathers the parts and leaves the joining or formatting to `Combine`.
 */
#include "core/text/format.h"
#include "core/util/stack_room.h"
#include "zone/sim/instance_item.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

// Takes one draw from the zone's generator per evaluation. Narrowing to float can round up:
// 0.99999999 becomes 1.0, so users must not count on a result below 1.
float RandomReal(InstanceZone& zone) {
    return static_cast<float>(zone.RandomN().NextDouble());
}

// A float holds whole numbers exactly only up to 16777216; 16777217 comes out as 16777216.
struct ConvertFromInteger : RealValue {
    Ref<IntegerValue> Value = Integer();
    TARVEX_RULE_FIELDS(Value)

    float GetValue(Context& api) const override { return static_cast<float>(api.Eval(Value)); }
};

// Text that can't be parsed gives 0, so the result doesn't tell it from a real "0".
struct ParseReal : RealValue {
    Ref<StringValue> Value = Text("1");
    TARVEX_RULE_FIELDS(Value)

    float GetValue(Context& api) const override { return TryParseLenient(api.Eval(Value).value_or("")).value_or(0); }
};

// No item gives a missing text, not an empty one.
struct ItemName : StringValue {
    Ref<ItemValue> Item = NoItem();
    TARVEX_RULE_FIELDS(Item)

    RuleText GetValue(Context& api) const override {
        const InstanceItem* item = api.Eval(Item);
        return item ? RuleText(item->Name()) : std::nullopt;
    }
};

template <class Number>
struct NumberToString : StringValue {
    Ref<AbstractValue<Number>> Value = MakeRef<Literal<Number>>(Number(1));
    TARVEX_RULE_FIELDS(Value)

    RuleText GetValue(Context& api) const override { return NumberText(api.Eval(Value)); }
};

using Parts = std::vector<Ref<StringValue>>;

/// Puts several texts together, in one way for its result and for its display. A missing text is an empty one.
struct Composite : StringValue {
    // Called anew for each evaluation and each display. The order of the list is both the order of
    // evaluation and the numbering of the placeholders.
    virtual Parts GetParts() const = 0;

    virtual std::string Combine(std::span<const FormatArg> texts) const {
        std::string joined;
        for (const FormatArg& text : texts) joined += text.Text();
        return joined;
    }

    // One `Eval` per statement keeps random draws in list order. The parts "a", missing and "b"
    // join to "ab".
    RuleText GetValue(Context& api) const final {
        std::vector<FormatArg> texts;
        for (const auto& part : GetParts()) texts.emplace_back(api.Eval(part));
        return Combine(texts);
    }

    // Combines the parts' descriptions instead of their values, so showing a rule evaluates
    // nothing. Being final, it also replaces the pattern, which is why the `Kind` lines for these
    // types have none.
    std::string ToString() const final {
        RequireStackRoom();
        std::vector<FormatArg> texts;
        for (const auto& part : GetParts()) texts.emplace_back(part ? part->ToString() : "");
        return Combine(texts);
    }
};

struct StringConcat : Composite {
    Ref<StringValue> str0 = Text();
    Ref<StringValue> str1 = Text();
    Ref<StringValue> str2 = Text();
    Ref<StringValue> str3 = Text();
    TARVEX_RULE_FIELDS(str0, str1, str2, str3)

    Parts GetParts() const override { return {str0, str1, str2, str3}; }
};

struct StringConcatArray : Composite {
    Parts array;
    TARVEX_RULE_FIELDS(array)

    Parts GetParts() const override { return array; }
};

// Inherits the four parts and changes only how they are combined. All four are evaluated even if
// `FormatString` leaves some out, so their random draws still happen.
struct StringFormat4 : StringConcat {
    std::string FormatString = "{0}{1}{2}{3}";
    TARVEX_RULE_FIELDS(FormatString, str0, str1, str2, str3)

    std::string Combine(std::span<const FormatArg> texts) const override { return FormatTextWith(FormatString, texts); }
};

// The default shows just the first entry; further ones need their own placeholders.
struct StringFormatArray : StringConcatArray {
    std::string FormatString = "{0}";
    TARVEX_RULE_FIELDS(FormatString, array)

    std::string Combine(std::span<const FormatArg> texts) const override { return FormatTextWith(FormatString, texts); }
};

}  // namespace

void DescribeRealAndStringValues() {
    Kind<Literal<float>>("RealValue+VALUE", "值", "", "{0}");
    Kind<OfZone<float, &RandomReal>>("RealValue+RandomReal", "随机小数", "数学", "介于0.0和1.0之间的随机数");
    Kind<ConvertFromInteger>("RealValue+ConvertFromInteger", "从整数转换", "转换", "从{0}转换");
    Kind<ParseReal>("RealValue+ParseFromString", "从字符串转换", "转换", "从{0}转换");
    AttributeKinds<float>("RealValue+ZoneRealAttribute", "RealValue+UnitRealAttribute");

    Kind<Nothing<RuleText>>("StringValue+NULL", "空", "值", "NULL");
    Kind<Literal<RuleText>>("StringValue+VALUE", "值", "", "{0}");
    AttributeKinds<RuleText>("StringValue+ZoneTextAttribute", "StringValue+UnitTextAttribute");
    Kind<OfUnit<RuleText, &InstanceUnit::Name>>("StringValue+UnitName", "单位名字", "单位", "单位({0})名字");
    Kind<ItemName>("StringValue+ItemName", "物品名字", "物品", "物品({0})名字");
    Kind<NumberToString<int>>("StringValue+IntegerToString", "整形转换为字符串", "转换", "({0})转换为字符串");
    Kind<NumberToString<float>>("StringValue+RealToString", "小数转换为字符串", "转换", "({0})转换为字符串");
    Kind<StringConcat>("StringValue+StringConcat", "字符串拼接", "字符串方法");
    Kind<StringConcatArray>("StringValue+StringConcatArray", "字符串拼接（组）", "字符串方法");
    Kind<StringFormat4>("StringValue+StringFormat4", "字符串格式化", "字符串方法");
    Kind<StringFormatArray>("StringValue+StringFormatArray", "字符串格式化（组）", "字符串方法");
    // This name lacks the "StringValue+" of its neighbours, but scenes store it in this form, so
    // it has to stay.
    Kind<OfContext<RuleText, &Context::TriggingQuestID>>("TriggingQuestIdentify", "触发的任务ID", "任务", "触发的任务");
}

}  // namespace tarvex::zone::rules
