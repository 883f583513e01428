/*
 * The parts of ByteOrder that need no template: bounds checks for array positions, exact stream
 * reads, text decoding with repair and the 16-bit limit on counts.
 */
#include "core/io/byte_order.h"

#include <limits>

#include <fmt/format.h>

#include "core/io/io_util.h"
#include "core/text/unicode.h"
#include "core/util/error.h"

namespace tarvex::io_detail {

std::size_t Advance(std::size_t arraySize, int& position, std::size_t count) {
    const auto start = static_cast<std::size_t>(position);
    // The count is compared with the room left, not added to the start, so a huge one cannot wrap
    // round. In an array of 10 at position 8, 2 bytes fit and 3 throw, leaving the position
    // unchanged.
    if (position < 0 || start > arraySize || count > arraySize - start) {
        throw OutOfRangeException(fmt::format("{} bytes at {} lie outside an array of {}", count, position, arraySize));
    }
    position += static_cast<int>(count);
    return start;
}

void ReadExactly(Stream& stream, std::span<std::uint8_t> buffer) {
    IOUtil::ReadToEnd(stream, buffer);
}

std::string DecodeText(ByteView bytes) {
    return RepairUtf8(AsText(bytes));
}

std::uint16_t ShortCount(std::string_view operation, std::string_view what, std::size_t size) {
    if (size > std::numeric_limits<std::uint16_t>::max()) ThrowOverflow(operation, what, size);
    return static_cast<std::uint16_t>(size);
}

}  // namespace tarvex::io_detail
