#pragma once

#include <utility>

#include "core/io/stream.h"

namespace tarvex {

/// A growable stream in memory with one position for reading and writing. Writing inside the data overwrites it.
/// The buffer never shrinks, so a stream that is reused stops allocating.
class MemoryStream final : public Stream {
public:
    MemoryStream() = default;
    /// A stream positioned at the start of `bytes`.
    explicit MemoryStream(Bytes bytes) : buffer_(std::move(bytes)), length_(buffer_.size()) {}
    explicit MemoryStream(ByteView bytes) : MemoryStream(Bytes(bytes.begin(), bytes.end())) {}

    std::size_t Read(std::span<std::uint8_t> buffer) override;
    void Write(ByteView bytes) override;
    std::optional<std::size_t> Remaining() const override { return length_ - position_; }

    std::size_t Position() const { return position_; }
    /// Throws for a position beyond the length.
    void SetPosition(std::size_t position);
    std::size_t Length() const { return length_; }
    /// Cuts the data or extends it with zeros. A position beyond the new end moves to it.
    void SetLength(std::size_t length);

    /// All the data, whatever the position. Valid until the next write.
    ByteView View() const { return {buffer_.data(), length_}; }
    Bytes ToArray() const { return Bytes(buffer_.data(), buffer_.data() + length_); }

    /// Steps over the next `count` bytes and points at them, so that a reader needs no copy. Throws at the end.
    const std::uint8_t* Consume(std::size_t count) {
        if (count > length_ - position_) ThrowEndOfStream();
        return buffer_.data() + std::exchange(position_, position_ + count);
    }

    /// Steps over room for `count` bytes and points at it. The caller fills all of it before the next write.
    std::uint8_t* Claim(std::size_t count) {
        const std::size_t end = position_ + count;
        if (end > length_) {
            if (end > buffer_.size()) Grow(end);
            length_ = end;
        }
        return buffer_.data() + std::exchange(position_, end);
    }

private:
    void Grow(std::size_t size);

    Bytes buffer_;
    std::size_t length_ = 0;
    std::size_t position_ = 0;
};

}  // namespace tarvex
