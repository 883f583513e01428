#include "core/text/number_text.h"

#include <cmath>

#include <gmock/gmock.h>

#include "core/text/format.h"
#include "core/util/error.h"

namespace tarvex {
namespace {

TEST(NumberText, WritesEachFormat) {
    const struct {
        FormatArg value;
        const char* format;
        const char* text;
    } cases[] = {
        {20.0f, "", "20"},
        {0.1f, "", "0.1"},
        {-2.5f, "", "-2.5"},
        {-0.0f, "", "0"},
        {1234567.0f, "", "1234567"},
        {12345678.0f, "", "1.234568E+07"},
        {12345665.0f, "", "1.234566E+07"},
        {0.0001f, "", "0.0001"},
        {0.00001f, "", "1E-05"},
        {0.1 + 0.2, "", "0.3"},
        {1e15, "", "1E+15"},
        {1e-300, "", "1E-300"},
        {1234.5, "G2", "1.2E+03"},
        {NAN, "F", "NaN"},
        {-INFINITY, "", "-Infinity"},
        {2.675f, "F", "2.68"},
        {1.005, "F", "1.01"},
        {0.125f, "F", "0.13"},
        {-0.5f, "F", "-0.50"},
        {-0.004f, "F", "0.00"},
        {0.0004f, "F", "0.00"},
        {0.005f, "F", "0.01"},
        {99.999f, "F", "100.00"},
        {123456789.0f, "F", "123456800.00"},
        {1.5f, "F5", "1.50000"},
        {2.5, "F0", "3"},
        {1234.5, "N", "1,234.50"},
        {0.256, "P0", "26 %"},
        {3.456, "0.00", "3.46"},
        {2.0, "0.##", "2"},
        {10.1, "0.##", "10.1"},
        {0.05, "#.##", ".05"},
        {0.125, "0.0%", "12.5%"},
        {1234567, "#,0", "1,234,567"},
        {-100000, "#,0", "-100,000"},
        {0, "#,0", "0"},
        {7, "00", "07"},
        {-5, "D3", "-005"},
        {1200, "d", "1200"},
        {-1, "X8", "FFFFFFFF"},
        {171, "x4", "00ab"},
        {INT64_MIN, "", "-9223372036854775808"},
        {UINT64_MAX, "", "18446744073709551615"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.value.Text(c.format), c.text) << c.format;
    EXPECT_THROW(NumberText(1.5, "D"), FormatException);
}

TEST(NumberText, ReadsWholeIntegersWithinRange) {
    EXPECT_EQ(TryParse<int>(" +12\r\n"), 12);
    EXPECT_EQ(TryParse<int>("-2147483648"), INT32_MIN);
    EXPECT_EQ(TryParse<std::int64_t>("-9223372036854775808"), INT64_MIN);
    EXPECT_EQ(TryParse<std::uint8_t>("255"), 255);
    EXPECT_FALSE(TryParse<std::uint8_t>("256") || TryParse<std::uint32_t>("-1"));
    for (const char* bad : {"", "-", "+-1", "1 2", "1.0", "1,000", "0x1", "2147483648"})
        EXPECT_FALSE(TryParse<int>(bad)) << bad;
    EXPECT_EQ(TryParse<bool>(" tRUE "), true);
    EXPECT_THROW(Parse<bool>("1"), FormatException);
    EXPECT_EQ(ParseHex("ff00Aa01"), 0xFF00AA01);
    EXPECT_FALSE(TryParseHex("100000000"));
}

TEST(NumberText, ReadsRealsStrictlyOrLeniently) {
    constexpr std::nullopt_t none = std::nullopt;
    const struct {
        const char* text;
        std::optional<float> strict, lenient;
    } cases[] = {
        {" 1,234.5 ", 1234.5f, 1234.5f},
        {"-.5e1", -5, -5},
        {"1e-60", 0, 0},
        {"-Infinity", -INFINITY, -INFINITY},
        {"(2)", none, -2},
        {"3-", none, -3},
        {"¤4", none, 4},
        {"(-2)", none, none},
        {"1e60", none, none},
        {"inf", none, none},
        {"1.2,3", none, none},
        {"1e", none, none},
        {".", none, none},
        {"", none, none},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TryParse<float>(c.text), c.strict) << c.text;
        EXPECT_EQ(TryParseLenient(c.text), c.lenient) << c.text;
    }
}

TEST(FormatText, FillsPlaceholders) {
    struct Hero {
        std::string ToString() const { return "关羽"; }
    };
    EXPECT_EQ(FormatText("{1}-{0}{1}", "x", 'y'), "y-xy");
    EXPECT_EQ(FormatText("{{{0}}}", true), "{True}");
    EXPECT_EQ(FormatText("[{0,4}|{0,-3:F1}|{1,6:#,0}]", Hero(), 1200), "[  关羽|关羽 | 1,200]");
    EXPECT_EQ(FormatText("{0}|{1}", std::optional<std::string>(), std::optional(1.5f)), "|1.5");
    EXPECT_EQ(FormatText("plain"), "plain");
    for (const char* bad : {"{1}", "{-1}", "{}", "{a}", "{0", "0}", "{0,x}", "{0,2000000000}"}) {
        EXPECT_THROW(FormatText(bad, 1), FormatException) << bad;
    }
}

}  // namespace
}  // namespace tarvex
