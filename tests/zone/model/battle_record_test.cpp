/*
 * Records events into bytes and plays them back, checking the format and the timing of a battle
 * record. The fixture is its own listener: the player calls it for entries that are due, it notes
 * their ids, and Step hands these over and empties the list. Playback goes two ways, from a stream
 * and from a record loaded whole, and both have to give the same ids.
 */
#include <gtest/gtest.h>

#include "messages/codec_fixture.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/records/battle_record_player.h"
#include "zone/model/records/battle_recorder.h"

namespace tarvex::zone {
namespace {

// Recorded ids count up from 1, so -1 cannot be taken for one.
constexpr int kNoEvent = -1;

class BattleRecord : public CodecFixture, public IBattleRecordListener {
protected:
    using Ids = std::vector<int>;

    // An empty entry arrives as null and is noted too, so a test can tell it from an entry that
    // was skipped.
    void onEventHandler(const Ref<Event>& event) override {
        heard.push_back(event ? Cast<RemoveObjectEvent>(event)->object_id : kNoEvent);
    }

    /// A head of 30 bytes and an entry of 16 for each time, whose events count up from 1.
    Bytes Recorded(const std::vector<int>& times) {
        BattleRecorder recorder(templates, 7, "a");
        recorder.ResVersion = "";
        int id = 0;
        for (const int time : times) recorder.Record(MakeRef<RemoveObjectEvent>(++id), time);
        return recorder.ToBinary().value();
    }

    BattleRecordPlayer Streaming(ByteView bytes) { return {templates, MakeRef<MemoryStream>(bytes)}; }

    // Moves the player on by an interval, not to a point in time, and returns what became due on
    // the way.
    Ids Step(BattleRecordPlayer& player, int intervalMS) {
        player.Update(intervalMS);
        return std::exchange(heard, {});
    }

    /// Plays to the end from the stream and from memory, which have to agree.
    Ids Played(ByteView bytes) {
        BattleRecordPlayer streaming = Streaming(bytes);
        BattleRecordPlayer loaded(templates, BattleRecordData::FromBinary(templates, bytes).value());
        streaming.Start(*this);
        loaded.Start(*this);
        // Later than the times recorded by the tests that come here, so one update reaches the
        // end.
        const Ids ids = Step(streaming, 1000);
        EXPECT_EQ(Step(loaded, 1000), ids);
        EXPECT_TRUE(streaming.IsDone() && loaded.IsDone());
        return ids;
    }

