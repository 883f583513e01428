#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include <fmt/core.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex {
namespace {

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

/// Removes a leading sign; true when it was a minus.
bool TakeSign(std::string_view& text) {
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    return negative;
}

template <class T>
std::optional<T> ReadDigits(std::string_view text, int base) {
    T value{};
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, value, base);
    if (result.ec != std::errc{} || result.ptr != end) return std::nullopt;
    return value;
}

template <class T>
std::optional<T> ReadInteger(std::string_view text) {
    const bool negative = TakeSign(text);
    const std::optional<std::uint64_t> magnitude = ReadDigits<std::uint64_t>(text, 10);
    const std::uint64_t limit = negative ? 0 - static_cast<std::uint64_t>(std::numeric_limits<T>::min())
                                         : static_cast<std::uint64_t>(std::numeric_limits<T>::max());
    if (!magnitude || *magnitude > limit) return std::nullopt;
    return static_cast<T>(negative ? 0 - *magnitude : *magnitude);
}

/// Digits with an optional point and exponent. A number too small for `T` is 0; one too large is none.
template <class T>
std::optional<T> ReadMagnitude(std::string_view text) {
    if (text.empty() || !(IsDigit(text[0]) || text[0] == '.')) return std::nullopt;
    T value{};
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, value);
    if (result.ptr != end) return std::nullopt;
    if (result.ec == std::errc{}) return value;

    long double wide = 0;
    const bool fits = std::from_chars(text.data(), end, wide).ec == std::errc{};
    return fits && wide < 1 ? std::optional<T>(0) : std::nullopt;
}

template <class T>
std::optional<T> ReadReal(std::string_view text) {
    if (text == "NaN") return std::numeric_limits<T>::quiet_NaN();
    const T sign = TakeSign(text) ? -1 : 1;
    if (text == "Infinity") return sign * std::numeric_limits<T>::infinity();

    std::string ungrouped;
    if (Contains(text, ",") && IsDigit(text[0])) {
        const std::string_view whole = text.substr(0, text.find_first_not_of("0123456789,"));
        ungrouped = ReplaceAll(whole, ",", "").append(text.substr(whole.size()));
        text = ungrouped;
    }
    const std::optional<T> magnitude = ReadMagnitude<T>(text);
    return magnitude ? std::optional<T>(sign * *magnitude) : std::nullopt;
}

std::optional<bool> ReadFlag(std::string_view text) {
    if (EqualsIgnoreCase(text, "true")) return true;
    if (EqualsIgnoreCase(text, "false")) return false;
    return std::nullopt;
}

}  // namespace

template <class T>
std::optional<T> TryParse(std::string_view text) {
    if constexpr (std::same_as<T, bool>) {
        return ReadFlag(Trim(text));
    } else if constexpr (std::integral<T>) {
        return ReadInteger<T>(Trim(text));
    } else {
        return ReadReal<T>(Trim(text));
    }
}

template std::optional<bool> TryParse(std::string_view);
template std::optional<std::int8_t> TryParse(std::string_view);
template std::optional<std::uint8_t> TryParse(std::string_view);
template std::optional<std::int16_t> TryParse(std::string_view);
template std::optional<std::uint16_t> TryParse(std::string_view);
template std::optional<std::int32_t> TryParse(std::string_view);
template std::optional<std::uint32_t> TryParse(std::string_view);
template std::optional<std::int64_t> TryParse(std::string_view);
template std::optional<std::uint64_t> TryParse(std::string_view);
template std::optional<float> TryParse(std::string_view);
template std::optional<double> TryParse(std::string_view);

std::optional<float> TryParseLenient(std::string_view text) {
    const std::string bare = ReplaceAll(text, "¤", "");
    const std::string_view number = Trim(bare);
    // The other spellings of a sign are moved to the front, where a second sign fails.
    if (number.starts_with('(') && number.ends_with(')')) {
        return TryParse<float>("-" + std::string(Trim(number.substr(1, number.size() - 2))));
    }
    if (number.ends_with('-') || number.ends_with('+')) {
        return TryParse<float>(number.back() + std::string(number.substr(0, number.size() - 1)));
    }
    return TryParse<float>(number);
}

std::optional<std::uint32_t> TryParseHex(std::string_view text) {
    return ReadDigits<std::uint32_t>(Trim(text), 16);
}

std::uint32_t ParseHex(std::string_view text) {
    if (const auto value = TryParseHex(text)) return *value;
    detail::ThrowNotANumber(text, "hexadecimal number");
}

void detail::ThrowNotANumber(std::string_view text, std::string_view expected) {
    throw FormatException(fmt::format("\"{}\" is not a valid {}, or is out of range", text, expected));
}

}  // namespace tarvex
