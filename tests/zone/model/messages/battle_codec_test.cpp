/*
 * Feeds the message codec unregistered types, overflowing counts, broken bytes, deep nesting and
 * parallel calls, and checks what comes back or is thrown. gtest builds a new fixture for each
 * codec test, so the codec starts fresh over an empty template manager. Tests go through the
 * fixture's Encode and Decode, or call the codec directly where the stream's length or a reused
 * message matters. The closing tests leave the codec out and check message numbering and time
 * stamps.
 */
#include <thread>

#include <gtest/gtest.h>

#include "codec_fixture.h"
#include "core/util/clock.h"
#include "core/util/singleton.h"
#include "support/log_capture.h"
#include "zone/model/messages/client_events.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/room_messages.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/skill_template.h"

namespace tarvex::zone {
namespace {

using Codec = CodecFixture;

TEST_F(Codec, LogsAndRefusesWhatHasNoTypeId) {
    const test::LogCapture log;
    BattleCodec logged(templates);
    MemoryStream stream;
    EXPECT_FALSE(logged.doEncode(stream, MakeRef<BubbleTalkEvent::TalkInfo>()));
    EXPECT_EQ(stream.Length(), 0u);
    EXPECT_TRUE(log.Contains("Unknow Protocol : >>>0<<< - VizireVA.Zone.BubbleTalkEvent+TalkInfo"));

    // Little-endian 0C000000 is 12, the number in the log line. The message starts out as a Pong,
    // so the check below shows that a refused decode clears the reference instead of leaving it
    // alone.
    MemoryStream unknown(test::FromHex("0C000000"));
    Ref<Object> message = MakeRef<Pong>();
    EXPECT_FALSE(logged.doDecode(unknown, message));
    EXPECT_FALSE(message);
    EXPECT_TRUE(log.Contains("Unknow Protocol : >>>12<<<"));
}

TEST_F(Codec, ResolvesTemplateDataBySerialNumberAlsoInsideAPack) {
    const auto effect = MakeRef<LaunchEffect>();
    const auto attack = MakeRef<AttackProp>();
    const auto frame = With<UnitActionData::KeyFrame>([&](auto& f) { f.Effect = effect, f.Attack = attack; });
    const auto action = With<UnitActionData>([&](auto& a) { a.KeyFrames = {frame}; });
    templates.addSkill(With<SkillTemplate>([&](auto& skill) { skill.ID = 1, skill.ActionQueue = {action}; }));
    // Comes after the skill is added, so that the effect and the attack, reached through skill,
    // action and key frame, are part of the data when it is hashed.
    templates.RehashAll();

    const auto pack = MakeRef<PackEvent>();
    pack->events = {With<UnitHitEvent>([&](auto& hit) { hit.SetEffect(effect), hit.SetSourceAttack(attack); }),
                    MakeRef<UnitEffectEvent>(9, effect), MakeRef<AddEffectEvent>(1, 2, effect),
                    MakeRef<UnitEffectEvent>(9, MakeRef<LaunchEffect>())};
    const Bytes bytes = Encode(pack);
    const auto decoded = Decode<PackEvent>(bytes);
    EXPECT_EQ(Cast<UnitHitEvent>(decoded->events.at(0))->effect(), effect);
    EXPECT_EQ(Cast<UnitHitEvent>(decoded->events.at(0))->SourceAttack(), attack);
    EXPECT_EQ(Cast<UnitEffectEvent>(decoded->events.at(1))->effect, effect);
    EXPECT_EQ(Cast<AddEffectEvent>(decoded->events.at(2))->effect, effect);
    EXPECT_FALSE(Cast<UnitEffectEvent>(decoded->events.at(3))->effect) << "not part of the data root";
    EXPECT_EQ(Encode(decoded), bytes) << "an unknown number is passed on";
}

TEST_F(Codec, WritesNothingOfAMessageWhoseCountOverflows) {
    const auto queue = MakeRef<ClientEventQueue>();
    const auto positions = MakeRef<SyncPosEvent>();
    const auto units = MakeRef<SyncUnitsEvent>();
    // 255 still fits the queue's one-byte count and 65535 the two-byte count of positions; one
    // more entry does not. The queue's entries are null here and count all the same.
    queue->EventQueue.resize(255);
    positions->units.resize(65535);
    EXPECT_EQ(Decode<ClientEventQueue>(Encode(queue))->EventQueue.size(), 255u);
    EXPECT_EQ(Decode<SyncPosEvent>(Encode(positions))->units.size(), 65535u);

    queue->EventQueue.resize(256);
    positions->units.resize(65536);
    units->Units.resize(65536, MakeRef<SyncUnitInfo>());
    // The outer queue's own count of 1 is fine; the overflow comes from the queue inside it. The
    // stream must still end up empty, with no trace of the outer message.
    const auto outer = With<ClientEventQueue>([&](auto& m) { m.EventQueue = {queue}; });
    for (const Ref<Object>& message : std::vector<Ref<Object>>{queue, outer, positions, units}) {
        MemoryStream stream;
        EXPECT_THROW(codec.doEncode(stream, message), OverflowException) << message->ToString();
        EXPECT_EQ(stream.Length(), 0u);
    }
}

TEST_F(Codec, RejectsMalformedMessages) {
    // Class 00000400 can travel inside a blob but not as a message of its own. The pack's counts
    // are -1 and 2147483647 with no entries behind them, and the positions promise 65535 units and
    // end there. The last id, 12, is merely refused at the top level, while inside a blob it
    // throws.
    const std::pair<const char*, const char*> cases[] = {
        {"a record that is no message", "00000400 05000000 06000000"},
        {"the same in a pack", "02860000 01000000 00000400 05000000 06000000"},
        {"a negative count", "02860000 FFFFFFFF"},
        {"an impossible count", "02860000 FFFFFF7F"},
        {"missing positions", "06800000 00 00000000 FFFF"},
        {"an unknown class in a blob", "00000100 07000000 00000000 00000000 04000000 0C000000"}};
    for (const auto& [what, hex] : cases) EXPECT_THROW(Decode(test::FromHex(hex)), Exception) << what;
}

TEST_F(Codec, DropsNestedObjectsOfTheWrongKind) {
    // 04900000 is a known class without further bytes, but not one the queue accepts. It is
    // consumed and leaves a null entry, so the resume event behind it is still read from the right
    // place.
    const auto queue = Decode<ClientEventQueue>(test::FromHex("09830000 02 04900000 03830000"));
    EXPECT_FALSE(queue->EventQueue.at(0));
    EXPECT_TRUE(As<GameResumeEvent>(queue->EventQueue.at(1)));

    const auto lock = Decode<LockActorEvent>(
        test::FromHex("02900000 00000000 04900000 05000000 06000000 00000000 00000000 00000000 00000000 00000000"));
    EXPECT_FALSE(lock->GameServerProp);
    // The 6 arriving in its field shows that reading stayed aligned after the dropped object.
    EXPECT_EQ(lock->ClientSyncObjectRange, 6);
}

TEST_F(Codec, LimitsNestingInPacksAndInBlobs) {
    Ref<IMessage> pack = MakeRef<Pong>();
    Ref<IMessage> blob = MakeRef<Pong>();
    // Encoding accepts all 100 layers around the Pong; the limit is enforced on reading.
    for (int depth = 0; depth < 100; ++depth) {
        pack = With<PackEvent>([&](auto& outer) { outer.events = {pack}; });
        blob = With<RoomEventNotifyB2R>([&](auto& outer) { outer.ExtData = blob; });
    }
    EXPECT_THROW(Decode(Encode(pack)), IOException);
    EXPECT_THROW(Decode(Encode(blob)), IOException);
    EXPECT_NO_THROW(Decode(Encode(MakeRef<RoomEventNotifyB2R>()))) << "the failure has left no depth behind";
}

TEST_F(Codec, NeverCompletesACutMessageFromAnEarlierOne) {
    Ref<Object> message;
    const Bytes big = Encode(MakeRef<DoScriptEvent>(std::string(3000, 'a')));
    ASSERT_TRUE(codec.doDecodeBin(big, message));
    // The cut keeps the 4-byte type id, the 2-byte length of 3000 and 94 letters. Were the earlier
    // bytes still readable behind them, the text could be completed and no exception would come.
    EXPECT_THROW(codec.doDecodeBin(ByteView(big).first(100), message), IOException);
    ASSERT_TRUE(codec.doDecodeBin(Encode(MakeRef<DoScriptEvent>("b")), message));
    EXPECT_EQ(Cast<DoScriptEvent>(message)->ScriptFileName, "b");
}

TEST_F(Codec, ServesSeveralThreadsAtOnce) {
    std::vector<std::jthread> threads;
    for (const char letter : {'a', 'b', 'c'}) {
        // The text is 97 times a, 98 times b or 99 times c, so a mix-up between threads changes
        // its length or its letters. The jthreads join when the vector goes out of scope, before
        // the fixture and its codec are destroyed.
        threads.emplace_back([this, text = std::string(letter, letter)] {
            for (int i = 0; i < 500; ++i) {
                Ref<Object> message;
                ASSERT_TRUE(codec.doDecodeBin(Encode(MakeRef<DoScriptEvent>(text)), message));
                ASSERT_EQ(Cast<DoScriptEvent>(message)->ScriptFileName, text);
            }
        });
    }
}

TEST(Action, IsNumberedFromZeroAfterEveryReset) {
    // The second round shows the counter starting over, since the first has used up 0 and 1. Both
    // classes draw from the same counter.
    for (int start = 0; start < 2; ++start) {
        ResetSingletons();
        EXPECT_EQ(Ping().MessageID(), 0);
        EXPECT_EQ(UnitStopMoveAction().MessageID(), 1);
    }
}

TEST(Ping, ComesBackInThePongForMeasuringTheRoundTrip) {
    ManualClock clock;
    const Pong pong{Ping()};
    clock.Advance(std::chrono::milliseconds(70));
    // The Pong keeps the time stamped on the first Ping; a Ping built 70 ms later supplies the
    // current time.
    EXPECT_EQ(Ping().DayOfMS - pong.ClientTimeDayOfMS, 70u);
}

}  // namespace
}  // namespace tarvex::zone
