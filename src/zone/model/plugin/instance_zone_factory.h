#pragma once

#include "zone/model/plugin/rule_properties.h"

namespace tarvex::zone {

class IFormula;

/// Lets a game choose the classes of what the zone engine creates. One is installed for the whole process, with
/// `TemplateManager::setFactory`, before any template is made.
class InstanceZoneFactory : public Object {
public:
    virtual Ref<IFormula> Formula() = 0;

    virtual Ref<IUnitProperties> CreateUnitProperties() = 0;
    virtual Ref<IAttackProperties> CreateAttackProperties() = 0;
    virtual Ref<IBuffProperties> CreateBuffProperties() = 0;
    virtual Ref<IItemProperties> CreateItemProperties() = 0;
    virtual Ref<ISkillProperties> CreateSkillProperties() = 0;
    virtual Ref<ISpellProperties> CreateSpellProperties() = 0;
    virtual Ref<IUnitTriggerProperties> CreateTriggerProperties() = 0;
    virtual Ref<ISceneProperties> CreateSceneProperties() = 0;
    virtual Ref<ICommonConfig> CreateCommonCFG() = 0;

    static void Describe();
};

}  // namespace tarvex::zone
