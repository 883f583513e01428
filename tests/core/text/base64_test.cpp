#include "core/text/base64.h"

#include <gtest/gtest.h>

#include "core/util/error.h"

namespace tarvex {

TEST(Base64, MatchesTheStandardVectors) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {"\xFB\xFF\xFE", "+//+"}};
    for (const auto& [plain, text] : cases) {
        EXPECT_EQ(ToBase64(AsBytes(plain)), text);
        EXPECT_EQ(FromBase64(text), ToBytes(plain));
    }
}

TEST(Base64, SkipsWhiteSpaceAndRefusesAnythingElse) {
    EXPECT_EQ(FromBase64(" Zm9v\r\nYg== "), ToBytes("foob"));
    for (const char* text : {"Zg", "Z===", "Zg=a", "Zm9-"}) EXPECT_THROW(FromBase64(text), FormatException) << text;
}

}  // namespace tarvex
