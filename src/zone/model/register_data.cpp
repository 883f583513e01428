/*
 * Describes the static data types for reflection by running the `Describe` of each class, or the
 * one function that covers a group such as the rule properties or the editor messages. Templates
 * go first, then scenes with their abilities, then the rule properties and the plug-in classes,
 * then the messages. A new data class with a `Describe` of its own has to be added to one of the
 * lists here.
 */
#include "zone/model/register_data.h"

#include "zone/model/editor/editor_to_scene.h"
#include "zone/model/editor/scene_to_editor.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/scene/scene_data.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/trigger_conditions.h"

namespace tarvex::zone {

namespace {

// The fold over the comma runs the calls from left to right, in the order of the list.
template <class... T>
void DescribeAll() {
    (T::Describe(), ...);
}

}  // namespace

void RegisterDataTypes() {
    DescribeAll<ISNData, ITemplateData, BaseKeyFrame, Config, TemplateManager>();
    DescribeAll<LaunchEffect, LaunchSkill, LaunchSpell, LaunchBuff, LaunchTrigger, UseItem, SummonUnit, StartMove,
                AttackProp, InventoryItem, DropItem, DropItemList, UnitActionData>();
    DescribeAll<UnitInfo, SkillTemplate, SpellTemplate, BuffTemplate, ItemTemplate, UnitTriggerTemplate>();
    DescribeTriggerConditions();

    DescribeAll<SceneData, ZoneInfo, TerrainData, ZoneVar, editor::ZoneEvent>();
    DescribeAll<SceneObjectData, UnitData, ItemData, PointData, RegionData, DecorationData>();
    DescribeAll<AbilityData, PlayerStartAbilityData, SpawnUnitAbilityData, SpawnItemAbilityData,
                UnitTransportAbilityData, SceneTransportAbilityData>();

    DescribeRuleProperties();
    DescribeAll<IFormula, SimpleFormula, InstanceZoneFactory, SimpleInstanceZoneFactory>();

    DescribeEditorToSceneMessages();
    DescribeSceneToEditorMessages();
}

}  // namespace tarvex::zone
