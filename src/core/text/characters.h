#pragma once

// Classes of UTF-16 units.

namespace tarvex {

/// The first unit of a pair that stands for one character.
constexpr bool IsHighSurrogate(char32_t unit) {
    return unit >= 0xD800 && unit <= 0xDBFF;
}

/// A digit of any script, a Roman numeral, a fraction and the like: the Unicode categories Nd, Nl and No.
bool IsNumber(char16_t unit);

}  // namespace tarvex
