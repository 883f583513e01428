// How units come on to the field, are found there and leave it.

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/unit_mono.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/constants.h"
#include "game/data/formation/formation.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/protocol/role_records.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using Dimic = data::TarvexUnitDimic;

/// Added to the speed of those who run away.
constexpr float kEscapeSpeedOffset = 2.5f;
// Used by SecKillUnit when the attacker's text names no delay.
constexpr int kDefaultKillDelayMS = 500;

}  // namespace

// ---- Entering and leaving

TarvexUnit* KilnBaseBattle::AddXUnit(int templateID, int level, uint8_t force, int index,
                                     const Ref<TarvexUnitProperties>& prop, bool isRescue) {
    // Built before the attempt because both ways of failing log the same text.
    const std::string failure = "AddXUnit error TempID=" + NumberText(templateID);
    TarvexUnit* unit = nullptr;
    const bool hasRun = CatchAndLog(
        failure, [&] { unit = Require(Scene()).AddTarvexUnit(templateID, level, force, index, prop, isRescue); });
    // CatchAndLog has already reported a call that broke off, so this covers just the one that ran
    // through and still gave no unit. Each failure is logged once.
    if (hasRun && !unit) EngineLog::Error(failure);
    return unit;
}

bool KilnBaseBattle::AddXUnit(const UnitDimic& unit, bool isRescue) {
    TarvexUnit* fighter = AddXUnit(unit->TemplateID(), unit->level, unit->force,
                                   isRescue ? unit->rescueIndex : unit->index, unit->prop, isRescue);
    // A unit that the scene didn't accept enters neither list. After success, unitDimicList serves
    // the side's lookups and damage sums, and boundUnits_ the search in OnZoneUnitRebirth.
    if (!fighter) return false;
    BattleSide& side = SideOf(unit->force);
    side.unitDimicList.push_back(unit);
    boundUnits_.push_back(unit);
    unit->AddUnit(fighter, side.isAuto, side.isEnableFeature);
    return true;
}

void KilnBaseBattle::OnZoneUnitEnter(zone::ZoneUnit& zoneUnit) {
    using enum zone::UnitInfo::UnitType;
    const int id = zoneUnit.ObjectID();
    // getUnitDimicByID returns a fresh record when neither side has the ID, as with a summoned
    // unit, so ShowUnit can rely on having one.
    if (zoneUnit.Info->UType == TYPE_MONSTER || zoneUnit.Info->UType == TYPE_MANUAL) {
        return ShowUnit(getUnitDimicByID(id), zoneUnit);
    }
    // Other types are ignored unless they belong to the field. Those are logged, and still lead to
    // the loading check below.
    if (!SideOf(zoneUnit.Force()).FieldUnitByID(id)) return;
    EngineLog::Error("A unit of this type is not shown, templateID=" + NumberText(zoneUnit.Info->ID));
    // The stage waits until all of the field have been counted.
    BattleStage::isLoadedAll();
}

void KilnBaseBattle::ShowUnit(const UnitDimic& unit, zone::ZoneUnit& zoneUnit) {
    // A record freshly made by getUnitDimicByID has nothing but its XUnit set, so the force must
    // come from the zone unit.
    unit->force = zoneUnit.Force();
    // Nothing checks whether the list already holds this unit, so one added by AddXUnit can appear
    // twice. The search on rebirth takes the first match, which makes no difference there.
    boundUnits_.push_back(unit);
    unit->SetZoneUnit(zoneUnit);
    UnitMono::show(unit, BattleStage::Instance().NextRoot.Get());
}

void KilnBaseBattle::OnZoneUnitLeave(zone::ZoneUnit& zoneUnit) {
    SignalSlot::ExcUnitUnloadedEvent(&zoneUnit);
}

