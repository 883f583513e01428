#pragma once

#include <cstdint>
#include <span>

#include "core/util/bytes.h"
#include "core/util/ref.h"

namespace tarvex {

/// The bookkeeping of a buffer: mark <= position <= limit <= capacity. An operation that fails changes nothing.
class Buffer {
public:
    static constexpr int kNoMark = -1;

    int Capacity() const { return capacity_; }
    int Position() const { return position_; }
    int Limit() const { return limit_; }
    int Remaining() const { return limit_ - position_; }
    bool HasRemaining() const { return position_ < limit_; }

    /// Both drop a mark that then lies beyond the position or limit.
    Buffer& Position(int position);
    Buffer& Limit(int limit);

    Buffer& Mark();
    /// Goes back to the mark.
    Buffer& Reset();
    /// Makes the whole capacity ready for writing.
    Buffer& Clear();
    /// Makes what was written ready for reading.
    Buffer& Flip();
    Buffer& Rewind();

protected:
    explicit Buffer(int capacity) : limit_(capacity), capacity_(capacity) {}

    /// Step over `count` elements and return the index of the first.
    int NextGetIndex(std::size_t count);
    int NextPutIndex(std::size_t count);
    int CheckIndex(int index) const;

private:
    int Advance(std::size_t count, const char* failure);

    int mark_ = kNoMark;
    int position_ = 0;
    int limit_;
    int capacity_;
};

/// A Buffer over a byte array, which its slices and duplicates share.
class ByteBuffer : public Buffer {
public:
    static ByteBuffer Allocate(int capacity);
    static ByteBuffer Wrap(Ref<Bytes> array);
    /// Covers the whole array, with the position at `offset` and the limit `length` further on.
    static ByteBuffer Wrap(Ref<Bytes> array, int offset, int length);

    const Ref<Bytes>& Array() const { return array_; }
    /// Where element 0 lies in the array.
    int ArrayOffset() const { return offset_; }

    /// A buffer over the remaining elements.
    ByteBuffer Slice() const;
    ByteBuffer Duplicate() const { return *this; }

    std::uint8_t Get() { return *At(NextGetIndex(1)); }
    std::uint8_t Get(int index) const { return *At(CheckIndex(index)); }
    ByteBuffer& Get(std::span<std::uint8_t> destination);

    ByteBuffer& Put(std::uint8_t byte);
    ByteBuffer& Put(int index, std::uint8_t byte);
    ByteBuffer& Put(ByteView source);
    /// Takes all the remaining elements of `source`.
    ByteBuffer& Put(ByteBuffer& source);

    /// Moves the remaining elements to the front and makes the room behind them ready for writing.
    ByteBuffer& Compact();

private:
    ByteBuffer(Ref<Bytes> array, int offset, int capacity);
    std::uint8_t* At(int index) const { return array_->data() + offset_ + index; }

    Ref<Bytes> array_;
    int offset_;
};

}  // namespace tarvex
