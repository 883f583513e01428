/*
 * Plays the server's side of a battle over a socket and checks how the direct and the proxied
 * client host behave. Test and host use the same templates, so the fixture's codec can read and
 * write the host's frames. A test pumps the host with Await until the expected messages have
 * arrived, then calls the host's own Update before it looks at the mirror. What the host reports
 * through its events is gathered in one list and two counters.
 */
#include "zone/client/hosts/battle_client.h"

#include "core/text/xml_util.h"
#include "core/util/clock.h"
#include "mirror_fixture.h"
#include "support/tcp_peer.h"
#include "support/temp_folder.h"
#include "support/throws.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/messages/room_messages.h"
#include "zone/model/messages/system_messages.h"

namespace tarvex::zone {
namespace {

using testing::ElementsAre;

class BattleClientTest : public MirrorTest {
protected:
    BattleClientTest() {
        // The data root points at this folder, so the scene file has to exist before a host loads
        // it.
        folder.Write("scenes/1.xml", XmlUtil::ObjectToXml(Value(content.Scene())).ToString());
        RoomInfo& room = test::Fill(test::Fill(admission.room).Room);
        room.RoomID = 42;
        room.NetDriverString = "CommonNetwork.Sockets.NetSession";
        room.ClientConnectString = peer.Url();
        admission.room->PlayerUUID = "liu-bei";
        admission.token = "tiger tally";
    }

    void Watch(BattleClient& host) {
        host.Connected.Add([this](auto&) { heard.push_back("connected"); });
        host.Disconnectd.Add([this](auto&) { heard.push_back("disconnected"); });
        host.HandleError.Add([this](auto&, auto&) { ++errors; });
        host.HandleMessage.Add([this](auto&, auto&) { ++messages; });
    }

    /// Lets no battle time pass.
    [[nodiscard]] static bool Await(BattleClient& host, const std::function<bool()>& done) {
        return test::Eventually([&] {
            // The qualified name picks the base version over the host's own Update, and 0 ms keeps
            // positions predictable however often this is polled.
            host.AbstractBattle::Update(0);
            return done();
        });
    }

    void PeerSends(const Ref<Object>& message) {
        Bytes payload;
        ASSERT_TRUE(codec.doEncodeBin(payload, message));
        peer.WriteFrame(payload);
    }

    /// Skips messages of other classes.
    template <class T>
    Ref<T> PeerGets() {
        // Frames read on the way are lost, so messages must be asked for in the order in which
        // they were sent.
        Ref<Object> message;
        while (!As<T>(message)) codec.doDecodeBin(peer.ReadFrame(), message);
        return As<T>(message);
    }

    ManualClock clock;
    test::TempFolder folder;
    test::TcpPeer peer;
    // Members are set up in this order: the data needs the folder, and the codec needs the data's
    // templates.
    const Ref<EditorTemplates> data = DataRoot(folder.Path());
    SynchronizedBattleCodec codec{*data->Templates()};
    BattleClient::Admission admission;
    std::vector<std::string> heard;
    int errors = 0;
    int messages = 0;
};

TEST_F(BattleClientTest, PlaysAgainstAServerAndSurvivesItsClosing) {
    BattleClientDirect host(data, admission);
    Watch(host);
    int mirrored = 0;
    host.Layer().MessageReceived.Add([&](auto&, auto&) { ++mirrored; });
    host.Start();
    peer.Accept();
    ASSERT_TRUE(Await(host, [&] { return !heard.empty(); }));
    const auto enter = PeerGets<EnterRoomRequestC2B>();
    EXPECT_EQ(enter->RoomID, 42);
    EXPECT_EQ(enter->PlayerUUID, "liu-bei");
    EXPECT_EQ(enter->Token, "tiger tally");

    PeerSends(MakeRef<EnterRoomResponseB2C>());
    PeerSends(MakeRef<ClientEnterScene>(1, "v1"));
    PeerSends(Lock(7, 20, 20));
    ASSERT_TRUE(Await(host, [&] { return messages == 3; }));
    host.Update(kStepMS);
    // Of the three messages received, two are passed on to the layer.
    EXPECT_EQ(mirrored, 2);

    host.Actor()->SendUnitAxis(1, 0);
    // BeginUpdate takes the actor one step ahead: a speed of 5 over 100 ms gives 0.5, hence the
    // reported x of 20.5.
    host.BeginUpdate(kStepMS);
    const auto ping = PeerGets<Ping>();
    EXPECT_FLOAT_EQ(PeerGets<UnitUpdatePosAction>()->x, 20.5f);

    // The clock moves only by hand, so a pong that returns 35 ms after its ping must give exactly
    // 35.
    clock.Advance(std::chrono::milliseconds(35));
    PeerSends(MakeRef<Pong>(*ping));
    const auto kick = MakeRef<KickedByServerNotifyB2C>();
    kick->message = "closing time";
    PeerSends(kick);
    peer.HangUp();
    ASSERT_TRUE(Await(host, [&] { return heard.size() == 2 && errors == 1; }));
    EXPECT_THAT(heard, ElementsAre("connected", "disconnected"));
    EXPECT_EQ(host.CurrentPing(), 35);
    EXPECT_EQ(host.KickMessage()->message, "closing time");
    // The three messages from before, then the pong and the kick.
    EXPECT_EQ(host.RecvPackages(), 5);

    // With the connection gone the actor still takes its next step, from 20.5 to 21, and the long
    // Update adds nothing to that.
    host.BeginUpdate(kStepMS);
    host.Update(5000);
    EXPECT_THAT(*host.Actor(), IsAt(21, 20));
}

TEST_F(BattleClientTest, AProxyEndsTheBattleOnceAndKeepsItsSession) {
    admission.room->Room->ClientConnectString = "battle-server:7000";
    BattleClientProxy host(peer.Url(), data, admission);
    Watch(host);
    // The peer is accepted before Start, so the constructor has to open the connection already.
    peer.Accept();
    host.Start();
    // A second Start must not report a second connection.
    host.Start();
    host.Update(kStepMS);
    EXPECT_EQ(PeerGets<ConnectToProxy>()->ConnectString, "battle-server:7000");
    EXPECT_EQ(PeerGets<EnterRoomRequestC2B>()->RoomID, 42);

    // The first notice ends the battle, and the second must not report the end again. The lock for
    // unit 8 still arrives and is counted, yet the actor stays unit 7.
    PeerSends(Lock(7, 20, 20));
    for (int i = 0; i < 2; ++i) PeerSends(MakeRef<DisconnectFromProxy>());
    PeerSends(Lock(8, 20, 20));
    ASSERT_TRUE(Await(host, [&] { return host.RecvPackages() == 4; }));
    host.Update(kStepMS);
    EXPECT_THAT(heard, ElementsAre("connected", "disconnected"));
    EXPECT_EQ(host.Layer().ActorID(), 7);
    EXPECT_TRUE(host.Session().IsConnected());
}

TEST_F(BattleClientTest, KnowsOnlyItsOwnDrivers) {
    admission.room->Room->NetDriverString = "VizireVA.Zone.Config";
    // The driver's name is checked in the constructor, so no host comes into being.
    EXPECT_EQ(test::ErrorOf([&] { BattleClientDirect host(data, admission); }),
              "Invalid NetDriver : VizireVA.Zone.Config");
}

}  // namespace
}  // namespace tarvex::zone
