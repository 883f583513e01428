/*
 * Fixes the binary format byte by byte by comparing what is written with hex text and reading the
 * same hex back. Simple values come first, then texts and lists with their length prefixes, then
 * objects that carry a class id and are created through a table of known types. Other tests feed
 * in damaged or hostile-looking counts, ids and nesting and expect an exception in place of a huge
 * allocation or a crash. The last one sends a whole object graph through the copy functions built
 * on these streams.
 */
#include "core/io/binary_stream.h"

#include <gmock/gmock.h>

#include "core/io/external_fields.h"
#include "core/io/io_util.h"
#include "support/caravan.h"
#include "support/streams.h"
#include "support/throws.h"

namespace tarvex::test {
namespace {

using std::nullopt;
using std::optional;
using testing::StartsWith;

/// Checks both directions, in memory and over another kind of stream, and that every shorter input is refused.
template <class T>
void CheckEncoding(const T& value, const char* hex) {
    SCOPED_TRACE(hex);
    EXPECT_EQ(Written([&](auto& out) { out.Put(value); }), hex);
    EXPECT_EQ(HexInput(hex).in.Read<T>(), value);

    TrickleStream slow;
    OutputStream(slow).Put(value);
    EXPECT_EQ(ToHex(slow.data.View()), hex);
    // Writing left the position at the end, so it has to go back before the same stream can be
    // read.
    slow.data.SetPosition(0);
    EXPECT_EQ(InputStream(slow).Read<T>(), value);

    // A byte is dropped before each check, so the inputs run from one byte short down to none at
    // all. This works only for encodings of which no beginning is itself a complete value.
    for (Bytes cut = FromHex(hex); !cut.empty();) {
        cut.pop_back();
        TrickleStream cutSlow(cut);
        EXPECT_EQ(ErrorOf<IOException>([&] { HexInput(ToHex(cut)).in.Read<T>(); }), "EOF of stream");
        EXPECT_EQ(ErrorOf<IOException>([&] { InputStream(cutSlow).Read<T>(); }), "EOF of stream");
    }
}

class BinaryStream : public testing::Test {
protected:
    MessageFactoryGenerator types = CaravanTypes();
};

TEST_F(BinaryStream, EncodesNumbersLittleEndian) {
    CheckEncoding(true, "01");
    CheckEncoding(std::int8_t{-2}, "FE");
    CheckEncoding(std::uint16_t{0xF234}, "34 F2");
    CheckEncoding(-2, "FE FF FF FF");
    CheckEncoding(std::uint64_t{0xF102030405060708}, "08 07 06 05 04 03 02 F1");
    CheckEncoding(2.5f, "00 00 20 40");
    CheckEncoding(-2.0, "00 00 00 00 00 00 00 C0");
    CheckEncoding(Road::Paved, "02");
    // Any nonzero byte reads as true, though true is written as 01. A byte that matches no Road
    // falls back to the value 0.
    EXPECT_TRUE(HexInput("80").in.Read<bool>());
    EXPECT_EQ(HexInput("07").in.GetEnum8<Road>(), Road{0});
}

// A text has a 16-bit length and a block or list a 32-bit count, with all bits set standing for
// null. The length counts UTF-8 bytes, not characters: "a关" is 1 + 3 = 4.
TEST_F(BinaryStream, TellsNullFromEmpty) {
    CheckEncoding<optional<std::string>>(nullopt, "FF FF");
    CheckEncoding<optional<std::string>>("", "00 00");
    CheckEncoding<optional<std::string>>("a关", "04 00 61 E5 85 B3");
    CheckEncoding<optional<Bytes>>(nullopt, "FF FF FF FF");
    CheckEncoding<optional<Bytes>>(Bytes{}, "00 00 00 00");
    CheckEncoding(Bytes{7, 8}, "02 00 00 00 07 08");
    CheckEncoding<optional<std::vector<int>>>(nullopt, "FF FF FF FF");
    CheckEncoding<optional<Array<std::string>>>(Array<std::string>{"a", ""}, "02 00 00 00 01 00 61 00 00");

    std::string text = "old";
    std::vector<int> list{1};
    // A plain string or vector cannot hold null, so it becomes empty and loses its old content.
    // The count here is -5, which shows that other negative counts than -1 are taken as null too.
    HexInput("FF FF  FB FF FF FF").in.Get(text, list);
    EXPECT_TRUE(text.empty() && list.empty());
    // Struct arrays have no mark for null, so a missing one is written just like an empty one.
    EXPECT_EQ(Written([](auto& out) { out.PutStructArray(optional<std::vector<BitSet8>>()); }), "00 00 00 00");
    EXPECT_EQ(HexInput("02 00 61 FF").in.GetUTF(), "a\uFFFD");
    // E5 announces a three-byte character, but 61 cannot continue it. Only the broken byte is
    // replaced, and the letters after it are kept.
    EXPECT_EQ(HexInput("03 00 E5 61 62").in.Read<std::string>(), "\uFFFDab");
}

TEST_F(BinaryStream, RefusesOversizeTextsAndListsWithoutWritingThem) {
    MemoryStream bytes;
    OutputStream out(bytes);
    // The length 65535 is FF FF, the mark for null, so the longest text that can be written has
    // 65534 bytes.
    EXPECT_THAT(ErrorOf([&] { out.Put(std::string(65535, 'x')); }), StartsWith("PutUTF overflow : x"));
    EXPECT_THAT(ErrorOf([&] { out.Put(std::vector<int>(65536)); }), StartsWith("PutList overflow : "));
    // The size must be checked before the prefix is written. A prefix left behind without its
    // content would put a reader out of step with all that follows.
    EXPECT_EQ(bytes.Length(), 0u);
    // These are the largest sizes allowed for a text and a list. An Array may go past the limit
    // for lists, as its 65536 entries show.
    out.Put(std::string(65534, 'x'), std::vector<bool>(65535), Array<bool>(65536));
    EXPECT_EQ(bytes.Length(), 2u + 65534 + 4 + 65535 + 4 + 65536);
}

TEST_F(BinaryStream, RefusesImpossibleCountsAndEndlessNesting) {
    // A count of 2,147,483,647 followed by only two bytes. It must lead to an IOException and not
    // to an attempt to reserve that much memory.
    const char* const huge = "FF FF FF 7F 01 02";
    TrickleStream block(FromHex(huge));
    TrickleStream list(FromHex(huge));
    EXPECT_THROW(HexInput(huge).in.GetBytes(), IOException);
    EXPECT_THROW(HexInput(huge).in.GetUTFList(), IOException);
    EXPECT_THROW(InputStream(block).GetBytes(), IOException);
    EXPECT_THROW(InputStream(list).GetList<double>(&IInputStream::GetF64), IOException);
    // For struct arrays -1 does not mean null, so it is refused.
    EXPECT_THROW(HexInput("FF FF FF FF").in.GetStructArray<BitSet8>(), IOException);

    std::string escorts;
    // Each id opens another object inside the previous one. Without a depth limit 100,000 levels
    // of recursion could use up the stack.
    for (int i = 0; i < 100'000; ++i) escorts += "13000000";
    HexInput nested(escorts, &types);
    EXPECT_EQ(ErrorOf([&] { nested.in.GetExtAny(); }), "Objects are nested too deeply");

    MemoryStream next(FromHex("11 00 00 00  05 00 00 00 FF FF"));
    // The same reader must work on a new stream after the failure, so the depth reached before may
    // not carry over.
    nested.in.SetStream(&next);
    EXPECT_EQ(nested.in.GetExtAny<Cargo>()->Weight, 5);
}

// The id comes from the object's real class, so a Silk held as a Cargo is written with the id of
// Silk. Null is written as id 0.
TEST_F(BinaryStream, TagsObjectsWithTheIdOfTheirExactClass) {
    const Ref<Cargo> silk = MakeRef<Silk>();
    const char* const hex = "12 00 00 00 01 00 00 00 FF FF 00 00 00 00";
    EXPECT_EQ(Written([&](auto& out) { out.Put(silk); }, &types), hex);
    EXPECT_EQ(Written([&](auto& out) { out.Put(Ref<Cargo>()); }), "00 00 00 00");

    EXPECT_TRUE(As<Silk>(HexInput(hex, &types).in.GetExtAny()));
    // GetExt takes the class from its template argument and not from the id, so it needs no type
    // table and yields a plain Cargo from the bytes of a Silk.
    EXPECT_FALSE(As<Silk>(HexInput(hex).in.GetExt<Cargo>()));
    EXPECT_THROW(HexInput(hex, &types).in.GetExtAny<Caravan>(), InvalidCastException);
    EXPECT_THROW(HexInput(hex).in.GetExtAny(), IOException);

    Ref<Cargo> held = silk;
    // Reading in place fills the object that is already held and ignores the id, even the unknown
    // 99. The new price is therefore visible through silk, which refers to the same object. Only
    // id 0 has an effect: it empties the reference.
    HexInput("99 00 00 00 07 00 00 00 FF FF 00 00 20 40").in.Get(wire::InPlace(held));
    EXPECT_EQ(Cast<Silk>(silk)->Price, 2.5f);
    HexInput("00 00 00 00").in.Get(wire::InPlace(held));
    EXPECT_FALSE(held);
}

TEST_F(BinaryStream, NamesTheClassOrIdThatItCannotResolve) {
    const MessageFactoryGenerator empty;
    MemoryStream bytes;
    EXPECT_EQ(ErrorOf([&] { OutputStream(bytes, &empty).PutExt(MakeRef<Silk>()); }),
              "Can Not Resolve IExternalizable Message : Trade.Cargo+Silk");
    // Here id 0 has been written by the time the exception arrives, so the stream holds what a
    // reader would take for null.
    EXPECT_EQ(ToHex(bytes.View()), "00 00 00 00");
    EXPECT_EQ(ErrorOf([&] { HexInput("FE FF FF FF", &types).in.GetExtAny(); }),
              "Can Not Resolve IExternalizable Message : 0xFFFFFFFE");
}

TEST_F(BinaryStream, KeepsTheExactKindOfATaggedValue) {
    const struct {
        Value value;
        const char* hex;
    } cases[] = {{nullptr, "00"},
                 {ToValue(std::uint8_t{200}), "01 C8"},
                 {ToValue(std::int8_t{-1}), "02 FF"},
                 {ToValue(std::uint16_t{5}), "03 05 00"},
                 {ToValue(std::int16_t{5}), "04 05 00"},
                 {ToValue(5u), "05 05 00 00 00"},
                 {5, "06 05 00 00 00"},
                 {ToValue(~std::uint64_t{0}), "07 FF FF FF FF FF FF FF FF"},
                 {std::int64_t{5}, "08 05 00 00 00 00 00 00 00"},
                 {2.5f, "09 00 00 20 40"},
                 {2.0, "0A 00 00 00 00 00 00 00 40"},
                 {"ab", "0B 02 00 61 62"}};
    for (const auto& c : cases) {
        EXPECT_EQ(Written([&](auto& out) { out.PutData(c.value); }), c.hex);
        EXPECT_TRUE(HexInput(c.hex).in.GetData() == c.value) << c.hex;
    }
    // Kinds without a tag of their own are written as null, so their value is lost without an
    // error.
    for (const Value& untagged : {Value(true), ToValue(Road::Dirt), ToValue(u'x'), Value(MakeRef<Object>())}) {
        EXPECT_EQ(Written([&](auto& out) { out.PutData(untagged); }), "00");
    }
    // Starts as a real kind so that the check can tell that an unknown tag resets it to NA.
    DataType tag = DataType::S32;
    EXPECT_TRUE(HexInput("0D").in.GetData(tag).IsNull());
    EXPECT_EQ(tag, DataType::NA);
}

TEST_F(BinaryStream, CopiesAWholeGraphAndDropsNullsFromMixedLists) {
    Caravan caravan;
    const auto silk = MakeRef<Silk>();
    // The third decimal shows which way a value travelled: the binary fields keep 1.234, while the
    // gift comes back as 1.23.
    silk->Price = 1.234f;
    // The null in the middle is dropped when copying, so the list comes back with two entries and
    // silk moves from index 2 to index 1.
    caravan.Load = {MakeRef<Cargo>(), nullptr, silk};
    caravan.Gift = silk;
    caravan.Note = silk;
    caravan.Flags = {BitSet8(3)};
    caravan.Escort = MakeRef<Caravan>();
    caravan.Escort->Name = "rear";

    for (const Ref<Caravan>& copy :
         {Cast<Caravan>(IOUtil::Clone(&types, &caravan)), IOUtil::CloneIExternalizable(&types, &caravan),
          IOUtil::BinToObject<Caravan>(&types, IOUtil::ObjectToBin(&types, &caravan))}) {
        ASSERT_EQ(copy->Load.size(), 2u);
        EXPECT_EQ(Cast<Silk>(copy->Load[1])->Price, 1.234f);
        EXPECT_EQ(copy->Note.As<Ref<Silk>>()->Price, 1.234f);
        EXPECT_EQ(Cast<Silk>(copy->Gift)->Price, 1.23f) << "carried as XML";
        EXPECT_EQ(copy->Flags, caravan.Flags);
        EXPECT_EQ(copy->Escort->Name, "rear");
        EXPECT_FALSE(copy->Escort->Gift);
    }
    // Nothing in gives nothing out: a null object, an empty block and an XML text of length 0 each
    // yield an empty reference, not an exception.
    EXPECT_FALSE(IOUtil::Clone(&types, nullptr));
    EXPECT_FALSE(IOUtil::BinToObjectAny(&types, {}));
    EXPECT_FALSE(HexInput("00 00 00 00").in.GetXml2Obj<Cargo>());
}

}  // namespace
}  // namespace tarvex::test
