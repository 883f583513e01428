/*
 * Supplies the plug-in that adds no rules of its own. The factory's creators hand out empty
 * objects, one class for each slot and one for the common constants, and the two `Describe`
 * functions register these classes, the formula and the factory with reflection.
 */
#include "zone/model/plugin/simple_plugin.h"

#include "core/reflection/describe.h"

namespace tarvex::zone {

void SimpleFormula::Describe() {
    const std::string name = "VizireVA.Zone.Instance.Formula.SimpleFormula";
    // The braces matter: with parentheses this would declare a variable called `name`, clashing
    // with the string above, instead of passing that string.
    Class<SimpleFormula, IFormula>{name};
    // A nested class is registered under the outer name, a plus sign and its own name, so this one
    // ends in "SimpleFormula+SimpleUnitProperties".
    Class<SimpleUnitProperties, IUnitProperties>(name + "+SimpleUnitProperties");
    Class<SimpleAttackProperties, IAttackProperties>(name + "+SimpleAttackProperties");
    Class<SimpleBuffProperties, IBuffProperties>(name + "+SimpleBuffProperties");
    Class<SimpleItemProperties, IItemProperties>(name + "+SimpleItemProperties");
    Class<SimpleSkillProperties, ISkillProperties>(name + "+SimpleSkillProperties");
    Class<SimpleSpellProperties, ISpellProperties>(name + "+SimpleSpellProperties");
    Class<SimpleUnitTriggerProperties, IUnitTriggerProperties>(name + "+SimpleUnitTriggerProperties");
    Class<SimpleSceneProperties, ISceneProperties>(name + "+SimpleSceneProperties");
    Class<SimpleCFG, ICommonConfig>(name + "+SimpleCFG");
}

// Makes a new object on each call, unlike `Formula`, which keeps returning the one that the
// factory holds.
Ref<IUnitProperties> SimpleInstanceZoneFactory::CreateUnitProperties() {
    return MakeRef<SimpleFormula::SimpleUnitProperties>();
}

Ref<IAttackProperties> SimpleInstanceZoneFactory::CreateAttackProperties() {
    return MakeRef<SimpleFormula::SimpleAttackProperties>();
}

Ref<IBuffProperties> SimpleInstanceZoneFactory::CreateBuffProperties() {
    return MakeRef<SimpleFormula::SimpleBuffProperties>();
}

Ref<IItemProperties> SimpleInstanceZoneFactory::CreateItemProperties() {
    return MakeRef<SimpleFormula::SimpleItemProperties>();
}

Ref<ISkillProperties> SimpleInstanceZoneFactory::CreateSkillProperties() {
    return MakeRef<SimpleFormula::SimpleSkillProperties>();
}

Ref<ISpellProperties> SimpleInstanceZoneFactory::CreateSpellProperties() {
    return MakeRef<SimpleFormula::SimpleSpellProperties>();
}

// The method name lacks the "Unit" of its slot, which does no harm because
// `IRuleProperties::Create` selects by return type.
Ref<IUnitTriggerProperties> SimpleInstanceZoneFactory::CreateTriggerProperties() {
    return MakeRef<SimpleFormula::SimpleUnitTriggerProperties>();
}

Ref<ISceneProperties> SimpleInstanceZoneFactory::CreateSceneProperties() {
    return MakeRef<SimpleFormula::SimpleSceneProperties>();
}

// Called on the factory directly, since `IRuleProperties::Create` covers only the slots.
Ref<ICommonConfig> SimpleInstanceZoneFactory::CreateCommonCFG() {
    return MakeRef<SimpleFormula::SimpleCFG>();
}

void SimpleInstanceZoneFactory::Describe() {
    Class<SimpleInstanceZoneFactory, InstanceZoneFactory>("VizireVA.Zone.Instance.SimpleInstanceZoneFactory");
}

}  // namespace tarvex::zone
