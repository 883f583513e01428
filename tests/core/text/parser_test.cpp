#include "core/text/parser.h"

#include <gmock/gmock.h>

#include "core/reflection/describe.h"
#include "core/text/properties.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

using testing::ElementsAre;
using testing::Pair;

enum class Side { None, Left, Right, Both };

struct Options {
    static inline int Shared = 0;
    int Width = 1;
    float Scale = 1;
    Side Facing = Side::Left;
    std::string Title = "old";
};

struct Cell {
    int row = 0;
};

class ParserTest : public testing::Test {
    void SetUp() override {
        Enum<Side>("ParserTest.Side",
                   {{"None", Side::None}, {"Left", Side::Left}, {"Right", Side::Right}, {"Both", Side::Both}});
        Class<Options>("ParserTest.Options")
            .StaticField("Shared", &Options::Shared)
            .Field("Width", &Options::Width)
            .Field("Scale", &Options::Scale)
            .Field("Facing", &Options::Facing)
            .Field("Title", &Options::Title);
    }
};

TEST_F(ParserTest, ReadsEachKindAndWritesItsPlainForm) {
    const struct {
        const Type& type;
        const char* text;
        const char* written;
    } cases[] = {
        {TypeOf<bool>(), " tRue", "True"},
        {TypeOf<std::int8_t>(), "-128", "-128"},
        {TypeOf<std::int64_t>(), "-9007199254740993", "-9007199254740993"},
        {TypeOf<std::uint64_t>(), "18446744073709551615", "18446744073709551615"},
        {TypeOf<float>(), "2.675", "2.68"},
        {TypeOf<double>(), "16777217", "16777216.00"},
        {TypeOf<Value>(), " a ", " a "},
        {TypeOf<Side>(), "RIGHT", "Right"},
        {TypeOf<Side>(), "left, right", "Both"},
        {TypeOf<Side>(), "1", "Left"},
        {TypeOf<Side>(), "9", ""},
        {TypeOf<Array<int>>(), "1,,2", "1,2"},
        {TypeOf<Array<std::string>>(), "a, b", "a, b"},
        {TypeOf<Array<Side>>(), "up,left", "None,Left"},
        {TypeOf<std::vector<int>>(), "1,,3", "1,0,3"},
        {TypeOf<Array2D<int>>(), " { 1 ,2 } ,\n{3} ", "{1,2},{3,0}"},
    };
    for (const auto& c : cases) {
        const Value value = Parser::StringToObject(c.text, c.type);
        ASSERT_FALSE(value.IsNull()) << c.text;
        EXPECT_EQ(Parser::ObjectToString(value), c.written);
    }
}

TEST_F(ParserTest, TellsNoValueFromABadOne) {
    using Case = std::pair<const char*, const Type*>;
    for (const auto& [text, type] : {Case{"", &TypeOf<std::string>()},
                                     {"up", &TypeOf<Side>()},
                                     {"1,2", &TypeOf<Array2D<int>>()},
                                     {"1", &TypeOf<char16_t>()},
                                     {"1", &TypeOf<std::vector<float>>()},
                                     {"1", &TypeOf<Options>()}}) {
        EXPECT_TRUE(Parser::StringToObject(text, *type).IsNull()) << type->FullName();
    }
    for (const auto& [text, type] : {Case{"abc", &TypeOf<int>()},
                                     {"256", &TypeOf<std::uint8_t>()},
                                     {"yes", &TypeOf<bool>()},
                                     {"1,x", &TypeOf<Array<int>>()},
                                     {"{1},{2,3}", &TypeOf<Array2D<int>>()}}) {
        EXPECT_THROW(Parser::StringToObject(text, *type), FormatException) << text;
    }
}

TEST_F(ParserTest, AnAdapterServesItsTypeAlsoInsideArrays) {
    struct CellParser : Parser::ParserAdapter {
        CellParser() : ParserAdapter(TypeOf<Cell>()) {}
        Value StringToObject(std::string_view text) const override { return ToValue(Cell{text[0] - 'A'}); }
        std::optional<std::string> ObjectToString(const Value& obj) const override {
            return "r" + std::to_string(obj.As<Cell>().row);
        }
    };
    Parser::RegistParser(MakeRef<CellParser>());
    EXPECT_EQ(Parser::ObjectToString(ToValue(Parser::StringToObject<Array<Cell>>("B,D"))), "r1,r3");
}

TEST_F(ParserTest, PropertiesFillFieldsByName) {
    Properties table;
    table.ParseText("Shared=5\nWidth=640\nScale=\nFacing=up\nTitle=\nUnknown=1");
    const Value options = ToValue(Options());
    table.LoadFields(options);
    const auto loaded = options.As<Options>();
    EXPECT_EQ(std::tie(Options::Shared, loaded.Width, loaded.Scale, loaded.Facing, loaded.Title),
              std::tuple(5, 640, 0.0f, Side::None, ""));

    table.ParseText("Shared=6\nWidth=wide");
    table.LoadStaticFields(TypeOf<Options>());
    EXPECT_EQ(Options::Shared, 6);
    EXPECT_THROW(table.LoadFields(options), FormatException);
}

TEST(Properties, ReadsLinesCommentsAndContinuations) {
    Properties table;
    EXPECT_EQ(table.ParseText("a = 1\r\n # b = 2\nui.c=x=y\nd\ne = first \\\n  second\na=2\nf=dropped\\"), 4);
    EXPECT_THAT(table, ElementsAre(Pair("a", "2"), Pair("ui.c", "x=y"), Pair("e", "first second")));
    EXPECT_THAT(table.SubProperties("ui."), ElementsAre(Pair("c", "x=y")));

    table.AddAll(std::vector<std::pair<std::string, std::string>>{{"a", "3"}, {"a", "4"}});
    EXPECT_EQ(table.Get("a"), "3,4");
}

TEST(Properties, LoadsAResourceOrNothing) {
    const test::TempFolder folder;
    EXPECT_EQ(Properties::LoadFromResource(folder.Write("p", "\xEF\xBB\xBFk: v"), ":").value().Get("k"), "v");
    EXPECT_FALSE(Properties::LoadFromResource(folder.Path("absent")));
}

}  // namespace
}  // namespace tarvex
