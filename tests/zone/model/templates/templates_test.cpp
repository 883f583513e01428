/*
 * Tests the templates and the manager that holds them: how records get serial numbers, how
 * templates are stored and found, which properties the installed factory gives them, and how they
 * look as bytes. Serial numbers and the factory are state shared by the whole process, so the
 * order of constructions and installs inside a test decides the numbers and classes it expects.
 * Byte layouts are compared through Body, which uses the same codec as real messages.
 */
#include <gmock/gmock.h>

#include "core/io/message_factory.h"
#include "core/reflection/convert.h"
#include "core/text/xml_util.h"
#include "core/util/singleton.h"
#include "support/streams.h"
#include "support/throws.h"
#include "support/zone/zone_content.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::HasSubstr;

// Gives the fields without the object's own class number in front. Nested objects do have theirs,
// which is why the codec is needed.
std::string Body(const IExternalizable& data) {
    return Written([&](auto& out) { data.WriteExternal(out); }, &TemplateManager::MessageCodec());
}

TEST(SerialNumbers, CountUpPastEveryNumberSetButNotPastThoseRead) {
    LaunchBuff first;
    EXPECT_EQ(first.SerialNumber(), 1u);
    first.SetSerialNumber(500);
    EXPECT_EQ(LaunchSkill().SerialNumber(), 501u);

    UseItem read;
    HexInput input("BC 02 00 00  09 00 00 00");
    read.ReadExternal(input.in);
    EXPECT_EQ(read.SerialNumber(), 700u);
    // Setting 500 moved the counter, so the next record got 501 and the one built for reading got
    // 502. Reading 700 into it left the counter alone, hence 503.
    EXPECT_EQ(LaunchSkill().SerialNumber(), 503u);

    ResetSingletons();
    EXPECT_EQ(LaunchSkill().SerialNumber(), 1u);
}

TEST(SerialNumbers, SurviveCloneButNotACopyThroughXml) {
    TestZoneFactory::Install();
    const auto effect = MakeRef<LaunchEffect>();
    EXPECT_EQ(effect->Clone()->SerialNumber(), 1u);
    // The clone used up 2 before taking over number 1. XML does not carry the number, so this copy
    // keeps the 3 it was built with.
    EXPECT_EQ(XmlUtil::CloneObject(effect)->SerialNumber(), 3u);
}

TEST(TemplateManager, KeepsOneTemplateForEachIdAndRefusesZero) {
    TemplateManager templates;
    const auto later = MakeRef<SkillTemplate>(5);
    for (const auto& skill : {MakeRef<SkillTemplate>(5), MakeRef<SkillTemplate>(7), later}) templates.addSkill(skill);
    EXPECT_THAT(templates.getAllSkills(), ElementsAre(later, templates.getSkill(7)));
    // Results follow the order of the request; the repeated 7 counts once and the unknown 9 is
    // dropped.
    EXPECT_THAT(templates.getSkills({7, 5, 7, 9}).Keys(), ElementsAre(7, 5));
    EXPECT_EQ(templates.getUnit(5), nullptr);

    const auto nameless = MakeRef<ItemTemplate>();
    nameless->Name = "Rice";
    EXPECT_EQ(ErrorOf([&] { templates.addItem(nameless); }), "ID=0不是一个有效的ID:Rice(0)");
    EXPECT_TRUE(templates.getAllItems().empty());
}

TEST(TemplateManager, FindsNestedRecordsByExactClassAndNumber) {
    ZoneContent content;
    // Sits three levels deep in an action's attack, so the search has to follow nested records. It
    // may share 42 with the skill because numbers need to be unique only within one exact class,
    // and asking for the base type finds neither.
    auto& effect = Fill(Fill(Fill(content.Action(1).Attack).FlyFallenDownAttack).Effect);
    auto& skill = Append(content.Unit(1).Skills);
    effect.SetSerialNumber(42);
    skill.SetSerialNumber(42);
    const auto templates = content.Templates();
    EXPECT_EQ(templates->GetSnData<LaunchEffect>(42).get(), &effect);
    EXPECT_EQ(templates->GetSnData<LaunchSkill>(42).get(), &skill);
    EXPECT_EQ(templates->GetSnData<ISNData>(42), nullptr);
    EXPECT_EQ(templates->GetSnData<LaunchEffect>(43), nullptr);

    Fill(content.Item(1).UseEffect).SetSerialNumber(42);
    content.Skill(1).Name = "Slash";
    content.Item(1).Name = "Rice";
    EXPECT_EQ(ErrorOf([&] { templates->RehashAll(); }),
              "SerialNumber 42 already in use ! 触发特效: (in SkillTemplate Slash(1) and in ItemTemplate Rice(1))");
}

