/*
 * Runs a battle whose zone is reached over a network session. Session callbacks may come on other
 * threads, so they queue tasks, and Update runs those on the owner's thread: an opened session
 * leads to EnterRoom, and messages go to the layer and then to HandleMessage. A Relay stands
 * between session and host so that the host can be destroyed while the session lives on. The
 * direct client and the proxy client share all this and differ in how they start, stop and own the
 * session.
 */
#include "zone/client/hosts/battle_client.h"

#include "core/log/logger.h"
#include "net/tcp/net_session.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/messages/room_messages.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/unit_actions.h"

namespace tarvex::zone {

using net::INetSession;

namespace {

constexpr int kMinPingIntervalMS = 1000;
constexpr std::string_view kTcpDriver = "CommonNetwork.Sockets.NetSession";

/// The name comes from the network, so it only ever selects from what is listed here.
Ref<INetSession> CreateNetDriver(const std::string& name) {
    if (name != kTcpDriver) throw ArgumentException("Invalid NetDriver : " + name);
    return MakeRef<net::NetSession>();
}

/// A session's threads may use their codec after the host and its data root have gone.
struct CodecWithTemplates {
    explicit CodecWithTemplates(Ref<TemplateManager> owned) : templates(std::move(owned)), codec(*templates) {}

    // Members are built in the order they are declared, so templates stays above codec, which is
    // constructed from it and destroyed before it.
    const Ref<TemplateManager> templates;
    SynchronizedBattleCodec codec;
};

}  // namespace

// The lock is held throughout a callback, so Detach waits for a running one, and none reaches the
// host afterwards. Detach must not be called from inside a callback, which would lock the same
// std::mutex twice.
class BattleClient::Relay final : public net::INetSessionListener {
public:
    explicit Relay(BattleClient& host) : host_(&host) {}

    void Detach() {
        const std::lock_guard lock(mutex_);
        host_ = nullptr;
    }

    void sessionOpened(INetSession&) override { Call(&BattleClient::callback_sessionOpened); }
    void sessionClosed(INetSession&) override { Call(&BattleClient::callback_sessionClosed); }
    void messageReceived(INetSession&, const Ref<Object>& data) override {
        Call(&BattleClient::callback_messageReceived, data);
    }
    void onError(INetSession&, const std::exception& error) override { Call(&BattleClient::callback_onError, error); }

private:
    template <class Callback, class... Args>
    void Call(Callback callback, const Args&... args) {
        const std::lock_guard lock(mutex_);
        if (host_) (host_->*callback)(args...);
    }

