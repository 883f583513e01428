/*
 * Checks the cipher for Lua script files from both sides: known files must match byte for byte,
 * short texts must survive a round trip, and malformed files must raise an IOException.
 */
#include "platform/lua/script_cipher.h"

#include <gtest/gtest.h>

#include "core/util/error.h"
#include "support/hex.h"

namespace tarvex::lua {
namespace {

// The files below were enciphered by another XXTEA implementation, with the key "0123456789abSALT".
constexpr std::string_view kKeyPrefix = "0123456789ab";
// Stored little-endian this is 53 41 4c 54, "SALT", the four bytes that open the known files
// below; they complete the 12 characters of the prefix to the 16 bytes of an XXTEA key.
constexpr uint32_t kSalt = 0x544C4153;

TEST(ScriptCipher, AgreesWithAnotherImplementation) {
    const ScriptCipher cipher(kKeyPrefix);
    const Bytes plain = test::FromHex("53414c54dd08793ab288f555db078bd1d0422a65");
    EXPECT_EQ(AsText(cipher.Decipher(plain)), "return 6 * 7");
    EXPECT_EQ(cipher.Encipher(AsBytes("return 6 * 7"), kSalt), plain);
    EXPECT_EQ(AsText(cipher.Decipher(test::FromHex("53414c54cc12e28fc629e569"))), "x=1") << "behind a byte-order mark";
}

TEST(ScriptCipher, KeepsTextsOfEveryShortLength) {
    const ScriptCipher cipher(kKeyPrefix);
    // XXTEA needs at least two words, so lengths 0 to 13 cover texts that padding must bring up to
    // eight bytes as well as each remainder by four.
    for (std::string text; text.size() < 14; text += 'x')
        EXPECT_EQ(AsText(cipher.Decipher(cipher.Encipher(AsBytes(text), 7))), text);
}

TEST(ScriptCipher, RefusesWhatCannotBeAScriptFile) {
    const struct {
        const char* why;
        const char* hex;
    } cases[] = {{"empty", ""},
                 {"a block of one word", "53414c5400000000"},
                 {"a broken word", "53414c54cc12e28fc629e56900"},
                 {"9 bytes of padding in 8", "53414c5426ddddbde51befdf"},
                 {"padding that overlaps the mark", "53414c542663e5c47f95f889"}};
    for (const auto& c : cases)
        EXPECT_THROW(ScriptCipher(kKeyPrefix).Decipher(test::FromHex(c.hex)), IOException) << c.why;
    EXPECT_THROW(ScriptCipher("short"), ArgumentException);
}

}  // namespace
}  // namespace tarvex::lua
