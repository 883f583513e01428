#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/io/stream.h"
#include "net/download/http/uri.h"

// What both HTTP clients need to read a reply.
namespace tarvex::net {

/// The lines up to the first empty one, which leaves the stream at the body. None when the stream ends before that.
std::optional<std::vector<std::string>> ReadHeadLines(Stream& stream);

/// Where a redirect leads. Throws for a relative location, for one that gives up TLS, and after too many.
Uri RedirectTarget(const Uri& from, std::string_view location, int redirectsSoFar);

/// To UTF-8, which is also what an empty `charset` means. Throws for a charset that the system does not know.
std::string DecodeText(ByteView bytes, const std::string& charset);

/// Undoes the chunked transfer coding of a body. It ends at the last chunk, or where `source` does; trailers stay
/// unread.
class ChunkedStream final : public Stream {
public:
    explicit ChunkedStream(Stream& source) : source_(source) {}

    /// Throws `FormatException` for a size line that holds more than a number.
    std::size_t Read(std::span<std::uint8_t> buffer) override;
    /// Throws.
    void Write(ByteView bytes) override;

private:
    std::size_t GetChunkHead();

    Stream& source_;
    std::size_t leftInChunk_ = 0;
    bool begun_ = false;
    bool ended_ = false;
};

}  // namespace tarvex::net