    std::mutex mutex_;
    BattleClient* host_;
};

// connectString_ and session_ read admission_, so it has to be declared before them. A driver is
// created by name only when no session is passed in.
BattleClient::BattleClient(Ref<EditorTemplates> datas, Admission admission, Ref<INetSession> session)
    : AbstractBattle(std::move(datas)),
      log_(LoggerFactory::GetLogger("BattleClient")),
      admission_(std::move(admission)),
      connectString_(admission_.room->Room->ClientConnectString.value_or("")),
      session_(session ? std::move(session) : CreateNetDriver(admission_.room->Room->NetDriverString.value_or(""))),
      relay_(MakeRef<Relay>(*this)) {
    Layer().ActorSyncMode = SyncMode::MoveByClient_PreSkillByClient;
}

// Leaves the relay attached. The direct and proxy clients detach it at the start of their own
// destructors, while their members still exist.
BattleClient::~BattleClient() = default;

const WireText& BattleClient::PlayerUUID() const {
    return admission_.room->PlayerUUID;
}

// The returned reference points at the codec but shares ownership of the whole pair, which keeps
// the templates alive as long as the codec. Each call makes a new pair.
Ref<INetPackageCodec> BattleClient::NewCodec() const {
    const auto owner = MakeRef<CodecWithTemplates>(DataRoot()->Templates());
    return Ref<INetPackageCodec>(owner, &owner->codec);
}

Ref<net::INetSessionListener> BattleClient::Listener() const {
    return relay_;
}

void BattleClient::StopListening() {
    relay_->Detach();
}

void BattleClient::SetPingIntervalMS(int intervalMS) {
    // A request for 200 becomes 1000, and 5000 stays as it is.
    pingTask_ = TimeInterval<>(std::max(intervalMS, kMinPingIntervalMS));
}

void BattleClient::SendLeaveRoom() {
    session_->Send(MakeRef<LeaveRoomRequestC2B>());
}

void BattleClient::SendChatMessage(std::string message, ChatMessageType type) {
    const auto chat = MakeRef<ChatAction>();
    chat->Message = std::move(message);
    chat->To = type;
    SendAction(chat);
}

void BattleClient::Update(int intervalMS) {
    AbstractBattle::Update(intervalMS);
    // Pings depend on Update being called; a host that is no longer updated sends none.
    if (pingTask_.Update(intervalMS)) SendAction(MakeRef<Ping>());
}

void BattleClient::EnterRoom() {
    const auto request = MakeRef<EnterRoomRequestC2B>();
    request->RoomID = admission_.room->Room->RoomID;
    request->PlayerUUID = PlayerUUID();
    request->Token = admission_.token;
    request->TestToken = admission_.testToken;
    session_->Send(request);
}

void BattleClient::callback_sessionOpened() {
    // Capturing the bare pointer works because the queue belongs to this host and is emptied only
    // by its own Update. Connected handlers run before the room request is sent.
    QueueTask([this](AbstractBattle&) {
        log_->Info("sessionOpened : " + session_->ToString());
        Connected(*this);
        EnterRoom();
    });
}

void BattleClient::callback_sessionClosed() {
    QueueTask([this](AbstractBattle&) {
        log_->Info("sessionClosed : " + session_->ToString());
        Disconnectd(*this);
    });
}

void BattleClient::callback_messageReceived(const Ref<Object>& data) {
    const auto message = As<IMessage>(data);
    if (!message) return;
    // Timed here, so that the wait for the next frame does not count. The stamp wraps around at 32 bits.
    if (const auto pong = As<Pong>(message)) {
        // The unsigned subtraction survives the wrap: a stamp of 4294967290 and a current time of
        // 10 give 16 ms.
        currentPing_ = static_cast<int>(static_cast<std::uint32_t>(CUtils::CurrentTimeMS()) - pong->ClientTimeDayOfMS);
    }
    // Stored at once and not in the task, so the reason can be read even if no further Update
    // runs.
    if (auto kick = As<KickedByServerNotifyB2C>(message)) kicked_.SetValue(std::move(kick));

    QueueTask([this, message](AbstractBattle&) {
        // The layer goes first, so handlers see the battle with the message already passed to it.
        // The answer to EnterRoom skips the layer and goes to the handlers alone.
        if (!As<EnterRoomResponseB2C>(message)) Layer().ProcessMessage(message);
        HandleMessage(*this, message);
    });
}

void BattleClient::callback_onError(const std::exception& err) {
    // The text is copied because the exception may be gone when the task runs. Handlers therefore
    // get a NetException with the same text, whatever the original type was.
    const std::string reason = err.what();
    log_->Error("onError : " + reason);
    QueueTask([this, reason](AbstractBattle&) { HandleError(*this, net::NetException(reason)); });
}

BattleClientDirect::~BattleClientDirect() {
    // Detached before stopping, so that a close reported by Stop no longer reaches a host under
    // destruction.
    StopListening();
    Stop();
}

// The session belongs to the caller and stays open when this client goes.
BattleClientProxy::BattleClientProxy(Ref<INetSession> netSession, Ref<EditorTemplates> data_root, Admission admission)
    : BattleClient(std::move(data_root), std::move(admission), std::move(netSession)), ownsSession_(false) {}

BattleClientProxy::BattleClientProxy(const std::string& sessionConnectString, Ref<EditorTemplates> data_root,
                                     Admission admission)
    : BattleClient(std::move(data_root), std::move(admission), nullptr), ownsSession_(true) {
    // Opened with a plain listener instead of the relay; this client hears messages and errors
    // only through the subscriptions made in Start.
    Session().Open(sessionConnectString, NewCodec(), MakeRef<net::INetSessionListener>());
}

BattleClientProxy::~BattleClientProxy() {
    StopListening();
    Unsubscribe();
    if (ownsSession_) Session().Close();
}

// The state change lets only one caller through, so a repeated Start neither subscribes twice nor
// greets the proxy again. The subscriptions hold the relay and not the host. ConnectToProxy is
// sent before callback_sessionOpened queues EnterRoom, so the proxy gets it ahead of the room
// request.
void BattleClientProxy::Start() {
    if (!status_.CompareChangeState(Status::OFF_LINE, Status::ON_LINE)) return;
    Session().OnMessageReceived.Add(this, std::bind_front(&net::INetSessionListener::messageReceived, Listener()));
    Session().OnError.Add(this, std::bind_front(&net::INetSessionListener::onError, Listener()));
    Session().Send(MakeRef<ConnectToProxy>(ConnectString()));
    callback_sessionOpened();
}

// The session may serve others and stays open, so its closing is reported by calling the callback
// directly. A second Stop does nothing.
void BattleClientProxy::Stop() {
    if (!status_.CompareChangeState(Status::ON_LINE, Status::OFF_LINE)) return;
    Unsubscribe();
    callback_sessionClosed();
}

void BattleClientProxy::Unsubscribe() {
    Session().OnMessageReceived.RemoveAll(this);
    Session().OnError.RemoveAll(this);
}

void BattleClientProxy::callback_messageReceived(const Ref<Object>& data) {
    // The proxy's farewell is consumed here: it ends the connection and reaches neither the layer
    // nor HandleMessage.
    if (As<DisconnectFromProxy>(data))
        Stop();
    else
        BattleClient::callback_messageReceived(data);
}

}  // namespace tarvex::zone
