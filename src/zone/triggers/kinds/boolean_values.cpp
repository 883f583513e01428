/*
 * Defines the rules that answer yes or no, and the conditions built on them. A rule holds its
 * operands as fields, which are rules themselves, evaluates them against the context and combines
 * the results. BooleanCondition is the bridge: an event asks the condition, and the condition
 * evaluates its boolean value. Where a unit, flag or region is missing the tests mostly answer
 * false, so a rule need not check for it first. DescribeBooleanValues registers the kinds with
 * their names and texts.
 */
#include <algorithm>

#include "core/text/strings.h"
#include "core/util/cutils.h"
#include "core/util/formula_helper.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/scene/abstract_spawn_trigger.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

struct AlwaysTrue : AbstractCondition {
    bool Test(Runtime&) const override { return true; }
};

struct BooleanCondition : AbstractCondition {
    // The blank comparison sets true equal to true, so a condition that nobody has filled in
    // passes.
    Ref<BooleanValue> Value = BlankComparison();
    TARVEX_RULE_FIELDS(Value)

    bool Test(Runtime& api) const override { return api.Eval(Value); }
};

// ---- Comparisons. Both sides are always evaluated, the left one first.

template <class T>
const T& Identity(const T& value) {
    // Numbers, texts and pointers are compared as they are.
    return value;
}

/// Copies of a template count as the same.
template <std::derived_from<ITemplateData> T>
std::optional<int> Identity(const Ref<T>& data) {
    // Two separate templates with ID 7 are equal. A missing one has no ID, so it equals another
    // missing one and differs from any real one.
    return data ? std::optional(data->ID) : std::nullopt;
}

template <class T, class Operator>
bool Compare(Context& api, const Ref<AbstractValue<T>>& left, Operator op, const Ref<AbstractValue<T>>& right) {
    const T a = api.Eval(left);
    const T b = api.Eval(right);
    // A BooleanOP joins two truth values into one, which is a calculation. The other operators
    // compare, and go through Identity so that templates are matched by ID.
    if constexpr (std::same_as<Operator, BooleanOP>) {
        return FormulaHelper::Calculate(a, op, b);
    } else {
        return FormulaHelper::Compare(Identity(a), op, Identity(b));
    }
}

// `MakeOperand` supplies the first operand on both sides, so a new comparison sets like against
// like until it is filled in.
template <class T, class Operator = ObjectComparisonOP, auto MakeOperand = &AbstractValue<T>::MakeDefault>
struct Comparison : BooleanValue {
    Ref<AbstractValue<T>> Value1 = MakeOperand();
    Operator Op = Operator::EQUAL;
    Ref<AbstractValue<T>> Value2 = MakeOperand();
    TARVEX_RULE_FIELDS(Value1, Op, Value2)

    bool GetValue(Context& api) const override { return Compare(api, Value1, Op, Value2); }
};

template <class T, Ref<T> Context::* Trigging>
Ref<AbstractValue<Ref<T>>> TriggingTemplate() {
    // Reads the template from the context when the rule is evaluated, so it follows the latest
    // firing.
    return MakeRef<OfContext<Ref<T>, Trigging>>();
}

template <class T, Ref<T> Context::* Trigging>
using TemplateComparison = Comparison<Ref<T>, ObjectComparisonOP, &TriggingTemplate<T, Trigging>>;

// Kept apart from Comparison because its operands start as true and not as the default of their
// family.
template <class Operator>
struct Logic : BooleanValue {
    Ref<BooleanValue> Condition1 = True();
    Operator Op = Operator::EQUAL;
    Ref<BooleanValue> Condition2 = True();
    TARVEX_RULE_FIELDS(Condition1, Op, Condition2)

    bool GetValue(Context& api) const override { return Compare(api, Condition1, Op, Condition2); }
};

