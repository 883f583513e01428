#pragma once

#include <atomic>

#include "core/util/state.h"
#include "net/tcp/session.h"
#include "zone/client/hosts/abstract_battle.h"

namespace tarvex::zone {

class PlayerWillConnectRequestR2B;
class PlayerWillConnectResponseB2R;

/// Takes part in a battle that runs on a battle server. Once the session is open it asks to enter the room, and from
/// then on the client moves its own unit and predicts its skills. It never reconnects.
///
/// The session's threads only queue tasks: every event fires on the frame thread, inside `Update`.
class BattleClient : public AbstractBattle {
public:
    /// What the room server handed out to get into one battle.
    struct Admission {
        Ref<PlayerWillConnectResponseB2R> room;
        Ref<PlayerWillConnectRequestR2B> testToken;
        std::string token;
    };

    ~BattleClient() override;

    virtual void Start() = 0;
    virtual void Stop() = 0;

    net::INetSession& Session() const { return *session_; }
    const WireText& PlayerUUID() const;

    bool IsNet() const override { return true; }
    int CurrentPing() const override { return currentPing_; }
    std::int64_t RecvPackages() const override { return session_->TotalRecvPackages(); }
    std::int64_t SendPackages() const override { return session_->TotalSentPackages(); }
    Ref<KickedByServerNotifyB2C> KickMessage() const override { return kicked_.Value(); }

    int PingIntervalMS() const { return pingTask_.IntervalTimeMS(); }
    /// At least a second. The next ping goes at the next update.
    void SetPingIntervalMS(int intervalMS);

    void SendAction(const Ref<Action>& action) override { session_->Send(action); }
    void SendLeaveRoom();
    void SendChatMessage(std::string message, ChatMessageType type);

    void Update(int intervalMS) override;

    Multicast<BattleClient&> Connected;
    Multicast<BattleClient&> Disconnectd;
    Multicast<BattleClient&, const Ref<IMessage>&> HandleMessage;
    Multicast<BattleClient&, const Exception&> HandleError;

protected:
    /// Without a `session` it makes the one that the room names, and throws for a name it does not know.
    BattleClient(Ref<EditorTemplates> datas, Admission admission, Ref<net::INetSession> session);

    const std::string& ConnectString() const { return connectString_; }
    Ref<INetPackageCodec> NewCodec() const;
    /// Passes a session's notifications on to the callbacks below, from any thread, for as long as this host lives.
    Ref<net::INetSessionListener> Listener() const;
    /// Waits for the callbacks that are running, and allows no more. A subclass's destructor calls it first.
    void StopListening();

    void callback_sessionOpened();
    void callback_sessionClosed();
    virtual void callback_messageReceived(const Ref<Object>& data);
    void callback_onError(const std::exception& err);

private:
    class Relay;

    static constexpr int kPingIntervalMS = 2000;

    void EnterRoom();

    const std::unique_ptr<Logger> log_;
    const Admission admission_;
    const std::string connectString_;
    const Ref<net::INetSession> session_;
    const Ref<Relay> relay_;
    TimeInterval<> pingTask_{kPingIntervalMS};
    std::atomic<int> currentPing_ = 0;
    AtomicReference<Ref<KickedByServerNotifyB2C>> kicked_;
};

/// Has a connection of its own to the battle server.
class BattleClientDirect final : public BattleClient {
public:
    BattleClientDirect(Ref<EditorTemplates> data_root, Admission admission)
        : BattleClient(std::move(data_root), std::move(admission), nullptr) {}
    ~BattleClientDirect() override;

    /// Blocks while connecting. A failure is reported through `HandleError`.
    void Start() override { Session().Open(ConnectString(), NewCodec(), Listener()); }
    void Stop() override { Session().Close(); }
};

/// Reaches the battle server through a session with a proxy, which stays open when the battle ends.
/// Starting or stopping twice does nothing.
class BattleClientProxy final : public BattleClient {
public:
    /// Shares a session that is open already.
    BattleClientProxy(Ref<net::INetSession> netSession, Ref<EditorTemplates> data_root, Admission admission);
    /// Opens a session of its own, and closes it when it is destroyed.
    BattleClientProxy(const std::string& sessionConnectString, Ref<EditorTemplates> data_root, Admission admission);
    ~BattleClientProxy() override;

    void Start() override;
    void Stop() override;

private:
    enum class Status { ON_LINE, OFF_LINE };

    void callback_messageReceived(const Ref<Object>& data) override;
    void Unsubscribe();

    const bool ownsSession_;
    AtomicState<Status> status_{Status::OFF_LINE};
};

}  // namespace tarvex::zone
