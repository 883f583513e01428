// Reinforcements enter after a death, at the player's tap, on a timer, or because a story says so.

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/battle_scripts.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/formation/formation.h"
#include "game/data/lists.h"
#include "game/data/tables/monster_tables.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using data::Formation;

// Where a reinforcement stands when every slot is taken. AddRescueUnit() then lists him under the
// next free key: if 0 to 4 are in use, he tries 1, 2, 3 and 4 and gets 5.
constexpr int kSlotOfAFullField = 1;

/// The units of the monster ids between the commas, less those that the table lacks.
UnitDimics StoryHelpers(const std::string& monsterIDs) {
    UnitDimics helpers;
    for (const std::string& id : Split(monsterIDs, ',')) {
        // Empty pieces are passed over, so "101,,102," gives two units.
        if (id.empty()) continue;
        if (const auto monster = data::HeroMonsterConfig::QueryHeroMonsterByID(Parse<int>(id))) {
            helpers.emplace_back(monster->GetUnitDimic())->PreLoadHeadIcon();
        } else {
            // An unknown id costs only that one helper. The others still come.
            EngineLog::Error("can't find monster by ID =" + id);
        }
    }
    return helpers;
}

}  // namespace

UnitDimic KilnBaseBattle::GetLastUnitDimic(const UnitDimicTable& table) {
    // The last entry in the table's key order, or null when nobody is waiting.
    return table.empty() ? nullptr : table.rbegin()->second;
}

// Collects the field slots not yet in the side's table and picks one. With slots 0 and 1 taken,
// the choice is among the rest.
int KilnBaseBattle::GetRescueFormateIndex(bool isOur) const {
    std::vector<int> freeSlots;
    for (int slot = 0; slot < Formation::kFieldPositions; ++slot) {
        if (!(isOur ? ourSide : enemySide).formteUnitDic.contains(slot)) freeSlots.push_back(slot);
    }
    return freeSlots.empty() ? kSlotOfAFullField : data::AnyOf(freeSlots);
}

// The one way onto the field for all reinforcements. It does not ask whether there is room, so
// callers that care must check first.
void KilnBaseBattle::AddRescueUnit(const UnitDimic& unit) {
    BattleSide& side = SideOf(unit->force);
    // Taken off the waiting list first, so that a second tap no longer finds him there. He stays
    // off it even if AddXUnit() fails below.
    side.rescueUnitDic.erase(unit->rescueIndex);
    unit->ExcOnCanFormate(false);
    // Ours need a slot of the formation, in which they will begin the next stage.
    const bool isOurs = &side == &ourSide;
    if (isOurs) unit->index = GetRescueFormateIndex(true);
    // If the unit cannot be made, neither the formation, the script nor the HUD hears of him.
    if (!AddXUnit(unit, true)) return;
    // Whoever comes on to a full field is listed after the others.
    int key = isOurs ? unit->index : unit->rescueIndex;
    while (!side.formteUnitDic.emplace(key, unit).second) ++key;
    // Done after the unit is listed, because his arrival may have filled the field for those still
    // waiting.
    if (isOurs) FreshManualFormateOurRescue();

    // The script gets the fighter made by AddXUnit(), so this cannot move above that call.
    if (!IsRunTime()) CallClientBattle("OnRescueEnter", {ToValue(FighterOf(unit)), isRescueInvincible});
    SignalSlot::ExcAddRescueUnitEvent(unit->templateID, unit->force);
    SignalSlot::ExcUnitTalkLineEvent(unit->templateID, unit->monsterID, TalkLineType::Rescue, unit->force);
}

void KilnBaseBattle::AddRescueUnit(int force) {
    const BattleSide& side = SideOf(force);
    // A side under manual control waits for the player while it still has units on the field. Once
    // its field is empty, or if it is automatic, the last waiting unit enters by himself.
    if (!side.isAuto && !side.formteUnitDic.empty()) {
        if (&side == &ourSide) FreshManualFormateOurRescue();
    } else if (const UnitDimic next = GetLastUnitDimic(side.rescueUnitDic)) {
        AddRescueUnit(next);
    }
}

void KilnBaseBattle::FreshManualFormateOurRescue() {
    // Every waiting unit gets the same answer, so the heads light up or go dark together.
    for (const UnitDimic& unit : UnitsOf(ourSide.rescueUnitDic)) unit->ExcOnCanFormate(HasRoomOnOurField());
}

void KilnBaseBattle::ManualAddRescueUnit(const UnitDimic& unit) {
    const bool isWaiting = data::Holds(UnitsOf(ourSide.rescueUnitDic), unit);
    // All of this is checked at the tap, since the state may have changed after the head lit up:
    // the battle may be over, the unit already in or the field full. A replay accepts no taps.
    if (IsBattleLocalPlay() && !isOver && isWaiting && HasRoomOnOurField()) AddRescueUnit(unit);
}

void KilnBaseBattle::AddScudTask() {
    for (const BattleSide* side : {&ourSide, &enemySide}) {
        for (const UnitDimic& unit : UnitsOf(side->rescueUnitDic)) {
            // The first stage can begin before its screen has shown the HUD.
            PanelBaseBattle* hud = unit->IsScudRescue() ? PanelBaseBattle::Show() : nullptr;
            if (!hud) continue;
            const auto enter = WhileRunning([this, unit] {
                // Checked when the time is up and not just when the task is set: the stage may
                // have ended in between.
                if (unit->IsScudRescue() && !isStageOver) AddRescueUnit(unit);
            });
            hud->AddScudTask(ToInt(unit->prop->ExtraData2), unit, [enter](const Value&) { enter(); });
        }
    }
}

void KilnBaseBattle::AddStoryRescueUnit(const std::string& rescueUnitID) {
    if (rescueUnitID.empty()) return Debuger::Log("rescueUnitID is null or empty .");
    // Turns "M-101,M-102" into "101,102". An id without the prefix passes unchanged.
    const std::string monsterIDs = ReplaceAll(rescueUnitID, "M-", "");
    // Text made of nothing but prefixes is reported as an error, while an empty id above is only
    // logged.
    if (monsterIDs.empty()) return EngineLog::Error("rescueUnitID formate is error .");
    CatchAndLog("Adding a story's reinforcements", [&] {
        // Helpers are numbered from the end of the formation's positions. AddRescueUnit() erases
        // by rescueIndex, and a lower number could take a waiting unit off the list.
        int position = Formation::kPositions;
        for (const UnitDimic& unit : StoryHelpers(monsterIDs)) {
            // Must be set before AddRescueUnit(), which picks the side by it.
            unit->force = kOurForce;
            unit->rescueIndex = position++;
            // Story helpers enter even when the field is full, because the check for room is made
            // only for the player's tap.
            AddRescueUnit(unit);
        }
    });
}

}  // namespace tarvex::battle
