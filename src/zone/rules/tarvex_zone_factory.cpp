/*
 * Joins the zone simulation to the battle rules. The formula takes a question or event about a
 * base unit, casts the unit to the game's type with `GameUnit` or `BattleState`, and passes the
 * call on. The factory makes the objects that the simulation asks for, and the casts hold because
 * `CreateUnit` makes units of the types they expect. Hits, deaths, triggers and buff events end in
 * the battle state, while launching, adding a buff and summoning are decided by the unit itself.
 */
#include "zone/rules/tarvex_zone_factory.h"

#include "core/reflection/describe.h"
#include "core/util/cutils.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/templates/buff_template.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/combat/tvx_skill_template.h"
#include "zone/rules/register.h"
#include "zone/rules/scene/battle_objects.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/rules/unit/tarvex_player_unit.h"
#include "zone/sim/quest_adapter.h"

namespace tarvex::battle {

using namespace zone;

namespace {

// Throws for a unit that did not come from `CreateUnit` of this factory or is otherwise no
// `TarvexUnit`, so callers need no check of their own.
TarvexUnit& GameUnit(InstanceUnit& unit) {
    return Require(dynamic_cast<TarvexUnit*>(&unit));
}

// Needs a unit that already has its battle state; without one this throws as well.
TarvexVirtualUnit& BattleState(InstanceUnit& unit) {
    return Require(GameUnit(unit).GetVirtual());
}

}  // namespace

void TarvexFormula::BindLogger(std::shared_ptr<Logger> log) {
    TVXLogger::GetInstance().BindLog(std::move(log));
}

// The templates passed in are not read. The normal attack is added to a shared manager, not to
// this formula.
void TarvexFormula::InitPluginsData(EditorTemplates&) {
    TVXSkillTemplateManager::GetInstance().AddSkillTemplate(MakeRef<TVXSkillTemplate_NormalAttack>());
    TVXFormulaHelper::BuffHitRateInit();
}

int TarvexFormula::OnHit(InstanceUnit* attacker, AttackSource& attack, InstanceUnit& target) {
    // What is still in flight when the battle ends can change nothing any more.
    if (GameUnit(target).TVXScene()->state == StageState::GAME_OVER) return 0;
    // The attacker is required only at this point. A hit that lands after the end gives 0 even
    // with a null attacker, while during the battle a null one throws.
    return BattleState(target).OnHit(BattleState(Require(attacker)), attack);
}

void TarvexFormula::OnUnitDead(InstanceUnit& target, InstanceUnit& killer) {
    // Summons are left out, and so are units that come back: a `RebirthTimeMS` of 3000 stops the
    // call, 0 lets it through.
    if (!GameUnit(target).isSummon && target.Info()->RebirthTimeMS < 1) BattleState(target).OnUnitDead(killer);
}

bool TarvexFormula::TryLaunchSkill(InstanceUnit& attacker, SkillState& skill) {
    return GameUnit(attacker).TryLaunchSkill(*skill.Data);
}

bool TarvexFormula::TryAddBuff(InstanceUnit& owner, InstanceUnit* sender, Ref<BuffTemplate>& buff) {
    // The unit decides first, so a refusal makes no copy and skips the replacement below.
    if (!GameUnit(owner).TryAddBuff(owner, sender, buff)) return false;
    // Each buff changes its own: a shield is spent, and a script may give one template to many units.
    buff = CUtils::TryClone(buff);
    return true;
}

bool TarvexFormula::TrySummonUnit(InstanceUnit& owner, const SummonUnit& summon, Ref<UnitInfo>& summonUnit,
                                  std::string& name) {
    return GameUnit(owner).TrySummonUnit(&owner, summon, summonUnit, name);
}

void TarvexFormula::OnTriggerStart(InstanceUnit& unit, TriggerState& trigger, InstanceUnit* target) {
    BattleState(unit).OnTriggerStart(unit, trigger, target);
}

void TarvexFormula::OnBuffBegin(InstanceUnit& unit, BuffState& buff, InstanceUnit* sender) {
    // A buff may have no sender, which is passed on as null. A sender that is there must have a
    // battle state.
    BattleState(unit).OnBuffBegin(buff, sender ? &BattleState(*sender) : nullptr);
}

void TarvexFormula::OnBuffEnd(InstanceUnit& unit, BuffState& buff) {
    BattleState(unit).OnBuffEnd(buff);
}

void TarvexFormula::OnUnitHandleNetMessage(InstanceUnit& unit, ObjectAction& action) {
    // Pointer casts give null where `GameUnit` would throw, so other units and other actions are
    // passed over silently.
    auto* lord = dynamic_cast<TarvexPlayerUnit*>(&unit);
    const auto* request = dynamic_cast<UnitLaunchSkillAction*>(&action);
    if (lord && request) lord->PlayerLaunchSkill(request->SkillID);
}

TarvexZoneFactory::TarvexZoneFactory() {
    // Done at construction, so that the rules are registered before this factory makes its first
    // object.
    RegisterBattleRules();
}

Ref<EditorScene> TarvexZoneFactory::CreateEditorScene(Ref<TemplateManager> templates, InstanceZoneListener& listener,
                                                      Ref<SceneData> data, Ref<ISceneScriptFactory>, int) {
    // Inside this class the member `TarvexScene` hides the type of the same name, hence the
    // `battle::` before it.
    const auto scene = EditorScene::Create<battle::TarvexScene>(listener, std::move(data), std::move(templates));
    // Both links are weak. The handler is stored in the scene itself, so a strong one to the scene
    // would keep it alive for good, and the factory may be gone by the time the scene starts.
    scene->OnInit.Add([self = WeakTo(this), started = Weak<battle::TarvexScene>(scene)](InstanceZone&) {
        // Set at the start and not at creation: until then the field still refers to the scene
        // that started before, if there was one.
        if (const auto factory = self.Lock()) factory->TarvexScene = started;
    });
    return scene;
}

Ref<InstanceSpell> TarvexZoneFactory::CreateSpell(InstanceZone& zone, Ref<SpellTemplate> data, Ref<LaunchSpell> launch,
                                                  InstanceUnit& launcher, InstanceZoneObject& sender, int chainLevel) {
    return MakeRef<TarvexSpell>(zone, std::move(data), std::move(launch), launcher, &sender, chainLevel);
}

Ref<InstanceItem> TarvexZoneFactory::CreateItem(InstanceZone& zone, Ref<ItemTemplate> item, const std::string& name,
                                                std::uint8_t force, InstanceUnit* creater) {
    return MakeRef<TVXElementItem>(zone, std::move(item), name, force, creater);
}

Ref<InstanceUnit> TarvexZoneFactory::CreateUnit(InstanceZone& zone, const UnitInfo& info, const std::string& name,
                                                std::uint8_t force, int level) {
    // `OnUnitHandleNetMessage` accepts skill requests only for this type, so `UType` also settles
    // which units a player can command.
    if (info.UType == UnitInfo::UnitType::TYPE_PLAYER) return MakeRef<TarvexPlayerUnit>(zone, info, name, force, level);
    return MakeRef<TarvexUnit>(zone, info, name, force, level);
}

Ref<HateSystem> TarvexZoneFactory::CreateHateSystem(InstanceUnit& owner) {
    return MakeRef<TarvexHateSystem>(owner);
}

// Makes a new record at each call, as do the property methods below, so two callers never share
// one through the factory.
Ref<IUnitProperties> TarvexZoneFactory::CreateUnitProperties() {
    return MakeRef<TarvexUnitProperties>();
}

Ref<IAttackProperties> TarvexZoneFactory::CreateAttackProperties() {
    return MakeRef<TarvexAttackProperties>();
}

Ref<IBuffProperties> TarvexZoneFactory::CreateBuffProperties() {
    return MakeRef<TarvexBuffProperties>();
}

Ref<IItemProperties> TarvexZoneFactory::CreateItemProperties() {
    return MakeRef<TarvexItemProperties>();
}

Ref<ISkillProperties> TarvexZoneFactory::CreateSkillProperties() {
    return MakeRef<TarvexSkillProperties>();
}

Ref<ISpellProperties> TarvexZoneFactory::CreateSpellProperties() {
    return MakeRef<TarvexSpellProperties>();
}

Ref<IUnitTriggerProperties> TarvexZoneFactory::CreateTriggerProperties() {
    return MakeRef<TarvexUnitTriggerProperties>();
}

Ref<ISceneProperties> TarvexZoneFactory::CreateSceneProperties() {
    return MakeRef<TarvexSceneProperties>();
}

Ref<ICommonConfig> TarvexZoneFactory::CreateCommonCFG() {
    return MakeRef<TarvexConfig>();
}

std::unique_ptr<IQuestAdapter> TarvexZoneFactory::CreateQuestAdapter(InstanceZone& zone) {
    // This is the simulation's own adapter; the game puts no type of its own in its place.
    return std::make_unique<SimpleQuestAdapter>(zone);
}

void TarvexZoneFactory::Describe() {
    // Naming the base here lets reflection treat the type as an `IFormula`.
    Class<TarvexFormula, IFormula>("TarvexCommon.Plugin.TarvexFormula");
    Class<TarvexZoneFactory, InstanceZoneFactory>("TarvexCommon.Plugin.TarvexZoneFactory")
        .Field("TarvexScene", &TarvexZoneFactory::TarvexScene);
}

}  // namespace tarvex::battle
