#pragma once

#include <string>

#include "core/reflection/value.h"

// The roots of the level designer's rule language. A rule object is a tree of public fields, stored as XML and never
// changed while a zone runs; its `ToString` is the phrase that the editor shows.

namespace tarvex::zone {

class EventTriggerAdapter;
class IEditorValueAdapter;

/// What sets a scene event off.
class AbstractTrigger : public Object {
public:
    virtual void Listen(EventTriggerAdapter& api) const = 0;
};

/// What must hold for its actions to run.
class AbstractCondition : public Object {
public:
    virtual bool Test(EventTriggerAdapter& api) const = 0;
};

/// One thing that the event does.
class AbstractAction : public Object {
public:
    virtual void DoAction(EventTriggerAdapter& api) const = 0;
};

/// An expression of any type.
class IEditorValue : public Object {
public:
    virtual Value GetValueAs(IEditorValueAdapter& api) const = 0;
};

/// Declares a variable of one event, which starts afresh each time the event is tested.
class LocalVar : public Object {
public:
    std::string Key = "LocalVarName";

    virtual tarvex::Value GetValue(IEditorValueAdapter& api) const = 0;
    /// The expression that `GetValue` evaluates.
    virtual Ref<IEditorValue> GetAbstractValue() const = 0;
};

void DescribeRuleBases();

}  // namespace tarvex::zone
