#include <gmock/gmock.h>

#include "core/io/io_util.h"
#include "core/io/message_factory.h"
#include "core/reflection/property_util.h"
#include "core/reflection/reflection_util.h"
#include "core/text/strings.h"
#include "core/text/xml_util.h"
#include "support/zone/reflective_sample.h"
#include "support/zone/test_zone_factory.h"
#include "zone/model/scene/terrain_data.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

using namespace test;

struct StoredClass {
    int id;
    const char* name;
};

/// Files and peers depend on every one of these, so they are spelled out apart from the descriptions.
constexpr StoredClass kClasses[] = {
    {0x4000, "VizireVA.Zone.Config"},
    {0x4001, "VizireVA.Zone.ZoneInfo"},
    {0x4002, "VizireVA.Zone.UnitInfo"},
    {0x4003, "VizireVA.Zone.SkillTemplate"},
    {0x4004, "VizireVA.Zone.UnitActionData"},
    {0x4005, "VizireVA.Zone.SpellTemplate"},
    {0x4006, "VizireVA.Zone.BuffTemplate"},
    {0x4007, "VizireVA.Zone.ItemTemplate"},
    {0x4008, "VizireVA.Zone.AttackProp"},
    {0x4009, "VizireVA.Zone.LaunchEffect"},
    {0x400A, "VizireVA.Zone.LaunchSkill"},
    {0x400B, "VizireVA.Zone.LaunchSpell"},
    {0x400C, "VizireVA.Zone.LaunchBuff"},
    {0x400D, "VizireVA.Zone.SummonUnit"},
    {0x400E, "VizireVA.Zone.StartMove"},
    {0x400F, "VizireVA.Zone.DropItem"},
    {0x4010, "VizireVA.Zone.UnitTriggerTemplate"},
    {0x4011, "VizireVA.Zone.LaunchTrigger"},
    {0x4012, "VizireVA.Zone.UseItem"},
    {0x4013, "VizireVA.Zone.DropItemList"},
    {0x4014, "VizireVA.Zone.InventoryItem"},
    {0x4104, "VizireVA.Zone.UnitActionData+KeyFrame"},
    {0x4105, "VizireVA.Zone.SpellTemplate+KeyFrame"},
    {0x4106, "VizireVA.Zone.BuffTemplate+KeyFrame"},
    {0x4107, "VizireVA.Zone.UnitActionData+StatusChange"},
    {0x4201, "VizireVA.Zone.UnitTriggers.OnDamageHpChanged"},
    {0x4202, "VizireVA.Zone.UnitTriggers.OnDamageHpPctChanged"},
    {0x4203, "VizireVA.Zone.UnitTriggers.OnDamageTrigger"},
    {0x4204, "VizireVA.Zone.UnitTriggers.OnAttackTrigger"},
    {0x4300, "VizireVA.Zone.ZoneEditor.SceneData"},
    {0x4301, "VizireVA.Zone.ZoneEditor.RegionData"},
    {0x4302, "VizireVA.Zone.ZoneEditor.PointData"},
    {0x4303, "VizireVA.Zone.ZoneEditor.DecorationData"},
    {0x4304, "VizireVA.Zone.ZoneEditor.UnitData"},
    {0x4305, "VizireVA.Zone.ZoneEditor.ItemData"},
    {0x4310, "VizireVA.Zone.ZoneEditor.TerrainData"},
    {0x4401, "VizireVA.Zone.ZoneEditor.PlayerStartAbilityData"},
    {0x4402, "VizireVA.Zone.ZoneEditor.SpawnUnitAbilityData"},
    {0x4403, "VizireVA.Zone.ZoneEditor.SpawnUnitAbilityData+SpawnUnit"},
    {0x4404, "VizireVA.Zone.ZoneEditor.UnitTransportAbilityData"},
    {0x4405, "VizireVA.Zone.ZoneEditor.SceneTransportAbilityData"},
    {0x4406, "VizireVA.Zone.ZoneEditor.SpawnItemAbilityData"},
    {0x4407, "VizireVA.Zone.ZoneEditor.SpawnItemAbilityData+SpawnItem"},
    {0x4500, "VizireVA.ZoneEditor.ZoneVar"},
    {0x4501, "VizireVA.Zone.ZoneEditor.ZoneEvent"},
};

