/*
 * Raises the errors for data that stops short or is too long, so that streams share one exception
 * type and wording.
 */
#include "core/io/stream.h"

#include <fmt/format.h>

#include "core/util/error.h"

namespace tarvex {

void ThrowEndOfStream() {
    throw IOException("EOF of stream");
}

void ThrowOverflow(std::string_view operation, std::string_view what, std::size_t size) {
    throw IOException(fmt::format("{} overflow : {}\nSize={}", operation, what, size));
}

}  // namespace tarvex
