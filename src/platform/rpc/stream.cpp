/*
 * Appends values to one byte buffer and reads them back through a moving position. Encapsulations
 * nest, so two stacks of offsets track them: one of starts, where the size is filled in on
 * closing, and one of ends, to which a reader jumps on leaving. Reads go through PeekBlob, which
 * checks the length before the position moves.
 */
#include "platform/rpc/stream.h"

#include "platform/rpc/failure.h"

namespace tarvex::icemanager {

namespace {

/// A size, which counts the header, and the encoding's major and minor number.
constexpr std::int32_t kHeaderSize = 6;
constexpr std::uint8_t kEncoding[] = {1, 1};
/// Sizes from this on take it as a marker and four more bytes.
constexpr std::uint8_t kLongSize = 255;

constexpr std::uint8_t kSliceHasSize = 1 << 4;
constexpr std::uint8_t kSliceIsLast = 1 << 5;

[[noreturn]] void FailOutOfBounds(const char* reason) {
    throw Failure{"Ice::UnmarshalOutOfBoundsException", std::string("out of bounds during unmarshaling: ") + reason};
}

}  // namespace

// Starts past the header without checking it. With fewer than 6 bytes it stands at their end, so
// that Unread is empty rather than out of range.
Stream Stream::Unwrap(IceHandle session, std::vector<std::uint8_t> encapsulation) {
    Stream stream(session);
    stream.bytes_ = std::move(encapsulation);
    stream.position_ = std::min<std::size_t>(kHeaderSize, stream.bytes_.size());
    return stream;
}

bool Stream::IsRequest() const {
    if (!openStarts_.empty() || bytes_.size() < kHeaderSize) return false;
    std::uint32_t size;
    std::memcpy(&size, bytes_.data(), sizeof size);
    return size == bytes_.size();
}

// 200 is one byte, while 300 is the marker 255 and then 2C 01 00 00.
void Stream::WriteSize(std::int32_t size) {
    if (size >= 0 && size < kLongSize) return Write(static_cast<std::uint8_t>(size));
    Write(kLongSize);
    Write(size);
}

void Stream::WriteSized(ByteView blob) {
    WriteSize(static_cast<std::int32_t>(blob.size()));
    WriteBlob(blob);
}

void Stream::WriteString(std::string_view text) {
    WriteSized({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

void Stream::StartEncapsulation() {
    // An offset rather than a pointer, because the buffer may move as it grows.
    openStarts_.push_back(bytes_.size());
    Write<std::int32_t>(0);
    WriteBlob(kEncoding);
}

void Stream::EndEncapsulation() {
    if (openStarts_.empty()) return;
    const auto size = static_cast<std::int32_t>(bytes_.size() - openStarts_.back());
    std::memcpy(&bytes_[openStarts_.back()], &size, sizeof size);
    openStarts_.pop_back();
}

void Stream::StartSlice(std::string_view typeId, bool last) {
    Write<std::uint8_t>(last ? kSliceIsLast : 0);
    WriteString(typeId);
}

// The length has 64 bits so that a size less its header can be negative and is refused here. The
// view points into the buffer, and a later write may invalidate it.
Stream::ByteView Stream::PeekBlob(std::int64_t length) const {
    if (length < 0 || static_cast<std::size_t>(length) > Unread().size()) FailOutOfBounds("the stream is too short");
    return Unread().first(static_cast<std::size_t>(length));
}

Stream::ByteView Stream::ReadBlob(std::int64_t length) {
    const ByteView blob = PeekBlob(length);
    position_ += blob.size();
    return blob;
}

std::int32_t Stream::ReadSize() {
    const auto first = Read<std::uint8_t>();
    const std::int32_t size = first == kLongSize ? Read<std::int32_t>() : first;
    if (size < 0) FailOutOfBounds("a size is negative");
    return size;
}

void Stream::EnterEncapsulation() {
    const std::int64_t size = Read<std::int32_t>();
    ReadBlob(sizeof kEncoding);
    // A size of 10 leaves 4 bytes of contents; one below 6 gives a negative length, which throws.
    enteredEnds_.push_back(position_ + PeekBlob(size - kHeaderSize).size());
}

void Stream::LeaveEncapsulation() {
    // Reads are bounded by the buffer alone, so having run past the end of an encapsulation shows
    // only here.
    if (enteredEnds_.empty() || position_ > enteredEnds_.back()) FailOutOfBounds("not inside an encapsulation");
    position_ = enteredEnds_.back();
    enteredEnds_.pop_back();
}

std::string_view Stream::EnterException() {
    const auto flags = Read<std::uint8_t>();
    const ByteView typeId = ReadBlob(ReadSize());
    if (flags & kSliceHasSize) Read<std::int32_t>();
    return {reinterpret_cast<const char*>(typeId.data()), typeId.size()};
}

}  // namespace tarvex::icemanager
