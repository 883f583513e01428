#include "core/text/strings.h"

#include <gmock/gmock.h>

#include "core/text/unicode.h"

namespace tarvex {
namespace {

using testing::ElementsAre;

TEST(Strings, SplitsWithOrWithoutEmptyPieces) {
    EXPECT_THAT(Split(",a,, b", ','), ElementsAre("", "a", "", " b"));
    EXPECT_THAT(Split(",a,, b", ',', EmptyPieces::Drop), ElementsAre("a", " b"));
    EXPECT_THAT(Split("", ','), ElementsAre(""));
    EXPECT_THAT(SplitAny("{a,b}", ",{}"), ElementsAre("", "a", "b", ""));
    EXPECT_THAT(SplitLines("a\r\n\rb\nc\n"), ElementsAre("a", "", "b", "c"));
    EXPECT_EQ(ReplaceAll("aaa", "aa", "aab"), "aaba");
    EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
}

TEST(Strings, TrimsAndFoldsCaseWithoutHarmingWideCharacters) {
    EXPECT_EQ(Trim("\t\u3000 a b\u00A0\r\n"), "a b");
    EXPECT_EQ(Trim(" 你 "), "你");  // Its last byte is that of a no-break space.
    EXPECT_EQ(Trim(" \u3000"), "");
    EXPECT_EQ(ToUpper("a你z"), "A你Z");
    EXPECT_TRUE(EndsWithIgnoreCase("a.MPQ", ".mpq"));
    EXPECT_FALSE(EndsWithIgnoreCase("q", ".mpq") || StartsWithIgnoreCase("a", "ab"));
}

TEST(Strings, FindsOnlyWholeParentSegments) {
    for (const char* path : {"..", "../a", "a/..", "a\\..\\b"}) EXPECT_TRUE(HasParentSegment(path)) << path;
    for (const char* path : {"", "a..b", "a/.../b", "./..a"}) EXPECT_FALSE(HasParentSegment(path)) << path;
}

TEST(Unicode, CountsUtf16UnitsAndReplacesWhatIsMalformed) {
    EXPECT_EQ(ToUtf16("a汉😀"), u"a汉😀");
    EXPECT_EQ(ToUtf8(u"a汉😀"), "a汉😀");
    EXPECT_EQ(Utf16Length("a汉😀"), 4u);
    EXPECT_EQ(Utf16Substring("a汉😀", 1, 2), "汉\uFFFD");
    EXPECT_EQ(Utf16Substring("a", 5), "");
    EXPECT_EQ(ToUtf16("\xFF汉\xC0\x80z\xE6"), u"\uFFFD汉\uFFFD\uFFFDz\uFFFD");
}

}  // namespace
}  // namespace tarvex