/// Fields that the binary form leaves out on purpose.
const std::set<std::string> kNotInBinary = {
    "ItemTemplate.BuyCostMoney",
    "ItemTemplate.SellGotMoney",
    "UnitTriggerTemplate.Properties",
};

class StoredClasses : public testing::Test {
protected:
    StoredClasses() {
        TestZoneFactory::Install();
        maker.menders["ZoneInfo"] = [](const Value& value) {
            auto& grid = *value.To<ZoneInfo>();
            grid.mXCount = grid.TerrainMatrix().Rows();
            grid.mYCount = grid.TerrainMatrix().Columns();
        };
        maker.menders["TerrainData"] = [this](const Value& value) {
            value.To<TerrainData>()->SetTerrain(*maker.Make(TypeOf<ZoneInfo>()).To<ZoneInfo>());
        };
    }

    /// Checks that `copy` gives an equal object for a sample of every class that `applies` accepts.
    void ExpectCopied(auto applies, auto copy) {
        for (const auto& stored : kClasses) {
            SCOPED_TRACE(stored.name);
            const Type* type = ReflectionUtil::GetType(stored.name);
            ASSERT_NE(type, nullptr);
            if (!applies(*type)) continue;
            const Value sample = maker.Make(*type);
            EXPECT_NO_THROW(EXPECT_EQ(Join(Flatten(copy(sample)), "\n"), Join(Flatten(sample), "\n")));
        }
    }

    static bool HasBinaryForm(const Type& type) { return type.IsA(TypeOf<IExternalizable>()); }

    SampleMaker maker;
};

TEST_F(StoredClasses, HaveExactlyTheAgreedIds) {
    std::vector<std::pair<int, std::string>> expected, described;
    for (const auto& stored : kClasses) expected.emplace_back(stored.id, stored.name);
    for (const Type* type : ReflectionUtil::AllTypes()) {
        const auto* mark = type->FindMark<MessageType>();
        if (!mark || type->FullName().starts_with("Test.")) continue;
        described.emplace_back(mark->MessageTypeID, type->FullName());
        EXPECT_EQ(TemplateManager::MessageCodec().GetType(mark->MessageTypeID), HasBinaryForm(*type) ? type : nullptr);
    }
    std::ranges::sort(described);
    EXPECT_THAT(described, testing::ContainerEq(expected));
}

TEST_F(StoredClasses, SurviveTheBinaryForm) {
    maker.skipped = kNotInBinary;
    ExpectCopied(HasBinaryForm, [](const Value& sample) {
        const auto* codec = &TemplateManager::MessageCodec();
        MemoryStream bytes(IOUtil::ObjectToBin(codec, sample.To<IExternalizable>()));
        const Value copy = InputStream(bytes, codec).GetExtAny();
        EXPECT_EQ(bytes.Remaining(), 0u);
        return copy;
    });
}

TEST_F(StoredClasses, SurviveTheXmlForm) {
    ExpectCopied([](const Type&) { return true; },
                 [](const Value& sample) {
                     return XmlUtil::XmlToObject(XmlUtil::FromString(XmlUtil::ObjectToXml(sample).ToString()));
                 });
}

TEST_F(StoredClasses, ShareNothingWithTheirClones) {
    maker.skipped = {"UnitTriggerTemplate.Properties"};
    ExpectCopied([](const Type& type) { return type.FindMember("Clone"); },
                 [](const Value& sample) {
                     const Value clone = sample.Call("Clone");
                     std::set<const Object*> seen;
                     for (const Value& root : {sample, clone}) {
                         PropertyUtil::Walk(root, [&](const Value& value, const Member*, const Value&) {
                             EXPECT_TRUE(!value.ToObject() || seen.insert(value.ToObject()).second)
                                 << value.GetType().Name();
                             return true;
                         });
                     }
                     return clone;
                 });
}

TEST_F(StoredClasses, ATriggersCloneStartsWithFreshProperties) {
    const auto trigger = maker.Make(TypeOf<UnitTriggerTemplate>()).As<Ref<UnitTriggerTemplate>>();
    EXPECT_EQ(Flatten(trigger->Clone()->Properties), Flatten(UnitTriggerTemplate().Properties));
}

}  // namespace

}  // namespace tarvex::zone
