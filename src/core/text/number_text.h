#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Numbers to text and back, free of locale: "." is the decimal point and "," separates groups.

namespace tarvex {

/// The general form, of 7 significant digits for a float and 15 for a double (halves to even):
/// "20", "0.1", "1.234568E+07", "1E-05", "NaN", "-Infinity".
std::string NumberText(float value);
std::string NumberText(double value);
template <std::integral T>
    requires(!std::same_as<T, bool>)
std::string NumberText(T value) {
    return std::to_string(value);
}
inline std::string BoolText(bool value) {
    return value ? "True" : "False";
}

/// Writes a number in one of these formats, and throws `FormatException` for an unknown letter:
///   "" or "G"    the general form; "G4" with 4 significant digits
///   "F", "F5"    fixed point, two decimals unless told;  "N", "N0": the same with group separators
///   "P", "P0"    times 100, with group separators and " %"
///   "D", "D2"    an integer of at least so many digits;  "X8", "x2": the same in hexadecimal
///   a picture    "0.00", "0.##", "#,0", "00", "0.0%": "0" is a digit always written, "#" one written when it counts
/// A real number is first taken to its 7 or 15 digits and then rounded with halves away from zero, so 2.675f gives
/// "2.68". A result of zero has no sign.
std::string NumberText(float value, std::string_view format);
std::string NumberText(double value, std::string_view format);

namespace detail {
std::string IntegerText(std::uint64_t bits, bool isSigned, std::size_t size, std::string_view format);
[[noreturn]] void ThrowNotANumber(std::string_view text, std::string_view expected);
}  // namespace detail

template <std::integral T>
std::string NumberText(T value, std::string_view format) {
    return detail::IntegerText(static_cast<std::uint64_t>(value), std::is_signed_v<T>, sizeof(T), format);
}

/// Reads a whole text as `T`, with white space allowed around it; none when it is no `T` or out of range.
///   integers        an optional sign and decimal digits
///   float, double   also a point, group separators, an exponent, "NaN", "Infinity", "-Infinity"
///   bool            "true" or "false" in any case
template <class T>
std::optional<T> TryParse(std::string_view text);

/// As `TryParse`, but throws `FormatException`.
template <class T>
T Parse(std::string_view text) {
    if (const std::optional<T> value = TryParse<T>(text)) return *value;
    detail::ThrowNotANumber(text, std::same_as<T, bool> ? "flag" : std::integral<T> ? "integer" : "number");
}

/// As `TryParse<float>`, and also takes a trailing sign, parentheses for a negative number and the currency sign "¤".
std::optional<float> TryParseLenient(std::string_view text);

/// Hexadecimal digits of either case, without prefix or sign, that fit 32 bits.
std::optional<std::uint32_t> TryParseHex(std::string_view text);
std::uint32_t ParseHex(std::string_view text);

}  // namespace tarvex
