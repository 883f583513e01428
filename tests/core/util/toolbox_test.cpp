/*
 * Covers a mixed set of helpers: text and list utilities, array indexes, formula operators, an
 * intrusive list, file copies, MD5 and a report on reflected types. The tests are independent of
 * one another. Several pin results that differ from what the standard library would give, such as
 * the order of NaN or division by zero, and those that need files work in a temporary folder.
 */
#include <gmock/gmock.h>

#include "core/io/memory_stream.h"
#include "core/reflection/describe.h"
#include "core/util/cfiles.h"
#include "core/util/check_code_struct.h"
#include "core/util/cmd5.h"
#include "core/util/cutils.h"
#include "core/util/fast_link_list.h"
#include "core/util/formula_helper.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

using testing::ElementsAre;
using testing::StrEq;
using testing::ThrowsMessage;

TEST(CUtils, WritesHexSizeTimeAndListTexts) {
    // An odd number of digits is padded with a leading zero, and the output is in upper case.
    EXPECT_EQ(CUtils::BinToHex(CUtils::HexToBin("aBC")), "0ABC");
    EXPECT_THROW(CUtils::HexToBin("zz"), FormatException);
    using Case = std::pair<std::int64_t, const char*>;
    // A unit is used from 11 of it upwards, so 11263 stays in bytes. The digits after the dot are
    // the remainder counted in the next smaller unit, not a decimal fraction: 13094912 is 12 m and
    // 500 k.
    for (const auto& [bytes, text] :
         {Case{-5, "-5b"}, {11263, "11263b"}, {11264, "11.0k"}, {13094912, "12.500m"}, {11LL << 40, "11.0t"}}) {
        EXPECT_EQ(CUtils::ToBytesSizeString(bytes), text);
    }
    // 90125 seconds are 25 hours, 2 minutes and 5 seconds. The hours do not roll over into days.
    EXPECT_EQ(CUtils::FormatTime(90'125, "hh:mm:ss"), "25:02:05");
    EXPECT_EQ(CUtils::FormatTime(DateTime(2026, 3, 4, 5, 6, 7), "YY/MM/DD hh:mm:ss"), "2026/03/04 05:06:07");
    // The list puts its separator inside the closing bracket, whereas the map below puts it
    // between the bracketed entries.
    EXPECT_EQ(CUtils::ListToString(std::vector{"a", "b"}, ",", "[", "]"), "[a,][b]");
    EXPECT_EQ(CUtils::MapToString(HashMap<int, float>{{2, 0.5f}, {1, 3}}, "=", ";", "<", ">"), "<2=0.5>;<1=3>");
}

TEST(CUtils, ClonesElementsAndKeepsGaps) {
    struct Item {
        Ref<Item> Clone() const { return MakeRef<Item>(*this); }
        int id;
    };
    const std::optional list = std::vector<Ref<Item>>{MakeRef<Item>(Item{7}), nullptr};
    const auto copy = CUtils::CloneList(list).value();
    // The clone is a new object with the same id, and the null entry keeps its place so that
    // indexes still match.
    EXPECT_TRUE(copy[0] != (*list)[0] && copy[0]->id == 7 && !copy[1]);
    EXPECT_NE(CUtils::CloneMap(HashMap<int, Ref<Item>>{{1, copy[0]}}).At(1), copy[0]);
}

TEST(CUtils, RemovesByValueAndClampsIndexes) {
    std::vector list = {1, 2, 1, 3};
    int tested = 0;
    CUtils::RemoveAll(list, [&](int) { return ++tested == 2; });  // Hits the later 1 and removes the earlier.
    EXPECT_THAT(list, ElementsAre(2, 1, 3));
    // The 9 is not in the list and is ignored. The list itself changes, and the lines below build
    // on its new content of 2 and 3.
    EXPECT_THAT(CUtils::RemoveAll(list, std::vector{1, 9}), ElementsAre(2, 3));
    EXPECT_THAT(CUtils::ArrayLink(list, {4}), ElementsAre(2, 3, 4));
    // Too large an index gives the last element, 3, and a negative one the first, 2, hence 3 * 10
    // + 2.
    EXPECT_EQ(CUtils::GetMinOrMax(list, 9) * 10 + CUtils::GetMinOrMax(list, -1), 32);
    EXPECT_EQ(CUtils::GetMinOrMax(std::vector<int>(), 0), 0);
}

TEST(CUtils, FlattensIndexesRowByRow) {
    const int ranks[] = {2, 3, 4};
    // 1 * 12 + 1 * 4 + 3 = 19, with the last index running fastest.
    EXPECT_EQ(CUtils::GetArrayTotalIndex(ranks, std::vector{1, 1, 3}), 19);
    EXPECT_THAT(CUtils::GetArrayRankIndex(ranks, 19), ElementsAre(1, 1, 3));
    // 24 is one past the end. This function carries it into the first index without a check, while
    // GetArrayIndex below throws.
    EXPECT_THAT(CUtils::GetArrayRankIndex(ranks, 24), ElementsAre(2, 0, 0));
    EXPECT_THAT([&] { CUtils::GetArrayIndex(ranks, 24); }, ThrowsMessage<Exception>(StrEq(" Array Out of index 24")));
}

TEST(FormulaHelper, ComparesInATotalOrderAndCalculatesWithoutTrapping) {
    const auto outcomes = [](float a, float b) {
        std::string text;
        // The digits stand for ==, !=, <, <=, > and >= in this order, as the outcomes of 2 against
        // 1 show.
        for (int op = 0; op < 6; ++op) text += FormulaHelper::Compare(a, NumericComparisonOP(op), b) ? '1' : '0';
        return text;
    };
    EXPECT_EQ(outcomes(2, 1), "010011");
    // Unlike in IEEE comparison, NaN equals itself and sorts below negative infinity.
    EXPECT_EQ(outcomes(NAN, NAN), "100101");
    EXPECT_EQ(outcomes(NAN, -INFINITY), "011100");

    EXPECT_EQ(FormulaHelper::Calculate(-7, NumericOP::DIV, 0), 0);
    // A zero divisor gives 0 for a division but hands back the dividend for a remainder.
    EXPECT_EQ(FormulaHelper::Calculate(-7, NumericOP::MOD, 0), -7);
    EXPECT_EQ(FormulaHelper::Calculate(INT32_MIN, NumericOP::DIV, -1), INT32_MIN);
    EXPECT_EQ(FormulaHelper::Calculate(-7.5f, NumericOP::MOD, 2.0f), -1.5f);
    EXPECT_THAT([] { FormulaHelper::Calculate(true, BooleanOP(9), true); },
                ThrowsMessage<Exception>(StrEq("BooleanOP未识别的操作数: 9")));
    EXPECT_EQ(FormulaHelper::ToString(BooleanOP::XOR) + FormulaHelper::ToString(NumericOP(-1)), "异或 nop ");
}

TEST(FastLinkList, KeepsItsLinksThroughRemovalAndDestruction) {
    struct Node : FastLinkNode {};
    FastLinkList<Node> list, other;
    // The nodes are declared after the lists and die before them, each unlinking itself from the
    // list it is still in.
    Node a, c;
    list.Add(a);
    {
        Node b;
        list.Add(b);
        list.Add(c);
        EXPECT_EQ(std::ranges::distance(list), 3);
    }
    // The destructor of b joined its neighbours and lowered the count.
    EXPECT_TRUE(a.Next() == &c && c.Prev() == &a && list.Count() == 2);
    // A node holds its own links and can be in one list only. It must leave the first before
    // another accepts it, as it does after Clear below.
    EXPECT_THROW(other.Add(a), InvalidOperationException);
    EXPECT_THROW(other.Remove(a), InvalidOperationException);
    list.Remove(c);
    EXPECT_EQ(list.Last(), &a);
    list.Clear();
    other.Add(a);
    EXPECT_TRUE(list.IsEmpty() && !list.Head() && !list.Last() && other.Contains(a));
}

TEST(CFiles, CopiesATreeThroughAFilterWithoutOverwriting) {
    const test::TempFolder folder;
    // Each file contains its own name, so the content later tells which source a copy came from.
    for (const char* name : {"in/z.txt", "in/a/b.txt", "in/a/skip.tmp"}) folder.Write(name, name);
    AtomicInteger progress;
    const auto skipTemporary = [](const CFiles::Path& file, bool& ignore) { ignore = file.extension() == ".tmp"; };
    CFiles::DirectoryCopy(folder.Path("in"), folder.Path("out"), true, skipTemporary, &progress);

    // The files of a folder are listed before those of its subfolders.
    EXPECT_THAT(CFiles::listAllFiles(folder.Path("out")),
                ElementsAre(folder.Path("out/z.txt"), folder.Path("out/a/b.txt")));
    EXPECT_EQ(progress.Value(), 3);
    // The earlier copy of z.txt is in the way, and the copy refuses to replace it.
    EXPECT_THROW(CFiles::DirectoryCopy(folder.Path("in"), folder.Path("out"), false), IOException);
    EXPECT_THROW(CFiles::DirectoryCopy(folder.Path("absent"), folder.Path("out"), false), IOException);
    CFiles::FileCopy(folder.Path("in/z.txt"), folder.Path("out/a/b.txt"), true);
    EXPECT_EQ(folder.Read("out/a/b.txt"), "in/z.txt");
}

TEST(CMD5, MatchesThePublishedDigests) {
    EXPECT_EQ(CMD5::CalculateMD5(ByteView()), "d41d8cd98f00b204e9800998ecf8427e");
    MemoryStream stream(AsBytes("xabc"));
    // Hashing starts at the current position, so the digest is that of "abc".
    stream.SetPosition(1);
    EXPECT_EQ(CMD5::CalculateMD5(stream), "900150983cd24fb0d6963f7d28e17f72");
    const test::TempFolder folder;
    EXPECT_EQ(CMD5::CalculateFileMD5(folder.Write("a", std::string(1'000'000, 'a'))),
              "7707d6ae4e027c70eea2a935c2296f21");
}

TEST(CheckCodeStruct, ListsMembersOfTheWantedTypes) {
    struct Weapon : Object {};
    struct Sword : Weapon {};
    struct Soldier : Object {
        Ref<Weapon> Spare() const { return sword; }
        Ref<Sword> sword;
        int age = 0;
    };
    Class<Weapon>("Report.Weapon");
    Class<Sword, Weapon>("Report.Sword");
    Class<Soldier>("Report.Soldier")
        .Property("Spare", &Soldier::Spare)
        .Field("age", &Soldier::age)
        .Field("sword", &Soldier::sword);
    // Sword is listed because it derives from the wanted Weapon, while age is left out. The field
    // comes before the property although it was registered after it.
    EXPECT_EQ(CheckCodeStruct(TypeOf<Soldier>(), {&TypeOf<Weapon>()}).GenInfo(),
              "Report.Soldier\n\tsword : Sword\nReport.Soldier\n\tSpare : Weapon\n");
}

}  // namespace
}  // namespace tarvex
