/*
 * Checks the comma-separated text form of values in both directions. CheckText compares the
 * written text and then reads it back with "next" behind it, which shows that a read takes exactly
 * its own part and no more. The later tests cover objects tagged with a type id, and input that is
 * loose, short or impossible.
 */
#include "core/io/text_stream.h"

#include <gmock/gmock.h>

#include "support/caravan.h"

namespace tarvex::test {
namespace {

template <class T>
void CheckText(const T& value, const std::string& expected) {
    std::string text;
    TextOutputStream(text).Put(value);
    EXPECT_EQ(text, expected);
    TextInputStream in(expected + "next");
    EXPECT_EQ(in.Read<T>(), value);
    EXPECT_EQ(in.GetNext(), "next");
}

TEST(TextStream, EndsEveryValueWithAComma) {
    CheckText(-12, "-12,");
    CheckText(std::uint8_t{200}, "200,");
    CheckText(~std::uint64_t{0}, "18446744073709551615,");
    CheckText(true, "True,");
    CheckText(2.5f, "2.5,");
    CheckText(1e-5, "1E-05,");
    // A text is its length, a comma, the characters and a closing comma, so an empty one leaves
    // two commas in a row.
    CheckText(std::string(), "0,,");
    // The length counts UTF-16 units, in which the emoji takes two: 1 + 1 + 1 + 2 = 5. The length
    // also lets a text contain commas.
    CheckText(std::string("a,关😀"), "5,a,关😀,");
    CheckText(Bytes{}, "0,");
    // The count 3 is followed by a text of length 5, "1,2,3".
    CheckText(Bytes{1, 2, 3}, "3,5,1,2,3,");
    CheckText(std::vector<int>{7, 8}, "2,7,8,");
}

TEST(TextStream, CarriesTypeTaggedObjects) {
    const MessageFactoryGenerator types = CaravanTypes();
    std::string text;
    TextOutputStream(text, &types).PutExt(MakeRef<Silk>());
    // 18 is 0x12, the type id of Silk.
    EXPECT_EQ(text, "18,1,0,,0,");
    EXPECT_EQ(TextInputStream(text, &types).GetExtAny<Silk>()->Label, "");
}

TEST(TextStream, ReadsLooseFlagsAndShortTextsButNothingImpossible) {
    TextInputStream in(" tRUE ,0,7,4,ab");
    EXPECT_TRUE(in.GetBool());
    EXPECT_FALSE(in.GetBool());
    EXPECT_TRUE(in.GetBool());
    // Four characters are announced but two are there, so the rest is filled with zeros. The next
    // read finds no length at all and fails.
    EXPECT_EQ(in.GetUTF(), std::string("ab\0\0", 4));
    EXPECT_THROW(in.GetUTF(), FormatException);

    EXPECT_THROW(TextInputStream("256,").GetU8(), Exception);
    // Lengths that are negative or far beyond the input must fail instead of being padded.
    for (const char* text : {"-1,", "2000000000,a,"}) {
        EXPECT_THROW(TextInputStream(text).GetUTF(), IOException);
        EXPECT_THROW(TextInputStream(text).GetBytes(), IOException);
    }
    // One byte is announced, but the text "1,2" holds two numbers.
    EXPECT_THROW(TextInputStream("1,3,1,2,").GetBytes(), OutOfRangeException);
}

}  // namespace
}  // namespace tarvex::test
