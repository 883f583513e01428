/*
 * Declares the two objects through which the zone simulation reaches the battle rules, both behind
 * the simulation's own interfaces. One makes objects, the other answers questions and is told of
 * events. The factory owns the formula and hands it out through `Formula()`, so installing the
 * factory brings both. Control runs from the simulation into these overrides and on to the game's
 * units; the one thing that changes here over time is the link to the latest scene.
 */
#pragma once

#include "zone/model/plugin/formula.h"
#include "zone/model/plugin/instance_zone_factory.h"

namespace tarvex::battle {

class TarvexScene;

/// The game's answers to the zone's questions. It has no state: each goes to the unit concerned, or its battle state.
class TarvexFormula : public zone::IFormula {
public:
    // The logger goes to the shared `TVXLogger`, so it serves all scenes and not only those of one
    // factory.
    void BindLogger(std::shared_ptr<Logger> log) override;
    void InitPluginsData(zone::EditorTemplates& dataRoot) override;
    // The result comes from the target's battle state. It is 0 once the target's scene is over.
    int OnHit(zone::InstanceUnit* attacker, zone::AttackSource& attack, zone::InstanceUnit& target) override;
    // Called on for final deaths of units that are no summons; the others are ignored.
    void OnUnitDead(zone::InstanceUnit& target, zone::InstanceUnit& killer) override;
    // Only the skill's template data reaches the unit, not the state that the caller holds.
    bool TryLaunchSkill(zone::InstanceUnit& attacker, zone::SkillState& skill) override;
    // `buff` is both input and output: after true it refers to a copy made for this owner, so a
    // caller must use that one and not the template it passed.
    bool TryAddBuff(zone::InstanceUnit& owner, zone::InstanceUnit* sender, Ref<zone::BuffTemplate>& buff) override;
    bool TrySummonUnit(zone::InstanceUnit& owner, const zone::SummonUnit& summon, Ref<zone::UnitInfo>& summonUnit,
                       std::string& name) override;
    void OnTriggerStart(zone::InstanceUnit& unit, zone::TriggerState& trigger, zone::InstanceUnit* target) override;
    // `sender` may be null.
    void OnBuffBegin(zone::InstanceUnit& unit, zone::BuffState& buff, zone::InstanceUnit* sender) override;
    void OnBuffEnd(zone::InstanceUnit& unit, zone::BuffState& buff) override;
    // Acts on a skill launch sent for a player unit and does nothing otherwise.
    void OnUnitHandleNetMessage(zone::InstanceUnit& unit, zone::ObjectAction& action) override;
};

/// Makes every scene, object and property record one of the game's. Install it with `TemplateManager::setFactory`
/// before loading any template.
class TarvexZoneFactory : public zone::InstanceZoneFactory {
public:
    TarvexZoneFactory();

    // Gives the same formula at each call, shared with the factory.
    Ref<zone::IFormula> Formula() override { return formula_; }
    /// A `TarvexScene`, which uses neither `script` nor `spaceDiv`.
    Ref<zone::EditorScene> CreateEditorScene(Ref<zone::TemplateManager> templates, zone::InstanceZoneListener& listener,
                                             Ref<zone::SceneData> data, Ref<zone::ISceneScriptFactory> script,
                                             int spaceDiv) override;
    Ref<zone::InstanceSpell> CreateSpell(zone::InstanceZone& zone, Ref<zone::SpellTemplate> data,
                                         Ref<zone::LaunchSpell> launch, zone::InstanceUnit& launcher,
                                         zone::InstanceZoneObject& sender, int chainLevel) override;
    // `creater` is handed to the item as it comes, null included.
    Ref<zone::InstanceItem> CreateItem(zone::InstanceZone& zone, Ref<zone::ItemTemplate> item, const std::string& name,
                                       std::uint8_t force, zone::InstanceUnit* creater) override;
    // A `UType` of `TYPE_PLAYER` gives a `TarvexPlayerUnit`, any other a `TarvexUnit`.
    Ref<zone::InstanceUnit> CreateUnit(zone::InstanceZone& zone, const zone::UnitInfo& info, const std::string& name,
                                       std::uint8_t force, int level) override;
    Ref<zone::HateSystem> CreateHateSystem(zone::InstanceUnit& owner) override;
    Ref<zone::IUnitProperties> CreateUnitProperties() override;
    Ref<zone::IAttackProperties> CreateAttackProperties() override;
    Ref<zone::IBuffProperties> CreateBuffProperties() override;
    Ref<zone::IItemProperties> CreateItemProperties() override;
    Ref<zone::ISkillProperties> CreateSkillProperties() override;
    Ref<zone::ISpellProperties> CreateSpellProperties() override;
    Ref<zone::IUnitTriggerProperties> CreateTriggerProperties() override;
    Ref<zone::ISceneProperties> CreateSceneProperties() override;
    Ref<zone::ICommonConfig> CreateCommonCFG() override;
    // The caller owns the adapter, which is built on `zone`.
    std::unique_ptr<zone::IQuestAdapter> CreateQuestAdapter(zone::InstanceZone& zone) override;
    static void Describe();

    /// The last of its scenes to have begun its first tick.
    Weak<battle::TarvexScene> TarvexScene;

private:
    // One is enough for all scenes, because it keeps nothing between calls.
    Ref<zone::IFormula> formula_ = MakeRef<TarvexFormula>();
};

}  // namespace tarvex::battle
