/*
 * Checks the byte format of the protocol and the behaviour of its records at the edges: sizes that
 * are too large, unbalanced encapsulations, unknown exception ids, and records written with parts
 * absent. MemoryReply joins an output and an input stream, so what a test writes through one it
 * reads back through the other. The last test needs no stream and covers the lookup, conversion
 * and printing helpers.
 */
#include <gmock/gmock.h>

#include "game/protocol/campaign_records.h"
#include "game/protocol/ice_convert_helper.h"
#include "game/protocol/register.h"
#include "game/protocol/user_exceptions.h"
#include "support/hex.h"
#include "support/log_capture.h"
#include "support/memory_reply.h"
#include "support/throws.h"

namespace tarvex::protocol {

namespace {

using test::FromHex;
using test::MemoryReply;
using testing::ElementsAre;
using testing::Pair;

struct RpcStreams : testing::Test {
    // Runs before each test of the fixture, so registering the types repeatedly must be harmless.
    RpcStreams() { RegisterProtocolTypes(); }

    test::LogCapture log;
};

TEST_F(RpcStreams, RefuseSizesThatTheBytesCannotHold) {
    // A size below 255 takes one byte; a larger one is the byte FF and four more, lowest first.
    // The inputs are no size at all, 5 with one byte following, -1, and 2147483647 with one byte
    // following.
    for (const char* hex : {"", "05 01", "FF FF FF FF FF", "FF FF FF FF 7F 00"}) {
        EXPECT_THROW(MemoryReply(FromHex(hex)).in.readString(), Ice::UnmarshalOutOfBoundsException) << hex;
        EXPECT_THROW(MemoryReply(FromHex(hex)).in.readSeq<HeroView>(), Ice::UnmarshalOutOfBoundsException) << hex;
    }
    // Four inputs, each read in two ways.
    EXPECT_EQ(log.Errors().size(), 8u);
}

TEST_F(RpcStreams, FrameEncapsulationsAndSurviveUnpairedCalls) {
    MemoryReply stream;
    // Nothing is open yet, so this must write nothing: the bytes below begin with the size of the
    // next encapsulation.
    stream.out.endEncapsulation();
    stream.out.startEncapsulation();
    stream.out.writeObjectSafe(Ref<IntString>());
    stream.out.endEncapsulation();
    stream.out.Put(int16_t{7});
    // The size 0B is 11: four bytes for itself, two for the version and five for the null object.
    // The short lies outside.
    EXPECT_EQ(test::ToHex(stream.Unread()), "0B 00 00 00 01 01 00 00 00 00 00 07 00");

    EXPECT_THROW(stream.in.endReadEncaps(), Ice::MarshalException);
    stream.in.startReadEncaps();
    // Ending the encapsulation skips the five bytes that were not read, so the next read finds the
    // 7.
    stream.in.endReadEncaps();
    EXPECT_EQ(stream.in.readShort(), 7);

    stream.out.Dispose(true);
    // A write after Dispose is ignored, whereas a read is an error.
    stream.out.writeInt(1);
    EXPECT_THROW(stream.in.readInt(), Ice::MarshalException);
}

TEST_F(RpcStreams, RecogniseUserExceptionsOnlyByTheirExactTypeId) {
    const auto read = [](const std::string& typeId, bool withReason = true) {
        MemoryReply stream;
        stream.out.startWriteSlice(typeId, -1, true);
        if (withReason) stream.out.Put("why");
        return Ice::UserException::ReadFrom(stream.in);
    };
    EXPECT_EQ(Cast<NoteException>(read("::com::Tarvex::Protocol::NoteException"))->reason, "why");
    EXPECT_EQ(read("com::TarveX::Protocol::NoteException")->ToString(),
              "[UnknownUserException] com.TarveX.Protocol.NoteException");
    // The ids include a registered record that is no exception, and the right exception with its
    // reason cut off.
    for (const char* typeId : {"::Ice::TimeoutException", "::Ice::UserException", "::com::Tarvex::Protocol::HeroView",
                               "::com::Tarvex::Protocol::NoteException", "", "[]"}) {
        EXPECT_TRUE(read(typeId, false)->Is<Ice::UnknownUserException>()) << typeId;
    }
    EXPECT_THROW(read(std::string(129, 'x')), OutOfRangeException);
}

TEST_F(RpcStreams, NameAMissingEntryPoint) {
    // Creating the entry point succeeds although the function is absent; calling it throws and
    // names the function.
    IceDll::EntryPoint<void()> missing("Session_dance");
    EXPECT_THAT(test::ErrorOf<NotSupportedException>(missing), testing::HasSubstr("Session_dance"));
}

TEST_F(RpcStreams, SendTheSingleTwinInPlaceOfItsSequence) {
    DamageN damage(true, 1, false, 2, 3, MakeRef<DuelBuffView>(4, "a", "b"));
    damage.buffs = {MakeRef<DuelBuffView>(), MakeRef<DuelBuffView>()};
    MemoryReply stream;
    damage.__write(stream.out);
    // Writing changes the record itself: the two entries of the sequence give way to the single
    // one.
    EXPECT_THAT(damage.buffs, ElementsAre(damage.buff));
    EXPECT_EQ(stream.in.readObject<DamageN>()->buff->targetId, 4);

    // Only a duel that was never given a report is a mistake; one that came with none is not.
    SceneDuelView().__write(stream.out);
    stream.in.readObject<SceneDuelView>()->__write(stream.out);
    EXPECT_THAT(log.Errors(), ElementsAre("send soloreoprt soloreport is null"));
}

TEST_F(RpcStreams, RefillOnlyTheNestedRecordsThatOthersHold) {
    MemoryReply zeros(Bytes(200));
    EndChallengeResultView result;
    // The test holds the record as well, so reading must fill that same object for its other
    // holder.
    const auto detail = result.detail = MakeRef<CopyDetail>();
    result.__read(zeros.in);
    EXPECT_EQ(result.detail, detail);
    EXPECT_TRUE(detail->smallView);

    FightResultView fight;
    // Holding the old result also keeps its address from being used again, so the comparison below
    // means something.
    const auto outcome = fight.result = MakeRef<FightResult>();
    fight.__read(zeros.in);
    EXPECT_NE(fight.result, outcome);
}

TEST(RecordHelpers, LookUpConvertAndPrint) {
    FormationView formation;
    formation.buffAdvanced = {MakeRef<IntIntPair>(2, 5), MakeRef<IntIntPair>(1, 3), MakeRef<IntIntPair>(2, 7)};
    // Of two entries with the same key the first counts, and an absent key gives 0.
    EXPECT_EQ(formation.GetBuffAdvancedLevel(2), 5);
    EXPECT_EQ(formation.GetBuffAdvancedLevel(9), 0);

    const auto joined = IceConvertHelper::ConvertIntIntPairsMulti(formation.buffAdvanced);
    // Keys keep the order in which they first appear, so 2 comes before 1. The plain conversion
    // refuses the repeated key.
    EXPECT_THAT(std::vector(joined.begin(), joined.end()), ElementsAre(Pair(2, "5,7"), Pair(1, "3")));
    EXPECT_THROW(IceConvertHelper::ConvertIntIntPairs(formation.buffAdvanced), ArgumentException);
    EXPECT_EQ(GrowableProperty("hp", 10, 1.5f).ToString(), "hp:10 +1.5");
}

}  // namespace

}  // namespace tarvex::protocol
