#include "net/tcp/net_session.h"

#include <charconv>
#include <condition_variable>
#include <future>
#include <thread>

#include <fmt/format.h>

#include "core/io/byte_order.h"
#include "core/io/io_util.h"
#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/reflection/type.h"
#include "net/tcp/tcp_stream.h"

namespace tarvex::net {

namespace {

constexpr std::int32_t kNoMessage = -1;
constexpr std::int32_t kLengthSize = sizeof(std::int32_t);
constexpr std::chrono::milliseconds kCloseWait{1000};

IPEndPoint Resolve(const std::string& url) {
    const std::size_t colon = url.find(':');
    const char* end = url.data() + url.size();
    std::uint16_t port = 0;
    const auto parsed = std::from_chars(colon == std::string::npos ? end : url.data() + colon + 1, end, port);
    if (parsed.ec != std::errc() || parsed.ptr != end) throw FormatException("Expected host:port");
    return IPUtil::ToEndPoint(url.substr(0, colon), port);
}

/// Our errors have no inner error, source or stack trace, so those parts stay empty.
std::string FailureText(std::string_view step, std::string_view url, const std::exception& error) {
    return fmt::format("/n[{}:]{}/n[InnerException:]/n[Exception:]{}/n[Source:]/n[StackTrace:]", step, url,
                       error.what());
}

/// Throws at the end of the stream, which the byte-order helpers would mistake for the length -1.
std::int32_t ReadLength(Stream& input) {
    std::array<std::uint8_t, kLengthSize> bytes{};
    IOUtil::ReadToEnd(input, bytes);
    int position = 0;
    return LittleEdian::GetS32(bytes, position);
}

/// A thread that can be waited for with a limit, and left to finish by itself after that.
class SessionThread {
public:
    void Start(std::function<void()> run) {
        std::packaged_task<void()> task(std::move(run));
        done_ = task.get_future();
        thread_ = std::thread(std::move(task));
    }

    void JoinOrLeave() {
        if (!thread_.joinable()) return;
        const bool isCaller = thread_.get_id() == std::this_thread::get_id();
        const std::future<void> done = std::move(done_);
        if (!isCaller && done.wait_for(kCloseWait) == std::future_status::ready)
            thread_.join();
        else
            thread_.detach();
    }

private:
    std::thread thread_;
    std::future<void> done_;
};

}  // namespace

/// All that belongs to one `Open`. A thread that `Close` has left behind goes on with its own, and so never meets the
/// next connection.
struct NetSession::Connection {
    Connection(IPEndPoint remote, Ref<INetPackageCodec> codec, Ref<INetSessionListener> listener)
        : tcp(std::move(remote)), codec(std::move(codec)), listener(std::move(listener)) {}

    void Enqueue(Ref<Object> message) {
        const std::lock_guard lock(queueMutex);
        sendQueue.push_back(std::move(message));
        wake.notify_all();
    }

    /// Waits for messages, or for the end of the connection.
    std::vector<Ref<Object>> TakeQueued() {
        std::unique_lock lock(queueMutex);
        wake.wait(lock, [this] { return !sendQueue.empty() || !tcp.IsConnected(); });
        return std::exchange(sendQueue, {});
    }

    bool Shutdown() {
        const std::lock_guard lock(queueMutex);
        wake.notify_all();
        return tcp.Shutdown();
    }

    TcpStream tcp;
    const Ref<INetPackageCodec> codec;
    const Ref<INetSessionListener> listener;
    MemoryStream sendBuffer;
    MemoryStream recvBuffer;

    std::mutex queueMutex;
    std::condition_variable wake;
    std::vector<Ref<Object>> sendQueue;

