#pragma once

#include <any>
#include <atomic>
#include <memory>

#include "core/util/hash_map.h"
#include "net/tcp/session.h"

namespace tarvex {
class Logger;
}

namespace tarvex::net {

/// A message session over TCP. A frame is a 32-bit little-endian length and then what the codec wrote; the length -1
/// stands for no message.
///
/// The read thread reports received messages. The write thread reports opened first, then sent messages, and closed
/// last. Any failure of the connection is reported once and ends both. The threads keep the session, its codec and its
/// listener alive, so an owner has to `Close` it. That waits at most a second for each thread, and may be called from
/// them too.
class NetSession final : public INetSession {
public:
    /// A longer frame is taken for a damaged stream.
    static constexpr std::int32_t kMaxFrameSize = 16 << 20;

    NetSession();
    ~NetSession() override;

    std::string URL() const override;
    IPEndPoint RemoteAddress() const override;
    bool IsConnected() const override;
    std::int64_t TotalSentBytes() const override { return sentBytes_; }
    std::int64_t TotalRecvBytes() const override { return recvBytes_; }
    std::int64_t TotalSentPackages() const override { return sentPacks_; }
    std::int64_t TotalRecvPackages() const override { return recvPacks_; }
    std::string ToString() const override;

    bool Open(const std::string& url, Ref<INetPackageCodec> codec, Ref<INetSessionListener> listener) override;
    bool Close() override;
    void Dispose() { Close(); }
    void Send(Ref<Object> message) override;

    // Free for the owner, and not locked.
    /// Throws for an absent key.
    const std::any& GetAttribute(const std::string& key) const { return attributes_.At(key); }
    void SetAttribute(std::string key, std::any value) { attributes_.Put(std::move(key), std::move(value)); }
    void RemoveAttribute(const std::string& key) { attributes_.Remove(key); }
    bool ContainsAttribute(const std::string& key) const { return attributes_.ContainsKey(key); }
    std::vector<std::string> GetAttributeKeys() const { return attributes_.Keys(); }

private:
    struct Connection;

    Ref<Connection> Current() const;
    /// None when the session holds a connection already.
    Ref<Connection> Reserve(const std::string& url, Ref<INetPackageCodec> codec, Ref<INetSessionListener> listener);
    void StartThreads(const Ref<Connection>& connection);

    void runWrite(Connection& connection);
    void runRead(Connection& connection);
    void WriteMessage(Connection& connection, const Ref<Object>& message);
    void ReadMessage(Connection& connection);

    /// Takes the connection down and reports why, unless it was down already.
    void Fail(Connection& connection, const std::string& reason);
    void onException(INetSessionListener& listener, const std::exception& error);

    const std::unique_ptr<Logger> log_;

    mutable std::mutex mutex_;  // for the next three
    std::string url_;
    IPEndPoint remoteAddress_;
    Ref<Connection> connection_;  // outlasts a failure, until `Close`

    std::atomic<std::int64_t> sentBytes_ = 0;
    std::atomic<std::int64_t> recvBytes_ = 0;
    std::atomic<std::int64_t> sentPacks_ = 0;
    std::atomic<std::int64_t> recvPacks_ = 0;
    HashMap<std::string, std::any> attributes_;
};

}  // namespace tarvex::net
