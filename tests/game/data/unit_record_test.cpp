/*
 * Checks the record that carries a unit's state between stages: AddUnit gives the unit in the zone
 * the record's HP, and SaveSyncData brings the state back. Attributes and the record's own numbers
 * have to be set before AddUnit, which reads them.
 */
#include "game/data/battle/tarvex_unit_dimic.h"
#include "support/battle/battle_fixture.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {
namespace {

using UnitRecord = test::BattleTest;

TEST_F(UnitRecord, ImposesTheHPThatItBringsAndTakesWhatItLacks) {
    Attributes().HP = 300;
    // Zero means that the record has no number of its own and takes the unit's 300. Each of the
    // two is decided by itself, so 0 and 5000 give 300 of 5000.
    const struct {
        int initHP, maxHP, current, max;
    } kCases[] = {{0, 0, 300, 300}, {1200, 5000, 1200, 5000}, {0, 5000, 300, 5000}};
    for (const auto& each : kCases) {
        const auto record = MakeRef<TarvexUnitDimic>();
        record->InitHP = each.initHP;
        record->MaxHP = each.maxHP;
        record->AddUnit(&Hero(0), false, false);
        EXPECT_EQ(record->RemainHP(), each.current);
        EXPECT_EQ(record->InitHP, each.current);
        EXPECT_EQ(record->XUnit->MaxHP(), each.max);
        EXPECT_EQ(record->MaxHP, each.max);
    }
}

TEST_F(UnitRecord, ABossMeetsTheThresholdsThatItHasFallenThroughHoweverGreatItsHP) {
    const auto boss = MakeRef<TarvexUnitDimic>();
    boss->isBoss = true;
    // Large enough that HP times 100 would overflow 32 bits. 490 million is 49 percent, which is
    // below 50 but not below 40.
    boss->InitHP = boss->MaxHP = 1'000'000'000;
    boss->AddUnit(&Hero(1), false, false);
    boss->XUnit->SetCurrentHP(490'000'000);
    EXPECT_TRUE(boss->IsContentBossPercent({40, 50}));
    EXPECT_FALSE(boss->IsContentBossPercent({40, 100}));
}

TEST_F(UnitRecord, CarriesItsUnitsStateIntoTheNextStageAndOutlivesTheZone) {
    const auto record = MakeRef<TarvexUnitDimic>();
    record->prop = Attributes().Copy();
    record->prop->rebirthTimeMS = 500;
    record->AddUnit(&Hero(0), false, false);
    record->XUnit->SetCurrentHP(75);
    record->XUnit->SetCurrentMP(40);
    record->SaveSyncData();
    EXPECT_EQ(std::tuple(record->InitHP, record->prop->HP, record->prop->MP, record->prop->rebirthTimeMS),
              std::tuple(75, 75, 40, 0));

    // The zone and its units are gone from here on, so the remaining calls must work from saved
    // numbers: 75 of 300 is 0.25.
    scene = nullptr;
    record->AddStageWinData();
    record->FreshUnitStatistic();
    EXPECT_FLOAT_EQ(record->remainPercent, 0.25f);
}

}  // namespace
}  // namespace tarvex::data
