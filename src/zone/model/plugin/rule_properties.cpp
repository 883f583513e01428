/*
 * Turns a slot's interface type into a new object from the installed factory, and registers the
 * slot interfaces with reflection. `Create` finds the factory method by its return type at compile
 * time, so only the factory call itself is decided at run time.
 */
#include "zone/model/plugin/rule_properties.h"

#include <tuple>

#include "core/reflection/describe.h"
#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

template <class Slot>
using Creator = Ref<Slot> (InstanceZoneFactory::*)();

// `std::get` by type needs each pointer type exactly once: a slot that is missing here, or two
// creators with the same return type, stop the build.
constexpr std::tuple kCreators{
    &InstanceZoneFactory::CreateUnitProperties,    &InstanceZoneFactory::CreateAttackProperties,
    &InstanceZoneFactory::CreateBuffProperties,    &InstanceZoneFactory::CreateItemProperties,
    &InstanceZoneFactory::CreateSkillProperties,   &InstanceZoneFactory::CreateSpellProperties,
    &InstanceZoneFactory::CreateTriggerProperties, &InstanceZoneFactory::CreateSceneProperties};

template <class Slot>
void DescribeSlot(std::string_view name) {
    Class<Slot, IExternalizable>(name).Method("Clone", &Slot::Clone);
}

}  // namespace

template <class Slot>
Ref<Slot> IRuleProperties<Slot>::Create() {
    // For `IBuffProperties` this selects `CreateBuffProperties`, and the call dispatches to the
    // installed subclass.
    return (*TemplateManager::Factory().*std::get<Creator<Slot>>(kCreators))();
}

// The body of `Create` is visible only here, so a slot without its line fails to link.
template class IRuleProperties<IUnitProperties>;
template class IRuleProperties<IAttackProperties>;
template class IRuleProperties<IBuffProperties>;
template class IRuleProperties<IItemProperties>;
template class IRuleProperties<ISkillProperties>;
template class IRuleProperties<ISpellProperties>;
template class IRuleProperties<IUnitTriggerProperties>;
template class IRuleProperties<ISceneProperties>;

void DescribeRuleProperties() {
    DescribeSlot<IUnitProperties>("VizireVA.Zone.IUnitProperties");
    DescribeSlot<IAttackProperties>("VizireVA.Zone.IAttackProperties");
    DescribeSlot<IBuffProperties>("VizireVA.Zone.IBuffProperties");
    DescribeSlot<IItemProperties>("VizireVA.Zone.IItemProperties");
    DescribeSlot<ISkillProperties>("VizireVA.Zone.ISkillProperties");
    DescribeSlot<ISpellProperties>("VizireVA.Zone.ISpellProperties");
    DescribeSlot<IUnitTriggerProperties>("VizireVA.Zone.IUnitTriggerProperties");
    DescribeSlot<ISceneProperties>("VizireVA.Zone.ISceneProperties");
    // Not a slot: it has no `Clone`, so `DescribeSlot` does not fit.
    Class<ICommonConfig>("VizireVA.Zone.ICommonConfig").Abstract();
}

}  // namespace tarvex::zone
