/*
 * Pins the exact bytes that both byte orders and the bit sets produce. CheckRoundTrip writes one
 * fixed series, compares the hex, then rewinds and reads the values back in the order they were
 * written, because nothing in the stream marks where a value starts. The remaining tests cover the
 * edges: input that ends early, array bounds, counts beyond 16 bits and bit numbers beyond the
 * width.
 */
#include "core/io/byte_order.h"

#include <gmock/gmock.h>

#include "core/io/bit_set.h"
#include "support/streams.h"
#include "support/throws.h"

namespace tarvex::test {
namespace {

template <class Order>
void CheckRoundTrip(const char* hex) {
    MemoryStream stream;
    Order::PutU32(stream, 0x12345678);
    Order::PutS16(stream, -2);
    Order::PutF32(stream, 1.0f);
    Order::PutUTF(stream, "ab");
    Order::PutUTF(stream, "");
    Order::PutList(stream, std::vector{true, false}, [](Stream& to, bool item) { Order::PutBool(to, item); });
    EXPECT_EQ(ToHex(stream.View()), hex);

    stream.SetPosition(0);
    EXPECT_EQ(Order::GetU32(stream), 0x12345678u);
    EXPECT_EQ(Order::GetS16(stream), -2);
    EXPECT_EQ(Order::GetF32(stream), 1.0f);
    EXPECT_EQ(Order::GetUTF(stream), "ab");
    // An empty text is written as a bare count of 0 and comes back as nullopt, not as an empty
    // string.
    EXPECT_EQ(Order::GetUTF(stream), std::nullopt);
    EXPECT_EQ(Order::template GetList<bool>(stream, [](Stream& from) { return Order::GetBool(from); }),
              (std::vector{true, false}));
}

// 1.0f is 0x3F800000 and appears as 00 00 80 3F in both lines, while the integers and the counts
// change order.
TEST(ByteOrder, SwapsIntegersAndCountsButNeverFloats) {
    CheckRoundTrip<LittleEdian>("78 56 34 12 FE FF 00 00 80 3F 02 00 61 62 00 00 02 00 01 00");
    CheckRoundTrip<BigEdian>("12 34 56 78 FF FE 00 00 80 3F 00 02 61 62 00 00 00 02 01 00");
}

TEST(ByteOrder, IntegersReadOnesPastTheEndOfAStreamWhileFloatsFail) {
    MemoryStream little(FromHex("34"));
    MemoryStream big(FromHex("34"));
    // The values fit a -1 at the end of the stream that is ORed in as an int: 0x34 | (-1 << 8)
    // keeps 34 as the low byte, but (0x34 << 8) | -1 sets every bit.
    EXPECT_EQ(LittleEdian::GetU16(little), 0xFF34);
    EXPECT_EQ(BigEdian::GetU16(big), 0xFFFF);
    EXPECT_EQ(LittleEdian::GetS32(little), -1);
    EXPECT_EQ(ErrorOf([&] { BigEdian::GetF64(big); }), "EOF of stream");
}

TEST(ByteOrder, ArrayFormsAdvanceAndStayInsideTheArray) {
    Bytes array(12);
    int position = 0;
    BigEdian::PutS64(array, position, 0x0102030405060708);
    BigEdian::PutUTF(array, position, "a");
    // The position is now 8 + 3 = 11, so one byte is left. The refused write must leave that byte
    // at 00.
    EXPECT_THROW(BigEdian::PutU16(array, position, 0xFFFF), OutOfRangeException);
    EXPECT_EQ(ToHex(array), "01 02 03 04 05 06 07 08 00 01 61 00");

    position = 4;
    EXPECT_EQ(LittleEdian::GetU32(array, position), 0x08070605u);
    EXPECT_EQ(BigEdian::GetUTF(array, position), "a");
    // Position 0 lies inside the array, but the bytes there, read as a count, ask for far more
    // than 12 bytes.
    for (int outside : {-1, 0, 12}) EXPECT_THROW(BigEdian::GetBytes(array, outside), OutOfRangeException);
}

TEST(ByteOrder, RefusesWhatASixteenBitCountCannotHold) {
    MemoryStream stream;
    const std::string text(65536, 'x');
    EXPECT_EQ(ErrorOf([&] { LittleEdian::PutUTF(stream, text); }), "PutUTF overflow : " + text + "\nSize=65536");
    EXPECT_THROW(LittleEdian::PutArray(stream, Bytes(65536), [](Stream&, int) {}), IOException);
    EXPECT_EQ(stream.Length(), 0u);
    // 65535 characters are the most that fit: 2 count bytes + 65535 = 65537. The refused calls
    // before wrote nothing, not even a count.
    LittleEdian::PutUTF(stream, text.substr(1));
    EXPECT_EQ(stream.Length(), 65537u);
}

TEST(BitSet, WrapsIndexesAndIgnoresBitsItDoesNotHave) {
    BitSet8 small;
    // Numbers wrap at 32, not at 8: 33 sets bit 1, while 8 lies outside the byte and is dropped.
    // Bits 0, 1 and 7 give 0x83.
    for (const int bit : {0, 7, 8, 33, 3}) small.Set(bit, true);
    small.Set(3, false);
    BitSet64 large;
    large.Set(-1, true);
    large.Set(64, true);
    EXPECT_EQ(Written([&](auto& out) { out.Put(small, large); }), "83 01 00 00 00 00 00 00 80");
    EXPECT_FALSE(small.Get(8));
    EXPECT_TRUE(small.Get(39));
    // Only bits 0 and 63 are set. A 32-bit mask for bit 31 would be sign-extended and hit bit 63
    // by mistake.
    EXPECT_FALSE(large.Get(31));
    // Widening -32768 to int copies the sign upwards, so bit 20 reads as set.
    EXPECT_TRUE(BitMask::BitGetMask(std::int16_t{-32768}, 20));
}

}  // namespace
}  // namespace tarvex::test
