/*
 * Moves bytes in and out through the header's Consume and Claim, which check bounds or grow the
 * buffer and advance the position.
 */
#include "core/io/memory_stream.h"

#include <algorithm>

#include "core/util/error.h"

namespace tarvex {

namespace {
constexpr std::size_t kSmallestBuffer = 256;
}

std::size_t MemoryStream::Read(std::span<std::uint8_t> buffer) {
    const std::size_t count = std::min(buffer.size(), length_ - position_);
    std::copy_n(Consume(count), count, buffer.data());
    return count;
}

void MemoryStream::Write(ByteView bytes) {
    std::copy(bytes.begin(), bytes.end(), Claim(bytes.size()));
}

void MemoryStream::SetPosition(std::size_t position) {
    if (position > length_) throw IOException("Position beyond the end of the stream");
    position_ = position;
}

void MemoryStream::SetLength(std::size_t length) {
    if (length > buffer_.size()) Grow(length);
    // The buffer keeps old bytes past a cut: after shortening from 10 to 4, extending again must
    // zero bytes 4 to 9.
    if (length > length_) std::fill(buffer_.data() + length_, buffer_.data() + length, 0);
    length_ = length;
    position_ = std::min(position_, length);
}

void MemoryStream::Grow(std::size_t size) {
    // Doubling keeps repeated small writes cheap: 300 needed from 256 gives 512.
    buffer_.resize(std::max({size, buffer_.size() * 2, kSmallestBuffer}));
}

}  // namespace tarvex
