#pragma once

#include "core/io/externalizable.h"

// The slots in which a rule plug-in keeps its own data: one in each template, attack and scene, and one beside the
// engine's constants. The installed `InstanceZoneFactory` chooses the classes.

namespace tarvex::zone {

class InstanceUnit;

/// What every slot's interface offers. To be written in binary, a class that fills a slot needs a type id.
template <class Slot>
class IRuleProperties : public IExternalizable {
public:
    /// A new object from the factory installed now.
    static Ref<Slot> Create();

    virtual Ref<Slot> Clone() const = 0;
};

class IUnitProperties : public IRuleProperties<IUnitProperties> {
public:
    /// A unit has been made from the template that holds this.
    virtual void OnInit(InstanceUnit& owner) = 0;
};

class IAttackProperties : public IRuleProperties<IAttackProperties> {};
class IBuffProperties : public IRuleProperties<IBuffProperties> {};
class IItemProperties : public IRuleProperties<IItemProperties> {};
class ISkillProperties : public IRuleProperties<ISkillProperties> {};
class ISpellProperties : public IRuleProperties<ISpellProperties> {};
class IUnitTriggerProperties : public IRuleProperties<IUnitTriggerProperties> {};
class ISceneProperties : public IRuleProperties<ISceneProperties> {};

/// The plug-in's own constants, stored as "config_ext.xml" in a data root.
class ICommonConfig : public Object {
protected:
    ICommonConfig() = default;
};

void DescribeRuleProperties();

}  // namespace tarvex::zone
