/*
 * Builds the stock scene, spells, items, units, hate system and quest adapter, and supplies the
 * stock hit formula. Each factory method hands its arguments on to a single creation call, so a
 * plug-in can replace one kind of object and inherit the rest. Only the unit factory makes a
 * choice, by the unit type in the template.
 */
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/sim/ai/hate_system.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/kinds/instance_building.h"
#include "zone/sim/kinds/instance_guard.h"
#include "zone/sim/kinds/instance_manual.h"
#include "zone/sim/kinds/instance_nature.h"
#include "zone/sim/kinds/instance_pet.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/kinds/instance_summon.h"
#include "zone/sim/kinds/instance_zone_trigger.h"
#include "zone/sim/quest_adapter.h"
#include "zone/sim/scene/editor_scene.h"

// What a plug-in that overrides nothing gets, as far as it needs the simulation.

namespace tarvex::zone {

Ref<EditorScene> InstanceZoneFactory::CreateEditorScene(Ref<TemplateManager> templates, InstanceZoneListener& listener,
                                                        Ref<SceneData> data, Ref<ISceneScriptFactory> script,
                                                        int spaceDiv) {
    // Goes through `Create` because the constructor alone leaves the scene empty. Building calls
    // virtual steps, which need a fully constructed object.
    return EditorScene::Create(std::move(templates), listener, std::move(data), std::move(script), spaceDiv);
}

Ref<InstanceSpell> InstanceZoneFactory::CreateSpell(InstanceZone& zone, Ref<SpellTemplate> data,
                                                    Ref<LaunchSpell> launch, InstanceUnit& launcher,
                                                    InstanceZoneObject& sender, int chainLevel) {
    return MakeRef<InstanceSpell>(zone, std::move(data), std::move(launch), launcher, &sender, chainLevel);
}

Ref<InstanceItem> InstanceZoneFactory::CreateItem(InstanceZone& zone, Ref<ItemTemplate> item, const std::string& name,
                                                  std::uint8_t force, InstanceUnit* creater) {
    // `creater` is handed on as it comes, null included.
    return MakeRef<InstanceItem>(zone, std::move(item), name, force, creater);
}

Ref<InstanceUnit> InstanceZoneFactory::CreateUnit(InstanceZone& zone, const UnitInfo& info, const std::string& name,
                                                  std::uint8_t force, int level) {
    using enum UnitInfo::UnitType;
    // The type alone picks the class; force and level play no part. `TYPE_TRIGGER`, for example,
    // gives a unit that can neither move nor be attacked.
    switch (info.UType) {
        case TYPE_PLAYER: return MakeRef<InstancePlayer>(zone, info, name, force, level);
        case TYPE_PET: return MakeRef<InstancePet>(zone, info, name, force, level);
        case TYPE_SUMMON: return MakeRef<InstanceSummon>(zone, info, name, force, level);
        case TYPE_BUILDING: return MakeRef<InstanceBuilding>(zone, info, name, force, level);
        case TYPE_MANUAL: return MakeRef<InstanceManual>(zone, info, name, force, level);
        case TYPE_TRIGGER: return MakeRef<InstanceZoneTrigger>(zone, info, name, force, level);
        case TYPE_NEUTRALITY: return MakeRef<InstanceNature>(zone, info, name, force, level);
        // A type without a case of its own becomes a guard, so a new unit type behaves as one
        // until it is listed above.
        default: return MakeRef<InstanceGuard>(zone, info, name, force, level);
    }
}

Ref<HateSystem> InstanceZoneFactory::CreateHateSystem(InstanceUnit& owner) {
    return MakeRef<SimpleHateSystem>(owner);
}

std::unique_ptr<IQuestAdapter> SimpleInstanceZoneFactory::CreateQuestAdapter(InstanceZone& zone) {
    // Its requests do nothing, so a game that has quests must override this method.
    return std::make_unique<SimpleQuestAdapter>(zone);
}

int IFormula::OnHit(InstanceUnit*, AttackSource& attack, InstanceUnit&) {
    // The result ignores both units: an `Attack` of 50 gives 50 whoever strikes or is struck. The
    // source must carry its `Attack` object, which is read without a check.
    return attack.Attack->Attack;
}

}  // namespace tarvex::zone
