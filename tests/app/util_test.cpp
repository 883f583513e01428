/*
 * Pins down the exact results of small helpers for text, numbers, streams and scene objects, above
 * all for odd input. The helpers differ in how they answer a bad value: some log it, some return
 * nothing and some throw, and callers depend on which. The stream tests pack records into one
 * report and send it through gzip and back. The last two tests need a running engine, since they
 * work on live entities.
 */
#include "app/util/list_extensions.h"
#include "app/util/scene_roots.h"
#include "app/util/string_utils.h"
#include "app/util/transform_extensions.h"
#include "platform/engine/render/particles.h"
#include "support/engine/engine_test.h"

namespace tarvex::app {
namespace {

using testing::ElementsAre;
using testing::Optional;

// An empty piece is skipped by SplitToIntArray but spoils the whole answer of ParseIntArray. The
// final check allows exactly two errors for the whole test, so most of these failures are silent.
TEST(StringUtils, ReadsListsEachWithItsOwnAnswerToABadPiece) {
    const test::LogCapture log;
    EXPECT_THAT(StringExtensions::SplitToIntArray("1,,2"), ElementsAre(1, 2));
    EXPECT_THAT(StringExtensions::SplitToIntArray("1,x"), ElementsAre());
    EXPECT_FALSE(StringUtils::ParseIntArray("1,,2"));
    EXPECT_FALSE(StringUtils::ParseIntArray(""));
    EXPECT_THAT(StringUtils::ParseIntArrayFirst("(3,5);(7,9)"), Optional(ElementsAre(3, 7)));
    EXPECT_FALSE(StringUtils::ParseIntArrayFirst("(3,5);"));
    EXPECT_THROW(StringUtils::ParseNumberArray("1.5,x"), FormatException);
    // Reading stops at the first bad piece, so 6 is lost, and the repeated 4 appears once.
    EXPECT_THAT(StringUtils::ParseIntList("4,4,5,x,6", true), ElementsAre(4, 5));
    EXPECT_EQ(StringExtensions::ParseToInt("abc"), INT32_MIN);
    EXPECT_THAT(log.Errors(), ElementsAre(testing::_, "转换数据格式错误 value=abc"));
}

TEST(StringUtils, FindsTheNumberAtTheEnd) {
    const std::tuple<const char*, bool, int> cases[] = {{" hero12 ", true, 12}, {"123", true, 123}, {"a-4", true, -4},
                                                        {"将7", true, 7},       {"hero", false, 0}, {" ", false, 0}};
    for (const auto& [text, found, expected] : cases) {
        // Starts at a value no case expects, so the check shows that a failed search writes 0 and
        // does not leave the variable untouched.
        int32_t number = 99;
        EXPECT_EQ(StringExtensions::TryGetSurfixNum(text, number), found) << text;
        EXPECT_EQ(number, expected) << text;
    }
}

TEST(StringUtils, WritesNumbersAndLists) {
    const std::pair<double, const char*> cases[] = {
        {3.456, "3.46"}, {0, "0"}, {0.05, "0.05"}, {10.1, "10.1"}, {100, "100"}};
    for (const auto& [value, text] : cases) EXPECT_EQ(StringUtils::FormatDoubleDisplay(value), text);
    // The flag makes the size count as bits: 12288 / 8 / 1024 = 1.5. The next line shows that
    // whole megabytes are rounded down.
    EXPECT_EQ(StringExtensions::ToKB(int64_t{12288}, true), "1.50000KB");
    EXPECT_EQ(StringExtensions::ToMB(3 * 1048576 - 1), "2MB");
    // A comma is added only once there is text before it. The leading empty item therefore
    // vanishes, while the one after "a" leaves two commas in a row.
    EXPECT_EQ(StringUtils::ParseListToString({"", "a", "", "b"}), "a,,b");
    EXPECT_THAT(StringUtils::UnitqueList({"b", "", "a", "b"}), ElementsAre("b", "a"));
}

// Each record is preceded by its length in four bytes, highest byte first. A null stream is left
// out, but an empty one counts as a record of length 0, which makes two.
TEST(ReportStreams, JoinRecordsAndSurviveGzip) {
    const MemoryStream first(Bytes{7, 8, 9});
    const MemoryStream empty;
    const MemoryStream report = ListExtensions::ExtToMemoryStream({&first, nullptr, &empty});
    const Bytes zipped = ListExtensions::ExtGetCompressGZip(report);
    EXPECT_THAT(ListExtensions::ExtGetDecompressGZip(zipped).ToArray(), ElementsAre(0, 0, 0, 3, 7, 8, 9, 0, 0, 0, 0));
    EXPECT_EQ(ListExtensions::ExtGetStreamArrayCount(&report), 2);

    const test::LogCapture log;
    // A gzip header takes at least 10 bytes, so 12 bytes leave the data cut off right after its
    // start. This must be logged and not thrown.
    ListExtensions::ExtGetDecompressGZip(ByteView(zipped).first(12));
    EXPECT_EQ(log.Errors().size(), 1u);
}

TEST(ReportStreams, RefuseMoreThanABattleLeaves) {
    const test::LogCapture log;
    // One byte more than 64 MiB of zeros packs into very little, so the limit has to apply to the
    // unpacked size. The result is empty, not cut to the limit.
    const Bytes bomb = ListExtensions::ExtGetCompressGZip(MemoryStream(Bytes((64 << 20) + 1)));
    EXPECT_EQ(ListExtensions::ExtGetDecompressGZip(bomb).Length(), 0u);
    EXPECT_EQ(log.Errors().size(), 1u);
}

TEST(ReportStreams, CountNoRecordsWhenMalformed) {
    const test::LogCapture log;
    // The cases are a length that is cut off, a length beyond the data, and a negative one. The
    // last is -4, which added to the 4 bytes of the length itself would leave a reader on the same
    // spot forever.
    for (const Bytes& bytes : {Bytes{0, 0}, Bytes{0, 0, 0, 5, 1, 2}, Bytes{0xFF, 0xFF, 0xFF, 0xFC}}) {
        const MemoryStream stream(bytes);
        EXPECT_EQ(ListExtensions::ExtGetStreamArrayCount(&stream), 0);
    }
}

using Transforms = test::EngineTest;

TEST_F(Transforms, MeasureAnglesAndOnlyEffectsThatPlay) {
    // Angles are compared after wrapping into a full turn, and the ends may come in either order.
    // So -30 counts as 330, which lies between 300 and 340, and 390 counts as 30.
    EXPECT_TRUE(TransformExtensions::IsZInRange({0, 0, -30}, 340, 300));
    EXPECT_TRUE(TransformExtensions::IsZInRange({0, 0, 390}, 20, 40));
    EXPECT_FALSE(TransformExtensions::IsZInRange({0, 0, 50}, 20, 40));

    engine::Entity& effect = engine::Entity::Create("Effect");
    engine::Particles& sparks = engine::Entity::Create("Sparks", &effect).Add<engine::Particles>();
    sparks.Duration = 2;
    sparks.StartDelay = 0.5f;
    // The time is found on a child entity and adds the delay to the duration: 0.5 + 2. Once the
    // particles stop they no longer count.
    EXPECT_EQ(TransformExtensions::GetLifeTime(effect), 2.5f);
    sparks.Stop();
    EXPECT_EQ(TransformExtensions::GetLifeTime(effect), 0);
}

using Roots = test::EngineTest;

TEST_F(Roots, OnlyTheConstantOnesOutlastABattle) {
    using engine::Entity;
    const engine::Handle<Entity> city = SceneRoots::GetRoot("ConstMainCity"), loot = SceneRoots::GetRoot("LootItem");
    SceneRoots::clearBattle();
    // Asks for the same root before any frame has run. It must get a new entity, not the one just
    // cleared, or nextLoot would be gone after the frames below.
    const engine::Handle<Entity> nextLoot = SceneRoots::GetRoot("LootItem");
    RunFrames();
    EXPECT_TRUE(city && !loot && nextLoot);
}

}  // namespace
}  // namespace tarvex::app
