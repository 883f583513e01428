/*
 * Tests NetSession and NetClient over a real connection to a TcpPeer, which reads and writes raw
 * bytes so that the framing itself can be checked. A frame is a 4-byte little-endian length
 * followed by what NoteCodec writes. Callbacks can come from the session's own threads, so a Diary
 * collects them, and the tests wait on it with Take or Eventually. ReceiveBuffer is tested alone,
 * without a connection.
 */
#include "net/tcp/net_session.h"

#include "core/util/clock.h"
#include "core/util/cutils.h"
#include "net/tcp/net_client.h"
#include "net/tcp/receive_buffer.h"
#include "support/log_capture.h"
#include "support/tcp_peer.h"

namespace tarvex::net {
namespace {

using CUtils::HexToBin;
using test::Eventually;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

/// On the wire: one byte of id, then the text.
struct Note : NetMessage {
    Note(int id, std::string text) : text(std::move(text)) { SetMessageID(id); }
    void WriteExternal(IOutputStream&) const override {}
    void ReadExternal(IInputStream&) override {}
    std::string text;
};

/// It stops reading at a full stop, and knows no message with the id 0.
struct NoteCodec : INetPackageCodec {
    // Sets message even when it returns false for id 0. A full stop leaves the bytes behind it
    // unread, which makes a frame that is not wholly decoded.
    bool doDecode(Stream& input, Ref<Object>& message) override {
        const auto note = MakeRef<Note>(input.ReadByte(), "");
        for (int c = input.ReadByte(); c >= 0 && c != '.'; c = input.ReadByte()) note->text += static_cast<char>(c);
        message = note;
        return note->MessageID() != 0;
    }
    // Writes the bytes before it refuses id 0, so the session must not send the output of a failed
    // call.
    bool doEncode(Stream& output, const Ref<Object>& message) override {
        const auto note = Cast<Note>(message);
        output.WriteByte(static_cast<std::uint8_t>(note->MessageID()));
        output.Write(AsBytes(note->text));
        return note->MessageID() != 0;
    }
};

// The session's threads write here while the test reads, hence the atomic counters and the lock
// around lines. Errors get a ! in front to tell them from texts.
struct Diary : INetSessionListener {
    void sessionOpened(INetSession&) override { ++opened; }
    void sessionClosed(INetSession&) override { ++closed; }
    void messageReceived(INetSession&, const Ref<Object>& message) override { Add(Cast<Note>(message)->text); }
    void onError(INetSession&, const std::exception& error) override { Add(std::string("!") + error.what()); }

    void Add(std::string line) {
        const std::lock_guard lock(mutex);
        lines.push_back(std::move(line));
    }
    /// Waits for that many lines, and takes all.
    std::vector<std::string> Take(std::size_t count) {
        // The lock is released between polls so that callbacks can add lines. Take(0) does not
        // wait for any and shows whether something is there.
        EXPECT_TRUE(Eventually([&] {
            const std::lock_guard lock(mutex);
            return lines.size() >= count;
        }));
        const std::lock_guard lock(mutex);
        return std::exchange(lines, {});
    }

    std::atomic<int> opened = 0;
    std::atomic<int> closed = 0;
    std::mutex mutex;
    std::vector<std::string> lines;
};

class NetSessionTest : public testing::Test {
protected:
    ~NetSessionTest() override {
        session->Close();
        AwaitThreads();
    }

    /// `Close` gives up on a thread after a second, which a busy machine can outlast.
    void AwaitThreads() const {
        // Session threads hold references of their own; a count of 1 means that only the fixture's
        // is left.
        EXPECT_TRUE(Eventually([&] { return session.use_count() == 1; }));
    }

    void Open() {
        ASSERT_TRUE(session->Open(peer.Url(), codec, diary));
        peer.Accept();
    }