struct StringComparison : BooleanValue {
    Ref<StringValue> String1 = Text();
    ObjectComparisonOP Op = ObjectComparisonOP::EQUAL;
    Ref<StringValue> String2 = Text();
    TARVEX_RULE_FIELDS(String1, Op, String2)

    bool GetValue(Context& api) const override { return Compare(api, String1, Op, String2); }
};

/// False when either text is missing.
struct StringTest : BooleanValue {
    Ref<StringValue> String = Text();
    Ref<StringValue> Part = Text();

    // Gets texts that are both present, so a subclass need not check.
    virtual bool Holds(const std::string& whole, const std::string& part) const = 0;

    // Final, so that the check for missing texts stays in one place and subclasses supply just
    // Holds.
    bool GetValue(Context& api) const final {
        const RuleText whole = api.Eval(String);
        const RuleText part = api.Eval(Part);
        return whole && part && Holds(*whole, *part);
    }

    // The second text sits in `Part` for all three tests, but each describes it under a name of
    // its own, such as "Prefix".
    static void FieldsWith(auto& kind, const char* partName) {
        kind.Field("String", &StringTest::String).Field(partName, &StringTest::Part);
    }
};

struct StringContains : StringTest {
    static void Fields(auto& kind) { FieldsWith(kind, "SubString"); }
    bool Holds(const std::string& whole, const std::string& part) const override { return Contains(whole, part); }
};

struct StringStartsWith : StringTest {
    static void Fields(auto& kind) { FieldsWith(kind, "Prefix"); }
    // An empty prefix matches any text, while a missing one gives false.
    bool Holds(const std::string& whole, const std::string& part) const override { return whole.starts_with(part); }
};

struct StringEndsWith : StringTest {
    static void Fields(auto& kind) { FieldsWith(kind, "Suffix"); }
    bool Holds(const std::string& whole, const std::string& part) const override { return whole.ends_with(part); }
};

// ---- Units

bool Exists(const InstanceUnit&) {
    // The reference already means that there is a unit, so nothing is left to test.
    return true;
}
bool IsAlive(const InstanceUnit& unit) {
    return !unit.IsDead();
}
using UnitIsAlived = OfUnit<bool, &IsAlive>;

/// A missing unit counts as dead.
struct UnitIsDead : UnitIsAlived {
    // Negates the base's answer instead of asking the unit, which turns the false for a missing
    // unit into true.
    bool GetValue(Context& api) const override { return !UnitIsAlived::GetValue(api); }
};

struct UnitHasInventoryItem : BooleanValue {
    Ref<UnitValue> Unit = NoUnit();
    Ref<ItemTemplateValue> Item = ItemTemplateValue::MakeDefault();
    TARVEX_RULE_FIELDS(Unit, Item)

    bool GetValue(Context& api) const override {
        const InstanceUnit* unit = api.Eval(Unit);
        const Ref<ItemTemplate> item = api.Eval(Item);
        // The inventory is searched by template ID, so a copy of the template finds the same
        // items.
        return unit && item && unit->ContainsItemInInventory(item->ID);
    }
};

struct QuestAccepted : BooleanValue {
    Ref<UnitValue> Unit = NoUnit();
    // A fixed text and not a rule, so it is the same at each evaluation.
    std::string Quest;
    TARVEX_RULE_FIELDS_MARKED(marks::QuestID{}, Unit, Quest)

    bool GetValue(Context& api) const override {
        // The cast gives null both for a missing unit and for one that is not a player, and either
        // answers false.
        const auto* player = dynamic_cast<InstancePlayer*>(api.Eval(Unit));
        return player && player->IsQuestAccepted(Quest);
    }
};

// ---- The scene

struct RandomPercent : BooleanValue {
    Ref<RealValue> Percent = Real(50);
    TARVEX_RULE_FIELDS(Percent)

    bool GetValue(Context& api) const override {
        const float percent = api.Eval(Percent);
        // Zero or less answers false without using the scene's random numbers. A missing value of
        // the field falls back to its family's default, not to the 50 above.
        return percent > 0 && CUtils::RandomPercent(api.ZoneAPI().RandomN(), percent);
    }
};

