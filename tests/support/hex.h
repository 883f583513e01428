/*
 * Writes bytes as readable hex and parses such text back, for tests that spell out binary data.
 */
#pragma once

#include <string>
#include <string_view>

#include <fmt/format.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/bytes.h"

namespace tarvex::test {

/// "03 00 FF"
inline std::string ToHex(ByteView bytes) {
    return fmt::format("{:02X}", fmt::join(bytes, " "));
}

/// The reverse. Spaces and line feeds are optional.
inline Bytes FromHex(std::string_view text) {
    // Separators vanish before the digits are paired, so "03 00", "0300" and "0 300" all give the
    // bytes 3 and 0.
    const std::string digits = Join(SplitAny(text, " \n"), "");
    if (digits.size() % 2 != 0) detail::ThrowNotANumber(text, "run of whole bytes");
    Bytes bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2) {
        bytes.push_back(static_cast<std::uint8_t>(ParseHex(digits.substr(i, 2))));
    }
    return bytes;
}

}  // namespace tarvex::test