    test::LogCapture log;
    test::TcpPeer peer;
    const Ref<NoteCodec> codec = MakeRef<NoteCodec>();
    const Ref<Diary> diary = MakeRef<Diary>();
    const Ref<NetSession> session = MakeRef<NetSession>();
};

TEST_F(NetSessionTest, WritesEachKnownMessageAsOneFrame) {
    session->Send(MakeRef<Note>(1, "too early"));
    Open();
    EXPECT_FALSE(session->Open(peer.Url(), codec, diary));
    session->Send(MakeRef<Note>(1, "ab"));
    session->Send(MakeRef<Note>(0, "unknown"));
    session->SendResponse(MakeRef<Note>(2, "c"), 9);
    // Length 3, id 1 and ab make 7 bytes; length 2, id 9 and c make 6, so 13 in all. SendResponse
    // puts 9 in place of the note's own id 2. The early and the unknown message leave no trace.
    EXPECT_EQ(CUtils::BinToHex(peer.Read(13)), "03000000016162020000000963");

    EXPECT_TRUE(session->Close());
    EXPECT_FALSE(session->Close());
    AwaitThreads();
    EXPECT_EQ(session->TotalSentBytes(), 13);
    EXPECT_EQ(session->TotalSentPackages(), 2);
    EXPECT_EQ(diary->opened, 1);
    EXPECT_EQ(diary->closed, 1);
    EXPECT_THAT(diary->Take(0), ElementsAre());
}

TEST_F(NetSessionTest, FramesSplitOrJoinedAtAnyByteArriveWhole) {
    // "ab", no message, an unknown message, "c".
    const Bytes stream = HexToBin(
        "03000000016162"
        "FFFFFFFF"
        "0100000000"
        "020000000263");
    Open();
    for (std::size_t cut = 0; cut < stream.size(); ++cut) {
        peer.Write(ByteView(stream).first(cut));
        // Gives the session time to read the first part by itself.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        peer.Write(ByteView(stream).subspan(cut));
        EXPECT_THAT(diary->Take(2), ElementsAre("ab", "c")) << cut;
    }
    EXPECT_EQ(session->TotalRecvPackages(), 2 * 22);
    EXPECT_EQ(session->TotalRecvBytes(), 18 * 22);
}

TEST_F(NetSessionTest, ABadFrameOrTheEndOfTheStreamIsReportedOnceAndEndsTheConnection) {
    // -2 is refused though -1 is accepted as no message. In the last frame the codec stops at 2E,
    // the full stop, and leaves the byte 61 unread.
    const struct {
        const char* hex;
        const char* error;
    } cases[] = {{"", "!EOF of stream"},
                 {"FFFF", "!EOF of stream"},
                 {"0500000001", "!EOF of stream"},
                 {"00000000", "!received negative trunk size=0"},
                 {"FEFFFFFF", "!received negative trunk size=-2"},
                 {"FFFFFF7F", "!received oversized trunk size=2147483647"},
                 {"03000000012E61", "!can not decode full trunk size=3 type="}};
    // The rounds share one session, so it has to open again after each failure. A late second
    // report would spoil the Take of the next round.
    for (const auto& c : cases) {
        diary->closed = 0;
        Open();
        peer.Write(HexToBin(c.hex));
        peer.HangUp();
        EXPECT_THAT(diary->Take(1), ElementsAre(StartsWith(c.error)));
        EXPECT_TRUE(Eventually([&] { return diary->closed == 1; }));
        EXPECT_FALSE(session->IsConnected());
        session->Send(MakeRef<Note>(1, "into the void"));
        EXPECT_TRUE(session->Close());
    }
}

TEST_F(NetSessionTest, ReportsWhyItCannotOpen) {
    // The peer is gone at the end of this line, so nothing listens on its port.
    const std::string nobody = test::TcpPeer().Url();
    for (const std::string& url : {std::string("no port"), std::string("127.0.0.1:70000"), nobody}) {
        EXPECT_FALSE(session->Open(url, codec, diary));
        EXPECT_THAT(diary->Take(1), ElementsAre(StartsWith("!/n[Open:]" + url)));
        session->Close();
    }
    EXPECT_EQ(diary->opened + diary->closed, 0);
}

TEST_F(NetSessionTest, EndsWhenAHandlerOfTheOpeningFails) {
    // The handler runs on the writing side, as runWrite in the report shows, and its failure
    // closes the session.
    session->OnSessionOpened.Add(this, [](INetSession&) { throw Exception("oops"); });
    Open();
    EXPECT_THAT(diary->Take(1), ElementsAre("!/n[runWrite:]" + peer.Url() +
                                            "/n[InnerException:]/n[Exception:]oops/n[Source:]/n[StackTrace:]"));
    EXPECT_TRUE(Eventually([&] { return diary->closed == 1; }));
}

TEST_F(NetSessionTest, GoesOnReadingAfterAHandlerFails) {
    session->OnMessageReceived.Add(this, [](INetSession&, const Ref<Object>&) { throw Exception("oops"); });
    Open();
    peer.Write(HexToBin("020000000161020000000162"));
    EXPECT_THAT(diary->Take(4), ElementsAre("a", "!oops", "b", "!oops"));
}

TEST_F(NetSessionTest, ClosesFromItsOwnThreadsAndWhileAWriteIsStuck) {
    std::atomic<int> closes = 0;
    const auto closeIt = [&](INetSession& self, const Ref<Object>&) { closes += self.Close(); };
    session->OnMessageReceived.Add(this, closeIt);
    session->OnMessageSent.Add(this, closeIt);

    Open();
    peer.Write(HexToBin("0100000001"));
    ASSERT_TRUE(Eventually([&] { return closes == 1 && diary->closed == 1; }));

    Open();
    session->Send(MakeRef<Note>(1, "bye"));
    ASSERT_TRUE(Eventually([&] { return closes == 2 && diary->closed == 2; }));

    Open();
    // 32 MiB is more than the socket buffers take while the peer reads only the 4 bytes of length,
    // so the write is stuck. Reading those 4 makes sure that it has begun.
    session->Send(MakeRef<Note>(1, std::string(32 << 20, 'x')));
    peer.Read(4);
    EXPECT_TRUE(session->Close());
    EXPECT_TRUE(Eventually([&] { return diary->closed == 3; }));
}

TEST_F(NetSessionTest, AClientsRequestEndsOnceByReplyOrTimeOutOrSilentlyByClosing) {
    ManualClock clock;
    NetClient client(session, codec);
    ASSERT_TRUE(client.Connect(peer.Url()));
    peer.Accept();
    const auto ask = [&](int id, int timeOutMS) {
        client.SendTRequest<Note, Note>(
            MakeRef<Note>(id, "q" + std::to_string(id)),
            [&](auto& request) {
                diary->Add(request.TResponseMessage()->text);
                throw Exception("clumsy caller");
            },
            [&](auto& request) { diary->Add("late " + request.TRequestMessage()->text); }, timeOutMS);
    };
    ask(1, 100);
    ask(2, 100);
    ask(3, 101);
    ask(4, 101);
    // Id 1 is still waiting for its reply, so it cannot be used again.
    EXPECT_THROW(ask(1, 100), ArgumentException);

    // The reply to the unknown id 9 and the second one to id 1 are dropped; only a for id 1 and b
    // for id 4 arrive. b also shows that reading goes on after a callback threw.
    peer.Write(
        HexToBin("020000000978"
                 "020000000161"
                 "020000000179"
                 "020000000462"));
    EXPECT_THAT(diary->Take(2), ElementsAre("a", "b"));
    EXPECT_THAT(log.Text(), HasSubstr("clumsy caller"));

    // At 101 ms request 2 with its limit of 100 is late, while request 3 with 101 is not: the
    // limit must be exceeded. Request 3 is then ended silently by Close.
    clock.Advance(std::chrono::milliseconds(101));
    EXPECT_THAT(diary->Take(1), ElementsAre("late q2"));  // By the client's own timer.

    session->OnSessionClosed.Add(this, [diary = diary](INetSession&) { diary->Add("closed"); });
    session->Close();
    EXPECT_THAT(diary->Take(1), ElementsAre("closed"));
    clock.Advance(std::chrono::seconds(1));
    client.check_request_timeout();
    EXPECT_THAT(diary->Take(0), ElementsAre());
}

TEST(ReceiveBuffer, KeepsWhatIsUnreadAcrossPutsAndCompaction) {
    // Starts smaller than the first Put, so it has to grow.
    ReceiveBuffer buffer(2);
    buffer.Put(AsBytes("abc"));
    EXPECT_EQ(buffer.Stream().ReadByte(), 'a');
    buffer.Put(AsBytes("d"));
    EXPECT_EQ(buffer.Remaining(), 3u);
    buffer.Over();
    buffer.Stream().ReadByte();
    // Takes back the byte read since Over, so all of bcd is unread again.
    buffer.Begin();
    EXPECT_EQ(buffer.Remaining(), 3u);
    EXPECT_EQ(AsText(buffer.Stream().View()), "bcd");
}

}  // namespace
}  // namespace tarvex::net
