#pragma once

#include <memory>

#include "core/io/stream.h"

struct z_stream_s;

namespace tarvex {

/// Reads data in the zlib format (RFC 1950), inflating no more than is asked for. The data must outlive the stream.
/// Data that is damaged or cut short is an IOException of the read that meets it.
class InflatingStream final : public Stream {
public:
    explicit InflatingStream(ByteView compressed);
    ~InflatingStream() override;

    std::size_t Read(std::span<std::uint8_t> buffer) override;
    /// Throws.
    void Write(ByteView bytes) override;

private:
    std::unique_ptr<z_stream_s> state_;
};

/// Makes what `InflatingStream` reads.
Bytes Deflate(ByteView bytes);

}  // namespace tarvex
