/*
 * Turns a rule object into the phrase that designers read, and describes the root classes of the
 * rules. `RuleObject::ToString` takes the pattern marked on the object's class, gets a text for
 * each described field from `FieldText` and fills them in. A field that holds another rule object
 * is worded the same way, so one call walks down the tree.
 */
#include "zone/model/scene/rule_bases.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/text/xml_util.h"
#include "core/util/formula_helper.h"
#include "core/util/stack_room.h"

namespace tarvex::zone {

namespace {

/// Comparisons show their operator as a word; other enumerations show their names.
std::string FieldText(const Member& field, const Value& owner) {
    const Value value = field.Get(owner);
    const Type* type = field.ValueType();
    if (type == &TypeOf<NumericComparisonOP>()) return FormulaHelper::ToString(value.As<NumericComparisonOP>());
    if (type == &TypeOf<ObjectComparisonOP>()) return FormulaHelper::ToString(value.As<ObjectComparisonOP>());
    if (type == &TypeOf<BooleanOP>()) return FormulaHelper::ToString(value.As<BooleanOP>());
    return value.ToString();
}

}  // namespace

std::string RuleObject::ToString() const {
    RequireStackRoom();  // A script can make a rule hold itself.
    const Type& type = GetType();
    const auto* pattern = type.FindMark<DisplayPattern>();
    if (!pattern) return Object::ToString();

    std::vector<FormatArg> texts;
    // Each described field gets a number, whether the pattern uses it or not. With fields A and B,
    // "{1}:{0}" shows B first, so moving a `Field` call in a description changes the phrase.
    for (const Member* field : type.Fields()) texts.emplace_back(FieldText(*field, this));
    return FormatTextWith(pattern->Text, texts);
}

void DescribeRuleBases() {
    const std::string space = "VizireVA.Zone.ZoneEditor.";
    Class<RuleObject>(space + "EventTrigger.RuleObject").Abstract().Mark(XmlStrictAttribute{});
    Class<AbstractTrigger, RuleObject>(space + "EventTrigger.AbstractTrigger").Desc("触发事件");
    Class<AbstractCondition, RuleObject>(space + "EventTrigger.AbstractCondition").Desc("条件");
    Class<AbstractAction, RuleObject>(space + "EventTrigger.AbstractAction").Desc("动作");
    Class<LocalVar, RuleObject>(space + "EventTrigger.LocalVar").Desc("临时变量");
    // `IEditorValue` sits directly under the prefix, without the `EventTrigger` part of its
    // siblings.
    Class<IEditorValue, RuleObject>(space + "IEditorValue").Desc("抽象值");
}

}  // namespace tarvex::zone
