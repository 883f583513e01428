/*
 * Feeds attack triggers with scripted random draws and checks when they hold, then decodes a whole
 * trigger template from bytes and compares the text it produces. The conditions share one calling
 * form: attack type, current and maximum hit points, and the random source.
 */
#include "zone/model/templates/trigger_conditions.h"

#include <gtest/gtest.h>

#include "core/io/message_factory.h"
#include "core/util/random.h"
#include "support/streams.h"
#include "support/zone/zone_content.h"

namespace tarvex::zone {

namespace {

using namespace test;

using enum AttackType;

TEST(TriggerConditions, RollOnlyForAttacksOfTheirType) {
    const std::optional<AttackType> attacks[] = {SkillAttack, SpellAttack, BuffAttack, std::nullopt};
    const struct {
        AttackType type;
        bool rolls[4];
    } cases[] = {{NormalAttack, {true, true, false, false}},
                 {SkillAttack, {true, false, false, false}},
                 {SpellAttack, {false, true, false, false}},
                 {BuffAttack, {false, false, true, false}},
                 {AllAttack, {true, true, true, true}}};
    for (const auto& c : cases) {
        for (size_t i = 0; i < std::size(attacks); ++i) {
            OnAttackTrigger condition;
            condition.AType = c.type;
            condition.Percent = 100;
            Random random(1);
            EXPECT_EQ(condition.Holds({attacks[i], 1, 1, random}), c.rolls[i]);
            // A condition of another type must refuse before it draws, or it would shift the
            // sequence for whoever draws next.
            EXPECT_EQ(random.DrawCount(), c.rolls[i] ? 1u : 0u);
        }
    }
}

TEST(TriggerConditions, SucceedForDrawsBelowThePercentage) {
    OnDamageTrigger condition;
    condition.Percent = 12.5f;
    Random random(1);
    // 12 lies below 12.5 and succeeds, 13 does not. The 0 would succeed too, so the last refusal
    // comes from the attack type, not from the draw.
    random.Script({12, 13, 0});
    EXPECT_TRUE(condition.Holds({SpellAttack, 1, 1, random}));
    EXPECT_FALSE(condition.Holds({SkillAttack, 1, 1, random}));
    EXPECT_FALSE(condition.Holds({BuffAttack, 1, 1, random}));
}

TEST(TriggerConditions, CompareTheUnitsHitPoints) {
    Random random(1);
    OnDamageHpPctChanged share;
    share.ExpectHP_Pct = 30;
    // 290 of 1000 is 29%, below 30; exactly 30% is not enough, and a maximum of 0 yields false.
    EXPECT_TRUE(share.Holds({BuffAttack, 290, 1000, random}));
    EXPECT_FALSE(share.Holds({BuffAttack, 300, 1000, random}));
    EXPECT_FALSE(share.Holds({BuffAttack, 1, 0, random}));

    OnDamageHpChanged amount;
    HexInput("04000000 0A000000").in.Get(amount);
    EXPECT_TRUE(amount.Holds({BuffAttack, 11, 1000, random}));
    // An unknown comparison code is read without complaint and throws when the condition is
    // evaluated.
    HexInput("09000000 0A000000").in.Get(amount);
    EXPECT_THROW(amount.Holds({BuffAttack, 11, 1000, random}), Exception);
}

TEST(UnitTriggerTemplate, ReadsConditionsOfAnyClassAndDescribesItself) {
    TestZoneFactory::Install();
    // Numbers are little-endian, floats included: 00004841 is 12.5, 00004842 is 50 and 0000F041 is
    // 30, and all three return in the text below.
    HexInput input(
        "01000000 0000 10270000  04000000"
        "04420000 02010000 00004841"  // type 258
        "00000000"
        "04420000 07000000 00004842"  // type 7
        "02420000 02000000 0000F041"
        "00000000  0C400000 01000000 08000000 0000C842  00000000 00000000",
        &TemplateManager::MessageCodec());
    UnitTriggerTemplate trigger;
    trigger.ReadExternal(input.in);
    EXPECT_EQ(trigger.FunctionText(),
              "当单位攻击类型为SkillAttack时有12.5%概率 并且 当单位攻击类型为AllAttack时有50%概率 并且 "
              "当单位被攻击且血量小于30%时，触发BUFF:8");
    trigger.Triggers.clear();
    EXPECT_EQ(trigger.FunctionText(), "");
}

}  // namespace

}  // namespace tarvex::zone