struct FlagEnabled : BooleanValue {
    Ref<FlagValue> Flag = NoFlag();
    TARVEX_RULE_FIELDS(Flag)

    bool GetValue(Context& api) const override {
        const InstanceFlag* flag = api.Eval(Flag);
        return flag && flag->Enable();
    }
};

// `Test` may be a member function of the region or a free function that takes one; `std::invoke`
// calls either.
template <auto Test>
struct RegionTest : BooleanValue {
    Ref<FlagValue> Region = UnnamedRegion();
    TARVEX_RULE_FIELDS(Region)

    bool GetValue(Context& api) const override {
        const ZoneRegion* region = EvalRegion(api, Region);
        return region && std::invoke(Test, *region);
    }
};

bool AllSpawnersOver(const ZoneRegion& region) {
    // True for a region without spawners, since there is none that is still at work.
    return std::ranges::all_of(region.GetSpawnTriggers(), [](const auto& spawner) { return spawner->IsSpawnOver(); });
}

struct SpawnTriggerIsSpawnOver : RegionTest<&AllSpawnersOver> {
    // Outside a running event, as when a scene works out its first variables, this is false and
    // the region is not even evaluated.
    bool GetValue(Context& api) const override { return RuntimeOf(api) && RegionTest::GetValue(api); }
};

bool IsEventActive(Context& api) {
    // Null when the context is not an event's, which counts as inactive.
    const Runtime* event = RuntimeOf(api);
    return event && event->IsActive();
}

struct SpecifyEventTriggerIsActive : BooleanValue {
    std::string EventName;
    TARVEX_RULE_FIELDS_MARKED(marks::SceneEventID{}, EventName)

    bool GetValue(Context& api) const override {
        // An unknown name gives no event and so counts as inactive.
        const Runtime* event = api.ZoneAPI().GetEditEvent(EventName);
        return event && event->IsActive();
    }
};

void DescribeComparisons() {
    // The numbers stand for the fields in the order in which the rule lists them: left side,
    // operator, right side.
    const char* both = "({0}){1}({2})";
    Kind<Logic<BooleanOP>>("BooleanValue+BooleanOperator", "布尔运算", "比较", both);
    // The same struct as above with another operator: this one asks whether two truth values are
    // equal, the other joins them.
    Kind<Logic<ObjectComparisonOP>>("BooleanValue+BooleanComparison", "布尔比较", "比较", both);
    Kind<Comparison<int, NumericComparisonOP>>("BooleanValue+IntegerComparison", "整数比较", "比较", both);
    Kind<Comparison<float, NumericComparisonOP>>("BooleanValue+RealComparison", "小数比较", "比较", both);
    Kind<StringComparison>("BooleanValue+StringComparison", "字符串比较", "比较", both);
    // Units, items and flags are compared as pointers, so it is the object that counts and not its
    // template.
    Kind<Comparison<InstanceUnit*>>("BooleanValue+UnitComparison", "单位比较", "比较", both);
    Kind<Comparison<InstanceItem*>>("BooleanValue+ItemComparison", "物品比较", "比较", both);
    Kind<Comparison<InstanceFlag*>>("BooleanValue+FlagComparison", "Flag比较", "比较", both);
    // Both sides start as the template that set off the event, so one of them has to be replaced
    // before the comparison tells anything.
    Kind<TemplateComparison<ItemTemplate, &Context::TriggingItemTemplate>>("ItemTemplateComparison", "物品模板",
                                                                           "模板比较", both);
    Kind<TemplateComparison<BuffTemplate, &Context::TriggingBuffTemplate>>("BuffTemplateComparison", "BUFF模板",
                                                                           "模板比较", both);
    Kind<StringContains>("BooleanValue+StringContains", "字符串是否包含", "比较", "({0}).Contains({1})");
    Kind<StringStartsWith>("BooleanValue+StringStartsWith", "字符串前缀比较", "比较", "({0}).StartsWith({1})");
    Kind<StringEndsWith>("BooleanValue+StringEndsWith", "字符串后缀比较", "比较", "({0}).EndsWith({1})");
}

