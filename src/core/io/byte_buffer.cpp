/*
 * Keeps the indices of a buffer and moves bytes in and out of a shared array. Relative reads and
 * writes go through NextGetIndex or NextPutIndex, which check the room, advance the position and
 * return the old one; At then adds the buffer's offset to find the byte. The usual cycle is to put
 * bytes, Flip, get them, and then Clear or Compact before writing again. Slices share the bytes
 * but have their own position, limit and mark.
 */
#include "core/io/byte_buffer.h"

#include <cstring>
#include <utility>

#include "core/util/error.h"

namespace tarvex {

namespace {

void RequireArgument(bool valid) {
    if (!valid) throw ArgumentException("IllegalArgumentException");
}

void RequireIndex(bool valid) {
    if (!valid) throw OutOfRangeException("Index outside the buffer");
}

/// Buffers may share an array, so the two ranges may overlap.
void Move(std::uint8_t* to, const std::uint8_t* from, std::size_t count) {
    // memmove requires valid pointers even for a count of zero, and an empty array may have a null
    // one.
    if (count != 0) std::memmove(to, from, count);
}

}  // namespace

Buffer& Buffer::Position(int position) {
    RequireArgument(position >= 0 && position <= limit_);
    position_ = position;
    // A mark equal to the new position stays.
    if (mark_ > position) mark_ = kNoMark;
    return *this;
}

Buffer& Buffer::Limit(int limit) {
    RequireArgument(limit >= 0 && limit <= capacity_);
    limit_ = limit;
    // The mark never exceeds the position, so it needs attention only when the position itself has
    // to come down, and Position sees to that.
    return position_ > limit ? Position(limit) : *this;
}

Buffer& Buffer::Mark() {
    mark_ = position_;
    return *this;
}

Buffer& Buffer::Reset() {
    if (mark_ == kNoMark) throw Exception("InvalidMarkException");
    return Position(mark_);
}

Buffer& Buffer::Clear() {
    return Limit(capacity_).Rewind();
}

Buffer& Buffer::Flip() {
    // The limit must be taken before Rewind zeroes the position: after 5 bytes put into a fresh
    // buffer of 16, this leaves position 0 and limit 5.
    return Limit(position_).Rewind();
}

Buffer& Buffer::Rewind() {
    mark_ = kNoMark;
    return Position(0);
}

int Buffer::NextGetIndex(std::size_t count) {
    return Advance(count, "BufferUnderflowException");
}

int Buffer::NextPutIndex(std::size_t count) {
    return Advance(count, "BufferOverflowException");
}

int Buffer::Advance(std::size_t count, const char* failure) {
    // cmp_greater compares the unsigned count and the signed remainder by value. Once it passes,
    // the count fits an int and the cast below loses nothing.
    if (std::cmp_greater(count, Remaining())) throw Exception(failure);
    return std::exchange(position_, position_ + static_cast<int>(count));
}

int Buffer::CheckIndex(int index) const {
    RequireIndex(index >= 0 && index < limit_);
    return index;
}

ByteBuffer::ByteBuffer(Ref<Bytes> array, int offset, int capacity)
    : Buffer(capacity), array_(std::move(array)), offset_(offset) {}

ByteBuffer ByteBuffer::Allocate(int capacity) {
    RequireArgument(capacity >= 0);
    return Wrap(MakeRef<Bytes>(static_cast<std::size_t>(capacity)));
}

ByteBuffer ByteBuffer::Wrap(Ref<Bytes> array) {
    const auto capacity = static_cast<int>(array->size());
    return ByteBuffer(std::move(array), 0, capacity);
}

ByteBuffer ByteBuffer::Wrap(Ref<Bytes> array, int offset, int length) {
    ByteBuffer buffer = Wrap(std::move(array));
    // Comparing the length with capacity minus offset avoids the overflow that offset plus length
    // could cause.
    RequireIndex(offset >= 0 && length >= 0 && length <= buffer.Capacity() - offset);
    buffer.Limit(offset + length).Position(offset);
    return buffer;
}

ByteBuffer ByteBuffer::Slice() const {
    return ByteBuffer(array_, offset_ + Position(), Remaining());
}

ByteBuffer& ByteBuffer::Get(std::span<std::uint8_t> destination) {
    Move(destination.data(), At(NextGetIndex(destination.size())), destination.size());
    return *this;
}

ByteBuffer& ByteBuffer::Put(std::uint8_t byte) {
    *At(NextPutIndex(1)) = byte;
    return *this;
}

ByteBuffer& ByteBuffer::Put(int index, std::uint8_t byte) {
    *At(CheckIndex(index)) = byte;
    return *this;
}

ByteBuffer& ByteBuffer::Put(ByteView source) {
    Move(At(NextPutIndex(source.size())), source.data(), source.size());
    return *this;
}

ByteBuffer& ByteBuffer::Put(ByteBuffer& source) {
    RequireArgument(&source != this);
    // Throws on overflow before the source is advanced, so a failed transfer leaves both buffers
    // as they were.
    Put(ByteView(source.At(source.Position()), static_cast<std::size_t>(source.Remaining())));
    source.Position(source.Limit());
    return *this;
}

ByteBuffer& ByteBuffer::Compact() {
    const int count = Remaining();
    // Must come before Clear, which resets the position that this reads. With position 3 and limit
    // 8, five bytes move to the front, and the position becomes 5 with the limit at the capacity.
    Move(At(0), At(Position()), static_cast<std::size_t>(count));
    Clear().Position(count);
    return *this;
}

}  // namespace tarvex
