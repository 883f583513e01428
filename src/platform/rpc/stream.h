#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <vector>

#include "platform/rpc/ice_manager.h"

namespace tarvex::icemanager {

static_assert(std::endian::native == std::endian::little, "Numbers are copied as they lie in memory");

/// Bytes in the Ice encoding 1.1, written at the end and read from the start. It exists because the runtime's streams
/// trust their caller to pair calls, and ours may be a script. What cannot be read throws a `Failure`.
class Stream {
public:
    using ByteView = std::span<const std::uint8_t>;

    /// The contents of an encapsulation that has arrived.
    static Stream Unwrap(IceHandle session, std::vector<std::uint8_t> encapsulation);

    explicit Stream(IceHandle session) : session_(session) {}

    /// The one whose proxies it holds.
    IceHandle Session() const { return session_; }
    ByteView Bytes() const { return bytes_; }
    ByteView Unread() const { return Bytes().subspan(position_); }
    std::size_t Position() const { return position_; }
    /// Whether it is exactly one closed encapsulation.
    bool IsRequest() const;

    template <class Number>
    void Write(Number number) {
        WriteBlob({reinterpret_cast<const std::uint8_t*>(&number), sizeof number});
    }
    void WriteBlob(ByteView blob) { bytes_.insert(bytes_.end(), blob.begin(), blob.end()); }
    void WriteSize(std::int32_t size);
    void WriteSized(ByteView blob);
    void WriteString(std::string_view text);
    void StartEncapsulation();
    void EndEncapsulation();
    /// Slices are in the compact format, in which nothing marks their end.
    void StartSlice(std::string_view typeId, bool last);

    template <class Number>
    Number Read() {
        Number number;
        std::memcpy(&number, ReadBlob(sizeof number).data(), sizeof number);
        return number;
    }
    ByteView PeekBlob(std::int64_t length) const;
    ByteView ReadBlob(std::int64_t length);
    std::int32_t ReadSize();
    void EnterEncapsulation();
    /// Skips what was left unread in it.
    void LeaveEncapsulation();
    /// Gives the type id of the exception's most derived class, and stands at its fields.
    std::string_view EnterException();
    /// Nothing ever follows an exception.
    void LeaveException() { position_ = bytes_.size(); }

private:
    IceHandle session_;
    std::vector<std::uint8_t> bytes_;
    std::size_t position_ = 0;
    /// Where the encapsulations being written start, and where those being read end.
    std::vector<std::size_t> openStarts_;
    std::vector<std::size_t> enteredEnds_;
};

}  // namespace tarvex::icemanager