void DescribeTests() {
    Kind<OfUnit<bool, &Exists>>("BooleanValue+UnitExist", "单位存在", "单位", "单位({0})存在");
    Kind<UnitIsAlived>("BooleanValue+UnitIsAlived", "单位存活", "单位", "单位({0})存活");
    Kind<UnitIsDead>("BooleanValue+UnitIsDead", "单位死亡", "单位", "单位({0})死亡");
    Kind<UnitHasInventoryItem>("BooleanValue+UnitHasInventoryItem", "单位是否拥有道具", "单位",
                               "单位({0})拥有道具({1})");
    Kind<QuestAccepted>("QuestAccepted", "任务是否已接受", "任务", "单位({0})已接受任务[{1}]");
    Kind<FlagEnabled>("BooleanValue+FlagEnabled", "Flag是否开启", "Flag状态", "({0})已开启");
    // Asks the region itself, while SpawnTriggerIsSpawnOver goes through its spawners one by one.
    Kind<RegionTest<&ZoneRegion::IsSpawnOver>>("BooleanValue+FlagIsSpawnOver", "区域刷新点是否刷新完毕", "Flag状态",
                                               "({0})刷新完毕");
    Kind<RegionTest<&ZoneRegion::IsSpawnNoneAlive>>("BooleanValue+FlagIsSpawnNoneAlive", "区域刷新点是否没有存活单位",
                                                    "Flag状态", "({0})没有存活单位");
    Kind<SpawnTriggerIsSpawnOver>("SpawnTriggerIsSpawnOver", "刷新点 - 是否已完成刷新", "区域 - 刷新点",
                                  "刷新点[{0}]已完成刷新");
    // Has no fields, since the answer comes from the context alone, and so its text has no
    // numbers.
    Kind<OfContext<bool, &IsEventActive>>("BooleanValue+CurrentEventTriggerIsActive", "当前触发器是否已开启", "触发器",
                                          "当前触发器是否已开启");
    Kind<SpecifyEventTriggerIsActive>("BooleanValue+SpecifyEventTriggerIsActive", "指定触发器是否已开启", "触发器",
                                      "触发器:({0})是否已开启");
}

}  // namespace

Ref<BooleanValue> BlankComparison() {
    // Built here because Logic is local to this file, while callers elsewhere need just the base
    // type.
    return MakeRef<Logic<ObjectComparisonOP>>();
}

Ref<BooleanValue> BlankAliveTest() {
    return MakeRef<UnitIsAlived>();
}

void DescribeBooleanValues() {
    // AlwaysTrue and BooleanCondition are conditions, which an event asks directly. The kinds
    // after them are values, which have to sit in a field of another rule.
    Kind<AlwaysTrue>("AlwaysTrue", "总是可以", "布尔", "总是可以");
    Kind<BooleanCondition>("BooleanCondition", "布尔条件", "布尔", "{0}");
    Kind<Literal<bool>>("BooleanValue+VALUE", "值", "", "{0}");
    Kind<RandomPercent>("BooleanValue+RandomPercent", "百分比几率", "几率", "{0}%几率");
    AttributeKinds<bool>("BooleanValue+ZoneBooleanAttribute", "BooleanValue+UnitBooleanAttribute");
    DescribeComparisons();
    DescribeTests();
}

}  // namespace tarvex::zone::rules

namespace tarvex::zone {

Ref<AbstractCondition> DefaultCondition() {
    // Starts with the blank comparison inside, so it passes until it is edited.
    return MakeRef<rules::BooleanCondition>();
}

}  // namespace tarvex::zone
