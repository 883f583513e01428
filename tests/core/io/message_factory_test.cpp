/*
 * Checks how message classes get their numeric ids and how a codec uses them on the wire. The
 * fixture describes a few classes with different id declarations and starts from the factory of
 * CaravanTypes, which the tests extend. MessageTypeFactory is the other registry: it is a
 * process-wide instance that takes classes as they are asked for and hashes a name where a class
 * has no id of its own.
 */
#include "core/io/message_factory.h"

#include <gmock/gmock.h>

#include "core/io/net_package_codec.h"
#include "core/reflection/describe.h"
#include "core/text/xml_document.h"
#include "support/caravan.h"
#include "support/log_capture.h"
#include "support/streams.h"
#include "support/throws.h"

namespace tarvex::test {
namespace {

struct Salt : Cargo {};
struct Tea : Cargo {};
struct Crate {};

class TypeIds : public testing::Test {
protected:
    TypeIds() {
        Class<Salt, Cargo>("Trade.Salt");
        Class<Tea, Cargo>("Trade.Tea").TypeId(0);
        // Same id as Cargo, but Crate does not derive from it. It must be left out without a
        // collision, and asking for its id gives 0.
        Class<Crate>("Trade.Crate").TypeId(0x11);
    }

    MessageFactoryGenerator types = CaravanTypes();
    LogCapture log;
};

TEST_F(TypeIds, ListsSerialisableClassesInOrderOfId) {
    types.RegistAssembly(std::array{&TypeOf<Crate>(), &TypeOf<Cargo>(), &TypeOf<Tea>()});
    // Ids are ordered as signed numbers, so 0x80000000 comes first. Tea declared 0 and is listed
    // under that value. Cargo was already in the factory, and registering the same class again is
    // no error.
    EXPECT_EQ(types.ListAll("> "),
              "> 0x80000000 - Trade.Tea\n"
              "> 0x00000011 - Trade.Cargo\n"
              "> 0x00000012 - Trade.Cargo+Silk\n"
              "> 0x00000013 - Trade.Caravan\n");
    EXPECT_EQ(types.GenCodecXML().DocumentElement().FirstChild().OuterXml(),
              "<type><name>Trade.Tea</name><id>0x80000000</id></type>");
    EXPECT_EQ(types.GetTypeID(TypeOf<Crate>()), 0);
    EXPECT_EQ(types.GetType(0x99), nullptr);
}

TEST_F(TypeIds, AClassWithoutAnIdOfItsOwnCollidesWithItsBase) {
    // Salt declares no id, so this factory sees the 0x11 inherited from Cargo.
    EXPECT_EQ(ErrorOf([&] { types.RegistAssembly(std::array{&TypeOf<Salt>()}); }),
              R"(Duplicate Type : id = 0x11 with "Trade.Salt" - "Trade.Cargo")");
}

TEST_F(TypeIds, TheHashingRegistryTakesClassesOnFirstUse) {
    const MessageTypeFactory& hashing = MessageTypeFactory::Instance();
    // Each step multiplies by 131 and adds the next character, not the next UTF-8 byte: 97 * 131 +
    // 20851 = 33558.
    EXPECT_EQ(MessageTypeFactory::HashString("a关"), 97 * 131 + 0x5173);
    EXPECT_EQ(hashing.GetTypeID(TypeOf<Cargo>()), 0x11);
    EXPECT_TRUE(log.Contains("Add Message Type : Cargo -> 17"));
    // This registry ignores the inherited id and hashes the full name: "Trade.Salt" gives
    // 3981568364 in 32 bits, and clearing the top bit leaves 1834084716.
    EXPECT_EQ(hashing.GetTypeID(TypeOf<Salt>()), 1834084716);
    EXPECT_EQ(hashing.GetType(1834084716), &TypeOf<Salt>());
    EXPECT_EQ(hashing.GetTypeID(TypeOf<Crate>()), 0);
    EXPECT_EQ(ErrorOf([&] { hashing.RegistClass(TypeOf<Cargo>()); }),
              "Type [Cargo] Already have a MessageID [Cargo] !");
}

TEST_F(TypeIds, TheSimpleCodecPassesKnownMessagesAndLogsOthers) {
    const auto sent = MakeRef<Caravan>();
    sent->Gold = 9;
    // Message ids count up by one for each message created, so no other may be made between these
    // two.
    EXPECT_EQ(Caravan().MessageID(), sent->MessageID() + 1);

    SimpleExternalizableCodec codec(types);
    MemoryStream wire;
    ASSERT_TRUE(codec.doEncode(wire, sent));
    // Adds a little-endian id 0xAB that no class has, right behind the valid message.
    wire.Write(FromHex("AB 00 00 00"));
    wire.SetPosition(0);
    Ref<Object> received;
    ASSERT_TRUE(codec.doDecode(wire, received));
    EXPECT_EQ(Cast<Caravan>(received)->Gold, 9);
    EXPECT_FALSE(codec.doDecode(wire, received));
    // A failed decode must also clear the message left from the call before.
    EXPECT_FALSE(received);

    const MessageFactoryGenerator empty;
    MemoryStream unused;
    // Without a known class the id is 0, and nothing may reach the stream.
    EXPECT_FALSE(SimpleExternalizableCodec(empty).doEncode(unused, sent));
    EXPECT_EQ(unused.Length(), 0u);
    EXPECT_THAT(log.Lines(),
                testing::ElementsAre("Unknow Protocol : >>>0xAB<<<", "Unknow Protocol : >>>0x0<<< - Trade.Caravan"));
}

}  // namespace
}  // namespace tarvex::test
