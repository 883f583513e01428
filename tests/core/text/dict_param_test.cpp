#include "core/text/dict_param.h"

#include <gmock/gmock.h>

#include "core/reflection/convert.h"
#include "support/log_capture.h"

namespace tarvex {
namespace {

struct Table : ForeignTable {
    std::vector<Value> Items() const override { return items; }
    std::vector<std::pair<Value, Value>> Entries() const override { return entries; }

    std::vector<Value> items;
    std::vector<std::pair<Value, Value>> entries;
};

TEST(DictParam, ConvertsWhatIsThereAndDefaultsWhatIsNot) {
    const DictParam p(
        R"({"one":1,"two":"2","yes":true,"no":"FALSE","low":2.5,"high":3.5,"nil":null,"big":9007199254740993,
                          "huge":1e19,"list":[1]})");
    EXPECT_EQ(std::tuple(p.GetInt("one"), p.GetInt("two"), p.GetInt("yes"), p.GetInt("low"), p.GetInt("high")),
              std::tuple(1, 2, 1, 2, 4));
    EXPECT_EQ(std::tuple(p.GetInt("nil", 7), p.GetInt("absent", 7), p.HasKey("nil")), std::tuple(0, 7, true));
    EXPECT_EQ(p.GetInt64("big"), 9007199254740993);
    EXPECT_EQ(p.GetString("one") + p.GetString("yes") + p.GetString("nil", "x") + p.GetString("low"), "1True2.5");
    EXPECT_EQ(std::tuple(p.GetBool("low"), p.GetBool("no", true), p.GetFloat("two"), p.GetDouble("yes")),
              std::tuple(true, false, 2, 1));

    EXPECT_THROW(p.GetInt("big"), OverflowException);
    EXPECT_THROW(p.GetInt64("huge"), OverflowException);
    EXPECT_THROW(p.GetBool("two"), FormatException);
    EXPECT_THROW(p.GetDouble("list"), InvalidCastException);
}

TEST(DictParam, AnythingButAnObjectLeavesItEmpty) {
    const test::LogCapture log;
    for (const auto& [text, result] :
         {std::pair<std::string, bool>{"[1]", true}, {"{oops", true}, {"", true}, {std::string(100'000, '['), false}}) {
        DictParam p(R"({"a":1})");
        EXPECT_EQ(p.Parse(text), result);
        EXPECT_TRUE(p.data.empty());
    }
    EXPECT_EQ(log.Errors().size(), 1u);
}

TEST(DictParam, WritesJsonInTheOrderRead) {
    const char* json = R"({"z":[1,2.5,null],"a":{"名":"\"q\""},"t":false})";
    EXPECT_EQ(DictParam(json).ToString(), json);
}

TEST(DictParam, TakesAScriptsTableByName) {
    DictParam::Describe();
    Table list, table;
    list.items = {0.1f};
    list.entries = {{1.0, 0.1f}};
    table.entries = {{"price", 6.0}, {"rates", &list}};
    const Value arguments[] = {&table};
    const Value p = TypeOf<DictParam>().Create(arguments);
    EXPECT_EQ(p.Call("GetInt", {"price", 0}).Integer(), 6);
    EXPECT_EQ(p.ToString(), R"({"price":6,"rates":[0.1]})");

    list.items = {&list};
    EXPECT_THROW(p.ToString(), FormatException);
    EXPECT_THROW(DictParam{list}, Exception);
}

TEST(DictParam, HoldingItselfIsAnError) {
    const auto p = MakeRef<DictParam>();
    p->data.Put("self", p);
    EXPECT_THROW(p->ToString(), InvalidOperationException);
    p->data.Clear();
}

}  // namespace
}  // namespace tarvex
