#pragma once

#include <cstring>

#include "core/io/memory_stream.h"

namespace tarvex::net {

/// Gathers bytes as they arrive, for a reader that takes only whole messages: `Put`, read from `Stream`, then `Over`.
class ReceiveBuffer {
public:
    explicit ReceiveBuffer(std::size_t capacity) : stream_(Bytes(capacity)) { stream_.SetLength(0); }

    /// Its position is the read position.
    MemoryStream& Stream() { return stream_; }
    std::size_t Remaining() const { return stream_.Length() - stream_.Position(); }

    void Put(ByteView data) {
        const std::size_t readPosition = stream_.Position();
        stream_.SetPosition(stream_.Length());
        stream_.Write(data);
        stream_.SetPosition(readPosition);
    }

    /// Goes back to the first byte that `Over` has not dropped.
    void Begin() { stream_.SetPosition(0); }

    /// Drops what has been read.
    void Over() {
        const ByteView unread = stream_.View().subspan(stream_.Position());
        Begin();
        if (!unread.empty()) std::memmove(stream_.Claim(unread.size()), unread.data(), unread.size());
        stream_.SetLength(unread.size());
        Begin();
    }

private:
    MemoryStream stream_;
};

}  // namespace tarvex::net
