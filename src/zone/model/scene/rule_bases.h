#pragma once

#include <string>

#include "core/reflection/value.h"

// The roots of the level designer's rule language. A rule object is a tree of public fields, stored as XML and never
// changed while a zone runs; its `ToString` is the phrase that the editor shows.

namespace tarvex::zone {

class EventTriggerAdapter;
class IEditorValueAdapter;

/// Marks a rule class with its phrase, in which {0}, {1} ... stand for its fields in the order described.
struct DisplayPattern {
    std::string Text;
};

/// Any node of a rule tree.
class RuleObject : public Object {
public:
    /// The class's `DisplayPattern`, filled in.
    std::string ToString() const override;

protected:
    RuleObject() = default;
};

/// What sets a scene event off.
class AbstractTrigger : public RuleObject {
public:
    using Family = AbstractTrigger;

    virtual void Listen(EventTriggerAdapter& api) const = 0;
};

/// What must hold for its actions to run.
class AbstractCondition : public RuleObject {
public:
    using Family = AbstractCondition;

    virtual bool Test(EventTriggerAdapter& api) const = 0;
};

/// One thing that the event does.
class AbstractAction : public RuleObject {
public:
    using Family = AbstractAction;

    virtual void DoAction(EventTriggerAdapter& api) const = 0;
};

/// An expression of any type.
class IEditorValue : public RuleObject {
public:
    virtual Value GetValueAs(IEditorValueAdapter& api) const = 0;
};

/// Declares a variable of one event, which starts afresh each time the event is tested.
class LocalVar : public RuleObject {
public:
    using Family = LocalVar;

    std::string Key = "LocalVarName";

    virtual tarvex::Value GetValue(IEditorValueAdapter& api) const = 0;
    /// The expression that `GetValue` evaluates.
    virtual Ref<IEditorValue> GetAbstractValue() const = 0;
};

// What a new scene event starts with. These are defined beside the kinds of rules.
Ref<AbstractTrigger> DefaultTrigger();
Ref<AbstractCondition> DefaultCondition();
Ref<AbstractAction> DefaultAction();

void DescribeRuleBases();

}  // namespace tarvex::zone
