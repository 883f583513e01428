/*
 * Checks how a client-side unit follows the server: messages change its values, position, skills,
 * buffs and bag, and the tests read the unit afterwards. The expected times rest on the two ways
 * the fixture moves time on: Step takes 100 ms and Deliver 1 ms, which is where figures such as
 * 0.201 come from. Between messages the client runs jumps and cooldowns down by itself, while a
 * finished buff stays until a message ends it.
 */
#include "core/reflection/convert.h"
#include "mirror_fixture.h"
#include "zone/client/mirror/zone_unit_tables.h"
#include "zone/client/register.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::zone {
namespace {

using ZoneUnitTest = MirrorTest;
using enum UnitActionStatus;
using testing::ElementsAre;

// The handler sees 100 as the old value, 60 as the new one and still 100 in HP(). The second
// delivery changes nothing and raises nothing, and MP stays 0 because the mask names HP alone.
TEST_F(ZoneUnitTest, AnnouncesAChangedValueBeforeStoringIt) {
    ZoneUnit& unit = AddUnit(7, 1, 1);
    std::vector<int> seen;
    unit.OnHPChanged.Add(
        [&](ZoneUnit& self, int before, int after) { seen.insert(seen.end(), {before, after, self.HP()}); });
    const auto change = MakeRef<UnitFieldChangedEvent>(7, UnitFieldChangedEvent::MASK_HP);
    change->currentHP = 60;
    change->currentMP = 5;
    Deliver(change);
    Deliver(change);
    EXPECT_THAT(seen, ElementsAre(100, 60, 100));
    EXPECT_EQ(unit.HP(), 60);
    EXPECT_EQ(unit.MP(), 0);
}

// In the mode the layer starts with, a synced position is taken at once. In the other mode the
// unit covers half the gap of 8 between 2 and 10 in a step and stands at 6, while the gap of 10
// from 6 to 16 is jumped.
TEST_F(ZoneUnitTest, CatchesUpByDistanceTimesStepUnlessTheZoneMovesEverything) {
    ZoneUnit& unit = AddUnit(7, 0, 0);
    SyncPos(7, Move, 2, 0);
    EXPECT_THAT(unit, IsAt(2, 0));

    layer->ActorSyncMode = SyncMode::PreMoveByClient_SkillByServer;
    // State 9 is not taken over, though the position that comes with it is.
    SyncPos(7, static_cast<UnitActionStatus>(9), 10, 0);
    EXPECT_EQ(unit.CurrentState(), Move);
    Step();
    EXPECT_THAT(unit, IsAt(6, 0));
    SyncPos(7, Move, 16, 0);
    EXPECT_THAT(unit, IsAt(16, 0));
}

// A step moves by the speed and then takes gravity off it, 10 * 0.1 = 1. From speed 2 the height
// goes 0.2, 0.3, 0.3, 0.2, 0, so six steps are enough to land.
TEST_F(ZoneUnitTest, JumpsByItselfOnlyWhileTheZoneSendsNoHeights) {
    content.Config().GLOBAL_GRAVITY = 10;
    ZoneUnit& unit = AddUnit(7, 0, 0);
    const auto jump = unit.StartFly(2, 0);
    Step(2);
    EXPECT_NEAR(unit.Z(), 0.3, 0.001);
    Step(4);
    EXPECT_TRUE(jump->IsEnd());
    EXPECT_EQ(unit.Z(), 0);

    // Once a height has come from the zone, StartFly gives no jump.
    SyncPos(7, Idle, 0, 0, /*syncZ=*/true);
    EXPECT_FALSE(unit.StartFly(2, 0));
}

// Template 2 has a lifetime and counts as a summon until told otherwise, template 1 does not. The
// event turns both answers round.
TEST_F(ZoneUnitTest, IsASummonIfItSaysSoWhateverItsTemplate) {
    content.Unit(2).LifeTimeMS = 1000;
    for (const auto& [templateID, isSummon] : {std::pair(1, true), {2, false}}) {
        const ZoneUnit& unit = AddUnit(templateID, 1, 1, 0, templateID);
        EXPECT_EQ(unit.IsSummon(), !isSummon);
        const auto word = battle::EventWith(&battle::SummonEvent::IsSummon, isSummon);
        word->object_id = templateID;
        Deliver(word);
        EXPECT_EQ(unit.IsSummon(), isSummon);
    }
}

// A cast rate of 0.5 halves the 2000 ms to 1000. The launch and two steps make 1 + 200 = 201 ms,
// hence 0.201. Cutting half of the full time adds 500 and its delivery 1, hence 702, and three
// more steps end at 1002, past the 1000.
TEST_F(ZoneUnitTest, ASkillCoolsDownFasterWithTheCastRateAndByEvents) {
    SkillTemplate& data = content.Strike(10, 1);
    data.CoolDownMS = 2000;
    content.Unit(1, /*baseSkill=*/10);
    ZoneUnit& unit = AddUnit(7, 0, 0);
    const auto haste = MakeRef<UnitFieldChangedEvent>(7, UnitFieldChangedEvent::MASK_FCR);
    haste->currentFCR = 0.5f;
    Deliver(haste);
    const auto skill = unit.GetSkillState(10);
    EXPECT_TRUE(skill->TryLaunch(unit));

    Deliver<UnitLaunchSkillEvent>(7, 1.0f, 0, data);
    Step(2);
    EXPECT_FLOAT_EQ(skill->CDPercent(), 0.201f);

    const auto shorten = MakeRef<PlayerCDEvent>(7);
    shorten->skill_template_id = 10;
    shorten->Setis_decrease_pct(true);
    shorten->decrease_pct = 0.5f;
    Deliver(shorten);
    EXPECT_FLOAT_EQ(skill->CDPercent(), 0.702f);
    EXPECT_FALSE(skill->TryLaunch(unit));
    Step(3);
    EXPECT_FALSE(skill->IsCD());
    EXPECT_EQ(skill->StopTimeMS(), 1002);
}

// The strike has an action 0 and content adds action 1, so index 2 and the change event both miss
// and are logged. The cooldown lasts as long as the launched action, 700 ms, and the misses leave
// it so.
TEST_F(ZoneUnitTest, LogsAndIgnoresAnActionThatTheSkillLacks) {
    SkillTemplate& combo = content.Strike(10, 1);
    content.Action(10, 100, /*totalMS=*/700);
    combo.IsSingleAction = combo.IsCoolDownWithAction = true;
    content.Unit(1, /*baseSkill=*/10);
    const auto skill = AddUnit(7, 0, 0).GetSkillState(10);

    const auto launch = MakeRef<UnitLaunchSkillEvent>(7, 1.0f, 1, combo);
    Deliver(launch);
    launch->action_index = 2;
    Deliver(launch);
    Deliver<UnitSkillActionChangeEvent>(7, 200);
    EXPECT_EQ(log.Count("has no action"), 2);
    EXPECT_EQ(skill->FullCDTimeMS(), 700);
}

// After 1200 ms the buff of 1000 is done but still listed, since removing it is left to
// UnitStopBuffEvent. Launching it again starts its time over, at 1 of 500 ms. The unknown buff 404
// adds no entry.
TEST_F(ZoneUnitTest, KeepsABuffUntilTheZoneStopsIt) {
    content.Buff(3);
    ZoneUnit& unit = AddUnit(7, 0, 0);
    Deliver<UnitLaunchBuffEvent>(7, 404, 1000, false, 0);
    Deliver<UnitLaunchBuffEvent>(7, 3, 1000, false, 0);
    Step(12);
    ASSERT_EQ(unit.GetBuffStatus().size(), 1u);
    EXPECT_TRUE(unit.GetBuff(3)->IsDone());

    Deliver<UnitLaunchBuffEvent>(7, 3, 500, false, 2);
    EXPECT_FLOAT_EQ(unit.GetBuff(3)->CDPercent(), 0.002f);
    EXPECT_EQ(unit.GetBuff(3)->OverlayLevel(), 2);
    Deliver<UnitStopBuffEvent>(7, 3);
    EXPECT_FALSE(unit.GetBuff(3));
}

// Slot 0 takes 3 and then 1 of item 5, while the unknown item and the index -1 are ignored.
// Another item in the same slot replaces the contents, and losing 3 of 2 leaves the slot empty,
// not below zero.
TEST_F(ZoneUnitTest, FillsAndEmptiesItsBag) {
    content.Item(5).UseCoolDownTimeMS = 200;
    content.Item(6);
    ZoneUnit& unit = AddUnit(7, 0, 0);
    Deliver<UnitGotInventoryItemEvent>(7, 5, /*index=*/0, 3);
    Deliver<UnitGotInventoryItemEvent>(7, 5, 0, 1);
    Deliver<UnitGotInventoryItemEvent>(7, 404, 0, 1);
    Deliver<UnitGotInventoryItemEvent>(7, 5, -1, 1);
    EXPECT_EQ(unit.GetItemByTemplateID(5)->Count(), 4);
    Deliver<UnitGotInventoryItemEvent>(7, 6, 0, 2);
    EXPECT_EQ(unit.GetItemByTemplateID(6)->Count(), 2);
    Deliver<UnitLostInventoryItemEvent>(7, 0, 3);
    EXPECT_TRUE(unit.GetItem(0)->IsEmpty());

    // The cooldown is kept by template, so item 5 can cool down though the bag no longer holds it.
    // The 300 ms that follow outlast its 200.
    Deliver<UnitUseItemEvent>(7, 5);
    EXPECT_TRUE(unit.GetCoolDownItem(5));
    Step(3);
    EXPECT_FALSE(unit.GetCoolDownItem(5));
}

// Both messages move the unit that exists already and do not make a new one, so the reference from
// AddUnit stays good.
TEST_F(ZoneUnitTest, IsShownWhereARepeatedAddOrAFullSyncPutsIt) {
    ZoneUnit& unit = AddUnit(7, 1, 1);
    Deliver<AddUnitEvent>(Sync(7, 5, 6));
    EXPECT_THAT(unit, IsAt(5, 6));
    const auto everything = MakeRef<SyncUnitsEvent>();
    everything->Units = {Sync(7, 8, 9)};
    Deliver(everything);
    EXPECT_THAT(unit, IsAt(8, 9));
}

// With no bag in the message, the number of slots comes from the template's InventorySize.
TEST_F(ZoneUnitTest, AnActorKeepsItsSlotsWhenTheServerSendsNoBag) {
    content.Unit(1).InventorySize = 2;
    Deliver(Lock(7, 0, 0));
    EXPECT_EQ(Layer().Actor()->GetItemSlots().size(), 2u);
}

// Members are found by name through reflection, so the client types are registered before the
// value is read.
TEST_F(ZoneUnitTest, ScriptsReadAnActorAsAUnit) {
    RegisterZoneClientTypes();
    Deliver(Lock(7, 3, 4));
    const Value unit = ToValue(Layer().GetUnit(7));
    EXPECT_EQ(unit.Get("HP").As<int>(), 100);
    EXPECT_EQ(unit.Get("ObjectID").As<int>(), 7);
    EXPECT_EQ(unit.Get("Y").As<float>(), 4);
}

}  // namespace
}  // namespace tarvex::zone
