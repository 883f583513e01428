#pragma once

#include <string>
#include <string_view>

#include "core/util/bytes.h"

namespace tarvex {

/// The standard alphabet, padded, on one line.
std::string ToBase64(ByteView bytes);
/// Skips white space. Throws `FormatException` for any other foreign character and for wrong padding.
Bytes FromBase64(std::string_view text);

}  // namespace tarvex
