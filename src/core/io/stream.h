#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "core/util/bytes.h"

namespace tarvex {

/// A source or sink of bytes: memory, a file, a connection. One thread at a time may use a stream.
class Stream {
public:
    virtual ~Stream() = default;

    /// Reads up to `buffer.size()` bytes and says how many arrived. 0 means that the stream has ended.
    virtual std::size_t Read(std::span<std::uint8_t> buffer) = 0;
    /// Writes all of `bytes` or throws.
    virtual void Write(ByteView bytes) = 0;
    virtual void Flush() {}
    /// How many bytes are left to read, where the stream can tell. Readers refuse counts that exceed it.
    virtual std::optional<std::size_t> Remaining() const { return std::nullopt; }

    /// The next byte, or -1 at the end.
    int ReadByte() {
        std::uint8_t byte = 0;
        return Read({&byte, 1}) == 1 ? byte : -1;
    }
    void WriteByte(std::uint8_t byte) { Write({&byte, 1}); }
};

/// What every reader throws when the data stops short: an IOException saying "EOF of stream".
[[noreturn]] void ThrowEndOfStream();
/// What a writer throws when `what` is too long for its count.
[[noreturn]] void ThrowOverflow(std::string_view operation, std::string_view what, std::size_t size);

}  // namespace tarvex
