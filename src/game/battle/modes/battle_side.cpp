/*
 * Keeps the units of one side in two tables by position and derives counts, searches and HUD heads
 * from them. InitUnitDimic makes a record for each hero of a line-up, and Place chooses the table.
 * UnitFrames searches formationList instead, which InitUnitDimic and ClearUnits leave as it is.
 */
#include "game/battle/modes/battle_side.h"

#include "app/assets/loader_utils.h"
#include "game/battle/modes/append.h"
#include "game/battle/modes/battle_scripts.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/lists.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

TarvexUnit* FighterOf(const UnitDimic& unit) {
    // The pointer is borrowed from the record, so fetch it anew rather than keep it.
    return unit && unit->XUnit && !unit->XUnit->IsGone() ? unit->XUnit.get() : nullptr;
}

UnitDimics UnitsOf(const UnitDimicTable& table) {
    UnitDimics units;
    for (const auto& [position, unit] : table) units.push_back(unit);
    return units;
}

// The caller picks the field through a member pointer. Each record is dereferenced, so the list
// must hold no null.
UnitDimic FindUnit(const UnitDimics& units, int data::TarvexUnitDimic::* field, int value) {
    return data::FirstThat(units, [&](const UnitDimic& unit) { return (*unit).*field == value; });
}

Ref<ui::Image> HeadPicture::Image() const {
    return name.empty() ? nullptr : app::LoaderUtils::LoadImage("/icons/role/head/", name);
}

void BattleSide::Place(const UnitDimic& unit) {
    // Index 8 is the last on the field. Index 9 goes to the reinforcements and is also kept in
    // rescueIndex. A unit placed at a taken index replaces the one there.
    const bool isOnField = unit->index < data::Formation::kFieldPositions;
    if (!isOnField) unit->rescueIndex = unit->index;
    (isOnField ? formteUnitDic : rescueUnitDic)[unit->index] = unit;
}

void BattleSide::InitUnitDimic(const data::FormationDetail& lineUp, uint8_t force) {
    // Clearing comes first, or units of the last line-up would stay at positions that the new one
    // leaves empty.
    ClearUnits();
    formationBreak = lineUp.formation->formationBreak;
    for (const auto& [position, place] : lineUp.formation->PosInfo) {
        const Ref<data::HeroData> hero = lineUp.GetHeroDataByHeroId(place->heroId);
        if (!hero) continue;
        const UnitDimic unit = data::TarvexUnitDimic::OfHero(*hero, position);
        unit->force = force;
        Place(unit);
    }
}

void BattleSide::ClearUnits() {
    formteUnitDic.clear();
    rescueUnitDic.clear();
}

UnitDimics BattleSide::Units() const {
    UnitDimics units = UnitsOf(formteUnitDic);
    Append(units, UnitsOf(rescueUnitDic));
    return units;
}

int BattleSide::LivingCount() const {
    // Reinforcements count as living too, so a side with an empty field but someone waiting has
    // not fallen.
    return Count(data::AllThat(Units(), [](const UnitDimic& unit) { return !unit->isRealDead; }));
}

UnitDimic BattleSide::FieldUnitByID(int id) const {
    for (const auto& [slot, unit] : formteUnitDic) {
        if (unit->ID() == id) return unit;
    }
    return {};
}

HeadLook BattleSide::PlayerLook(int vip) const {
    return {head.Image(), VipQualityName(vip), VipQualityAdvanceName(vip)};
}

HeadLook BattleSide::LordLook() const {
    if (!lorderUnitDimic) return {};
    return {lorderUnitDimic->IconImage(), lorderUnitDimic->QualityColorName(), lorderUnitDimic->QualityPlusName()};
}

HeadLook BattleSide::UnitFrames(int templateID) const {
    const UnitDimic unit = FindUnit(formationList, &data::TarvexUnitDimic::templateID, templateID);
    // The picture stays empty here; only the two frame names are filled in.
    return unit ? HeadLook{{}, unit->QualityColorName(), unit->QualityPlusName()} : HeadLook();
}

}  // namespace tarvex::battle
