/*
 * Guards the binary form of the rule classes, by which they are stored and sent. The fixture
 * registers the rules and lets a codec collect the described types. One test compares the IDs and
 * names found there with a list written out by hand, so that an addition, a loss or a renumbering
 * shows. The other writes a filled sample of each listed class, reads it back and writes it again.
 */
#include <gmock/gmock.h>

#include "core/io/io_util.h"
#include "core/io/message_factory.h"
#include "core/reflection/reflection_util.h"
#include "support/hex.h"
#include "support/zone/reflective_sample.h"
#include "zone/rules/register.h"

namespace tarvex::battle {
namespace {

// Prefix of the full type names. The list below leaves it out, so "SummonEvent" there is
// "TarvexCommon.Plugin.SummonEvent" in the registry.
constexpr std::string_view kSpace = "TarvexCommon.Plugin.";

/// Data roots and uploaded records depend on every one of these, so they are spelled out apart from the descriptions.
const std::vector<std::pair<int, std::string>> kClasses = {
    {0xB0001, "TarvexUnitProperties"},
    {0xB0002, "TarvexAttackProperties"},
    {0xB0003, "TarvexBuffProperties"},
    {0xB0004, "TarvexItemProperties"},
    {0xB0005, "TarvexSkillProperties"},
    {0xB0006, "TarvexSpellProperties"},
    {0xB0007, "SkillLevelData"},
    {0xB0008, "TarvexSceneProperties"},
    {0xB0009, "TVXReportFormationEvent"},
    {0xB000A, "TVXFormationUnitInfo"},
    {0xB000B, "TVXBigSkillLaunchEvent"},
    {0xB000C, "TVXBigSkillFeatureEvent"},
    {0xB000D, "SummonEvent"},
    {0xB000E, "TVXRebirthEvent"},
    {0xB000F, "TVXReportSoloEvent"},
    {0xB0010, "TVXReportOverEvent"},
    {0xB0011, "TVXReportBeginEvent"},
    {0xB0012, "TVXModifyHPEvent"},
    {0xB0013, "TVXModifyMPEvent"},
    {0xB0014, "TVXStatisticEvent"},
    {0xB0015, "TVXFlyWordTipsEvent"},
    {0xB0016, "TVXIntoNextEvent"},
    {0xB0017, "TVXSkillSpeedChangeEvent"},
    {0xB0018, "TVXElementItemEvent"},
    {0xB0019, "TVXAspectRatioEvent"},
    {0xB1000, "TVXValidateFormationEvent"},
    {0xB1001, "TVXValidateUnitInfo"},
    {0xB1002, "TVXValidateAbsorbHPEvent"},
    {0xB1003, "TVXValidateReboundHPEvent"},
    {0xB1004, "TVXValidateLockHPEvent"},
    {0xB1005, "TVXValidateHitHPEvent"},
    {0xB1006, "TVXValidateMirrorPropEvent"},
    {0xB1007, "TVXValidatePropertyEvent"},
    {0xB1008, "TVXValidateHPEvent"},
    {0xB1009, "TVXValidateMPEvent"},
    {0xB100A, "TVXValidateResultEvent"},
    {0xB100B, "TVXValidateSoloEvent"},
    {0xB100C, "TVXValidateSkill"},
};

class StoredRuleClasses : public testing::Test {
protected:
    // The rules have to be registered before the codec collects the types, or it would not find
    // them. Googletest builds a new fixture for each test, so the registration is repeated within
    // one process and must bear that.
    StoredRuleClasses() {
        RegisterBattleRules();
        codec.RegistAssembly();
    }

    MessageFactoryGenerator codec;
};

TEST_F(StoredRuleClasses, HaveExactlyTheAgreedIds) {
    std::vector<std::pair<int, std::string>> described;
    for (const Type* type : ReflectionUtil::AllTypes()) {
        const int id = codec.GetTypeID(*type);
        // An ID of 0 marks a type without a stored form. Types of other namespaces are left aside,
        // even if they have an ID.
        if (id != 0 && type->FullName().starts_with(kSpace))
            described.emplace_back(id, type->FullName().substr(kSpace.size()));
    }
    // Pairs sort by ID first, and the comparison heeds the order. New entries in the list must
    // therefore be put in by ascending ID.
    std::ranges::sort(described);
    EXPECT_THAT(described, testing::ContainerEq(kClasses));
}

TEST_F(StoredRuleClasses, ReadBackAllThatTheyWrite) {
    test::SampleMaker maker;
    for (const auto& [id, name] : kClasses) {
        SCOPED_TRACE(name);
        const Bytes written = IOUtil::ObjectToBin(&codec, maker.Make(Require(codec.GetType(id))).To<IExternalizable>());
        MemoryStream stream(written);
        // The reader is not told which class to expect: it has to find that out from the ID in the
        // stream.
        const auto copy = InputStream(stream, &codec).GetExtAny();
        // Bytes left over would mean that the class reads less than it writes, which would shift
        // whatever follows it in a longer stream.
        EXPECT_EQ(stream.Remaining(), 0u);
        // Comparing the two written forms needs no equality operator on the classes, and hex makes
        // a difference readable.
        EXPECT_EQ(test::ToHex(IOUtil::ObjectToBin(&codec, copy.get())), test::ToHex(written));
    }
}

}  // namespace
}  // namespace tarvex::battle