    Ids heard;
};

// The 8 hours do not show in the bytes, as the time is stored as UTC. The top bit turns the
// highest byte from 0x08 into 0x88, which stands last because the low byte is written first. Read
// five hours west, midnight becomes 19:00 of the day before.
TEST_F(BattleRecord, StoresItsLocalTimeAsUtcUnderTheTopBit) {
    // 2000-01-01 00:00 is 630822816000000000 ticks, or 0x08C1220247E44000.
    const ManualClock east(DateTime(2000, 1, 1), std::chrono::hours(8));
    const Bytes bytes = Recorded({40});
    EXPECT_EQ(test::ToHex(bytes),
              test::ToHex(test::FromHex("42524543 010061 0000 0040E4470222C188 0500312E302E30 07000000 0000"
                                        "2800000000000000 05800000 01000000")));
    EXPECT_EQ(BattleRecordData::ToBinary(templates, BattleRecordData::FromBinary(templates, bytes).value()), bytes);

    const ManualClock west(DateTime(2020, 1, 1), std::chrono::hours(-5));
    EXPECT_EQ(Streaming(bytes).Time, DateTime(1999, 12, 31, 19));
    EXPECT_EQ(Streaming(bytes).SceneID, 7);
}

// Update counts no time before Start, and a second Start does not rewind. Entry 4 is due at 10 but
// was recorded behind entry 3, due at 40, so both come at 40.
TEST_F(BattleRecord, DeliversEntriesInRecordOrderOnceTheirTimeHasCome) {
    BattleRecordPlayer player = Streaming(Recorded({0, 0, 40, 10, 100}));
    EXPECT_EQ(Step(player, 500), Ids{}) << "not started";
    player.Start(*this);
    EXPECT_EQ(Step(player, 0), (Ids{1, 2}));
    EXPECT_EQ(Step(player, 39), Ids{});
    player.Start(*this);
    EXPECT_EQ(Step(player, 1), (Ids{3, 4}));
    EXPECT_FALSE(player.IsDone());
    EXPECT_EQ(Step(player, 60), Ids{5});
    player.Start(*this);
    EXPECT_TRUE(player.IsDone());
}

// One update delivers at most 5000 entries. Exactly 5000 at times 0 and 1 let the playback go on,
// while the 5001 at time 2 end it, with the last one left unheard.
TEST_F(BattleRecord, EndsWhereThousandsOfEventsAreDueAtOnce) {
    std::vector<int> times(5000, 0);
    times.resize(10'000, 1);
    times.resize(15'001, 2);
    BattleRecordPlayer player = Streaming(Recorded(times));
    player.Start(*this);
    for (const int interval : {0, 1, 1}) {
        EXPECT_FALSE(player.IsDone());
        EXPECT_EQ(Step(player, interval).size(), 5000u);
    }
    EXPECT_TRUE(player.IsDone());
}

// The full record has 30 + 3 * 16 = 78 bytes. A cut at 45 leaves (45 - 30) / 16 = 0 entries and
// one at 46 leaves 1; a partial entry at the end is dropped without an error. Below 30 the head is
// incomplete, and both readers refuse.
TEST_F(BattleRecord, CutAtAnyBytePlaysItsWholeEntriesAndNothingElse) {
    constexpr size_t kHeadSize = 30, kEntrySize = 16;
    const Bytes whole = Recorded({0, 10, 20});
    const Ids all{1, 2, 3};
    for (size_t size = 0; size <= whole.size(); ++size) {
        SCOPED_TRACE(size);
        const ByteView cut = ByteView(whole).first(size);
        if (size < kHeadSize) {
            EXPECT_FALSE(BattleRecordData::FromBinary(templates, cut));
            EXPECT_THROW(Streaming(cut), IOException);
        } else {
            EXPECT_EQ(Played(cut), Ids(all.begin(), all.begin() + (size - kHeadSize) / kEntrySize));
        }
    }
}

// Puts an entry with a time and a type id but no body between ids 1 and 2. With type id 0 it is an
// empty entry and 2 follows; with the other type ids playback stops there, so 2 must not be heard.
TEST_F(BattleRecord, PlaysAnEmptyEntryButStopsAtAnythingThatIsNoEvent) {
    const std::pair<const char*, Ids> cases[] = {{"00000000", {1, kNoEvent, 2}}, {"0C000000", {1}}, {"08820000", {1}}};
    for (const auto& [typeId, expected] : cases) {
        Bytes bytes = Recorded({0});
        const Bytes rest =
            test::FromHex(std::string("0000000000000000") + typeId + "0000000000000000 05800000 02000000");
        bytes.insert(bytes.end(), rest.begin(), rest.end());
        EXPECT_EQ(Played(bytes), expected) << typeId;
    }
}

// One wrong byte among the first four is enough. Loading from memory reports it by an empty
// result, the streaming player by throwing from its constructor.
TEST_F(BattleRecord, NeedsItsMagic) {
    Bytes bytes = Recorded({0});
    bytes[3] = 'X';
    EXPECT_FALSE(BattleRecordData::FromBinary(templates, bytes));
    EXPECT_THROW(Streaming(bytes), IOException);
}

// The head goes out with the first entry, so a stream set after that gets entries alone: 16 bytes
// here, with nothing left of the 100 it came with.
TEST_F(BattleRecord, WritesItsHeadOnceWithTheFirstEntry) {
    BattleRecorder recorder(templates, 7, "a");
    EXPECT_EQ(recorder.ToBinary(), Bytes{});
    recorder.Record(MakeRef<RemoveObjectEvent>(1), 0);
    recorder.SetOut(MakeRef<MemoryStream>(Bytes(100)));
    recorder.Record(MakeRef<RemoveObjectEvent>(2), 1);
    EXPECT_EQ(recorder.ToBinary(), test::FromHex("0100000000000000 05800000 02000000"));
}

}  // namespace
}  // namespace tarvex::zone