TEST(TemplateManager, GivesNewTemplatesThePropertiesOfTheFactoryInstalledThen) {
    // Must be built before the install. It keeps the properties class of the earlier factory,
    // which the test factory's codec cannot write, so the later call to Body fails.
    const UnitInfo early;
    EXPECT_EQ(TemplateManager::MessageCodec().GetType(0x4002), nullptr);
    TestZoneFactory::Install();
    EXPECT_EQ(TemplateManager::MessageCodec().GetType(0x4002), &TypeOf<UnitInfo>());
    EXPECT_EQ(UnitInfo().Properties->GetType().FullName(), "Test.IUnitProperties");
    EXPECT_THAT(ErrorOf([&] { Body(early); }), HasSubstr("SimpleFormula+SimpleUnitProperties"));

    TemplateManager::LoadFactory("VizireVA.Zone.Instance.SimpleInstanceZoneFactory");
    EXPECT_TRUE(As<SimpleFormula::SimpleUnitProperties>(UnitInfo().Properties));
    EXPECT_THROW(TemplateManager::LoadFactory("VizireVA.Zone.UnitInfo"), Exception);
}

TEST(Templates, WriteAnAttackInItsStoredOrder) {
    TestZoneFactory::Install();
    AttackProp attack;
    attack.Attack = 9;
    attack.MaskKnockDown = true;
    attack.KnockOutTimeMS = 0x100;
    attack.TargetDamageType = AttackProp::DamageType::Stun;
    attack.DamageActionName = "a";
    Fill(attack.Buff, 7);
    // In the buff's line, 0C400000 is 0x400C, the class number of LaunchBuff; then come serial
    // number 2, template 7 and the float 100. A null reference is written as a zero number.
    EXPECT_EQ(Body(attack), ToHex(FromHex("01000000 09000000 00 00 01 00 00 01000000 00010000 05 010061"
                                          "00000000  0C400000 02000000 07000000 0000C842"  // Effect, Buff
                                          "00000000 00000000 00000000"  // Spell, HitMove, FlyFallenDownAttack
                                          "00000000 00000000  01007E00 00000000")));  // the crush, Properties
}

TEST(Templates, ReadAbsentTextsAsEmptyAndUnknownEnumerationsAsZero) {
    TestZoneFactory::Install();
    HexInput input(
        "0C000000 FFFF FFFF FFFFFFFF  00 00000000 00 00 00 00 00000000 E8030000"
        "0000803F 0000803F 00004040 00000000  01 00 04 00000000  01000000 02000000  07  00000000");
    SkillTemplate skill;
    // Set to something other than the zero value beforehand, so that Enemy can only come from the
    // unknown 07 in the bytes.
    skill.ExpectTarget = SkillTemplate::CastTarget::Self;
    skill.ReadExternal(input.in);
    EXPECT_EQ(skill.ToString(), "(12)");
    EXPECT_EQ(skill.CoolDownMS, 1000);
    EXPECT_EQ(skill.SelectRangeType, SkillTemplate::SelectRange::Fan);
    EXPECT_EQ(skill.CostMP, 2);
    EXPECT_EQ(skill.ExpectTarget, SkillTemplate::CastTarget::Enemy);
    EXPECT_EQ(skill.Properties, nullptr);
    EXPECT_EQ(skill.Clone()->Properties, nullptr);
}

TEST(Templates, AnswerQuestionsAboutTheirSkillsAndActions) {
    ZoneContent content;
    for (const int totalMS : {300, 450, 250}) content.Action(1, 0, totalMS);
    auto& skill = content.Skill(1);
    skill.CoolDownMS = 999;
    skill.ActionQueue[1]->ActionName = skill.ActionQueue[2]->ActionName = "cut";
    EXPECT_EQ(skill.ActionQueueTimeMS(), 1000);
    EXPECT_THAT(skill.ActionQueueTimeArray(), ElementsAre(300, 450, 250));
    // The cool-down decides here: half of 999 is 499.5, cut to 499, whereas half of the actions'
    // 1000 would be 500.
    EXPECT_EQ(skill.ToUnitSkillTotalTime(0.5f), 499);
    EXPECT_EQ(skill.GetActionByName("cut"), skill.ActionQueue[1]);
    EXPECT_EQ(skill.GetActionByName("Cut"), nullptr);

    auto& unit = content.Unit(1, 5);
    // Skill 5 is listed again to show that the base skill is found first, and the null stands
    // before 6 so that the search has to step over it.
    unit.Skills = {MakeRef<LaunchSkill>(5), nullptr, MakeRef<LaunchSkill>(6)};
    EXPECT_EQ(unit.GetSkillByID(5), unit.BaseSkillID);
    EXPECT_EQ(unit.GetSkillByID(6), unit.Skills[2]);
    EXPECT_EQ(unit.GetSkillByID(7), nullptr);
}

}  // namespace

}  // namespace tarvex::zone