    SessionThread readThread;
    SessionThread writeThread;
};

NetSession::NetSession() : log_(LoggerFactory::GetLogger("NetSession")) {}

NetSession::~NetSession() = default;

std::string NetSession::URL() const {
    const std::lock_guard lock(mutex_);
    return url_;
}

IPEndPoint NetSession::RemoteAddress() const {
    const std::lock_guard lock(mutex_);
    return remoteAddress_;
}

Ref<NetSession::Connection> NetSession::Current() const {
    const std::lock_guard lock(mutex_);
    return connection_;
}

bool NetSession::IsConnected() const {
    const Ref<Connection> connection = Current();
    return connection && connection->tcp.IsConnected();
}

std::string NetSession::ToString() const {
    return fmt::format("Session[{}]({})", URL(), fmt::ptr(this));
}

bool NetSession::Open(const std::string& url, Ref<INetPackageCodec> codec, Ref<INetSessionListener> listener) {
    if (!codec || !listener) throw ArgumentException("A session needs a codec and a listener");
    try {
        const Ref<Connection> connection = Reserve(url, std::move(codec), listener);
        if (!connection) return false;
        connection->tcp.Connect();  // Without the lock, so that `Close` can break it off.
        StartThreads(connection);
        return true;
    } catch (const std::exception& error) {
        log_->Error(error.what());
        onException(*listener, NetException(FailureText("Open", url, error)));
        return false;
    }
}

Ref<NetSession::Connection> NetSession::Reserve(const std::string& url, Ref<INetPackageCodec> codec,
                                                Ref<INetSessionListener> listener) {
    if (Current()) return nullptr;
    const IPEndPoint remote = Resolve(url);

    const std::lock_guard lock(mutex_);
    if (connection_) return nullptr;
    url_ = url;
    remoteAddress_ = remote;
    return connection_ = MakeRef<Connection>(remote, std::move(codec), std::move(listener));
}

void NetSession::StartThreads(const Ref<Connection>& connection) {
    const std::lock_guard lock(mutex_);
    if (connection_ != connection) throw IOException("Closed while connecting");
    connection->readThread.Start([self = RefTo(this), connection] { self->runRead(*connection); });
    connection->writeThread.Start([self = RefTo(this), connection] { self->runWrite(*connection); });
}

bool NetSession::Close() {
    Ref<Connection> connection;
    {
        const std::lock_guard lock(mutex_);
        connection.swap(connection_);
    }
    if (!connection) return false;
    connection->Shutdown();
    connection->readThread.JoinOrLeave();
    connection->writeThread.JoinOrLeave();
    return true;
}

void NetSession::Send(Ref<Object> message) {
    if (const Ref<Connection> connection = Current()) connection->Enqueue(std::move(message));
}

void NetSession::runWrite(Connection& connection) {
    try {
        connection.listener->sessionOpened(*this);
        OnSessionOpened(*this);
    } catch (const std::exception& error) {
        Fail(connection, FailureText("runWrite", URL(), error));
    }
    try {
        while (connection.tcp.IsConnected()) {
            for (const Ref<Object>& message : connection.TakeQueued()) WriteMessage(connection, message);
        }
    } catch (const std::exception& error) {
        Fail(connection, error.what());
    }
    CatchAndLog("NetSession closed", [&] {
        connection.listener->sessionClosed(*this);
        OnSessionClosed(*this);
    });
}

void NetSession::WriteMessage(Connection& connection, const Ref<Object>& message) {
    MemoryStream& payload = connection.sendBuffer;
    payload.SetLength(0);
    if (!connection.codec->doEncode(payload, message)) return;

    const auto length = static_cast<std::int32_t>(payload.Position());
    LittleEdian::PutS32(connection.tcp, length);
    connection.tcp.Write(payload.View().first(payload.Position()));
    connection.tcp.Flush();
    sentBytes_ += kLengthSize + length;
    ++sentPacks_;

    connection.listener->messageSent(*this, message);
    OnMessageSent(*this, message);
}

void NetSession::runRead(Connection& connection) {
    try {
        while (connection.tcp.IsConnected()) ReadMessage(connection);
    } catch (const std::exception& error) {
        Fail(connection, error.what());
    }
}

void NetSession::ReadMessage(Connection& connection) {
    const std::int32_t length = ReadLength(connection.tcp);
    if (length == kNoMessage) return;
    if (length < 1) throw IOException(fmt::format("received negative trunk size={}", length));
    if (length > kMaxFrameSize) throw IOException(fmt::format("received oversized trunk size={}", length));

    MemoryStream& payload = connection.recvBuffer;
    const auto size = static_cast<std::size_t>(length);
    payload.SetLength(0);
    IOUtil::ReadToEnd(connection.tcp, {payload.Claim(size), size});
    payload.SetPosition(0);
    recvBytes_ += kLengthSize + length;

    Ref<Object> message;
    if (!connection.codec->doDecode(payload, message)) return;
    if (payload.Position() != size) {
        throw IOException(
            fmt::format("can not decode full trunk size={} type={}", length, message->GetType().FullName()));
    }
    ++recvPacks_;

    try {
        connection.listener->messageReceived(*this, message);
        OnMessageReceived(*this, message);
    } catch (const std::exception& error) {
        // The stream itself is sound, so reading goes on.
        log_->Error(error.what());
        onException(*connection.listener, error);
    }
}

void NetSession::Fail(Connection& connection, const std::string& reason) {
    if (!connection.Shutdown()) return;
    log_->Error(reason);
    onException(*connection.listener, NetException(reason));
}

void NetSession::onException(INetSessionListener& listener, const std::exception& error) {
    CatchAndLog("NetSession error", [&] {
        listener.onError(*this, error);
        OnError(*this, error);
    });
}

}  // namespace tarvex::net
