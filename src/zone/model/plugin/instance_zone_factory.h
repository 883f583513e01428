#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "zone/model/plugin/rule_properties.h"

namespace tarvex::zone {

class EditorScene;
class HateSystem;
class IFormula;
class IQuestAdapter;
class ISceneScriptFactory;
class InstanceItem;
class InstanceSpell;
class InstanceZone;
class InstanceZoneListener;
class InstanceZoneObject;
class ItemTemplate;
class LaunchSpell;
class SceneData;
class SpellTemplate;
class TemplateManager;
class UnitInfo;

/// Lets a game choose the classes of what the zone engine creates. One is installed for the whole process, with
/// `TemplateManager::setFactory`, before any template is made.
class InstanceZoneFactory : public Object {
public:
    virtual Ref<IFormula> Formula() = 0;

    // By default these make the engine's own classes.
    virtual Ref<EditorScene> CreateEditorScene(Ref<TemplateManager> templates, InstanceZoneListener& listener,
                                               Ref<SceneData> data, Ref<ISceneScriptFactory> script, int spaceDiv);
    virtual Ref<InstanceSpell> CreateSpell(InstanceZone& zone, Ref<SpellTemplate> data, Ref<LaunchSpell> launch,
                                           InstanceUnit& launcher, InstanceZoneObject& sender, int chainLevel);
    virtual Ref<InstanceItem> CreateItem(InstanceZone& zone, Ref<ItemTemplate> item, const std::string& name,
                                         std::uint8_t force, InstanceUnit* creater);
    /// Chooses by `info.UType`; an unknown type makes a guard.
    virtual Ref<InstanceUnit> CreateUnit(InstanceZone& zone, const UnitInfo& info, const std::string& name,
                                         std::uint8_t force, int level);
    virtual Ref<HateSystem> CreateHateSystem(InstanceUnit& owner);

    virtual Ref<IUnitProperties> CreateUnitProperties() = 0;
    virtual Ref<IAttackProperties> CreateAttackProperties() = 0;
    virtual Ref<IBuffProperties> CreateBuffProperties() = 0;
    virtual Ref<IItemProperties> CreateItemProperties() = 0;
    virtual Ref<ISkillProperties> CreateSkillProperties() = 0;
    virtual Ref<ISpellProperties> CreateSpellProperties() = 0;
    virtual Ref<IUnitTriggerProperties> CreateTriggerProperties() = 0;
    virtual Ref<ISceneProperties> CreateSceneProperties() = 0;
    virtual Ref<ICommonConfig> CreateCommonCFG() = 0;
    virtual std::unique_ptr<IQuestAdapter> CreateQuestAdapter(InstanceZone& zone) = 0;

    static void Describe();
};

}  // namespace tarvex::zone