void KilnBaseBattle::OnZoneUnitRebirth(zone::ZoneUnit& zoneUnit) {
    // Matched by the zone unit's address and not by ID. A record may have no view yet, hence the
    // test of bound->unit before it is followed.
    const UnitDimic unit = data::FirstThat(
        boundUnits_, [&](const UnitDimic& bound) { return bound->unit && bound->unit->zoneUnit.get() == &zoneUnit; });
    // Its corpse has faded, and the model has gone with it.
    if (unit && !unit->unit->IsListening()) UnitMono::show(unit, BattleStage::Instance().NextRoot.Get());
}

// The order matters: the fallen unit leaves the field first, then a rescuer may step in, and
// TriggerResult counts who remains last. Counting before AddRescueUnit could end the stage
// although a replacement was ready. Summoned units affect none of this, and once the battle is
// over only the removal is done.
void KilnBaseBattle::OnUnitUnloadedEvent(zone::ZoneUnit& zoneUnit) {
    if (zoneUnit.IsSummon()) return;
    RemoveUnit(zoneUnit);
    if (isOver) return;
    AddRescueUnit(zoneUnit.Force());
    TriggerResult(zoneUnit.Force());
}

void KilnBaseBattle::RemoveUnit(const zone::ZoneUnit& zoneUnit) {
    BattleSide& side = SideOf(zoneUnit.Force());
    if (const UnitDimic unit = side.FieldUnitByID(zoneUnit.ObjectID())) {
        // The dictionary is keyed by slot, so the entry is found by its value. The unit stays in
        // unitDimicList, where DamageDealtBy still counts what it did before it fell.
        std::erase_if(side.formteUnitDic, [&](const auto& entry) { return entry.second == unit; });
        return;
    }
    const std::string operation = &side == &ourSide ? "RemoveOurUnit" : "RemoveEnemyUnit";
    EngineLog::Error(operation + " error ,templateID=" + NumberText(zoneUnit.Info->ID));
}

// ---- Lookups

UnitDimic KilnBaseBattle::getUnitDimicByID(int id) const {
    for (const BattleSide* side : {&ourSide, &enemySide}) {
        if (const UnitDimic unit = side->FieldUnitByID(id)) return unit;
    }
    // Never returns null. An ID unknown to both sides gives a new record at each call, so two
    // results for the same summoned unit are different objects.
    const auto summon = MakeRef<Dimic>();
    summon->XUnit = RefTo(GetXUnitByID(id));
    return summon;
}

TarvexUnit* KilnBaseBattle::GetXUnitByID(int id) const {
    return Scene() ? Scene()->GetXUnitByID(id) : nullptr;
}

UnitDimic KilnBaseBattle::getXUnitDimicByOriTemplateID(int templateID, int force) const {
    return FindUnit(GetForceUnit(force), &Dimic::templateID, templateID);
}

TarvexUnit* KilnBaseBattle::getUnitDimicByTemplateID(int templateID, int force) const {
    // Compares what TemplateID() returns, whereas getXUnitDimicByOriTemplateID compares the
    // templateID field. The result is the fighter, not its record.
    for (const UnitDimic& unit : GetForceUnit(force)) {
        if (unit->TemplateID() == templateID) return FighterOf(unit);
    }
    return nullptr;
}

UnitDimic KilnBaseBattle::getUnitDimicByMonsterID(int monsterID, int force) const {
    return FindUnit(GetForceUnit(force), &Dimic::monsterID, monsterID);
}

UnitDimic KilnBaseBattle::GetRescueUnitDimic(int index) const {
    // Rescue units are numbered on from the field positions, so index 0 looks for kFieldPositions
    // itself and index 1 for the number after it.
    return FindUnit(UnitsOf(ourSide.rescueUnitDic), &Dimic::index, data::Formation::kFieldPositions + index);
}

UnitDimics KilnBaseBattle::getAllUnits() const {
    UnitDimics units = enemySide.unitDimicList;
    Append(units, ourSide.unitDimicList);
    return units;
}

int KilnBaseBattle::getRemainUnitCount() const {
    // Helpers are recognised by a monsterID other than 0 and don't count as the player's own. With
    // 5 remaining and 2 helpers on the field, the result is 3.
    const auto isHelper = [](const auto& entry) { return entry.second->monsterID != 0; };
    return ourSide.RemainCount() - static_cast<int>(std::ranges::count_if(ourSide.formteUnitDic, isHelper));
}

