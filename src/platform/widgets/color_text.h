#pragma once

#include <optional>
#include <string_view>

#include "core/text/number_text.h"
#include "platform/engine/math.h"

namespace tarvex::widgets {

inline constexpr size_t kRgbLength = 6;

/// The opaque colour written as exactly "RRGGBB"; none for any other text.
inline std::optional<engine::Color> ParseRgb(std::string_view text) {
    if (text.size() != kRgbLength || text.find_first_not_of("0123456789abcdefABCDEF") != text.npos) return std::nullopt;
    const uint32_t word = ParseHex(text);
    const auto channel = [word](int shift) { return static_cast<float>(word >> shift & 0xFF) / 255; };
    return engine::Color{channel(16), channel(8), channel(0), 1};
}

}  // namespace tarvex::widgets
