#pragma once

#include <atomic>

#include "core/io/ip_util.h"
#include "core/io/stream.h"

namespace tarvex::net {

/// One outgoing TCP connection, with send coalescing off. One thread may read while another writes, and any thread
/// may `Shutdown`, which wakes both. Failures are IOExceptions, never signals.
class TcpStream final : public Stream {
public:
    explicit TcpStream(IPEndPoint remote);
    ~TcpStream() override;
    TcpStream(const TcpStream&) = delete;
    TcpStream& operator=(const TcpStream&) = delete;

    /// Blocks until the peer has answered.
    void Connect();
    /// True from `Connect` until `Shutdown`: that the peer has gone shows only in reading and writing.
    bool IsConnected() const { return state_ == State::Connected; }
    /// Ends the connection for good. True for the one call that took a live connection down.
    bool Shutdown();

    std::size_t Read(std::span<std::uint8_t> buffer) override;
    /// Collects the bytes until `Flush`, so that a frame leaves in one piece.
    void Write(ByteView bytes) override;
    void Flush() override;

private:
    enum class State { New, Connected, Down };

    const IPEndPoint remote_;
    /// Stays open until the destructor, so that no thread ever uses a number that another file has taken over.
    const int socket_;
    std::atomic<State> state_ = State::New;
    Bytes unsent_;
};

}  // namespace tarvex::net