bool KilnBaseBattle::IsCanTriggerGuide() const {
    // False when no enemy is on the field.
    return std::ranges::any_of(enemySide.formteUnitDic, [](const auto& entry) { return !entry.second->isRealDead; });
}

KilnBaseBattle::Loot KilnBaseBattle::ChestLootOf(const Loot& prizes) {
    return data::AllThat(prizes, [](const auto& item) {
        return item->templateId != data::Constants::V_ITEM_EXP && item->templateId != data::Constants::V_ITEM_GOLD;
    });
}

// ---- For story scripts

KilnBaseBattle::Cast KilnBaseBattle::CastOf(const Ref<Object>& row, const UnitDimic& unit) {
    return Array<Value>{Value(row), Value(unit)};
}

KilnBaseBattle::Cast KilnBaseBattle::OwnHeroAtRandom() const {
    // Goes from the unit to the hero, while OwnHeroById goes from the hero to the unit. With
    // nobody on the field both parts of the pair are null; below, a hero who isn't fighting comes
    // with a null unit.
    const UnitDimic unit = data::AnyOf(GetForceUnit(kOurForce));
    return CastOf(unit ? data::CurrentRole().GetHeroByTemplateId(unit->templateID) : nullptr, unit);
}

KilnBaseBattle::Cast KilnBaseBattle::OwnHeroById(int templateId) const {
    const auto hero = data::CurrentRole().GetHeroByTemplateId(templateId);
    return CastOf(hero, hero ? getXUnitDimicByOriTemplateID(templateId, kOurForce) : nullptr);
}

void KilnBaseBattle::EnermyBackEscape(const std::string& escapeMonsterID) {
    // An empty text means every enemy on the field. Otherwise just the listed monster IDs run, and
    // empty parts are skipped, so "5,,7" names two.
    UnitDimics units = escapeMonsterID.empty() ? GetForceUnit(kEnemyForce) : UnitDimics();
    for (const std::string& id : Split(escapeMonsterID, ',')) {
        if (!id.empty()) units.push_back(getUnitDimicByMonsterID(Parse<int>(id), kEnemyForce));
    }
    std::vector<TarvexUnit*> escaping;
    for (const UnitDimic& unit : units) {
        if (TarvexUnit* fighter = FighterOf(unit)) {
            escaping.emplace_back(fighter)->speedBackEscapeOffset = kEscapeSpeedOffset;
        }
    }
    // Called even if nobody was found, with an empty list.
    Require(Scene()).BeginEscape(std::move(escaping));
}

void KilnBaseBattle::SecKillUnit(const std::string& attacker, const std::string& target) {
    if (attacker.empty() || target.empty()) return EngineLog::Error("attacker or target is null or empty . ");
    const auto fighterOf = [&](const std::string& monsterID) {
        // The enemy side is searched first, so if both sides have the monsterID the enemy's unit
        // is taken.
        const UnitDimic enemy = getUnitDimicByMonsterID(Parse<int>(monsterID), kEnemyForce);
        return FighterOf(enemy ? enemy : getUnitDimicByMonsterID(Parse<int>(monsterID), kOurForce));
    };
    // The attacker may carry a prefix and a delay in milliseconds: "M-12_800" becomes "12" and
    // "800", so monster 12 strikes with a delay of 800. "M-12" falls back to 500. The target isn't
    // stripped of a prefix and has to be a plain number.
    const std::vector<std::string> order = Split(ReplaceAll(attacker, "M-", ""), '_');
    TarvexUnit* killer = fighterOf(At(order, 0));
    TarvexUnit* victim = fighterOf(target);
    if (!killer || !victim) return EngineLog::Error("can't find seckill attackerUnit or targetUnit");
    const int delayMS = order.size() > 1 ? Parse<int>(order[1]) : kDefaultKillDelayMS;
    Require(Scene()).ChangeToSecKillState(*killer, victim, delayMS);
}

}  // namespace tarvex::battle
