/*
 * Fixes the byte layout of battle records and attribute sets, along with the rules for copying
 * attributes and the timing of the frame task queue. Records are written out as hexadecimal text,
 * least significant byte first, and compared with literal bodies. Most of the risk lies in field
 * order and masks, where a change would make stored data unreadable.
 */
#include <gtest/gtest.h>

#include "support/streams.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/records/validate_property_event.h"
#include "zone/rules/register.h"
#include "zone/rules/unit/frame_task.h"

namespace tarvex::battle {
namespace {

std::string Body(const IExternalizable& record) {
    return test::Written([&](auto& out) { record.WriteExternal(out); });
}

// Writes the record, reads the text into a fresh one and writes that again. Comparing the bodies
// instead of the fields lets a record hold values that its mask leaves out.
template <class T>
void ExpectBody(T& record, const std::string& hex) {
    EXPECT_EQ(Body(record), hex);
    T read;
    test::HexInput input(hex);
    read.ReadExternal(input.in);
    EXPECT_EQ(Body(read), hex);
}

TEST(ValidationRecords, WriteOnlyWhatTheirMasksAnnounce) {
    TVXValidateHitHPEvent hit;
    hit.damage = 1, hit.attackUnitID = 2, hit.attackSkillID = 3, hit.attackBuffID = 4;
    // With the lowest bit set, the body ends after the damage and the attacker, and the skill is
    // left out even though the second bit is set too. With 0b110 the skill and the buff follow.
    hit.mask = 0b011;
    ExpectBody(hit, "00 00 00 00 03 01 00 00 00 02 00 00 00");
    hit.mask = 0b110;
    ExpectBody(hit, "00 00 00 00 06 01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00");

    TVXValidateMPEvent rage;
    // Setting a value also sets its bit, here 20 in hexadecimal, and the body then holds that one
    // value.
    rage.SetMaskValue(MPChange::Skill, -1);
    EXPECT_EQ(rage.skillMP, -1);
    ExpectBody(rage, "00 00 00 00 20 FF FF FF FF");

    TVXValidateSkill skill(TVXValidateSkill::Skill::Normal);
    // The constructor has already put 04 into the mask for its kind, and bit 3 adds 08, which
    // gives the 0C in the body.
    skill.mask.Set(3, true);
    skill.launchSkillID = 9;
    ExpectBody(skill, "00 00 00 00 0C 09 00 00 00");

    TVXValidateSoloEvent duel;
    ExpectBody(duel, "00 00 00 00 00 00 00 00 00");

    TarvexUnitProperties attributes;
    attributes.ImmuneState = "never written";
    TVXValidatePropertyEvent values;
    // The mask takes eight bytes: bit 1 is 02 in the first, bit 27 is 08 in the fourth, and bits
    // 44 and 45 together are 30 in the sixth. The values of the chosen properties follow.
    values.SetChangeProperty(1LL << 1 | 1LL << 27 | 1LL << 44 | 1LL << 45, attributes);
    ExpectBody(values, "00 00 00 00 02 00 00 08 00 30 00 00 01 64 00 00 00 00 00 10 27 01");
}

TEST(BattleRecords, IgnoreAnEnumeratorThatDoesNotExist) {
    RegisterBattleRules();
    TVXFlyWordTipsEvent tip;
    test::HexInput unknownType("01 00 00 00 00 00 07 00 00 00");
    tip.ReadExternal(unknownType.in);
    EXPECT_EQ(tip.type, TVXFlyWordType::NORMAL);

    // 112 is not a known buff type and is read as 0, while its neighbour 113 exists and survives.
    for (const auto& [stored, expected] : {std::pair{112, 0}, {113, 113}}) {
        TarvexBuffProperties written, read;
        written.BuffType = static_cast<TarvexBuffType>(stored);
        test::HexInput input(Body(written));
        read.ReadExternal(input.in);
        EXPECT_EQ(static_cast<int>(read.BuffType), expected);
    }
}

TEST(UnitProperties, StoreTheRageOfAStageRightAfterItsHP) {
    TarvexUnitProperties attributes;
    attributes.RecoverHPStage = 1, attributes.RecoverMPStage = 2;
    // Each byte takes three characters, so this skips eleven fields of four bytes and then reads
    // three fields without the last space. The third, 10 27, is 10000.
    EXPECT_EQ(Body(attributes).substr(11 * 4 * 3, 35), "01 00 00 00 02 00 00 00 10 27 00 00");
}

TEST(UnitProperties, ACopyKeepsSkillLevelsButNeitherOpenLevelsNorOrders) {
    TarvexUnitProperties original;
    auto& skill = *original.SkillInfo.emplace_back(MakeRef<SkillLevelData>());
    skill.skillID = 7, skill.skillLv = 3, skill.skillOpenLv = 20;
    original.ExtraData1 = 3;
    // Builds the lookup by skill id from SkillInfo, which the getters below rely on.
    original.InitUnitPropertiesData();
    const auto copy = original.Copy();
    EXPECT_EQ(original.GetSkillOpenLv(7), 20);
    EXPECT_EQ(copy->GetUnitSkillLv(7), 3);
    EXPECT_EQ(copy->GetSkillOpenLv(7), 0);
    EXPECT_EQ(copy->ExtraData1, 0);
    // The copy already holds skill 7, and setting the level of a known skill is refused.
    EXPECT_THROW(copy->SetSkillLv(7, 1), ArgumentException);
}

TEST(FrameTaskQueue, RunsEachTaskOnceAndCountsThePassInWhichItWasAdded) {
    FrameTaskQueue queue;
    std::string ran;
    queue.AddFrameTask(3, [&] { ran += 'c'; });
    queue.AddFrameTask(0, [&] {
        ran += 'a';
        // Added during the first pass, which counts as one of its two, so it runs in the second
        // pass. A delay of 0 runs in the very next pass, and so would a delay of 1.
        queue.AddFrameTask(2, [&] { ran += 'b'; });
    });
    for (int pass = 0; pass < 4; ++pass, ran += '|') queue.Update();
    EXPECT_EQ(ran, "a|b|c||");
}

TEST(BattleRecords, AReportStoresTheCombatScoresBeforeTheSexes) {
    TVXReportFormationEvent report;
    report.ourCombatScore = 1, report.enemyCombatScore = 2, report.ourSex = 3, report.enemySex = 4;
    constexpr int kBytesBefore = 22;  // five empty texts, two VIP ranks and two levels
    EXPECT_EQ(Body(report).substr(kBytesBefore * 3, 29), "01 00 00 00 02 00 00 00 03 04");
}

}  // namespace
}  // namespace tarvex::battle
